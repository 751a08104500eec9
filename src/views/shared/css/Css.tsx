/**
 * The look of everything, by class names: `<Css classes={['tile-title']}>` gives its one child a style. What a class
 * looks like is up to the app's own table, the paper's table over it, and the theme.
 */
import { cloneElement, type ReactElement } from 'react'
import { type ImageStyle, type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native'
import { getFolivoxConfig } from '../../../lib/core/Services'
import { CssProvider, deviceFields } from './CssProvider'
import { getDebugStyles, getDefaultStyles } from './defaultStyles'
import { type ClassStyle, merged, parseClassTable } from './engine/classTable'
import { type ClassAttributes, type ClassList, fillPlaceholders } from './engine/Look'
import { currentLook, styleStore } from './engine/styleStore'
import { defaultTheme } from './engine/themes'

type CssProps = ClassAttributes & { classes?: ClassList; children: ReactElement<{ style?: unknown }> }
type Styles = StyleProp<ViewStyle | TextStyle | ImageStyle | ClassStyle>

/** The classes' style goes over the child's own. */
function Styled({ classes, children, ...attributes }: CssProps) {
  styleStore.use()
  const style = styleOf(classes, attributes)
  if (Object.keys(style).length === 0) return children
  const own = children.props.style
  return cloneElement(children, { style: own ? [own, style] : style })
}

export const Css = Object.assign(Styled, {
  Provider: CssProvider,
  /** The state of the style store, for function components. */
  use: styleStore.use,

  // Styles. Those of classes are shared and frozen: who wants to change one takes a copy.

  /** One style out of many; that of the classes goes over the others. */
  flatten: (styles: Styles, classes?: ClassList, attributes?: ClassAttributes): ClassStyle =>
    flat([styles, styleOf(classes, attributes)]),
  getStyleByCssClasses: styleOf,
  getStyleObjByCssClasses: styleOf,
  arrayToObject: flat,
  /** Replaces values such as "{height}" by the value of that name. */
  resolvePlaceholders: (style: ClassStyle = {}, params: Record<string, unknown> = {}): ClassStyle =>
    fillPlaceholders(style, params),

  // Themes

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
    const activeTheme = Css.getUserTheme() || defaultTheme(rnStyles)
    styleStore.set({ rnStyles, activeTheme, ...deviceFields() })
  },

  /** Whether the reader had another theme before. */
  async updateCustomStyles(theme: string): Promise<boolean> {
    if (theme === Css.getUserTheme()) return false
    await getFolivoxConfig().setTheme(theme)
    styleStore.set({ activeTheme: theme })
    return true
  },

  // Colours of the theme

  getDefaultBackgroundColor: () => currentLook().colors.background,
  getAlternateDefaultBackgroundColor: () => currentLook().colors.alternateBackground,
  getDefaultForegroundColor: () => currentLook().colors.foreground,
  getDefaultSearchColor: () => currentLook().colors.search,
})

function styleOf(classes: ClassList = [], attributes?: ClassAttributes): ClassStyle {
  return currentLook().styleOf(classes, attributes)
}

function flat(styles: Styles): ClassStyle {
  return (StyleSheet.flatten(styles) ?? {}) as ClassStyle
}
