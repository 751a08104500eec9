/** Cuts a text into pieces that any voice can read in one go: its sentences, and the parts of long ones. */

export type Piece = { text: string; start: number }

/** Some 12 seconds. */
const LONGEST = 160

/** Where a voice may pause within a sentence, best first. */
const PAUSES = [/^.*(?:[;:]\s|[；：])/s, /^.*(?:,\s|[，、])/s, /^.*\s/s]

const WORDS = /[\p{L}\p{N}]/u

const SENTENCES = new Intl.Segmenter(undefined, { granularity: 'sentence' })

/** Full stops that the browser takes for the end of a sentence: "Mr. Crewe", "J. Crewe", "am 5. März". */
const TITLES =
  'Mrs?|Ms|Messrs|Drs?|Profs?|St|Revs?|Hon|Gens?|Col|Capt|Lt|Sgt|Det|Insp|Supt|Govs?|Sens?|Reps?|Hr|Fr|Sig|Dott|Avv|Ing|On|Sra?|Dra'
/** Those that some languages write in small letters, too. No others: sentences end with "on." and "no.". */
const SMALL_TITLES = 'prof|dott|avv|ing|sig|dra?|sra?'
const OTHERS = 'Mt|Nos?|Nr|Inc|Corp|Co|Ltd|Jan|Feb|Mar|Apr|Aug|Sept?|Oct|Nov|Dec'
const UNFINISHED = new RegExp(
  `(?<![\\p{L}\\p{N}])(?:\\p{L}|\\d{1,2}|${TITLES}|${SMALL_TITLES}|${OTHERS})\\.[^\\S\\n]*$`,
  'u',
)

export function piecesOf(text: string, longest = LONGEST): Piece[] {
  const pieces: Piece[] = []
  let start = 0
  for (const piece of sentencesOf(text).flatMap(sentence => partsOf(sentence, longest))) {
    // Of one without anything to say, some voices report no end.
    if (WORDS.test(piece)) pieces.push({ text: piece, start })
    start += piece.length
  }
  return pieces
}

export function sentencesOf(text: string): string[] {
  const sentences: string[] = []
  for (const { segment } of SENTENCES.segment(text)) {
    const last = sentences.at(-1)
    const isMore = last !== undefined && (UNFINISHED.test(last) || !WORDS.test(segment))
    if (isMore) sentences.pop()
    sentences.push(isMore ? last + segment : segment)
  }
  return sentences
}

function partsOf(sentence: string, longest: number): string[] {
  if (sentence.length <= longest) return [sentence]
  const room = sentence.slice(0, longest)
  const pause = PAUSES.map(pattern => pattern.exec(room)).find(Boolean)
  const length = pause?.[0].length ?? room.length
  return [sentence.slice(0, length), ...partsOf(sentence.slice(length), longest)]
}
