/** Values that the whole app shares. `shownValues` of the views draws what shows them again when they change. */
export type SharedValues<Values extends object> = {
  get(): Values
  /** What is left out stays as it was. */
  set(changes: Partial<Values>): void
  /** Calls the listener at each change, until the function that it gives is called. */
  subscribe(listener: () => void): () => void
}

export function createSharedValues<Values extends object>(initial: Values): SharedValues<Values> {
  let values = initial
  const listeners = new Set<() => void>()
  return {
    get: () => values,
    subscribe(listener) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    set(changes) {
      const names = Object.keys(changes) as (keyof Values)[]
      if (names.every(name => changes[name] === values[name])) return
      values = { ...values, ...changes }
      for (const listener of [...listeners]) listener()
    },
  }
}
