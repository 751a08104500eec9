/** Makes the web document of an item out of its markup. */
import { memoize } from 'es-toolkit'
import { getFontsConfig } from '../../../../lib/config/FontsManager'
import { getActivePSetup, getRssIndex } from '../../../../lib/core/Services'
import type { Article } from '../../../../lib/news/content/Article'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { WebUtils } from '../../../../lib/utils/WebUtils'
import { elementsNamed } from '../../../folivox/article/text/markup/nodes'
import { leaveSentence, setApart } from '../../../folivox/article/text/markup/story'
import { Css } from '../../../shared/css/Css'
import * as scripts from '../../../shared/webview/articleScripts'
import { generateAssetsFontCss, removeWebAdsFromString } from '../../../shared/webview/documentParts'
import { jQueryBase64, letteringBase64, mayUseLibraries } from '../../../shared/webview/libraries'
import { articleGround } from '../articleGround'
import { CONTENT_ELEMENT_ID, columnStyles, commonStyles, TEXT_STYLES } from './documentStyles'

const VIEWPORT = "<meta name='viewport' content='initial-scale=1.0,maximum-scale=1.0'/>"
/** Of what papers embed without a height of its own. */
const EMBED_HEIGHT = '500'
/** As XML writes an empty one. Browsers take it for the beginning, and show nothing of what follows a frame or a script. */
const CLOSED_ELEMENT =
  /<(?!(?:area|base|br|col|embed|hr|img|input|link|meta|param|source|track|wbr)\b)[a-z][^<>]*\/>/i

/** All others are taken for small ones, which belong to the words beside them. */
const SIZED_PICTURE = /<img\b[^>]*\swidth=/i

export function newsDocument({ title, summary, html }: Article, hasColumnizer = false): string {
  const body = emptyAdPlaces(placePictures(asHtml(fillPlaceholders(leadingSummary(summary) + html))))
  const text = hasColumnizer ? inColumns(body) : `<div id='${CONTENT_ELEMENT_ID}'>${body}</div>`
  const libraries = mayUseLibraries(body) ? librariesFor(hasColumnizer) : ''
  return [
    `<!doctype html><html dir='auto'><head>${headOf(title, hasColumnizer)}${libraries}</head>`,
    `<body${WebUtils.getThemeClassesAttribute()}>${text}${script(endOfText(hasColumnizer))}</body></html>`,
  ].join('')
}

/** Gives a document that is open the colours of another theme. */
export const changeLook = (): string =>
  scripts.changeLook(commonStyles(), Css.getThemeClasses(), articleGround())

function headOf(title: string, hasColumnizer: boolean): string {
  const { fontRegular, fontBold, mappedDynamicFonts } = getFontsConfig()
  const styles = [
    generateAssetsFontCss(fontRegular, fontBold, mappedDynamicFonts),
    hasColumnizer ? columnStyles : TEXT_STYLES,
  ]
  const getLoadedAds = scripts.retrieveAdPlaceholders(getActivePSetup().enableInStoryAdMarker)
  return [
    `<title>${title.replaceAll('&', '&amp;').replaceAll('<', '&lt;')}</title>`,
    VIEWPORT,
    `<style>${styles.join('')}</style><style id='look'>${commonStyles()}</style>`,
    script(
      `var getLoadedAds = ${getLoadedAds}; var showNativeAd = ${scripts.showNativeAd}; ` +
        `var hideNativeAd = ${scripts.hideNativeAd};`,
    ),
    script(scripts.asyncPostMessageFunctions()),
  ].join('')
}

/** As files of their own, also as data addresses, they would come later than all the rest. */
function librariesFor(hasColumnizer: boolean): string {
  const libraries = hasColumnizer ? [jQueryBase64, letteringBase64] : [jQueryBase64]
  return libraries.map(library => script(decoded(library))).join('')
}

const decoded = memoize(atob)

/** Tells the text, for those who want it read to them, and from then on where the reader is in it. */
const endOfText = (hasColumnizer: boolean) =>
  [
    `ReactNativeWebView.postMessage(JSON.stringify((${scripts.retrieveInnerText})()));`,
    scripts.makeLegible(articleGround()),
    hasColumnizer ? scripts.setRows : '',
    scripts.watchPlace,
    scripts.awaitPictures,
  ].join(' ')

const script = (text: string) => `<script type='text/javascript'>${text}</script>`

const inColumns = (body: string) =>
  `<div id='wrapper'><div id='${CONTENT_ELEMENT_ID}' style='padding:10px; max-width:100%;'><div class='column'>${body}</div></div></div>`

function leadingSummary(summary: string): string {
  return getRssIndex().summaryInArticleBody && summary ? `<div class='summary'>${summary}</div>` : ''
}

function fillPlaceholders(body: string): string {
  return body.replaceAll('##width##px', '100%').replaceAll('##height##', EMBED_HEIGHT)
}

function asHtml(body: string): string {
  return CLOSED_ELEMENT.test(body) ? StringUtils.serializeHtml(body) : body
}

/** Large ones tear no sentence, as in printed articles. */
function placePictures(body: string): string {
  if (!SIZED_PICTURE.test(body)) return body
  const text = StringUtils.parseFromString(body)
  // From the last one on: several can leave the same sentence, and keep their order.
  const pictures = elementsNamed(text, 'img').reverse().filter(leaveSentence)
  pictures.forEach(setApart)
  return pictures.length > 0 ? StringUtils.nodeToMarkup(text) : body
}

/** Most texts have none, and needn't be read for them. */
function emptyAdPlaces(body: string): string {
  return body.includes('native_ad') ? removeWebAdsFromString(body) : body
}
