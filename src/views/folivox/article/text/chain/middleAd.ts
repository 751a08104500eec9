/** Puts the place for an advertisement into the middle of an article. */
import type { Document, Element } from 'domhandler'
import { isTag } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import { elementsOfClass, hasClass, insertBefore, newElement, take } from '../markup/nodes'

const SLOT = { id: 'articleAds_mid', style: 'display:none;' }

export function calculateMidAdsPosition(part: Document): void {
  const isSlot = (element: Element) => element.attribs.id === SLOT.id
  const slot = take(DomUtils.findAll(isSlot, part.children)).at(-1) ?? newElement('p', SLOT)
  const texts = part.children.filter(
    node => isTag(node) && (hasClass(node, 'abody') || elementsOfClass(node, 'abody').length > 0),
  )
  const middle = texts[Math.floor(texts.length / 2)]
  if (middle) insertBefore(middle.prev ?? middle, slot)
}
