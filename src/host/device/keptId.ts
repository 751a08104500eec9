/** The device's own identifier. It lies apart from the app's stores, so that clearing those doesn't change it. */
import { createStore, get, update } from 'idb-keyval'
import { crypto } from '../crypto/Crypto.ts'

const area = createStore('device', 'facts')

/** Written once: a full device takes no more. Where it can't be kept, it holds for this run of the app. */
export async function keptId(): Promise<string> {
  const kept = await get<string>('id', area).catch(() => undefined)
  if (kept) return kept
  let id = crypto.uuid()
  const keepFirst = (other?: string) => {
    id = other ?? id
    return id
  }
  await update<string>('id', keepFirst, area).catch(() => {})
  return id
}
