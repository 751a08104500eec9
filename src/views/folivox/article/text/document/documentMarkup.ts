/** What the documents of an article have in common. */
import { colord } from 'colord'
import { type Document, Element } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import { WebUtils } from '../../../../../lib/utils/WebUtils'
import { Css } from '../../../../shared/css/Css'
import { generateAssetsFontCss } from '../../../../shared/webview/documentParts'
import { mayUseLibraries } from '../../../../shared/webview/libraries'
import { attributeText, shownText } from '../markup/attributes'
import { ancestors, elementsNamed, elementsOfClass, hasClass, isBlank } from '../markup/nodes'
import type { ArticleCss, ArticleDocumentOptions } from './ArticleDocumentOptions'

const FONT_SIZE = 100
const VIEWPORT = '<meta name="viewport" content="initial-scale=1.0">'

/** Longer paragraphs in bold are leads. */
const LONGEST_SUBHEADING = 100

const LINE_FEEDS = /[\n\t]/g

type Parts = {
  /** More styles, behind the paper's. */
  styles?: string
  /** For scripts in the text, if there are any. */
  libraries?: string
  text: Document
  /** For the element "content". */
  attributes?: string
  scripts: readonly string[]
}

/**
 * In one line: scripts in its text have to be valid without line feeds. It needs a type, or browsers give tables letters and
 * colours of their own.
 */
export function documentMarkup(
  { defaultCss, customCss }: ArticleCss,
  options: ArticleDocumentOptions,
  { styles = '', libraries = '', text, attributes = '', scripts }: Parts,
): string {
  const fonts = generateAssetsFontCss(options.fontRegular, options.fontBold, options.dynamicFonts)
  // Those of the theme name no files: an open document can take others over.
  const rules = `<style>${fonts}</style><style id="look">${defaultCss}</style><style>${customCss} ${styles}</style>`
  const language = attributeText(options.language ?? '')
  const theme = options.ignoreTheme ? '' : WebUtils.getThemeClassesAttribute()
  const content = `<div id="content" style="font-size:${options.fontSize || FONT_SIZE}%" dir="${options.direction ?? 'auto'}" role="main"${attributes}>`
  finish(text)
  const markup = StringUtils.nodeToMarkup(text)
  return [
    `<!doctype html><html lang="${language}"><head><title>${shownText(options.title ?? '')}</title>${VIEWPORT}${rules}${mayUseLibraries(markup) ? libraries : ''}</head>`,
    `<body${theme} data-ground="${colord(Css.getDefaultBackgroundColor()).toRgbString()}">${content}<div id="slideArt">${markup}</div></div>${scripts.join('')}</body></html>`,
  ]
    .join('')
    .replace(LINE_FEEDS, ' ')
}

/** What the theme decides of a document. Papers can have several that differ in their names alone. */
const LOOK = /(?<=<style id="look">).*?(?=<\/style>)|(?<=<body)[^>]*/g

/**
 * What it is told later on: the size of letters and view, columns, the network. Addresses of advertisements name the time.
 * Pictures have moved by then.
 */
const CHANGES =
  /font-size:[\d.]+%|--view-height: [\d.]+px|moveImages:'\D+[\d.]+| column(?=")| data-(page|save|retrieve)="[^"]*"/g

export const lookOf = (document: string): string => document.match(LOOK)?.join() ?? ''
/** The same for all documents of which an open one can take the other's place. */
export const lastingPartOf = (document: string): string => document.replace(LOOK, '').replace(CHANGES, '')

function finish(text: Document): void {
  // Papers' styles know headlines as paragraphs.
  const markAs = (level: number, headings: Element[]) => {
    for (const { attribs } of headings) Object.assign(attribs, { role: 'heading', 'aria-level': `${level}` })
  }
  markAs(1, elementsOfClass(text, 'maintitle'))
  markAs(2, [
    ...elementsOfClass(text, 'maintitleChild'),
    ...elementsOfClass(text, 'abody').filter(isSubheading),
  ])
  for (const { attribs } of DomUtils.findAll(isBareText, text.children)) attribs.class = 'abody'
  for (const element of DomUtils.findAll(({ attribs }) => 'myonclick' in attribs, text.children)) {
    const { myonclick = '', ...attributes } = element.attribs
    element.attribs = { ...attributes, onclick: myonclick }
  }
}

/** In lists and quotations. Papers' styles know texts as paragraphs, too. */
const isBareText = (element: Element): boolean =>
  /^(li|dt|dd|blockquote)$/.test(element.name) &&
  element.attribs.class === undefined &&
  elementsNamed(element, 'p').length === 0 &&
  !ancestors(element).some(around => hasClass(around, 'abody'))

/** A line of its own that is bold as a whole. */
function isSubheading(paragraph: Element): boolean {
  const [only, ...others] = paragraph.children.filter(node => !isBlank(node))
  const isBold = only instanceof Element && ['b', 'strong'].includes(only.name)
  return isBold && others.length === 0 && DomUtils.textContent(only).length <= LONGEST_SUBHEADING
}

export const script = (text: string): string => `<script>${text}</script>`

/** A whole file, given as a text or in Base64. */
export const scriptFile = (text: string): string =>
  `<script src="data:text/javascript,${encodeURIComponent(text)}"></script>`
export const libraryFile = (base64: string): string =>
  `<script src="data:text/javascript;base64,${base64}"></script>`

/** Page functions under their names, which markup and the app call. */
export function define(functions: Record<string, string>, then = ''): string {
  const definitions = Object.entries(functions).map(([name, text]) => `var ${name} = ${text};`)
  return script([...definitions, then].join(' '))
}
