/** The styles of the news' texts, one table for all of them and one for each way to set them. */
import { getFontsConfig } from '../../../../lib/config/FontsManager'
import { getActivePSetup, getUserSettings } from '../../../../lib/core/Services'
import { colors } from '../../../../lib/utils/colors'
import { Css } from '../../../shared/css/Css'
import { columnCounts, WHOLE_PARTS } from '../../../shared/webview/articleScripts'
import { DARK_FRAMES, familyOf } from '../../../shared/webview/documentParts'
import { articleGround } from '../articleGround'

/** The element with the text: it is measured, and has the reader's size of letters. */
export const CONTENT_ELEMENT_ID = 'content'
const CONTENT = `#${CONTENT_ELEMENT_ID}`

export const TEXT_STYLES = 'img { max-width: 100%; height: auto; }'

/** In pixels, on both sides of a text together. */
const MARGINS = 50

export const columnStyles = [
  columnCounts(MARGINS),
  WHOLE_PARTS,
  // Large letters have fewer columns.
  '.column { columns: 14em var(--columns, 1); column-gap: 50px; margin: 50px 25px 0; text-align: justify; }',
  // A player counts as a line: the next one needn't stand beside it.
  '.column { orphans: 1; widows: 1; } .column p { orphans: 2; widows: 2; }',
  '.inRows { column-height: var(--row-height); column-wrap: wrap; row-gap: 50px; }',
  '.wide, .thin { clear: both; }',
  'img { max-width: 180px; height: auto; }',
  '#wrapper { margin: 0px 15px; }',
].join(' ')

/** In the colours of the theme in use, and the reader's size of letters. */
export function commonStyles(): string {
  const { color = colors.grey1000, backgroundColor } = Css.getStyleObjByCssClasses(['article-body'])
  const background = backgroundColor ?? articleGround()
  return [
    'table { font-size: 100%; }',
    'iframe, video { max-width: 100%; }',
    'figure { margin-inline: 0; } figcaption { font-size: 0.85em; }',
    '.author { font-weight: bold; border-bottom: 1px solid #7F7F7F; padding-left: 80px; padding-bottom: 10px; margin-bottom: 10px; color: #262626; }',
    '.author, .ar_number { text-align: right; font-weight: normal; margin: 0; color: #262626; padding-top: 5px }',
    '.real_text { margin-right: 10px; text-align: justify; }',
    '.native_ad { margin-bottom: 10px; }',
    `${CONTENT} { font-size: ${getUserSettings().getFontSize()}%; color: ${String(color)}; padding: 20px; background-color: ${String(background)}; overflow-wrap: break-word; ${paperFont()} }`,
    `${CONTENT} p { margin: 0; }`,
    '.summary { padding-bottom: 10px; }',
    `${CONTENT} div, ${CONTENT} table, ${CONTENT} p { color: ${String(color)}; }`,
    // The browser's own colour for links is made for white paper.
    ...(Css.isDarkTheme() ? [`${CONTENT} a { color: inherit; }`, DARK_FRAMES] : []),
    'a.moreLink { margin: 0px 25px; }',
    // The views around the document show through.
    'body { margin: 0 !important; background-color: transparent !important }',
    'p:not(:empty) { margin: 0 0 7px; padding-bottom: 10px; }',
    ...(getActivePSetup().enableArticleTextSelection ? [] : [`${CONTENT} { -webkit-user-select: none; }`]),
  ].join(' ')
}

/** The markup of a feed seldom names one. */
function paperFont(): string {
  const { fontRegular } = getFontsConfig()
  return fontRegular ? `font-family: ${familyOf(fontRegular)}, Georgia, serif;` : ''
}
