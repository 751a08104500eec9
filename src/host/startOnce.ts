/** Makes something at the first call and gives it to all later ones. What failed is tried again at the next call. */
export function startOnce<Result>(start: () => Promise<Result>): () => Promise<Result> {
  let started: Promise<Result> | undefined
  return () => {
    started ??= start().catch(error => {
      started = undefined
      throw error
    })
    return started
  }
}
