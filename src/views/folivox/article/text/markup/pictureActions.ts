/**
 * Pictures of an issue come from the paper's server through the app: the document has them kept on the device, gets them
 * back without a network, and opens them in the gallery.
 */
import type { Element, ParentNode } from 'domhandler'
import { codeOnServer } from '../../../../../lib/config/paperCodes'
import { isHTTPS } from '../../../../../lib/core/AppValues'
import { FolivoxAJAX } from '../../../../../lib/core/FolivoxAJAX'
import { getActivePSetup } from '../../../../../lib/core/Services'
import type { Edition } from '../../../../../lib/store/model/Edition'
import type { EPaperArticle } from '../../../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../../../lib/store/model/Page'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import { scriptLiteral } from '../../../../../lib/utils/scriptLiteral'
import { keptPictureSource } from '../articleFiles'
import { callText } from './attributes'
import { ancestors, append, elementsNamed, hasClass, newElement, replace } from './nodes'
import { containerOf, isInline } from './story'

/** Pictures with these numbers are large ones; their medium copies are numbered from 0. */
const HR_IMAGE_MIN_ID = 50_000
const HR_IMAGE_MAX_ID = 51_000

/** From where an issue's pictures come. */
export type PictureSource = {
  edition: Edition
  /** Of an issue whose files have encrypted names. */
  secret?: string
  isOnline: boolean
}

/** A picture of an issue on a paper's server: the host, the paper, the issue, the page's file, the picture's. */
const ADDRESS =
  /^https?:\/\/([a-z\d.:-]+)\/\/?folivoxvol\d?\/[^/]+\/([^/]+)\/([^/]+)\/([^/]+\.pdf\.0)\/img\/([^/]+)$/i

/** Each part of a story has its pictures on its own page. */
export function addImageActionUrlOnArticlesChain(
  chains: readonly EPaperArticle[],
  clickedArticle: EPaperArticle,
  parts: readonly ParentNode[],
  source: PictureSource,
): void {
  parts.forEach((part, place) => {
    const page = source.edition.getPageByArticle(chains[place] ?? clickedArticle)
    if (page) replaceImageUrlWithAction(part, page, source)
  })
}

/** The pictures' own addresses name the page that they are from. */
export function replaceImageUrlWithAction(part: ParentNode, page: Page, source: PictureSource): void {
  for (const picture of elementsNamed(part, 'img')) {
    const [, host = '', ...names] = picture.attribs.src?.match(ADDRESS) ?? []
    if (!StringUtils.isVelmoraDomain(host) || hasClass(containerOf(picture), 'imgContainer')) continue
    addAction(picture, names as [string, string, string, string], page, source)
  }
}

function addAction(
  picture: Element,
  [paper, imageIssue, filename, image]: [string, string, string, string],
  page: Page,
  { edition: issueEdition, secret, isOnline }: PictureSource,
): void {
  const [issue, edition] = [issueEdition.getIssue(), issueEdition.getEdition()]
  const filetime = page.getModifyTime()
  const { onload, src = '', ...attributes } = picture.attribs
  const addressOf = (name: string) =>
    isHTTPS()
      ? FolivoxAJAX.getInArticleImageUrl(
          getActivePSetup(),
          ...([paper, issue, edition, name, imageIssue] as const),
          ...([filename, filetime, secret] as const),
        )
      : src
  const shown = isHTTPS() ? mediumName(image) : image
  const [address, gallery] = [addressOf(shown), addressOf(image)]

  picture.attribs = { src: address, ...attributes }
  if (onload !== undefined) {
    const names = [paperOnDevice(paper), issue, edition, filename, shown, filetime]
      .map(scriptLiteral)
      .join(', ')
    if (isOnline) {
      picture.attribs.srcset = keptPictureSource(issueEdition, filename, shown)
      picture.attribs.crossorigin = 'anonymous'
      picture.attribs['data-save'] = `saveImage(this, ${names})`
    } else picture.attribs['data-retrieve'] = `retrieveImage(this, ${names})`
    picture.attribs.onerror = 'handleImageError(this)'
  }
  if (shown !== image) picture.attribs.hrsrc = gallery
  const onclick =
    attributes.qrcode === undefined
      ? callText('openGallery', gallery)
      : callText('showImageOptions', attributes.title ?? '', address)
  // The browser would choose one of other sizes, which nobody keeps on the device.
  for (const sizes of ancestors(picture).filter(({ name }) => name === 'picture')) replace(sizes, picture)
  const shownPicture = containerOf(picture)
  const isLink = shownPicture.name === 'a' && 'href' in shownPicture.attribs
  // No paragraph stands in another one.
  const isInParagraph = isInline(picture) || ancestors(shownPicture).some(({ name }) => name === 'p')
  const container = newElement(isInParagraph ? 'span' : 'p', {
    class: 'imgContainer',
    ...(!isLink && { onclick }),
  })
  replace(shownPicture, container)
  append(container, [shownPicture])
}

/** Its folder can have another name than the paper has on its server. */
function paperOnDevice(paper: string): string {
  const { paper: main, xpaper } = getActivePSetup()
  return [xpaper, main].find(own => own && codeOnServer(own) === paper) ?? paper
}

function mediumName(image: string): string {
  const id = Number(image.match(/[a-z]+_(\d+)\.[a-z\d]/i)?.[1])
  return id >= HR_IMAGE_MIN_ID && id < HR_IMAGE_MAX_ID
    ? image.replace(/_\d+\./, `_${id - HR_IMAGE_MIN_ID}.`)
    : image
}
