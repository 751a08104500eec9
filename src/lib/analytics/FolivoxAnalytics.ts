/** What the reader does with the printed edition, for the paper's trackers. */
import type { Edition } from '../store/model/Edition'
import type { EPaperArticle } from '../store/model/EPaperArticle'
import type { Page } from '../store/model/Page'

/** Milliseconds for which an article stays on the screen before it counts as read. */
export const ARTICLE_READ_ANALYTICS_COOL_DOWN = 3000

export const FolivoxArticleModes = { TEXT: 'text', GRAPHIC: 'graphic' } as const
export type FolivoxArticleMode = (typeof FolivoxArticleModes)[keyof typeof FolivoxArticleModes]

/** Where an article was shared to; an app that has no name here stands under its own. */
export const FolivoxShareType = {
  ALL: 'all',
  FACEBOOK: 'facebook',
  TWITTER: 'twitter',
  REDDIT: 'reddit',
  EMAIL: 'email',
  GMAIL: 'gmail',
  PRINT: 'print',
  PASTEBOARD: 'pasteboard',
  FILE: 'file',
  PDF: 'pdf',
  OTHER: 'other',
} as const

export function sendFolivoxEditionLoad(_edition: Edition, _firstPage: Page): void {}
/** What was read lately counts again. */
export function sendFolivoxClearRecently(): void {}
export function sendFolivoxRotateEvent(_orientation: string, _edition?: Edition): void {}

export function sendFolivoxScroll(_edition: Edition, _page: Page, _isZoomed: boolean): void {}
export function sendFolivoxZoom(_edition: Edition, _page: Page, _scale: number): void {}
export function sendFolivoxPinchToZoomEvent(_edition: Edition, _page: Page, _scale: number): void {}
export function sendFolivoxDoubleTapToZoomEvent(_edition: Edition, _page: Page): void {}
export function sendFolivoxScrollZoomedEvent(_edition: Edition, _page: Page, _visibleAreas: unknown): void {}
export function sendFolivoxGoToLastPageEvent(_edition: Edition, _page: Page): void {}

export function sendFolivoxArticle(
  _edition: Edition,
  _page: Page,
  _article: EPaperArticle,
  _mode: FolivoxArticleMode,
): void {}
type ArticleEvent = [edition: Edition, page: Page, article: EPaperArticle]

export function sendFolivoxShareEvent(..._event: [...ArticleEvent, sharedApp: string]): void {}
export function sendFolivoxTranslate(_language: string, ..._event: ArticleEvent): void {}
/** A link in an article's text. */
export function sendFolivoxArticleClickThrough(..._event: [...ArticleEvent, url: string]): void {}
export function sendFolivoxPrintEvent(..._event: ArticleEvent): void {}
/** The action is the name of the speech engine's event. */
export function sendFolivoxTTSEvent(
  _action: 'TTS_ENGINE_STARTED' | 'TTS_ENGINE_STOPPED',
  ..._event: ArticleEvent
): void {}
/** Sizes in per cent. */
export function sendFolivoxFontSizeChangeEvent(
  _action: string,
  _size: number,
  ..._event: ArticleEvent
): void {}
export function sendFolivoxGraphSizeChangeEvent(
  _action: string,
  _size: number | undefined,
  ..._event: ArticleEvent
): void {}
export function sendFolivoxToggleFullscreenEvent(_active: boolean, ..._event: ArticleEvent): void {}

/** The mode is the new one. */
export function sendFolivoxToogleArticleModeEvent(_mode: FolivoxArticleMode, ..._event: ArticleEvent): void {}

/** A link on a page. */
export function sendFolivoxExtraUrl(_url: string, _edition?: Edition, _page?: Page): void {}
/** A film that plays outside the app, by its final address. */
export function sendFolivoxExtraVideo(_url: string, _edition?: Edition, _page?: Page): void {}
export function sendFolivoxExtraYoutube(_url: string, _edition?: Edition, _page?: Page): void {}

export function sendFolivoxIndex(_edition: Edition): void {}
export function sendFolivoxSectionIndex(_edition: Edition, _firstPage: Page): void {}
export function sendFolivoxDownloadPDFEvent(_edition: Edition, _page: Page): void {}
export function sendFolivoxThumbnails(_edition: Edition): void {}

/** The layout that the reader sees is a step of his session. */
export function trackFolivoxRoute(_route: string, _edition?: Edition): void {}

/** A tab of the options page, and its title there. */
export function sendFolivoxOptionspage(_tab: string, _title: string): void {}
