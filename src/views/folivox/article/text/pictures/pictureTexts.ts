import type { Document } from 'domhandler'
import { strings } from '../../../../../lib/core/Services'
import { ancestors, elementsNamed, hasClass } from '../markup/nodes'
import { placesOf } from './articlePictures'
import type { EPaperArticleImage } from './EPaperArticleImage'

/** What screen readers say of a picture. They read its caption as part of the text: nobody wants to hear it twice. */
export function describePictures(story: Document, gallery: readonly EPaperArticleImage[]): void {
  const images = new Map(placesOf(story, gallery).map(([image, picture]) => [picture, image]))
  for (const picture of elementsNamed(story, 'img')) {
    const { attribs, parent } = picture
    const { caption = '', qrCode } = images.get(picture) ?? {}
    // A link needs a name all the same.
    if (ancestors(picture).some(({ name }) => name === 'a')) attribs.alt ||= caption
    else if (!attribs.alt || caption.includes(attribs.alt.trim())) attribs.alt = ''
    const opensGallery = hasClass(parent, 'imgContainer') && !qrCode
    if (opensGallery && !attribs.alt) attribs['aria-label'] = strings('action_open_gallery')
  }
}
