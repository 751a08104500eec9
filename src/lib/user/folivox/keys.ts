/** The names under which the printed edition's preferences are stored. Web pages of the paper use them too. */

export const keys = {
  network: 'network',
  network_timestamp: 'networkTimestamp',
  limit: 'limit',
  connectivity: 'connectivity',
  two_fingers_tap_to_article: 'twoFingersTapToArticle',
  single_tap_to_zoom: 'singleTapToZoom',
  is_phone: 'isIphone',
  favorite_edition: 'favoriteEdition',
  edition_from_calling: 'editionfromcalling',
  css_theme: 'cssTheme',
  last_op_time: 'lastOperationTimestamp',
  left_text: 'leftText',
  show_download_tip: 'showDownloadTip',
  article_fullscreen_portrait: 'articleFullscreenPortrait',
  article_fullscreen_landscape: 'articleFullscreenLandscape',
  custom_scale_factor: 'customScaleFactor',
  graph_size: 'graphSize',
  font_size: 'fontSize',
  read_mode_enabled: 'articleBrowseModeEnabled',
  two_fingers_tap_hint_enabled: 'twoFingersTapHintEnabled',
  two_fingers_tap_hint_count: 'twoFingersTapHintCount',
  show_types_article: 'showTypesArticle',
  /** Of earlier versions. */
  translation_available: 'translationAvailable',
  current_translation_language: 'currentTranslationLanguage',
  last_translation_language: 'lastTranslationLanguage',
  epaper_start_mode: 'epaperStartMode',
  epaper_start_mode_dont_show_again: 'epaperStartModeDontShowAgain',
  enable_article_extras: 'enableArticleExtras',
  pages_navigation_buttons_layout: 'pagesNavigationButtonsLayout',
  time_limit: 'timelimit',
  column_view: 'columnView',
  background_timer_article_selected: 'backgroundTimerArticleSelected',
  background_duration_article_selected: 'backgroundDurationArticleSelected',
  enable_tab_index_mode: 'enableTabIndexMode',
  lastDbNetwork: 'lastDbNetwork',
  lastDbDownloadSpeed: 'lastDbDownloadSpeed',
  social_login_platform: 'soPass',
  title_box_debug: 'titleBoxDebug',
} as const

/** These hold what the app knows and does, and no wish of the reader's. */
export const stateKeys: readonly string[] = [
  keys.is_phone,
  keys.edition_from_calling,
  keys.last_op_time,
  keys.left_text,
  keys.lastDbNetwork,
  keys.lastDbDownloadSpeed,
  keys.social_login_platform,
]

/**
 * What is kept for each paper: the preferred edition and the accessibility mode after the name of its database of readers
 * and "_", the others after that of its setup.
 */
export const paper = {
  lastMostRecentIssueOnServer: 'lastMostRecentIssueOnServer',
  lastIssue: 'lastIssue',
  lastEdition: 'lastEdition',
  lastPageNumber: 'lastPageNumber',
  lastArticleId: 'lastArticleId',
  preferredEdition: 'prefEdi',
  accessibility_mode: 'accessibilityMode',
} as const

export const values = {
  /** The paper has no translations. */
  translation_disabled: 'disabled',
  /** The reader wants none. */
  no_translation: 'none',
} as const
