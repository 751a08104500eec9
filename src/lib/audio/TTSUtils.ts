/** What a text and the voice need before they are read. */
import { sentencesOf } from '../../host/speech/pieces'
import { type SpeechError, speech } from '../../host/speech/Speech'
import { strings } from '../../locale/strings'
import { getActivePSetup } from '../config/loadedSetups'
import { Toast } from '../core/Toast'

/** Of the longest chunk: a chunk that is shorter goes on after the end of a sentence. */
const LEAST_SHARE = 0.25

/** Lines end like sentences. A negative size cuts after every sentence and comma. */
export function getChunkedString(text = '', size: number): string[] {
  const lines = text.replace(/\n+/g, '.\n').replace(/\.+\n+/g, '.\n')
  return cut(sentencesOf(lines).flatMap(splitBehind(';')), size).flatMap(chunk =>
    chunk.length > size ? cut(splitBehind(',')(chunk), size) : [chunk],
  )
}

const splitBehind = (mark: string) => (text: string) => text.split(new RegExp(`(?<=${mark})(?=\\s)`))

/** The spaces between two parts belong to the second one. */
function cut(parts: readonly string[], size: number): string[] {
  const chunks: string[] = []
  let chunk = ''
  for (const part of parts) {
    const words = part.trimEnd()
    chunk += words
    while (size > -1 && chunk.length > size) {
      chunks.push(chunk.slice(0, size))
      chunk = chunk.slice(size)
    }
    if (chunk.length > size * LEAST_SHARE) {
      chunks.push(chunk)
      chunk = ''
    }
    chunk += part.slice(words.length)
  }
  if (chunk) chunks.push(chunk)
  return chunks
}

/** The place of the last separator up to there, or 0. */
export function getIndexForNonWordCharacter(text: string, fromIndex: number): number {
  return Math.max(0, text.slice(0, fromIndex + 1).search(/\W\w*$/))
}

export const getPercentage = (progress = 0): number => Math.ceil(progress * 100)

export async function checkVolume(): Promise<void> {
  if ((await speech.getVolume()) === 0) Toast.show(strings('msg_tts_no_volume'))
}

/** Whether there is a voice for it. */
export async function setLanguage(locale: string): Promise<boolean> {
  try {
    await speech.setLanguage(locale)
    return true
  } catch {
    Toast.show(strings('msg_tts_unsupported'))
    return false
  }
}

export async function setRate(): Promise<void> {
  const rate = getActivePSetup().textToSpeechRate
  if (rate !== 0) await speech.setRate(rate).catch(() => {})
}

/** Only who has no voices at all can do something about it. */
export async function handleError(error: unknown): Promise<void> {
  if ((error as SpeechError | undefined)?.code !== 'no_engine') return
  await speech.requestInstallation().catch(() => Toast.show(strings('msg_tts_error')))
}
