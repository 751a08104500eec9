/**
 * Makes the app's shared configurations ready, one by one or in the order of a start. Each step can run again at any time.
 * What fails is left as it was, so that the app starts with what it has, unless a step says otherwise.
 */
import { FOLIVOX_SCREENS, FOLIVOX_SCREENS_NAME } from '../config/paperSetupConstants'
import { setFonts } from '../style/fonts'
import { Theme } from '../style/Theme'
import { Logger } from '../utils/Logger'
import { PlatformUtils } from '../utils/PlatformUtils'
import { PromiseTimeout } from '../utils/PromiseTimeout'
import { StringUtils } from '../utils/StringUtils'
import { app } from './AppValues'
import { addDebugOperation, setDebugOperationsEnabled } from './debugOperations'
import { deviceInfoText, networkLabel, usedSpaceText } from './diagnostics'
import { loadEpaperLayout } from './epaperLayout'
import {
  getActivePSetup,
  getAdsConfig,
  getFolivoxConfig,
  getFontsConfig,
  getFontsManager,
  getLocaleConfig,
  getMainPSetup,
  getRSSActivePSetup,
  getRssFavoritesConfig,
  getRssIndex,
  getRssIndexManager,
  getSslConfig,
  getUserSettings,
  getVerticalsConfig,
  initPSetup,
  type PSetup,
} from './Services'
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
  static initRssIndex({ pSetup, paper }: PSetup = getRSSActivePSetup()): Promise<Loaded> {
    return getRssIndexManager().init({ pSetup, paper, fromCache: true })
  }

  /** A failure is passed on. */
  static async initCustomFonts(config: PSetup = getActivePSetup()): Promise<void> {
    await getFontsManager().init(config)
  }

  /** The printed edition's buttons, and the icons and styles that go with them: those on the device, and newer ones later. */
  static async initEpaperLayoutConfig(): Promise<void> {
    report('epaper layout config start')
    const active = getActivePSetup()
    const setup = active.pSetup ? active : getMainPSetup()
    if (setup.language !== getLocaleConfig().getLanguage()) await GlobalConfig.initLocale(setup)
    // Buttons take icons from the paper's classes, and articles their colours.
    GlobalConfig.initCustomStyles()
    await loadEpaperLayout(setup)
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

  /** All that a start needs once the paper setups and the news feed's index are there. Fonts and styles must succeed. */
  static async initConfigurations(): Promise<void> {
    report('init configurations')
    await GlobalConfig.initUserConfig()
    report('init user config completed')

    const [main, active] = [getMainPSetup(), getActivePSetup()]
    await GlobalConfig.initCustomFonts(main)
    if (active.paper !== main.paper) await GlobalConfig.initCustomFonts(active)
    report('init custom fonts completed')

    await GlobalConfig.initSSLCertificates()
    report('init SSL certs completed')
    await GlobalConfig.initFolivoxConfig(main)
    report('init folivox config completed')
    await GlobalConfig.initAds()
    report('init ads completed')
    await GlobalConfig.initRssConfig()
    GlobalConfig.initContext()
    GlobalConfig.initCustomStyles()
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

  static getNetworkLabel(mode: string): string {
    return networkLabel(mode)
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
