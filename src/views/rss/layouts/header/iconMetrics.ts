/** Of the small round buttons on tiles and cards, in points. */
export const ICON = 30
export const ICON_PADDING = 5
export const MARGIN = 5
export const ICON_SIZE = ICON - 2 * ICON_PADDING
