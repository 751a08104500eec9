/** Asks a paper's server for the index of its news feed, which comes as JSON or as a property list. */
import { type AnyNode, type Element, isTag } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import { API } from '../../core/API'
import { getAppServer } from '../../core/AppValues'
import { getRSSActivePSetup, getUserSettings } from '../../core/Services'
import { recordOf } from '../../utils/json'
import { StringUtils } from '../../utils/StringUtils'
import type { IndexDocument } from './RssIndexConfig'

/** A list without a name, or a name with its value. */
type Entry = unknown[]

const CONTAINERS = ['array', 'dict']

export const IndexService = {
  /** Empty when there is none to be had. */
  async getJson(): Promise<IndexDocument> {
    const answer = await getDataFromApiResponse()
    return typeof answer === 'string' ? parse(answer) : answer
  },
}

/** Never fails. */
export async function getDataFromApiResponse(): Promise<string | IndexDocument> {
  try {
    const { pSetup, machine } = getRSSActivePSetup()
    const { data, headers } = await API.rssIndex({ customUrl: forcedAddress(), pSetup, machine })
    const text = String(data)
    return headers['content-type'] === 'application/json'
      ? recordOf(JSON.parse(text))
      : text
          .replaceAll('</key><array><string>', '</key><string>')
          .replaceAll('</string></array> <key>', '</string> <key>')
  } catch {
    return ''
  }
}

/** For those who try another look of the paper. */
function forcedAddress(): string | undefined {
  const { forceLayoutSubStyle } = getUserSettings()
  const { layoutStyle } = getRSSActivePSetup()
  return forceLayoutSubStyle && layoutStyle
    ? `${getAppServer()}/eeLayout/${layoutStyle}/${forceLayoutSubStyle}/app-rss-index/index.xml`
    : undefined
}

/** Reads a property list: records become lists of names and values. */
export function parse(text: string): IndexDocument {
  const [root] = readElements(elementsIn(StringUtils.parseFromString(text, 'text/xml').children))
  return Array.isArray(root) ? Object.fromEntries(root.filter(isNamed)) : {}
}

function isNamed(entry: unknown): entry is [string, unknown] {
  return Array.isArray(entry) && typeof entry[0] === 'string'
}

/** In the order of the document, at any depth. */
function elementsIn(nodes: readonly AnyNode[]): Element[] {
  return nodes.flatMap(node => (isTag(node) ? [node, ...elementsIn(node.children)] : []))
}

function readElements(elements: readonly Element[]): Entry[] {
  const entries: Entry[] = []
  let place = 0
  while (place < elements.length) {
    const element = elements[place++] as Element
    if (CONTAINERS.includes(element.name)) {
      const below = elementsIn(element.children)
      const list = readElements(below)
      if (list.length > 0) entries.push(list)
      place += below.length
    } else if (element.name === 'key' && element.children.length > 0) {
      const value = elements[place]
      if (!value) break
      const below = CONTAINERS.includes(value.name) ? elementsIn(value.children) : undefined
      entries.push([textIn(element), below ? readElements(below) : textIn(value)])
      place += 1 + (below?.length ?? 0)
    }
  }
  return entries
}

function textIn({ children: [first] }: Element): string {
  return first ? DomUtils.textContent(first) : ''
}
