/** Which theme is in use. Of several that fit, the last one counts, so that a paper's own goes before the built-in one. */
import type { ClassTable, Theme } from './classTable'

/** The theme that holds until the reader chooses one. */
export function defaultTheme({ themes = {} }: ClassTable): string | undefined {
  return lastTheme(themes, theme => theme.default === 1)
}

/** An automatic theme stands for a light or a dark one, as the device has it. `chosen` may be a theme that is gone. */
export function themeInUse(table: ClassTable, chosen = '', deviceIsDark = false) {
  const { themes = {} } = table
  const name = themes[chosen] ? chosen : defaultTheme(table)
  const isAutomatic = name !== undefined && hasOnlyName(themes[name])
  const fits = ({ automatic, dark }: Theme) => automatic === 1 && dark === Number(deviceIsDark)
  return { isAutomatic, name: isAutomatic ? lastTheme(themes, fits) : name }
}

/** It has no look of its own, though a paper may begin with it. */
const hasOnlyName = ({ name, default: isDefault, ...look }: Theme = {}) => Object.keys(look).length === 0

function lastTheme(themes: Record<string, Theme>, fits: (theme: Theme) => boolean): string | undefined {
  return Object.keys(themes).findLast(name => fits(themes[name] ?? {}))
}
