/**
 * The layouts in which an issue can be read, and how the reading surface is divided for each of them:
 *
 *     parent = main area + footer;  main area = the panes of the layout
 *
 * The footer lies below the main area; on a device on its side it stands beside it, unless the paper fixes it to the
 * bottom. A flex number is a share in percent. Where there is no style, there is no pane.
 */
import type { ViewStyle } from 'react-native'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { Css } from '../../shared/css/Css'
import type { Size } from '../pages-layout-manager/pageTypes'

export type PaneStyle = Pick<ViewStyle, 'position' | 'bottom' | 'start' | 'end' | 'width' | 'height'> & {
  flex?: number
  flexDirection?: 'row' | 'column'
}
export type LayoutKey = 'browse' | 'read' | 'article' | 'index' | 'thumbnail' | 'search'
/** One that can be current. The others only shape regions. */
export type Layout = (typeof LAYOUTS)[Uppercase<LayoutKey>]

/** The thickness of a tablet's footer, in points. */
export const FOOTER_SIZE = 54
const PHONE_FOOTER_SHARE = 7
const HALF = 50

const whole = (): PaneStyle => ({ flex: 100 })
const shared = (full: boolean, share = HALF): PaneStyle => ({ flex: full ? 100 : share })

export const LAYOUTS = {
  /** Pages; a tap enlarges them. */
  BROWSE: { key: 'browse', style: shared },
  /** Pages; a tap opens an article. They lie in the pane of `BROWSE`. */
  READ: { key: 'read', style: () => undefined },
  ARTICLE: { key: 'article', style: shared },
  INDEX: { key: 'index', style: shared },
  THUMBNAIL: { key: 'thumbnail', style: whole },
  SEARCH: { key: 'search', style: whole },

  FOOTER: { key: 'footer', style: footerStyle },
  PARENT: {
    key: 'parent',
    style: (size: Size | undefined, isLandscape: boolean, isFooterAlwaysBottom: boolean): PaneStyle => ({
      ...size,
      flexDirection: isSideFooter(isLandscape, isFooterAlwaysBottom) ? 'row' : 'column',
    }),
  },
  MAIN: {
    key: 'main',
    style: (
      full: boolean,
      size: Size | undefined,
      isLandscape: boolean,
      isFooterAlwaysBottom: boolean,
    ): PaneStyle => ({
      flex: full ? 100 : 100 - getFooterFlex(size, isLandscape, isFooterAlwaysBottom),
      // In languages that run from right to left, so do all rows.
      flexDirection: isLandscape ? 'row' : 'column',
    }),
  },
  EMPTY: { key: 'empty', style: () => undefined },
} as const

/** `absolute`: over the lower edge of the main area. */
function footerStyle(
  absolute: boolean,
  size: Size | undefined,
  isLandscape: boolean,
  isFooterAlwaysBottom: boolean,
): PaneStyle {
  const flexDirection = isSideFooter(isLandscape, isFooterAlwaysBottom) ? 'column' : 'row'
  if (!absolute) return { flex: getFooterFlex(size, isLandscape, isFooterAlwaysBottom), flexDirection }
  const height = getFooterSize(size, isLandscape, isFooterAlwaysBottom)
  return { position: 'absolute', bottom: 0, start: 0, end: 0, height, flexDirection }
}

/** The footer's share in percent. */
export function getFooterFlex(
  size: Size | undefined,
  isLandscape: boolean,
  isFooterAlwaysBottom: boolean,
): number {
  const { flex, thickness, length } = measureFooter(size, isLandscape, isFooterAlwaysBottom)
  return flex ?? (length > 0 ? (100 * thickness) / length : 0)
}

/** The footer's thickness in points. */
export function getFooterSize(
  size: Size | undefined,
  isLandscape: boolean,
  isFooterAlwaysBottom: boolean,
): number {
  const { flex, thickness, length } = measureFooter(size, isLandscape, isFooterAlwaysBottom)
  return flex === undefined ? thickness : (length * flex) / 100
}

/** The paper's style sheet decides, by a share or by a thickness; else the device. */
function measureFooter(size: Size | undefined, isLandscape: boolean, isFooterAlwaysBottom: boolean) {
  const { flex, width, height } = Css.getStyleObjByCssClasses(['folivox-footer-container'])
  const isSide = isSideFooter(isLandscape, isFooterAlwaysBottom)
  const length = (isSide ? size?.width : size?.height) ?? 0
  const thickness = isSide ? width : height
  if (typeof flex === 'number') return { flex, thickness: 0, length }
  if (typeof thickness === 'number') return { thickness, length }
  return PlatformUtils.isTablet()
    ? { thickness: FOOTER_SIZE, length }
    : { flex: PHONE_FOOTER_SHARE, thickness: 0, length }
}

function isSideFooter(isLandscape: boolean, isFooterAlwaysBottom: boolean): boolean {
  return isLandscape && !isFooterAlwaysBottom
}
