/** What all cards with a large picture have in common. */
import { StyleSheet } from 'react-native'
import { colors } from '../../../../lib/utils/colors'
import { HORIZONTAL_MARGIN, SUMMARY_VERTICAL_MARGIN } from '../text/textMetrics'

/**
 * CardDailymotion gives its player this height too, so that a stream takes as much room as a
 * picture.
 */
export const IMAGE_HEIGHT = 300

/**
 * The font size of the summary is a fallback: CardSummary puts FONT_SIZE.TEXT after it. The title
 * over a picture has a shadow, to stay readable on bright places.
 */
export const cardStyles = StyleSheet.create({
  image: { height: IMAGE_HEIGHT, flex: 1 },
  gradient: { position: 'absolute', top: 0, bottom: 0, start: 0, end: 0, height: IMAGE_HEIGHT },
  title: { margin: HORIZONTAL_MARGIN, color: colors.title },
  titleOverImage: {
    margin: HORIZONTAL_MARGIN,
    color: colors.white,
    textShadowColor: colors.black,
    textShadowOffset: { width: 1, height: 1 },
    textShadowRadius: 5,
  },
  summary: { margin: SUMMARY_VERTICAL_MARGIN, fontSize: 20, color: colors.summary },
})
