/** Whether the app is in front. A click into a frame does not mean that the reader left. */
import { usesKeys } from '../keys/takeKeys.ts'

export type AppStateName = 'active' | 'inactive' | 'background'

export interface AppState {
  /** "inactive": still to be seen, while the person works in another window. */
  current(): AppStateName
  onChange(listener: (state: AppStateName) => void): () => void
  /** A page can't close itself: the app ends with a plain page that can start it again. */
  exit(): void
}

/** Lies in `public/`, so that it needs nothing of the app that has ended. */
const CLOSED_PAGE = '/closed.html'

/** Milliseconds that a reader takes at most from the app through the browser's own bar and back. */
const WAY_THROUGH_BAR = 30_000

const listeners = new Set<(state: AppStateName) => void>()
let leftWindow = false
let leaving: ReturnType<typeof setTimeout> | undefined
let current = readState()

export const appState: AppState = {
  current: () => current,
  onChange(listener) {
    listeners.add(listener)
    return () => listeners.delete(listener)
  },
  exit: () => location.replace(CLOSED_PAGE),
}

document.addEventListener('visibilitychange', update)
window.addEventListener('focus', () => setLeft(false))
window.addEventListener('blur', () => {
  // The window loses the focus to its own frames too; then the document still has it.
  const hasLeft = !document.hasFocus()
  // From the last button Tab leads on to the browser's own bar. Another window would leave the focus on that button.
  const mayBeInBar = hasLeft && usesKeys() && document.activeElement === document.body
  setLeft(hasLeft && !mayBeInBar)
  if (mayBeInBar) leaving = setTimeout(setLeft, WAY_THROUGH_BAR, true)
})

function setLeft(hasLeft: boolean) {
  clearTimeout(leaving)
  leftWindow = hasLeft
  update()
}

function readState(): AppStateName {
  if (document.visibilityState === 'hidden') return 'background'
  return leftWindow ? 'inactive' : 'active'
}

function update() {
  const state = readState()
  if (state === current) return
  current = state
  for (const listener of listeners) listener(state)
}
