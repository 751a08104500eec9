/** How readers log in to a paper, the form of its options page, and what its settings screens offer. */
import { app } from '../../core/AppValues'
import { DateUtils } from '../../utils/DateUtils'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { OptionspageConfig } from '../OptionspageConfig'
import type { tabs } from '../OptionspageUtils'
import { keys } from './keys'
import {
  flag,
  flagOn,
  integer,
  integerFlag,
  integerOr,
  MINUTE,
  SECOND,
  type SettingsTable,
  type SetupTexts,
  text,
} from './rules'

/** The store's own page about accounts outside the store. */
const ABOUT_OUTSIDE_ACCOUNTS = 'https://apps.apple.com/story/id1614232807'

const protectSite = integer(keys.protect_site, 0)

export const loginSettings = {
  /** The device's network address is enough to read the paper. */
  isAllowedIP: flag(keys.is_allowed_ip),
  /** The paper's database of readers. Papers that share one share the login. */
  udb: text(keys.udb),
  /** Logins from before this time, in milliseconds since 1970, have expired. */
  refreshesVMUIDTimestamp: texts => DateUtils.getUnixTimestampFromDateTimeString(texts(keys.refreshes_vmuid)),
  /** Above 0 the paper asks for a login. */
  protectSite,
  /** Other than 0 the app waits until the server has checked a login by token. */
  validateSite: texts => (protectSite(texts) > 0 ? integer(keys.validate_site, 0)(texts) : 0),
  /** Milliseconds without the reader after which a login is made anew. */
  timeLimitCheckLogin: integerOr(keys.time_limit_check_login, 7200, SECOND),
  timeLimitForgetLogin: integerOr(keys.time_limit_forget_login, 120, MINUTE),
  overrideFoliVoxUserAgent: texts => (flag(keys.change_user_agent_for_oauth)(texts) ? userAgent(texts) : ''),
  /** Deleting the data on the options page ends with a message. */
  isKXB: integerFlag(keys.is_kxb),
  /** Only iOS asks for a notice before a link to an account outside its store. */
  disableReaderAppModal: texts => !PlatformUtils.isIOS() || flag(keys.disable_reader_app_modal)(texts),
  readerAppLearnMoreLink: texts =>
    PlatformUtils.isIOS() ? text(keys.reader_app_learn_more_link, ABOUT_OUTSIDE_ACCOUNTS)(texts) : '',

  optionspageConfig: texts =>
    new OptionspageConfig({
      mode: integer(keys.option_page_mode)(texts),
      baseURL: texts(keys.option_page_url),
      coordinatesString: texts(keys.option_page_coordinates),
      modal: flag(keys.option_page_modal)(texts),
    }),
  optionsPageTabPath: text(keys.options_page_tab_path),
  /** The tab that opens for readers who have to log in, and the one after a refused login. */
  onLoginErrorGoTo: texts => texts(keys.on_login_error_go_to) || ('home' satisfies keyof typeof tabs),
  onValidationErrorGoTo: texts =>
    texts(keys.on_validation_error_go_to) || ('login' satisfies keyof typeof tabs),
  showNativeOptionsPage: flag(keys.show_native_options_page),
  /** A web page in place of either options page. */
  showNativeOptionsPageFallbackUrl: text(keys.show_native_options_page_fallback_url),
  showNativeSettingsScreen: texts => app.isDebug || flag(keys.show_native_settings_screen)(texts),

  // What readers may choose themselves
  showTranslationCustomization: flagOn(keys.enable_translation_customization),
  showThemesCustomization: flagOn(keys.show_themes_customization),
  enableArticleTypesCustomization: flagOn(keys.enable_article_types_customization),
  showArticleColumnViewCustomization: flagOn(keys.show_article_column_view_customization),
  showNavigationButtonsLayoutCustomization: flagOn(keys.show_navigation_buttons_layout_customization),
  showHighlightBehaviorCustomization: flagOn(keys.show_highlight_behavior_customization),
  enableConnectivityOptions: flagOn(keys.enable_connectivity_options),
  enableFontSizeCustomization: flagOn(keys.enable_font_size_customization),
  enableGraphSizeCustomization: flagOn(keys.enable_graph_size_customization),
  enableZoomLevelCustomization: flagOn(keys.enable_zoom_level_customization),
  changeFavoriteEdition: flag(keys.change_favorite_edition),
  /** An edition, perhaps with "|" and the setup that it belongs to. */
  favoriteEdition: text(keys.favorite_edition),
} satisfies SettingsTable

/** Outside login pages refuse web views that call themselves by the app's own name. */
function userAgent(texts: SetupTexts): string {
  if (PlatformUtils.isAndroid()) return texts(keys.custom_user_agent_for_oauth)
  const suffix = text(
    keys.custom_string_to_append_to_user_agent_for_oauth,
    'Safari/{APPLE_WEBKIT_VERSION}',
  )(texts)
  return `${PlatformUtils.getUserAgent()} ${suffix.replace('{APPLE_WEBKIT_VERSION}', PlatformUtils.getAppleWebKitVersion)}`
}
