/** Events from outside the app. Those that come before anyone listens are kept for the first listener. */
export function createFeed<Event>() {
  const listeners = new Set<(event: Event) => void>()
  const unheard: Event[] = []
  return {
    send(event: Event) {
      if (listeners.size === 0) unheard.push(event)
      for (const listener of listeners) listener(event)
    },
    listen(listener: (event: Event) => void): () => void {
      listeners.add(listener)
      for (const event of unheard.splice(0)) listener(event)
      return () => listeners.delete(listener)
    },
  }
}
