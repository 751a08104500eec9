/** How many cells an item takes, by what its paper has written and by what an advertisement needs. */
import type { CellSizes, PriorityEntry } from '../../../../lib/news/content/Article'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import type { Cells } from './packing'

const STANDARD: PriorityEntry = { D: '1x1', d: '1x1' }

/** Which of the two texts of a size holds here. */
const deviceKey = (): 'D' | 'd' => (PlatformUtils.isTablet() ? 'D' : 'd')

export function sizeText(entry: PriorityEntry | undefined): string {
  return `${(entry ?? STANDARD)[deviceKey()] ?? ''}`
}

/** Halves occur; what is no size counts as 1. */
export function readCells(text: string | undefined): number {
  const cells = Number.parseFloat(text ?? '')
  return cells > 0 ? cells : 1
}

/** As many whole cells as the advertisement needs. */
export function raisedToAd({ col, row, minDimensions }: CellSizes, cell: number): Cells {
  if (!minDimensions) return { col, row }
  return {
    col: Math.max(col, Math.ceil(minDimensions.width / cell)),
    row: Math.max(row, Math.ceil(minDimensions.height / cell)),
  }
}
