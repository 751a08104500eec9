/** Which extras lie on an article, and the marker in its title that opens it. */
import { ARTICLE_TITLE_BOX_MODE } from '../../../../lib/config/paperSetupConstants'
import { getAppServer } from '../../../../lib/core/AppValues'
import { getActivePSetup } from '../../../../lib/core/Services'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import { ExtraLink, PageExtraType } from '../../../../lib/store/model/ExtraLink'
import type { Page } from '../../../../lib/store/model/Page'
import { JSUtils, type Rect } from '../../../../lib/utils/JSUtils'
import { Css } from '../../../shared/css/Css'
import type { Size } from '../../pages-layout-manager/pageTypes'
import { getExtraImageUrl } from './extraKinds'

/** The side of an icon, and of the marker that opens an article. */
export const ENRICHMENT_DEFAULT_SIZE = 50

/** So much of an extra has to lie on an article that it belongs to it. */
const LEAST_SHARE = 0.25

/** Icons and markers are squares whose place counts from the page's lower edge. */
export function isSquare(extra: ExtraLink): boolean {
  return extra.getType() === PageExtraType.OPEN_ARTICLE || getExtraImageUrl(extra) !== undefined
}

export function extraIntersectsRect(extra: ExtraLink, rect: Rect): boolean {
  return liesOn(placeOf(extra), rect)
}

function placeOf(extra: ExtraLink): Rect {
  const { left: start, top } = extra.getCoordinates()
  return isSquare(extra)
    ? {
        start,
        top: extra.getPdfSize().height - top,
        width: ENRICHMENT_DEFAULT_SIZE,
        height: ENRICHMENT_DEFAULT_SIZE,
      }
    : { start, top, ...extra.getSize() }
}

function liesOn(place: Rect, rect: Rect): boolean {
  return JSUtils.intersectArea(place, rect) >= place.width * place.height * LEAST_SHARE
}

/** `pageSize`: of the page on which the extras are drawn, when it is not that on which the boxes are measured. */
export function getExtrasForArticle(page: Page, article: EPaperArticle, pageSize?: Size): ExtraLink[] {
  const marker = getTitleBoxExtrasForArticle(page, article)
  const info = article.getBoxesInfo()
  const places = article
    .getBoxes()
    .filter(box => !JSUtils.isNull(box))
    .map(box =>
      pageSize && !JSUtils.isEmpty(pageSize) && info
        ? FolivoxUtils.getHrStyle(box, info, pageSize, true)
        : { start: box.getLeft(), top: box.getTop(), width: box.getWidth(), height: box.getHeight() },
    )
  return [...page.getExtralinks(), ...(marker ? [marker] : [])].filter(extra => {
    const own = placeOf(extra)
    return places.some(place => liesOn(own, place))
  })
}

export function isExtraForArticle(
  page: Page,
  article: EPaperArticle,
  extra: ExtraLink,
  type?: string,
): boolean {
  if (article.getPageId() !== page.getPageId()) return false
  return getExtrasForArticle(page, article).some(
    own => JSUtils.equals(own, extra) && (!type || own.getType() === type),
  )
}

/** The marker that opens the article, where the paper wants one. */
export function getTitleBoxExtrasForArticle(page: Page, article?: EPaperArticle): ExtraLink | undefined {
  const { showOpenArticleExtraOnTitleBox: mode } = getActivePSetup()
  const titleBox = article?.getTitleBox()
  const isWanted =
    mode === ARTICLE_TITLE_BOX_MODE.ALL ||
    (mode === ARTICLE_TITLE_BOX_MODE.EDITORIAL_ONLY && article?.isText())
  if (!article || !titleBox || !isWanted) return undefined

  const size = { width: titleBox.getWidth(), height: titleBox.getHeight() }
  const info = article.getBoxesInfo()
  const pageSize = { width: info?.getPageWidthMedium() ?? 0, height: info?.getPageHeightMedium() ?? 0 }
  const { offsetX, offsetY } = page.getTotalOffset()
  const shift = shiftInTitleBox(size)
  const place = {
    left: titleBox.getLeft() + offsetX + shift.x,
    top: pageSize.height - titleBox.getTop() - offsetY - shift.y,
  }
  const address = `${getAppServer()}?openArticle&artid=${article.getXmlId()}`
  return new ExtraLink(PageExtraType.OPEN_ARTICLE, address, undefined, place, size, pageSize)
}

export function getTitleBoxExtras(page: Page): ExtraLink[] {
  return page.getArticles().flatMap(article => getTitleBoxExtrasForArticle(page, article) ?? [])
}

/** The paper's class table says where in the title the marker stands. */
function shiftInTitleBox({ width, height }: Size): { x: number; y: number } {
  const style = Css.getStyleObjByCssClasses(['folivox-page-extra-titlebox'])
  const { justifyContent, alignItems } = style
  const [padding, horizontal, vertical] = [style.padding, style.paddingHorizontal, style.paddingVertical].map(
    length => Number(length) || 0,
  ) as [number, number, number]
  const shift = (align: unknown, length: number, own: number) => {
    const room = Math.max(0, length - ENRICHMENT_DEFAULT_SIZE - 2 * padding - 2 * own)
    return padding + own + (align === 'center' ? room / 2 : align === 'flex-end' ? room : 0)
  }
  return { x: shift(justifyContent, width, horizontal), y: shift(alignItems, height, vertical) }
}
