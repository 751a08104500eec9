/** Sessions that haven't reached the paper's server yet, as texts. */
import { isRecord, parseRecord } from '../../utils/json'
import { StorageUtils } from '../../utils/StorageUtils'
import { Action, Route, type Session } from './Session'

const SP = { name: 'sessions' }

export const SessionHelper = {
  SP,
  getAllItems: (): Promise<Record<string, string>> => StorageUtils.multiGet(SP.name),
  getItem: (key: string): Promise<string | undefined> => StorageUtils.getItem(SP.name, key),
  setItem: (key: string, value: string): Promise<void> => StorageUtils.setItem(SP.name, key, value),
  removeItem: (key: string): Promise<void> => StorageUtils.clear(SP.name, key),
}

/**
 * `fields` is all that the text held, so that a subclass finds its own there; `session` is ready
 * for the constructor of `Session`.
 */
type Stored = { fields: Record<string, unknown>; session: ConstructorParameters<typeof Session> }

/** undefined for what can't be read. */
export function readStoredSession(text: string): Stored | undefined {
  const fields = parseRecord(text)
  const { actions, navigation, startTime, startOrientation } = fields
  // The stored time is passed on, or each action would get the present one.
  const doneActions = entriesOf(actions)?.map(
    ({ name, params, time }) => new Action(name, isRecord(params) ? params : {}, time),
  )
  const routes = entriesOf(navigation)?.map(({ name, time }) => new Route(name, time))
  // Empty lists pass, but a missing list or start time makes the whole text unreadable.
  if (!doneActions || !routes || typeof startTime !== 'number') return undefined
  // A missing orientation is no reason to refuse: the constructor then asks the device.
  const orientation = typeof startOrientation === 'string' ? startOrientation : undefined
  return { fields, session: [doneActions, routes, startTime, orientation] }
}

type Entry = { name: string; time: number; params?: unknown }

function entriesOf(texts: unknown): Entry[] | undefined {
  if (!Array.isArray(texts)) return undefined
  // Each entry is a JSON text within the JSON, as `toString` of `Route` and `Action` wrote it.
  const entries: unknown[] = texts.map(text => parseRecord(String(text)))
  // One bad entry spoils the list. Leaving it out would lengthen the entry before it, which lasts
  // until the next one.
  return entries.every(isEntry) ? entries : undefined
}

function isEntry(value: unknown): value is Entry {
  return isRecord(value) && typeof value.name === 'string' && typeof value.time === 'number'
}
