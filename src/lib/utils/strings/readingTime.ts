/** How long a text takes to read. */

export type ReadingTime = {
  /** For the reader, such as "2 min read". */
  text: string
  words: number
  /** Milliseconds. */
  time: number
  minutes: number
}

const WORDS_PER_MIN = 200

/** A tag's name with "/>" right behind it is left in. */
const TAGS = /<\w+(?:\s(?:(?:"[^"]*"|'[^']*'|[^>"'])*|[^>]*))?>|<\/\w+>/g
/** In any script. */
const WORDS = /[\p{L}\p{M}\p{N}_]+/gu
/** Kana and ideographs, which have no spaces between words. */
const EAST_ASIAN = /[\u3040-\u30ff\u3400-\u4dbf\u4e00-\u9fff\uf900-\ufaff\uff66-\uff9f]/g

export function readingTime(text: string): ReadingTime {
  const words = text.replace(TAGS, '').replace(EAST_ASIAN, '').match(WORDS)?.length ?? 0
  const minutes = words / WORDS_PER_MIN
  return { ...rounded(minutes), words, time: minutes * 60 * 1000 }
}

function rounded(minutes: number): Pick<ReadingTime, 'text' | 'minutes'> {
  if (minutes < 0.5) return { text: 'less than a min', minutes: 0.5 }
  if (minutes < 1.5) return { text: '1 min read', minutes: 1 }
  return { text: `${Math.ceil(minutes)} min read`, minutes: Math.ceil(minutes) }
}
