/** Runs tasks one at a time, in the order in which they were given. A failure stays with its own caller. */
export function serialQueue() {
  let previous: Promise<unknown> = Promise.resolve()
  return <T>(task: () => Promise<T>): Promise<T> => {
    const result = previous.then(task)
    previous = result.catch(() => undefined)
    return result
  }
}
