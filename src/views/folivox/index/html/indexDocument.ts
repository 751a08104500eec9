/**
 * What a paper's own table of contents finds around it: styles, jQuery, an icon font, and the functions with which it
 * speaks to the app. Their names, and those of the elements, are what papers rely on.
 */
import { API } from '../../../../lib/core/API'
import { app } from '../../../../lib/core/AppValues'
import { getActivePSetup } from '../../../../lib/core/Services'
import { WebUtils } from '../../../../lib/utils/WebUtils'
import { Css } from '../../../shared/css/Css'
import { jQueryBase64 } from '../../../shared/webview/libraries'
import { FolivoxArticle } from '../../article/FolivoxArticle'
import { libraryFile, script } from '../../article/text/document/documentMarkup'
import { NO_ARTICLE_TEXT_SELECTION_CSS } from '../../article/text/document/stylesheet'

/** Of the element that holds the content. */
export const CONTENT_ID = 'manualIndex'

const ICON_FONT = '/eebrowser/librarybranches/libraries.check.20120417/css/4.5.0/css/font-awesome.min.css'

export function getIndexDocument(customIndexHtml: string): string {
  const { enableArticleTextSelection } = getActivePSetup()
  return [
    style(NO_ARTICLE_TEXT_SELECTION_CSS(enableArticleTextSelection) + darkRules()),
    style(FolivoxArticle.customCss),
    `<link rel="stylesheet" href="${API.getServer(app.server)}${ICON_FONT}">`,
    libraryFile(jQueryBase64),
    customIndexHtml,
    getCustomIndexIframeDefinition(),
    script(getCustomIndexFunctionDefinition()),
  ].join('')
}

/** Runs as soon as the page has loaded. */
export function getLoadedScript(): string {
  return `
    parent.hybrid_openOptionPage = () => window.open('local://openOptionPage');
    document.getElementById('${CONTENT_ID}')?.style.setProperty('height', 'auto');
    document.head.append(Object.assign(document.createElement('meta'), {
      name: 'viewport',
      content: 'width=device-width, initial-scale=1, maximum-scale=1, user-scalable=0',
    }));
    ${WebUtils.getThemeClassesScript()}`
}

const style = (rules: string) => `<style>${rules}</style>`

function darkRules(): string {
  const theme = Css.getThemeInUse()
  if (!theme || !Css.isDarkTheme()) return ''
  const content = `.${theme} #${CONTENT_ID}`
  const texts = ['.article-title', '.subhead', '.byline', '.index-element', '.page-number-container', 'h2']
  return `
    ${content} :is(${texts.join(', ')}) { color: ${Css.getDefaultForegroundColor()}; }
    ${content} .logo { filter: invert(50%); }`
}

/** Scripts of papers set its address in place of the page's own. */
function getCustomIndexIframeDefinition(): string {
  const look = 'float: left; width: 10px; height: 1px; border: 0; margin: 0; visibility: hidden;'
  return `<iframe id="xCodeIndex1" src="about:blank" style="${look}"></iframe>`
}

/** Whoever calls them encodes what he passes. */
function getCustomIndexFunctionDefinition(): string {
  return `
    function gotoPageAllMode(pageNumber, xmlId) { window.open('local://xc_scrollToPage?pageNumber=' + pageNumber); }
    function art_closeTextArticle() { window.open('local://art_closeTextArticle'); }
    function xc_openBrowser(url) { window.open('local://xc_openBrowser?url=' + url); }`
}
