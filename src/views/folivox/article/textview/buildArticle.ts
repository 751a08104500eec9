/** Makes an article's document out of its stored text, or out of a translation, and finds what is shown beside it. */
import { isHTTPS } from '../../../../lib/core/AppValues'
import {
  getActivePSetup,
  getFolivoxConfig,
  getFontsConfig,
  getLocaleConfig,
  getUserSettings,
} from '../../../../lib/core/Services'
import type { Edition } from '../../../../lib/store/model/Edition'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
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
export type ReadingConditions = { isOnline: boolean; enableColumnizer: boolean }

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

const { REGEX_TAGS } = ArticleHtml

/** An app that came encrypted shows no others. */
const OPEN_PICTURES = /(<img[^>]*\ssrc=["']?)http:/gi

/** Stands between the parts of a story that come as one text. */
const NEXT_PART = '<br/><hr/>'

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

  const text = customize(source, view, options)
  const gallery = ArticleHtml.getAllImages(text, defaultWidth)
  const mainPicture = mainPictureOfFirstPart(source, firstArticle, view, conditions)
  if (mainPicture) {
    for (const image of gallery) image.biggestImage = image.url === mainPicture.url
  }
  const hasHeader = view.header && !view.accessibilityEnabled && !view.carModeEnabled
  const captioned = ArticleHtml.describePictures(
    ArticleHtml.addCaptionToImages(text, gallery, hasHeader ? 1 : 0),
    gallery,
  )
  const headerImage = hasHeader ? (mainPicture ?? ArticleHtml.getBiggestImage(gallery)) : undefined

  const { html: extras, artAddIndex } = ArticleHtml.manipulateLastColumnContent(
    captioned,
    css,
    options,
    firstArticle,
    currentArticleIndex,
    headerImage,
  )
  const shown = headerImage
    ? ArticleHtml.removeTagBySrc(captioned, headerImage.url, options.mergeArticles)
    : captioned
  return {
    document: ArticleHtml.manipulateArticleContent(shown, css, options, currentArticleIndex, artAddIndex),
    plainText: ArticleHtml.getBaseText(source),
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
  const options = {
    ...documentOptions(view, conditions),
    enableColumnizer: false,
    columnView: 0,
    ignoreTheme: true,
  }
  return ArticleHtml.manipulateArticleContent(framed, view.css, options).replace(REGEX_TAGS.SCRIPT, '')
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
    contentWidth: view.defaultWidth,
    containerHeight: view.defaultHeight ?? 0,
    enableDesktopLayout: view.enableDesktopLayout,
  } satisfies ArticleDocumentOptions
}

function customize(
  source: string,
  { edition, article, newspaper }: ArticleSource,
  options: ReturnType<typeof documentOptions> & { imageLimit: number },
): string {
  const { mergeArticles, enableColumnizer, calculateMidAds, isOnline } = options
  const text = StringUtils.serializeHtml(source.replace(REGEX_TAGS.NEW_LINE, ''))
  const merged = ArticleHtml.applyMergeArtToHTML(
    ArticleHtml.extractLinks(text),
    mergeArticles,
    enableColumnizer,
    calculateMidAds,
    isOnline,
    edition,
    article,
    newspaper.getSecret(),
  )
  // On a desk they stand beside the text: the document places them itself.
  if (options.enableDesktopLayout) return merged
  const hasPictures = (merged.match(REGEX_TAGS.IMAGE)?.length ?? 0) > options.imageLimit
  return ArticleHtml.addInStoryAdsToHtml(merged, hasPictures, isOnline)
}

/** Of a story in parts; nothing when the text is a single one, or when its first part has no such picture. */
function mainPictureOfFirstPart(
  source: string,
  firstArticle: EPaperArticle,
  { edition, newspaper, defaultWidth }: ArticleSource,
  { isOnline }: ReadingConditions,
): EPaperArticleImage | undefined {
  const [part = '', ...others] = source.split(NEXT_PART)
  if (others.length === 0) return undefined
  const text = ArticleHtml.addImageActionUrlOnArticlesChain([firstArticle], firstArticle, part, {
    edition,
    secret: newspaper.getSecret(),
    isOnline,
  })
  const picture = ArticleHtml.getBiggestImage(ArticleHtml.getAllImages(text, defaultWidth))
  if (picture) ArticleHtml.addCaptionToImages(text, [picture])
  return picture
}
