/** Marks what the reader has searched for in an article. */
import { type AnyNode, type Document, hasChildren, isText, Text } from 'domhandler'
import { asTyped, inOneLine } from '../../../../../host/markup/words'
import { FolivoxUtils } from '../../../../../lib/store/FolivoxUtils'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import { newElement, replace } from '../markup/nodes'

/** Stands in no text, and in no search. */
const BORDER = new Text('\0')

/** Also where a part of it stands in other letters. */
export function markHits(story: Document, searchText = ''): void {
  const words = FolivoxUtils.normalizeSearchText(searchText)
  if (words === '') return
  const texts = textsIn(story)
  const hits = findHits(texts.map(({ data }) => data).join(''), words)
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

/** One letter can be searched for as several, and several as one or none: their places in the text are kept. */
function findHits(text: string, words: string) {
  let typed = ''
  const places: number[] = []
  for (const { index, 0: letters } of text.matchAll(/\s+|./gu)) {
    const added = /\s/.test(letters) ? ' ' : asTyped(inOneLine(letters))
    typed += added
    for (let i = 0; i < added.length; i++) places.push(index)
  }
  const hits: { start: number; end: number }[] = []
  for (let at = typed.indexOf(words); at >= 0; at = typed.indexOf(words, at + words.length)) {
    const end = at + words.length
    hits.push({ start: places[at] ?? 0, end: places[end] ?? text.length })
  }
  return hits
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
