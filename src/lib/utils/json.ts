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

/** Empty for all that isn't a list. */
export function listOf(value: unknown): unknown[] {
  return Array.isArray(value) ? value : []
}

/** Of a text or a number; empty for all else. */
export function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : ''
}
