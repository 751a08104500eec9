/**
 * What the reader does with the printed edition, for the paper's trackers and the report of his session. Each operation is a
 * row: what is told, and under which names.
 */
import { codeOnServer } from '../config/paperCodes'
import { getActivePSetup } from '../core/Services'
import type { Edition } from '../store/model/Edition'
import type { EPaperArticle } from '../store/model/EPaperArticle'
import type { Page } from '../store/model/Page'
import { StringUtils } from '../utils/StringUtils'
import { clearRecently, resetAdobeAnalyticsFirstScrolledSent, trackADBMobileAction } from './Analytics'
import {
  analyticsEventTypes,
  analyticsScreenTypes,
  type FolivoxArticleMode,
  FolivoxArticleModes,
  firebaseAnalyticsScreenNames,
} from './analyticsNames'
import {
  act,
  articleParams,
  commonParams,
  getFolivoxAnalyticsDefaultParams,
  type Place,
  show,
  titleOf,
  unfailing,
} from './epaper/reports'
import { trackSessionRoute } from './epaper/sessionEvents'
import { asSegment, getScreenString } from './screenPaths'

// What is seen and opened

export const sendFolivoxScroll = show('scrolled', (edition: Edition, page: Page, isZoomed: boolean) => ({
  place: [edition, page],
  params: { isZoomed },
  remp: page.getPageId(),
}))

/**
 * The scale stands in the parameters and not in the path. Zooming a page to 1.5 and then to 2 thus
 * gives the same path, and `trackScreen` goes by the path when it drops repeats.
 */
export const sendFolivoxZoom = show('zoom', (edition: Edition, page: Page, scale: number) => ({
  place: [edition, page],
  params: { zoom: scale },
  remp: page.getPageId(),
}))

/**
 * The article's id and title go into the path, its type and the mode into the parameters. Adobe
 * derives its medium from the mode: "text" gives "digital" and "graphic" gives "print". For an
 * article with a blank type Firebase gets no event.
 */
export const sendFolivoxArticle = show(
  'read',
  (edition: Edition, page: Page, article: EPaperArticle, mode: FolivoxArticleMode) => ({
    place: [edition, page],
    path: pathOf(article),
    params: { ...identify(article), type: article.getType(), mode },
    remp: article.getXmlId(),
  }),
)

/** A link in an article's text. */
export const sendFolivoxArticleClickThrough = show(
  'article_clickthrough',
  (edition: Edition, page: Page, article: EPaperArticle, url: string) => ({
    place: [edition, page],
    path: { ...pathOf(article), url: asSegment(url) },
    params: { ...identify(article), url },
    remp: article.getXmlId(),
  }),
)

/** A whole page can be shared, too. */
export const sendFolivoxShareEvent = show(
  'share',
  (edition: Edition, page: Page, article: EPaperArticle | undefined, sharedApp: string) => {
    // Without an article the id is -1, in the path, the parameters and `remp` alike, so a shared
    // page can be told from a shared article.
    const id = article?.getXmlId() ?? -1
    return {
      place: [edition, page],
      path: { article: id, sharedApp },
      params: {
        article_id: id,
        type: article?.getType() ?? '',
        title: titleOf(article),
        platform: sharedApp,
      },
      remp: id,
    }
  },
)

/** A link on a page. */
export const sendFolivoxExtraUrl = show(
  'page_clickthrough',
  (url: string, edition?: Edition, page?: Page) => ({
    place: [edition, page],
    path: { url: asSegment(url) },
    params: { url },
  }),
)

/**
 * For an address in which no id is found the row has an undefined `video_id`, and Firebase gets no
 * event for it.
 */
export const sendFolivoxExtraYoutube = show('video', (url: string, edition?: Edition, page?: Page) =>
  film('youtube', youtubeId(url), url, edition, page),
)

/** A film that plays outside the app, by its final address. */
export const sendFolivoxExtraVideo = show('video', (url: string, edition?: Edition, page?: Page) =>
  film('video', StringUtils.getLastPathSegment(url), url, edition, page),
)

/** A picture of a gallery that lies on a page, and one of those of an article. */
export const sendFolivoxGallery = show(
  'gallery',
  (title: string, image: string, index: number, edition?: Edition, page?: Page) => ({
    place: [edition, page],
    path: { title, id: image, index },
    params: { type: 'image', gallery_id: title, id: image, index },
  }),
)

/**
 * The pictures of one article differ by the index alone, so it has to be in the path, or the
 * second picture would look like a repeat of the first.
 */
export const sendFolivoxArticleGallery = show(
  'article_gallery',
  (index: number, edition: Edition | undefined, page: Page | undefined, article: EPaperArticle) => ({
    place: [edition, page],
    path: { ...pathOf(article), index },
    params: { type: 'image', ...identify(article), index },
  }),
)

/**
 * The path depends on nothing but the edition, so opening the index again is a repeat until
 * `sendFolivoxClearRecently` is called.
 */
export const sendFolivoxIndex = show('index', (edition: Edition) => ({ place: [edition] }))

/**
 * The section's name is taken from its first page, which is also the page of the report.
 */
export const sendFolivoxSectionIndex = show('section_index', (edition: Edition, firstPage: Page) => ({
  place: [edition, firstPage],
  path: { section: firstPage.getSection() },
}))

export const sendFolivoxThumbnails = show('thumbnails', (edition: Edition) => ({ place: [edition] }))

/** A tab of the options page, and its title there. */
export const sendFolivoxOptionspage = show('optionspage', (tab: string, title: string) => ({
  path: { page: tab },
  params: { tab, section: title },
}))

// What the reader does

/** A step of a login, such as "logged". */
export const sendFolivoxLoginEvent = act((action: string) => ({
  event: { category: analyticsEventTypes.LOGIN, action, ...commonParams(undefined) },
  firebaseEvent: { name: 'epaper_login', about: { action } },
}))

/**
 * Taken as rest parameters and handed on to `articleParams` in the same order. The article may be
 * left out when the action concerns the page.
 */
type ArticlePlace = [edition: Edition, page: Page, article?: EPaperArticle]

/** The action is the name of the speech engine's event. */
export const sendFolivoxTTSEvent = act(
  (action: 'TTS_ENGINE_STARTED' | 'TTS_ENGINE_STOPPED', ...place: ArticlePlace) => {
    // The same object serves the trackers and the session, so both get the same values.
    const event = { category: analyticsEventTypes.TTS, action, ...articleParams(...place) }
    return {
      event,
      firebaseEvent: { name: 'epaper_tts', about: { action } },
      session: { name: action, params: event },
    }
  },
)

export const sendFolivoxTranslate = act((language: string, ...place: [Edition, Page, EPaperArticle]) => {
  const [edition, page, article] = place
  // The language is part of the action, so "de" gives `translate_de`, and the session counts each
  // language by itself.
  const event = {
    category: analyticsEventTypes.TRANSLATE,
    action: `translate_${language}`,
    label: article.getTitle(),
    ...commonParams(edition, page),
  }
  // Firebase gets the same action for every language and the language as a value of its own.
  const about = { action: 'translate' }
  return {
    event,
    firebaseEvent: { name: 'epaper_translate', values: { language }, about },
    session: { name: event.action, params: event },
  }
})

export const sendFolivoxToogleArticleModeEvent = act((mode: FolivoxArticleMode, ...place: ArticlePlace) => {
  // Whatever isn't the text mode counts as a change to print.
  const isText = mode === FolivoxArticleModes.TEXT
  const { TOGGLE_TO_DIGITAL, TOGGLE_TO_PRINT } = analyticsEventTypes
  const category = isText ? TOGGLE_TO_DIGITAL : TOGGLE_TO_PRINT
  // The category tells the direction and the action repeats the mode. Firebase and the session get
  // this whole object, under a name that also depends on the mode.
  const event = { category, action: mode, ...articleParams(...place) }
  const name = isText ? 'epaper_article_toggle_text' : 'epaper_article_toggle_graphic'
  return { event, firebaseEvent: { name, about: event }, session: { name, params: event } }
})

export const sendFolivoxGoToLastPageEvent = act((edition: Edition, page: Page) => {
  // The category doubles as the action for Firebase, whereas the event for the other trackers has
  // the page as its action.
  const [category, params] = [analyticsEventTypes.SKIP_TO_END, commonParams(edition, page)]
  return {
    event: { category, action: page.getPage(), ...params },
    firebaseEvent: { name: 'epaper_go_to_last_page', about: { action: category, ...params } },
    session: { name: 'go_to_last_page', params },
  }
})

export const sendFolivoxDoubleTapToZoomEvent = act((edition: Edition, page: Page) =>
  zoomGesture(analyticsEventTypes.DOUBLE_TAP_TO_ZOOM, commonParams(edition, page)),
)

/**
 * The scale is added to the common parameters before `zoomGesture` spreads them, so it reaches the
 * event, Firebase and the session.
 */
export const sendFolivoxPinchToZoomEvent = act((edition: Edition, page: Page, scale: number) =>
  zoomGesture(analyticsEventTypes.PINCH_TO_ZOOM, { ...commonParams(edition, page), scale }),
)

export const sendFolivoxScrollZoomedEvent = act((edition: Edition, page: Page, areas: unknown) => {
  const params = { ...commonParams(edition, page), areas }
  // Built here because the screen for Firebase below needs a path of its own; the zoom event does
  // without one.
  const path = getScreenString({
    type: analyticsScreenTypes.ZOOM,
    ...getFolivoxAnalyticsDefaultParams(edition, page),
  })
  // The row of a zoom gesture, with a Firebase screen added: name, path and parameters, in the
  // order that `trackCustomFirebaseScreen` takes them.
  return {
    ...zoomGesture(analyticsEventTypes.SCROLL_ZOOMED, params),
    firebaseScreen: [
      firebaseAnalyticsScreenNames.ZOOM,
      path,
      { action: analyticsEventTypes.SCROLL_ZOOMED, ...params },
    ],
  }
})

/** The database of an issue has come; `speed` in kilobits per second when it could be measured. */
export const sendFolivoxDownloadIpaddb = act(
  (paper: string, issue: string, edition: string, speed?: number) => ({
    firebaseEvent: { name: 'download_epaper_db', about: { issue, edition } },
    session: { name: 'download_db', params: { paper: codeOnServer(paper), issue, edition, speed } },
  }),
)

// What only the session's report tells

/** Sizes in per cent. */
export const sendFolivoxFontSizeChangeEvent = act((action: string, size: number, ...place: ArticlePlace) =>
  only(action, { category: analyticsEventTypes.FONT_SIZE, label: size, ...articleParams(...place) }),
)

/**
 * The label is undefined when no size is given; the action is counted all the same.
 */
export const sendFolivoxGraphSizeChangeEvent = act(
  (action: string, size: number | undefined, ...place: ArticlePlace) =>
    only(action, { category: analyticsEventTypes.GRAPH_SIZE, label: size, ...articleParams(...place) }),
)

/**
 * Entering and leaving have different names, so the session counts them apart, while the category
 * is the same for both.
 */
export const sendFolivoxToggleFullscreenEvent = act((active: boolean, ...place: ArticlePlace) =>
  only(active ? 'epaper_article_fullscreen' : 'epaper_article_half_screen', {
    category: analyticsEventTypes.TOGGLE_FULLSCREEN,
    ...articleParams(...place),
  }),
)

export const sendFolivoxPrintEvent = act((...place: ArticlePlace) =>
  only('print', { category: analyticsEventTypes.PRINT, ...articleParams(...place) }),
)

/**
 * A PDF belongs to a page, so unlike printing it takes no article.
 */
export const sendFolivoxDownloadPDFEvent = act((edition: Edition, page: Page) =>
  only('download_pdf', { category: analyticsEventTypes.DOWNLOAD_PDF, ...commonParams(edition, page) }),
)

/**
 * The orientation is put in small letters for the name: "LANDSCAPE" is counted as
 * `rotate_landscape`. The edition may be missing, as the device can be turned outside an issue.
 */
export const sendFolivoxRotateEvent = act((orientation: string, edition?: Edition) =>
  only(`rotate_${orientation.toLowerCase()}`, {
    category: analyticsEventTypes.ROTATE,
    ...commonParams(edition),
  }),
)

/** The layout that the reader sees is a step of his session. */
export const trackFolivoxRoute = unfailing((route: string, edition?: Edition) =>
  trackSessionRoute(route, getFolivoxAnalyticsDefaultParams(edition)),
)

// Around an edition

export const sendFolivoxEditionLoad = unfailing((edition: Edition, firstPage: Page) => {
  // Asked at each load, because the active paper may have changed. Without Adobe or its settings
  // nothing below has a purpose, and the name of the action would be missing.
  const { adobeAnalyticsEnabled, adobeAnalyticsConfig } = getActivePSetup()
  if (!adobeAnalyticsEnabled || !adobeAnalyticsConfig) return
  // A paper can have Adobe count just the first scroll of an edition, so a newly loaded one has to
  // begin afresh.
  resetAdobeAnalyticsFirstScrolledSent()
  const params = getFolivoxAnalyticsDefaultParams(edition, firstPage)
  // Actions for Adobe don't pass the check for repeats, so an edition that is loaded twice is told
  // twice.
  trackADBMobileAction(adobeAnalyticsConfig.editionLoadActionName, params)
})

/** What was read lately counts again. */
export const sendFolivoxClearRecently = unfailing(() => clearRecently())

// Parts of the rows

const only = (name: string, params: object) => ({ session: { name, params: { ...params } } })

/**
 * The keys as the services know them, for the parameters of a row.
 */
function identify(article: EPaperArticle) {
  return { article_id: article.getXmlId(), title: titleOf(article) }
}

/**
 * The same values as in `identify`, but under the key for the path, where they are joined as in
 * "7:Bread & butter 1|2".
 */
function pathOf(article: EPaperArticle) {
  return { article: article.getXmlId(), title: titleOf(article) }
}

/**
 * The id goes into the path as well as the parameters, so two films on one page have different
 * paths.
 */
function film(type: string, id: string | undefined, url: string, ...place: Place) {
  return { place, path: { id }, params: { type, url, video_id: id } }
}

/**
 * One row for all gestures. With the category `double_tap_to_zoom` Firebase gets
 * `epaper_double_tap_to_zoom`, and the session counts it under the bare category.
 */
function zoomGesture(category: string, params: object) {
  // Here the category is the action, while the event below has the common action for zooming. The
  // parameters are spread last in both, so a key `action` among them would win.
  const about = { action: category, ...params }
  return {
    event: { category, action: analyticsScreenTypes.ZOOM, ...params },
    firebaseEvent: { name: `epaper_${category}`, about },
    session: { name: category, params: about },
  }
}

/** Other services' films have none. */
function youtubeId(url: string): string | undefined {
  // Finds the id wherever it stands in the query: `watch?t=3&v=abc` gives "abc", which the pattern
  // below would miss because `v` isn't first.
  const { v } = StringUtils.segmentUrl(url).getParams
  // For addresses with the id in the path: `/v/abc&t=3` gives "abc", since the match ends at the
  // first "&". With `||` a blank `v` leads here, too, and no match gives undefined.
  return v || url.match(/(?:youtube\.com|youtu\.be)\/(?:watch\?v=|v\/)+([^&]+)/)?.[1]
}
