/** Questions about colours, and colours made from others. Takes what styles take: hexadecimal, "rgba(...)" and names. */
import { colord, extend } from 'colord'
import names from 'colord/plugins/names'
import { colors } from './colors'

extend([names])

/** Red, green and blue from 0 to 255, alpha from 0 to 1. */
export type ColorComponents = { red: number; green: number; blue: number; alpha: number }

export const ColorUtils = {
  /** A light colour, on which text has to be dark. */
  isClearColor: (color: string): boolean => colord(color).isLight(),
  isTransparent: (color: string): boolean => colord(color).isValid() && colord(color).alpha() === 0,
  /** Black or white; nothing when the background is no colour. */
  determineTextColor(background?: string): string | undefined {
    if (!background || !colord(background).isValid()) return undefined
    return ColorUtils.isClearColor(background) ? colors.black : colors.white
  },

  hexToRGBAComponents(hex: string): ColorComponents {
    const { r: red, g: green, b: blue, a: alpha } = colord(hex).toRgb()
    return { red, green, blue, alpha }
  },

  /** Adds the amount, of 255, to each component; a negative one darkens. */
  applyDarknessToColor: (color: string, amount: number): string =>
    changeComponents(color, component => component + amount).toHex(),
  /** Darker by 0 to 100 per cent, with an alpha of 0 to 255. */
  applyDarknessToHex: (hex: string, percentage: number, alpha: number): string =>
    changeComponents(hex, component => component * (1 - percentage / 100))
      .alpha(alpha / 255)
      .toHex(),
}

function changeComponents(color: string, change: (component: number) => number) {
  const { r, g, b, a } = colord(color).toRgb()
  return colord({ r: change(r), g: change(g), b: change(b), a })
}
