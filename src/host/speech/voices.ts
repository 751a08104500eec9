/** Which of the device's voices reads a language. */

/** One voice serves both written forms of Norwegian. */
const SPOKEN_AS: Record<string, string> = { nb: 'no', nn: 'no' }

/** Some systems begin their lists with voices that sing, whisper or joke, and call each one the default. */
const NOVELTIES =
  /(?:^|\.)(?:albert|bad ?news|bahh|bells|boing|bubbles|cellos|deranged|good ?news|hysterical|jester|(?:pipe ?)?organ|superstar|trinoids|whisper|wobble|zarvox)(?: \(|$)/i

type Spoken = { language: string; region?: string }

/**
 * The exact language comes first, then what the system prefers. Voices that aren't on the device need a network, and don't
 * tell each word.
 */
export function chooseVoice(
  voices: readonly SpeechSynthesisVoice[],
  code: string,
  readerLanguages: readonly string[] = navigator.languages,
): SpeechSynthesisVoice | undefined {
  const wanted = parse(code)
  if (!wanted) return undefined
  const isWanted = (spoken?: Spoken) => spoken?.language === wanted.language
  const region = wanted.region ?? readerLanguages.map(parse).find(isWanted)?.region
  const rank = (voice: SpeechSynthesisVoice) =>
    (voice.localService || navigator.onLine ? 8 : 0) +
    (parse(voice.lang)?.region === region ? 4 : 0) +
    (voice.default ? 2 : 0) +
    (voice.localService ? 1 : 0)
  return voices
    .filter(voice => isWanted(parse(voice.lang)) && !isNovelty(voice))
    .sort((one, other) => rank(other) - rank(one))[0]
}

const isNovelty = ({ name, voiceURI }: SpeechSynthesisVoice) =>
  [name, voiceURI].some(text => NOVELTIES.test(text))

/** Phones write "en_US". */
function parse(code: string): Spoken | undefined {
  try {
    const { language, region } = new Intl.Locale(code.replaceAll('_', '-'))
    return { language: SPOKEN_AS[language] ?? language, region }
  } catch {
    return undefined
  }
}
