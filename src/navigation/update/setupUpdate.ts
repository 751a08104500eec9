/** Brings what the server reports about one paper's setup into the running app, as far as that goes without a restart. */
import { PaperSetupConfig } from '../../lib/config/PaperSetupConfig'
import { GlobalConfig } from '../../lib/core/GlobalConfig'
import {
  getMainPSetup,
  getRssIndexManager,
  initConfigOnly,
  type PSetup,
  setPSetupConfig,
} from '../../lib/core/Services'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { type ConfigAnswer, checkConfigUpdateOnPSetup, type FileTimes } from './configAnswer'

const NOTHING = {
  forceRestart: false,
  needUpdate: false,
  customLanguagePackUpdated: false,
  customFontsUpdated: false,
  sslCertificateUpdated: false,
  lastIssueChanged: false,
  allowedIPChanged: false,
  rnStylesUpdated: false,
  migrateChanged: false,
}
export type SetupUpdate = typeof NOTHING

export async function handleConfigUpdateOnPSetup(setup: PSetup = getMainPSetup()): Promise<SetupUpdate> {
  // A setup that is not loaded is an empty record.
  if (!(setup instanceof PaperSetupConfig)) return NOTHING

  const answer = await checkConfigUpdateOnPSetup(setup)
  const { customLanguagePackUpdated, customFontsUpdated, sslCertificateUpdated, rnStylesUpdated } = answer
  const lastIssueChanged = isNewIssue(answer, setup)
  const allowedIPChanged = answer.isAllowedIP !== setup.isAllowedIP
  const migrateChanged = answer.migrate !== setup.migrate

  const mustRead = answer.pSetupUpdated || rnStylesUpdated || answer.hybridUpdated
  if (!mustRead) takeValues(answer, setup)
  const { current, forceRestart, pSetupUpdated, layoutUpdated } = mustRead
    ? await readAgain(setup)
    : { current: setup, forceRestart: answer.forceRestart, pSetupUpdated: false, layoutUpdated: false }

  const changes = { ...answer, pSetupUpdated, layoutUpdated }
  const needUpdate = !forceRestart && UI_CHANGES.some(name => changes[name])
  if (!forceRestart) await initialise(current, changes)

  return {
    forceRestart,
    needUpdate,
    customLanguagePackUpdated,
    customFontsUpdated,
    sslCertificateUpdated,
    lastIssueChanged,
    allowedIPChanged,
    rnStylesUpdated,
    migrateChanged,
  }
}

type Changes = ConfigAnswer & { layoutUpdated: boolean }

/** What screens have to be drawn again for. */
const UI_CHANGES = [
  'pSetupUpdated',
  'layoutUpdated',
  'rssIndexUpdated',
  'customLanguagePackUpdated',
  'customFontsUpdated',
  'rnStylesUpdated',
  'hybridUpdated',
] as const satisfies (keyof Changes)[]

const ISSUE_FIELDS = ['lastIssue', 'lastEdition', 'lastPSetup', 'demoIssue'] as const

function isNewIssue(answer: ConfigAnswer, setup: PaperSetupConfig): boolean {
  return ISSUE_FIELDS.some(name => answer[name] !== '' && answer[name] !== setup[name])
}

/** The server's newest setup takes the place of the one in use, unless it can't be had. It tells itself what it changes. */
async function readAgain(setup: PaperSetupConfig) {
  const { success, config } = await initConfigOnly(setup.pSetup, setup.machine).catch(() => ({
    success: false,
    config: setup,
  }))
  if (!success) return { current: setup, forceRestart: false, pSetupUpdated: false, layoutUpdated: false }

  config.setExternal(setup.external)
  const differences = setup._getDifferences(config)
  setPSetupConfig(setup.pSetup, config)
  return {
    current: config,
    forceRestart: setup._checkIfNeedToRestart(differences),
    pSetupUpdated: setup._checkIfNeedToUpdate(differences),
    layoutUpdated: setup._checkIfNeedLayoutUpdate(differences),
  }
}

function takeValues(answer: ConfigAnswer, setup: PaperSetupConfig): void {
  if (answer.userIP) NetworkUtils.setIP(answer.userIP)
  setup.setAllowedIP(answer.isAllowedIP)
  if (answer.cdnEnabled !== undefined) {
    setup.setCDNEnabled(answer.cdnEnabled)
    setup.setCDNServer(answer.cdnServer)
    setup.setCDNVersion(answer.cdnVersion)
  }
  if (isNewIssue(answer, setup)) {
    if (answer.lastIssue) setup.setLastIssue(answer.lastIssue)
    if (answer.lastEdition) setup.setLastEdition(answer.lastEdition)
    if (answer.lastPSetup) setup.setLastPSetup(answer.lastPSetup)
    if (answer.demoIssue) setup.setDemoIssue(answer.demoIssue)
  }
  if (answer.newBundleAvailable !== setup.bundleUpdateAvailable) {
    setup.setBundleUpdateAvailable(answer.newBundleAvailable)
  }
  if (answer.migrate !== setup.migrate) setup.setMigrate(answer.migrate)
  if (answer.showNativeOptionsPageFallbackUrl !== setup.showNativeOptionsPageFallbackUrl) {
    setup.setNativeOptionspageFallbackVersion(answer.showNativeOptionsPageFallbackUrl)
  }
  if (answer.filetimes) takeTimes(answer.filetimes, setup)
}

/** The setup's own time only comes with the setup. */
function takeTimes(times: FileTimes, setup: PaperSetupConfig): void {
  if (times.rssIndexTime !== setup.rssIndexFileTime) setup.setRssIndexFileTime(times.rssIndexTime)
  if (times.customLanguagePackTime !== setup.customLanguagePackFileTime) {
    setup.setCustomLanguagePackFileTime(times.customLanguagePackTime)
  }
  if (times.customFontsTime !== setup.customFontsFileTime) {
    setup.setCustomFontsFileTime(times.customFontsTime)
  }
  if (times.rnStylesTime !== setup.rnStylesFileTime) setup.setRNStylesFileTime(times.rnStylesTime)
  if (times.sslCertificateTime !== setup.sslCertificateFileTime) {
    setup.setSSLCertificateFileTime(times.sslCertificateTime)
  }
}

async function initialise(setup: PaperSetupConfig, changes: Changes): Promise<void> {
  const { pSetupUpdated, layoutUpdated, rssIndexUpdated, hybridUpdated } = changes
  if (rssIndexUpdated && setup.rssIsEnabled) {
    const { success } = await getRssIndexManager()
      .init()
      .catch(() => ({ success: false }))
    if (success) await GlobalConfig.initRssConfig()
  }
  if (pSetupUpdated || rssIndexUpdated) await GlobalConfig.initUserConfig()
  if (pSetupUpdated) await GlobalConfig.initFolivoxConfig()
  if (pSetupUpdated || changes.customLanguagePackUpdated) {
    await GlobalConfig.initLocale(setup)
    GlobalConfig.initCustomStyles()
  }
  if (changes.customFontsUpdated) await GlobalConfig.initCustomFonts(setup).catch(() => {})
  if (layoutUpdated || hybridUpdated) await GlobalConfig.initEpaperLayoutConfig()
  if (hybridUpdated || rssIndexUpdated) await GlobalConfig.initAds()
}
