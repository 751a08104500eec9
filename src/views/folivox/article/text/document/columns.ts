/**
 * Gets a story ready for newspaper columns. The browser sets them, and `page/columns.js` switches them on and off while the
 * text is shown. Frames load anew when they move, so what stands elsewhere in columns gets its place here.
 */
import { type ChildNode, type Document, type Element, isTag } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import {
  append,
  elementsNamed,
  elementsOfClass,
  hasClass,
  neighbour,
  newElement,
  take,
} from '../markup/nodes'
import { isPartLine } from '../markup/story'

/** In characters. */
const VERY_SHORT_ARTICLE_LENGTH = 500
const SHORT_ARTICLE_LENGTH = 1500
/** How much an element and a picture count for. */
const ELEMENT_WEIGHT = 50
const IMAGE_WEIGHT = 200

/** Each part of the story has columns of its own, unless it is all one text. */
export function wrapParts(story: Document, isOneText: boolean, isInColumns: boolean): void {
  const above = ['image_div_translation', 'articleAds_top'].flatMap(id => takeWithLabel(story, id))
  const extras = withId(story, 'scrollMergeADD')
  if (extras) append(extras, [...takeWithLabel(story, 'articleAds_mid'), ...take(extras.children)])
  for (const line of elementsOfClass(story, 'abody').filter(isTitle)) line.attribs.class += ' dontend'

  const parts = partsOf(story, isOneText)
  append(story, above)
  parts.forEach((part, index) => {
    // It leads back to an overview, and so ends what stands before it.
    const isWayBack = (node: ChildNode) => index > 0 && hasClass(node, 'parentPage')
    append(story, part.filter(isWayBack))
    if (index > 0) append(story, [newElement('hr', {})])
    const text = part.filter(node => !isWayBack(node))
    if (text.length > 0)
      append(story, [wrapPart(text, index, { isOneOfMany: parts.length > 1, isInColumns })])
  })
}

function partsOf(story: Document, isOneText: boolean): ChildNode[][] {
  const parts: ChildNode[][] = [[]]
  for (const node of take(story.children)) {
    if (isPartLine(node) && !isOneText) parts.push([])
    else parts.at(-1)?.push(node)
  }
  return parts
}

type Layout = { isOneOfMany: boolean; isInColumns: boolean }

function wrapPart(part: readonly ChildNode[], index: number, { isOneOfMany, isInColumns }: Layout): Element {
  const className = `article_body article_body${index}${isInColumns ? ' column' : ''}`
  const body = newElement('div', { class: className }, ...part)
  const hasSeveralArticles = isOneOfMany || elementsOfClass(body, 'maintitle').length > 1
  const textLength = StringUtils.wordsOf(body).length
  const length =
    textLength +
    ELEMENT_WEIGHT * body.children.filter(isTag).length +
    IMAGE_WEIGHT * elementsNamed(body, 'img').length
  const isVeryShort = textLength <= VERY_SHORT_ARTICLE_LENGTH
  if (length > SHORT_ARTICLE_LENGTH || (hasSeveralArticles && !isVeryShort))
    body.attribs['data-length'] = 'long'
  else if (isVeryShort) body.attribs['data-length'] = 'short'
  return body
}

const withId = (story: Document, id: string) =>
  DomUtils.findOne(({ attribs }) => attribs.id === id, story.children) ?? undefined

/** An advertisement has its label before it. */
function takeWithLabel(story: Document, id: string): Element[] {
  const found = withId(story, id)
  if (!found) return []
  const label = neighbour(found, 'prev')
  return take(hasClass(label, 'advp') ? [label, found] : [found])
}

/** Papers write them as paragraphs, too. */
function isTitle(paragraph: Element): boolean {
  const [child, ...others] = paragraph.children.filter(node => StringUtils.wordsOf(node) !== '')
  return others.length === 0 && !!child && isTag(child) && /^(b|strong)$/.test(child.name)
}
