/** Makes an article's document out of its stored text, or out of a translation, and finds what is shown beside it. */
import type { Document } from 'domhandler'
import { getFontsConfig } from '../../../../lib/config/FontsManager'
import { isHTTPS } from '../../../../lib/core/AppValues'
import {
  getActivePSetup,
  getFolivoxConfig,
  getLocaleConfig,
  getUserSettings,
} from '../../../../lib/core/Services'
import type { Edition } from '../../../../lib/store/model/Edition'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { directionOf } from '../../../shared/webview/page/legible.js'
import { ArticleHtml } from '../text/ArticleHtml'
import type { ArticleCss, ArticleDocumentOptions } from '../text/document/ArticleDocumentOptions'
import type { EPaperArticleImage } from '../text/pictures/EPaperArticleImage'

export type ArticleSource = {
  article: EPaperArticle
  edition: Edition
  newspaper: NewspaperIssue
  css: ArticleCss
  /** The main picture may stand above the text. */
  header?: boolean
  accessibilityEnabled?: boolean
  carModeEnabled?: boolean
  searchText?: string
  enableDesktopLayout?: boolean
  /** Of the area for the text. */
  defaultWidth: number
  defaultHeight?: number
}

/** What the reader and his device have to do with it. */
export type ReadingConditions = { isOnline: boolean; enableColumnizer?: boolean }

export type BuiltArticle = {
  document: string
  /** The text alone. */
  plainText: string
  /** The text as it came. */
  source: string
  /** The document of the extras; empty when there are none. */
  extras: string
  gallery: EPaperArticleImage[]
  /** Shown above the text, and not in it. */
  headerImage?: EPaperArticleImage
}

/** An app that came encrypted shows no others. */
const OPEN_PICTURES = /(<img[^>]*\ssrc=["']?)http:/gi

const SCRIPTS = /<script.*?<\/script>/gs

/** Translated texts begin with a picture that says so. */
const PICTURES_OF_TRANSLATIONS = 1

export function buildArticle(
  view: ArticleSource,
  conditions: ReadingConditions,
  translation?: string,
): BuiltArticle {
  const { article, edition, css, defaultWidth } = view
  const imageLimit = translation ? PICTURES_OF_TRANSLATIONS : 0
  const language = translation
    ? getFolivoxConfig().currentTranslationLanguage
    : getLocaleConfig().getCurrentLocale()
  const options = { ...documentOptions(view, conditions), imageLimit, language, title: article.getTitle() }
  const { firstArticle = article, currentArticleIndex } = getActivePSetup().showArtComplete
    ? edition.getFirstArticleInChain(article)
    : { currentArticleIndex: 0 }
  const source = translation ?? firstArticle.getHtml()

  const story = ArticleHtml.readStory(source)
  const plainText = StringUtils.wordsOf(story)
  const picturesOfFirstPart = ArticleHtml.picturesOfFirstPart(story)
  customize(story, view, options)

  const gallery = ArticleHtml.getAllImages(story, defaultWidth, picturesOfFirstPart)
  const hasHeader = view.header && !view.accessibilityEnabled && !view.carModeEnabled
  ArticleHtml.addCaptionToImages(story, gallery, hasHeader ? 1 : 0)
  ArticleHtml.describePictures(story, gallery)
  const headerImage = hasHeader ? ArticleHtml.getBiggestImage(gallery) : undefined

  const { html: extras, artAddIndex } = ArticleHtml.manipulateLastColumnContent(
    story,
    css,
    options,
    firstArticle,
    currentArticleIndex,
    headerImage,
  )
  if (headerImage) ArticleHtml.removeTagBySrc(story, headerImage.url)
  return {
    document: ArticleHtml.manipulateArticleContent(story, css, options, currentArticleIndex, artAddIndex),
    plainText,
    source,
    extras,
    gallery,
    headerImage,
  }
}

/** In one column, and in the same colours whatever the theme. */
export function buildPrintedArticle(
  view: ArticleSource & { headerHtml?: string; disclaimerHtml?: string; copyrightHtml?: string },
  conditions: ReadingConditions,
  source: string,
): string {
  const { headerHtml = '', disclaimerHtml = '', copyrightHtml = '' } = view
  const text = StringUtils.serializeHtml(isHTTPS() ? source.replace(OPEN_PICTURES, '$1https:') : source)
  const framed = copyrightHtml ? headerHtml + text + disclaimerHtml + copyrightHtml : text
  const story = ArticleHtml.readStory(framed)
  const options = {
    ...documentOptions(view, conditions),
    direction: directionOf(StringUtils.wordsOf(story)),
    enableColumnizer: undefined,
    columnView: 0,
    ignoreTheme: true,
  }
  return ArticleHtml.manipulateArticleContent(story, view.css, options).replace(SCRIPTS, '')
}

function documentOptions(view: ArticleSource, conditions: ReadingConditions) {
  const { fontRegular, fontBold, mappedDynamicFonts } = getFontsConfig()
  const setup = getActivePSetup()
  return {
    ...conditions,
    searchText: view.searchText,
    fontRegular,
    fontBold,
    dynamicFonts: mappedDynamicFonts,
    fontSize: getUserSettings().getFontSize(),
    columnView: getFolivoxConfig().columnView,
    keepArticlePositionOnRotation: setup.keepArticlePositionOnRotation,
    mergeArticles: setup.mergeArticles,
    calculateMidAds: setup.calculateMidAds,
    enableArticleImageReposition: setup.enableArticleImageReposition,
    allBlack: PlatformUtils.isEInk(),
    containerHeight: view.defaultHeight ?? 0,
    enableDesktopLayout: view.enableDesktopLayout,
  } satisfies ArticleDocumentOptions
}

function customize(
  story: Document,
  { edition, article, newspaper }: ArticleSource,
  options: ReturnType<typeof documentOptions> & { imageLimit: number },
): void {
  ArticleHtml.extractLinks(story)
  ArticleHtml.applyMergeArtToHTML(story, article, { ...options, edition, secret: newspaper.getSecret() })
  // On a desk they stand beside the text: the document places them itself.
  if (options.enableDesktopLayout) return
  ArticleHtml.addInStoryAdsToHtml(story, ArticleHtml.hasPictures(story, options.imageLimit))
}
