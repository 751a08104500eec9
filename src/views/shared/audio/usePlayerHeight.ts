import { useEffect, useState } from 'react'
import { EventRegister } from '../../../lib/core/EventRegister'

/** How much of a screen's lower edge the bar of the voice covers: what can be pressed there makes room for it. */
export function usePlayerHeight(): number {
  const [height, setHeight] = useState(0)
  useEffect(() => {
    const listener = EventRegister.on('TTS_PLAYER_CHANGE', ({ height }) => setHeight(height))
    return () => EventRegister.rm(listener)
  }, [])
  return height
}
