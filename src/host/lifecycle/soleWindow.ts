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

/**
 * Tells whether this is a window for the app to run in. In a web document that the app itself shows it is none, and takes
 * nothing over: else any page could close the app by leading to its address.
 */
export function takeOverFromOtherWindows(): boolean {
  if (Array.from(location.ancestorOrigins ?? []).includes(location.origin)) {
    location.replace(OPEN_ELSEWHERE)
    return false
  }
  const untilTheEnd = () => new Promise(() => {})
  const lock = navigator.locks?.request('app', { steal: true }, untilTheEnd)
  lock?.catch(() => wasLeft || location.replace(OPEN_ELSEWHERE))
  return true
}
