/** The system's share sheet. */

export type ShareContent = {
  title?: string
  text?: string
  url?: string
  file?: { path: string; type: string }
}

export interface Share {
  /** "copied" when the browser has no share sheet and the text went to the clipboard instead. */
  share(content: ShareContent): Promise<'shared' | 'dismissed' | 'copied'>
}
