/** The names under which the reader's app-wide preferences are stored. */

export const keys = {
  app_version_name: 'appVersionName',
  app_version_code: 'appVersionCode',
  machineId: 'machineId',
  startup_layout_override: 'userStartupLayout',
  allow_font_scaling: 'allowFontScaling',
  user_already_set_allow_font_scaling: 'userAlreadySetAllowFontScaling',
  tutorial_already_shown: 'tutorialAlreadyShown',
  fullscreen_font_size: 'fullScreenFontScale',
  previous_app_sublayout: 'previousAppSubLayout',
  user_showed_hints: 'userShowedHints',
  push_notifications_enabled: 'pushNotificationsEnabled',
  user_defined_push_tags_dataset: 'userDefinedPushTagsDataset',
  user_defined_push_tags: 'userDefinedPushTags',
  // These three for each paper
  user_defined_startup_mode: 'userDefinedStartupMode',
  user_defined_startup_mode_timestamp: 'userDefinedStartupModeTimestamp',
  previous_app_mode_selection_version: 'appModeSelectionPageVersionStored',
  /** For each setup of a news feed. */
  selected_my_home_categories: 'selectedMyHomeCategories',
  /** For each setup of a news feed. */
  news_asked_at: 'newsAskedAt',
  force_layout_sub_style: 'forceLayoutSubStyle',
  landing_page_dont_show_again: 'landingPageDontShowAgain',
  last_epaper_layout_config: 'lastEpaperLayoutConfig',
  landing_page_version_seen: 'landingPageVersionSeen',
  /** Among the device's own preferences. */
  notification_email: 'notificationEmail',
  started_as_tablet: 'startedAsTablet',
  max_shares_counters: 'maxSharesCounters',
  reset_consent_date: 'resetConsentDate',
  user_already_set_location_permission: 'userAlreadySetLocationPermission',
  debug_overlay: 'debugOverlay',
} as const

/** The sides that the app can open on: the news feed and the printed edition. */
export const values = { rss: 'rss', folivox: 'folivox' } as const
