/** Reads styles as the newsstand's icons and lists do. Unlike anywhere else in the app, the first definition wins. */
import { CssUtils } from '../../lib/utils/CssUtils'
import { isRecord } from '../../lib/utils/json'

export const CssStyle = {
  ...CssUtils,

  /** With `remove`, the attribute is deleted from where it was found. The styles of classes are shared and keep it. */
  getAttributeFromStyle<Value>(
    name: string,
    style: unknown = {},
    whenAbsent?: Value,
    remove = false,
  ): Value | undefined {
    const record = name ? firstWith(name, style) : undefined
    if (!record) return whenAbsent
    const value = record[name] as Value
    if (remove) Reflect.deleteProperty(record, name)
    return value
  },

  getFilterAttributeStyle: <Value>(style: unknown, whenAbsent?: Value): Value | undefined =>
    CssStyle.getAttributeFromStyle('filter', style, whenAbsent),
  getTintColorAttributeStyle: <Value>(style: unknown, whenAbsent?: Value): Value | undefined =>
    CssStyle.getAttributeFromStyle('tintColor', style, whenAbsent),

  /** The percentage of the style's grayscale filter. */
  grayscaleValue: (style: unknown, whenAbsent = 100): number =>
    CssUtils.parseFilterValue(CssStyle.getFilterAttributeStyle<string>(style), 'grayscale') ?? whenAbsent,

  /** For the `style` of an element in a web page; the names stay as they are. */
  styleToWebInnerStyle: (style: object = {}): string =>
    Object.entries(style)
      .map(([name, value]) => ` ${name}:${value};`)
      .join(''),
}

function firstWith(name: string, style: unknown): Record<string, unknown> | undefined {
  if (!Array.isArray(style)) return isRecord(style) && style[name] !== undefined ? style : undefined
  for (const item of style) {
    const found = firstWith(name, item)
    if (found) return found
  }
  return undefined
}
