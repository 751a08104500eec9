/**
 * The copies of papers' setups on the device. Each is one text, read only when its paper opens: links can leave a great many
 * behind, and none of them may slow a start of the others.
 */
import { keyValueStore, READ_ALONE } from '../../host/storage/KeyValueStore'
import { serialQueue } from '../../host/storage/serialQueue'
import { parseRecord } from '../utils/json'
import { StorageUtils } from '../utils/StorageUtils'
import { noteFormerMark } from './paperCodes'
import { keys } from './settings/keys'

export type SetupCopy = Record<string, string>

/** Papers have some hundred. Any server that a link names can send a setup, and it stays on the device. */
export const MAX_SETTINGS = 10_000

/** A namespace of earlier versions, in which each value lay by itself: a paper's name and its server. */
const FORMER = /^@(.+-(https?:.+)):/

const inOrder = serialQueue()
const keyOf = (name: string) => `${READ_ALONE}setup:${name}`

/** Like all that is stored, they report no failure. */
export const setupCopies = {
  /** Empty for a paper without one. */
  get: (name: string): Promise<SetupCopy> => inOrder(() => read(name).catch(() => ({}))),

  replace: (name: string, copy: SetupCopy): Promise<void> => inOrder(() => write(name, copy)),

  /** Nothing changes as long as the copy can't be read. */
  change: (name: string, values: SetupCopy): Promise<void> =>
    inOrder(async () => write(name, { ...(await read(name)), ...values })).catch(() => {}),

  /** All of earlier versions of the app, which read them at each start. */
  async takeOverFormer(): Promise<void> {
    const isLayout = (key: string) => key.endsWith(`:${keys.layout_style}`)
    const found = (await keyValueStore.keys()).filter(isLayout).flatMap(key => FORMER.exec(key)?.[1] ?? [])
    for (const name of found) await setupCopies.get(name)
  },
}

async function read(name: string): Promise<SetupCopy> {
  const text = await keyValueStore.get(keyOf(name))
  if (text) return parseRecord(text) as SetupCopy
  const former = await StorageUtils.multiGet(name)
  const size = Object.keys(former).length
  if (size === 0) return {}
  if (size > MAX_SETTINGS) {
    await StorageUtils.clearAll(name)
    return {}
  }
  const [, , server] = FORMER.exec(`@${name}:`) ?? []
  if (server) await noteFormerMark(server)
  if (await write(name, former).then(() => keyValueStore.get(keyOf(name)))) await StorageUtils.clearAll(name)
  return former
}

async function write(name: string, copy: SetupCopy): Promise<void> {
  await keyValueStore.set(keyOf(name), JSON.stringify(copy)).catch(() => {})
}
