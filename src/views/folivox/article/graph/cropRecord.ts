/** The boxes of an article where they were printed, and what there is to show in them. */
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import type { BoxStyle } from '../../../../lib/store/geometry/boxStyles'
import type { Box } from '../../../../lib/store/model/Box'
import type { BoxesInfo } from '../../../../lib/store/model/BoxesInfo'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import type { EPaperImage } from '../../../../lib/store/model/EPaperImage'
import type { Page } from '../../../../lib/store/model/Page'
import type { Size } from '../../pages-layout-manager/pageTypes'

export type CropBox = {
  box: Box
  /** In high resolution, where they are on the device. */
  graph?: EPaperImage
  text?: EPaperImage
  /** On the page, in pixels of its medium picture. */
  style: BoxStyle
  /** It reaches the page's edge, where pictures have sizes of their own. */
  useImageDimensions: boolean
}

/** In pixels of the page's medium picture. */
export type Crop = Size & {
  xmlId: number
  boxesInfo: BoxesInfo
  boxes: CropBox[]
  /** The corner on the page. */
  offsetX: number
  offsetY: number
  /** Of a pixel in high resolution. */
  hrScale: number
}

/** Nothing for an article without a place on the page. */
export function getCrop(page: Page, article: EPaperArticle, pageSize: Size): Crop | undefined {
  const { xmlId, boxesInfo, boxes } = FolivoxUtils.allPageArticleHrImages(page, article)
  if (!boxesInfo) return undefined
  const placed = boxes.map(entry => ({
    ...entry,
    style: FolivoxUtils.getHrStyle(entry.box, boxesInfo, pageSize, true),
    useImageDimensions: FolivoxUtils.isBorderBoxToFix(entry.box, boxesInfo),
  }))
  const styles = placed.map(({ style }) => style)
  const offsetX = Math.min(...styles.map(({ start }) => start))
  const offsetY = Math.min(...styles.map(({ top }) => top))
  const width = Math.max(...styles.map(({ start, width }) => start + width)) - offsetX
  const height = Math.max(...styles.map(({ top, height }) => top + height)) - offsetY
  if (!(width > 0 && Number.isFinite(width))) return undefined
  const hrScale = FolivoxUtils.getHrScale(boxesInfo, pageSize, true)
  return { xmlId, boxesInfo, boxes: placed, offsetX, offsetY, width, height, hrScale }
}
