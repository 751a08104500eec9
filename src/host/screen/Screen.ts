/** The display: sizes, safe area, colours, wakefulness, rotation. */
import { barColors } from './barColors.ts'
import { readInsets, watchRootSizes } from './rootSizes.ts'
import { wakeLock } from './wakeLock.ts'

export type Size = { width: number; height: number }
export type Insets = { top: number; right: number; bottom: number; left: number }
export type ColorScheme = 'light' | 'dark'

export interface Screen {
  /** Both report the viewport, and keep their size while the on-screen keyboard or the address bar moves. */
  window(): Size
  screen(): Size
  pixelRatio(): number
  insets(): Insets
  /** Which way the display is turned, such as "landscape-primary". */
  orientation(): OrientationType
  colorScheme(): ColorScheme
  /** Also when only the safe area or the person's text size has changed. */
  onResize(listener: () => void): () => void
  onColorScheme(listener: (scheme: ColorScheme) => void): () => void
  /** The page has no say over the system's bar: what goes is the strip that the page itself draws under it. */
  hideStatusBar(hidden: boolean): void
  /** Colours the browser's own bars; without a colour they go back to the page's. */
  colorBars(top?: string, bottom?: string): void
  /** Taken again by itself when the page comes back to the front. */
  keepAwake(on: boolean): Promise<void>
  /** Where the browser offers it; false when it doesn't. Without an orientation the display turns freely again. */
  lockOrientation(orientation?: 'portrait' | 'landscape'): Promise<boolean>
}

/** Not in TypeScript's own library: only some browsers can lock. */
type LockableOrientation = ScreenOrientation & { lock(orientation: string): Promise<void> }

const darkScheme = matchMedia('(prefers-color-scheme: dark)')

/** The root element's box, unlike the window's inner size, leaves keyboard and address bar out of account. */
const viewport = (): Size => ({
  width: document.documentElement.clientWidth,
  height: document.documentElement.clientHeight,
})

export const screen: Screen = {
  window: viewport,
  screen: viewport,
  pixelRatio: () => window.devicePixelRatio,
  insets: readInsets,
  orientation: () => window.screen.orientation.type,
  colorScheme: () => (darkScheme.matches ? 'dark' : 'light'),
  onResize: watchRootSizes,
  onColorScheme(listener) {
    const onChange = () => listener(screen.colorScheme())
    darkScheme.addEventListener('change', onChange)
    return () => darkScheme.removeEventListener('change', onChange)
  },
  hideStatusBar: barColors.hideTop,
  colorBars: barColors.set,
  keepAwake: wakeLock.keep,
  async lockOrientation(orientation) {
    const { orientation: display } = window.screen
    if (!orientation) {
      display.unlock()
      return true
    }
    return (display as LockableOrientation).lock(orientation).then(
      () => true,
      () => false,
    )
  },
}
