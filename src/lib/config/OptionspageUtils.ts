/**
 * The paper's own web pages about issues, account and settings: their addresses, and the words in which they and the app
 * talk to each other.
 */
import { app } from '../core/AppValues'
import { getActivePSetup, getFolivoxConfig, getMainPSetup, type PSetup } from '../core/Services'
import { DeviceUtils } from '../utils/DeviceUtils'
import { NetworkUtils } from '../utils/NetworkUtils'
import { PlatformUtils } from '../utils/PlatformUtils'
import { StringUtils } from '../utils/StringUtils'
import type { QueryParams } from '../utils/strings/addresses'

/** The page's tabs, as its query names them. */
export const tabs = {
  access: 'access',
  accessibility: 'accessibility',
  account: 'account',
  archive: 'archive',
  carousel: 'carousel',
  contact: 'contact',
  eenotify: 'eenotify',
  help: 'help',
  /** The list of issues. */
  home: 'home',
  impressum: 'impressum',
  login: 'login',
  market: 'market',
  puzzle: 'puzzle',
  registration: 'registration',
  rss: 'rss',
  settings: 'connection',
  specialsections: 'specialsection',
  updates: 'updates',
  /** Explains why the reader may not have an issue. */
  validation: 'validation',
  version: 'version',
  /** Any page, by its own address. */
  generic: 'generic',
} as const

/** Readers log in there, or on a page of another site to which they lead. */
export const LOGIN_TABS: readonly string[] = [
  tabs.login,
  tabs.access,
  tabs.account,
  tabs.registration,
  tabs.validation,
]

/** Server pages that are always the same tab, by their file names. */
const PAGES = new Map<string, string>([
  ['initpage.php', tabs.home],
  ['ipad_access.php', tabs.access],
  ['ipad_archive.php', tabs.archive],
  ['ipad_connection.php', tabs.settings],
  ['ipad_contact.php', tabs.contact],
  ['ipad_help.php', tabs.help],
  ['ipad_impressum.php', tabs.impressum],
  ['ipad_login.php', tabs.login],
  ['ipad_market.php', tabs.market],
  ['ipad_notify.php', tabs.eenotify],
  ['ipad_puzzle.php', tabs.puzzle],
  ['ipad_registration.php', tabs.registration],
  ['ipad_ss.php', tabs.specialsections],
  ['ipad_updates.php', tabs.updates],
  ['ipad_version.php', tabs.version],
])

/** What pages ask the app to do: the name in a "local://" address, or the type of a posted message. */
export const locals = {
  // Issues and papers
  INITPAGE_SET_NEWSPAPER_AND_READ: 'xc_initPage_setNewspaperAndRead',
  /** The same for a paper of another server. */
  INITPAGE_SET_EXTERNAL_NEWSPAPER: 'xc_initPage_setExternalNewspaper',
  LOAD_LATEST_PUBLICATION: 'xc_loadLatestPublication',
  GET_SAVED_ISSUES: 'getSavedIssues',
  DELETE_ISSUE: 'deleteIssue',
  GET_USED_SPACE: 'getIssuesUsedSpace',
  GET_PUBLICATIONS_STORED: 'getPublicationStored',
  SET_PUBLICATION: 'setPublication',
  DELETE_PUBLICATION: 'deletePublication',

  // The reader's login
  RETURN_FROM_LOGIN: 'returnFromLogin',
  LOGOUT: 'xc_initPage_logout',
  FACEBOOK_LOGIN: 'facebookLogin',
  STORE_USER_INFO: 'storeUserInfo',
  GET_USER_INFO: 'getUserInfo',

  // Preferences and stored data
  GET_KEY: 'getFromKey',
  SET_KEY: 'setFromKey',
  REMOVE_KEY: 'removeKey',
  SET_PREF_EDI: 'setPrefEdi',
  GET_CONFIG_DUMP: 'getConfigDump',
  RESTORE_DEFAULT_SETTINGS: 'restoreDefaults',
  CLEAR_STORAGE: 'clearStorage',

  // Moving between pages and screens
  OPEN_BROWSER: 'xc_openBrowser',
  OPEN_BROWSER_ALT: 'openInAppBrowser',
  OPEN_TAB_HOME: 'openTabHome',
  OPEN_TAB_LOGIN: 'openTabLogin',
  OPEN_OPTIONSPAGE: 'openOptionPage',
  OPEN_NATIVE_SETTINGS_SCREEN: 'openNativeSettingsScreen',
  OPEN_ACCESSIBILITY_MODE: 'xc_openAccessibilityMode',
  OPEN_ARCHIVE: 'xc_openArchive',
  OPEN_RSS: 'xc_openRSSReader',
  SCROLL_TO_PAGE: 'xc_scrollToPage',
  GO_BACK: 'backButtonClicked',
  CLOSE: 'closeOptionPage',
  CLOSE_WINDOW: 'closeWindow',
  CLOSE_ARTICLE: 'art_closeTextArticle',

  // In place of what a page in the app can't do itself
  ALERT: 'alert',
  CONFIRM: 'confirm',
  DISPLAY_LOADER: 'displayLoader',
  EXEC_JS: 'xc_execJavascriptInMainApplication',
  SHOW_DEBUG_INFO: 'showDebugInfo',
} as const

/** The app's button over a page. */
export const closeTypes = { close: 'close', back: 'back', none: 'none' } as const
export type CloseType = (typeof closeTypes)[keyof typeof closeTypes]

const VERSION = /opt(?:ionspage)?\.[a-zA-Z\d]+\.[a-zA-Z\d.]+/

/** Two addresses that differ only in these show the same page. */
const PASSING_PARAMS = ['r', 'edition']

export class OptionspageUtils {
  static getBaseURL(): string {
    const { pSetup, optionspageConfig } = getActivePSetup()
    if (!pSetup) throw new Error('The address of the options page is not known yet')
    return NetworkUtils.addDefaultProtocol(optionspageConfig.getBaseURL())
  }

  static getTabUrl(tab: string, otherGetParams: QueryParams = {}): string {
    return buildUrl(OptionspageUtils.getBaseURL(), { tab }, otherGetParams)
  }

  /** A page of its own, told about the reader like all others. */
  static getCustomUrl(baseURL: string, otherGetParams: QueryParams = {}): string {
    return buildUrl(baseURL, {}, otherGetParams)
  }

  /** Who asks, from which device and with which preferences. */
  static getDefaultParams(): QueryParams {
    const { pSetup, loginStatus } = getActivePSetup()
    const { network, limit, connectivity } = getFolivoxConfig()
    return {
      pSetup,
      MACHINEID: app.machineId,
      useDB: 1,
      ver: DeviceUtils.getAppVersion(),
      isDebug: app.isDebug,
      network,
      isPhone: PlatformUtils.isTablet() ? 0 : 1,
      ...(DeviceUtils.isKindle() && { isKindle: 1 }),
      limit,
      connectivity,
      accessibilityMode: PlatformUtils.isSystemAccessibilityEnabled() ? '1' : '0',
      [PlatformUtils.isAndroid() ? 'isAndroid' : 'isXcode']: 1,
      ...(loginStatus?.VMUID && { VMUID: loginStatus.VMUID }),
    }
  }

  static getHomeTabUrl(otherGetParams?: QueryParams): string {
    return OptionspageUtils.getTabUrl(tabs.home, otherGetParams)
  }

  static isSamePage(url: string, otherUrl: string): boolean {
    const [page, otherPage] = [url, otherUrl].map(one => StringUtils.removeParams(one, PASSING_PARAMS))
    return page === otherPage
  }

  /** As its address tells: "optionspage.stable.3.1". */
  static optionPageVersion({ optionspageConfig }: PSetup = getMainPSetup()): string {
    return optionspageConfig.getBaseURL().match(VERSION)?.[0] ?? 'n/a'
  }

  static getTabByURL(url?: string): string | undefined {
    const { path, getParams } = StringUtils.segmentUrl(url)
    return PAGES.get(StringUtils.fileNameFromPath(path)) ?? getParams.tab
  }

  /** What the page needs to explain a refused download. */
  static getOptionspageGetParams(errorParams: Record<string, unknown> = {}): QueryParams {
    const { extraParams, edition, ...params } = errorParams
    return {
      ...params,
      ...(typeof extraParams === 'string' && StringUtils.parseQuerystring(extraParams)),
      ...(typeof edition === 'string' && edition && { edition: StringUtils.decodeURIComponent(edition) }),
    }
  }
}

/** What the page's own address says goes before what the app says of itself, and the caller's wishes before both. */
function buildUrl(pageUrl: string, ownParams: QueryParams, otherGetParams: QueryParams): string {
  const { protocol, domain, path, getParams } = StringUtils.segmentUrl(pageUrl)
  const params = { ...ownParams, ...OptionspageUtils.getDefaultParams(), ...getParams, ...otherGetParams }
  return `${protocol}://${domain}/${path}?${StringUtils.getQuerystring(params)}`
}
