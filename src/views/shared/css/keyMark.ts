import { colors } from '../../../lib/utils/colors'
import { Css } from './Css'

/** What keys have led to. Classes give dark themes' texts and icons a light colour, whatever is behind them. */
export function keyMark(): { backgroundColor: string; color: string } {
  return Css.isDarkTheme()
    ? { backgroundColor: colors.md_grey_700, color: Css.getDefaultForegroundColor() }
    : { backgroundColor: colors.keyboardHighlight, color: colors.black }
}
