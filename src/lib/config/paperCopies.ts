/**
 * What papers' servers have sent, as it stays on the device: setups, menus, texts and the like. Each copy is one text, read
 * only when its paper opens, and none is longer than papers need: links can leave a great many behind, and none of them may
 * slow a start of the others.
 */
import { mapValues } from 'es-toolkit'
import { keyValueStore, READ_ALONE } from '../../host/storage/KeyValueStore'
import { serialQueue } from '../../host/storage/serialQueue'
import { parseRecord } from '../utils/json'

type Copy = Record<string, unknown>

/** Characters of each kind of copy. Publishers with many papers and years of issues have lists of editions with 14 millions. */
const MAX_LENGTHS = {
  menu: 5_000_000,
  texts: 5_000_000,
  fonts: 5_000_000,
  buttons: 5_000_000,
  languages: 5_000_000,
  notices: 5_000_000,
  newsstand: 5_000_000,
  setup: 5_000_000,
  editions: 50_000_000,
}

type Kind = keyof typeof MAX_LENGTHS

const queues = mapValues(MAX_LENGTHS, () => serialQueue())

/** What has come counts in this run, whether or not it can be stored: otherwise it would be asked for again and again. */
const notStored = new Map<string, string>()

/**
 * By the names of papers, as those who keep them tell papers apart. Like all that is stored, copies report no failure. What is
 * too long isn't stored, and the next run finds the copy before it.
 */
export const paperCopies = mapValues(MAX_LENGTHS, (_, kind) => copiesOf(kind))

function copiesOf(kind: Kind) {
  const unfailing = <T>(act: () => Promise<T>) => queues[kind](act).catch(() => undefined)
  const setText = (name: string, text: string) => unfailing(() => write(kind, name, text))

  return {
    /** As it came. undefined for a paper without one. */
    getText: (name: string): Promise<string | undefined> => unfailing(() => read(kind, name)),
    setText,
    /** With the values that were stored. Empty for a paper without one. */
    get: async <Value = unknown>(name: string) =>
      parseRecord(await unfailing(() => read(kind, name))) as Record<string, Value>,
    replace: (name: string, copy: Copy): Promise<void> => setText(name, JSON.stringify(copy)),
    /** Nothing changes as long as the copy can't be read. */
    change: (name: string, values: Copy): Promise<void> =>
      unfailing(async () => {
        const copy = { ...parseRecord(await read(kind, name)), ...values }
        await write(kind, name, JSON.stringify(copy))
      }),
    remove: (name: string): Promise<void> =>
      unfailing(() => {
        notStored.delete(keyOf(kind, name))
        return keyValueStore.remove(keyOf(kind, name))
      }),
  }
}

const keyOf = (kind: Kind, name: string) => `${READ_ALONE}${kind}:${name}`

async function read(kind: Kind, name: string): Promise<string | undefined> {
  const key = keyOf(kind, name)
  return notStored.get(key) ?? keyValueStore.get(key)
}

/** Most answers are those of the last start. */
async function write(kind: Kind, name: string, text: string): Promise<void> {
  const key = keyOf(kind, name)
  notStored.set(key, text)
  if (text.length > MAX_LENGTHS[kind]) return
  if (text !== (await keyValueStore.get(key))) await keyValueStore.set(key, text)
  notStored.delete(key)
}
