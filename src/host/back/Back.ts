/** The system's back key: the browser's history and, on a keyboard, Escape. */

export interface Back {
  /** Asked newest first; `true` consumes. */
  onBack(handler: () => boolean): () => void
  /** One history entry for each open screen or overlay, made in the tap that opens it; ends with the returned call. */
  enter(): () => void
}
