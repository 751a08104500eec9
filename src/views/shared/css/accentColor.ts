import { getRssIndex } from '../../../lib/core/Services'
import { ColorUtils } from '../../../lib/utils/ColorUtils'
import { Css } from './Css'

/** The paper's accent colour, for texts and lines; `otherwise` is for papers without one. Where it would be dark on dark, the theme's own takes its place. */
export function getAccentColor(otherwise?: string): string {
  const own = Css.getDefaultForegroundColor()
  const accent = getRssIndex().supportColor || otherwise || own
  return Css.isDarkTheme() && !ColorUtils.isClearColor(accent) ? own : accent
}
