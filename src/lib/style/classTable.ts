/**
 * Styles by class names, as the app and the paper's server write them. A table has three layers: what holds in every
 * theme, what dark themes add, and what a single theme adds.
 */
import { mapValues, mergeWith, pickBy } from 'es-toolkit'
import type { ImageStyle, TextStyle } from 'react-native'
import { isYes, recordOf } from '../utils/json'

/** What views draw with, and a few attributes that only the kit's own components understand. */
export type ClassStyle = Omit<TextStyle, 'overflow'> &
  ImageStyle & {
    /** Icons: a picture and its icon library in place of the built-in ones. */
    src?: string
    library?: string
    image?: string
    /** Pictures: the first one acts first. */
    filters?: readonly { filter: string; params?: unknown }[]
  }

/** A value such as "{foreground}" stands for that base colour. The nested parts go over the plain attributes. */
export type ClassEntry = ClassStyle & {
  portrait?: ClassStyle
  landscape?: ClassStyle
  active?: ClassEntry
  inactive?: ClassEntry
  /** For single news categories, buttons and the like. */
  keys?: Record<string, ClassEntry>
}

export type BaseColors = {
  foreground: string
  background: string
  alternateBackground: string
  search: string
}

export type ClassLayer = { colors?: Partial<BaseColors>; styles?: Record<string, ClassEntry> }

export type Theme = {
  name?: string
  /** 1 = dark. */
  dark?: number
  /** 1 = in use until the reader chooses. */
  default?: number
  /** 1 = stands for the device's light or dark, in a theme that has nothing but a name. */
  automatic?: number
  styles?: Record<string, ClassEntry>
}

export type ClassTable = { base?: ClassLayer; baseDark?: ClassLayer; themes?: Record<string, Theme> }

/** Later values win, attribute by attribute; lists are replaced as a whole. */
export function merged<Value extends object>(...values: (Value | undefined)[]): Value {
  const replaceLists = (_: unknown, value: unknown) => (Array.isArray(value) ? value : undefined)
  return values.reduce<Value>((below, above) => mergeWith(below, above ?? {}, replaceLists), {} as Value)
}

/** Leaves out what doesn't have the form of a table. The attributes of styles are taken as they are. */
export function parseClassTable(value: unknown): ClassTable {
  const { base, baseDark, themes } = recordOf(value)
  return {
    base: parseLayer(base),
    baseDark: parseLayer(baseDark),
    themes: mapValues(recordsOf(themes), parseTheme),
  }
}

const THEME_FLAGS = ['dark', 'default', 'automatic']

function parseTheme(theme: Record<string, unknown>): Theme {
  const read = (value: unknown, name: string) => (THEME_FLAGS.includes(name) ? Number(isYes(value)) : value)
  return mapValues(theme, read)
}

function parseLayer(value: unknown): ClassLayer {
  const { colors, styles } = recordOf(value)
  return { colors: pickBy(recordOf(colors), color => typeof color === 'string'), styles: recordsOf(styles) }
}

function recordsOf(value: unknown): Record<string, Record<string, unknown>> {
  return mapValues(recordOf(value), recordOf)
}
