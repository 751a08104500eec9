/**
 * Documents have their pictures kept on the device. The one above the text is in no document any more, so it is kept and
 * restored here, in the same place.
 */
import { DomUtils } from 'htmlparser2'
import { localImages } from '../../../../host/images/LocalImages'
import type { Edition } from '../../../../lib/store/model/Edition'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { parseJson } from '../../../../lib/utils/json'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { pictureSize } from '../../../shared/image/ImageComponent'
import { keepPicture, keptPictureAddress, keptPictureSource, type PictureName } from '../text/articleFiles'
import type { EPaperArticleImage } from '../text/pictures/EPaperArticleImage'

export async function keepHeaderPicture(
  newspaper: NewspaperIssue,
  picture: EPaperArticleImage,
): Promise<void> {
  const name = nameOf(picture)
  if (!name || (await isKept(newspaper, name))) return
  try {
    const [, base64 = ''] = (await localImages.dataAddress(picture.url)).split(',')
    await keepPicture(newspaper, name, base64)
  } catch {
    // Its server lets nobody read it, or the network has gone.
  }
}

/** Where its copy lies on the device, if there is one: there it is looked for first, as documents do. */
export function keptHeaderSource(edition: Edition, picture: EPaperArticleImage): string {
  const { filename = '', image = '' } = nameOf(picture) ?? {}
  return keptPictureSource(edition, filename, image)
}

/** Whole: a damaged copy is replaced. */
async function isKept(newspaper: NewspaperIssue, name: PictureName): Promise<boolean> {
  const address = await keptPictureAddress(newspaper, name)
  if (!address) return false
  return pictureSize(address).then(
    () => true,
    () => false,
  )
}

/** As a data address. */
export async function keptHeaderPicture(
  newspaper: NewspaperIssue,
  picture: EPaperArticleImage,
): Promise<string | undefined> {
  const name = nameOf(picture)
  return name && keptPictureAddress(newspaper, name)
}

/** As the document would name it when it asks for the picture to be kept, or back. */
function nameOf(picture: EPaperArticleImage): PictureName | undefined {
  const { children } = StringUtils.parseFromString(picture.tag)
  const element = DomUtils.findOne(({ attribs }) => attribs.src === picture.url, children)
  const request = element?.attribs['data-save'] ?? element?.attribs['data-retrieve']
  const names = parseJson(request?.replace(/^\w+\(this,(.*)\)$/, '[$1]'))
  if (!Array.isArray(names) || !names.every(name => typeof name === 'string')) return undefined
  const [, , , filename, image] = names
  return { filename, image }
}
