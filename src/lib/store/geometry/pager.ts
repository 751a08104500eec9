/**
 * The pager lays an edition out as a row of slots, one for a page and two for a double truck, and shows one or two of them
 * at a time. In a layout from right to left the row runs the other way; slots are always counted from the left.
 */
import { PlatformUtils } from '../../utils/PlatformUtils'
import type { Page } from '../model/Page'

/** The pager's own record of where it stands. Lengths are in layout units. */
export type PagerStatus = {
  _panX: number
  _panY: number
  /**
   * Where the slots in the view begin, as positions of the pan (zero or less), and where the first one after them does.
   */
  _limits: readonly number[]
  _top: number
  _left: number
  /** On each side of the slots when they are not zoomed. */
  _horizontalMargin: number
  /** Of a slot that is not zoomed. */
  _width: number
  _viewWidth: number
  _viewHeight: number
  _pagesVisible: number
  _scale: number
}

/** Measured on the slot when it is not zoomed. */
export type PageVisibleArea = { x: number; y: number; width: number; height: number; index: number }

/** Narrower ones show nothing. */
const SMALLEST_WIDTH = 1

/** The slot at the same place from the other end, where the layout runs from right to left. */
export function adaptIndexForRTL(index: number, nPages: number): number {
  return PlatformUtils.isRTL() ? Math.min(Math.max(0, nPages - 1 - index), nPages - 1) : index
}

/**
 * The first slot of the view that shows the given one. Of two slots in a view, the first page stands alone, as printed,
 * and the last slot comes with the one before it.
 */
export function fixStartupIndex(index: number, nPages: number, pagesVisible: number, isRtl: boolean): number {
  if (pagesVisible === 1 || index === 0) return index
  if (index === nPages - 1) return index - 1
  const firstOfPair = isRtl && nPages % 2 === 1 ? 0 : 1
  return index % 2 === firstOfPair ? index : index - 1
}

/** The page that begins the view in which the given one is seen. */
export function getPagesToRenderByIndex(
  pages: readonly Page[],
  pageId: number,
  pagesVisible: number,
  isRtl: boolean,
): Page | undefined {
  const slots = pages.flatMap(page => (page.isDoubleTruck() ? [page, page] : [page]))
  const found = slots.findIndex(page => page.getPageId() === pageId)
  const slot = adaptIndexForRTL(Math.max(0, found), slots.length)
  const first = fixStartupIndex(slot, slots.length, pagesVisible, isRtl)
  return slots[adaptIndexForRTL(first, slots.length)]
}

/** What is seen of each slot. */
export function pagesVisibleArea(status: PagerStatus): PageVisibleArea[] {
  const { _limits, _width, _viewWidth, _viewHeight, _horizontalMargin, _scale } = status
  const slotWidth = _width * _scale
  const margin = Math.max(0, (_viewWidth - slotWidth * status._pagesVisible) / 2)
  const start = status._panX - status._left
  const end = start - _viewWidth

  const widthOf = (limit: number, place: number, x: number) => {
    if (_limits.length > 2 && place === 0) return Math.abs(_width - x)
    if (_limits.length <= 2 || limit <= end) return _viewWidth / _scale
    const endOfSlots = end + margin * 2
    return limit - slotWidth > endOfSlots ? _width : Math.abs(endOfSlots - limit) / _scale
  }
  return _limits
    .slice(0, -1)
    .map((limit, place) => {
      const x = place === 0 ? (limit - start - _horizontalMargin + margin) / _scale : 0
      return {
        x,
        y: (status._top - status._panY) / _scale,
        width: widthOf(limit, place, x),
        height: _viewHeight / _scale,
        index: Math.round(Math.abs(limit) / slotWidth),
      }
    })
    .filter(({ width }) => width >= SMALLEST_WIDTH)
}
