/**
 * What papers' servers have sent, as it stays on the device: setups, menus, texts and the like. Each copy is one text, read
 * only when its paper opens, and none is longer than papers need: links can leave a great many behind, and none of them may
 * slow a start of the others.
 */
import { chunk, groupBy, mapValues } from 'es-toolkit'
import { keyValueStore, moveLongTexts, READ_ALONE } from '../../host/storage/KeyValueStore'
import { serialQueue } from '../../host/storage/serialQueue'
import { parseRecord } from '../utils/json'
import { nameIn, StorageUtils } from '../utils/StorageUtils'
import { noteFormerMark } from './paperCodes'
import { keys } from './settings/keys'

type Copy = Record<string, unknown>

/**
 * The keys of earlier versions, which kept each value by itself among those that every start reads. They name the paper, and
 * then the value, unless there was only one.
 */
const FORMER = {
  menu: /^@rssIndex_(.+):[^:]*$/,
  texts: /^@((?:.+_)?languagePack):[^:]*$/,
  fonts: /^@(?:(.+)_)?fonts:[^:]*$/,
  buttons: /^@folivox:layout_(.+)$/,
  languages: /^@folivox:translationsAvailable$/,
  notices: /^@notices:notices$/,
  newsstand: /^@opt-(.+):[^:]*$/,
  editions: /^@userSettings:editions_?(.*)$/,
  // A name, and a server whose protocol can be missing. What else looks so has no layout.
  setup: /^@(.+-.+):[^:]*$/,
}

type Kind = keyof typeof FORMER

const SINGLE_VALUES: readonly Kind[] = ['buttons', 'languages', 'notices', 'editions']

/** Characters. Publishers with many papers and years of issues have lists of editions with 14 millions. */
const MAX_LENGTH = 5_000_000
const MAX_LENGTH_OF_EDITIONS = 50_000_000

const queues = mapValues(FORMER, () => serialQueue())

/** What has come counts in this run, whether or not it can be stored: otherwise it would be asked for again and again. */
const notStored = new Map<string, string>()

/**
 * By the names of papers, as those who keep them tell papers apart. Like all that is stored, copies report no failure. What is
 * too long isn't stored, and the next run finds the copy before it.
 */
export const paperCopies = mapValues(FORMER, (_, kind) => copiesOf(kind))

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
  const text = notStored.get(key) ?? (await keyValueStore.get(key))
  return text ?? takeOver(key, (await formerCopies())[key])
}

/** Most answers are those of the last start. */
async function write(kind: Kind, name: string, text: string): Promise<void> {
  const key = keyOf(kind, name)
  notStored.set(key, text)
  if (text.length > (kind === 'editions' ? MAX_LENGTH_OF_EDITIONS : MAX_LENGTH)) return
  if (text !== (await keyValueStore.get(key))) await keyValueStore.set(key, text)
  notStored.delete(key)
}

type FormerValue = { kind: Kind; paper: string; key: string }

/** All that earlier versions have left among the texts of every start. On some devices it takes longer than a start. */
export async function takeOverFormerCopies(): Promise<void> {
  for (const [key, values] of Object.entries(await formerCopies())) {
    const [first] = values
    if (first) await queues[first.kind](() => takeOver(key, values))
  }
  await moveLongTexts()
}

/** By the keys that they get. */
async function formerCopies(): Promise<Record<string, FormerValue[]>> {
  const patterns = Object.entries(FORMER) as [Kind, RegExp][]
  const stored = new Set(await keyValueStore.keys())
  const values = [...stored].flatMap((key): FormerValue[] => {
    const [kind, pattern] = patterns.find(([, pattern]) => pattern.test(key)) ?? []
    const paper = pattern?.exec(key)?.[1] ?? ''
    const isOther = kind === 'setup' && !stored.has(StorageUtils.appendNameToKey(paper, keys.layout_style))
    return kind && !isOther ? [{ kind, paper, key }] : []
  })
  return groupBy(values, ({ kind, paper }) => keyOf(kind, paper))
}

async function takeOver(key: string, values: readonly FormerValue[] = []): Promise<string | undefined> {
  const [first] = values
  if (!first) return undefined
  const { kind, paper } = first
  const [, server] = /-(https?:.+)$/.exec(kind === 'setup' ? paper : '') ?? []
  if (server) await noteFormerMark(server)
  const former = values.map(({ key }) => key)
  // What has come since is newer.
  const text = notStored.get(key) ?? (await keyValueStore.get(key)) ?? (await textOf(kind, former))
  try {
    await write(kind, paper, text)
    // With thousands at once, others would wait long for the store.
    for (const some of chunk(former, 1000)) await keyValueStore.removeMany(some)
  } catch {
    // What can't be moved stays, and is read from there.
  }
  return text
}

async function textOf(kind: Kind, former: readonly string[]): Promise<string> {
  const stored = await keyValueStore.getMany(former)
  return SINGLE_VALUES.includes(kind)
    ? (stored[0]?.[1] ?? '')
    : JSON.stringify(Object.fromEntries(stored.map(([key, value]) => [nameIn(key), value])))
}
