/** What readers seldom set for the printed edition: gestures, what shows on its pages, and what clears it away. */
import { ARTICLE_TITLE_BOX_MODE } from '../../../lib/config/paperSetupConstants'
import { app } from '../../../lib/core/AppValues'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig, getMainPSetup, strings } from '../../../lib/core/Services'
import { FolivoxHelper } from '../../../lib/user/FolivoxHelper'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { optionspageDeleteProcess } from '../../optionspage/deleteData'
import { restoreDefaults } from '../../optionspage/restoreDefaults'
import { SettingButton } from '../rows/SettingButton'
import { SettingCheckbox } from '../rows/SettingCheckbox'
import { SettingPicker } from '../rows/SettingPicker'
import { SettingsBaseManager, type SettingsSection } from './SettingsBaseManager'

const { keys } = FolivoxHelper.SP

/**
 * Builds the section from the configuration each time it is asked, and keeps nothing of its own
 * but the folding from the base class. The handlers write to the configuration and return the new
 * state, which the row then shows.
 */
export class SettingsFolivoxAdvanceManager extends SettingsBaseManager {
  /**
   * A folded section gives no rows at all, so they are made anew from the configuration when it is
   * unfolded.
   */
  override getSettings(): SettingsSection {
    return {
      label: strings('advance', { label: this.labels.ePaper }),
      ...this.getCollapsedParams(),
      data: this.isCollapsed() ? [] : this.#rows(),
    }
  }

  /**
   * The nine places have a fixed order. A new row needs a place of its own that is there in both
   * cases, with `undefined` when the row isn't wanted; filtering the list would shift the rows
   * behind it.
   */
  #rows(): SettingsSection['data'] {
    const main = getMainPSetup()
    const config = getFolivoxConfig()
    // Both gesture rows need the paper's setup to allow them and a tablet. The row for the zoom
    // also needs the tap with two fingers to be on, so it comes and goes with the row above it.
    const hasGestures = main.enableAdvancedGesturesMode && PlatformUtils.isTablet()
    return [
      main.showTabIndexModeCustomization ? (
        <SettingCheckbox
          key="tab_index_mode"
          label={strings('settings_tab_index_mode')}
          value={config.enableTabIndexMode}
          onChange={this.#toggleTabIndexMode}
        />
      ) : undefined,
      hasGestures ? (
        <SettingCheckbox
          key="two_fingers_tap_to_article"
          label={strings('settings_two_fingers_tap_to_article')}
          value={config.twoFingersTapToArticle}
          onChange={this.#toggleTwoFingersTap}
        />
      ) : undefined,
      hasGestures && config.twoFingersTapToArticle ? (
        <SettingCheckbox
          key="single_tap_to_zoom"
          label={strings('settings_single_tap_to_zoom')}
          value={config.singleTapToZoom}
          onChange={() => setFlag('singleTapToZoom', !config.singleTapToZoom)}
        />
      ) : undefined,
      main.enableArticleTypesCustomization ? (
        <SettingPicker<string>
          key="article_mode"
          label={strings('settings_article_mode')}
          value={config.showTypesArticle}
          values={[
            { value: '0', label: strings('settings_article_mode_only_text') },
            { value: '1', label: strings('settings_article_mode_text_and_graphics') },
            { value: '2', label: strings('settings_article_mode_all') },
          ]}
          button={strings('change')}
          onChange={types => config.setShowTypesArticle(types)}
        />
      ) : undefined,
      main.showNavigationButtonsLayoutCustomization ? (
        <SettingPicker<string>
          key="navigation_arrows"
          label={strings('settings_navigation_arrows')}
          value={config.pagesNavigationButtonsLayout}
          values={[
            { value: '1', label: strings('settings_navigation_arrows_always') },
            { value: '2', label: strings('settings_navigation_arrows_disapper') },
            { value: '0', label: strings('settings_navigation_arrows_never') },
          ]}
          button={strings('change')}
          onChange={layout => config.setValue(keys.pages_navigation_buttons_layout, layout)}
        />
      ) : undefined,
      main.showHighlightBehaviorCustomization && PlatformUtils.isTablet() ? (
        <SettingCheckbox
          key="article_highlight"
          label={strings('settings_article_highlight')}
          value={config.backgroundTimerArticleSelected === 0}
          onChange={toggleHighlight}
        />
      ) : undefined,
      areTitleBoxesAllowed() ? (
        <SettingCheckbox
          key="title_box"
          label={strings('settings_title_box')}
          value={config.titleBoxDebug}
          onChange={() => setFlag('titleBoxDebug', !config.titleBoxDebug)}
        />
      ) : undefined,
      <SettingButton
        key="restore_defaults"
        label={strings('settings_restore_defaults')}
        button={strings('reset')}
        onChange={restoreDefaults}
      />,
      <SettingButton
        key="clear_storage"
        label={strings('settings_clear_storage')}
        button={strings('clear')}
        onChange={this.#clearStorage}
      />,
    ]
  }

  /**
   * An arrow function in a field, as the row calls it without its object. The answer is read back
   * from the configuration after writing, so the box shows what is really held there.
   */
  readonly #toggleTabIndexMode = (): boolean => {
    const config = getFolivoxConfig()
    config.setEnableTabIndexMode(!config.enableTabIndexMode)
    this.updateUI()
    return config.enableTabIndexMode
  }

  /** With two fingers for articles, the tap with one is free for the zoom. */
  readonly #toggleTwoFingersTap = (): boolean => {
    // Both flags get the same value. Switching on turns the zoom on too, and switching off takes
    // it away, as its row vanishes and readers couldn't reach it any more. While this is on, the
    // zoom can still be switched alone. The redraw afterwards is what shows or hides that row.
    const isOn = !getFolivoxConfig().twoFingersTapToArticle
    setFlag('singleTapToZoom', isOn)
    setFlag('twoFingersTapToArticle', isOn)
    this.updateUI()
    return isOn
  }

  /** A reader who cancels stays here. */
  readonly #clearStorage = async (): Promise<void> => {
    // There are three outcomes: true, false, or undefined for a reader who cancels. A failure is
    // turned into undefined as well, so it also leaves the reader on this screen.
    const wantsLatest = await optionspageDeleteProcess().catch(() => undefined)
    if (wantsLatest === undefined) return
    // True fetches the latest edition, false opens the options page at its home tab. Test for
    // undefined first, as above, or a cancelled dialog would be taken for false.
    if (wantsLatest) EventRegister.emit('FOLIVOX_DOWNLOAD_LATEST_EDITION')
    else EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'home' })
    this.onNavigation('back')
  }
}

/**
 * Returns the state it has set, so that a checkbox row can use the call directly as its
 * `onChange`.
 */
function setFlag(
  name: 'singleTapToZoom' | 'twoFingersTapToArticle' | 'titleBoxDebug',
  isOn: boolean,
): boolean {
  getFolivoxConfig().set(name, isOn)
  return isOn
}

/** 0 keeps the mark. */
function toggleHighlight(): boolean {
  // The box is ticked when the stored time is 0. From a stored 5 the toggle writes 0 and returns
  // true; from 0 it writes the time of the main setup, say 5, and returns false. If that setup has
  // 0 itself, the box stays ticked.
  const config = getFolivoxConfig()
  const fadesAfter = config.backgroundTimerArticleSelected
    ? 0
    : getMainPSetup().backgroundTimerArticleSelected
  config.setValue(keys.background_timer_article_selected, fadesAfter)
  return fadesAfter === 0
}

/** Only for those who make the paper; others can switch them off. */
function areTitleBoxesAllowed(): boolean {
  // This and the next test come first because they hide the row even from those who have the flag
  // on.
  if (app.isLayoutDebug) return false
  if (getActivePSetup().showOpenArticleExtraOnTitleBox === ARTICLE_TITLE_BOX_MODE.NEVER) return false
  // The flag itself is the last way in: whoever has it on still sees the row and can switch it
  // off. For those who meet neither of the other conditions, the row is gone the next time the
  // section is built.
  return app.isDebug || NetworkUtils.isVelmoraIP() || getFolivoxConfig().titleBoxDebug
}
