/** A machine that stands still for longer gives the app no time to do anything. */
const LONGEST_FRAME = 50

/** For tests that wait for what must not happen, or until things rest: so many milliseconds, as the app has lived them. */
export async function pause(milliseconds: number): Promise<void> {
  let last = performance.now()
  for (let left = milliseconds; left > 0; ) {
    await new Promise(requestAnimationFrame)
    const now = performance.now()
    left -= Math.min(now - last, LONGEST_FRAME)
    last = now
  }
}
