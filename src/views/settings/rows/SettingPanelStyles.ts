/** Measures of section headers and of the panel for helpers. */
import { StyleSheet } from 'react-native'
import { colors } from '../../../lib/utils/colors'

/**
 * The least height of rows and headers, which can grow with their text, and at the same time the
 * exact side of the square around the fold sign.
 */
export const ROW_HEIGHT = 40
export const ROW_PADDING = 10

const control = { height: ROW_HEIGHT, marginTop: 5 } as const
/**
 * `control` is spread in first, so the input and the debug button get height 40 and top margin 5
 * plus a grey frame; `log` takes `control` alone and has no frame.
 */
const framed = { ...control, borderWidth: 1, borderColor: colors.grey } as const

export const styles = StyleSheet.create({
  root: { flex: 1 },
  separator: { height: 1, backgroundColor: colors.grey },
  headerParent: { flexDirection: 'row', alignItems: 'center' },
  headerAccordionParent: {
    width: ROW_HEIGHT,
    height: ROW_HEIGHT,
    alignItems: 'center',
    justifyContent: 'center',
  },
  headerAccordion: { fontSize: 30 },
  rowHeader: { minHeight: ROW_HEIGHT, justifyContent: 'center', padding: ROW_PADDING },
  headerText: { fontSize: 20 },
  row: { minHeight: ROW_HEIGHT, flexDirection: 'row', padding: ROW_PADDING },
  input: framed,
  debugButton: { ...framed, alignItems: 'center', justifyContent: 'center' },
  hidden: { fontSize: 12, color: colors.grey400 },
  log: { ...control, justifyContent: 'center' },
})
