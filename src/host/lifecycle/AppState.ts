/** Whether the app is in front. A click into a frame does not mean that the reader left. */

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

const listeners = new Set<(state: AppStateName) => void>()
let leftWindow = false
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
window.addEventListener('focus', () => {
  leftWindow = false
  update()
})
window.addEventListener('blur', () => {
  // The window loses the focus to its own frames too; then the document still has it.
  leftWindow = !document.hasFocus()
  update()
})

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
