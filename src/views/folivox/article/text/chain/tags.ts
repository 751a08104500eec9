/** Takes out of an article's text what the merged layouts show behind it. */
import { type ChildNode, type Document, type Element, isTag } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import { getActivePSetup } from '../../../../../lib/core/Services'
import {
  ancestors,
  elementsNamed,
  elementsOfClass,
  hasClass,
  insertAfter,
  insertBefore,
  isEmpty,
  neighbour,
  newElement,
  take,
} from '../markup/nodes'
import { containerOf, isInline } from '../markup/story'

export type Tags = {
  /** A block for each picture, with its captions. */
  tagsImg: Element[]
  tagsQuote: Element[]
  /** Links to the pages on which the story goes on. */
  tagsContinue: ChildNode[]
  tagsAdsTop: Element[]
  tagsAdsBottom: Element[]
}

/** A picture in a quote moves with the quote. */
export function getTagsFromHTML(text: Document): Tags {
  const slots = (id: string) => take(DomUtils.findAll(({ attribs }) => attribs.id === id, text.children))
  const [tagsAdsTop, tagsAdsBottom] = [slots('articleAds_top'), slots('articleAds_bot')]
  take(elementsNamed(text, 'pagejump').filter(isEmptyElement))
  const tagsQuote = take(elementsOfClass(text, 'quote'))
  const tagsContinue = elementsOfClass(text, 'firstindexarticle').flatMap(takeContinuation)
  const pictures = elementsNamed(text, 'img').filter(picture => !isInline(picture))
  const tagsImg = pictures.map(mergeImgAndCaption)
  fixByline(text)
  return { tagsImg, tagsQuote, tagsContinue, tagsAdsTop, tagsAdsBottom }
}

const isEmptyElement = ({ children }: Element) => children.length === 0

const isNamed = (node: ChildNode | null, name: string): node is Element =>
  node !== null && isTag(node) && node.name === name

/** A line break and links behind it. */
function takeContinuation(link: Element): ChildNode[] {
  const lineBreak = neighbour(link, 'prev')
  if (!link.parent || !isNamed(lineBreak, 'br')) return []
  const line = [lineBreak, link]
  let next = neighbour(link, 'next')
  while (isNamed(next, 'a')) {
    line.push(next)
    next = neighbour(next, 'next')
  }
  if (isNamed(next, 'br')) line.push(next)
  return take(line)
}

/** Captions stand behind their picture; that of the first one may also stand before it. */
function mergeImgAndCaption(element: Element, index: number): Element {
  const picture = containerOf(element)
  const captions: Element[] = []
  let caption = neighbour(picture, 'next')
  while (hasClass(caption, 'paragraph')) {
    captions.push(caption)
    caption = neighbour(caption, 'next')
  }
  const before = neighbour(picture, 'prev')
  if (index === 0 && captions.length === 0 && hasClass(before, 'paragraph')) captions.push(before)
  const around = ancestors(picture)
  take([picture])
  const block = newElement(
    'div',
    { id: `imgArt${index}`, class: 'imgArt dontsplit' },
    picture,
    ...take(captions),
  )
  take(around.filter(isEmpty))
  return block
}

/** Puts authors between lines, as a group when several stand together. */
function fixByline(text: Document): void {
  const hasLines = getActivePSetup().enableArticleBylineHRs
  for (const byline of elementsOfClass(text, 'byline')) {
    const isFirst = !hasClass(neighbour(byline, 'prev'), 'byline')
    const isLast = !hasClass(neighbour(byline, 'next'), 'byline')
    if (hasLines && isFirst) insertBefore(byline, newElement('hr', { class: 'hrbyline hrbylinetop' }))
    if (hasLines && isLast) insertAfter(byline, newElement('hr', { class: 'hrbyline hrbylinebottom' }))
    if (!hasLines && isLast) insertAfter(byline, newElement('div', { class: 'hrByline' }))
  }
}
