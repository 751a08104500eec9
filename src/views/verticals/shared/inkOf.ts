import { ColorUtils } from '../../../lib/utils/ColorUtils'
import { Css } from '../../shared/css/Css'

/** A listing's colour for texts and icons on the theme's background: in the dark a lighter one. */
export const inkOf = (color: string): string =>
  Css.isDarkTheme() ? ColorUtils.applyDarknessToColor(color, 100) : color
