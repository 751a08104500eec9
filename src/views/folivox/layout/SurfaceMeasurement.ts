/**
 * Measures the reading surface after rotations. Until that is done the pages wait, so that they are built only once, at
 * their final size.
 */
import type { LayoutChangeEvent } from 'react-native'
import { getActivePSetup } from '../../../lib/core/Services'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import type { Size } from '../pages-layout-manager/pageTypes'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'

/** Milliseconds in which only the last report counts. */
const LAYOUT_BURST = 600

export class SurfaceMeasurement {
  #measured?: Size
  #deadline?: ReturnType<typeof setTimeout>

  constructor(private readonly reader: FolivoxLayoutManager) {}

  readonly onLayout = ({ nativeEvent }: LayoutChangeEvent): void => {
    const { width, height } = nativeEvent.layout
    // Another screen covers this one.
    if (width === 0 || height === 0) return
    const isFirst = !this.#measured
    this.#measured = { width, height }
    this.#takeLater()
    if (isFirst) this.#takeLater.flush()
  }

  /** The main area has made room for the footer, or taken its place. */
  readonly onMainLayout = (): void => {
    const { layoutFlexManager } = this.reader
    if (!layoutFlexManager.isChangingFooterAbsolute()) return
    layoutFlexManager.setChangingFooterAbsolute(false)
    this.reader.forceUpdate()
  }

  /** Browsers report a layout only when its size is another one: what waits for a report must not wait for ever. */
  expectReport(): void {
    const { layoutFlexManager } = this.reader
    const isWaiting =
      layoutFlexManager.isChangingOrientation() || layoutFlexManager.isChangingFooterAbsolute()
    if (!isWaiting) {
      clearTimeout(this.#deadline)
      this.#deadline = undefined
    }
    if (isWaiting) this.#deadline ??= setTimeout(() => this.#endWaiting(), LAYOUT_BURST)
  }

  end(): void {
    clearTimeout(this.#deadline)
    this.#takeLater.cancel()
  }

  readonly #takeLater = JSUtils.debounce(() => this.#take(), LAYOUT_BURST)

  #take(): void {
    const { layoutFlexManager } = this.reader
    if (!this.#measured || !layoutFlexManager.isChangingLayout(this.#measured)) return
    layoutFlexManager.setSize(this.#measured)
    if (PlatformUtils.isiPadPro12dot9() && getActivePSetup().enableDesktopArticleLayoutOnIPadProInLandscape) {
      layoutFlexManager.setPageFitVerticalWidth(this.#getFirstPageFitVerticalWidth(this.#measured))
    }
    layoutFlexManager.setChangingOrientation(false)
    this.reader.forceUpdate()
  }

  #endWaiting(): void {
    this.#deadline = undefined
    if (!this.#measured) return
    this.reader.layoutFlexManager.setChangingFooterAbsolute(false)
    this.#take()
    this.reader.forceUpdate()
  }

  /** The width of the first page when it is as high as the surface. */
  #getFirstPageFitVerticalWidth({ height }: Size): number | undefined {
    const firstPage = this.reader.getCurrentEdition()?.getFirstPage()
    return firstPage && (firstPage.getFrameWidth() / firstPage.getFrameHeight()) * height
  }
}
