/** Measures of the rows that hold a setting each. */
import { StyleSheet } from 'react-native'
import { colors } from '../../../lib/utils/colors'

export const ROW_HEIGHT = 70
export const TITLE_HEIGHT = 30
export const ROW_PADDING = 10
const BUTTON_WIDTH = 110

export const styles = StyleSheet.create({
  root: { flex: 1 },
  separator: { height: 1, backgroundColor: colors.grey },
  /** As wide as the list, also inside what centres it. */
  row: { alignSelf: 'stretch', minHeight: ROW_HEIGHT, flexDirection: 'row', padding: ROW_PADDING },
  textParent: { flex: 1, flexDirection: 'column', justifyContent: 'center', paddingEnd: ROW_PADDING },
  title: { fontSize: 18 },
  value: {
    minHeight: ROW_HEIGHT - TITLE_HEIGHT - 2 * ROW_PADDING,
    fontSize: 14,
    textAlign: 'left',
    opacity: 0.65,
  },
  buttonParent: { width: BUTTON_WIDTH, justifyContent: 'center' },
  chkParent: { width: BUTTON_WIDTH, alignItems: 'center' },
})
