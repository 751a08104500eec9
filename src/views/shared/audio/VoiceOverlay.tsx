/** Lies at the bottom of every screen while the app listens. A press on the microphone stops listening, or begins anew. */
import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getAudio } from '../../../lib/core/Services'
import { VoiceIcon } from './VoiceIcon'

export function VoiceOverlay() {
  const [isShown, setShown] = useState(false)
  useEffect(() => {
    const listener = EventRegister.on('CHANGE_VOICE_OVERLAY', ({ visible }) => setShown(visible))
    return () => EventRegister.rm(listener)
  }, [])
  return (
    isShown && (
      <View pointerEvents="box-none" style={styles.overlay}>
        <VoiceIcon onIconPress={toggle} />
      </View>
    )
  )
}

function toggle(): void {
  const audio = getAudio()
  if (audio.srIsRunning()) audio.srStop()
  else audio.srStart(audio.srIsLooping())
}

const styles = StyleSheet.create({
  overlay: { position: 'absolute', bottom: 0, left: 0, right: 0, zIndex: 50_001, elevation: 50_000 },
})
