/** The way to the newsstand that is shown, from outside: without one nothing happens, and the next one asks its host. */

let receiver: ((edition?: string) => void) | undefined

export function setFavoriteEdition(edition?: string): void {
  receiver?.(edition)
}

/** Returns the end of it. */
export function receiveFavoriteEdition(take: (edition?: string) => void): () => void {
  receiver = take
  return () => {
    if (receiver === take) receiver = undefined
  }
}
