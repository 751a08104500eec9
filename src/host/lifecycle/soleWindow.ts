/**
 * The device runs the app once, since its downloads belong to one run. The window that is opened last has it; the one
 * before closes.
 */

/** Lies in `public/`, like the page of an app that has ended. */
const OPEN_ELSEWHERE = '/closed.html#elsewhere'

export function takeOverFromOtherWindows(): void {
  const untilTheEnd = () => new Promise(() => {})
  navigator.locks?.request('app', { steal: true }, untilTheEnd).catch(() => location.replace(OPEN_ELSEWHERE))
}
