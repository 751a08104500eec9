/**
 * Reads and writes markup as papers send it: fragments rather than documents, often broken, with elements and
 * attributes of the paper's own. Nothing is fetched or run. The package "htmlparser2" has the functions that search and
 * change the nodes, as `DomUtils`.
 */
import { type AnyNode, type Document, hasChildren, isComment, isDirective, isTag, isText } from 'domhandler'
import { decodeHTML as decodeReferences, escapeText } from 'entities'
import { parseDocument } from 'htmlparser2'
import { inOneLine, isBlockName, isRawName } from '../../../host/markup/words'

export { stripHTMLTags } from '../../../host/markup/words'

/** Elements that end with their start tag. */
const VOID = new Set('area base br col embed hr img input link meta param source track wbr'.split(' '))

export function decodeHTML(text = ''): string {
  return decodeReferences(text)
}

/** HTML has its names in small letters, whatever the paper writes. An XML type keeps them, and closes only what the text closes. */
export function parseFromString(markup: string, type?: string): Document {
  return parseDocument(markup, { xmlMode: type?.endsWith('xml'), recognizeSelfClosing: true })
}

/** Closes what is open, and writes `<br/>`, all values in double quotes. */
export function serializeHtml(markup: string): string {
  try {
    return nodeToMarkup(parseFromString(markup))
  } catch {
    return markup
  }
}

/** The node's own tag and what it holds. */
export function nodeToMarkup(node: AnyNode): string {
  if (isText(node)) return isRaw(node.parent) ? node.data : escapeText(node.data)
  if (isComment(node)) return `<!--${node.data}-->`
  if (isDirective(node)) return `<${node.data}>`

  const content = hasChildren(node) ? node.children.map(nodeToMarkup).join('') : ''
  if (!isTag(node)) return content
  const attributes = Object.entries(node.attribs).map(
    ([name, value]) => ` ${name}="${escapeText(value).replaceAll('"', '&quot;')}"`,
  )
  const start = `<${node.name}${attributes.join('')}`
  return VOID.has(node.name) ? `${start}/>` : `${start}>${content}</${node.name}>`
}

/** The words that readers see of a node, without the parts that aren't wanted. */
export function wordsOf(node: AnyNode, isWanted: (part: AnyNode) => boolean = () => true): string {
  const texts: string[] = []
  const gather = (part: AnyNode) => {
    if (isText(part)) texts.push(part.data)
    if (!hasChildren(part) || isRaw(part) || !isWanted(part)) return
    const border = isBlock(part) ? ' ' : ''
    texts.push(border)
    for (const child of part.children) gather(child)
    texts.push(border)
  }
  gather(node)
  return inOneLine(texts.join(''))
}

export const isBlock = (node: AnyNode | null): boolean =>
  node !== null && isTag(node) && isBlockName(node.name)

/** Browsers take its text as it is. */
export const isRaw = (node: AnyNode | null): boolean => node !== null && isTag(node) && isRawName(node.name)
