/**
 * What readers prefer in the printed edition, and a little state of it. As long as the reader has chosen nothing, mostly
 * the paper decides.
 */
import { getActivePSetup } from '../../config/loadedSetups'
import { nameOnDevice } from '../../config/paperCodes'
import { ARTICLE_TITLE_BOX_MODE, FOLIVOX_START_MODE } from '../../config/paperSetupConstants'
import { app } from '../../core/AppValues'
import { DownloadType } from '../../store/DownloadType'
import { PlatformUtils } from '../../utils/PlatformUtils'
import {
  asFlag,
  asInteger,
  asText,
  flag,
  integer,
  nonZeroDecimal,
  nonZeroInteger,
  type Preference,
  type PreferencesOf,
  type PreferencesTable,
  type Source,
  text,
} from '../preferenceRules'
import { getUserSettings } from '../UserConfig'
import { keys, paper, values } from './keys'

export const DEFAULT_MAX_NUMBER_OF_EDITION_TO_KEEP = 4
/** The most recent issues are kept beside those that the preference counts. */
export const ALWAYS_KEPT = 2

/** Where the reader's choice for papers with this database of readers is stored. */
export const preferredEditionKey = (udb = getActivePSetup().udb) => `${udb}_${paper.preferredEdition}`
export const accessibilityModeKey = () => `${getActivePSetup().udb}_${paper.accessibility_mode}`
/** Who reads one paper may not have looked into another one for days. */
const lastOperationKey = () => `${nameOnDevice(getActivePSetup())}_${keys.last_op_time}`

const twoFingersTapToArticle = flag(keys.two_fingers_tap_to_article, setup => setup.twoFingersTapToArticle)
const customScaleCustom = nonZeroDecimal(keys.custom_scale_factor, () => 1)
const epaperStartMode = text(keys.epaper_start_mode, ({ epaperStartMode }) => epaperStartMode)

const currentTranslationLanguage: Preference<string> = {
  key: keys.current_translation_language,
  parse: asText,
  read: ({ stored, setup }) =>
    setup.translationAvailable ? stored(keys.current_translation_language) : values.translation_disabled,
}

export const folivoxPreferences = {
  /** A `DownloadType`, and when the reader chose it. */
  network: text(keys.network, ({ defaultConnectivity }) => defaultConnectivity || DownloadType.MID_AND_LOW),
  networkTimestamp: text(keys.network_timestamp, () => ''),
  /** Issues that are kept beyond two. */
  limit: nonZeroInteger(keys.limit, () => DEFAULT_MAX_NUMBER_OF_EDITION_TO_KEEP),
  /** For the options page. */
  connectivity: integer(keys.connectivity, () => 0),

  /** A tap with two fingers opens the article under them, and leaves the tap with one to the zoom. */
  twoFingersTapToArticle,
  singleTapToZoom: onlyIf(
    source => twoFingersTapToArticle.read(source),
    flag(keys.single_tap_to_zoom, setup => setup.singleTapToZoom),
  ),
  twoFingersTapHintEnabled: onlyIf(
    ({ setup }) => setup.twoFingersTapHintEnabled,
    flag(keys.two_fingers_tap_hint_enabled, () => true),
  ),
  /** Hints shown so far. */
  twoFingersTapHintCount: integer(keys.two_fingers_tap_hint_count, () => 0),

  /** 1 on phones, 0 on tablets. */
  isIphone: nonZeroInteger(keys.is_phone, () => Number(!PlatformUtils.isTablet())),

  prefEdi: text<string | undefined>(
    () => preferredEditionKey(),
    () => '',
  ),
  /** An edition, perhaps with "|" and the paper setup that it belongs to. A reader can also want none, whatever the paper says. */
  favoriteEdition: {
    key: keys.favorite_edition,
    parse: asText,
    read: ({ stored, setup }) => stored(keys.favorite_edition, setup.favoriteEdition),
  },
  /**
   * From where the reader opened a special section: edition, thumbnail, issue and paper setup, encoded as for an address
   * and joined by commas.
   */
  editionfromcalling: text(keys.edition_from_calling, () => ''),
  cssTheme: text(keys.css_theme, () => ''),
  /** In the paper that is open; milliseconds since 1970. */
  lastOperationTimestamp: integer(lastOperationKey, () => 0),
  /** The article that was open when the reader left, and his place in it. */
  leftText: text(keys.left_text, () => ''),
  showDownloadTip: flag(keys.show_download_tip, () => true),

  customScaleCustom,
  /** The zoom of articles' pictures and their text size, in percent. The text size is that of the whole app. */
  graphSize: nonZeroInteger(keys.graph_size, source => Math.round(customScaleCustom.read(source) * 100)),
  fontSize: { parse: asInteger, read: () => getUserSettings().fontSize },

  epaperStartMode,
  epaperStartModeDontShowAgain: flag(keys.epaper_start_mode_dont_show_again),
  readModeEnabled: {
    key: keys.read_mode_enabled,
    parse: asFlag,
    read: source =>
      asFlag(
        source.stored(keys.read_mode_enabled) ||
          String(Number(epaperStartMode.read(source) === FOLIVOX_START_MODE.READ)),
      ),
  },
  /** The options page shows its page for people who can't see. */
  accessibilityModeEnabled: flag(accessibilityModeKey),
  /** An open article covers the whole screen. Upright it also counts whether the reader himself has said so. */
  articleFullscreen: {
    read: ({ stored, setup }) => ({
      portrait: asFlag(
        stored(keys.article_fullscreen_portrait) || setup.articleModeDefaultFullscreenPortrait,
      ),
      landscape: asFlag(
        stored(keys.article_fullscreen_landscape) || setup.articleModeDefaultFullscreenLandscape,
      ),
    }),
  },

  isPortraitFullscreenChosen: { read: ({ stored }) => stored(keys.article_fullscreen_portrait) !== '' },

  /** Articles with a text only, those with graphics too, or all. */
  showTypesArticle: text(keys.show_types_article, ({ showTypesArticle }) => showTypesArticle),
  enableArticleExtras: flag(keys.enable_article_extras, () => true),
  /** Above 0 the text stands in columns. */
  columnView: integer(keys.column_view, ({ columnView }) => columnView),
  /** Milliseconds until the chosen article's mark begins to fade, or 0 to keep it, and how long it fades. */
  backgroundTimerArticleSelected: integer(
    keys.background_timer_article_selected,
    ({ backgroundTimerArticleSelected }) => backgroundTimerArticleSelected,
  ),
  backgroundDurationArticleSelected: integer(
    keys.background_duration_article_selected,
    ({ backgroundDurationArticleSelected }) => backgroundDurationArticleSelected,
  ),
  pagesNavigationButtonsLayout: text(
    keys.pages_navigation_buttons_layout,
    ({ pagesNavigationButtonsLayout }) => pagesNavigationButtonsLayout,
  ),
  enableTabIndexMode: onlyIf(
    // Readers can be offered what the paper itself begins without.
    ({ setup }) => setup.enableTabIndexMode || setup.showTabIndexModeCustomization,
    flag(keys.enable_tab_index_mode, setup => setup.enableTabIndexMode),
  ),
  timeLimit: integer(keys.time_limit, () => undefined),

  /** A language's code, "disabled" where the paper has no translations, or empty for none. */
  currentTranslationLanguage,
  lastTranslationLanguage: {
    key: keys.last_translation_language,
    parse: asText,
    read: source =>
      (source.setup.translationAvailable && source.stored(keys.last_translation_language)) ||
      currentTranslationLanguage.read(source),
  },

  /** How the last issue's database came, a `DownloadType` as a number, and how fast, in kilobits per second. */
  lastDbNetwork: integer(keys.lastDbNetwork, () => undefined),
  lastDbDownloadSpeed: nonZeroDecimal(keys.lastDbDownloadSpeed, () => undefined),
  /** Through which the reader last logged in on the options page. */
  soPass: text(keys.social_login_platform, () => undefined),
  /** Marks articles' titles on the pages. */
  titleBoxDebug: onlyIf(
    ({ setup }) => setup.showOpenArticleExtraOnTitleBox !== ARTICLE_TITLE_BOX_MODE.NEVER,
    {
      ...flag(keys.title_box_debug),
      read: ({ stored }) => app.isLayoutDebug || asFlag(stored(keys.title_box_debug)),
    },
  ),

  // Not stored

  /** An issue of the archive is open. */
  archiveModeEnabled: { parse: asFlag, read: () => false },
} satisfies PreferencesTable

export type FolivoxPreferences = PreferencesOf<typeof folivoxPreferences>

function onlyIf(
  isOffered: (source: Source) => boolean | undefined,
  preference: Preference<boolean>,
): Preference<boolean> {
  return { ...preference, read: source => isOffered(source) === true && preference.read(source) }
}
