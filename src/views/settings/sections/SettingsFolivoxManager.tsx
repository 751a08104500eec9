/** What readers set for the printed edition every now and then. */
import { ACTIONS } from '../../../lib/buttons/ACTIONS'
import { API } from '../../../lib/core/API'
import { EventRegister } from '../../../lib/core/EventRegister'
import { isOpeningPaper, openPaper } from '../../../lib/core/openPaper'
import { getActivePSetup, getFolivoxConfig, getMainPSetup, strings } from '../../../lib/core/Services'
import { Toast } from '../../../lib/core/Toast'
import { TranslationManager } from '../../../lib/issues/translation/TranslationManager'
import { DownloadType } from '../../../lib/store/DownloadType'
import { FolivoxHelper } from '../../../lib/user/FolivoxHelper'
import { ALWAYS_KEPT } from '../../../lib/user/folivox/preferences'
import { colors } from '../../../lib/utils/colors'
import { isRecord, listOf, recordOf } from '../../../lib/utils/json'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { REFUSED } from '../dropdown/DropDownList'
import type { DropDownChoice } from '../dropdown/DropDownOption'
import downloadFull from '../images/download_full.png'
import downloadLow from '../images/download_low.png'
import downloadMedium from '../images/download_medium.png'
import { SettingCheckbox } from '../rows/SettingCheckbox'
import { SettingPicker } from '../rows/SettingPicker'
import { SettingsBaseManager, type SettingsSection } from './SettingsBaseManager'

const { keys, values } = FolivoxHelper.SP

/**
 * The upper end of the choice of stored editions, counting those that are kept in any case.
 */
const MOST_EDITIONS = 10

/**
 * Offers each setting only if the setup of the main or the active paper allows it; the number of
 * stored editions is there regardless. Most choices go straight into the configuration, whereas a
 * new favourite edition first has to open its paper.
 */
export class SettingsFolivoxManager extends SettingsBaseManager {
  override getSettings(): SettingsSection {
    return {
      label: this.labels.ePaper,
      ...this.getCollapsedParams(),
      data: this.isCollapsed() ? [] : this.#rows(),
    }
  }

  /**
   * The configuration counts only the editions beyond `ALWAYS_KEPT`, but readers see the total. So
   * the number is added for `value` and taken off again in `onChange`; both must change together.
   * The network mode is made a string because the picker compares strictly.
   */
  #rows(): SettingsSection['data'] {
    const main = getMainPSetup()
    const active = getActivePSetup()
    const config = getFolivoxConfig()
    const button = strings('change')
    // The setup must offer translations and at least one must be known, or the list would hold
    // just the two fixed choices.
    const hasTranslations = active.translationAvailable && config.translationsAvailable.length > 0
    return [
      main.enableConnectivityOptions ? (
        <SettingPicker<string>
          key="network"
          label={strings('network')}
          value={String(config.network)}
          values={downloadModes()}
          button={button}
          onChange={mode => config.setValue(keys.network, mode)}
        />
      ) : undefined,
      main.showTranslationCustomization && hasTranslations ? (
        <SettingPicker<string>
          key="translate"
          label={strings('settings_translate')}
          value={config.currentTranslationLanguage || values.no_translation}
          values={translations()}
          button={button}
          onChange={language => config.setValue(keys.current_translation_language, language)}
        />
      ) : undefined,
      main.enableFontSizeCustomization ? (
        <SettingPicker
          key="font_size"
          label={strings('settings_font_size')}
          value={config.getFontSize()}
          values={sizes()}
          button={button}
          onChange={size => config.setValue(keys.font_size, size)}
        />
      ) : undefined,
      main.enableGraphSizeCustomization ? (
        <SettingPicker
          key="graph_size"
          label={strings('settings_graph_size')}
          value={config.graphSize}
          values={sizes()}
          button={button}
          onChange={size => config.setValue(keys.graph_size, size)}
        />
      ) : undefined,
      <SettingPicker
        key="number_stored_editions"
        label={strings('settings_number_stored_editions')}
        value={config.limit + ALWAYS_KEPT}
        values={numbersOfEditions()}
        button={button}
        onChange={editions => config.setLimit(editions - ALWAYS_KEPT)}
      />,
      active.changeFavoriteEdition ? (
        <SettingPicker
          key="favorite_edition"
          label={strings('settings_favorite_edition')}
          value={config.favoriteEdition}
          values={fetchEditions}
          button={button}
          onChange={this.changeFavoriteEdition}
        />
      ) : undefined,
      main.showArticleColumnViewCustomization && PlatformUtils.isTablet() ? (
        <SettingCheckbox
          key="enable_column_view"
          label={strings('settings_enable_column_view')}
          value={config.columnView > 0}
          onChange={toggleColumnView}
        />
      ) : undefined,
    ]
  }

  /** Opens the edition at once, which can belong to another paper. A later choice takes its place. */
  readonly changeFavoriteEdition = async (favorite: string): Promise<unknown> => {
    // Choosing the current favourite again normally does nothing. While a paper is still being
    // opened it has to go on, because only a new call to `openPaper` can take the place of the one
    // under way.
    if (favorite === getFolivoxConfig().favoriteEdition && !isOpeningPaper()) return
    // The paper's setup is the part after the first bar: "12|north" gives "north". A value without
    // a bar gives undefined.
    const { config, isOvertaken } = await openPaper({ pSetup: favorite.split('|')[1] })
    // A later choice now decides what happens, so this one must neither store its edition nor
    // leave the screen.
    if (isOvertaken) return
    if (!config) {
      Toast.show(strings('err_download_psetup'))
      // Tells the picker that the choice didn't go through. The stored favourite hasn't been
      // touched at this point.
      return REFUSED
    }
    // The configuration is asked for again here, after the wait, so the favourite goes to the one
    // in force once the paper is open. It is stored before the event, so that whoever handles the
    // download already finds it.
    getFolivoxConfig().setValue(keys.favorite_edition, favorite)
    EventRegister.emit('FOLIVOX_DOWNLOAD_EDITION', {})
    this.onNavigation('back')
  }
}

/**
 * Label and description are looked up by the mode's value, so a further mode needs both texts,
 * `connection_` plus its value, and the same with `_description`.
 */
function downloadModes(): DropDownChoice<string>[] {
  return [
    { value: DownloadType.FULL, image: downloadFull },
    { value: DownloadType.MID_AND_LOW, image: downloadMedium },
    { value: DownloadType.LOW_ONLY, image: downloadLow },
  ].map(mode => ({
    ...mode,
    label: strings(`connection_${mode.value}`),
    text: strings(`connection_${mode.value}_description`),
  }))
}

/**
 * Two fixed choices come first, for no translation feature and for the original text, followed by
 * the languages that the configuration lists.
 */
function translations(): DropDownChoice<string>[] {
  const badge = { borderRadius: 40, borderWidth: 1, borderColor: colors.black }
  return [
    { value: values.translation_disabled, label: strings('disabled') },
    { value: values.no_translation, label: strings('settings_translate_original') },
    ...getFolivoxConfig().translationsAvailable.map(({ language, name }) => {
      // A language without a flag of its own gets the general icon back. It would look the same
      // for all such languages, so they show their code as a badge instead; the others show the
      // flag with a round border.
      const flag = TranslationManager.getTranslationBadgeIcon(language)
      const choice = { value: language, label: name }
      return flag === ACTIONS.translate.noneIcon
        ? { ...choice, badge: language }
        : { ...choice, image: flag, imageProps: { style: badge } }
    }),
  ]
}

/** In percent. */
function sizes(): DropDownChoice<number>[] {
  // Serves both the text and the graphics. 125 is shown as x1.25; a stored size that isn't in this
  // list leaves no choice marked.
  return [
    { value: 75, label: `x0.75 ${strings('font_small')}` },
    { value: 85, label: 'x0.85' },
    { value: 100, label: strings('font_normal') },
    { value: 125, label: 'x1.25' },
    { value: 150, label: 'x1.50' },
    { value: 200, label: 'x2.00' },
    { value: 250, label: `x2.50 ${strings('font_large')}` },
  ]
}

/**
 * Starts one above the editions that are always kept, so the limit stored is at least 1. If
 * `ALWAYS_KEPT` were 1, `fewest` would be 2 and the length 10 - 2 + 1 = 9, which gives 2 to 10.
 */
function numbersOfEditions(): DropDownChoice<number>[] {
  const fewest = ALWAYS_KEPT + 1
  return Array.from({ length: MOST_EDITIONS - fewest + 1 }, (_, more) => fewest + more).map(value => ({
    value,
    label: String(value),
  }))
}

/** None when the server doesn't know any: then there is nothing to choose. */
async function fetchEditions(): Promise<DropDownChoice<string>[]> {
  // Asks the server of the active paper. Entries without a string in `val` are dropped, and one
  // without a name is shown by its `val`. A failed request is left to the picker, which logs it
  // and shows no row.
  const { pSetup, machine } = getActivePSetup()
  const { data } = await API.get(API.baseUrl(machine), {}, { pSetup, action: 'allEditions' })
  const editions = listOf(recordOf(data).editionsDetails).flatMap(detail =>
    isRecord(detail) && typeof detail.val === 'string'
      ? [{ value: detail.val, label: String(detail.edition ?? detail.val) }]
      : [],
  )
  // Has to come before the default choice is added, since that one alone would be enough to make
  // the picker show a row.
  if (editions.length === 0) return []
  return [{ value: '', label: strings('settings_favorite_edition_default_label') }, ...editions]
}

/**
 * Switching off stores 0; switching on stores the number from the active setup, or 1 if that is 0
 * or missing. So 2 becomes 0 and gives false, and 0 with a setup of 3 becomes 3 and gives true.
 */
function toggleColumnView(): boolean {
  const config = getFolivoxConfig()
  const columnView = config.columnView > 0 ? 0 : getActivePSetup().columnView || 1
  config.setValue(keys.column_view, columnView)
  return columnView > 0
}
