/**
 * Pictures of an issue come from the paper's server through the app: the document has them kept on the device, gets them
 * back without a network, and opens them in the gallery.
 */
import { type Element, isTag } from 'domhandler'
import { codeOnServer } from '../../../../../lib/config/paperCodes'
import { isHTTPS } from '../../../../../lib/core/AppValues'
import { FolivoxAJAX } from '../../../../../lib/core/FolivoxAJAX'
import { getActivePSetup } from '../../../../../lib/core/Services'
import type { Edition } from '../../../../../lib/store/model/Edition'
import type { EPaperArticle } from '../../../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../../../lib/store/model/Page'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import { scriptLiteral } from '../../../../../lib/utils/scriptLiteral'
import { callAttribute } from './attributes'
import { REGEX_TAGS } from './patterns'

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

const CONTAINER = '<p class="imgContainer"'

/** Each part of a story has its pictures on its own page. */
export function addImageActionUrlOnArticlesChain(
  chains: readonly EPaperArticle[],
  clickedArticle: EPaperArticle,
  html: string,
  source: PictureSource,
): string {
  const parts = html.split(REGEX_TAGS.HR).map((part, place) => {
    const page = source.edition.getPageByArticle(chains[place] ?? clickedArticle)
    return page ? replaceImageUrlWithAction(part, page, source) : part
  })
  return parts.join('<hr />')
}

/** The pictures' own addresses name the page that they are from. */
export function replaceImageUrlWithAction(
  html: string,
  page: Page,
  { edition: issueEdition, secret, isOnline }: PictureSource,
): string {
  const [issue, edition] = [issueEdition.getIssue(), issueEdition.getEdition()]
  const filetime = page.getModifyTime()
  return html.replace(
    REGEX_TAGS.IMAGE_FOLIVOX,
    (markup, url, host, paper, imageIssue, filename, image, offset) => {
      if (!StringUtils.isVelmoraDomain(host) || isInContainer(html, offset)) return markup
      const addressOf = (name: string) =>
        isHTTPS()
          ? FolivoxAJAX.getInArticleImageUrl(
              getActivePSetup(),
              ...([paper, issue, edition, name, imageIssue] as const),
              ...([filename, filetime, secret] as const),
            )
          : StringUtils.decodeHTML(url)
      const shown = isHTTPS() ? mediumName(image) : image
      const [address, gallery] = [addressOf(shown), addressOf(image)]

      const picture = StringUtils.parseFromString(markup).children.find(isTag) as Element
      const { onload, ...attributes } = picture.attribs
      picture.attribs = { ...attributes, src: address }
      if (onload !== undefined) {
        const names = [paperOnDevice(paper), issue, edition, filename, shown, filetime]
          .map(scriptLiteral)
          .join(', ')
        if (isOnline) picture.attribs['data-save'] = `saveImage(this, ${names})`
        else picture.attribs['data-retrieve'] = `retrieveImage(this, ${names})`
        picture.attribs.onerror = 'handleImageError(this)'
      }
      if (shown !== image) picture.attribs.hrsrc = gallery
      const tap =
        attributes.qrcode === undefined
          ? callAttribute('openGallery', gallery)
          : callAttribute('showImageOptions', attributes.title ?? '', address)
      return `${CONTAINER} onclick="${tap}">${StringUtils.nodeToMarkup(picture)}</p>`
    },
  )
}

/** Its folder can have another name than the paper has on its server. */
function paperOnDevice(paper: string): string {
  const { paper: main, xpaper } = getActivePSetup()
  return [xpaper, main].find(own => own && codeOnServer(own) === paper) ?? paper
}

function isInContainer(html: string, offset: number): boolean {
  return offset > 0 && html.startsWith(CONTAINER, html.lastIndexOf('<', offset - 1))
}

function mediumName(image: string): string {
  const id = Number(image.match(/[a-z]+_(\d+)\.[a-z\d]/i)?.[1])
  return id >= HR_IMAGE_MIN_ID && id < HR_IMAGE_MAX_ID
    ? image.replace(/_\d+\./, `_${id - HR_IMAGE_MIN_ID}.`)
    : image
}
