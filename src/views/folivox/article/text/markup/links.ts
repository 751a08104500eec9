/** Makes links of the web addresses that stand in an article's text as plain words. */
import { type AnyNode, type ChildNode, type Document, hasChildren, isTag, isText, Text } from 'domhandler'
import { NetworkUtils } from '../../../../../lib/utils/NetworkUtils'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import { newElement, replace } from './nodes'

const ENDINGS = new Set(
  `com eu edu org net tv ch it biz gov mil nl de at ag info ca fr uk ac au ky be bm bz cn coop es eg hk in int
  jobs jp museum mx name nato nom pro ru sg store tr tw travel web dk us tk li co ly am me cc ie va no se fi global la gl sk
  lt ua community expert restaurant cl ltd ba aero`.split(/\s+/),
)

/** No links are made within these. */
const PLAIN = new Set(['a', 'code'])

/**
 * Host, port and the rest, always whole. What stands before an "@" or behind it is a mail address, and what is called is the
 * name of something in a program.
 */
const ADDRESS =
  /(?<![\p{L}\p{M}\d_@./+$%&={\\-]|\w\(|\[(?!https?:|www\.))(?=((?:https?:\/\/)?((?:[\p{L}\p{M}\d_-]+\.)+[\p{L}\p{M}\d-]{2,})(?::\d+)?(?:[/?#][^\s,)<>"'“”„‘’«»]*)?))\1(?![\p{L}\p{M}\d_@([%\\-])/giu

/** So is what is computed or given a value. */
const OPERATOR = /^(?:\s*[-+*]?=(?!=)|\s+[+*]\s+[\w("']|[+*][\w("']|\s*\{)/

const CERTAIN = /^(?:https?:|www\.)/i

/** It belongs to the sentence. */
const END_OF_SENTENCE = /[.:;!?…\]]+$/

/** A text can hold any number of words that look like addresses. */
const MOST_CANDIDATES = 40

export function extractLinks(story: Document): void {
  let candidates = 0
  const visit = (node: AnyNode) => {
    if (isText(node) && node.data.includes('.') && candidates < MOST_CANDIDATES) {
      const found = Array.from(node.data.matchAll(ADDRESS)).slice(0, MOST_CANDIDATES - candidates)
      candidates += found.length
      link(node, found)
    }
    const isPlain =
      !isTag(node) || !(PLAIN.has(node.name) || 'myonclick' in node.attribs || StringUtils.isRaw(node))
    if (hasChildren(node) && isPlain) for (const child of [...node.children]) visit(child)
  }
  visit(story)
}

function link(text: Text, found: readonly RegExpExecArray[]): void {
  const nodes: ChildNode[] = []
  let end = 0
  for (const { 0: match, 2: host = '', index } of found) {
    const address = match.replace(END_OF_SENTENCE, '')
    const isInProgram = !CERTAIN.test(address) && OPERATOR.test(text.data.slice(index + match.length))
    if (isInProgram || !isAddress(address, host)) continue
    const href = NetworkUtils.addDefaultProtocol(address)
    const words = new Text(address)
    nodes.push(new Text(text.data.slice(end, index)), newElement('a', { class: 'html-link', href }, words))
    end = index + address.length
  }
  if (end > 0) replace(text, ...nodes, new Text(text.data.slice(end)))
}

/** "home.It" is the end of a sentence and the beginning of the next one. */
function isAddress(address: string, host: string): boolean {
  const ending = host.slice(host.lastIndexOf('.') + 1)
  const isKnown = ENDINGS.has(ending) || (ENDINGS.has(ending.toLowerCase()) && host === host.toUpperCase())
  return (isKnown || CERTAIN.test(address)) && URL.canParse(address.replace(/^(?!https?:)/i, 'https://'))
}
