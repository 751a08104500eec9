/** How large everything on a day page is: lengths in points. */
import { ISSUE_MIN_WIDTH, MAIN_ISSUE_MAX_WIDTH, MAIN_VIEW_PADDING } from '../../style/commonStyles'
import type { Size } from '../useMeasuredSize'
import { EditionDayHeader } from './EditionDayHeader'

/** Under the main issue. */
export const MAIN_ISSUE_MARGIN = 20

type Page = Size & {
  /** Width by height of a front page. */
  aspectRatio: number
  /** The other issues stand beside the main one. */
  horizontal: boolean
  /** Else its foot can be cut off. */
  showEntireMainIssue: boolean
}

export function daySizes({ width, height, aspectRatio, horizontal, showEntireMainIssue }: Page) {
  const mainColumn = Math.min(horizontal ? width / 2 : width, MAIN_ISSUE_MAX_WIDTH)
  const available = height - EditionDayHeader.HEIGHT
  const main = sizeOf(mainColumn - 2 * MAIN_VIEW_PADDING, aspectRatio)
  const otherColumn = horizontal ? Math.max(0, width - mainColumn - MAIN_VIEW_PADDING) : main.width

  const otherHeight = Math.min((main.height * 3) / 5, available / 2)
  const other = sizeOf(Math.max(otherHeight * aspectRatio, ISSUE_MIN_WIDTH), aspectRatio)

  // Under the main issue one row of others is in view, and of itself at least the upper half.
  const left = available - (horizontal ? 0 : other.height)
  const mainIssueHeight = showEntireMainIssue
    ? main.height + MAIN_ISSUE_MARGIN
    : Math.max(main.height / 2, Math.min(main.height, left))

  return {
    mainColumn,
    otherColumn,
    main,
    other,
    mainIssueHeight,
    bandHeight: height / 3,
    headerPadding: horizontal ? MAIN_VIEW_PADDING : 0,
  }
}

const sizeOf = (width: number, aspectRatio: number): Size => ({ width, height: width / aspectRatio })
