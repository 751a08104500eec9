/** Asks a paper's server for the index of its news feed, which comes as JSON or as a property list. */
import { type AnyNode, type Element, isTag } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import { getRSSActivePSetup, type PSetup } from '../../config/loadedSetups'
import { API } from '../../core/API'
import { getAppServer } from '../../core/AppValues'
import { getUserSettings } from '../../user/UserConfig'
import { recordOf } from '../../utils/json'
import { Logger } from '../../utils/Logger'
import { messageOf } from '../../utils/messageOf'
import { StringUtils } from '../../utils/StringUtils'
import type { IndexDocument } from './RssIndexConfig'

/** A list without a name, or a name with its value. */
type Entry = unknown[]

const CONTAINERS = ['array', 'dict']
const NO_TEXTS = [...CONTAINERS, 'key']

export const IndexService = {
  /** Empty when there is none to be had. */
  async getJson(paper: PSetup = getRSSActivePSetup()): Promise<IndexDocument> {
    const answer = await getDataFromApiResponse(paper)
    if (typeof answer !== 'string') return answer
    const menu = parse(answer)
    if (answer && Object.keys(menu).length === 0)
      Logger.warn(
        `The menu of the news that came from ${paper.machine} is no property list, and JSON has to come as application/json.`,
      )
    return menu
  },
}

const JSON_TYPE = /^application\/json\s*(;|$)/i

/** Never fails. */
export async function getDataFromApiResponse(
  { pSetup, machine, layoutStyle }: PSetup = getRSSActivePSetup(),
): Promise<string | IndexDocument> {
  try {
    const { data, headers } = await API.rssIndex({ customUrl: forcedAddress(layoutStyle), pSetup, machine })
    const text = String(data)
    return JSON_TYPE.test(headers['content-type'] ?? '') ? recordOf(JSON.parse(text)) : text
  } catch (error) {
    Logger.warn(`The menu of the news can’t be had from ${machine}: ${messageOf(error)}`)
    return ''
  }
}

/** For those who try another look of the paper. */
function forcedAddress(layoutStyle: string): string | undefined {
  const { forceLayoutSubStyle } = getUserSettings()
  return forceLayoutSubStyle && layoutStyle
    ? `${getAppServer()}/eeLayout/${layoutStyle}/${forceLayoutSubStyle}/app-rss-index/index.xml`
    : undefined
}

/** Reads a property list: records become lists of names and values, and a list of texts its first text. */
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
      const [first] = below ?? [value]
      const isText = first && !below?.some(({ name }) => NO_TEXTS.includes(name))
      entries.push([textIn(element), isText ? textIn(first) : readElements(below ?? [])])
      place += 1 + (below?.length ?? 0)
    }
  }
  return entries
}

function textIn({ children: [first] }: Element): string {
  return first ? DomUtils.textContent(first) : ''
}
