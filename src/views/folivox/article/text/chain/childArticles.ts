/**
 * Articles that belong to another one on the same page: tables and drawings, which are cut from the printed page, and short
 * texts. They are shown among the article's pictures.
 */
import { FolivoxAJAX } from '../../../../../lib/core/FolivoxAJAX'
import { getActivePSetup } from '../../../../../lib/core/Services'
import { FolivoxUtils } from '../../../../../lib/store/FolivoxUtils'
import type { EPaperArticle } from '../../../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../../../lib/store/model/Page'
import { scriptLiteral } from '../../../../../lib/utils/scriptLiteral'
import { attributeText, callAttribute } from '../markup/attributes'
import { REGEX_TAGS } from '../markup/patterns'
import { type PictureSource, replaceImageUrlWithAction } from '../markup/pictureActions'
import { fixHtml } from '../markup/repair'

export type ChildArts = { htmlChildArtGraphic: string; htmlChildArtEditorial: string }

const CENTERED = 'style="text-align: center;"'

export function getChildArts(article: EPaperArticle | undefined, source: PictureSource): ChildArts {
  const { page, articles } = source.edition.getChildArts(article)
  const write = (areTexts: boolean, markup: (page: Page, child: EPaperArticle) => string) =>
    page
      ? articles
          .filter(child => child.isText() === areTexts)
          .map(child => markup(page, child))
          .join('')
      : ''
  return {
    htmlChildArtGraphic: write(false, (page, child) => getDontSplitChildArt(page, child, source)),
    htmlChildArtEditorial: write(true, (page, child) =>
      getDontSplitChildArtEditorial(replaceImageUrlWithAction(fixHtml(child.getHtml()), page, source)),
    ),
  }
}

function getDontSplitChildArt(
  page: Page,
  child: EPaperArticle,
  { edition, secret, isOnline }: PictureSource,
): string {
  const { boxesString, maxX, maxY, medDpi } = FolivoxUtils.getChildArtPrintImageInfo(child)
  const [issue, xmlId] = [edition.getIssue(), child.getXmlId()]
  const [filename, filetime] = [page.getFilename(), page.getModifyTime()]
  const url = FolivoxAJAX.getChildArtImageUrl(
    getActivePSetup(),
    ...([issue, xmlId, boxesString, medDpi, maxX, maxY] as const),
    ...([filename, filetime, secret] as const),
  )
  const picture = [
    edition.getPaper(),
    issue,
    edition.getEdition(),
    filename,
    `childart_${xmlId}.jpg`,
    filetime,
  ]
  const names = picture.map(scriptLiteral).join(', ')
  const keeping = isOnline
    ? `data-save="${attributeText(`saveImage(this, ${names})`)}"`
    : `data-retrieve="${attributeText(`retrieveImage(this, ${names})`)}"`
  return (
    `<div class="dontsplit" ${CENTERED}><p onclick="${callAttribute('openGallery', url)}">` +
    `<img src="${attributeText(url)}" width="${maxX}" height="${maxY}" isChildArt ${keeping}/></p></div>`
  )
}

/** Its titles are smaller than the article's own, and it has no advertisements. */
export function getDontSplitChildArtEditorial(html: string): string {
  if (!html) return ''
  const { P_MAINTITLE, P_ABODY, P_SUBTITLE, ADS_TOP, ADS_MIDDLE, ADS_BOTTOM } = REGEX_TAGS
  const markup = html
    .replace(P_MAINTITLE, '<p class="maintitleChild">')
    .replace(P_ABODY, '<p class="abody abodyChild">')
    .replace(P_SUBTITLE, '<p class="subtitleChild">')
    .replace(ADS_TOP, '')
    .replace(ADS_MIDDLE, '')
    .replace(ADS_BOTTOM, '')
  return `<div class="dontsplit" ${CENTERED}><div style="position:relative;">${markup}</div></div>`
}
