/** The settings of one paper setup, each as a typed field, and what the server reports about it while the app runs. */
import { ATTConfig } from '../consent/ATTConfig'
import { IubendaConfig } from '../consent/IubendaConfig'
import { OsanoConfig } from '../consent/OsanoConfig'
import { getAppPSetup } from '../core/AppValues'
import { getUserSettings } from '../core/Services'
import { NetworkUtils } from '../utils/NetworkUtils'
import { StorageUtils } from '../utils/StorageUtils'
import { FeedbackConfig } from './FeedbackConfig'
import { LoginStatus } from './LoginStatus'
import { PaperSetupBaseConfig, type SetupMap } from './PaperSetupBaseConfig'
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

const BaseConfig = PaperSetupBaseConfig as new (
  pSetup: string,
  machine: string,
) => PaperSetupBaseConfig & InitialisedFields

export class PaperSetupConfig extends BaseConfig {
  /** Opened from outside the app's own list of setups. */
  external = false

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

    Object.assign(this, readPaperSettings(await this.withForcedSubStyle(texts)))
    this.lastPSetup ||= this.pSetup
    NetworkUtils.setIP(texts(keys.user_ip) || 'n/a')
    this.loginStatus = new LoginStatus()
    await this.loginStatus.init(this.udb)
    this.loginStatus.setOneTimeToken(texts(keys.preview_token))
    await this.initSubConfigs(json)
    return true
  }

  setLastIssue(lastIssue: string): void {
    this.change({ lastIssue }, keys.last_issue)
  }

  setLastEdition(lastEdition: string): void {
    this.change({ lastEdition }, keys.last_edition)
  }

  setLastPSetup(lastPSetup: string): void {
    this.change({ lastPSetup }, keys.last_pSetup)
  }

  setDemoIssue(demoIssue: string): void {
    this.change({ demoIssue }, keys.demo_issue)
  }

  setRssIndexFileTime(rssIndexFileTime = NO_TIME): void {
    this.change({ rssIndexFileTime }, keys.rss_index_file_time)
  }

  setCustomLanguagePackFileTime(customLanguagePackFileTime = NO_TIME): void {
    this.change({ customLanguagePackFileTime }, keys.custom_language_pack_file_time)
  }

  setCustomFontsFileTime(customFontsFileTime = NO_TIME): void {
    this.change({ customFontsFileTime }, keys.custom_fonts_file_time)
  }

  setRNStyles(rnStyles: PaperSettings['rnStyles'] = {}): void {
    this.change({ rnStyles }, keys.rn_styles)
  }

  setRNStylesFileTime(rnStylesFileTime = NO_TIME): void {
    this.change({ rnStylesFileTime }, keys.rn_styles_file_time)
  }

  setSSLCertificateFileTime(sslCertificateFileTime = NO_TIME): void {
    this.change({ sslCertificateFileTime }, keys.ssl_certificate_file_time)
  }

  /** Both sides of a paper by one value; with `runtime` only until the setup is read again. */
  setModeEnabled(modeEnabled: string, runtime = false): void {
    this.rssIsEnabled = hasNewsFeed(modeEnabled)
    this.foliVoxIsEnabled = hasPrintedEdition(modeEnabled)
    if (!runtime) this.setValue(keys.mode_enabled, modeEnabled)
  }

  /** As the setup says, whatever has been switched off since. */
  async checkIfRssIsEnabled(): Promise<boolean> {
    return hasNewsFeed((await this.getValue(keys.mode_enabled)) ?? '')
  }

  setExternal(external: boolean): void {
    this.external = external
  }

  setAllowedIP(isAllowedIP: boolean): void {
    this.change({ isAllowedIP }, keys.is_allowed_ip)
  }

  setCDNEnabled(cdnEnabled: boolean): void {
    this.change({ cdnEnabled }, keys.cdn_enabled)
  }

  setCDNServer(cdnServer: string): void {
    this.change({ cdnServer }, keys.cdn_server)
  }

  setCDNVersion(cdnVersion: string | number): void {
    this.cdnVersion = Number.parseInt(String(cdnVersion), 10) || 0
    this.setValue(keys.cdn_version, String(cdnVersion))
  }

  setBundleUpdateAvailable(bundleUpdateAvailable: boolean): void {
    this.change({ bundleUpdateAvailable }, keys.bundle_update_available)
  }

  setMigrate(migrate: boolean): void {
    this.change({ migrate }, keys.migrate)
  }

  setNativeOptionspageFallbackVersion(url: string): void {
    this.change({ showNativeOptionsPageFallbackUrl: url }, keys.show_native_options_page_fallback_url)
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

  /** The field has the setting's new value at once, the stored copy soon after. */
  private change(setting: Partial<PaperSettings>, key: string): void {
    Object.assign(this, setting)
    const [value] = Object.values(setting)
    this.setValue(key, StorageUtils.formatValue(typeof value === 'boolean' ? Number(value) : value))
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
