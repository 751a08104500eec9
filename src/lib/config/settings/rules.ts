/**
 * How the texts of a paper's setup become settings. A table names each setting once, with its key, its reading rule, its
 * default and its unit; the type of the settings follows from the table.
 */
import { isNo, isYes, parseJson, settingOf } from '../../utils/json'
import { parseQuerystring, type QueryMap } from '../../utils/strings/addresses'

/** The text of a key; the empty text when the setup lacks it. */
export type SetupTexts = (key: string) => string

/** Reads one setting. Those that depend on others read these again by their own rules. */
export type Setting<Value> = (texts: SetupTexts) => Value

export type SettingsTable = Record<string, Setting<unknown>>

export type SettingsOf<Table extends SettingsTable> = {
  -readonly [Name in keyof Table]: ReturnType<Table[Name]>
}

/** Lengths of time in milliseconds. */
export const SECOND = 1000
export const MINUTE = 60 * SECOND

export function readSettings<Table extends SettingsTable>(table: Table, texts: SetupTexts) {
  return Object.fromEntries(
    Object.entries(table).map(([name, read]) => [name, read(texts)]),
  ) as SettingsOf<Table>
}

export function text(key: string, whenEmpty = ''): Setting<string> {
  return texts => texts(key) || whenEmpty
}

/** Off unless the paper says yes. */
export function flag(key: string): Setting<boolean> {
  return texts => isYes(texts(key))
}

/** On without a value, else off unless the paper says yes. */
export function flagOn(key: string): Setting<boolean> {
  return texts => texts(key) === '' || isYes(texts(key))
}

/** On unless the paper says no. */
export function flagUnlessZero(key: string): Setting<boolean> {
  return texts => !isNo(texts(key))
}

/** The whole number that the text begins with; NaN when it begins with none. Yes and no are 1 and 0. */
export function integer(key: string, whenEmpty = Number.NaN): Setting<number> {
  return texts => Number.parseInt(String(settingOf(texts(key) || whenEmpty)), 10)
}

/** The default also stands in for 0 and for a text that begins with no number. */
export function integerOr(key: string, otherwise: number, unit = 1): Setting<number> {
  return texts => (Number.parseInt(texts(key), 10) || otherwise) * unit
}

/** As `flag`; whole numbers of 1 count too, such as "01". */
export function integerFlag(key: string, whenEmpty = 0): Setting<boolean> {
  return texts => isYes(texts(key)) || integer(key, whenEmpty)(texts) === 1
}

export function decimal(key: string, whenEmpty: number): Setting<number> {
  return texts => Number.parseFloat(texts(key) || String(whenEmpty))
}

/** The default also stands in for 0 and for a text that begins with no number. */
export function decimalOr(key: string, otherwise: number): Setting<number> {
  return texts => Number.parseFloat(texts(key)) || otherwise
}

/** The default stands in for whatever isn't JSON of the expected kind. */
export function json<Value>(
  key: string,
  isExpected: (value: unknown) => value is Value,
  otherwise: Value,
): Setting<Value> {
  return texts => {
    const value = parseJson(texts(key))
    return isExpected(value) ? value : otherwise
  }
}

/** Joined as in a query. */
export function pairs(key: string): Setting<QueryMap> {
  return texts => parseQuerystring(texts(key))
}
