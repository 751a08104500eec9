import type { Page } from '../../../../lib/store/model/Page'
import type { Point } from '../../../../lib/utils/JSUtils'
import type { ClickPosition, Size } from '../pageTypes'
import { getPagesIndexMapping } from './slots'

/** Where on the strip at scale 1 a tap lies that came when pages were drawn in another size, and how large its page is now. */
export function getClickPlace(
  { x, y, width, height }: ClickPosition,
  slot: number,
  pages: readonly Page[],
  contentSize: Size,
  isRtl: boolean,
): Point & { pageWidth: number } {
  const mapping = getPagesIndexMapping(pages)
  const first = mapping.indexOf(mapping[slot] ?? 0)
  const slots = pages[mapping[slot] ?? 0]?.isDoubleTruck() ? 2 : 1
  const pageWidth = contentSize.width * slots
  const left = contentSize.width * (isRtl ? mapping.length - first - slots : first)
  return { x: left + (x / width) * pageWidth, y: (y / height) * contentSize.height, pageWidth }
}
