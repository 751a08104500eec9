/** Measures and styles that the newsstand's screens share: lengths in points, times in milliseconds. */
import { StyleSheet } from 'react-native'
import { colors } from '../../lib/utils/colors'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'

/** The widest that a dialog gets. */
export const DRAWER_PERMANENT = 800
export const DRAWER_WIDTH = 250
export const CARD_PADDING = 10
export const CARD_MARGIN = 10
export const CARD_RADIUS = 10
export const HEADER_HEIGHT = 50
export const ANIMATION_DURATION = 300
/** Beside the main issue of a day. */
export const MAIN_VIEW_PADDING = 30
export const MAIN_ISSUE_MAX_WIDTH = 600
/** Of the other issues of a day. */
export const ISSUE_MIN_WIDTH = 150
/** Of lists of issues. */
export const MAX_SCREEN_WIDTH = 800
/** Starts a new line in the formats of badges. */
export const NEW_LINE = '<br>'

const card = {
  backgroundColor: colors.white,
  borderRadius: CARD_RADIUS,
  padding: CARD_PADDING,
  margin: CARD_MARGIN,
} as const

export const commonStyles = StyleSheet.create({
  container: { flex: 1 },
  background: { backgroundColor: 'rgb(242,242,242)' },
  full: { ...StyleSheet.absoluteFill, overflow: 'visible' },
  noShadow: { boxShadow: 'none' },
  noMargin: { margin: 0 },
  noPadding: { padding: 0 },
  shadow: { boxShadow: '0 1px 3px rgba(0, 0, 0, 0.3)' },
  fullShadow: {
    boxShadow: '0 2px 8px rgba(0, 0, 0, 0.4)',
    backgroundColor: PlatformUtils.isIOS() ? colors.transparent : colors.white,
  },
  darkShadow: { boxShadow: '0 2px 5px rgba(0, 0, 0, 0.5)' },
  darkThickShadow: { boxShadow: '0 5px 1px rgba(0, 0, 0, 0.5)' },
  shadowReset: { boxShadow: 'none' },
  selfCenter: { alignSelf: 'center' },
  center: { textAlign: 'center' },
  card,
  modalContent: { ...card, overflow: 'hidden' },
  margin: { margin: 5 },
  radius: { borderRadius: CARD_RADIUS },
})
