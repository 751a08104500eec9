/** Stands at the end of a text: its last words can be scrolled up from under the bar of the voice, and what lies above that. */
import { View } from 'react-native'
import { usePlayerHeight } from './usePlayerHeight'

type PlayerRoomProps = {
  /** Of what is always there. */
  height?: number
}

export function PlayerRoom({ height = 0 }: PlayerRoomProps) {
  return <View style={{ height: height + usePlayerHeight() }} />
}
