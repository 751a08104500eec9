import { useSyncExternalStore } from 'react'
import { EventRegister } from '../../../lib/core/EventRegister'

let height = 0
EventRegister.on('TTS_PLAYER_CHANGE', change => {
  height = change.height
})

/** How much of a screen's lower edge the bar of the voice covers: what can be pressed there makes room for it. */
export const usePlayerHeight = (): number => useSyncExternalStore(subscribe, () => height)

function subscribe(onChange: () => void): () => void {
  const listener = EventRegister.on('TTS_PLAYER_CHANGE', onChange)
  return () => EventRegister.rm(listener)
}
