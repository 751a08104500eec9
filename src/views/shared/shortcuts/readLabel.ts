import { getAudio } from '../../../lib/core/Services'

/** Reads a label aloud, or pauses what is being read where that is allowed. `isTap`: the person asks for it. */
export async function readLabel(label: string, { isTap, canPause }: { isTap: boolean; canPause: boolean }) {
  const audio = getAudio()
  if (!canPause) return audio.ttsStart(label)
  if (!isTap && audio.ttsIsUserPaused()) {
    await audio.ttsDestroy()
    return audio.ttsPause(true)
  }
  if (audio.ttsIsPaused()) return (await audio.ttsResume()) || audio.ttsStart(label)
  if (isTap && audio.ttsIsSpeaking()) return audio.ttsPause(true)
  // The article was drawn anew, for a device that was turned.
  if (audio.ttsIsSpeaking() && audio.ttsIsReading(label)) return audio.ttsShowPlayer()
  await audio.ttsStop()
  return audio.ttsStart(label)
}
