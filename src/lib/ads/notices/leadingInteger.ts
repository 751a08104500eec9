import { textOf } from '../../utils/json'

/** What stands first in it, as in "10s"; nothing for a text that doesn't begin with a number. */
export function leadingInteger(value: unknown): number | undefined {
  const number = Number.parseInt(textOf(value), 10)
  return Number.isNaN(number) ? undefined : number
}
