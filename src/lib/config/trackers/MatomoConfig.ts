/** Where the Matomo tracker reports to, and which dimensions it sends. */
import { keys } from '../settings/keys'
import { decimal, type SettingsTable, text } from '../settings/rules'
import { subConfig } from '../subConfig'

const group = keys.matomo

const DIMENSIONS =
  'dimension1=$deviceType&dimension2=$issue&dimension3=$edition&dimension4=$page&dimension5=$articleId&dimension6=$action&dimension7=$ePaperAccess&dimension8=$title'

export class MatomoConfig extends subConfig(group, {
  ePaperSiteId: text(group.site_id),
  rssSiteId: text(group.rss_site_id),
  baseURL: text(group.base_url),
  /** Sent once at the start. */
  visitCustomDimensions: text(group.visit_custom_dimensions),
  customDimensions: text(group.custom_dimensions, DIMENSIONS),
  /** In seconds. */
  dispatchInterval: decimal(group.dispatch_interval, 30),
} satisfies SettingsTable) {}
