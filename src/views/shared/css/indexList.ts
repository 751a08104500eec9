/** How the rows of the index and of accessible lists are laid out. */
import { StyleSheet } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { INFO_SIZE, LIST_ITEM_HEIGHT, LIST_ITEM_PADDING, LIST_TITLE_SIZE, PAGE_SIZE } from './layout'

export const LINE_HEIGHT = LIST_ITEM_HEIGHT
/** Smaller than the layout's constant of this name. */
export const TITLE_SIZE = LIST_TITLE_SIZE
export const LINE_PADDING = LIST_ITEM_PADDING
export const LINE_HORIZONTAL_PADDING = LIST_ITEM_PADDING
export const LINE_VERTICAL_PADDING = LIST_ITEM_PADDING + 5

const linePadding = { paddingHorizontal: LINE_HORIZONTAL_PADDING, paddingVertical: LINE_VERTICAL_PADDING }
const focused = { backgroundColor: colors.keyboardHighlight }

/**
 * Styles that end in "Focused" mark the row with the keyboard focus. Those that end in "Accessibility" take away what
 * makes a row look like a link.
 */
export const styles = StyleSheet.create({
  parent: { flex: 1, flexDirection: 'row' },
  container: { flex: 1 },
  centerContainer: { flex: 7, paddingTop: 1 },
  specialContainer: { flex: 3 },

  itemListAccessibility: { flex: 1, fontSize: TITLE_SIZE },
  itemListAccessibilityFocused: focused,
  /** Shows where the focus of a simulated screen reader is. */
  itemListAccessibilitySimulated: { borderWidth: 2, borderColor: colors.md_light_green_A700 },

  firstLevelItem: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  firstLevelItemFocused: focused,
  firstLevelItemAccessibility: linePadding,
  firstLevelItemSection: { flex: 8, fontSize: TITLE_SIZE, ...linePadding },
  firstLevelItemPage: {
    fontSize: INFO_SIZE,
    minWidth: 30,
    textAlign: 'right',
    textDecorationLine: 'underline',
    ...linePadding,
  },
  firstLevelItemPageAccessibility: { textDecorationLine: 'none' },

  secondLevelHeaderParent: { padding: LINE_PADDING, alignItems: 'center', justifyContent: 'center' },
  secondLevelHeader: { fontSize: TITLE_SIZE },
  secondLevelThumbLine: { flexDirection: 'row', justifyContent: 'flex-start' },
  secondLevelItem: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    ...linePadding,
  },
  secondLevelItemFocused: focused,
  secondLevelItemAccessibility: {},
  secondLevelItemBullet: { alignSelf: 'flex-start', fontSize: TITLE_SIZE },
  secondLevelItemTitle: { flex: 1, fontSize: TITLE_SIZE },
  secondLevelItemPage: {
    fontSize: PAGE_SIZE,
    color: colors.md_red_900,
    textDecorationLine: 'underline',
  },
  secondLevelItemPageAccessibility: { color: colors.black, textDecorationLine: 'none' },
  secondLevelTouchable: {
    paddingVertical: LINE_VERTICAL_PADDING,
    paddingStart: LINE_PADDING,
    marginEnd: LINE_PADDING,
  },
  secondLevelImage: { borderWidth: 0.5, borderColor: colors.black },
})
