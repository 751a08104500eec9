/** What the main road needs of a browser, whatever its engine. */
export interface EngineBrowser {
  open(address: string): Promise<void>
  /** The value of an expression in the page. */
  ask<Value>(expression: string): Promise<Value>
  /** All that stands in the page's frames. */
  framedText(): Promise<string>
  /** In points from the page's corner. */
  tap(x: number, y: number): Promise<void>
  /** On the link or button with this text, in whichever frame. */
  tapText(text: string): Promise<void>
  /** The value of an expression in the window that the page has opened. */
  askNewWindow<Value>(expression: string): Promise<Value>
  /** Into what has the focus, at a reader's pace. */
  type(text: string): Promise<void>
  /** As a finger does it, where the driver has any: with what the browser itself makes of it. */
  swipe?(from: { x: number; y: number }, to: { x: number; y: number }): Promise<void>
  saveScreenshot(path: string): Promise<void>
  end(): Promise<void>
}

export const pathTo = (text: string) =>
  `//*[self::a or self::button or self::span][contains(text(), "${text}")]`

/** Milliseconds from one letter to the next. */
export const TYPING_PAUSE = 150

export const PHONE = { width: 412, height: 915 }
