/**
 * Reads the stored markup of an article, in the form that all steps rely on: one line, pictures between the paragraphs,
 * captions behind their pictures. The steps change this tree, and the document is written from it once.
 */
import { type ChildNode, Document, type Element, isTag, isText, type ParentNode, Text } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import {
  ancestors,
  append,
  bringOutOf,
  elementsNamed,
  hasClass,
  insertAfter,
  isBlank,
  isEmpty,
  neighbour,
  newElement,
  replace,
  take,
} from './nodes'

const { isBlock, isRaw, parseFromString, wordsOf } = StringUtils

/** In pixels. Smaller pictures are ornaments. */
export const MIN_SIDE = 40

/** Where there are no figures: "wp-caption-text", "thumbcaption", "photo-credit". */
const CAPTION_NAMES = /caption|\bcredit/i
/** In characters. Only figures can have longer ones. */
export const LONGEST_CAPTION = 359

/** What is read as a whole: a line in it parts no articles, a small picture belongs to the words beside it. */
const WHOLE = new Set(['table', 'ul', 'ol', 'dl', 'blockquote'])

const SPACES = /[ \t\n\r\f]+/g

/** The type of a script that runs. All others are data. */
const PROGRAM = /^$|^module$|(?:java|ecma)script/i

export function readStory(markup: string): Document {
  const story = parseFromString(markup, 'text/html')
  openDocument(story)
  for (const script of elementsNamed(story, 'script')) keepLines(script)
  bringIntoOneLine(story)
  elementsNamed(story, 'table').forEach(openPictureTable)
  for (const figure of elementsNamed(story, 'figure').reverse()) openFigure(figure)
  // Some stand behind their figure.
  elementsNamed(story, 'figcaption').forEach(openCaption)
  const named = DomUtils.findAll(({ attribs }) => CAPTION_NAMES.test(attribs.class ?? ''), story.children)
  for (const element of named) if (isCaption(element)) openCaption(element)
  // From the last one on: several can leave the same line, and keep their order.
  for (const picture of elementsNamed(story, 'img').reverse()) placePicture(picture)
  for (const line of elementsNamed(story, 'hr').filter(isPartLine)) placeLine(line)
  return story
}

/** Between the articles of a story. Lines with attributes are ornaments. */
export const isPartLine = (node: ChildNode | null): node is Element =>
  node !== null && isTag(node) && node.name === 'hr' && Object.keys(node.attribs).length === 0

/** None in a story of one part. */
export function picturesOfFirstPart({ children }: Document): ReadonlySet<Element> {
  const end = children.findIndex(isPartLine)
  return new Set(end < 0 ? [] : DomUtils.getElementsByTagName('img', children.slice(0, end)))
}

/** The articles of a story, taken out of it. */
export function takeParts(story: Document): [Document, ...Document[]] {
  const parts: [Document, ...Document[]] = [new Document([])]
  for (const node of take(story.children)) {
    if (isPartLine(node)) parts.push(new Document([]))
    else append(parts.at(-1) as Document, [node])
  }
  return parts
}

/** Some systems export a whole page: browsers would give its colours and its title to the app's own document. */
function openDocument(story: Document): void {
  for (const head of elementsNamed(story, 'head')) take(elementsNamed(head, 'title'))
  for (const name of ['html', 'head', 'body'])
    for (const part of elementsNamed(story, name)) replace(part, ...part.children)
}

/** A script needs its line feeds: they end its comments. In an address they are safe. */
function keepLines(script: Element): void {
  const { src, type = '', async, defer, ...attributes } = script.attribs
  const text = DomUtils.textContent(script)
  if (src !== undefined || !PROGRAM.test(type) || !/[\r\n]/.test(text)) return
  const address = `data:text/javascript,${StringUtils.encodeURIComponent(text)}`
  script.attribs = { ...attributes, ...(type && { type }), src: address }
  take(script.children)
}

/** Line feeds and tabs are spaces between words, and nothing between blocks. */
function bringIntoOneLine(parent: ParentNode, isPreformatted = false): void {
  for (const node of [...parent.children]) {
    if (isTag(node)) bringIntoOneLine(node, isPreformatted || node.name === 'pre')
    if (!isText(node) || !/[\t\n\r\f]/.test(node.data)) continue
    if (isPreformatted) replace(node, ...linesOf(node.data))
    else if (isBlank(node) && isBorder(node.prev, parent) && isBorder(node.next, parent)) {
      DomUtils.removeElement(node)
    } else node.data = node.data.replace(SPACES, ' ')
  }
}

const isBorder = (node: ChildNode | null, parent: ParentNode) =>
  node ? isBlock(node) || isRaw(node) : !isTag(parent) || isBlock(parent)

function linesOf(text: string): ChildNode[] {
  const lines = text.replaceAll('\t', '    ').split(/\r?\n/)
  return lines.flatMap((line, place) => [...(place > 0 ? [newElement('br', {})] : []), new Text(line)])
}

/** What systems wrote before there were figures: a picture over its caption, in a table of one column. */
function openPictureTable(table: Element): void {
  const [cell, caption, ...others] = elementsNamed(table, 'td')
  if (!cell || !caption || others.length > 0 || cell.parent === caption.parent) return
  const isFigure =
    hasPicture(cell) &&
    wordsOf(cell) === '' &&
    !hasPicture(caption) &&
    wordsOf(caption).length <= LONGEST_CAPTION
  if (isFigure)
    replace(
      table,
      newElement('figure', {}, ...cell.children, newElement('figcaption', {}, ...caption.children)),
    )
}

/** Papers' styles know pictures and their captions, and no figures. */
function openFigure(figure: Element): void {
  const captions = elementsNamed(figure, 'figcaption')
  const pictures = elementsNamed(figure, 'img').flatMap(picture => {
    const around = ancestors(picture)
    const inFigure = around.slice(0, around.indexOf(figure))
    if (inFigure.some(({ name }) => name === 'figcaption' || WHOLE.has(name))) return []
    const container = containerOf(picture)
    const outermost = inFigure.at(-1)
    if (outermost && outermost !== container) bringOutOf(outermost, container)
    return [container]
  })
  captions.forEach(openCaption)
  const last = pictures.at(-1)
  // A figure of several figures has a caption beside theirs.
  if (last && !hasClass(neighbour(last, 'next'), 'paragraph')) insertAfter(last, ...captions)
  replace(figure, ...figure.children)
}

/** Whether what is called so stands by itself right behind a picture, or behind another caption. */
function isCaption(element: Element): boolean {
  const isInText = ancestors(element).some(
    ({ name, attribs }) => name === 'p' || attribs.class === 'paragraph',
  )
  if (isInText || hasPicture(element) || wordsOf(element).length > LONGEST_CAPTION) return false
  let outermost = element
  while (!neighbour(outermost, 'prev') && outermost.parent && isTag(outermost.parent))
    outermost = outermost.parent
  const before = neighbour(outermost, 'prev')
  const next = neighbour(element, 'next')
  return (hasPicture(before) || hasClass(before, 'paragraph')) && !(next && isText(next))
}

const hasPicture = (node: ChildNode | null) =>
  node !== null && DomUtils.existsOne(({ name }) => name === 'img', [node])

function openCaption(caption: Element): void {
  caption.name = caption.children.some(isBlock) ? 'div' : 'p'
  caption.attribs.class = 'paragraph'
}

/** A picture with what it has for itself, such as a link. */
export function containerOf(picture: Element): Element {
  let [container, inner]: [Element, Element] = [picture, picture]
  for (const around of ancestors(picture)) {
    const isOwn = isOfPicture(around)
    const isBorder = !isOwn && (around.name === 'p' || around.name === 'figure')
    if (isBorder || around.children.some(node => node !== inner && !isEmpty(node))) break
    if (isOwn) container = around
    inner = around
  }
  return container
}

const isOfPicture = (element: Element): boolean =>
  element.name === 'a' || element.name === 'picture' || hasClass(element, 'imgContainer')

/** On what is left of a paragraph behind a picture that stood in it. */
const REST = 'data-rest'

/** Such a paragraph is no caption. */
export const isRest = ({ attribs }: Element): boolean => REST in attribs

/** Large ones stand between the paragraphs, small ones in the line with their words. */
function placePicture(picture: Element): void {
  if (isInline(picture) || hasClass(containerOf(picture), 'imgContainer')) return
  const around = ancestors(picture)
  const paragraph = around.find(({ name }) => name === 'p')
  if (isOrnament(picture) && (around.some(({ name }) => WHOLE.has(name)) || hasWords(paragraph, picture))) {
    picture.attribs.class = `${picture.attribs.class ?? ''} imgInline`.trim()
  } else if (paragraph && !hasClass(paragraph, 'quote')) {
    const container = containerOf(picture)
    leaveLine(container, paragraph)
    const rest = bringOutOf(paragraph, container)
    if (!rest) return
    rest.attribs[REST] = ''
    // The picture has ended the line before.
    const start = rest.children.findIndex(node => !isBreak(node) && !isBlank(node))
    take(start < 0 ? [rest] : rest.children.slice(0, start))
  }
}

const isBreak = (node: ChildNode) => isTag(node) && node.name === 'br'

/** A picture in the midst of a sentence stands behind it: up to the next line break all words stay together. */
function leaveLine(container: Element, paragraph: Element): void {
  const after = besideInLine(container, paragraph, 'next')
  const isWithin = [after, besideInLine(container, paragraph, 'prev')].every(nodes =>
    nodes.some(node => wordsOf(node) !== ''),
  )
  const last = after.at(-1)
  if (isWithin && last) insertAfter(last, container)
}

function besideInLine(node: Element, paragraph: Element, direction: 'next' | 'prev'): ChildNode[] {
  const nodes: ChildNode[] = []
  for (const around of [node, ...ancestors(node)]) {
    if (around === paragraph) break
    for (let beside = around[direction]; beside; beside = beside[direction]) {
      if (DomUtils.existsOne(isBreak, [beside])) return nodes
      nodes.push(beside)
    }
  }
  return nodes
}

/** It stays where it stands in the text. */
export const isInline = ({ attribs }: Element): boolean => attribs.class?.includes('imgInline') ?? false

function isOrnament({ attribs }: Element): boolean {
  const isLarge = [attribs.width, attribs.height].every(side => Number.parseInt(side ?? '', 10) > MIN_SIDE)
  return !isLarge && attribs.qrcode === undefined
}

function hasWords(paragraph: Element | undefined, picture: Element): boolean {
  if (paragraph) return wordsOf(paragraph) !== ''
  const beside = [neighbour(picture, 'prev'), neighbour(picture, 'next')]
  return beside.some(node => node !== null && !isBlock(node) && wordsOf(node) !== '')
}

function placeLine(line: Element): void {
  const around = ancestors(line)
  const outermost = around.at(-1)
  if (around.some(({ name }) => WHOLE.has(name))) replace(line, newElement('div', { class: 'hr' }))
  else if (outermost) bringOutOf(outermost, line)
}
