/** White texts over a picture that fills its tile. */
import { StyleSheet } from 'react-native'
import { colors } from '../../../../lib/utils/colors'
import { CONTAINER_VERTICAL_PADDING, HORIZONTAL_MARGIN } from '../text/textMetrics'

/** Darker towards the bottom, where the title is. */
export const SHADE = [colors.transparent, colors.transparent, colors.transparent200]

/** The same with a date at the top: white letters vanish in a bright sky. */
export const SHADE_WITH_DATE = [colors.transparent600, ...SHADE]

/** Titles of three lines, as tablets have them, reach higher. */
export const SHADE_STOPS = { phone: [0, 0.3, 0.5, 1], tablet: [0, 0.25, 0.25, 1] }

/** In place of a picture that can't be had: white texts can be read on it. */
export const BARE_GROUND = colors.md_grey_600

const textShadow = { textShadowColor: colors.black, textShadowOffset: { width: 1, height: 1 } }

export const overPicture = StyleSheet.create({
  image_full: { position: 'absolute', top: 0, bottom: 0, start: 0, end: 0, margin: 0 },
  container_full: {
    flex: 1,
    justifyContent: 'space-between',
    paddingHorizontal: 0,
    paddingBottom: CONTAINER_VERTICAL_PADDING,
  },
  title_full: { color: colors.white, textAlign: 'left', ...textShadow, textShadowRadius: 5 },
  /** Beneath the date. */
  title_start: { marginStart: HORIZONTAL_MARGIN },
  title_phone: { marginEnd: HORIZONTAL_MARGIN },
  details: { color: colors.white, ...textShadow, textShadowRadius: 2 },
  gradient: { position: 'absolute', top: 0, bottom: 0, start: 0, end: 0 },
})
