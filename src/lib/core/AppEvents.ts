/**
 * Everything that parts of the app tell each other over the event bus, by name, with what each event carries. Events
 * that ask for an answer carry the callbacks to answer with.
 */
import type { LoginStatus } from '../config/LoginStatus'
import type { CloseType } from '../config/OptionspageUtils'
import type { PaperSetupConfig } from '../config/PaperSetupConfig'
import type { DrawerItem } from '../news/index/DrawerItem'
import type { ErrorRecord } from '../newsstand/ErrorRecord'
import type { Message } from '../newsstand/Message'
import type { URI } from '../newsstand/URI'
import type { EPaperArticle } from '../store/model/EPaperArticle'
import type { EPaperImage } from '../store/model/EPaperImage'
import type { Page } from '../store/model/Page'
import type { NewspaperIssue } from '../store/NewspaperIssue'
import type { FolivoxPreferences } from '../user/folivox/preferences'
import type { ConnectionInfo } from '../utils/NetworkUtils'
import type { AlertRequest } from './CustomAlert'
import type { HintConfig } from './HintKeys'
import type { PartName } from './paperParts'
import type { PSetup } from './Services'

/** Nothing is carried. */
type None = undefined
type StateChange = { currentAppState: string; nextAppState: string }
type Progress = { progress: number }
/** The number of an issue's opening. */
type OfOpening = { opening: number }
type RetryText = { retryText: string }
type Visibility = { visible: boolean }
type Callback = () => void
/** The page that asks. Its address is empty when it isn't certain; scripts reach it as long as it is there. */
type WebPage = { sender: string; jsInjection(script?: { js?: string }): void }
/** Without an image when none could be had. */
type ImageCallback = (image?: EPaperImage) => void

export type AppEvents = {
  // App state, device and configuration
  ON_STATE_CHANGE_GOING_FOREGROUND: StateChange
  ON_STATE_CHANGE_GOING_BACKGROUND: StateChange
  ON_STATE_CHANGE_GOING_INACTIVE: StateChange
  ON_ORIENTATION_CHANGE: {
    width: number
    height: number
    isPortrait: boolean
    orientation: string
    /** Only when the change came from the safe area. */
    fullOrientation?: string
  }
  ON_CONNECTIVITY_CHANGE: ConnectionInfo & { online: boolean }
  ON_SAFE_AREA_CHANGE: None
  ON_SAFE_AREA_COLOR_CHANGE: {
    topBackgroundColor: string
    leftBackgroundColor: string
    rightBackgroundColor: string
    bottomBackgroundColor: string
  }
  ON_COLOR_THEME_CHANGE: { colorScheme: 'dark' | 'light' }
  ON_ACCESSIBILITY_MODE_CHANGE: { enable: boolean }
  /** The row's accessibility key. */
  ON_SIMULATE_ACCESSIBILITY_CHANGE: { key: string }
  ON_USER_INTERACT: None
  SYSTEM_FONT_SIZE_CHANGED: None
  /** A paper setup's configuration; without one the main paper setup is meant. */
  CONFIG_UPDATE_CHECK: { config?: PSetup } | None
  CONFIG_FORCE_UPDATE: { message: string }
  /** The printed edition's buttons or icons have come. */
  EPAPER_LAYOUT_CHANGED: None
  /** The app is about to restart and waits until a listener calls back. */
  ON_POSTPONE_ACTION: { resolve: Callback }
  TRIGGER_FOLIVOX_RESTART: { loginFailed: true } | None
  LIVE_CONFIG_SET_VALUE: {
    key: string
    value: unknown
    resolve?: (value: unknown) => void
    reject?: (error: Error) => void
  }
  LIVE_CONFIG_GET_VALUE: {
    key: string
    resolve?: (value: unknown) => void
    reject?: (error: Error) => void
  }
  PAPER_SETUP_API_RETRY: RetryText
  FOLIVOX_DID_FOCUS: None

  // Reports of the e-paper's download engine. Progress runs from 0 to 1.
  FOLIVOX_DB_DOWNLOAD_STARTED: OfOpening
  FOLIVOX_DB_DOWNLOAD_FINISHED: OfOpening
  /** This and the next two come only for the issue that was asked for last. */
  FOLIVOX_DB_DOWNLOAD_PROGRESS: Progress
  FOLIVOX_DB_DOWNLOAD_RETRY: RetryText
  /** Nothing of it has come for some seconds. Comes again after as many more. It is tried for some time yet. */
  FOLIVOX_DB_DOWNLOAD_STALLED: None
  /** `changed`: what the reader sees makes way, for another issue, another version of it, or its beginning. */
  FOLIVOX_NEWSPAPER_LOADING: OfOpening & { changed: boolean }
  FOLIVOX_NEWSPAPER_CHANGED: OfOpening & { newspaper: NewspaperIssue }
  FOLIVOX_NEWSPAPER_LOADED: { status: number }
  FOLIVOX_UPDATE_REQUESTED: None
  FOLIVOX_UPDATE_STARTED: { needUpdate: boolean }
  FOLIVOX_UPDATE_FINISHED: { success: boolean }
  FOLIVOX_INITIAL_DOWNLOAD_STARTED: { startProgress: number }
  FOLIVOX_INITIAL_DOWNLOAD_FINISHED: { status: number }
  FOLIVOX_FULL_DOWNLOAD_FINISHED: None
  FOLIVOX_DOWNLOAD_PROGRESS: Progress
  FOLIVOX_HR_DOWNLOAD_SUCCESS: None
  FOLIVOX_HR_DOWNLOAD_ERROR: None

  // Requests to the download engine
  FOLIVOX_DOWNLOAD_FULL_EDITION: None
  FOLIVOX_REQUEST_DOWNLOAD_IMAGE: {
    pageId: number
    pageFileName: string
    type: string
    /** The reader looks at the page, perhaps beside the current one. */
    isSeen?: boolean
    callback: ImageCallback
  }
  FOLIVOX_REQUEST_DOWNLOAD_HR: {
    issue: string
    edition: string
    pageId: number
    xmlId: number
    boxId: number
    /** The box's picture rather than its text. */
    graph: boolean
    callback: ImageCallback
  }
  FOLIVOX_SAVE_HR: {
    newspaper?: NewspaperIssue
    page?: Page
    boxId: number
    xmlId: number
    graph: boolean
    invalidateCallback?: Callback
    callback: Callback
  }
  FOLIVOX_GENERATE_PNG: {
    issue: string
    edition: string
    pageId: number
    pageFileName: string
    callback: ImageCallback
  }
  FOLIVOX_CLOSE_CURRENT_DB: None
  ON_THUMBNAIL_CLOSE: None
  FOLIVOX_PAUSE_HIGH_RES_QUEUE: None
  FOLIVOX_RESUME_HIGH_RES_QUEUE: None
  FOLIVOX_RESTART_HIGH_RES_QUEUE: None
  FOLIVOX_CLEAR_HIGH_RES_QUEUE: { callback?: Callback } | None

  // Requests to the e-paper screen
  /** Of the active paper, unless one is given. */
  FOLIVOX_DOWNLOAD_EDITION: { issue?: string; edition?: string; orNewest?: boolean; setup?: PaperSetupConfig }
  FOLIVOX_DOWNLOAD_LATEST_EDITION: None
  FOLIVOX_RELOAD_EDITION: None
  /** The query of the link that opens the special section. */
  FOLIVOX_ON_LOAD_SPECIAL: Record<string, string>
  FOLIVOX_ON_LOAD_MAIN_EDITION_FROM_SPECIAL: None
  FOLIVOX_OPEN_OFFLINE_EDITION_MENU: None
  FOLIVOX_ON_CLEAR_STORAGE: { onFinish: Callback; onError: (error: unknown) => void }
  /** Pages by their labels. */
  FOLIVOX_ARTICLE_JUMP: { page?: string; issue?: string; filename?: string; xmlId?: string }
  FOLIVOX_ON_EXTRA_GO_TO_PAGE_PRESS: { page: string }
  FOLIVOX_LOGIN_CHECK_STARTED: { login: LoginStatus }
  FOLIVOX_LOGIN_CHECK_ENDED: { login: LoginStatus }

  // Page view, pager, navigation and footer of the e-paper
  /** `toSelect`: it is marked but not opened. The callback runs when the mark is drawn. */
  FOLIVOX_ARTICLE_HIGHLIGHT: { article: EPaperArticle; toSelect: boolean; callback?: Callback }
  FOLIVOX_REMOVE_HIGHLIGHT: None
  FOLIVOX_SHOW_EXTRA: { page: Page }
  FOLIVOX_HIDE_EXTRA: { page: Page }
  FOLIVOX_MISSING_HR_WARNING_SHOW: None
  FOLIVOX_MISSING_HR_WARNING_HIDE: None
  FOLIVOX_FOOTER_BUTTON_HIDE: None
  FOLIVOX_FOOTER_BUTTON_HIDE_STARTUP: None
  FOLIVOX_FOOTER_TOGGLE_VISIBILITY: None
  FOLIVOX_RESET_NAVIGATION_BUTTONS_POSITION: { enabled: boolean }
  FOLIVOX_SHOW_NAVIGATION_BUTTONS: { pageId: number; visible: boolean }
  FOLIVOX_VIEWPAGER_GESTURE_START: None
  FOLIVOX_OPEN_SPECIAL_SECTION: None

  // Options page and reader settings
  OPEN_OPTIONSPAGE: {
    tab: string
    /** Added to the page's query. */
    getParams?: Record<string, unknown>
    /** Opens without showing. */
    hidden?: boolean
    /** For the generic tab. */
    url?: string
    forceFullscreen?: boolean
    closeType?: CloseType
  }
  /** Only when the reader closes it he gets back to the issue that he had open. */
  CLOSE_OPTIONSPAGE: { byApp: true } | None
  OPEN_OPTIONSPAGE_ACCESSIBILITY: None
  CLOSE_OPTIONSPAGE_ACCESSIBILITY: None
  /** The preferences as they were before. */
  FOLIVOX_CONFIG_CHANGE: { previousConfig: Partial<FolivoxPreferences> }

  // Article view and its header buttons
  ARTICLE_GRAPHIC_ZOOM_CHANGE: { level: unknown } | None
  ARTICLE_TEXT_ZOOM_CHANGE: None
  TOGGLE_FOLIVOX_GRAPH_SIZE: None
  TOGGLE_FULLSCREEN_FONT_SIZE: None
  ARTICLE_GRAPH_ZOOM_UNFIT: None
  FOLIVOX_ON_ARTICLE_GRAPH_LOADED: { loadedIndex: number }
  /** The section, then the article's place and its page. */
  FOLIVOX_ARTICLE_CHANGE: { leftText: string; rightText: string }
  FOLIVOX_INDEX_CHANGE: { leftText: string }
  SHARE_CHANGE_BUTTON_VISIBILITY: Visibility | { disabled: boolean }
  TOGGLE_ARTICLE_EXTRA_CHANGE_BUTTON_VISIBILITY: Visibility
  TOGGLE_GRAPH_CHANGE_BUTTON_VISIBILITY: Visibility
  TOGGLE_GRAPH_UNFIT_CHANGE_BUTTON_VISIBILITY: Visibility
  TOGGLE_GRAPHIC_CHANGE_BUTTON_VISIBILITY: Visibility
  TOGGLE_FONT_CHANGE_BUTTON_VISIBILITY: Visibility
  TRANSLATE_CHANGE_BUTTON_VISIBILITY: Visibility
  TRANSLATE_CHANGE_BUTTON_BADGE: { badgeIcon?: unknown } | None
  TTS_CHANGE_BUTTON_VISIBILITY: Visibility
  TOGGLE_ARTICLE_GRAPHIC: None
  TOGGLE_ARTICLE_TEXT: None
  ENABLE_ARTICLE_EXTRA: None
  DISABLE_ARTICLE_EXTRA: None

  // Speech. The first two names also go to the trackers, so they must never change.
  TTS_ENGINE_STARTED: { speaking: true; utteranceId: string | number }
  /** What the bar under a text that is read covers of the screen's lower edge; 0 when it has gone. */
  TTS_PLAYER_CHANGE: { height: number }
  /** Nothing is carried when the speech could not start. */
  TTS_ENGINE_STOPPED: { utteranceId: string | number } | None
  TTS_ENGINE_PROGRESS: {
    location: number
    end: number
    length: number
    utteranceId: string | number
    progress: number
    percentage: number
    relativeProgress: number
  }
  /** The recognised phrases. */
  ON_VOICE_RECOGNITION: { values: string[] }
  ON_VOICE_RECOGNITION_START: None
  /** The microphone that is shown while the app listens. */
  CHANGE_VOICE_OVERLAY: Visibility

  // Advertisements and the scrolling of article texts
  ARTICLE_SCROLL: { id: string | number; scrollYOffset: number }
  ARTICLE_SCROLL_LAYOUT: { id: string | number; scrollHeight: number }
  LOAD_NATIVE_ADS: { id: string | number; nativeAds: unknown[] }
  CHANGE_ADS_VISIBILITY: { hideAds: boolean }

  // News feed
  /** Nothing for the search. */
  RSS_ACTIVE_SCREEN: { item?: DrawerItem }
  /** Of the paper being read, later than anybody waited for it: it loads anew. */
  PAPER_PART_HAS_COME: PartName
  /** Later than anybody waited for it, or with a new database of the news. */
  RSS_MENU_HAS_COME: None
  /** The drawer item's key. */
  FOOTER_ITEM_CLICK: { screen: string }
  /** The step is the scrolled distance, negative upwards. */
  LIST_VERTICAL_SCROLLING: {
    direction: 'down' | 'up' | 'none'
    start: number
    step: number
    speed: number
    duration: number
  }
  ON_RSS_BASE_SCREEN_BLUR: None
  TOGGLE_FAVORITE: { feedId: string | number }
  CLEAR_FAVORITES: None
  TOGGLE_LAYOUT: object
  /** What lies below the entry was folded away, "1", or shown, "0". */
  TOGGLE_DRAWER_ITEM: { category: string; collapsed: '0' | '1' }
  TRIGGER_RSS_DB_UPDATE: None
  /** While it downloads from 0 to 1, at the end 100. */
  ON_RSS_DB_DOWNLOAD: Progress & { downloading: boolean }
  GALLERY_THUMBNAIL_CLICK: { index: number }
  /** The article that is read has another strip, or none. `onClose`: the reader has closed it. */
  CUSTOM_WEBVIEW_CONTENT: { embed?: string; height?: number; baseUrl?: string; onClose?: () => void }

  // Alerts and short messages
  SHOW_ALERT: AlertRequest
  /** Nobody needs the answer any more. */
  WITHDRAW_ALERT: { subject: string }
  SHOW_TOAST: { text: string }
  /** Waits may overlap: each has an id. With `keepsFocus` keys and spoken words still reach the screen. */
  SHOW_LOADING: { id: string; keepsFocus?: boolean }
  HIDE_LOADING: { id: string }
  /** `progress`: it follows the event that its configuration names. */
  SHOW_HINT: { config: HintConfig; onActionPress?: () => void; progress?: boolean }
  /** `key`: only this one. */
  HIDE_HINT: { key: string } | None
  /** What the app's modal host shall show. */
  SHOW_MODAL: object
  HIDE_MODAL: None

  // Web views
  SWIPER_SCROLL_BEGIN: None
  SWIPER_SCROLL_END: None

  // Listings: the favourite or the search that changed
  TOGGLE_EVENTS_FAVORITE: object
  TOGGLE_EVENTS_SEARCH: object
  TOGGLE_JOB_FAVORITE: object
  TOGGLE_JOB_SEARCH: object
  TOGGLE_REAL_ESTATE_FAVORITE: object
  TOGGLE_REAL_ESTATE_SEARCH: object
  TOGGLE_AUTO_FAVORITE: object
  TOGGLE_AUTO_SEARCH: object

  // The newsstand's package, between its parts and its host
  on_action_click: { action: string }
  on_close: None
  on_error: { error: ErrorRecord }
  on_external_link_click: { url: string }
  /** A script for every web page that the newsstand shows. */
  js_injection: { js?: string }
  iframe_js_injection: None
  webview_on_local: WebPage & { uri: URI }
  webview_on_message: WebPage & { message: Message }
}

export type AppEventName = keyof AppEvents
