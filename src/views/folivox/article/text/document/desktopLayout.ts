/** On large screens, pictures and advertisements stand in a column beside the text. */
import { DomUtils } from 'htmlparser2'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import { REGEX_TAGS } from '../markup/patterns'
import { allMatches } from '../markup/repair'
import type { ArticleDocumentOptions } from './ArticleDocumentOptions'
import { addInStoryAdsToHtml } from './inStoryAds'

const STYLES = '<style>#artCols { display: flex; } #artCol1 { flex: 1; } #artCol2 { width: 300px; }</style>'

export function applyDesktopLayout(strHtml: string, options: ArticleDocumentOptions): string {
  const document = StringUtils.parseFromString(strHtml, 'text/html')
  const block = DomUtils.getElementById('ArtADD', document.children)
  const extras = block ? StringUtils.nodeToMarkup(block) : ''
  if (block) DomUtils.removeElement(block)

  const text = StringUtils.nodeToMarkup(document)
  const { ADS_TOP, ADS_MIDDLE, ADS_BOTTOM, IMAGE } = REGEX_TAGS
  const [top = '', middle = '', bottom = ''] = [ADS_TOP, ADS_MIDDLE, ADS_BOTTOM].map(slot =>
    allMatches(text, slot).join(''),
  )
  const hasSide = extras + top + middle + bottom !== ''
  const main = [ADS_TOP, ADS_MIDDLE, ADS_BOTTOM].reduce((rest, slot) => rest.replace(slot, ''), text)
  const html = hasSide
    ? `${STYLES}${top}<div id="artCols"><div id="artCol1">${main}</div><div id="artCol2">${middle}${extras}${bottom}</div></div>`
    : text
  const hasPictures = allMatches(html, IMAGE).length > (options.imageLimit ?? 0)
  return addInStoryAdsToHtml(html, hasPictures, options.isOnline, !hasSide)
}
