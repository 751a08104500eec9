/** Around the texts of tiles and cards, in points. */
import { StyleSheet } from 'react-native'
import { colors } from '../../../../lib/utils/colors'
import { HORIZONTAL_MARGIN } from '../rssBaseStyle'

export { HORIZONTAL_MARGIN }
export const TITLE_VERTICAL_PADDING = 8
export const TITLE_TOP_PADDING = 8
export const SUMMARY_VERTICAL_MARGIN = 8
export const CONTAINER_VERTICAL_PADDING = 8
/** The share of a list's tile that its texts take, beside the picture. */
export const CONTAINER_LIST_FLEX = 3
/** Of the short labels that stand alone. */
export const TITLE_VERTICAL_MARGIN = 12

export const textStyles = StyleSheet.create({
  /** Around date and category. */
  details: {
    marginHorizontal: HORIZONTAL_MARGIN,
    textAlign: 'left',
    color: colors.details,
    flex: 1,
  } as object,
  listContainer: {
    flex: CONTAINER_LIST_FLEX,
    justifyContent: 'space-between',
    paddingVertical: CONTAINER_VERTICAL_PADDING,
  },
})
