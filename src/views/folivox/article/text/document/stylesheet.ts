/** The app's own styles of article texts. A paper's styles come after them. */
import { getActivePSetup } from '../../../../../lib/core/Services'
import { PlatformUtils } from '../../../../../lib/utils/PlatformUtils'
import { Css } from '../../../../shared/css/Css'
import { SEARCH_COLOR } from '../../../../shared/css/layout'
import { DARK_FRAMES } from '../../../../shared/webview/documentParts'

/**
 * Body text on a light background; a dark theme takes the foreground colour of `Css` instead.
 */
const TEXT_COLOR = '#333333'

/** With `ignoreTheme`, as in a light theme. */
export function DEFAULT_CSS(
  fontFamilyRegular: string,
  fontFamilyBold: string,
  enableArticleTextSelection = false,
  ignoreTheme = false,
): string {
  // Decides the text colour, the background of the translated picture block and whether
  // `darkTexts` is added. `ignoreTheme` wins over a dark theme, so all three then stay as on white
  // paper. The theme is read at each call: a string made before a change of theme keeps the old
  // colours.
  const isDark = Css.isDarkTheme() && !ignoreTheme
  const textColor = isDark ? Css.getDefaultForegroundColor() : TEXT_COLOR
  // This asks for `ignoreTheme`, not `isDark`: in a light theme that is not ignored, the colour
  // still comes from `Css`.
  const searchColor = ignoreTheme ? SEARCH_COLOR : Css.getDefaultSearchColor()
  // The first rule of the sheet gives every element its font with `!important`, so a class can
  // only win with `!important` too, by being more specific than `*`. The family goes in as it is
  // and must be valid in a CSS font list. The closing semicolon lets other declarations follow
  // directly.
  const serif = (family: string) =>
    `font-family: ${family}, Georgia, "Times New Roman", Times, serif !important;`
  // Names the same family first as the rule for `*`, so it differs only in the serif fonts that
  // step in when that family is missing. An element inside a title is matched by `*` itself and
  // does not inherit them, which is why `p.maintitleChild span` is given them directly.
  const regular = serif(fontFamilyRegular)
  const bold = serif(fontFamilyBold)
  // Order matters where selectors weigh the same. `:where` adds no weight, so the rule that takes
  // the margin from links within paragraphs weighs as much as the one before it that sets 5px, and
  // wins only by coming later. Pictures have 5px at either side, so their greatest width is 10px
  // less than the line: 350px in 360px. The dark colours must follow the light ones, as
  // `.maintitle` has equal weight in both. A search hit keeps its colour there, because `#slideArt
  // a.searchTerm` outweighs the plain `a`.
  return `
* { font-family: ${fontFamilyRegular} !important; }
pre, pre * { font-family: monospace !important; }
/* On paper nothing scrolls. */
pre { white-space: pre-wrap; }
body { margin: 0; }
#content { padding: 8px; }
a { word-wrap: break-word; }
img { max-width: 100%; height: auto; }
iframe, video { max-width: 100%; }
#categoryType { font-size: 20px; margin-top: 15px; }
.abody, .paragraph, .advp, .native_ad_container { padding: 0 5px; }
.abody {
  font-size: 1.1em; margin-top: 10px; color: ${textColor}; font-weight: normal; line-height: normal;
  overflow: hidden; text-overflow: ellipsis;
}
li.abody { overflow: visible; }
#slideArt :is(h1, h2, h3, h4, h5, h6) { margin-left: 5px; margin-right: 5px; }
.titles { font-size: 20px; padding: 5px; color: #0069B1; font-weight: bold; z-index: 10; }
.pagetitles.titles {
  font-size: 1.1em; line-height: normal; color: #0069B1; z-index: 10; font-weight: normal; font-style: normal;
}
* { -webkit-tap-highlight-color: rgba(0, 0, 0, 0); }
#slideArt { color: ${textColor}; line-height: normal; word-wrap: break-word; ${PlatformUtils.isTablet() ? 'padding: 0 8px;' : ''} }
#slideArt .subtitle { margin-left: 5px; margin-right: 5px; margin-top: 10px; }
#slideArt .uptitle, #slideArt .byline, #slideArt img:where(:not(.imgInline)), #slideArt a { margin: 0 5px; }
#slideArt img:where(:not(.imgInline)) { max-width: calc(100% - 10px); }
#slideArt a:where(:is(p, li, dl, table, pre, h1, h2, h3, h4, h5, h6) *, :has(img)) { margin: 0; }
#slideArt a.searchTerm { color: ${searchColor}; margin: 0; }
#slideArt p.imgContainer { display: inline; }
#slideArt .column p.imgContainer { display: block; margin-left: 5px; margin-right: 5px; }
#slideArt .column p.imgContainer img { display: block; max-width: 100%; margin-left: auto; margin-right: auto; }
#slideArt a.pageJumpRef { margin: 0; }
#textContent {
  background: #FFFFFF; font-family: ${fontFamilyRegular}, Arial, Helvetica, sans-serif, Georgia !important;
  font-size: 14px; font-weight: normal; padding: 5px; overflow: hidden;
}
.maintitle {
  font-size: 2em; margin-left: 5px; margin-right: 5px; padding-top: 5px; padding-bottom: 5px; color: #2A719C;
  font-weight: normal; line-height: 1.2; ${regular}
}
.uptitle, .subtitle { font-size: 1.2em; font-weight: normal; ${regular} line-height: 1.2; }
.firstindexsection {
  font-size: 1.1em; line-height: normal; color: #CC0000; z-index: 10; font-weight: normal; ${regular}
}
.firstindexarticle {
  font-size: 1.1em; line-height: normal; color: #0069B1; z-index: 10; font-weight: normal; ${regular}
}
.pageref {
  font-size: 1.1em; line-height: normal; color: ${textColor}; text-decoration: none; z-index: 10; font-weight: bold;
  ${bold}
}
.pagerefart {
  font-size: 16px; line-height: 25px; color: ${textColor}; text-decoration: none; z-index: 10; font-weight: bold;
  ${bold}
}
.pagerefart:hover { text-decoration: underline; }
.swipe { width: 200%; visibility: hidden; overflow: hidden; position: relative; z-index: 100; }
.swipe-wrap { width: 50%; overflow: hidden; position: relative; z-index: 1; }
.swipe-wrap > div { width: 50%; float: left; position: relative; z-index: 1; }
#poweredby a, #copyright a { color: #000000; text-decoration: none; }
#poweredby { width: 50%; float: left; }
#copyright { width: 50%; float: left; text-align: right; }
div#titlesCont i { font-weight: normal; }
div#scrollMergeADD { text-align: center; }
.pjFromPageMergeArt3 { color: blue; }
div.pageJumpMergeArt3 { text-align: right; border-bottom: none; }
.column div.pageJumpMergeArt3 { display: inline; text-align: center; }
div.pageJumpContainer { display: inline-block; }
div.pageJumpSlug { text-align: center; }
.pageJumpMergeArt3 span.pjFromPage { font-weight: bold; }
a.pageJumpRef { font-weight: bold; color: blue; text-decoration: none; }
.pageJumpWords { color: black; }
.column .imgArt { position: relative; text-align: center; margin-top: 15px; margin-bottom: 10px; }
.img-parent { text-align: center; }
.div-column { padding-right: 5px; margin-right: 15px; }
.hr { border-top: 1px solid; padding-bottom: 3px; margin-top: 10px; margin-bottom: 10px; }
.caption { font-style: italic; }
p.maintitleChild span { color: #093d72; ${regular} font-weight: bold !important; line-height: 1.1em; padding: 0 10px; }
.subtitleChild {
  font-size: 1em !important; line-height: normal !important; color: #666; margin-top: 5px; ${regular}
}
.article_body:after { content: ""; display: block; clear: both; }
#image_div_translation {
  padding: 5px 0 !important; ${isDark ? `background-color: ${Css.getDefaultBackgroundColor()} !important;` : ''}
}
${getActivePSetup().enableArticleBylineHRs ? BYLINE_LINES : ''}
${isDark ? darkTexts() : ''}
${NO_ARTICLE_TEXT_SELECTION_CSS(enableArticleTextSelection)}`
}

/**
 * Without a border, the 1px of background is the line itself. The last two digits of each colour
 * are its opacity, hexadecimal 36 or about 21%, so the lines blend with a light or dark page and
 * `darkTexts` needs no rule for them. The 20px are set only on the outer sides, above the top line
 * and below the bottom one.
 */
const BYLINE_LINES = `
hr.hrbyline { height: 1px; border: none; }
hr.hrbylinetop { margin-top: 20px; background: #8b8b8b36; }
hr.hrbylinebottom { margin-bottom: 20px; background: #adacac36; }`

/** The colours above are made for white paper. */
const darkTexts = () =>
  `p.maintitle span, .abody, .paragraph span { color: ${Css.getDefaultForegroundColor()} !important; }
.maintitle, p.maintitleChild span, .subtitleChild, .pageJumpWords, #poweredby a, #copyright a {
  color: ${Css.getDefaultForegroundColor()};
}
a, a.pageJumpRef, .pjFromPageMergeArt3, .titles, .pagetitles.titles, .firstindexarticle { color: #8ab4f8; }
.firstindexsection { color: #f28b82; }
#textContent { background: ${Css.getDefaultBackgroundColor()}; }
${DARK_FRAMES}`

/**
 * Used at the end of `DEFAULT_CSS` and also alone, by the document of the extras. That one passes
 * no argument, so it gets the rule even where the article's text may be selected.
 */
export function NO_ARTICLE_TEXT_SELECTION_CSS(enableArticleTextSelection = false): string {
  // Covers what is inside these two elements as well, unless something there sets its own value;
  // text elsewhere on the page is unaffected.
  return enableArticleTextSelection ? '' : '#slideArt, #manualIndex { -webkit-user-select: none; }'
}
