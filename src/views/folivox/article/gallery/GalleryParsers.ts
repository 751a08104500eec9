/** The galleries of the printed edition and of its articles, in the one form that is shown. */
import type { GalleryItem } from '../../../../lib/store/model/GalleryItem'
import { isList, isRecord, listOf, recordOf, textOf } from '../../../../lib/utils/json'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import type { EPaperArticleImage } from '../text/pictures/EPaperArticleImage'

/** What the address of a page's gallery answers. Entries without a picture are left out. */
export function folivoxGallery(json: unknown): GalleryItem[] {
  const [feed] = isList(json) ? listOf(json) : [json]
  const { title, media } = recordOf(feed)
  return listOf(media).flatMap((entry, index) => {
    const { image, thumb, hd_summary } = recordOf(entry)
    const url = addressOf(image, 'url')
    if (!url) return []
    const texts = { title: textOf(title), caption: textOf(hd_summary), thumbnail: addressOf(thumb, 'src') }
    return [{ url, ...texts, action: 'image', extension: 'jpg', index }]
  })
}

/** The pictures of an article's text, in high resolution where there is one. */
export function folivoxArticleGallery(images: readonly EPaperArticleImage[] = []): GalleryItem[] {
  return images.flatMap(({ url, hrUrl, width, height, caption }) => {
    const address = hrUrl || url
    if (!address) return []
    const item = { url: address, action: 'image', extension: 'jpg', width, height }
    return [{ ...item, caption: StringUtils.decodeHTML(caption) }]
  })
}

/** Feeds write an address as a text, or as a record that holds it. */
function addressOf(value: unknown, key: string): string {
  const address = textOf(isRecord(value) ? value[key] : value)
  return address.startsWith('https://') ? address : StringUtils.convertFolivoxDomainToHTTPS(address)
}
