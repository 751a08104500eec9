/** What readers prefer in the whole app, and what changes it. */

import { setFonts } from '../../views/shared/css/FontContext'
import { setDebugOperationsEnabled } from '../../views/shared/debug/DebugContext'
import { CustomAlert } from '../core/CustomAlert'
import { EventRegister } from '../core/EventRegister'
import { getActivePSetup, getMainPSetup, getRSSActivePSetup, strings } from '../core/Services'
import { PushTags } from '../push/PushTags'
import { DateUtils } from '../utils/DateUtils'
import { FontUtils } from '../utils/FontUtils'
import { PlatformUtils } from '../utils/PlatformUtils'
import { asInteger } from './preferenceRules'
import { keys, values } from './settings/keys'
import { readHints } from './settings/preferences'
import { addShare, countShares, type SharedIssue } from './settings/shareCounters'
import { paperStartsInRss, readerDecides } from './settings/startupSide'
import { UserNewsFeed } from './settings/UserNewsFeed'
import { nextSize } from './sizeSteps'
import { UserSettingsHelper } from './UserSettingsHelper'

const TODAY = 'YYYYMMDD'

export class UserConfig extends UserNewsFeed {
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
  /** "pSetup@server": opens another paper in the place of the app's own. */
  notificationEmail?: string

  async init(): Promise<true> {
    await this.load()
    this.initLayouts()
    this.layout = this.getLayout()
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
    const { appModeSelectionPageEnabled, appModeSelectionPageVersion = 0 } = getActivePSetup()
    const isNewVersion = appModeSelectionPageVersion > this.previousAppModeSelectionVersion
    const isShown = appModeSelectionPageEnabled === true && (isNewVersion || !this.userDefinedStartupMode)
    if (isShown) {
      this.setPaperDependentValue(keys.previous_app_mode_selection_version, appModeSelectionPageVersion)
    }
    return isShown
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

  setFontSize(fontSize: number): void {
    this.change({ fontSize }, keys.fullscreen_font_size)
    EventRegister.emit('ARTICLE_TEXT_ZOOM_CHANGE')
  }

  toggleFontSize(reverse = false, cycle = true): number {
    this.setFontSize(nextSize(this.fontSize, reverse, cycle))
    EventRegister.emit('TOGGLE_FULLSCREEN_FONT_SIZE')
    return this.fontSize
  }

  getAllowFontScaling(): boolean {
    return this.allowFontScaling ?? true
  }

  /** A value is the reader's answer to the question below; without one the preference flips. */
  toggleAllowFontScaling(forceValue?: boolean): boolean {
    const allowFontScaling = forceValue ?? !this.getAllowFontScaling()
    if (forceValue !== undefined) {
      this.change({ userAlreadySetAllowFontScale: true }, keys.user_already_set_allow_font_scaling)
    }
    this.change({ allowFontScaling }, keys.allow_font_scaling)
    setFonts({ allowFontScaling })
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

  async getShowedHints(): Promise<string[]> {
    return readHints((await this.getValue(keys.user_showed_hints)) ?? '')
  }

  isHintShown(key: string): boolean {
    return this.userShowedHints.includes(key)
  }

  setShowedHint(hint: string): void {
    if (this.isHintShown(hint)) return
    this.userShowedHints = [...this.userShowedHints, hint]
    this.setValue(keys.user_showed_hints, this.userShowedHints.join(';'))
  }

  tutorialAlreadyShowTrue(): void {
    this.change({ tutorialAlreadyShown: true }, keys.tutorial_already_shown)
  }

  setUserAlreadySetLocationPermission(): void {
    this.change({ userAlreadySetLocationPermission: true }, keys.user_already_set_location_permission)
  }

  setResetConsentDate(resetConsentDate: string): void {
    this.change({ resetConsentDate }, keys.reset_consent_date)
  }

  deleteResetConsentDate(): Promise<void> {
    this.resetConsentDate = undefined
    return UserSettingsHelper.removeItem(keys.reset_consent_date)
  }

  // Shares

  getShareCounters(issue: string, edition: string): number {
    return countShares(this.maxShareCounters, today(issue, edition))
  }

  async incrementShareCounters(issue: string, edition: string): Promise<void> {
    const maxShareCounters = addShare(this.maxShareCounters, today(issue, edition))
    await this.change({ maxShareCounters }, keys.max_shares_counters)
  }

  // Push messages

  setPushNotificationsState(pushNotificationsEnabled: boolean): void {
    this.change({ pushNotificationsEnabled }, keys.push_notifications_enabled)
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
    this.change({ lastEpaperLayoutConfig }, keys.last_epaper_layout_config)
  }

  /** They will be fetched from the server again. */
  resetLastEpaperLayoutConfig(): Promise<void> {
    this.lastEpaperLayoutConfig = undefined
    return UserSettingsHelper.removeItem(keys.last_epaper_layout_config)
  }

  setStartedAsTablet(startedAsTablet: boolean): void {
    this.change({ startedAsTablet }, keys.started_as_tablet)
  }

  // For those who look for faults

  setForceLayoutSubStyle(forceLayoutSubStyle: string): void {
    this.change({ forceLayoutSubStyle }, keys.force_layout_sub_style)
  }

  getForceLayoutSubStyle(): Promise<string | undefined> {
    return this.getValue(keys.force_layout_sub_style)
  }

  setEnableDebugOverlay(enableDebugOverlay: boolean): void {
    setDebugOperationsEnabled(enableDebugOverlay)
    this.change({ enableDebugOverlay }, keys.debug_overlay)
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

function today(issue: string, edition: string): SharedIssue {
  const { xpaper = '' } = getActivePSetup()
  return { paper: xpaper, edition, issue, date: DateUtils.getTodayString(TODAY) }
}
