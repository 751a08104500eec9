/** The measures that all lists of the news share, in points. Those of the device are read anew at each call. */
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'

/** Of headers, of the footer, and of the rows of the reader's own page. */
export const RSS_HEADER_HEIGHT = 50

/** Unless the paper's styles have another one. */
export const DRAWER_WIDTH = 250
export const DRAWER_ITEM_HEIGHT = 50
export const DRAWER_IMAGE_SIZE = 25

/** Between two cards. */
export const CARD_MARGIN_SIZE = 15
export const CARD_RADIUS = 5

/** At the sides of the texts of tiles and cards. */
export const HORIZONTAL_MARGIN = 8

const GRID_PADDING = { tablet: 5, phone: 3 }

/** Of texts. */
export const FONT_SIZE = {
  get HIGHLIGHT() {
    return PlatformUtils.isTablet() ? 30 : 24
  },
  get TITLE() {
    return PlatformUtils.isTablet() ? 22 : 18
  },
  get HEADER() {
    return PlatformUtils.isTablet() ? 18 : 14
  },
  get TEXT() {
    return PlatformUtils.isTablet() ? 18 : 14
  },
}

/** Around tiles and cards: hardly more than a line. */
export const shadow = { boxShadow: '0 0 1px rgba(0, 0, 0, 0.5)' } as const

export function getRssNumberOfColumns(): number {
  if (!PlatformUtils.isTablet()) return 2
  return PlatformUtils.isTabletTenInches() && !DeviceUtils.isPortrait() ? 4 : 3
}

/** What stays free on each side of the content, so that lines don't get too long on turned tablets. */
export function getRssHorizontalpadding(orientation?: string): number {
  if (DeviceUtils.isPortrait(orientation) || !PlatformUtils.isTablet()) return 0
  return DeviceUtils.getSafeArea().width * (PlatformUtils.isTabletTenInches() ? 0.15 : 0.1)
}

/** Around each tile, and at the sides of each row. */
export function getRssGridBoxPadding(): number {
  return PlatformUtils.isTablet() ? GRID_PADDING.tablet : GRID_PADDING.phone
}

export function getRssListBoxPadding(): number {
  return 0
}

export function getRssCardBoxPadding(): number {
  return CARD_MARGIN_SIZE / 2
}

/** Of a card's content. */
export function getRssCardBoxWidth(): number {
  return DeviceUtils.getSafeArea().width - 2 * getRssCardBoxPadding() - 2 * HORIZONTAL_MARGIN
}
