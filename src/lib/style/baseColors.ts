/** The four colours that classes refer to, as in "{foreground}". A paper may change them. */
import { colors } from '../utils/colors'
import type { BaseColors } from './classTable'

export const LIGHT_COLORS: BaseColors = {
  foreground: colors.black,
  background: colors.white,
  alternateBackground: colors.grey200,
  search: colors.md_red_400,
}

export const DARK_COLORS: BaseColors = {
  foreground: colors.white_transparent_135,
  background: colors.grey1010,
  alternateBackground: colors.grey1200,
  search: colors.md_red_400,
}
