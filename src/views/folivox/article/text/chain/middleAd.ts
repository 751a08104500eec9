/** Puts the place for an advertisement into the middle of an article. */
import { type ChildNode, type Document, type Element, isTag } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import { elementsOfClass, hasClass, insertBefore, neighbour, newElement, take } from '../markup/nodes'

const SLOT = { id: 'articleAds_mid', style: 'display:none;' }

export function calculateMidAdsPosition(part: Document): void {
  const isSlot = (element: Element) => element.attribs.id === SLOT.id
  const slot = take(DomUtils.findAll(isSlot, part.children)).at(-1) ?? newElement('p', SLOT)
  const texts = part.children.filter(
    node => isTag(node) && (hasClass(node, 'abody') || elementsOfClass(node, 'abody').length > 0),
  )
  const middle = texts[Math.floor(texts.length / 2)]
  if (!middle) return
  let place = neighbour(middle, 'prev')
  // Nothing comes between a picture and its captions.
  while (hasClass(place, 'paragraph')) place = neighbour(place, 'prev')
  insertBefore(place ?? (part.children[0] as ChildNode), slot)
}
