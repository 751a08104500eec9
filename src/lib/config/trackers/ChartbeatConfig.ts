/** What the Chartbeat tracker reports from the news feed and from the printed edition. */
import { keys } from '../settings/keys'
import { flag, type Setting, type SettingsTable, text } from '../settings/rules'
import { subConfig } from '../subConfig'

const group = keys.chartbeat

export class ChartbeatConfig extends subConfig(group, {
  /** Without an account and a domain nothing is reported. */
  accountId: text(group.account_id),
  domain: text(group.domain),
  rssEnabled: flag(group.rss_enabled),
  epaperEnabled: flag(group.epaper_enabled),

  // Names of the event's parameters that hold sections, authors and the title
  sectionRssProperties: list(group.section_rss_properties),
  sectionEpaperProperties: list(group.section_epaper_properties),
  authorRssProperties: list(group.author_rss_properties),
  authorEpaperProperties: list(group.author_epaper_properties),
  rssTitleKeys: list(group.rss_title_keys),
  epaperTitleKeys: list(group.epaper_title_keys),

  /** Words between two "#" are filled in when they are sent. */
  rssScreenKey: text(group.rss_screen_key),
  epaperScreenKey: text(group.epaper_screen_key),
  rssCustomData: text(group.rss_custom_data),
  epaperCustomData: text(group.epaper_custom_data),
} satisfies SettingsTable) {}

function list(key: string): Setting<string[]> {
  return texts => texts(key).split(',').filter(Boolean)
}
