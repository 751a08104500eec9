/** Which of the device's voices reads a language. */

/** One voice serves both written forms of Norwegian. */
const SPOKEN_AS: Record<string, string> = { nb: 'no', nn: 'no' }

type Spoken = { language: string; region?: string }

/** One that is on the device comes first: it needs no network, and tells each word. */
export function chooseVoice(
  voices: readonly SpeechSynthesisVoice[],
  code: string,
): SpeechSynthesisVoice | undefined {
  const wanted = parse(code)
  const rank = (voice: SpeechSynthesisVoice) =>
    (voice.localService ? 4 : 0) +
    (parse(voice.lang)?.region === wanted?.region ? 2 : 0) +
    (voice.default ? 1 : 0)
  return voices
    .filter(voice => wanted && parse(voice.lang)?.language === wanted.language)
    .sort((one, other) => rank(other) - rank(one))[0]
}

/** Phones write "en_US". */
function parse(code: string): Spoken | undefined {
  try {
    const { language, region } = new Intl.Locale(code.replaceAll('_', '-'))
    return { language: SPOKEN_AS[language] ?? language, region }
  } catch {
    return undefined
  }
}
