/** How the e-paper's search screen lays out its title, the results' header and the rows. */
import { StyleSheet } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import {
  HEADER_HEIGHT,
  HEADER_HR_SIZE,
  INFO_SIZE,
  LIST_ITEM_HEIGHT,
  LIST_ITEM_SEPARATOR_COLOR,
  LIST_ITEM_SEPARATOR_HEIGHT,
  SEARCH_COLOR,
  SEARCH_TEXT_SIZE,
  SUB_HEADER_HEIGHT,
  TITLE_SIZE,
} from '../css/layout'

/**
 * `as const` keeps the literal types 'row' and 'center', which the style types ask for; as plain
 * strings they would be refused.
 */
const row = { flexDirection: 'row', alignItems: 'center' } as const
/**
 * Gives the texts of a row one size and colour. The separator uses it bare, without margins.
 */
const itemText = { fontSize: SEARCH_TEXT_SIZE, color: SEARCH_COLOR }

/**
 * The headers have fixed heights, but a row only a least one, so a long result can make it grow.
 * `flex: 1` gives a text the width that its neighbours leave.
 */
export const searchStyles = StyleSheet.create({
  parent: { flex: 1, flexDirection: 'column' },
  titleContainer: {
    ...row,
    height: HEADER_HEIGHT,
    borderBottomWidth: HEADER_HR_SIZE,
    borderBottomColor: colors.black,
  },
  title: { flex: 1, marginHorizontal: 10, fontSize: TITLE_SIZE, color: colors.black },
  subTitleContainer: { ...row, height: SUB_HEADER_HEIGHT, backgroundColor: colors.black },
  subTitle: { flex: 1, marginHorizontal: 10, fontSize: INFO_SIZE, color: colors.white },
  hr: { height: LIST_ITEM_SEPARATOR_HEIGHT, backgroundColor: LIST_ITEM_SEPARATOR_COLOR },
  item: { ...row, minHeight: LIST_ITEM_HEIGHT },
  itemPage: { ...itemText, marginHorizontal: 5 },
  itemSeparator: itemText,
  itemText: { ...itemText, flex: 1, marginHorizontal: 5 },
})
