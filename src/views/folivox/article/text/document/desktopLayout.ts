/** On large screens, pictures and advertisements stand in a column beside the text. */
import type { Document } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import { append, elementsNamed, newElement, newNodes, take } from '../markup/nodes'
import { isInline } from '../markup/story'
import type { ArticleDocumentOptions } from './ArticleDocumentOptions'
import { addInStoryAdsToHtml } from './inStoryAds'

/**
 * The side column asks for 300 pixels, and the text beside it takes whatever width is left.
 */
const STYLES = '<style>#artCols { display: flex; } #artCol1 { flex: 1; } #artCol2 { width: 300px; }</style>'

export function applyDesktopLayout(story: Document, { imageLimit }: ArticleDocumentOptions): void {
  const takeAll = (id: string) => take(DomUtils.findAll(({ attribs }) => attribs.id === id, story.children))
  // The names on the left and the ids below have to stay in the same order, as nothing but their
  // position links them. The ids are compared whole, so `ArtADD0` is no match.
  const [extras = [], top = [], middle = [], bottom = []] = [
    'ArtADD',
    'articleAds_top',
    'articleAds_mid',
    'articleAds_bot',
  ].map(takeAll)
  const hasSide = [extras, top, middle, bottom].some(({ length }) => length > 0)
  if (hasSide) {
    const main = newElement('div', { id: 'artCol1' }, ...story.children)
    const side = newElement('div', { id: 'artCol2' }, ...middle, ...extras, ...bottom)
    // What belongs at the top goes before the pair of columns, over their full width.
    append(story, [...newNodes(STYLES), ...top, newElement('div', { id: 'artCols' }, main, side)])
  }
  // Counted after the rebuilding: pictures moved to the side are back in the story by now.
  addInStoryAdsToHtml(story, hasPictures(story, imageLimit), !hasSide)
}

/** Pictures that stay where they are in the text don't count. */
export const hasPictures = (story: Document, limit = 0): boolean =>
  elementsNamed(story, 'img').filter(picture => !isInline(picture)).length > limit
