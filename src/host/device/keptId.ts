/** The device's own identifier. It lies apart from the app's stores, so that clearing those doesn't change it. */
import { createStore, get, update } from 'idb-keyval'
import { crypto } from '../crypto/Crypto.ts'

const area = createStore('device', 'facts')

export async function keptId(): Promise<string> {
  await update<string>('id', id => id ?? crypto.uuid(), area)
  return (await get<string>('id', area)) as string
}
