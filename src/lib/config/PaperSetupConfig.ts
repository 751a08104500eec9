/** The settings of one paper setup, each as a typed field, and what the server reports about it while the app runs. */
import { ATTConfig } from '../consent/ATTConfig'
import { IubendaConfig } from '../consent/IubendaConfig'
import { OsanoConfig } from '../consent/OsanoConfig'
import { API } from '../core/API'
import { getAppPSetup } from '../core/AppValues'
import type { FileSource } from '../store/fileNames'
import { getUserSettings } from '../user/UserConfig'
import { NetworkUtils } from '../utils/NetworkUtils'
import { StorageUtils } from '../utils/StorageUtils'
import { FeedbackConfig } from './FeedbackConfig'
import { LoginStatus } from './LoginStatus'
import { PaperSetupBaseConfig, type SetupMap } from './PaperSetupBaseConfig'
import { codeOnDevice } from './paperCodes'
import { getDifferences, KEYS_LAYOUT_UPDATE, KEYS_NO_UPDATE, KEYS_REQUIRE_RESTART } from './paperSetupChanges'
import { keys } from './settings/keys'
import { type PaperSettings, readPaperSettings } from './settings/paperSettings'
import type { SetupTexts } from './settings/rules'
import { hasNewsFeed, hasPrintedEdition, NO_TIME } from './settings/startUp'
import { AdobeAnalyticsConfig } from './trackers/AdobeAnalyticsConfig'
import { BlueConicConfig } from './trackers/BlueConicConfig'
import { ChartbeatConfig } from './trackers/ChartbeatConfig'
import { MatomoConfig } from './trackers/MatomoConfig'
import { MatomoTrackerConfig } from './trackers/MatomoTrackerConfig'

/** All that is there once `init` has succeeded. */
type InitialisedFields = PaperSettings & {
  loginStatus: LoginStatus
  chartbeatConfig: ChartbeatConfig
  attConfig: ATTConfig
}

/** What can change while a setup is in use, with the keys of the setup. */
const CHANGING_SETTINGS = {
  lastIssue: keys.last_issue,
  lastEdition: keys.last_edition,
  lastPSetup: keys.last_pSetup,
  demoIssue: keys.demo_issue,
  rssIndexFileTime: keys.rss_index_file_time,
  customLanguagePackFileTime: keys.custom_language_pack_file_time,
  customFontsFileTime: keys.custom_fonts_file_time,
  rnStyles: keys.rn_styles,
  rnStylesFileTime: keys.rn_styles_file_time,
  sslCertificateFileTime: keys.ssl_certificate_file_time,
  isAllowedIP: keys.is_allowed_ip,
  cdnEnabled: keys.cdn_enabled,
  cdnServer: keys.cdn_server,
  cdnVersion: keys.cdn_version,
  bundleUpdateAvailable: keys.bundle_update_available,
  migrate: keys.migrate,
  showNativeOptionsPageFallbackUrl: keys.show_native_options_page_fallback_url,
} satisfies Partial<Record<keyof PaperSettings, string>>

export type ChangingSettings = Pick<PaperSettings, keyof typeof CHANGING_SETTINGS>

const BaseConfig = PaperSetupBaseConfig as new (
  pSetup: string,
  machine: string,
) => PaperSetupBaseConfig & InitialisedFields

export class PaperSetupConfig extends BaseConfig {
  /** Opened from outside the app's own list of setups. */
  external = false
  /** What its server has said of the issue that was opened last, see `fileSourceOf`. */
  fileSource?: Partial<FileSource>

  // There only while their services are on
  feedbackConfig?: FeedbackConfig
  adobeAnalyticsConfig?: AdobeAnalyticsConfig
  matomoConfig?: MatomoConfig
  matomoTrackerConfig?: MatomoTrackerConfig
  blueConicConfig?: BlueConicConfig
  iubendaConfig?: IubendaConfig
  osanoConfig?: OsanoConfig

  /** A setup without a layout can't be used; nothing else of it is read. */
  override async init(json: SetupMap = {}): Promise<boolean> {
    await super.init(json)
    const texts = await this.getTexts()
    this.layoutStyle = texts(keys.layout_style)
    if (!this.layoutStyle) return false

    // A small publisher has one server, which doesn't name itself.
    const withServer: SetupTexts = key => texts(key) || (key === keys.machine ? this.originalMachine : '')
    Object.assign(this, readPaperSettings(await this.withForcedSubStyle(withServer)))
    this.lastPSetup ||= this.pSetup
    NetworkUtils.setIP(texts(keys.user_ip) || 'n/a')
    const server = API.getServer(this.originalMachine)
    // A small publisher has one paper, and its setup's name is all that tells it apart.
    const { paper, xpaper, pSetup } = this
    this.paper = await codeOnDevice(paper || xpaper || pSetup, server)
    this.xpaper = await codeOnDevice(xpaper || paper || pSetup, server)
    this.loginStatus = await LoginStatus.ofPaper(this.udb, this.originalMachine, this.machine)
    this.loginStatus.setOneTimeToken(texts(keys.preview_token))
    await this.initSubConfigs(json)
    return true
  }

  /** Of a newer version of the same setup. What the server has said of an open issue still holds. */
  takeOver(newer: PaperSetupConfig): void {
    const { fileSource } = this
    Object.assign(this, newer, { fileSource })
  }

  /** The fields have the new values at once, the stored copy soon after. */
  set(settings: Partial<ChangingSettings>): void {
    Object.assign(this, settings)
    for (const [name, value] of Object.entries(settings)) {
      const key = CHANGING_SETTINGS[name as keyof ChangingSettings]
      this.setValue(key, StorageUtils.formatValue(typeof value === 'boolean' ? Number(value) : value))
    }
  }

  setRssIndexFileTime(rssIndexFileTime = NO_TIME): void {
    this.set({ rssIndexFileTime })
  }

  /** The next look at the server reads the setup and the news' menu anew: another version of the app may get others. */
  forgetFileTimes(): void {
    this.pSetupFileTime = NO_TIME
    this.setValue(keys.file_time, String(NO_TIME))
    this.setRssIndexFileTime()
  }

  setRNStyles(rnStyles: PaperSettings['rnStyles'] = {}): void {
    this.set({ rnStyles })
  }

  setRNStylesFileTime(rnStylesFileTime = NO_TIME): void {
    this.set({ rnStylesFileTime })
  }

  /** Both sides of a paper by one value; with `runtime` only until the setup is read again. */
  setModeEnabled(modeEnabled: string, runtime = false): void {
    this.rssIsEnabled = hasNewsFeed(modeEnabled)
    this.foliVoxIsEnabled = hasPrintedEdition(modeEnabled)
    if (!runtime) this.setValue(keys.mode_enabled, modeEnabled)
  }

  /** Of the version in use: what was switched off for this run stays off, unless the paper itself has other sides now. */
  keepSides({ json, rssIsEnabled, foliVoxIsEnabled }: PaperSetupConfig): void {
    if (json[keys.mode_enabled] === this.json[keys.mode_enabled])
      Object.assign(this, { rssIsEnabled, foliVoxIsEnabled })
  }

  /** As the setup says, whatever has been switched off since. */
  async checkIfRssIsEnabled(): Promise<boolean> {
    return hasNewsFeed((await this.getValue(keys.mode_enabled)) ?? '')
  }

  setExternal(external: boolean): void {
    this.external = external
  }

  setBundleUpdateAvailable(bundleUpdateAvailable: boolean): void {
    this.set({ bundleUpdateAvailable })
  }

  /** The names of the fields in which a newer configuration of the same setup differs. */
  _getDifferences(newConfig?: PaperSetupConfig): string[] {
    return getDifferences(this, newConfig)
  }

  _checkIfNeedToRestart(diffKeys: readonly string[]): boolean {
    return diffKeys.some(key => KEYS_REQUIRE_RESTART.includes(key))
  }

  _checkIfNeedToUpdate(diffKeys: readonly string[]): boolean {
    return diffKeys.some(key => !KEYS_NO_UPDATE.includes(key))
  }

  _checkIfNeedLayoutUpdate(diffKeys: readonly string[]): boolean {
    return diffKeys.some(key => KEYS_LAYOUT_UPDATE.includes(key))
  }

  /** Readers can try another variant of the layout, for the app's own setup only. */
  private async withForcedSubStyle(texts: SetupTexts): Promise<SetupTexts> {
    const subStyle =
      this.pSetup === getAppPSetup() ? await getUserSettings().getForceLayoutSubStyle() : undefined
    return key => (key === keys.layout_sub_style && subStyle) || texts(key)
  }

  private async initSubConfigs(json: SetupMap): Promise<void> {
    const make = async <Config extends PaperSetupBaseConfig>(
      SubConfig: new (pSetup: string, machine: string) => Config,
    ) => {
      const config = new SubConfig(this.pSetup, this.originalMachine)
      await config.init(json)
      return config
    }
    if (this.feedbackEnabled) this.feedbackConfig = await make(FeedbackConfig)
    if (this.adobeAnalyticsEnabled) this.adobeAnalyticsConfig = await make(AdobeAnalyticsConfig)
    if (this.matomoEnabled) this.matomoConfig = await make(MatomoConfig)
    if (this.matomoTrackerEnabled) this.matomoTrackerConfig = await make(MatomoTrackerConfig)
    if (this.blueConicEnabled) this.blueConicConfig = await make(BlueConicConfig)
    this.chartbeatConfig = await make(ChartbeatConfig)
    this.attConfig = await make(ATTConfig)
    if (this.iubendaEnabled) this.iubendaConfig = await make(IubendaConfig)
    if (this.osanoEnabled) this.osanoConfig = await make(OsanoConfig)
  }
}
