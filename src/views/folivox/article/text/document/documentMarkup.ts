/** What the documents of an article have in common. */
import { WebUtils } from '../../../../../lib/utils/WebUtils'
import { generateAssetsFontCss } from '../../../../shared/webview/documentParts'
import { attributeText, shownText } from '../markup/attributes'
import { REGEX_TAGS } from '../markup/patterns'
import type { ArticleCss, ArticleDocumentOptions } from './ArticleDocumentOptions'

const FONT_SIZE = 100
const VIEWPORT = '<meta name="viewport" content="initial-scale=1.0">'

/** Papers' styles know headlines as paragraphs. */
const HEADLINE = '<p class="maintitle" role="heading" aria-level="1">'

type Parts = {
  /** More styles, behind the paper's. */
  styles?: string
  libraries?: string
  /** The article's markup. */
  text: string
  /** For the element "content". */
  attributes?: string
  scripts: readonly string[]
}

/** In one line: scripts in its text have to be valid without line feeds. */
export function documentMarkup(
  { defaultCss, customCss }: ArticleCss,
  options: ArticleDocumentOptions,
  { styles = '', libraries = '', text, attributes = '', scripts }: Parts,
): string {
  const fonts = generateAssetsFontCss(options.fontRegular, options.fontBold, options.dynamicFonts)
  const rules = [fonts, defaultCss, customCss, styles].join(' ').replace(REGEX_TAGS.NEW_LINE, ' ')
  const language = attributeText(options.language ?? '')
  const theme = options.ignoreTheme ? '' : WebUtils.getThemeClassesAttribute()
  const content = `<div id="content" style="font-size:${options.fontSize || FONT_SIZE}%" dir="auto" role="main"${attributes}>`
  return [
    `<html lang="${language}"><head><title>${shownText(options.title ?? '')}</title>${VIEWPORT}<style>${rules}</style>${libraries}</head>`,
    `<body${theme}>${content}<div id="slideArt">${text.replace(REGEX_TAGS.P_MAINTITLE, HEADLINE)}</div></div>${scripts.join('')}</body>`,
  ]
    .join('')
    .replace(REGEX_TAGS.HTML_ENTITY_GREATER, '>')
    .replace(REGEX_TAGS.HTML_ENTITY_LOWER, '<')
    .replace(REGEX_TAGS.MYONCLICK, 'onclick=')
    .replace(REGEX_TAGS.NEW_LINE, '')
}

export const script = (text: string): string => `<script>${text}</script>`

/** A whole file, given as a text or in Base64. */
export const scriptFile = (text: string): string =>
  `<script src="data:text/javascript,${encodeURIComponent(text)}"></script>`
/** One for later lets the text show first. */
export const libraryFile = (base64: string, isForLater = false): string =>
  `<script${isForLater ? ' defer' : ''} src="data:text/javascript;base64,${base64}"></script>`

/** Page functions under their names, which markup and the app call. */
export function define(functions: Record<string, string>, then = ''): string {
  const definitions = Object.entries(functions).map(([name, text]) => `var ${name} = ${text};`)
  return script([...definitions, then].join(' '))
}
