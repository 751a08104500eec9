/**
 * Reads and writes markup as papers send it: fragments rather than documents, often broken, with elements and
 * attributes of the paper's own. Nothing is fetched or run. The package "htmlparser2" has the functions that search and
 * change the nodes, as `DomUtils`.
 */
import { type AnyNode, type Document, hasChildren, isComment, isDirective, isTag, isText } from 'domhandler'
import { decodeHTML as decodeReferences, escapeText } from 'entities'
import { parseDocument } from 'htmlparser2'

/** Elements that end with their start tag. */
const VOID = new Set('area base br col embed hr img input link meta param source track wbr'.split(' '))

/** Elements whose text browsers take as it is. */
const RAW = new Set(['script', 'style'])

export function decodeHTML(text = ''): string {
  return decodeReferences(text)
}

/** Names stay as they are written, and nodes know where they stand. An XML type closes only what the text closes. */
export function parseFromString(markup: string, type?: string): Document {
  return parseDocument(markup, {
    xmlMode: type?.endsWith('xml'),
    lowerCaseTags: false,
    lowerCaseAttributeNames: false,
    recognizeSelfClosing: true,
    withStartIndices: true,
    withEndIndices: true,
  })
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
  return VOID.has(node.name.toLowerCase()) ? `${start}/>` : `${start}>${content}</${node.name}>`
}

const isRaw = (node: AnyNode | null) => node !== null && isTag(node) && RAW.has(node.name.toLowerCase())
