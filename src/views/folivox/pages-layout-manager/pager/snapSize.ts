/** How close to a page's edge a movement ends on it: as wide as the paper's own margin beside its texts. */
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import type { Page } from '../../../../lib/store/model/Page'
import type { Size } from '../pageTypes'

/** `slotWidth` is the first page's. */
export function getSnapSize(firstPage: Page | undefined, slotWidth: number, view: Size): number {
  return Math.min(slotWidth / 10, getTextMargin(firstPage, view), view.width / 4)
}

function getTextMargin(page: Page | undefined, view: Size): number {
  const boxes = (page?.getArticles() ?? [])
    .filter(article => article.isText())
    .flatMap(article => {
      const info = article.getBoxesInfo()
      return info ? article.getBoxes().map(box => FolivoxUtils.getHrStyle(box, info, view, true)) : []
    })
  const margins = boxes.flatMap(({ start, width }) => [start, view.width - (start + width)])
  // Boxes of pages that were not measured are no numbers.
  return Math.min(...margins.filter(Number.isFinite))
}
