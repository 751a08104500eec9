/** Keeps the display on. Browsers let go of it when the page is hidden, so it is taken again when the page comes back. */

let wanted = false
let lock: WakeLockSentinel | undefined
let lastStep = Promise.resolve()

export const wakeLock = {
  keep(on: boolean): Promise<void> {
    wanted = on
    return settle()
  },
}

document.addEventListener('visibilitychange', () => {
  if (document.visibilityState === 'visible') settle()
})

/** One step after the other: a lock that is still being taken can't be given back. */
function settle(): Promise<void> {
  lastStep = lastStep.then(takeOrRelease)
  return lastStep
}

/** A refusal, as with an almost empty battery, leaves the display to the system until the next return to the page. */
async function takeOrRelease() {
  if (wanted && (lock?.released ?? true))
    lock = await navigator.wakeLock?.request('screen').catch(() => undefined)
  if (!wanted) await lock?.release()
}
