/** The second Matomo tracker: its titles, addresses and dimensions differ by kind of screen. */
import { keys } from '../settings/keys'
import { pairs, type Setting, type SettingsTable, text } from '../settings/rules'
import { subConfig } from '../subConfig'

const group = keys.matomo_tracker

/** Pages and articles of the printed edition, sections and articles of the news feed. */
type ByScreen = { scrolled: string; read: string; rss_drawer: string; rss_read: string }

export class MatomoTrackerConfig extends subConfig(group, {
  ePaperSiteId: text(group.site_id),
  rssSiteId: text(group.rss_site_id),
  baseURL: text(group.base_url),
  actionBaseURL: text(group.action_base_url),
  /** Editions that are reported under another name. */
  editionRemapping: pairs(group.edition_remapping),
  /** A screen without a title isn't reported. */
  titles: byScreen(group.titles),
  customURLs: byScreen(group.custom_urls),
  customDimensions: byScreen(group.custom_dimensions),
} satisfies SettingsTable) {}

function byScreen({ scrolled, read, rss_drawer, rss_read }: ByScreen): Setting<ByScreen> {
  return texts => ({
    scrolled: texts(scrolled),
    read: texts(read),
    rss_drawer: texts(rss_drawer),
    rss_read: texts(rss_read),
  })
}
