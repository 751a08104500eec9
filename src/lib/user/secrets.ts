/**
 * Passwords and tokens, which lie in the device's secure store only. Earlier versions of the app left them among the
 * plain values of the same namespace: the first look for one moves it. No operation fails, and none tells what it holds.
 */
import { secureStore } from '../../host/storage/SecureStore'
import { serialQueue } from '../../host/storage/serialQueue'
import { StorageUtils } from '../utils/StorageUtils'

/** A move must not undo what is written while it goes on. */
const inOrder = serialQueue()

export const secrets = {
  get: (namespace: string, key: string): Promise<string | undefined> =>
    unfailing(async () => (await secureStore.get(namespace, key)) ?? (await movePlainValue(namespace, key))),

  set: (namespace: string, key: string, value: string): Promise<void> =>
    unfailing(async () => {
      try {
        await secureStore.set(namespace, key, value)
      } finally {
        await StorageUtils.clear(namespace, key)
      }
    }),

  remove: (namespace: string, key: string): Promise<void> =>
    unfailing(async () => {
      await StorageUtils.clear(namespace, key)
      await secureStore.remove(namespace, key)
    }),

  /** Leaves the plain values of the namespace to their owner. */
  clear: (namespace: string): Promise<void> => unfailing(() => secureStore.clear(namespace)),
}

async function movePlainValue(namespace: string, key: string): Promise<string | undefined> {
  const value = await StorageUtils.getItem(namespace, key)
  if (!value) return undefined
  // Where it can't be moved, the next look tries again.
  await secureStore.set(namespace, key, value).then(
    () => StorageUtils.clear(namespace, key),
    () => undefined,
  )
  return value
}

function unfailing<Result>(act: () => Promise<Result>): Promise<Result | undefined> {
  return inOrder(act).catch(() => undefined)
}
