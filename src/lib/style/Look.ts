/** What one state of the style store comes to: its theme and colours, and the style of each list of classes. */
import { mapValues, omit } from 'es-toolkit'
import { DARK_COLORS, LIGHT_COLORS } from './baseColors'
import { type BaseColors, type ClassEntry, type ClassStyle, type ClassTable, merged } from './classTable'
import { themeInUse } from './themes'

export type StyleState = {
  rnStyles?: ClassTable
  /** As the reader chose it, even when the table lacks it. */
  activeTheme?: string
  isPortrait?: boolean
  isTablet?: boolean
  /** The device's colour scheme. */
  isDark?: boolean
}

/** Absent classes count for nothing. */
export type ClassList = readonly (string | null | undefined | false)[]

export type ClassAttributes = {
  /** Picks what the classes have for one news category, button or the like. */
  cssKey?: string
  /** Active elements look different from others. Also holds when only `active` is given. */
  toggle?: boolean
  active?: boolean
}

type Variant = 'active' | 'inactive' | undefined

export class Look {
  /** Nothing when there are no themes. */
  readonly theme: string | undefined
  /** The theme follows the device. */
  readonly isAutomatic: boolean
  readonly isDark: boolean
  readonly colors: BaseColors
  private readonly layers: (Record<string, ClassEntry> | undefined)[]
  private readonly orientation: 'portrait' | 'landscape'
  private readonly known = new Known()

  constructor({ rnStyles = {}, activeTheme, isPortrait, isDark }: StyleState) {
    const { base, baseDark, themes } = rnStyles
    const { name = '', isAutomatic } = themeInUse(rnStyles, activeTheme, isDark)
    const { dark, styles } = themes?.[name] ?? {}
    this.theme = name || undefined
    this.isAutomatic = isAutomatic
    this.isDark = dark === 1
    this.layers = [base?.styles, this.isDark ? baseDark?.styles : undefined, styles]
    this.orientation = isPortrait ? 'portrait' : 'landscape'

    const colors: Partial<BaseColors> = { ...base?.colors, ...(this.isDark && baseDark?.colors) }
    this.colors = mapValues(
      this.isDark ? DARK_COLORS : LIGHT_COLORS,
      (fallback, name) => colors[name] || fallback,
    )
  }

  /** Later classes win. Each list is worked out once: what it gives is shared, and therefore frozen. */
  styleOf(classes: ClassList, { cssKey, toggle, active }: ClassAttributes = {}): ClassStyle {
    const variant = (toggle ?? active !== undefined) ? (active ? 'active' : 'inactive') : undefined
    let known = this.known.step(variant).step(cssKey)
    for (const name of classes) if (name) known = known.step(name)
    known.style ??= Object.freeze(this.resolve(classes, variant, cssKey))
    return known.style
  }

  private resolve(classes: ClassList, variant: Variant, cssKey = ''): ClassStyle {
    const styles = classes
      .filter(name => typeof name === 'string')
      .flatMap(name => variantsOf(name, variant, cssKey))
      .map(name => {
        const entry = merged(...this.layers.map(layer => layer?.[name]))
        const own = merged(entry, entry.keys?.[cssKey])
        return merged(this.oriented(own), variant && this.oriented(own[variant]))
      })
    return fillPlaceholders(Object.assign({}, ...styles), this.colors)
  }

  private oriented(entry: ClassEntry = {}): ClassStyle {
    const plain = omit(entry, ['portrait', 'landscape', 'active', 'inactive', 'keys'])
    return { ...plain, ...entry[this.orientation] }
  }
}

/** What papers write within a class, such as its look while active, they also write as a class beside it: "button-active". */
function variantsOf(name: string, variant: Variant, cssKey: string): string[] {
  const endings = [variant, cssKey, variant && cssKey && `${cssKey}-${variant}`]
  return [name, ...endings.filter(Boolean).map(ending => `${name}-${ending}`)]
}

/** A copy in which values such as "{height}" are replaced by the value of that name, where there is one. */
export function fillPlaceholders<Style extends object>(style: Style, values: Record<string, unknown>): Style {
  const fill = (value: unknown) => {
    const [, name = ''] = typeof value === 'string' ? (value.match(/^{(\w+)}$/) ?? []) : []
    return values[name] ?? value
  }
  return mapValues(style, fill) as Style
}

/** Styles that are worked out, found by steps through variant, key and classes: no lookup has to put a text together. */
class Known {
  style?: ClassStyle
  private readonly next = new Map<string | undefined, Known>()

  step(name: string | undefined): Known {
    let known = this.next.get(name)
    if (!known) {
      known = new Known()
      this.next.set(name, known)
    }
    return known
  }
}
