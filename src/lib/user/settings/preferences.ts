/** What readers prefer in the whole app, and what the app remembers of earlier starts. */
import { getRSSActivePSetup } from '../../config/loadedSetups'
import { nameOnDevice } from '../../config/paperCodes'
import { app } from '../../core/AppValues'
import { PlatformUtils } from '../../utils/PlatformUtils'
import {
  flag,
  integer,
  nonZeroInteger,
  type Preference,
  type PreferencesTable,
  text,
} from '../preferenceRules'
import { NORMAL_SIZE } from '../sizeSteps'
import { keys } from './keys'
import { readCounters } from './shareCounters'

export const userPreferences = {
  /** One of `LAYOUT_IDS`. */
  selectedLayoutId: text(keys.startup_layout_override, () => undefined),
  /** Replaces the variant of the layout in the app's own paper setup, to try another. */
  forceLayoutSubStyle: text(keys.force_layout_sub_style, () => ''),
  /** The layout of the paper with the news has changed since their last full download. */
  appSubLayoutChanged: {
    key: newsLayoutKey,
    read: ({ stored }) => !['', newsLayout()].includes(stored(newsLayoutKey)),
  },
  /** When the open paper was last asked for all that is new; milliseconds since 1970. */
  newsAskedAt: integer(newsAskedAtKey, () => 0),

  /** Texts follow the text size that is set on the device. */
  allowFontScaling: {
    key: keys.allow_font_scaling,
    read: ({ stored }) => stored(keys.allow_font_scaling) !== '0',
  },
  /** The reader has been asked. */
  userAlreadySetAllowFontScale: flag(keys.user_already_set_allow_font_scaling),
  /** Of articles' texts, in percent. */
  fontSize: nonZeroInteger(keys.fullscreen_font_size, () => NORMAL_SIZE),

  tutorialAlreadyShown: flag(keys.tutorial_already_shown),
  userShowedHints: {
    key: keys.user_showed_hints,
    read: ({ stored }) => readHints(stored(keys.user_showed_hints)),
    write: hints => hints.join(';'),
  } as Preference<string[]>,
  /** -1 before the first one. */
  landingPageVersionSeen: integer(keys.landing_page_version_seen, () => -1),
  landingPageDontShowAgain: flag(keys.landing_page_dont_show_again),
  userAlreadySetLocationPermission: flag(keys.user_already_set_location_permission),

  /** The buttons' layout of the printed edition that was loaded last, and for which kind of device. */
  lastEpaperLayoutConfig: text(keys.last_epaper_layout_config, () => undefined),
  startedAsTablet: flag(keys.started_as_tablet, () => PlatformUtils.isTablet()),

  pushNotificationsEnabled: flag(keys.push_notifications_enabled, () => true),
  maxShareCounters: {
    key: keys.max_shares_counters,
    read: ({ stored }) => readCounters(stored(keys.max_shares_counters)),
  },
  /** The reader has cleared the consent: it is asked for again from this date on, such as "20240305". */
  resetConsentDate: text<string | undefined>(keys.reset_consent_date, () => ''),
  enableDebugOverlay: flag(keys.debug_overlay, () => app.enableDebugger),
} satisfies PreferencesTable

export function newsLayoutKey(): string {
  return `${keys.previous_app_sublayout}_${nameOnDevice(getRSSActivePSetup())}`
}

function newsAskedAtKey(): string {
  return `${keys.news_asked_at}_${nameOnDevice(getRSSActivePSetup())}`
}

export function newsLayout(): string {
  const { layoutStyle, layoutSubStyle } = getRSSActivePSetup()
  return `${layoutStyle}_${layoutSubStyle}`
}

export function readHints(joined: string): string[] {
  return joined.split(';').filter(Boolean)
}
