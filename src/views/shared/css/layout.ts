/** Measures that the app's bars and lists share: lengths in points, times in milliseconds. */
import { LIGHT_COLORS } from '../../../lib/style/baseColors'
import { colors } from '../../../lib/utils/colors'

export const HEADER_HEIGHT = 50
export const HEADER_PADDING = 10
export const SUB_HEADER_HEIGHT = 40
export const HEADER_BG_COLOR = colors.black
/** The area that takes the touches of a header's button. */
export const HEADER_PARENT_BUTTON_SIZE = 45
export const HEADER_BUTTON_SIZE = 30
/** The line under a header. */
export const HEADER_HR_SIZE = 1
export const HEADER_FONT_SIZE = 18

export const LOGO_PARENT_HEIGHT = 50
export const LOGO_HEIGHT = '100%'

export const LIST_TITLE_SIZE = 18
export const LIST_ITEM_HEIGHT = 50
export const LIST_ITEM_PADDING = 6
export const LIST_ITEM_SEPARATOR_HEIGHT = 0.5
export const LIST_ITEM_SEPARATOR_COLOR = colors.grey300

export const TITLE_SIZE = 22
export const PAGE_SIZE = 22
export const INFO_SIZE = 16
export const SEARCH_TEXT_SIZE = 16
export const SEARCH_COLOR = LIGHT_COLORS.search
export const FOOTER_FONT_SIZE = 16

export const HIDE_ANIMATION_TIMER = 3000
export const HIDE_ANIMATION_DURATION = 1000
