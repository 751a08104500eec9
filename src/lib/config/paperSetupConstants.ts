/** The values that settings of a paper setup can take, by name. Texts and numbers are the server's. */

/** Which sides a paper has: the printed edition, the news feed, or both. */
export const DEFAULT = '0'
export const RSS_ENABLED = '1'
export const FOLIVOX_ENABLED = '2'
export const BOTH_ENABLED = '3'

/** Which reader opens the printed edition. Any other value counts as `NATIVE`. */
export const FOLIVOX_SCREENS = { NATIVE: 0, HTML5: 2 } as const

/** The route of each reader. */
export const FOLIVOX_SCREENS_NAME = { NATIVE: 'FolivoxScreen', HTML5: 'FolivoxHTML5Screen' } as const

/** How links over a page are marked. */
export const URL_TYPES = {
  NONE: 'none',
  UNDERLINE: 'underline',
  SQUARED: 'squared',
  ROUNDED: 'rounded',
} as const

/** How an article that goes on over other pages is put together. */
export const MERGE_ARTICLES_TYPES = { NORMAL: 0, MERGED: 1, ONLY_FIRST: 2, PAGE_REFS: 3 } as const

/** `READ` opens articles, `SWIPE` turns pages; `BROWSE` stands in the device information only. */
export const FOLIVOX_START_MODE = { READ: 'read', SWIPE: 'swipe', BROWSE: 'browse' } as const

/** Which articles the article pager goes through. */
export const SHOW_TYPES_ARTICLE = { ONLY_TEXT: '0', TEXT_AND_GRAPH: '1', ALL: '2' } as const

/** The buttons for the previous and the next page. */
export const PAGES_NAVIGATION_BUTTONS_LAYOUT = { HIDDEN: '0', FIXED: '1', ANIMATED: '2' } as const

/** What the message about a newer issue names. */
export const LATEST_AVAILABLE_EDITION_FORMAT = {
  PLAIN_MESSAGE: '0',
  ONLY_EDITION: '1',
  ISSUE_AND_EDITION: '2',
} as const

/** `XPAPER` sends an extra paper's own name with encrypted file names, `MAIN` the whole one. */
export const ENCRYPT_FILENAME_TYPE = { NONE: 0, MAIN: 1, XPAPER: 2 } as const

/** Where the limit on shared articles is counted: on the device or by the server. */
export const MAX_SHARE_CHECK_TYPES = { LOCAL: 1, REMOTE: 2 } as const

/** For which articles a tap on the title on the page opens the article. */
export const ARTICLE_TITLE_BOX_MODE = { NEVER: '0', EDITORIAL_ONLY: '1', ALL: '2' } as const

export const FIREBASE_DEFAULT_CUSTOM_DIMENSIONS =
  'device=$deviceType&issue=$issue&edition=$edition&page=$page&article_id=$articleId&action=$action&epaper_access=$ePaperAccess&app_mode=$appSide&title=$title&site_id=$siteId&remote_site_id=$remoteSiteId'
