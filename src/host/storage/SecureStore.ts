/**
 * Secrets: values that don't lie about in the clear. Each is encrypted with a key that the browser keeps and doesn't hand out,
 * not even to this page. The key lies in the browser's profile, though, beside what it opens: whoever copies the profile, or
 * runs a script of his own in this page, can use it.
 */
import { createStore, del, get, set, update } from 'idb-keyval'
import { clearGroup } from './clearGroup.ts'
import { serialQueue } from './serialQueue.ts'

export interface SecureStore {
  get(namespace: string, key: string): Promise<string | undefined>
  set(namespace: string, key: string, value: string): Promise<void>
  remove(namespace: string, key: string): Promise<void>
  clear(namespace: string): Promise<void>
}

type Sealed = { iv: Uint8Array<ArrayBuffer>; text: ArrayBuffer }

const CIPHER = 'AES-GCM'
/** Lies beside the values, whose keys are pairs. */
const ENCRYPTION_KEY = 'encryption key'
const area = createStore('secure-store', 'secrets')
/** Encrypting takes its time: without a queue a removal would overtake the write before it. */
const inOrder = serialQueue()

export const secureStore: SecureStore = {
  get: (namespace, key) =>
    inOrder(async () => {
      const sealed = await get<Sealed>([namespace, key], area)
      return sealed && open(sealed, `${namespace}/${key}`)
    }),
  set: (namespace, key, value) => inOrder(async () => set([namespace, key], await seal(value), area)),
  remove: (namespace, key) => inOrder(() => del([namespace, key], area)),
  clear: namespace => inOrder(() => clearGroup(area, namespace)),
}

async function seal(value: string): Promise<Sealed> {
  const iv = crypto.getRandomValues(new Uint8Array(12))
  const text = new TextEncoder().encode(value)
  return { iv, text: await crypto.subtle.encrypt({ name: CIPHER, iv }, await encryptionKey(), text) }
}

async function open({ iv, text }: Sealed, name: string): Promise<string> {
  try {
    return new TextDecoder().decode(
      await crypto.subtle.decrypt({ name: CIPHER, iv }, await encryptionKey(), text),
    )
  } catch (cause) {
    throw new Error(`The secure store cannot decrypt ${name}`, { cause })
  }
}

async function encryptionKey(): Promise<CryptoKey> {
  const kept = await get<CryptoKey>(ENCRYPTION_KEY, area)
  if (kept) return kept
  const fresh = await crypto.subtle.generateKey({ name: CIPHER, length: 256 }, false, ['encrypt', 'decrypt'])
  // A second window may have made one meanwhile: the first to be stored holds.
  await update<CryptoKey>(ENCRYPTION_KEY, stored => stored ?? fresh, area)
  return (await get<CryptoKey>(ENCRYPTION_KEY, area)) ?? fresh
}
