/** Marks what the reader has searched for in an article. */
import { type AnyNode, type Document, hasChildren, isText, Text } from 'domhandler'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import { newElement, replace } from '../markup/nodes'

/** In all its forms: readers have no key for the printed one. */
const APOSTROPHE = "['‘’]"

/** A word may break there, unseen. */
const SOFT_HYPHEN = '[\u00ad\u200b]?'

/** Stands in no text, and in no search. */
const BORDER = new Text('\0')

/** Also where a part of it stands in other letters. */
export function markHits(story: Document, searchText = ''): void {
  const words = searchText.trim()
  if (words === '') return
  const texts = textsIn(story)
  const whole = texts.map(({ data }) => data).join('')
  const hits = Array.from(whole.matchAll(new RegExp(patternOf(words), 'giu')), ({ index, 0: hit }) => ({
    start: index,
    end: index + hit.length,
  }))
  let start = 0
  for (const text of texts) {
    const { data } = text
    const end = start + data.length
    while (hits[0] && hits[0].end <= start) hits.shift()
    const inside = []
    for (const hit of hits) {
      if (hit.start >= end) break
      inside.push([Math.max(hit.start, start) - start, Math.min(hit.end, end) - start] as const)
    }
    if (inside.length > 0) mark(text, inside)
    start = end
  }
}

function patternOf(words: string): string {
  const patterns = Array.from(words.replace(/\s+/g, ' '), letter => {
    if (letter === ' ') return '\\s+'
    return /['‘’]/.test(letter) ? APOSTROPHE : letter.replace(/[.*+?^${}()|[\]\\/]/, '\\$&')
  })
  return patterns.join(SOFT_HYPHEN)
}

/** No hit reaches from one block to the next. */
function textsIn(node: AnyNode): Text[] {
  if (isText(node)) return [node]
  if (!hasChildren(node) || StringUtils.isRaw(node)) return []
  const texts = node.children.flatMap(textsIn)
  return StringUtils.isBlock(node) ? [BORDER, ...texts, BORDER] : texts
}

function mark(text: Text, places: readonly (readonly [start: number, end: number])[]): void {
  const { data } = text
  let end = 0
  const nodes = places.flatMap(([from, to]) => {
    const before = new Text(data.slice(end, from))
    end = to
    return [before, newElement('a', { class: 'searchTerm' }, new Text(data.slice(from, to)))]
  })
  replace(text, ...nodes, new Text(data.slice(end)))
}
