/** Which trackers, advertisements and consent services run. Those with more settings have configurations of their own. */
import { FIREBASE_DEFAULT_CUSTOM_DIMENSIONS } from '../paperSetupConstants'
import { keys } from './keys'
import { flag, integer, json, type SettingsTable, text } from './rules'

export const trackingSettings = {
  feedbackEnabled: flag(keys.feedback.enable),
  disableFirebaseAnalytics: flag(keys.disable_firebase_analytics),
  firebaseAnalyticsCustomDimensions: text(
    keys.firebase_analytics_custom_dimensions,
    FIREBASE_DEFAULT_CUSTOM_DIMENSIONS,
  ),
  otherFirebaseProjects: json(keys.other_firebase_projects, isList, []),
  /** The login's outside id serves as the reader's. */
  firebaseAnalyticsSendExternalId: flag(keys.firebase_analytics_send_external_id),
  rempAccountURL: text(keys.remp_account),
  comScoreAppName: text(keys.comscore.app_name),
  comScoreId: text(keys.comscore.id),
  comScorePublisherSecret: text(keys.comscore.publisher_secret),
  comScoreBaseURL: text(keys.comscore.base_url),
  matherAnalyticsEnabled: flag(keys.mather_analytics.enabled),
  matherAnalyticsCustomerId: text(keys.mather_analytics.customer_id),
  matherAnalyticsSiteId: text(keys.mather_analytics.site_id),
  matherAnalyticsSendEmail: flag(keys.mather_analytics.send_email),
  adobeAnalyticsEnabled: flag(keys.adobe_analytics.enabled),
  matomoEnabled: flag(keys.matomo.enabled),
  matomoTrackerEnabled: flag(keys.matomo_tracker.enabled),
  facebookAnalyticsEnabled: texts => !['', '0'].includes(texts(keys.facebook_enabled)),
  blueConicEnabled: flag(keys.blueconic.enabled),

  /** Milliseconds until an advertisement that failed is asked for again; below 0 it isn't. */
  dfpReloadTime: integer(keys.dfp_reload_time, 20_000),
  /** The notices as JSON; without them the app asks the server. */
  ads: text(keys.ads),
  enableInStoryAdMarker: flag(keys.enable_instory_ad_marker),
  /** The app's own word when empty. */
  inStoryAdMarkerText: text(keys.instory_ad_marker_text),

  iubendaEnabled: flag(keys.iubenda.enabled),
  osanoEnabled: flag(keys.osano.enabled),
} satisfies SettingsTable

function isList(value: unknown): value is unknown[] {
  return Array.isArray(value)
}
