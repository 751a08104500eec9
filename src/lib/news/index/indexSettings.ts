/** How the texts of a news feed's index become its settings. */
import {
  decimal,
  decimalOr,
  flag,
  flagOn,
  integer,
  integerOr,
  json,
  type Setting,
  type SettingsTable,
  text,
} from '../../config/settings/rules'
import { colors } from '../../utils/colors'
import { isRecord } from '../../utils/json'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { IndexHelper } from './IndexHelper'

const { keys } = IndexHelper.SP

const STYLE_WITH_BARE_BUTTONS = '1.0'

export const fontSettings = {
  fontRegular: texts => texts(keys.font_regular),
  fontMedium: texts => texts(keys.font_medium),
  fontBold: texts => texts(keys.font_bold),
} satisfies SettingsTable

export const indexSettings = {
  /** Of the template, such as "3.0". */
  style: text(keys.app_template_style),
  /** The address of the archive with the content database, and when that was made. */
  dbURL: text(keys.db_url),
  dbMTime: integer(keys.db_mtime, 0),
  footerEnabled: flag(keys.rss_footer_enabled),
  /** Of tiles in the grid. */
  gridTitleMaxLines: texts =>
    PlatformUtils.isTablet()
      ? integer(keys.grid_title_line_limit_tablet, 3)(texts)
      : integer(keys.grid_title_line_limit_phone, 2)(texts),
  homeCategoryName: text(keys.home_category_name),
  shareButtonOnPushNotificationURLs: flag(keys.enable_share_button_on_push_notification_urls),
  summaryInArticleBody: flag(keys.summary_in_article_body),
  /** Texts stand in columns on tablets. */
  hasColumnizer: flag(keys.has_columnizer),
  /** Of articles that are sent by mail. "##paper##" and "##title##" stand for both. */
  customSubject: text(keys.email_subject),
  /** Where the paper is at home. */
  latitude: text(keys.latitude),
  longitude: text(keys.longitude),
  /** Factor on the height of the list's rows. */
  listHeightMultipliers: texts =>
    PlatformUtils.isTablet()
      ? decimalOr(keys.list_height_multiplier_tablet, 1)(texts)
      : decimalOr(keys.list_height_multiplier_phone, 1)(texts),
  /** 0 = never. */
  appAutoRefreshMinutes: integerOr(keys.app_auto_refresh_minutes, 0),
  showDrawerButton: texts => !flag(keys.hide_drawer_button)(texts),
  showHomeButton: flag(keys.show_home_button),
  headerLogoURL: text(keys.logo),
  /** Tiles have a band in the accent colour. */
  hasTopPanel: flag(keys.has_top_panel),
  /** Pictures have no round corners. */
  hasSquaredImage: texts => PlatformUtils.isPreviousMarshmallow() || flag(keys.squared_image)(texts),
  usePhoneArticleStyleOnTablet: flag(keys.use_phone_article_style_on_tablet),

  cacheAds: flag(keys.ads.cache),
  adProvider: text(keys.ads.provider),
  adPrebidAccountId: text(keys.ads.prebid_account_id),
  adPrebidServerHost: text(keys.ads.prebid_server_host),
  adPrebidConfigurationId: text(keys.ads.prebid_configuration_id),
  adPrebidShareGeolocation: flag(keys.ads.prebid_share_geolocation),
  adUnitId: text(keys.ads.unit_id),
  adTargeting: json(keys.ads.targeting, isRecord, {}),
  /** "atf" and "btf" switch the standard banners on. */
  topAd: text(keys.ads.top),
  bottomAd: text(keys.ads.bottom),
  adDefaultFallback: text(keys.ads.default_fallback),

  showGalleryTitle: flag(keys.show_gallery_title),
  /** Of its lists, joined by commas. */
  availableLayouts: text(keys.rn_available_layouts),
  archiveSearchURL: text(keys.archive_search_url),
  favoritesIconFromIndex: text(keys.favorites_icon),
} satisfies SettingsTable

const supportColor = text(keys.support_color, colors.black)

/** While no index is loaded, these are unset: whoever asks then takes the theme's own. */
export const lookSettings = {
  /** Of tiles. */
  borderColor: text(keys.border_color, colors.grey1200),
  borderWidth: decimal(keys.border_width, 0.5),
  borderShadow: flagOn(keys.border_shadow),
  borderRadius: texts => (PlatformUtils.isPreviousMarshmallow() ? 0 : integer(keys.border_radius, 0)(texts)),
  /** Of the header. */
  actionBarBackgroundColor: text(keys.action_bar_background_color, colors.white),
  /** The accent colour. */
  supportColor,
  /** Of the band above an article. */
  articleTopColor: texts => texts(keys.article_top_color) || supportColor(texts),
  articleBgColor: text(keys.article_bg_color, colors.white),
  /** Of the header's buttons. */
  buttonBackgroundColor: (texts =>
    texts(keys.app_template_style) === STYLE_WITH_BARE_BUTTONS
      ? colors.transparent
      : colors.grey) satisfies Setting<string>,
  menuBackgroundColor: text(keys.menu_background_color, colors.white),
  floatingButtonColor: text(keys.floating_button_color, colors.black),
  adsBackgroundColor: texts => texts(keys.ads.background_color) || undefined,
} satisfies SettingsTable
