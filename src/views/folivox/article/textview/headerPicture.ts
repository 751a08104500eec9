/**
 * Documents have their pictures kept on the device. The one above the text is in no document any more, so it is kept and
 * restored here, in the same place.
 */
import { DomUtils } from 'htmlparser2'
import { localImages } from '../../../../host/images/LocalImages'
import { parseJson } from '../../../../lib/utils/json'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { keptPictureAddress, storeArticleImage } from '../text/articleFiles'
import type { EPaperArticleImage } from '../text/pictures/EPaperArticleImage'

type Place = { paper: string; issue: string; filename: string; image: string }

export async function keepHeaderPicture(picture: EPaperArticleImage): Promise<void> {
  const place = placeOf(picture)
  if (!place) return
  try {
    const [, base64 = ''] = (await localImages.dataAddress(picture.getUrl() ?? '')).split(',')
    await storeArticleImage(base64, place.paper, place.issue, place.filename, place.image)
  } catch {
    // Its server lets nobody read it, or the network has gone.
  }
}

/** As a data address. */
export async function keptHeaderPicture(picture: EPaperArticleImage): Promise<string | undefined> {
  const place = placeOf(picture)
  return place && keptPictureAddress(place)
}

/** As the document would name it when it asks for the picture to be kept, or back. */
function placeOf(picture: EPaperArticleImage): Place | undefined {
  const { children } = StringUtils.parseFromString(picture.getTag() ?? '')
  const element = DomUtils.findOne(({ attribs }) => attribs.src === picture.getUrl(), children)
  const request = element?.attribs['data-save'] ?? element?.attribs['data-retrieve']
  const names = parseJson(request?.replace(/^\w+\(this,(.*)\)$/, '[$1]'))
  if (!Array.isArray(names) || !names.every(name => typeof name === 'string')) return undefined
  const [paper = '', issue = '', , filename = '', image = ''] = names
  return { paper, issue, filename, image }
}
