/** How the app starts for a paper, and how old the server's copies of its other configurations are. */
import { isRecord } from '../../utils/json'
import { BOTH_ENABLED, DEFAULT, FOLIVOX_ENABLED, FOLIVOX_SCREENS, RSS_ENABLED } from '../paperSetupConstants'
import { keys } from './keys'
import { flag, integer, integerOr, json, type SettingsTable, text } from './rules'

/** A file time that stands for no file yet. */
export const NO_TIME = -1

export function hasNewsFeed(mode: string): boolean {
  return [RSS_ENABLED, BOTH_ENABLED].includes(mode)
}

export function hasPrintedEdition(mode: string): boolean {
  return [DEFAULT, FOLIVOX_ENABLED, BOTH_ENABLED].includes(mode)
}

export const startUpSettings = {
  /** A setup that doesn't say which sides it has, has none. */
  rssIsEnabled: texts => hasNewsFeed(texts(keys.mode_enabled)),
  foliVoxIsEnabled: texts => hasPrintedEdition(texts(keys.mode_enabled)),
  /** "0" starts in the news feed, "2" only on phones, "3" only on tablets; all else in the printed edition. */
  startupMode: text(keys.startup_mode),
  /** Readers' own choices from before this time don't count. */
  startupModeTimestamp: text(keys.startup_mode_timestamp),
  appModeSelectionPageEnabled: flag(keys.app_mode_selection_page_enabled),
  appModeSelectionPageURL: text(keys.app_mode_selection_page_url),
  /** A higher version shows the page once more. */
  appModeSelectionPageVersion: integerOr(keys.app_mode_selection_page_version, 0),
  folivoxToUse: integer(keys.folivox_to_use, FOLIVOX_SCREENS.NATIVE),
  folivoxToUseTimestamp: text(keys.folivox_to_use_timestamp),
  landingPageURL: text(keys.landing_page_url),
  landingPageVersion: integerOr(keys.landing_page_version, 0),
  showLandingPageOnce: flag(keys.show_landing_page_once),
  /** Laid over the parameters that the app was started with. */
  startupParams: json(keys.startup_params, isRecord, {}),

  /** The paper has moved to another app. */
  migrate: flag(keys.migrate),
  /** The server has newer logic for the app. */
  bundleUpdateAvailable: flag(keys.bundle_update_available),
  /** Back to the logic that came with the app. */
  resetAppBundle: flag(keys.reset_app_bundle),

  pSetupFileTime: integer(keys.file_time, NO_TIME),
  rssIndexFileTime: integer(keys.rss_index_file_time, NO_TIME),
  customLanguagePackFileTime: integer(keys.custom_language_pack_file_time, NO_TIME),
  customFontsString: text(keys.custom_fonts),
  customFontsFileTime: integer(keys.custom_fonts_file_time, NO_TIME),
  /** Only the app's own styles. */
  disableRnStyles: flag(keys.disable_rn_styles),
  rnStyles: json(keys.rn_styles, isRecord, {}),
  rnStylesFileTime: integer(keys.rn_styles_file_time, NO_TIME),
  sslCertificateFileTime: integer(keys.ssl_certificate_file_time, NO_TIME),
  /** Of the icons, logos and style sheets in the application folder. */
  hybridVersion: text(keys.hybrid_version, '0'),
  /** Of the printed edition's button layout. */
  checksum: text(keys.checksum),
} satisfies SettingsTable
