/** The date of an item and its category, in one line. */
import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native'
import type { Article } from '../../../../lib/news/content/Article'
import type { ClassStyle } from '../../../../lib/style/classTable'
import { CssUtils } from '../../../../lib/utils/CssUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'

/**
 * Goes into class names as it stands: 'card' leads to `tile-card-header-date`, so a new key needs
 * style classes of its own.
 */
export type LayoutKey = 'card' | 'list' | 'grid'

type TileHeaderTextProps = {
  item: Article
  cssLayoutKey: LayoutKey
  textStyle?: StyleProp<ClassStyle>
  textContainerStyle?: StyleProp<ClassStyle>
}

/**
 * Date and bullet keep their full width, and the category takes what remains. In a narrow tile it
 * is therefore the category that is cut off with dots.
 */
const AS_LONG_AS_IT_IS = { flexShrink: 0 }
const BULLET_STYLE = { ...AS_LONG_AS_IT_IS, paddingHorizontal: 2, marginHorizontal: 2 }

export function TileHeaderText({
  item: { date, category, hideCategory },
  cssLayoutKey,
  textStyle,
  textContainerStyle,
}: TileHeaderTextProps) {
  // A text does not inherit its colour from a View in React Native, so a colour set for the
  // container has to be handed to each part.
  const color = CssUtils.getAttributeFromStyle<string>('color', [textContainerStyle, textStyle])
  const cssKey = StringUtils.getKeyFromText(category)
  const hasCategory = !hideCategory && !!category
  // The styles found by class come last and win over the colour and the given text style. The
  // category's key goes along for all three parts, also when the category itself is hidden. Screen
  // readers skip the bullet.
  const part = (name: 'date' | 'bullet' | 'category', text: string, style: TextStyle) => {
    const layout = `tile-${cssLayoutKey}-header`
    const classes = [
      'tile-header-text-part',
      `${layout}-text-part`,
      `tile-header-${name}`,
      `${layout}-${name}`,
    ]
    const ofClasses = Css.getStyleObjByCssClasses(classes, { cssKey })
    return (
      <FontText
        aria-hidden={name === 'bullet'}
        numberOfLines={1}
        ellipsizeMode="tail"
        style={[textStyle, style, { color }, ofClasses] as StyleProp<TextStyle>}
      >
        {text}
      </FontText>
    )
  }
  return (
    <View style={[{ flexDirection: 'row' }, textContainerStyle as StyleProp<ViewStyle>]}>
      {!!date && part('date', date, AS_LONG_AS_IT_IS)}
      {!!date && hasCategory && part('bullet', StringUtils.BULLET, BULLET_STYLE)}
      {hasCategory && part('category', StringUtils.removeTilde(category), { flex: 1 })}
    </View>
  )
}
