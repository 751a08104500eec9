import { StyleSheet } from 'react-native'
import { colors } from '../../../../lib/utils/colors'

/** The view that shows an article's text. */
export const articleTextStyles = StyleSheet.create({
  container: { flex: 1 },
  /** What a screen reader reads, over the whole view. */
  accessibility: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  error: { zIndex: 1000 },
  progress: { backgroundColor: colors.md_grey_700 },
})
