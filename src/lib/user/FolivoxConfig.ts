/** What readers prefer in the printed edition, and what changes it. */

import { once } from 'es-toolkit'
import { getAudio, getLocaleConfig } from '../../locale/LocaleConfig'
import { parseXpSetup } from '../config/extraPapers'
import { getActivePSetup, type PSetup } from '../config/loadedSetups'
import { markOf, nameOnDevice } from '../config/paperCodes'
import { paperCopies } from '../config/paperCopies'
import {
  FOLIVOX_START_MODE,
  PAGES_NAVIGATION_BUTTONS_LAYOUT,
  SHOW_TYPES_ARTICLE,
} from '../config/paperSetupConstants'
import { EventRegister } from '../core/EventRegister'
import { translationsAvailable } from '../core/epaper/translationLanguages'
import { NavigationService } from '../navigation/NavigationService'
import { DateUtils } from '../utils/DateUtils'
import { DeviceUtils } from '../utils/DeviceUtils'
import { FontUtils } from '../utils/FontUtils'
import { isList, isRecord, listOf, parseJson, parseRecord } from '../utils/json'
import { Logger } from '../utils/Logger'
import { OptionalPackages } from '../utils/OptionalPackages'
import { PlatformUtils } from '../utils/PlatformUtils'
import { FolivoxHelper } from './FolivoxHelper'
import { FolivoxValues, type TranslationLanguage } from './folivox/FolivoxValues'
import { keys, stateKeys, values } from './folivox/keys'
import { accessibilityModeKey, folivoxPreferences, preferredEditionKey } from './folivox/preferences'
import { NORMAL_SIZE, nextSize } from './sizeSteps'
import { getUserSettings } from './UserConfig'

/**
 * Holds the printed edition's preferences as fields and writes their changes to the store. What
 * others own is passed on: the text size to the user settings, the spoken language to the audio,
 * the favourite edition to the native options page. init has to run before the synchronous getters
 * are used, since it fills the fields they read.
 */
export class FolivoxConfig extends FolivoxValues {
  async init(): Promise<true> {
    // load comes first, as initSpeech needs the chosen language from it. A missing list of
    // languages is fetched beside the start, so a slow server doesn't hold it up.
    await this.load(getActivePSetup())
    this.translationsAvailable = await storedLanguages(getActivePSetup())
    if (this.translationsAvailable.length === 0) this.askForLanguages()
    this.initSpeech()
    return true
  }

  /** By key, as pages of the paper do it. Doesn't wait for the store. */
  setValue(key: string, value: string | number): void {
    const text = String(value)
    if (key === keys.css_theme) {
      // The restart waits until the theme is stored; sooner, the old one could be read again.
      this.setTheme(text).then(NavigationService.restart)
    } else if (key === keys.current_translation_language) {
      if (text === values.no_translation) this.resetCurrentTranslationLanguage()
      else this.setCurrentTranslationLanguage(text)
    } else if (key === keys.font_size) {
      // The user settings own the size, and the field copies it after the change. "abc" parses to
      // NaN and "0" to 0; both are falsy and give NORMAL_SIZE.
      getUserSettings().setFontSize(Number.parseInt(text, 10) || NORMAL_SIZE)
      this.fontSize = getUserSettings().fontSize
    } else {
      this.put(key, text)
      if (key === keys.epaper_start_mode) this.setReadMode(text === FOLIVOX_START_MODE.READ)
      if (key === keys.network) this.setNetworkTimestamp()
      if (key === keys.favorite_edition) this.tellOptionsPage()
    }
  }

  async clearAll(): Promise<void> {
    getUserSettings().setFontSize(NORMAL_SIZE)
    await Promise.all([this.clear(), getUserSettings().resetLastEpaperLayoutConfig()])
  }

  /** As before the first start: nothing is left of the reader. */
  async reset(): Promise<void> {
    // Clearing has to be finished before init reads, or old values would come back into the
    // fields.
    await this.clearAll()
    await this.init()
  }

  /** Back to what the paper decides. The reader's place, his logins and what else lies beside the settings stay. */
  async restoreDefaults(): Promise<void> {
    getUserSettings().setFontSize(NORMAL_SIZE)
    const settings = Object.values(keys).filter(key => !stateKeys.includes(key))
    const ofPaper = [preferredEditionKey(), accessibilityModeKey()]
    // The text size lies with the user settings and was reset above. All removals must be done
    // before init fills the fields again, and the options page is told last, from the fresh
    // fields.
    await Promise.all([...settings, ...ofPaper].map(key => this.removeValue(key)))
    await this.init()
    this.tellOptionsPage()
  }

  // Translations

  /** Once the server has told them, they are read from the store. */
  async initTranslationsAvailable(paper = getActivePSetup()): Promise<TranslationLanguage[]> {
    // An empty stored list counts as no answer, so the server is asked again.
    const stored = await storedLanguages(paper)
    if (stored.length > 0) return stored
    const { languages } = await translationsAvailable(paper)
    const known = readLanguages(languages)
    // Only a list is stored, without the entries that isLanguage refuses. Any other answer leaves
    // the store as it was, so a later call asks once more.
    if (isList(languages)) paperCopies.languages.setText(nameOnDevice(paper), JSON.stringify(known))
    return known
  }

  /** Nobody waits for them. */
  private async askForLanguages(): Promise<void> {
    const paper = getActivePSetup()
    if (!paper.translationAvailable) return
    try {
      const languages = await this.initTranslationsAvailable(paper)
      // The reader may have opened another paper during the wait. The languages are stored under
      // their own paper by then, but mustn't become those of the open one.
      if (nameOnDevice(paper) !== nameOnDevice(getActivePSetup())) return
      // Copied before the change, so listeners can compare old and new. The spread takes the
      // fields, not the methods.
      const previousConfig = { ...this }
      this.translationsAvailable = languages
      // An article may be open: it gets its button.
      EventRegister.emit('FOLIVOX_CONFIG_CHANGE', { previousConfig })
    } catch (error) {
      Logger.warn('The languages of translations aren’t known:', error)
    }
  }

  /** The server is asked anew. */
  async resetTranslationAvailable(): Promise<void> {
    const paper = getActivePSetup()
    // Both removals must be over before the question, since initTranslationsAvailable returns
    // stored languages without asking. Until the answer comes, isTranslationAvailable is false.
    await FolivoxHelper.removeItem(keys.translation_available)
    await paperCopies.languages.remove(nameOnDevice(paper))
    this.translationsAvailable = []
    this.askForLanguages()
  }

  isTranslationAvailable(): boolean {
    return (
      getActivePSetup().translationAvailable &&
      this.translationsAvailable.length > 0 &&
      this.currentTranslationLanguage !== values.translation_disabled
    )
  }

  /** Articles are translated into the language and read aloud in it. */
  setCurrentTranslationLanguage(language: string): void {
    this.set('currentTranslationLanguage', language)
    this.set('lastTranslationLanguage', language)
    // translation_disabled is a choice but no language, so the audio keeps the one it had.
    if (language !== values.translation_disabled) getAudio().setLanguage(language)
  }

  async resetCurrentTranslationLanguage(): Promise<void> {
    // Field and speech change before the wait, so setValue, which doesn't wait, still takes effect
    // at once.
    this.currentTranslationLanguage = ''
    speakInterfaceLanguage()
    await FolivoxHelper.removeItem(keys.current_translation_language)
  }

  /**
   * Where the paper offers translations but none is chosen, or they are disabled, the audio is
   * left as it is.
   */
  private initSpeech(): void {
    if (!getActivePSetup().translationAvailable) {
      speakInterfaceLanguage()
    } else if (!['', values.translation_disabled].includes(this.currentTranslationLanguage)) {
      getAudio().setLanguage(this.currentTranslationLanguage)
    }
  }

  /** The buttons' layout of a paper setup, as the server sent it. */
  setLayout(pSetup: string, layout: object): void {
    paperCopies.buttons.setText(pSetup, JSON.stringify(layout))
  }

  async getLayout(pSetup: string): Promise<object | undefined> {
    const text = await paperCopies.buttons.getText(pSetup)
    return text ? parseRecord(text) : undefined
  }

  // Editions

  async getFavEdi(): Promise<string | undefined> {
    await this.loadFavoriteEdition()
    return this.getFavEdiSync()
  }

  /**
   * The field holds edition and paper setup in one text: "North|sample" gives "North" here and
   * "sample" in getFavEdiPSetupSync. An empty field gives undefined, and nothing is fetched;
   * getFavEdi does that.
   */
  getFavEdiSync(): string | undefined {
    return this.favoriteEdition?.split('|')[0] || undefined
  }

  /** The paper setup that the favourite edition belongs to. */
  async getFavEdiPSetup(): Promise<string | undefined> {
    await this.loadFavoriteEdition()
    return this.getFavEdiPSetupSync()
  }

  getFavEdiPSetupSync(): string | undefined {
    return this.favoriteEdition?.split('|')[1]
  }

  /** That of the paper in use, or one of its extra papers: others can have an edition of the same name. */
  getOwnFavEdi(): string | undefined {
    const { pSetup = '', paper = '' } = getActivePSetup()
    const chosenIn = this.getFavEdiPSetupSync()
    // A choice stored without a setup, such as "North", counts as the open paper's own. Otherwise
    // both setups must lead to the same main paper, and the open paper's code must carry no mark.
    const isOwn = !chosenIn || (mainOf(chosenIn) === mainOf(pSetup) && !markOf(paper))
    return isOwn ? this.getFavEdiSync() : undefined
  }

  /** Once found, it serves for all papers. */
  async getPrefEdi(udb?: string): Promise<string | undefined> {
    // While the store has no edition the field stays empty, so the next call with a udb looks
    // again. Without a udb only what is in memory is given.
    if (!this.prefEdi && udb) this.prefEdi = String((await this.getValue(preferredEditionKey(udb))) ?? '')
    return this.prefEdi || undefined
  }

  resetPrefEdi(): Promise<void> {
    return this.removeValue(preferredEditionKey())
  }

  resetEditionFromCalling(): Promise<void> {
    return this.removeValue(keys.edition_from_calling)
  }

  private async loadFavoriteEdition(): Promise<void> {
    this.favoriteEdition ||= (await FolivoxHelper.getItem(keys.favorite_edition)) ?? ''
  }

  private tellOptionsPage(): void {
    if (!getActivePSetup().showNativeOptionsPage) return
    OptionalPackages.getNativeOptionsPage().Methods?.setFavoriteEdition(this.getOwnFavEdi())
  }

  // Downloads

  setNetworkTimestamp(): void {
    this.set('networkTimestamp', DateUtils.getCurrentDateString())
  }

  /** The reader's choice ends when the paper decides anew. */
  checkNetworkTimestamp(pSetupTimestamp?: string): void {
    if (!this.networkTimestamp || !pSetupTimestamp) return
    // Digits from year to second sort as text as they do in time. A choice at "20240105070000"
    // outlasts the paper's "2024-01-05" but not its "2024-01-06"; at the same second the reader's
    // choice stays.
    if (this.networkTimestamp >= asDateString(pSetupTimestamp)) return
    // Read as if the store were empty, which leaves the decision to the paper's setup.
    const network = folivoxPreferences.network.read({ stored: () => '', setup: getActivePSetup() })
    this.store(keys.network, '')
    // The time moves on to now, so a paper timestamp that has passed doesn't take effect a second
    // time.
    this.setNetworkTimestamp()
    this.network = network
  }

  setLimit(limit: number): void {
    this.set('limit', limit)
  }

  dontShowAgainDownloadTip(): void {
    this.set('showDownloadTip', false)
  }

  setLastDbNetwork(network: string | number): void {
    this.setValue(keys.lastDbNetwork, network)
  }

  setLastDbDownloadSpeed(speed: number): void {
    this.setValue(keys.lastDbDownloadSpeed, speed)
  }

  // Look and sizes

  /** Resolves when it is stored. */
  setTheme(theme: string): Promise<void> {
    return this.set('cssTheme', theme)
  }

  setGraphSize(graphSize: number | string): void {
    this.set('graphSize', Number.parseInt(String(graphSize), 10))
  }

  /** As large as it is drawn: it can follow the person's text size. */
  getGraphSize(): number {
    // The stored size is free of the device's scale, which is applied only here: at a device scale
    // of 1.5, 125 is drawn as 162.5 if texts may follow the device, otherwise as 125.
    const follows = getUserSettings().getAllowFontScaling()
    return this.graphSize * FontUtils.getSystemFontScaleFactor(follows, PlatformUtils.info.fontScale)
  }

  toggleGraphSize(reverse = false, cycle = true): number {
    // The field changes before the store is waited for, so listeners of both events already find
    // the new size. The result is the stored size, not the drawn one.
    this.setGraphSize(nextSize(this.graphSize, reverse, cycle))
    EventRegister.emit('TOGGLE_FOLIVOX_GRAPH_SIZE')
    EventRegister.emit('ARTICLE_GRAPHIC_ZOOM_CHANGE')
    return this.graphSize
  }

  getFontSize(): number {
    return getUserSettings().fontSize
  }

  setFullscreen(fullscreen: boolean, isLandscape: boolean): void {
    const side = isLandscape ? 'landscape' : 'portrait'
    this.articleFullscreen = { ...this.articleFullscreen, [side]: fullscreen }
    this.isPortraitFullscreenChosen ||= !isLandscape
    // One field holds both sides, but each has its own key, so only the side that changed is
    // written, as 0 or 1.
    this.store(
      isLandscape ? keys.article_fullscreen_landscape : keys.article_fullscreen_portrait,
      Number(fullscreen),
    )
  }

  // Gestures, reading and articles

  /** Counts the hints that are shown; after the last one there are none any more. */
  shouldShowTwoFingersTapHint(): boolean {
    const { twoFingersTapHintEnabled, twoFingersTapMaxHints } = getActivePSetup()
    if (!twoFingersTapHintEnabled || !this.twoFingersTapHintEnabled) return false
    if (this.twoFingersTapHintCount >= twoFingersTapMaxHints) {
      this.disableTwoFingersTapHint()
      return false
    }
    // Each call that returns true counts as a hint shown, so ask only when about to show it. With
    // a maximum of 3, three calls return true; the fourth switches the hints off.
    const twoFingersTapHintCount = this.twoFingersTapHintCount + 1
    this.set('twoFingersTapHintCount', twoFingersTapHintCount)
    return true
  }

  disableTwoFingersTapHint(): void {
    this.set('twoFingersTapHintEnabled', false)
  }

  setReadMode(readModeEnabled: boolean): void {
    this.set('readModeEnabled', readModeEnabled)
  }

  setAccessibilityMode(accessibilityModeEnabled: boolean): void {
    this.set('accessibilityModeEnabled', accessibilityModeEnabled)
  }

  setArchiveMode(enabled: boolean): void {
    this.archiveModeEnabled = enabled
  }

  setShowTypesArticle(showTypesArticle: string): void {
    this.set('showTypesArticle', showTypesArticle)
  }

  isArticleModeShowTextAndGraph(): boolean {
    return this.showTypesArticle === SHOW_TYPES_ARTICLE.TEXT_AND_GRAPH
  }

  isArticleModeShowAll(): boolean {
    return this.showTypesArticle === SHOW_TYPES_ARTICLE.ALL
  }

  setEnableArticleExtras(enableArticleExtras: boolean): void {
    this.set('enableArticleExtras', enableArticleExtras)
  }

  setEnableTabIndexMode(enableTabIndexMode: boolean): void {
    this.set('enableTabIndexMode', enableTabIndexMode)
  }

  pagesNavigationButtonsHidden(): boolean {
    return this.pagesNavigationButtonsLayout === PAGES_NAVIGATION_BUTTONS_LAYOUT.HIDDEN
  }

  pagesNavigationButtonsAnimated(): boolean {
    return this.pagesNavigationButtonsLayout === PAGES_NAVIGATION_BUTTONS_LAYOUT.ANIMATED
  }

  // The reader's doings

  /** Work in the background is none of the reader's. */
  setLastOperationTimestamp(): void {
    if (!DeviceUtils.isAppActive()) return
    this.set('lastOperationTimestamp', Date.now())
  }

  resetSocialLoginPlatform(): Promise<void> {
    return this.removeValue(keys.social_login_platform)
  }
}

/**
 * One instance, built at the first call and shared by all callers, so a field changed by one is
 * seen by the others.
 */
export const getFolivoxConfig = once(() => new FolivoxConfig())

function speakInterfaceLanguage(): void {
  getAudio().setLocale(getLocaleConfig().getCurrentLocale())
}

/** "2024-01-05 07:00:00" as "20240105070000": papers write it in both ways. */
function asDateString(time: string): string {
  // Digits after the seconds are cut and missing ones become zeros: "2024-01-05" gives
  // "20240105000000". checkNetworkTimestamp relies on this equal length.
  return time.replace(/\D/g, '').slice(0, DATE_STRING_LENGTH).padEnd(DATE_STRING_LENGTH, '0')
}

const DATE_STRING_LENGTH = 14

/**
 * An extra paper's setup leads to its main paper, so the two can share a favourite edition.
 */
const mainOf = (pSetup: string) => parseXpSetup(pSetup).mainpSetup

async function storedLanguages(paper: PSetup): Promise<TranslationLanguage[]> {
  return readLanguages(parseJson(await paperCopies.languages.getText(nameOnDevice(paper))))
}

function readLanguages(value: unknown): TranslationLanguage[] {
  // Entries are judged singly: one without a textual language and name is dropped, and the others
  // stay.
  return listOf(value).filter(isLanguage)
}

function isLanguage(value: unknown): value is TranslationLanguage {
  return isRecord(value) && typeof value.language === 'string' && typeof value.name === 'string'
}
