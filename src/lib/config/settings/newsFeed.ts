/** The news feed, web views, push messages and usage sessions. */
import { PlatformUtils } from '../../utils/PlatformUtils'
import { keys } from './keys'
import { flag, flagOn, flagUnlessZero, integerOr, pairs, type SettingsTable, text } from './rules'

export const newsFeedSettings = {
  /** Where the news feed asks for newer articles, with places for who asks: `WebUtils.replaceUrlPlaceHolder` fills them. */
  baseRssUpdateURL: text(keys.base_rss_update_url),
  /** Cards flow on instead of standing in columns. */
  useAsymmetricCardList: flagOn(keys.use_asymmetric_card_list),
  galleryDownloadEnabled: texts => PlatformUtils.isAndroid() && flag(keys.gallery_download_enabled)(texts),
  galleryThumbnailEnabled: texts => !flag(keys.gallery_thumbnail_disabled)(texts),

  /** Addresses without encryption only. */
  openHttpLinkOnExternalBrowser: flagUnlessZero(keys.open_http_link_on_external_browser),
  webviewIOSNativePlayer: flag(keys.webview_ios_native_player),
  webviewAndroidAllowFullscreen: flagOn(keys.webview_android_allow_fullscreen),
  webviewAllowAutoplay: flag(keys.webview_allow_autoplay),
  webviewCustomHTTPHeaders: pairs(keys.webview_custom_http_headers),

  hoursToSendPushRegistration: integerOr(keys.hours_to_send_push_registration, 6),
  /** Values and labels, joined as in a query. */
  pushTags: text(keys.push_tags),

  enableSessionCollection: flag(keys.enable_session_collection),
  enableSessionAutoUpload: flag(keys.enable_session_auto_upload),
  /** The paper's own server when empty. */
  sessionUploadBaseURL: text(keys.session_upload_base_url),
} satisfies SettingsTable
