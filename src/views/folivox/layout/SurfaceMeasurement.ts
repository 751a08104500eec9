/**
 * Knows the size of the reading surface, for all who build something into it. When the device is turned the panes wait for
 * it, so that they are built only once; a window that is drawn larger has them built anew when it has come to rest.
 */
import type { LayoutChangeEvent } from 'react-native'
import { getActivePSetup } from '../../../lib/core/Services'
import { getFrameSize } from '../../../lib/store/geometry/pageSizes'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import type { Size } from '../pages-layout-manager/pageTypes'
import { isLandscape } from './FitMode'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'

/** Milliseconds in which only the last report counts. */
const LAYOUT_BURST = 600

export class SurfaceMeasurement {
  #measured?: Size

  constructor(private readonly reader: FolivoxLayoutManager) {}

  readonly onLayout = ({ nativeEvent }: LayoutChangeEvent): void => {
    const { width, height } = nativeEvent.layout
    // Another screen covers this one.
    if (width === 0 || height === 0) return
    const isFirst = !this.#measured
    this.#measured = { width, height }
    this.#takeLater()
    if (isFirst || this.reader.layoutFlexManager.isChangingOrientation()) this.#takeTurned()
  }

  /** The device has been turned. Some browsers lay the surface out before they tell of it, others after. */
  followTurn(): void {
    this.reader.layoutFlexManager.setChangingOrientation(true)
    this.#takeLater()
    this.#takeTurned()
  }

  end(): void {
    this.#takeLater.cancel()
  }

  readonly #takeLater = JSUtils.debounce(() => this.#take(), LAYOUT_BURST)

  /** A size from before the turn is no use. */
  #takeTurned(): void {
    if (this.#measured && isWide(this.#measured) === isLandscape()) this.#takeLater.flush()
  }

  #take(): void {
    const { layoutFlexManager, place } = this.reader
    if (this.#isOutOfSight()) this.#measured = DeviceUtils.getSafeArea()
    if (!this.#measured || !layoutFlexManager.isChangingLayout(this.#measured)) return
    layoutFlexManager.setSize(this.#measured)
    if (PlatformUtils.isiPadPro12dot9() && getActivePSetup().enableDesktopArticleLayoutOnIPadProInLandscape) {
      layoutFlexManager.setPageFitVerticalWidth(this.#getFirstPageFitVerticalWidth(this.#measured))
    }
    layoutFlexManager.setChangingOrientation(false)
    // The new pages would mark the article that was closed on the old ones.
    const hasPagesOnly = layoutFlexManager.isBrowse() || layoutFlexManager.isRead()
    if (hasPagesOnly && !layoutFlexManager.leadsToArticle()) place.forgetArticle()
    this.reader.showLayout()
  }

  /** Under another screen the surface tells nothing of a turn, until it is seen again. */
  #isOutOfSight(): boolean {
    const { layoutFlexManager } = this.reader
    const isAsBefore = JSUtils.areEqualShallow(this.#measured, layoutFlexManager.getSize())
    const isTurned = !!this.#measured && isWide(this.#measured) !== isLandscape()
    return layoutFlexManager.isChangingOrientation() && isAsBefore && isTurned
  }

  /** The width of the first page when it is as high as the surface. */
  #getFirstPageFitVerticalWidth({ height }: Size): number | undefined {
    const firstPage = this.reader.getCurrentEdition()?.getFirstPage()
    if (!firstPage) return undefined
    const frame = getFrameSize(firstPage)
    return (frame.width / frame.height) * height
  }
}

const isWide = ({ width, height }: Size) => width >= height
