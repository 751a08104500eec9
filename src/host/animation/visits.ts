/** Who comes back to the app after a long while begins a new visit: what is counted by views counts anew. */
import { useEffect, useEffectEvent } from 'react'
import type { HostInstance } from 'react-native'
import { whenSeen } from './inView.ts'

const listeners = new Set<() => void>()

export const visits = {
  begin(): void {
    for (const listener of [...listeners]) listener()
  },
  /** Until the returned function is called. */
  onBegin(listener: () => void): () => void {
    listeners.add(listener)
    return () => listeners.delete(listener)
  },
  /** Calls `renew` in each further visit, once the view is seen. */
  onSeenAgain(view: () => HostInstance | null, renew: () => void): () => void {
    let endWait: (() => void) | undefined
    const endListening = visits.onBegin(() => {
      const shown = view()
      endWait?.()
      endWait = shown ? whenSeen(shown, renew) : undefined
    })
    return () => {
      endListening()
      endWait?.()
    }
  },
}

export function useSeenAgain(view: { current: HostInstance | null }, renew: () => void): void {
  const renewLatest = useEffectEvent(renew)
  useEffect(
    () =>
      visits.onSeenAgain(
        () => view.current,
        () => renewLatest(),
      ),
    [view],
  )
}
