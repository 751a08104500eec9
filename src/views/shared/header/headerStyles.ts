/** Sizes and colours of all that stands in a screen's header. Small phones of one maker get smaller buttons. */
import { StyleSheet } from 'react-native'
import { getRssIndex } from '../../../lib/core/Services'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { getAccentColor } from '../css/accentColor'
import { Css } from '../css/Css'

const BUTTON_CONTENT = 40
const BUTTON_CONTENT_IOS_PHONE = 30
const BUTTON_MARGIN = 5
/** So far around them buttons take touches: fingers want 44 points, also from the smallest. */
export const BUTTON_REACH = 7
export const BUTTON_SIZE = BUTTON_CONTENT + 2 * BUTTON_MARGIN
export const BUTTON_SIZE_IOS_PHONE = BUTTON_CONTENT_IOS_PHONE + 2 * BUTTON_MARGIN

const smallSquare = { width: BUTTON_CONTENT_IOS_PHONE, height: BUTTON_CONTENT_IOS_PHONE }

export const styles = StyleSheet.create({
  headerLogoParent: { flex: 1, flexDirection: 'column', alignItems: 'center', justifyContent: 'center' },
  placeHolder: { width: BUTTON_CONTENT, height: BUTTON_CONTENT, marginHorizontal: BUTTON_MARGIN },
  placeHolderIphone: smallSquare,
  container: { flexDirection: 'row', alignItems: 'center' },
  button: {
    width: BUTTON_CONTENT,
    height: BUTTON_CONTENT,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 20,
    marginStart: BUTTON_MARGIN,
    marginEnd: BUTTON_MARGIN,
  },
  buttonIphone: smallSquare,
  icon: { fontSize: 24, margin: 0 },
  iconIphone: { fontSize: 16 },
  menuButton: {
    width: 60,
    height: BUTTON_CONTENT,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 100,
    marginStart: -20,
    marginEnd: BUTTON_MARGIN,
  },
  menuButtonIphone: { height: BUTTON_CONTENT_IOS_PHONE },
  menuIcon: { fontSize: 24, marginStart: 10, marginEnd: 0 },
  menuIconIphone: { fontSize: 16 },
  customActionBarButton: {
    width: 130,
    height: 35,
    flexDirection: 'row',
    justifyContent: 'space-between',
    borderRadius: 25,
    margin: 5,
    paddingHorizontal: 10,
    paddingVertical: 5,
  },
  /** Its lines may stand as high as the button is. */
  customActionBarButtonText: {
    flex: 1,
    maxHeight: 33,
    marginStart: 5,
    alignSelf: 'center',
    textAlign: 'right',
    textTransform: 'uppercase',
    fontSize: 12,
    fontWeight: 'bold',
  },
})

/** A style, and what small phones change in it. */
export function sized<Style>(style: Style, onSmallPhone: Partial<Style>): (Style | Partial<Style> | false)[] {
  return [style, PlatformUtils.isiPhone() && onSmallPhone]
}

/** Of the buttons that belong to a page rather than to the news feed. */
export function pageButtonLook() {
  const { buttonBackgroundColor } = getRssIndex()
  const backgroundColor = Css.isDarkTheme() ? Css.getDefaultBackgroundColor() : buttonBackgroundColor
  return {
    parentStyle: [sized(styles.button, styles.buttonIphone), { backgroundColor }],
    style: [sized(styles.icon, styles.iconIphone), { color: getAccentColor() }],
  }
}
