/** Addresses that leave the app, and addresses that the app was opened with. */

export interface Links {
  /** False for schemes that would run or show something in the app's own name: javascript, data, vbscript, blob, file. */
  canOpen(url: string): boolean
  /** Opens outside, without a way back to this page; rejects when refused or blocked. */
  open(url: string): Promise<void>
  /** The address the app was started with. */
  initial(): string | undefined
  /** Addresses that arrive while the app runs. */
  onOpened(listener: (url: string) => void): () => void
}
