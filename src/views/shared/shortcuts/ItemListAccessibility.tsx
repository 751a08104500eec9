/*
 * Draws a text on a single line, cut off with an ellipsis at its end; the caller's classes follow
 * two fixed ones, and the focused look comes last in the styles, so it wins over the caller's
 * `style`.
 */
import { Css } from '../css/Css'
import { FontText, type FontTextStyle } from '../css/FontText'
import { styles } from '../css/indexList'

type ItemListAccessibilityProps = {
  text: string
  classes?: readonly string[]
  style?: FontTextStyle
  focused?: boolean
}

/** The one-line label of an accessible list's row. */
export function ItemListAccessibility({ text, classes = [], style, focused }: ItemListAccessibilityProps) {
  return (
    <Css classes={['folivox-index-text', 'folivox-index-accessibility-text', ...classes]}>
      <FontText
        numberOfLines={1}
        ellipsizeMode="tail"
        style={[styles.itemListAccessibility, style, focused && styles.itemListAccessibilityFocused]}
      >
        {text}
      </FontText>
    </Css>
  )
}
