/** Draws a function component anew after each of these events of the app. They are always the same ones. */
import { useEffect, useReducer } from 'react'
import type { AppEventName } from '../../lib/core/AppEvents'
import { EventRegister } from '../../lib/core/EventRegister'

export function useRedrawAfter(...events: AppEventName[]): void {
  const [, redraw] = useReducer((drawn: number) => drawn + 1, 0)
  // biome-ignore lint/correctness/useExhaustiveDependencies: their names say whether they are the same
  useEffect(() => {
    const listeners = events.map(event => EventRegister.on(event, redraw))
    return () => listeners.forEach(EventRegister.rm)
  }, [events.join()])
}
