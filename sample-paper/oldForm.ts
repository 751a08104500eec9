/** The same answers in the form that old servers give them: what the values mean stays, their types don't. */
import type { Answer } from './answers.ts'

export function inOldForm(answer: Answer): Answer {
  const { type, body, headers = {} } = answer
  return {
    ...answer,
    body: type === 'application/json' && typeof body === 'string' ? rewrite(body) : body,
    headers: Object.fromEntries(
      Object.entries(headers).map(([name, value]) => [name, value.startsWith('{') ? rewrite(value) : value]),
    ),
  }
}

const rewrite = (json: string) => JSON.stringify(oldValue(JSON.parse(json)))

function oldValue(value: unknown): unknown {
  if (value === '') return null
  if (typeof value === 'boolean') return value ? 'true' : '0'
  if (typeof value === 'number') return String(value)
  if (typeof value === 'string') return String(Number(value)) === value ? Number(value) : value
  if (Array.isArray(value)) return value.every(isObject) ? filtered(value) : value.map(oldValue)
  if (!isObject(value)) return value
  const members = Object.entries(value).map(([name, member]) => [name, oldValue(member)])
  return members.length > 0 ? Object.fromEntries(members) : []
}

/** As if the entries between had been taken out: what is left keeps its numbers. */
function filtered(list: object[]): unknown {
  const entries = list.map((entry, place) => [2 * place, oldValue(entry)])
  return entries.length > 0 ? Object.fromEntries(entries) : []
}

const isObject = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Settings that are flags, by their names. */
const FLAG = /^(is|enable|show|use)[A-Z]|(Enabled|Available|Autoplay)$/

const OLD_FLAGS: Record<string, string> = { '1': 'true', '0': 'false' }

export function oldSetting(name: string, value: string): string {
  return FLAG.test(name) ? (OLD_FLAGS[value] ?? value) : value
}
