/** What statistics call the app's screens, the reader's actions and the services that get them. */

/** Readers allow or refuse a service under these names. */
export const ANALYTICS_SERVICES = {
  FIREBASE_GA: 'firebaseGoogleAnalytics',
  FIREBASE_GA_WEB: 'firebaseGoogleAnalyticsWeb',
  MATHER: 'mather_analytics',
  MATOMO: 'matomo',
  MATOMO_MAS: 'matomo_mas',
  COMSCORE: 'comscore',
  ADOBE: 'adobeAnalytics',
  FACEBOOK: 'facebook',
  REMP: 'remp',
  CHARTBEAT: 'chartbeat',
  BLUECONIC: 'blueconic',
} as const
export type AnalyticsService = (typeof ANALYTICS_SERVICES)[keyof typeof ANALYTICS_SERVICES]

/** Milliseconds for which an article stays on the screen before it counts as read. */
export const ARTICLE_READ_ANALYTICS_COOL_DOWN = 3000

export const analyticsScreenTypes = {
  LAUNCH: 'launch',
  SCROLLED: 'scrolled',
  READ: 'read',
  ZOOM: 'zoom',
  SHARE: 'share',
  PAGE_CLICK: 'page_clickthrough',
  ARTICLE_CLICK: 'article_clickthrough',
  VIDEO: 'video',
  GALLERY: 'gallery',
  ARTICLE_GALLERY: 'article_gallery',
  INDEX: 'index',
  SECTION_INDEX: 'section_index',
  OPTIONSPAGE: 'optionspage',
  THUMBS: 'thumbnails',
  NOTICE_FULLSCREEN: 'notice_fullscreen',
  RSS_ARTICLE_READ: 'rss_read',
  RSS_DRAWER: 'rss_drawer',
} as const

/** Words between "##" are the section's or the tab's name. */
export const firebaseAnalyticsScreenNames = {
  SCROLLED: 'ePaper page',
  READ: 'ePaper article',
  ZOOM: 'ePaper page detail',
  INDEX: 'ePaper index',
  SECTION_INDEX: 'ePaper ##section## section index',
  OPTIONSPAGE: 'ePaper ##tab## tab',
  THUMBS: 'ePaper thumbnails',
  GALLERY: 'ePaper gallery',
  ARTICLE_GALLERY: 'ePaper article gallery',
} as const

export const analyticsEventTypes = {
  LOGIN: 'login',
  TTS: 'text_to_speech',
  SKIP_TO_END: 'skip_to_end',
  DOUBLE_TAP_TO_ZOOM: 'double_tap_to_zoom',
  PINCH_TO_ZOOM: 'pinch_to_zoom',
  TOGGLE_TO_PRINT: 'toggle_to_print',
  TOGGLE_TO_DIGITAL: 'toggle_to_digital',
  SOCIAL_SHARE: 'social_share',
  SCROLL_ZOOMED: 'scroll_zoomed',
  TRANSLATE: 'translate',
  FONT_SIZE: 'font_size_change',
  GRAPH_SIZE: 'graph_size_change',
  TOGGLE_FULLSCREEN: 'toggle_fullscreen',
  PRINT: 'print',
  DOWNLOAD_PDF: 'download_pdf',
  ROTATE: 'rotate',
  LINK_CLICKED: 'link_clicked',
} as const

export const FolivoxArticleModes = { TEXT: 'text', GRAPHIC: 'graphic' } as const
export type FolivoxArticleMode = (typeof FolivoxArticleModes)[keyof typeof FolivoxArticleModes]

/** Where an article was shared to. No browser tells which app of its share sheet it was. */
export const FolivoxShareType = {
  ALL: 'all',
  FACEBOOK: 'facebook',
  TWITTER: 'twitter',
  REDDIT: 'reddit',
  EMAIL: 'email',
  PRINT: 'print',
  PASTEBOARD: 'pasteboard',
  PDF: 'pdf',
} as const
