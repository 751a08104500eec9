/** The system's clipboard. */

export interface Clipboard {
  write(text: string): Promise<void>
  read(): Promise<string>
}

/**
 * Both promises reject when the browser refuses, for instance for want of focus or permission.
 */
export const clipboard: Clipboard = {
  write: text => navigator.clipboard.writeText(text),
  read: () => navigator.clipboard.readText(),
}
