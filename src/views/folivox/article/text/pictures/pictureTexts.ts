import type { Document } from 'domhandler'
import { elementsNamed } from '../markup/nodes'
import type { EPaperArticleImage } from './EPaperArticleImage'

/** What screen readers say of a picture without a text of its own is its caption. Ornaments have none. */
export function describePictures(story: Document, gallery: readonly EPaperArticleImage[]): void {
  const captions = new Map(gallery.map(image => [image.url, image.caption]))
  for (const { attribs } of elementsNamed(story, 'img')) attribs.alt ||= captions.get(attribs.src ?? '') ?? ''
}
