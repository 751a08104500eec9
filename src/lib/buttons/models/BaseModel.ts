/** A part of the button layout that the paper's server describes. Its keys may all be missing. */
import { isRecord, listOf } from '../../utils/json'

export class BaseModel {
  readonly json: Record<string, unknown> | undefined

  constructor(json?: unknown) {
    this.json = isRecord(json) ? json : undefined
  }

  /** The fallback also stands in for an empty text, 0, false and null. */
  getValueByKey(key: string, fallback: unknown): unknown {
    return this.json?.[key] || fallback
  }

  getArrayByKey(key: string): unknown[] {
    return listOf(this.json?.[key])
  }

  protected textByKey(key: string, fallback = ''): string {
    const value = this.getValueByKey(key, fallback)
    return typeof value === 'string' || typeof value === 'number' ? String(value) : fallback
  }

  protected integerByKey(key: string, fallback: number): number {
    const number = Number.parseInt(this.textByKey(key), 10)
    return Number.isNaN(number) ? fallback : number
  }
}

/** The first of several places that has the button. */
export function findButton<Button extends { action: string }>(
  action: string,
  ...places: readonly (readonly Button[])[]
): Button | undefined {
  return places.flat().find(button => button.action === action)
}
