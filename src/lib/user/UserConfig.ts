/** What readers prefer in the whole app, and what changes it. */
import { once } from 'es-toolkit'
import { strings } from '../../locale/strings'
import { getActivePSetup, getMainPSetup, getRSSActivePSetup } from '../config/loadedSetups'
import { nameOnDevice } from '../config/paperCodes'
import { app } from '../core/AppValues'
import { CustomAlert } from '../core/CustomAlert'
import { setDebugOperationsEnabled } from '../core/debugOperations'
import { EventRegister } from '../core/EventRegister'
import { PushTags } from '../push/PushTags'
import { setFonts } from '../style/fonts'
import { DateUtils } from '../utils/DateUtils'
import { FontUtils } from '../utils/FontUtils'
import { parseJson } from '../utils/json'
import { PlatformUtils } from '../utils/PlatformUtils'
import { asInteger } from './preferenceRules'
import { keys, values } from './settings/keys'
import { allLayouts, type ListLayout, paperLayouts } from './settings/listLayouts'
import { newsLayout, newsLayoutKey } from './settings/preferences'
import { addShare, countShares, type SharedIssue } from './settings/shareCounters'
import { paperStartsInRss, readerDecides } from './settings/startupSide'
import { UserValues } from './settings/UserValues'
import { nextSize } from './sizeSteps'
import { UserSettingsHelper } from './UserSettingsHelper'

const TODAY = 'YYYYMMDD'

export class UserConfig extends UserValues {
  override lastEpaperLayoutConfig: string | undefined = ''
  override startedAsTablet = false
  override appSubLayoutChanged = false
  override userShowedHints: string[] = []

  /** The side on which the reader wants the app to open, and when that was decided. */
  userDefinedStartupMode?: string
  userDefinedStartupModeTimestamp = ''
  /** Decided at each start. */
  startInRss = false
  shouldShowSelectionScreen = false
  /** Of the page on which readers choose a side, as last shown. */
  previousAppModeSelectionVersion = -1

  userDefinedPushTags = ''

  // The news feed's lists and the categories on the reader's own page
  layoutsAvailable: ListLayout[] = []
  layout?: ListLayout
  selectedMyHomeCategories?: string[]

  async init(): Promise<true> {
    await this.load(getActivePSetup())
    this.initLayouts()
    await this.initStartupSide()
    await this.initPushTags()
    this.selectedMyHomeCategories = await this.getSelectedMyHomeCategory()
    await this.retrieveNotificationEmail()
    return true
  }

  // The side on which the app opens

  private async initStartupSide(): Promise<void> {
    this.userDefinedStartupMode = await this.takeOver(keys.user_defined_startup_mode)
    this.userDefinedStartupModeTimestamp =
      (await this.takeOver(keys.user_defined_startup_mode_timestamp)) ?? ''
    this.startInRss = this.willStartInRss()
    const version = asInteger((await this.takeOver(keys.previous_app_mode_selection_version)) ?? '')
    this.previousAppModeSelectionVersion = Number.isNaN(version) ? -1 : version
    this.shouldShowSelectionScreen = this.showSelectionScreen()
  }

  /** Earlier versions of the app kept one value for all papers: the first paper that is open gets it. */
  private async takeOver(key: string): Promise<string | undefined> {
    const own = await this.getPaperDependentValue(key)
    const shared = await this.getValue(key)
    if (!own && shared) await this.setPaperDependentValue(key, shared)
    if (shared) UserSettingsHelper.removeItem(key)
    return own ?? shared
  }

  _shouldRespectUserDefinedStartupMode(): boolean {
    const { userDefinedStartupMode: side, userDefinedStartupModeTimestamp: time } = this
    return readerDecides({ side, time }, getActivePSetup())
  }

  willStartInRss(): boolean {
    return this._shouldRespectUserDefinedStartupMode()
      ? this.userDefinedStartupMode === values.rss
      : paperStartsInRss(getRSSActivePSetup())
  }

  /** Once for each new version of the page, and as long as the reader has chosen no side. */
  showSelectionScreen(): boolean {
    const { appModeSelectionPageEnabled, appModeSelectionPageVersion } = getActivePSetup()
    const isNewVersion = appModeSelectionPageVersion > this.previousAppModeSelectionVersion
    return appModeSelectionPageEnabled === true && (isNewVersion || !this.userDefinedStartupMode)
  }

  /** The reader has the page before him. */
  setSelectionScreenShown(): void {
    const { appModeSelectionPageVersion } = getActivePSetup()
    this.setPaperDependentValue(keys.previous_app_mode_selection_version, appModeSelectionPageVersion)
  }

  defineStartupMode(mode: string): void {
    this.startInRss = mode === values.rss
    this.userDefinedStartupMode = mode
    this.userDefinedStartupModeTimestamp = DateUtils.getCurrentDateString()
    this.setPaperDependentValue(keys.user_defined_startup_mode, mode)
    this.setPaperDependentValue(
      keys.user_defined_startup_mode_timestamp,
      this.userDefinedStartupModeTimestamp,
    )
  }

  setRssAsStartupMode(): void {
    this.defineStartupMode(values.rss)
  }

  setFolivoxAsStartupMode(): void {
    this.defineStartupMode(values.folivox)
  }

  /** From the next start on. */
  resetStartupMode(): void {
    this.userDefinedStartupMode = undefined
    this.resetPaperDependentValue(keys.user_defined_startup_mode)
    this.resetPaperDependentValue(keys.user_defined_startup_mode_timestamp)
  }

  // The size of texts

  /** Of articles' texts as they are drawn: they can follow the text size that is set on the device. */
  getFontSize(): number {
    const factor = FontUtils.getSystemFontScaleFactor(
      this.getAllowFontScaling(),
      PlatformUtils.info.fontScale,
    )
    return this.fontSize * factor
  }

  /** Open articles follow. */
  setFontSize(fontSize: number): void {
    this.set('fontSize', fontSize)
    EventRegister.emit('ARTICLE_TEXT_ZOOM_CHANGE')
    EventRegister.emit('TOGGLE_FULLSCREEN_FONT_SIZE')
  }

  toggleFontSize(reverse = false, cycle = true): number {
    this.setFontSize(nextSize(this.fontSize, reverse, cycle))
    return this.fontSize
  }

  getAllowFontScaling(): boolean {
    return this.allowFontScaling ?? true
  }

  /** A value is the reader's answer to the question below; without one the preference flips. */
  toggleAllowFontScaling(forceValue?: boolean): boolean {
    const allowFontScaling = forceValue ?? !this.getAllowFontScaling()
    if (forceValue !== undefined) {
      this.set('userAlreadySetAllowFontScale', true)
    }
    this.set('allowFontScaling', allowFontScaling)
    setFonts({ allowFontScaling })
    // Articles have their sizes from here, texts and pictures alike.
    EventRegister.emit('TOGGLE_FULLSCREEN_FONT_SIZE')
    EventRegister.emit('TOGGLE_FOLIVOX_GRAPH_SIZE')
    return allowFontScaling
  }

  /** Resolves with the reader's answer. */
  showAllowFontScalingModal(): Promise<boolean> {
    return new Promise(resolve => {
      const button = (text: string, answer: boolean) => ({
        text,
        onPress: () => resolve(this.toggleAllowFontScaling(answer)),
      })
      CustomAlert.alert(
        strings('msg_font_scaling_title'),
        strings('msg_font_scaling'),
        [button(strings('btn_no'), false), button(strings('btn_yes'), true)],
        { cancelable: false, dontUseModal: true },
      )
    })
  }

  // What the reader has already seen and answered

  isHintShown(key: string): boolean {
    return this.userShowedHints.includes(key)
  }

  setShowedHint(hint: string): void {
    if (this.isHintShown(hint)) return
    this.set('userShowedHints', [...this.userShowedHints, hint])
  }

  tutorialAlreadyShowTrue(): void {
    this.set('tutorialAlreadyShown', true)
  }

  setUserAlreadySetLocationPermission(): void {
    this.set('userAlreadySetLocationPermission', true)
  }

  setResetConsentDate(resetConsentDate: string): void {
    this.set('resetConsentDate', resetConsentDate)
  }

  deleteResetConsentDate(): Promise<void> {
    this.resetConsentDate = undefined
    return UserSettingsHelper.removeItem(keys.reset_consent_date)
  }

  // The layout of the news feed's lists

  initLayouts(): void {
    this.layoutsAvailable = allLayouts()
    this.layout = this.getLayout()
  }

  /** The reader's choice among those that the paper offers, in the paper's order. A paper that offers none has all. */
  getLayout(): ListLayout | undefined {
    const offered = paperLayouts
      .offered()
      .split(',')
      .flatMap(id => this.layoutConfig({ id }) ?? [])
    if (offered.length > 0) this.layoutsAvailable = offered
    return this.layoutsAvailable.find(({ id }) => id === this.selectedLayoutId) ?? this.layoutsAvailable[0]
  }

  layoutConfig(layout: { id: string }): ListLayout | undefined {
    return this.layoutsAvailable.find(({ id }) => id === layout.id)
  }

  nextLayout(currentLayout?: Pick<ListLayout, 'id'>): ListLayout | undefined {
    const current = this.layoutsAvailable.findIndex(({ id }) => id === currentLayout?.id)
    return this.layoutsAvailable[current + 1] ?? this.layoutsAvailable[0]
  }

  toggleLayout(): ListLayout | undefined {
    this.layout = this.nextLayout(this.layout)
    if (this.layout) {
      this.selectedLayoutId = this.layout.id
      UserSettingsHelper.toggleLayout(this.layout.id)
    }
    EventRegister.emit('TOGGLE_LAYOUT', {})
    return this.layout
  }

  /** The news feed has been downloaded for the paper's present layout. */
  storeNewSubLayout(): void {
    this.appSubLayoutChanged = false
    this.setValue(newsLayoutKey(), newsLayout())
  }

  // The reader's own page

  getSelectedMyHomeKey(): string {
    const paper = nameOnDevice(getRSSActivePSetup())
    return paper ? `${paper}_${keys.selected_my_home_categories}` : keys.selected_my_home_categories
  }

  async getSelectedMyHomeCategory(): Promise<string[]> {
    return readTexts(await this.getValue(this.getSelectedMyHomeKey()))
  }

  /** Earlier versions of the app kept one list for all papers. */
  async migrateSelectedMyHomeCategories(): Promise<void> {
    const key = this.getSelectedMyHomeKey()
    const shared = await this.getValue(keys.selected_my_home_categories)
    if (!shared || key === keys.selected_my_home_categories) return
    await this.setValue(key, shared)
    // Where it could not be stored, the next start tries again.
    if ((await this.getValue(key)) !== shared) return
    await UserSettingsHelper.removeItem(keys.selected_my_home_categories)
    this.selectedMyHomeCategories = readTexts(shared)
  }

  addSelectedMyHomeCategory(category: string): void {
    if (!this.selectedMyHomeCategories || this.selectedMyHomeCategories.includes(category)) return
    this.setMyHomeCategories([...this.selectedMyHomeCategories, category])
  }

  removeSelectedMyHomeCategory(category: string): void {
    if (!this.selectedMyHomeCategories?.includes(category)) return
    this.setMyHomeCategories(this.selectedMyHomeCategories.filter(selected => selected !== category))
  }

  private setMyHomeCategories(categories: string[]): void {
    this.selectedMyHomeCategories = categories
    this.setValue(this.getSelectedMyHomeKey(), categories)
  }

  // Shares

  getShareCounters(issue: string, edition: string): number {
    return countShares(this.maxShareCounters, today(issue, edition))
  }

  async incrementShareCounters(issue: string, edition: string): Promise<void> {
    const maxShareCounters = addShare(this.maxShareCounters, today(issue, edition))
    await this.set('maxShareCounters', maxShareCounters)
  }

  // Push messages

  setPushNotificationsState(pushNotificationsEnabled: boolean): void {
    this.set('pushNotificationsEnabled', pushNotificationsEnabled)
  }

  /** `dataset` is the paper's offer that the reader chose from. */
  setUserDefinedPushTags(tags = '', dataset = ''): void {
    this.userDefinedPushTags = tags
    this.setValue(keys.user_defined_push_tags_dataset, dataset)
    this.setValue(keys.user_defined_push_tags, tags)
  }

  private async initPushTags(): Promise<void> {
    const { pushTags } = getMainPSetup()
    const tags = await this.getValue(keys.user_defined_push_tags)
    const dataset = await this.getValue(keys.user_defined_push_tags_dataset)
    this.setUserDefinedPushTags(PushTags.mergeTags(tags, pushTags, dataset), pushTags)
  }

  // The printed edition's buttons, as loaded last

  setLastEpaperLayoutConfig(lastEpaperLayoutConfig: string): void {
    this.set('lastEpaperLayoutConfig', lastEpaperLayoutConfig)
  }

  /** They will be fetched from the server again. */
  resetLastEpaperLayoutConfig(): Promise<void> {
    this.lastEpaperLayoutConfig = undefined
    return UserSettingsHelper.removeItem(keys.last_epaper_layout_config)
  }

  setStartedAsTablet(startedAsTablet: boolean): void {
    this.set('startedAsTablet', startedAsTablet)
  }

  // For those who look for faults

  setForceLayoutSubStyle(forceLayoutSubStyle: string): void {
    this.set('forceLayoutSubStyle', forceLayoutSubStyle)
  }

  getForceLayoutSubStyle(): Promise<string | undefined> {
    return this.getValue(keys.force_layout_sub_style)
  }

  setEnableDebugOverlay(enableDebugOverlay: boolean): void {
    setDebugOperationsEnabled(enableDebugOverlay)
    this.set('enableDebugOverlay', enableDebugOverlay)
  }

  get notificationEmail(): string | undefined {
    return app.notificationEmail
  }
  set notificationEmail(email) {
    app.notificationEmail = email
  }

  getNotificationEmail(): Promise<string | undefined> {
    return UserSettingsHelper.getStandardUserDefaultsValue(keys.notification_email)
  }

  async retrieveNotificationEmail(): Promise<string> {
    this.notificationEmail = (await this.getNotificationEmail()) ?? ''
    return this.notificationEmail
  }

  setNotificationEmail(email: string): void {
    this.notificationEmail = email
    UserSettingsHelper.setStandardUserDefaultsValue(keys.notification_email, email)
  }

  resetNotificationEmail = (): void => {
    this.notificationEmail = ''
    UserSettingsHelper.clearItemFromDefaultPreferences(keys.notification_email)
  }
}

export const getUserSettings = once(() => new UserConfig())

function today(issue: string, edition: string): SharedIssue {
  const { xpaper } = getActivePSetup()
  return { paper: xpaper, edition, issue, date: DateUtils.getTodayString(TODAY) }
}

function readTexts(json?: string): string[] {
  const list = parseJson(json)
  return Array.isArray(list) ? list.map(String) : []
}
