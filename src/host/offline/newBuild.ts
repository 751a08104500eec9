import { TAKEN_NOTICE } from '../notifications/notices.ts'

/** The worker has taken over a new build while an older one starts, which then makes way for it. */
export const NEW_BUILD = 'new build'

/** The page has what the reader waits for: the worker may store the app. */
export const KEEP_APP = 'keep app'

/** Milliseconds. After that, or once he has touched the app, the reader is at work, and sees the new build at the next start. */
const LONGEST_START = 5000

/** A server that changes with each answer must not keep the app from starting. */
const MADE_WAY = 'made way for new build'

/** The link or the notice that the reader has come with goes along: the app may have taken it in, but not shown it yet. */
export function makeWayForNewBuild(): void {
  const address = location.href
  const hasMadeWay = sessionStorage.getItem(MADE_WAY)
  sessionStorage.removeItem(MADE_WAY)
  if (!hasMadeWay) sessionStorage.removeItem(TAKEN_NOTICE)
  let isTouched = false
  const noteTouch = () => {
    isTouched = true
  }
  // Browsers don't count those that scroll.
  for (const type of ['pointerdown', 'wheel'])
    window.addEventListener(type, noteTouch, { capture: true, passive: true })
  navigator.serviceWorker?.addEventListener('message', ({ data }) => {
    const isAtWork = isTouched || navigator.userActivation?.hasBeenActive
    if (data !== NEW_BUILD || hasMadeWay || isAtWork || performance.now() > LONGEST_START) return
    sessionStorage.setItem(MADE_WAY, 'true')
    history.replaceState(history.state, '', address)
    location.reload()
  })
}
