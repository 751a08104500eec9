/** Named sets of preferences that the device itself and outside packages read and write too. */

export interface Preferences {
  /** Chooses the set that the other operations act on; none for the standard set. The choice is shared by all callers. */
  setName(name?: string): Promise<void>
  get(key: string): Promise<string | undefined>
  set(key: string, value: unknown): Promise<void>
  remove(key: string): Promise<void>
  clearAll(): Promise<void>
}
