/** Whether the app is in front. A click into a frame does not mean that the reader left. */

export type AppStateName = 'active' | 'inactive' | 'background'

export interface AppState {
  current(): AppStateName
  onChange(listener: (state: AppStateName) => void): () => void
  /** Loads the app's logic anew. */
  restart(): void
  /** A page can't close itself: the app ends with a plain page that can start it again. */
  exit(): void
}
