/**
 * Finds the captions of pictures. Papers mark them as such. Where one doesn't, a short text right behind a picture is shown as
 * its caption, too, but may be the story's own: it leaves the text only if it names a photographer.
 */
import { type ChildNode, type Document, type Element, isTag } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import { elementsNamed, hasClass, isBlank, neighbour, take } from '../markup/nodes'
import { containerOf, isInline, isPartLine, isRest, LONGEST_CAPTION } from '../markup/story'
import { placesOf } from './articlePictures'
import type { EPaperArticleImage } from './EPaperArticleImage'

/** As captions begin or end: "The pier at noon. Photo: Dorrit Hale". */
const CREDIT =
  /(?:^|[.!?…”"»)]\s*|[([]\s*)(?:©|(?:Photo|Foto|Picture|Image|Bild|Фото|צילום|تصوير)s?(?:\s*[:/©]|\s+by\s+\p{Lu}))[^!?]{2,60}$/u

/** They have captions of their own. */
const SHOWN = new Set(['img', 'video', 'audio', 'iframe', 'table'])

/** 0 finds the captions only, 1 also takes that of the biggest picture out of the text, 2 those of all. */
export function addCaptionToImages(
  story: Document,
  images: readonly EPaperArticleImage[],
  removeCaption: 0 | 1 | 2 = 0,
): void {
  for (const [image, picture] of placesOf(story, images)) {
    const isTaken = removeCaption === 2 || (removeCaption === 1 && image.biggestImage)
    const found = findCaption(containerOf(picture))
    // Nobody wants to read it twice.
    const caption = isTaken ? found.filter(isSurelyCaption) : found
    image.caption = caption.map(node => StringUtils.wordsOf(node)).join(' ')
    if (isTaken) take(caption)
  }
}

/** All that is marked as such behind the picture, up to the next one; else the text right behind it, if it is short. */
function findCaption(container: Element): ChildNode[] {
  const marked: ChildNode[] = []
  for (let node = container.next; node && !isBorder(node); node = node.next) {
    if (hasClass(node, 'paragraph')) marked.push(node)
    else if (marked.length > 0 && !isBlank(node)) break
  }
  if (marked.length > 0) return marked
  const next = neighbour(container, 'next')
  return next && isShortText(next) && (isSurelyCaption(next) || !isInMidst(container, next)) ? [next] : []
}

const isSurelyCaption = (node: ChildNode) =>
  hasClass(node, 'paragraph') || CREDIT.test(StringUtils.wordsOf(node))

/** No caption reaches across it: another article, another picture or film, a block of its own. */
const isBorder = (node: ChildNode) =>
  isPartLine(node) ||
  hasClass(node, 'dontsplit') ||
  DomUtils.existsOne(element => SHOWN.has(element.name) && !isInline(element), [node])

function isShortText(node: ChildNode): node is Element {
  if (!isTag(node) || node.attribs.class !== 'abody' || isRest(node)) return false
  const { length } = StringUtils.wordsOf(node)
  return length > 1 && length <= LONGEST_CAPTION && elementsNamed(node, 'img').length === 0
}

/** Between two paragraphs of a story stands its next one, however short. */
const isInMidst = (container: Element, text: Element) =>
  hasClass(neighbour(container, 'prev'), 'abody') && hasClass(neighbour(text, 'next'), 'abody')
