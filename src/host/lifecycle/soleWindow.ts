/**
 * The device runs the app once, since its downloads belong to one run. The window that is opened last has it; the one
 * before closes.
 */

/** Lies in `public/`, like the page of an app that has ended. */
const OPEN_ELSEWHERE = '/closed.html#elsewhere'
const LOCK = 'app'
/** Milliseconds for the page that was here before to end. */
const PATIENCE = 500

/** For another page, from which Back leads here. Some browsers then go on with the page as it was: its work has ended. */
let wasLeft = false
window.addEventListener('pagehide', ({ persisted }) => {
  wasLeft = persisted
})
window.addEventListener('pageshow', ({ persisted }) => persisted && location.reload())

/** False when the reader stays with the other window, if there is one and a question to him. */
export async function mayTakeOver(findQuestion: () => Promise<string | undefined>): Promise<boolean> {
  const options = { signal: AbortSignal.timeout(PATIENCE) }
  const isFree = await navigator.locks?.request(LOCK, options, () => true).catch(() => false)
  const question = isFree === false && (await findQuestion())
  if (!question || confirm(question)) return true
  location.replace(OPEN_ELSEWHERE)
  return false
}

export function takeOverFromOtherWindows(): void {
  const untilTheEnd = () => new Promise(() => {})
  const lock = navigator.locks?.request(LOCK, { steal: true }, untilTheEnd)
  lock?.catch(() => wasLeft || location.replace(OPEN_ELSEWHERE))
}
