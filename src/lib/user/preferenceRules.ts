/**
 * How stored texts become preferences. A table names each one once, with its key, its kind, and what holds as long as
 * nothing is stored; the type of the preferences follows from the table.
 */
import type { PSetup } from '../core/Services'

export type Source = {
  /** The stored text of a key; empty without one. */
  stored(key: string): string
  /** The paper that is open. */
  setup: PSetup
}

export type Preference<Value> = {
  /** The value that a text stands for. Pages of the paper can set what has this. */
  parse?(text: string): Value
  read(source: Source): Value
}

export type PreferencesTable = Record<string, Preference<unknown>>

export type PreferencesOf<Table extends PreferencesTable> = {
  -readonly [Name in keyof Table]: ReturnType<Table[Name]['read']>
}

type Otherwise<Value> = (setup: PSetup) => Value

export function readPreferences<Table extends PreferencesTable>(table: Table, source: Source) {
  return Object.fromEntries(
    Object.entries(table).map(([name, { read }]) => [name, read(source)]),
  ) as PreferencesOf<Table>
}

export function text<Else extends string | undefined>(
  key: string,
  otherwise: Otherwise<Else>,
): Preference<string | Else> {
  return { parse: asText, read: ({ stored, setup }) => stored(key) || otherwise(setup) }
}

/** On when it is "1". */
export function flag(
  key: string,
  otherwise: Otherwise<boolean | undefined> = () => false,
): Preference<boolean> {
  return {
    parse: asFlag,
    read: ({ stored, setup }) => (stored(key) ? asFlag(stored(key)) : (otherwise(setup) ?? false)),
  }
}

export function integer<Else extends number | undefined>(
  key: string,
  otherwise: Otherwise<Else>,
): Preference<number | Else> {
  return {
    parse: asInteger,
    read: ({ stored, setup }) => {
      const value = asInteger(stored(key))
      return Number.isNaN(value) ? otherwise(setup) : value
    },
  }
}

/** A stored 0 counts as nothing stored. */
export function nonZeroInteger(key: string, otherwise: (source: Source) => number): Preference<number> {
  return { parse: asInteger, read: source => asInteger(source.stored(key)) || otherwise(source) }
}

/** A stored 0 counts as nothing stored. */
export function nonZeroDecimal<Else extends number | undefined>(
  key: string,
  otherwise: Otherwise<Else>,
): Preference<number | Else> {
  return {
    parse: Number.parseFloat,
    read: ({ stored, setup }) => Number.parseFloat(stored(key)) || otherwise(setup),
  }
}

export const asText = (text: string): string => text
export const asFlag = (text: string): boolean => text === '1'
export const asInteger = (text: string): number => Number.parseInt(text, 10)
