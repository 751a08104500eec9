/** The display: sizes, safe area, colours, wakefulness, rotation. */

export type Size = { width: number; height: number }
export type Insets = { top: number; right: number; bottom: number; left: number }
export type ColorScheme = 'light' | 'dark'

export interface Screen {
  /** Both report the viewport, and keep their size while the on-screen keyboard or the address bar moves. */
  window(): Size
  screen(): Size
  pixelRatio(): number
  insets(): Insets
  colorScheme(): ColorScheme
  onResize(listener: () => void): () => void
  onColorScheme(listener: (scheme: ColorScheme) => void): () => void
  hideStatusBar(hidden: boolean): void
  /** Colours the browser's own bars; without a colour they go back to the page's. */
  colorBars(top?: string, bottom?: string): void
  /** Taken again by itself when the page comes back to the front. */
  keepAwake(on: boolean): Promise<void>
  /** Where the browser offers it; false when it doesn't. */
  lockOrientation(orientation?: 'portrait' | 'landscape'): Promise<boolean>
}
