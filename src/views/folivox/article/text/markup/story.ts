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
  insertBefore,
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

/** In characters, as browsers have it. */
const TAB_WIDTH = 8

const SPACES = /[ \t\n\r\f]+/g

/** The type of a script that runs. All others are data. */
const PROGRAM = /^$|^module$|(?:java|ecma)script/i

export function readStory(markup: string): Document {
  const story = parseFromString(markup, 'text/html')
  openDocument(story)
  for (const script of elementsNamed(story, 'script')) keepLines(script)
  elementsNamed(story, 'pre').forEach(keepColumns)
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

/** What a text of fixed lines means by its line feeds and tabs. */
function keepColumns(pre: Element): void {
  let column = 0
  for (const node of DomUtils.find(part => isText(part) || isBreak(part), pre.children, true, Infinity)) {
    const pieces = isText(node) ? node.data.split(/(\t|\r?\n)/) : ['\n']
    // Browsers leave out a line feed at its very beginning.
    if (node === pre.firstChild && pieces[0] === '' && pieces[1] !== '\t') pieces.splice(0, 2)
    const nodes = pieces.map(piece => {
      if (piece.endsWith('\n')) {
        column = 0
        return newElement('br', {})
      }
      const text = piece === '\t' ? ' '.repeat(TAB_WIDTH - (column % TAB_WIDTH)) : piece
      column += text.length
      return new Text(text)
    })
    replace(node, ...nodes)
  }
}

/** Line feeds and tabs are spaces between words, and nothing between blocks. */
function bringIntoOneLine(parent: ParentNode): void {
  for (const node of [...parent.children]) {
    if (isTag(node)) bringIntoOneLine(node)
    if (!isText(node) || !/[\t\n\r\f]/.test(node.data)) continue
    if (isBlank(node) && isBorder(node.prev, parent) && isBorder(node.next, parent)) {
      DomUtils.removeElement(node)
    } else node.data = node.data.replace(SPACES, ' ')
  }
}

const isBorder = (node: ChildNode | null, parent: ParentNode) =>
  node ? isBlock(node) || isRaw(node) : !isTag(parent) || isBlock(parent)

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

const isBreak = (node: ChildNode) => isTag(node) && node.name === 'br'

/** Large ones stand between the paragraphs, small ones in the line with their words. */
function placePicture(picture: Element): void {
  if (isInline(picture) || hasClass(containerOf(picture), 'imgContainer')) return
  const around = ancestors(picture)
  const paragraph = around.find(({ name }) => name === 'p')
  if (
    isOrnament(picture) &&
    (around.some(({ name }) => WHOLE.has(name)) || isAmongWords(picture, paragraph))
  ) {
    picture.attribs.class = `${picture.attribs.class ?? ''} imgInline`.trim()
    return
  }
  const isBesideWords = leaveSentence(picture)
  if (!leaveParagraph(picture) && isBesideWords) setApart(picture)
}

/** The paragraph goes on behind it. Says whether there was one. */
function leaveParagraph(picture: Element): boolean {
  const paragraph = ancestors(picture).find(({ name }) => name === 'p')
  if (!paragraph || hasClass(paragraph, 'quote')) return false
  const rest = bringOutOf(paragraph, containerOf(picture))
  if (rest) {
    rest.attribs[REST] = ''
    // The picture has ended the line before.
    const start = rest.children.findIndex(node => !isBreak(node) && !isBlank(node))
    take(start < 0 ? [rest] : rest.children.slice(0, start))
  }
  return true
}

/** Gives a picture a line of its own among its words. */
export function setApart({ attribs }: Element): void {
  attribs.style = `display: block; margin-block: 0.5em; ${attribs.style ?? ''}`.trim()
}

/**
 * A large picture in the midst of a sentence stands behind it: up to the next line break all words stay together. Says whether
 * any of them stand beside a large picture.
 */
export function leaveSentence(picture: Element): boolean {
  const isInTable = ancestors(picture).some(({ name }) => name === 'table')
  if (isOrnament(picture) || isInTable) return false
  const container = containerOf(picture)
  const before = besideInLine(container, 'prev')
  const after = besideInLine(container, 'next')
  const start = before.findLast(node => hasWords(node) || hasLargePicture(node))
  const last = after.at(-1)
  const isFollowed = after.some(hasWords)
  // Behind a picture with which the line begins stands its caption.
  if (start && !hasLargePicture(start) && last && isFollowed) {
    const seam = [before[0], after[0]].map(node => (node ? DomUtils.textContent(node) : '')).join('|')
    if (GLUED_WORDS.test(seam)) insertBefore(container, new Text(' '))
    insertAfter(last, container)
  }
  return isFollowed || before.some(hasWords)
}

const hasWords = (node: ChildNode) => wordsOf(node) !== ''

const hasLargePicture = (node: ChildNode) =>
  DomUtils.existsOne(element => element.name === 'img' && !isOrnament(element), [node])

/** Nothing but the picture has parted them. */
const GLUED_WORDS = /[\p{L}\p{N}]\|[\p{L}\p{N}]/u

/** From the nearest one on. */
function besideInLine(node: Element, direction: 'next' | 'prev'): ChildNode[] {
  const nodes: ChildNode[] = []
  for (const place of [node, ...ancestors(node)]) {
    if (isBlock(place)) break
    for (let beside = place[direction]; beside; beside = beside[direction]) {
      if (DomUtils.existsOne(isBlock, [beside])) return nodes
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

function isAmongWords(picture: Element, paragraph?: Element): boolean {
  if (paragraph) return hasWords(paragraph)
  const beside = [neighbour(picture, 'prev'), neighbour(picture, 'next')]
  return beside.some(node => node !== null && !isBlock(node) && hasWords(node))
}

function placeLine(line: Element): void {
  const around = ancestors(line)
  const outermost = around.at(-1)
  if (around.some(({ name }) => WHOLE.has(name))) replace(line, newElement('div', { class: 'hr' }))
  else if (outermost) bringOutOf(outermost, line)
}
