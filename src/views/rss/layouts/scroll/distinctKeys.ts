/** For React. A list can have an item twice, and the same advertisement several times; what comes before them changes no key. */
export function distinctKeys(ids: readonly string[]): string[] {
  const times = new Map<string, number>()
  return ids.map(id => {
    const time = times.get(id) ?? 0
    times.set(id, time + 1)
    return `${id}_${time}`
  })
}
