/** The pull gesture that refreshes a list. The paper's class table colours its spinner. */
import { RefreshControl, type RefreshControlProps, type StyleProp } from 'react-native'
import type { ClassStyle } from '../../../lib/style/classTable'
import type { ClassList } from '../../../lib/style/Look'
import { CssUtils } from '../../../lib/utils/CssUtils'
import { Css } from '../css/Css'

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
