/** Which theme is in use. Of several that fit, the last one counts, so that a paper's own goes before the built-in one. */
import type { ClassTable, Theme } from './classTable'

/** The theme that holds until the reader chooses one: as light or dark as the device, unless the paper brings another. */
export function defaultTheme({ themes = {} }: ClassTable): string | undefined {
  const name = lastTheme(themes, theme => theme.default === 1)
  return name === 'default' && themes.automatic ? 'automatic' : name
}

/** An automatic theme stands for a light or a dark one, as the device has it. `chosen` may be a theme that is gone. */
export function themeInUse(table: ClassTable, chosen = '', deviceIsDark = false) {
  const { themes = {} } = table
  const name = themes[chosen] ? chosen : defaultTheme(table)
  const isAutomatic = name !== undefined && themes[name]?.dark === undefined
  const fits = ({ automatic, dark }: Theme) => automatic === 1 && dark === Number(deviceIsDark)
  return { isAutomatic, name: isAutomatic ? lastTheme(themes, fits) : name }
}

function lastTheme(themes: Record<string, Theme>, fits: (theme: Theme) => boolean): string | undefined {
  return Object.keys(themes).findLast(name => fits(themes[name] ?? {}))
}
