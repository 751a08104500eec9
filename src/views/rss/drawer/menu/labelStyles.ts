/** The two looks of the menu's rows: full-width ones, darker the deeper they lie, and compact ones with a round highlight. */
import type { TextStyle, ViewStyle } from 'react-native'
import { getRssIndex } from '../../../../lib/core/Services'
import type { DrawerItem } from '../../../../lib/news/index/DrawerItem'
import type { ClassStyle } from '../../../../lib/style/classTable'
import { ColorUtils } from '../../../../lib/utils/ColorUtils'
import { colors } from '../../../../lib/utils/colors'
import { getAccentColor } from '../../../shared/css/accentColor'
import { Css } from '../../../shared/css/Css'
import { DRAWER_ITEM_HEIGHT } from '../../layouts/rssBaseStyle'

type LabelStyle = {
  style: ViewStyle & { height: number }
  imageStyle: ViewStyle
  /** Of the picture, where the row's colour could hide it. */
  imageTint?: string
  textStyle: TextStyle
  chevronStyle: ClassStyle
}

const COMPACT_HEIGHT = 35
/** Of each level. */
const INDENT = 10
const IMAGE_STYLE: ViewStyle = { width: DRAWER_ITEM_HEIGHT, alignItems: 'center' }

/** Where people write from right to left, the app turns them round. */
const ALIGNMENTS: Record<string, 'right' | 'center'> = { right: 'right', middle: 'center' }

export function getStyle(item: DrawerItem, focused: boolean, newLayout: boolean): LabelStyle {
  const { backgroundColor, borderBottomColor, color } = getBaseStyle(item, focused, newLayout)
  const textAlign = ALIGNMENTS[item.textAlign ?? ''] ?? 'left'
  const { depth = 0 } = item
  if (!newLayout) {
    return {
      style: {
        height: DRAWER_ITEM_HEIGHT,
        borderBottomWidth: 0.5,
        borderBottomColor,
        backgroundColor,
        paddingStart: INDENT + INDENT * depth,
      },
      imageStyle: IMAGE_STYLE,
      textStyle: { fontSize: 16, color, textAlign },
      chevronStyle: { fontSize: 27, color },
    }
  }
  const { supportColor, borderRadius } = getRssIndex()
  const highlight = focused && supportColor ? supportColor : undefined
  const shown = highlight ? (ColorUtils.determineTextColor(highlight) ?? color) : color
  return {
    style: {
      height: COMPACT_HEIGHT,
      width: 'auto',
      margin: 5,
      paddingStart: INDENT,
      backgroundColor: highlight ?? backgroundColor,
      ...(highlight && { borderRadius }),
      ...(item.type === 'section' && {
        borderBottomWidth: 0.5,
        borderBottomColor: colors.transparent1200,
      }),
    },
    imageStyle: IMAGE_STYLE,
    // Dark themes turn its colours round themselves.
    imageTint: Css.isDarkTheme() ? undefined : highlight && shown,
    textStyle: { fontSize: 14, color: shown, textAlign, paddingStart: INDENT * depth },
    chevronStyle: { fontSize: 20, color: shown },
  }
}

function getBaseStyle(item: DrawerItem, focused: boolean, newLayout: boolean) {
  const { menuBackgroundColor = colors.white } = getRssIndex()
  const isPlain = newLayout || focused || !item.type
  const isHeading = item.type === 'section' && item.layout !== 'tab'
  const isShaded = !isPlain && !isHeading && item.type !== 'button' && !Css.isDarkTheme()
  const backgroundColor = isShaded
    ? getDarknessBackground(item, menuBackgroundColor)
    : Css.getDefaultBackgroundColor()
  return {
    backgroundColor,
    borderBottomColor: isShaded ? colors.grey50 : menuBackgroundColor,
    color:
      (!isPlain && isHeading && getAccentColor()) ||
      ColorUtils.determineTextColor(backgroundColor) ||
      colors.black,
  }
}

/** The deeper, the darker: but for the highest rows, what lies behind the menu shimmers through. */
function getDarknessBackground({ depth = 0 }: DrawerItem, menuColor: string): string {
  if (depth === 0) return ColorUtils.applyDarknessToHex(menuColor, 0, 255)
  return ColorUtils.applyDarknessToHex(menuColor, Math.min(100, 15 * depth), Math.min(255, 40 * depth))
}
