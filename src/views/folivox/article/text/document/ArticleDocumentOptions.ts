/** What the documents of an article depend on besides its text. */
import type { DynamicFontMapping } from '../../../../../lib/utils/FontUtils'

export type DocumentFont = Pick<DynamicFontMapping, 'fontWeb' | 'src' | 'fontFamily' | 'fontWeight'>

/** Sizes are in pixels of the page. */
export type ArticleDocumentOptions = {
  isOnline?: boolean
  /** For those who can't see the document. */
  title?: string
  /** Of the text, as in "de-AT". */
  language?: string
  /** Of printed texts. On a screen, the document finds it by itself. */
  direction?: string
  /** Marked wherever it stands in the text. */
  searchText?: string
  fontRegular?: DocumentFont
  fontBold?: DocumentFont
  dynamicFonts?: readonly (DocumentFont | undefined)[]
  /** In percent. */
  fontSize?: number
  /** Missing where a text never stands in columns. Else whether it begins so: `switchColumns` changes that. */
  enableColumnizer?: boolean
  /** The reader's choice; 0 is off. */
  columnView?: number
  /** A `MERGE_ARTICLES_TYPES` value. Papers can send others, which leave the text as it is. */
  mergeArticles?: number
  calculateMidAds?: boolean
  enableArticleImageReposition?: boolean
  keepArticlePositionOnRotation?: boolean
  /** Text in pure black, for screens of electronic ink. */
  allBlack?: boolean
  containerHeight?: number
  enableDesktopLayout?: boolean
  /** A text with no more pictures than this counts as one without. */
  imageLimit?: number
  /** For documents that shall look the same in every theme, such as printed ones. */
  ignoreTheme?: boolean
}

/** The app's own styles of article texts, and the paper's, which come after them. */
export type ArticleCss = { defaultCss: string; customCss: string }
