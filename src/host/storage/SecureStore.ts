/** Secrets: values that can never be read in plain storage. */

export interface SecureStore {
  get(namespace: string, key: string): Promise<string | undefined>
  set(namespace: string, key: string, value: string): Promise<void>
  remove(namespace: string, key: string): Promise<void>
  clear(namespace: string): Promise<void>
}
