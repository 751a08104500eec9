/** Reads styles as the style engine gives them: records, or nested lists of them in which later ones win. */
import { isRecord } from './json'

type StyleRecord = Record<string, unknown>
type Side = 'start' | 'end' | 'top' | 'bottom'
export type BoxConstraints = Record<Side, number>
export type Size = { width: number; height: number }

/** Which sides an attribute speaks of, by a word in its name, and how much of its value each side takes. */
const SIDES: readonly [RegExp, readonly Side[], number][] = [
  [/Left|Start/, ['start'], 1],
  [/Right|End/, ['end'], 1],
  [/Top/, ['top'], 1],
  [/Bottom/, ['bottom'], 1],
  [/Horizontal/, ['start', 'end'], 0.5],
  [/Vertical/, ['top', 'bottom'], 0.5],
  [/^[a-z]+(Width)?$/, ['start', 'end', 'top', 'bottom'], 1],
]

export const CssUtils = {
  /** The percentage of the style's grayscale filter. */
  grayscaleValue: (style: unknown, whenAbsent = 100): number =>
    CssUtils.parseFilterValue(CssUtils.getFilterAttributeStyle<string>(style), 'grayscale') ?? whenAbsent,

  /**
   * With `remove`, the attribute is also deleted from the given records, so that no view gets to see it. The styles of
   * classes are shared and keep it: `deleteKeysFromStyle` gives a copy of them without it.
   */
  getAttributeFromStyle<Value>(
    name: string,
    style: unknown = {},
    whenAbsent?: Value,
    remove = false,
  ): Value | undefined {
    let found: Value | null | undefined
    for (const record of recordsOf(style)) {
      found = (record[name] as Value | null | undefined) ?? found
      if (remove) Reflect.deleteProperty(record, name)
    }
    return found ?? whenAbsent
  },

  getFilterAttributeStyle: <Value>(style: unknown, whenAbsent?: Value): Value | undefined =>
    CssUtils.getAttributeFromStyle('filter', style, whenAbsent),
  getTintColorAttributeStyle: <Value>(style: unknown, whenAbsent?: Value): Value | undefined =>
    CssUtils.getAttributeFromStyle('tintColor', style, whenAbsent),

  /** A copy without these attributes, nested like the given style. */
  deleteKeysFromStyle<Style>(style: Style, names: readonly string[] = []): Style {
    if (Array.isArray(style)) return style.map(item => CssUtils.deleteKeysFromStyle(item, names)) as Style
    if (!isRecord(style)) return style
    return Object.fromEntries(Object.entries(style).filter(([name]) => !names.includes(name))) as Style
  },

  /** The whole percentage in a text such as "sepia(20%) grayscale(100%)". */
  parseFilterValue(filter: string | undefined, name: string): number | undefined {
    const digits = filter?.match(new RegExp(`${name}\\((\\d{1,3})%\\)`))?.[1]
    return digits === undefined ? undefined : Number(digits)
  },

  /** What the attributes that begin with the word take from each side of a box. */
  getConstraintInsideStyle(style: StyleRecord, word: string, divider: number): BoxConstraints {
    const taken: BoxConstraints = { start: 0, end: 0, top: 0, bottom: 0 }
    for (const [name, value] of Object.entries(style)) {
      if (!isLength(name, word) || typeof value !== 'number') continue
      const [, sides = [], share = 0] = SIDES.find(([words]) => words.test(name)) ?? []
      for (const side of sides) taken[side] = (value * share) / divider
    }
    return taken
  },

  /** What margins, inner spacing and borders leave of a box. */
  updateSizeByApplingStyle({ width, height }: Size, style: StyleRecord): Size {
    const losses = ['margin', 'padding', 'border'].map(word =>
      CssUtils.getConstraintInsideStyle(style, word, 1),
    )
    const lost = (...sides: Side[]) =>
      losses.reduce((sum, loss) => sum + sides.reduce((part, side) => part + loss[side], 0), 0)
    return {
      width: Math.max(0, width - lost('start', 'end')),
      height: Math.max(0, height - lost('top', 'bottom')),
    }
  },
}

/** Borders also have colours and corners. */
function isLength(name: string, word: string): boolean {
  return name.startsWith(word) && (word !== 'border' || name === word || name.endsWith('Width'))
}

function recordsOf(style: unknown): StyleRecord[] {
  if (Array.isArray(style)) return style.flatMap(recordsOf)
  return isRecord(style) ? [style] : []
}
