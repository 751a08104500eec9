/** For texts from outside: what they hold is unknown until a reader has looked at it. */
import { isRecord } from '../../host/isRecord'

export { isRecord }

/** undefined for what isn't JSON. */
export function parseJson(text?: string | null): unknown {
  // Much of what a start looks for isn't there, and errors cost more time than texts.
  if (!text) return undefined
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** Empty for what isn't the text of a record. */
export function parseRecord(text?: string | null): Record<string, unknown> {
  return recordOf(parseJson(text))
}

/** Empty for all that isn't a record. */
export function recordOf(value: unknown): Record<string, unknown> {
  return isRecord(value) ? value : {}
}

/** undefined for all that isn't a record. An empty one may have come as a list. */
export function givenRecord(value: unknown): Record<string, unknown> | undefined {
  if (Array.isArray(value) && value.length === 0) return {}
  return isRecord(value) ? value : undefined
}

/** Also of a list that its server has made a record of, as `{"0": .., "2": ..}`; empty for all else. */
export function listOf(value: unknown): unknown[] {
  return isList(value) ? Object.values(value) : []
}

/** Servers that filter a list by its places send what is left under their numbers. */
export function isList(value: unknown): value is object {
  return Array.isArray(value) || (isRecord(value) && Object.keys(value).every(key => /^\d+$/.test(key)))
}

/** However the server writes it: `1`, `"1"`, `true` or `"true"`. */
export function isYes(value: unknown): boolean {
  return YES.includes(textOfFlag(value))
}

/** Said, and not only left out: `0`, `"0"`, `false` or `"false"`. */
export function isNo(value: unknown): boolean {
  return NO.includes(textOfFlag(value))
}

/** Any value but none and no: for flags in whose place a value of their own can stand. */
export function isSet(value: unknown): boolean {
  return Boolean(value) && !isNo(value)
}

/** Flags and numbers as the texts that settings have: "1" and "0" for yes and no. All else stays. */
export function settingOf(value: unknown): unknown {
  if (isYes(value)) return '1'
  if (isNo(value)) return '0'
  return typeof value === 'number' ? String(value) : value
}

const YES = ['1', 'true']
const NO = ['0', 'false']

function textOfFlag(value: unknown): string {
  return String(value).trim().toLowerCase()
}

/** Also of a text that holds one; undefined for all else, an empty text included. */
export function numberOf(value: unknown): number | undefined {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined
}

/** Of a text or a number; empty for all else. */
export function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : ''
}
