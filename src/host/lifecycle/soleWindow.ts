/**
 * The device runs the app once, since its downloads belong to one run. The window that is opened last has it; the one
 * before closes.
 */

/** Lies in `public/`, like the page of an app that has ended. */
const OPEN_ELSEWHERE = '/closed.html#elsewhere'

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
  navigator.locks?.request('app', { steal: true }, untilTheEnd).catch(() => location.replace(OPEN_ELSEWHERE))
  return true
}
