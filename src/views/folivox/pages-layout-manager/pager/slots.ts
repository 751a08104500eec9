/** The pager lays pages out in slots, one for a page and two for a double truck, counted in reading order. */
import type { Page } from '../../../../lib/store/model/Page'
import type { VisiblePagesInfo } from '../pageTypes'

/** For each slot the place of its page in the list. */
export const getPagesIndexMapping = (pages: readonly Page[]): number[] =>
  pages.flatMap((page, index) => (page.isDoubleTruck() ? [index, index] : [index]))

/** What is seen in the view of a slot: with two pages a view, of the pair that it is reported for. */
export function getVisiblePagesInfo(
  pages: readonly Page[],
  mapping: readonly number[],
  index: number,
  numberOfShowedPages: number,
  isRtl: boolean,
): VisiblePagesInfo {
  const sideOf = (slot: number, before: number) => ({
    page: pages[mapping[slot] ?? -1],
    isDTRightSide: slot in mapping && mapping[before] === mapping[slot],
  })
  if (numberOfShowedPages === 1) return { left: sideOf(index, index - 1) }
  const left = isRtl ? Math.max(0, index - 1) : index
  const right = isRtl ? index : index + 1
  return { left: sideOf(left, isRtl ? index - 2 : index - 1), right: sideOf(right, left) }
}

/** How much smaller the bands beside the pages are: half where a double truck goes on beyond the view. */
export function getMarginDividers({ left, right }: VisiblePagesInfo): { left: number; right: number } {
  const goesOnBefore = left.page?.isDoubleTruck() && left.isDTRightSide
  const goesOnAfter = right
    ? right.page?.isDoubleTruck() && !right.isDTRightSide
    : left.page?.isDoubleTruck() && !left.isDTRightSide
  return { left: goesOnBefore ? 2 : 1, right: goesOnAfter ? 2 : 1 }
}
