/** The pull gesture that refreshes a list. The paper's class table colours its spinner. */
import { RefreshControl, type RefreshControlProps, type StyleProp } from 'react-native'
import { CssUtils } from '../../../lib/utils/CssUtils'
import { Css } from '../css/Css'
import type { ClassStyle } from '../css/engine/classTable'
import type { ClassList } from '../css/engine/Look'

type RefreshProps = Omit<RefreshControlProps, 'style'> & {
  /** Its colours count too, but less than those of the classes. */
  style?: StyleProp<ClassStyle>
  cssClasses?: ClassList
}

const COLORS = ['color', 'backgroundColor']

export function Refresh({
  style,
  cssClasses,
  colors = ['#000000'],
  progressBackgroundColor = '#ffffff',
  ...props
}: RefreshProps) {
  Css.use()
  const styles = [style, Css.getStyleObjByCssClasses(cssClasses)]
  const color = CssUtils.getAttributeFromStyle('color', styles, colors[0])
  return (
    <RefreshControl
      colors={color ? [color] : undefined}
      tintColor={color}
      progressBackgroundColor={CssUtils.getAttributeFromStyle(
        'backgroundColor',
        styles,
        progressBackgroundColor,
      )}
      style={CssUtils.deleteKeysFromStyle(style, COLORS)}
      {...props}
    />
  )
}
