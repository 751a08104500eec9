/** Hardware keys, with the key codes of the system the host claims to be. */

export type KeyEventRecord = { keyCode: number; downTime: number }
export type KeyEventName = 'down' | 'up'

/**
 * One event a press. Text fields keep their keys, but for Escape. When the window loses focus each held key is
 * reported as released.
 */
export interface Keys {
  on(name: KeyEventName, listener: (event: KeyEventRecord) => void): () => void
  /** Keys pressed inside a web document, handed on by its bridge. */
  forward(name: KeyEventName, code: string): void
}
