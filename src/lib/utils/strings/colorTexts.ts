/** Colours as a paper's setup writes them: "red,green,blue", perhaps with an alpha, or hexadecimal. */
import { type ColorComponents, ColorUtils } from '../ColorUtils'

export const REGEX_RGBA = /(\d{1,3}),(\d{1,3}),(\d{1,3})(?:,([\d.]+))?/
/** Longer ones match it too. */
export const REGEX_HEX_SHORT = /#[\da-f]{3}/i

/** The alpha stays as it is written, whatever its scale. Black for a text that is no colour. */
export function analyzeRGBAColor(color = ''): ColorComponents {
  if (REGEX_HEX_SHORT.test(color)) return ColorUtils.hexToRGBAComponents(color)
  const [, red = 0, green = 0, blue = 0, alpha = '1'] = color.match(REGEX_RGBA) ?? []
  return { red: Number(red), green: Number(green), blue: Number(blue), alpha: Number.parseFloat(alpha) }
}

/** As styles take it. */
export function parseColor(color: string | undefined, defaultColor: string): string {
  if (!color) return defaultColor
  const [, red, green, blue, alpha = '1'] = color.match(REGEX_RGBA) ?? []
  if (red !== undefined) return `rgba(${red},${green},${blue},${opacity(alpha)})`
  return REGEX_HEX_SHORT.test(color) ? color : defaultColor
}

/** A whole number other than 0 and 1 is on the scale of the colours, up to 255. */
function opacity(alpha: string): string {
  if (Number.isNaN(Number(alpha))) return '1'
  return alpha.includes('.') || alpha === '0' || alpha === '1' ? alpha : String(Number(alpha) / 255)
}
