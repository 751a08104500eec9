/**
 * How stored texts become preferences. A table names each one once, with its key, its kind, and what holds as long as
 * nothing is stored; the type of the preferences follows from the table.
 */
import type { PSetup } from '../core/Services'

/** Some are stored for each paper: their keys follow the one that is open. */
export type PreferenceKey = string | (() => string)

export type Source = {
  /** The stored text of a key; without one the other, or an empty one. */
  stored(key: PreferenceKey, otherwise?: string): string
  /** The paper that is open. */
  setup: PSetup
}

export type Preference<Value> = {
  /** Where it is stored. What has none lasts until the app ends. */
  key?: PreferenceKey
  /** The value that a text stands for. Pages of the paper can set what has this. */
  parse?(text: string): Value
  read(source: Source): Value
  /** What is stored, where that is not simply the value. */
  write?(value: Value): unknown
}

export type PreferencesTable = Record<string, Preference<unknown>>

export type PreferencesOf<Table extends PreferencesTable> = {
  -readonly [Name in keyof Table]: ReturnType<Table[Name]['read']>
}

export const keyText = (key: PreferenceKey): string => (typeof key === 'string' ? key : key())

type Otherwise<Value> = (setup: PSetup) => Value

export function text<Else extends string | undefined>(
  key: PreferenceKey,
  otherwise: Otherwise<Else>,
): Preference<string | Else> {
  return { key, parse: asText, read: ({ stored, setup }) => stored(key) || otherwise(setup) }
}

/** On when it is "1". */
export function flag(
  key: PreferenceKey,
  otherwise: Otherwise<boolean | undefined> = () => false,
): Preference<boolean> {
  return {
    key,
    parse: asFlag,
    read: ({ stored, setup }) => (stored(key) ? asFlag(stored(key)) : (otherwise(setup) ?? false)),
  }
}

export function integer<Else extends number | undefined>(
  key: PreferenceKey,
  otherwise: Otherwise<Else>,
): Preference<number | Else> {
  return {
    key,
    parse: asInteger,
    read: ({ stored, setup }) => {
      const value = asInteger(stored(key))
      return Number.isNaN(value) ? otherwise(setup) : value
    },
  }
}

/** A stored 0 counts as nothing stored. */
export function nonZeroInteger(
  key: PreferenceKey,
  otherwise: (source: Source) => number,
): Preference<number> {
  return { key, parse: asInteger, read: source => asInteger(source.stored(key)) || otherwise(source) }
}

/** A stored 0 counts as nothing stored. */
export function nonZeroDecimal<Else extends number | undefined>(
  key: PreferenceKey,
  otherwise: Otherwise<Else>,
): Preference<number | Else> {
  return {
    key,
    parse: Number.parseFloat,
    read: ({ stored, setup }) => Number.parseFloat(stored(key)) || otherwise(setup),
  }
}

export const asText = (text: string): string => text
export const asFlag = (text: string): boolean => text === '1'
export const asInteger = (text: string): number => Number.parseInt(text, 10)
