/** For texts from outside: what they hold is unknown until a reader has looked at it. */

/** undefined for what isn't JSON. */
export function parseJson(text?: string | null): unknown {
  try {
    return JSON.parse(text ?? '')
  } catch {
    return undefined
  }
}

/** Empty for what isn't the text of a record. */
export function parseRecord(text?: string | null): Record<string, unknown> {
  return recordOf(parseJson(text))
}

/** Neither a list nor null. */
export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

/** Empty for all that isn't a record. */
export function recordOf(value: unknown): Record<string, unknown> {
  return isRecord(value) ? value : {}
}

/** Of a text or a number; empty for all else. */
export function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : ''
}
