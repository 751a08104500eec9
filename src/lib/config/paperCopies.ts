/**
 * What papers' servers have sent, as it stays on the device: setups, menus, texts and the like. Each copy is one text, read
 * only when its paper opens, and none is longer than papers need: links can leave a great many behind, and none of them may
 * slow a start of the others.
 */
import { groupBy, mapValues } from 'es-toolkit'
import { keyValueStore, READ_ALONE } from '../../host/storage/KeyValueStore'
import { serialQueue } from '../../host/storage/serialQueue'
import { parseRecord } from '../utils/json'
import { nameIn } from '../utils/StorageUtils'
import { noteFormerMark } from './paperCodes'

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
  setup: /^@(.+-https?:.+):[^:]*$/,
}

type Kind = keyof typeof FORMER

const SINGLE_VALUES: readonly Kind[] = ['buttons', 'languages', 'notices', 'editions']

/** Characters. Publishers with many papers and years of issues have lists of editions with 14 millions. */
const MAX_LENGTH = 5_000_000
const MAX_LENGTH_OF_EDITIONS = 50_000_000

/**
 * By the names of papers, as those who keep them tell papers apart. Like all that is stored, copies report no failure. What is
 * too long isn't kept, and the copy before it stays.
 */
export const paperCopies = mapValues(FORMER, (_, kind) => copiesOf(kind))

function copiesOf(kind: Kind) {
  const inOrder = serialQueue()
  const unfailing = <T>(act: () => Promise<T>) => inOrder(act).catch(() => undefined)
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
    remove: (name: string): Promise<void> => unfailing(() => keyValueStore.remove(keyOf(kind, name))),
  }
}

const keyOf = (kind: Kind, name: string) => `${READ_ALONE}${kind}:${name}`

async function read(kind: Kind, name: string): Promise<string | undefined> {
  const text = await keyValueStore.get(keyOf(kind, name))
  return text ?? takeOver((await formerCopies())[keyOf(kind, name)])
}

/** Most answers are those of the last start. */
async function write(kind: Kind, name: string, text: string): Promise<void> {
  const key = keyOf(kind, name)
  if (text.length > (kind === 'editions' ? MAX_LENGTH_OF_EDITIONS : MAX_LENGTH)) return
  if (text !== (await keyValueStore.get(key))) await keyValueStore.set(key, text)
}

type FormerValue = { kind: Kind; paper: string; key: string }

/** All that earlier versions have left among the texts of every start. */
export async function takeOverFormerCopies(): Promise<void> {
  for (const values of Object.values(await formerCopies())) await takeOver(values)
}

async function formerCopies(): Promise<Record<string, FormerValue[]>> {
  const patterns = Object.entries(FORMER) as [Kind, RegExp][]
  const values = (await keyValueStore.keys()).flatMap((key): FormerValue[] => {
    const [kind, pattern] = patterns.find(([, pattern]) => pattern.test(key)) ?? []
    return kind && pattern ? [{ kind, paper: pattern.exec(key)?.[1] ?? '', key }] : []
  })
  return groupBy(values, ({ kind, paper }) => keyOf(kind, paper))
}

async function takeOver(values: readonly FormerValue[] = []): Promise<string | undefined> {
  const [first] = values
  if (!first) return undefined
  const { kind, paper } = first
  const stored = await keyValueStore.getMany(values.map(({ key }) => key))
  const text = SINGLE_VALUES.includes(kind)
    ? stored[0]?.[1]
    : JSON.stringify(Object.fromEntries(stored.map(([key, value]) => [nameIn(key), value])))
  const [, server] = /-(https?:.+)$/.exec(kind === 'setup' ? paper : '') ?? []
  if (server) await noteFormerMark(server)
  // Where it can't be moved it stays, and is read from there.
  await write(kind, paper, text ?? '').then(
    () => keyValueStore.removeMany(values.map(({ key }) => key)),
    () => {},
  )
  return text
}
