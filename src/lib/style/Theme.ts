/** The theme of the moment, and the paper's class table: `Css` draws with them. */
import { getFolivoxConfig } from '../user/FolivoxConfig'
import { DeviceUtils } from '../utils/DeviceUtils'
import { PlatformUtils } from '../utils/PlatformUtils'
import { merged, parseClassTable } from './classTable'
import { getDebugStyles, getDefaultStyles } from './defaultStyles'
import type { StyleState } from './Look'
import { currentLook, styleStore } from './styleStore'
import { defaultTheme } from './themes'

export const Theme = {
  getActiveTheme: () => styleStore.get().activeTheme,
  /** An automatic theme stands for a light or a dark one. */
  getThemeInUse: () => currentLook().theme,
  /** For the bodies of web documents. */
  getThemeClasses(): string[] {
    const { theme, isDark } = currentLook()
    return theme ? [theme, isDark ? 'isDarkTheme' : 'isLightTheme'] : []
  },
  getThemes: () =>
    Object.entries(styleStore.get().rnStyles?.themes ?? {}).map(([key, { name = key }]) => ({ key, name })),
  isDarkTheme: () => currentLook().isDark,
  isAutomaticTheme: () => currentLook().isAutomatic,
  /** Empty until the reader chooses one. */
  getUserTheme: () => getFolivoxConfig().cssTheme,

  /** Takes the paper's class table. */
  applyCustomStyles(styles?: unknown): void {
    const rnStyles = merged(getDefaultStyles(), parseClassTable(styles), getDebugStyles())
    const activeTheme = Theme.getUserTheme() || defaultTheme(rnStyles)
    styleStore.set({ rnStyles, activeTheme, ...deviceFields() })
  },

  /** The way it is held, and its colours. */
  followDevice: () => styleStore.set(deviceFields()),

  /** Whether the reader had another theme before. */
  async updateCustomStyles(theme: string): Promise<boolean> {
    if (theme === Theme.getUserTheme()) return false
    await getFolivoxConfig().setTheme(theme)
    styleStore.set({ activeTheme: theme })
    return true
  },

  getDefaultBackgroundColor: () => currentLook().colors.background,
  getAlternateDefaultBackgroundColor: () => currentLook().colors.alternateBackground,
  getDefaultForegroundColor: () => currentLook().colors.foreground,
  getDefaultSearchColor: () => currentLook().colors.search,
}

function deviceFields(): StyleState {
  return {
    isPortrait: DeviceUtils.isPortrait(),
    isTablet: PlatformUtils.isTablet(),
    isDark: DeviceUtils.isDark(),
  }
}
