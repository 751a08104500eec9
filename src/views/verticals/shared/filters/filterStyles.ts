/** The measures that all filters share, in points. */
import { StyleSheet } from 'react-native'
import { colors } from '../../../../lib/utils/colors'

export const LINE_HEIGHT = 50
export const TEXT_PADDING = 5
export const MARGIN = 10
export const BORDER_WIDTH = 2
export const BORDER_RADIUS = 5
export const SEARCH_WIDTH = 200

/** Fields are white in the dark, too: they lie on a picture. */
export const filterStyles = StyleSheet.create({
  field: {
    minHeight: LINE_HEIGHT,
    padding: TEXT_PADDING,
    borderWidth: BORDER_WIDTH,
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.white,
    color: colors.black,
    fontSize: 16,
  },
  button: {
    minHeight: LINE_HEIGHT,
    padding: MARGIN,
    marginTop: MARGIN,
    marginHorizontal: MARGIN,
    borderRadius: BORDER_RADIUS,
    alignItems: 'center',
    justifyContent: 'center',
  },
  buttonText: { color: colors.white, fontSize: 14, textAlign: 'center' },
})
