import { StringUtils } from '../../../../../lib/utils/StringUtils'
import { attributeText } from '../markup/attributes'
import type { EPaperArticleImage } from './EPaperArticleImage'

/** Up to the end of its attributes, whose values may hold anything but their own quotation marks. */
const PICTURE = /<img(?=[\s/])((?:"[^"]*"|'[^']*'|[^"'>])*?)(\s*\/?>)/gi
const OWN_TEXT = /\salt\s*=\s*(?:"[^"]|'[^']|[^"'\s>])/i
const EMPTY_TEXT = /\salt\s*=\s*(?:""|'')/gi
const SOURCE = /\ssrc\s*=\s*(?:"([^"]*)"|'([^']*)')/i

/** What screen readers say of a picture without a text of its own is its caption. Ornaments have none. */
export function describePictures(html: string, gallery: readonly EPaperArticleImage[]): string {
  const captions = new Map(gallery.map(image => [image.url, image.caption]))
  return html.replace(PICTURE, (markup, attributes: string, end: string) => {
    if (OWN_TEXT.test(attributes)) return markup
    const [, address = '', other = ''] = attributes.match(SOURCE) ?? []
    const caption = captions.get(StringUtils.decodeHTML(address || other)) ?? ''
    return `<img${attributes.replace(EMPTY_TEXT, '')} alt="${attributeText(caption)}"${end}`
  })
}
