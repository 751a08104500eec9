/*
 * Holds the styles of everything that lies over the pager, and the names of the three positions. A
 * number's box is put together from several entries: the container, an edge, a side and one
 * rounded corner. The components append their own values later in the style list, and those win:
 * colours from the props, and the column height of the chosen arrow set. The arrow heights given
 * here last only in set 1, as set 2 brings its own.
 */
import { StyleSheet } from 'react-native'
import { colors } from '../../../../lib/utils/colors'
import { HEADER_FONT_SIZE } from '../../../shared/css/layout'
import {
  NAVIGATION_BUTTON_WIDTH,
  NAVIGATION_MAIN_BUTTON_HEIGHT,
  NAVIGATION_PAGE_NUMBER_MIN_WIDTH,
  NAVIGATION_PARENT_BUTTON,
  NAVIGATION_SUB_BUTTON_HEIGHT,
} from './sizes'

/**
 * Each number's box rounds one corner by this much; the others stay square.
 */
const CORNER = 5

/** Where something stands; the values are parts of style classes. Left is where lines begin. */
export const PagesNavigationButtonsPosition = { left: 'LEFT', center: 'CENTER', right: 'RIGHT' } as const
/**
 * Derived from the object, so a position added there is accepted here as well.
 */
export type NavigationPosition =
  (typeof PagesNavigationButtonsPosition)[keyof typeof PagesNavigationButtonsPosition]

/**
 * Both containers are absolute, so they take no room from the pages and need an edge entry, top or
 * bottom, to be placed.
 */
export const navigationStyles = StyleSheet.create({
  navigationParentButtons: {
    position: 'absolute',
    height: NAVIGATION_PARENT_BUTTON,
    flexDirection: 'column',
    justifyContent: 'space-between',
  },
  navigationParentButton: { width: NAVIGATION_BUTTON_WIDTH + 20 },
  navigationParentButtonLeft: { alignItems: 'flex-start' },
  navigationParentButtonRight: { alignItems: 'flex-end' },
  navigationMainButton: {
    width: NAVIGATION_BUTTON_WIDTH,
    fontSize: NAVIGATION_BUTTON_WIDTH,
    height: NAVIGATION_MAIN_BUTTON_HEIGHT,
  },
  navigationSubButton: {
    width: NAVIGATION_BUTTON_WIDTH,
    fontSize: NAVIGATION_BUTTON_WIDTH,
    height: NAVIGATION_SUB_BUTTON_HEIGHT,
  },

  pageNumberContainer: {
    position: 'absolute',
    backgroundColor: colors.black,
    minWidth: NAVIGATION_PAGE_NUMBER_MIN_WIDTH,
    alignItems: 'center',
    justifyContent: 'center',
  },
  paperInfoContainer: {
    position: 'absolute',
    backgroundColor: colors.black,
    minWidth: '100%',
    alignItems: 'center',
    justifyContent: 'center',
  },
  pageNumberContainerTop: { top: 0 },
  pageNumberContainerBottom: { bottom: 0 },
  pageNumberContainerLeft: { start: 0 },
  pageNumberContainerRight: { end: 0 },
  pageNumberContainerLeftTop: { borderBottomRightRadius: CORNER },
  pageNumberContainerRightTop: { borderBottomLeftRadius: CORNER },
  pageNumberContainerLeftBottom: { borderTopRightRadius: CORNER },
  pageNumberContainerRightBottom: { borderTopLeftRadius: CORNER },
  pageText: { fontSize: HEADER_FONT_SIZE, color: colors.white },
  xpaperInfoText: { fontSize: 14 },
  xpaperInfoCloseIcon: { fontSize: HEADER_FONT_SIZE },

  errorContainer: { backgroundColor: colors.md_red_600 },
  warningContainer: { backgroundColor: colors.md_orange_600 },
  warningIcon: { width: 20, height: 23 },
})
