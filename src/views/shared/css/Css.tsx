/**
 * The look of everything, by class names: `<Css classes={['tile-title']}>` gives its one child a style. What a class
 * looks like is up to the app's own table, the paper's table over it, and the theme.
 */
import { cloneElement, type ReactElement } from 'react'
import { type ImageStyle, type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native'
import type { ClassStyle } from '../../../lib/style/classTable'
import { type ClassAttributes, type ClassList, fillPlaceholders } from '../../../lib/style/Look'
import { currentLook } from '../../../lib/style/styleStore'
import { Theme } from '../../../lib/style/Theme'
import { CssProvider, ShownStyles } from './CssProvider'

type CssProps = ClassAttributes & { classes?: ClassList; children: ReactElement<{ style?: unknown }> }
type Styles = StyleProp<ViewStyle | TextStyle | ImageStyle | ClassStyle>

/** The classes' style goes over the child's own. */
function Styled({ classes, children, ...attributes }: CssProps) {
  ShownStyles.use()
  const style = styleOf(classes, attributes)
  if (Object.keys(style).length === 0) return children
  const own = children.props.style
  return cloneElement(children, { style: own ? [own, style] : style })
}

export const Css = Object.assign(Styled, {
  Provider: CssProvider,
  /** The state of the style store, for function components. */
  use: ShownStyles.use,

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

  ...Theme,
})

function styleOf(classes: ClassList = [], attributes?: ClassAttributes): ClassStyle {
  return currentLook().styleOf(classes, attributes)
}

function flat(styles: Styles): ClassStyle {
  return (StyleSheet.flatten(styles) ?? {}) as ClassStyle
}
