/**
 * The device runs the app once, since its downloads belong to one run. The window that is opened last has it; the one
 * before closes.
 */

/** Lies in `public/`, like the page of an app that has ended. */
const OPEN_ELSEWHERE = '/closed.html#elsewhere'

/** For another page, from which Back leads here. Some browsers then go on with the page as it was: its work has ended. */
let wasLeft = false
window.addEventListener('pagehide', ({ persisted }) => {
  wasLeft = persisted
})
window.addEventListener('pageshow', ({ persisted }) => persisted && location.reload())

export function takeOverFromOtherWindows(): void {
  const untilTheEnd = () => new Promise(() => {})
  const lock = navigator.locks?.request('app', { steal: true }, untilTheEnd)
  lock?.catch(() => wasLeft || location.replace(OPEN_ELSEWHERE))
}
