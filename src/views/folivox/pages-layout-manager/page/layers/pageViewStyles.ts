import { StyleSheet } from 'react-native'
import { colors } from '../../../../../lib/utils/colors'

export const pageViewStyles = StyleSheet.create({
  parent: { backgroundColor: colors.transparent },
  /** Of each layer: whoever draws it adds the page's size. */
  page: { backgroundColor: colors.transparent, position: 'absolute', top: 0, start: 0, end: 0, bottom: 0 },
})
