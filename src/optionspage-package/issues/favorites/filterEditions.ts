/** The editions whose name matches what the reader has typed. */
import { escapeRegExp } from 'es-toolkit'
import type { Edition } from '../../editions/Edition'

const MIN_LENGTH = 3

/** Each followed by the matching ones in it. Too short a text leaves all as they are. */
export function filterEditions(editions: Edition[] = [], filter = ''): Edition[] {
  if (filter.length >= MIN_LENGTH) return matching(editions, patternOf(filter.toLowerCase()))
  const [only] = editions
  return editions.length === 1 && only && only.getGroup().length > 0 ? only.getGroup() : editions
}

function matching(editions: Edition[], pattern: RegExp): Edition[] {
  return editions.flatMap(edition => {
    const isMatch = pattern.test(lastPart(edition.getName()).trim().toLowerCase())
    return [...(isMatch ? [edition] : []), ...matching(edition.getGroup(), pattern)]
  })
}

const lastPart = (name: string) => name.split('_').at(-1) || name

/** Half-typed patterns are searched as they stand. */
function patternOf(text: string): RegExp {
  try {
    return new RegExp(text)
  } catch {
    return new RegExp(escapeRegExp(text))
  }
}
