/**
 * Makes the app's shared configurations ready, one by one. Each step can run again at any time; `paperParts` has their order.
 * What fails is left as it was, so that the app starts with what it has, unless a step says otherwise.
 */
import { getAdsConfig } from '../ads/AdsConfig'
import { getFontsConfig, getFontsManager } from '../config/FontsManager'
import { FOLIVOX_SCREENS, FOLIVOX_SCREENS_NAME } from '../config/paperSetupConstants'
import { getRssFavoritesConfig } from '../news/index/RssFavoritesConfig'
import { setFonts } from '../style/fonts'
import { Theme } from '../style/Theme'
import { Logger } from '../utils/Logger'
import { PlatformUtils } from '../utils/PlatformUtils'
import { PromiseTimeout } from '../utils/PromiseTimeout'
import { StringUtils } from '../utils/StringUtils'
import { getVerticalsConfig } from '../verticals/VerticalsConfig'
import { app } from './AppValues'
import { addDebugOperation, setDebugOperationsEnabled } from './debugOperations'
import { deviceInfoText, usedSpaceText } from './diagnostics'
import { loadEpaperLayout } from './epaperLayout'
import {
  getActivePSetup,
  getFolivoxConfig,
  getLocaleConfig,
  getMainPSetup,
  getRSSActivePSetup,
  getRssIndex,
  getRssIndexManager,
  getUserSettings,
  initPSetup,
  type PSetup,
} from './Services'
import { getSslConfig } from './SslConfig'
import { getFolivoxStartupParams } from './StartupParams'

type Loaded = { success: boolean; fromServer: boolean }

/** Milliseconds. */
const PATIENCE_WITH_ADS = 1000

export class GlobalConfig {
  /** The number by which the paper's server knows the device. A failure is passed on. */
  static async initMachineId(): Promise<void> {
    app.machineId = PlatformUtils.isIOS()
      ? (app.machineId ?? (await keptMachineId()))
      : StringUtils.getMd5(await PlatformUtils.getDeviceUniqueId()).toUpperCase()
    await getUserSettings().setMachineId(app.machineId)
  }

  /** A new version of the app begins with what is stored, too, and asks the server behind that. A failure is passed on. */
  static async initMainPSetup(firstInstall = false, isAppUpgraded = false): Promise<Loaded> {
    const { pSetup, machine, preview, onetimetoken } = getFolivoxStartupParams()
    // With another paper in the link, they are for that one.
    const isForMainPaper = !pSetup || !machine
    const loaded = await initPSetup(undefined, undefined, {
      fromCache: true,
      firstInstall: firstInstall ? 1 : undefined,
      preview: isForMainPaper && preview ? String(preview) : undefined,
      oneTimeToken: isForMainPaper && onetimetoken ? String(onetimetoken) : undefined,
    })
    if (isAppUpgraded && !loaded.fromServer) getMainPSetup().forgetFileTimes?.()
    return loaded
  }

  /** A failure is passed on. */
  static initRssIndex({ pSetup }: PSetup = getRSSActivePSetup()): Promise<Loaded> {
    return getRssIndexManager().init({ pSetup, fromCache: true })
  }

  /** A failure is passed on. */
  static async initCustomFonts(config: PSetup = getActivePSetup()): Promise<void> {
    await getFontsManager().init(config)
  }

  /** The printed edition's buttons, and the icons that go with them: those on the device, and newer ones later. */
  static async initEpaperLayoutConfig(): Promise<void> {
    report('epaper layout config start')
    const active = getActivePSetup()
    await loadEpaperLayout(active.pSetup ? active : getMainPSetup())
    report('epaper layout config end')
  }

  /** The fonts of all texts. */
  static initContext(): void {
    const { fontBold, fontMedium, fontRegular } = getFontsConfig()
    setFonts({ fontBold, fontMedium, fontRegular, allowFontScaling: getUserSettings().allowFontScaling })
  }

  static async initFolivoxConfig(config: PSetup = getMainPSetup()): Promise<void> {
    const { defaultConnectivityTimestamp } = config
    await getFolivoxConfig()
      .init()
      .then(() => getFolivoxConfig().checkNetworkTimestamp(defaultConnectivityTimestamp))
      .catch(ignore)
  }

  static async initRssConfig(): Promise<void> {
    if (!getRSSActivePSetup().rssIsEnabled) return
    await getRssFavoritesConfig().init().catch(ignore)
    await initVerticals().catch(ignore)
    report('init rss config completed')
  }

  /** Nobody waits for a paper's notices longer than a moment, and that only when it is opened for the first time. */
  static async initAds(): Promise<void> {
    const ads = getAdsConfig()
    const isKnown = await ads.recallNotices().catch(ignore)
    const asked = ads.init().catch(ignore)
    if (!isKnown) await PromiseTimeout(asked, PATIENCE_WITH_ADS).catch(ignore)
  }

  static async initSSLCertificates(): Promise<void> {
    await getSslConfig().init(getMainPSetup()).catch(ignore)
  }

  static initCustomStyles(): void {
    const { disableRnStyles, rnStyles } = getActivePSetup()
    Theme.applyCustomStyles(disableRnStyles ? undefined : rnStyles)
  }

  /** Whether it is another theme than before. */
  static updateCustomStyles(theme: string): Promise<boolean> {
    return Theme.updateCustomStyles(theme)
  }

  static async initLocale(config: PSetup = getActivePSetup()): Promise<void> {
    await getLocaleConfig().init(config).catch(ignore)
  }

  static async initUserConfig(): Promise<void> {
    await getUserSettings()
      .init()
      .then(() => setDebugOperationsEnabled(getUserSettings().enableDebugOverlay))
      .catch(ignore)
  }

  /** The route of the printed edition's reader. */
  static getFolivoxScreenVersion(): string {
    return getMainPSetup().folivoxToUse === FOLIVOX_SCREENS.HTML5
      ? FOLIVOX_SCREENS_NAME.HTML5
      : FOLIVOX_SCREENS_NAME.NATIVE
  }

  // Texts for those who help readers

  static getDeviceInfoText(): string {
    return deviceInfoText()
  }

  static getUsedSpaceText(): string {
    return usedSpaceText()
  }
}

/** iOS gives no lasting number of the device: the first start makes one up. */
async function keptMachineId(): Promise<string> {
  const [kept] = (await getUserSettings().getMachineId())?.split(',') ?? []
  return (kept || PlatformUtils.getRandomUUID()).replaceAll('-', '').toUpperCase()
}

async function initVerticals(): Promise<void> {
  if (getRssIndex().drawerContainsVerticals()) await getVerticalsConfig().init()
}

function report(step: string): void {
  addDebugOperation('GlobalConfig', step)
}

function ignore(error: unknown): void {
  Logger.warn('The app goes on without:', error)
}
