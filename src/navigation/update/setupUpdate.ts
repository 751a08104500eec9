/** Brings what the server reports about one paper's setup into the running app, as far as that goes without a restart. */
import { uniqBy } from 'es-toolkit'
import { PaperSetupConfig } from '../../lib/config/PaperSetupConfig'
import { GlobalConfig } from '../../lib/core/GlobalConfig'
import {
  getActivePSetup,
  getMainPSetup,
  getRssIndexManager,
  initConfigOnly,
  type PSetup,
  setPSetupConfig,
} from '../../lib/core/Services'
import { Logger } from '../../lib/utils/Logger'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { type ConfigAnswer, checkConfigUpdateOnPSetup } from './configAnswer'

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
  const has = (name: keyof ConfigAnswer['settings']) => name in answer.settings

  const { rssIndexFileTime } = setup
  const mustRead = answer.pSetupUpdated || rnStylesUpdated || answer.hybridUpdated
  if (!mustRead) {
    if (answer.userIP) NetworkUtils.setIP(answer.userIP)
    setup.set(answer.settings)
  }
  const { current, forceRestart, pSetupUpdated, layoutUpdated } = mustRead
    ? await readAgain(setup)
    : { current: setup, forceRestart: answer.forceRestart, pSetupUpdated: false, layoutUpdated: false }

  // The time of a new menu of the news is stored with the menu: without it nobody would ask for that again.
  const menuTime = current.rssIndexFileTime
  if (answer.rssIndexUpdated && current.rssIsEnabled) current.setRssIndexFileTime(rssIndexFileTime)

  const changes = { ...answer, pSetupUpdated, layoutUpdated, menuTime }
  const needUpdate = !forceRestart && UI_CHANGES.some(name => changes[name])
  if (!forceRestart) await initialise(current, changes)

  return {
    forceRestart,
    needUpdate,
    customLanguagePackUpdated,
    customFontsUpdated,
    sslCertificateUpdated,
    lastIssueChanged: ISSUE_SETTINGS.some(has),
    allowedIPChanged: has('isAllowedIP'),
    rnStylesUpdated,
    migrateChanged: has('migrate'),
  }
}

type Changes = ConfigAnswer & { layoutUpdated: boolean; menuTime: number }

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

const ISSUE_SETTINGS = ['lastIssue', 'lastEdition', 'lastPSetup', 'demoIssue'] as const

/** The server's newest setup takes the place of the one in use, unless it can't be had. It tells itself what it changes. */
async function readAgain(setup: PaperSetupConfig) {
  const { success, config } = await initConfigOnly(setup.pSetup, setup.originalMachine).catch(() => ({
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

async function initialise(setup: PaperSetupConfig, changes: Changes): Promise<void> {
  const { pSetupUpdated, layoutUpdated, rssIndexUpdated, hybridUpdated, menuTime } = changes
  if (rssIndexUpdated && setup.rssIsEnabled) {
    const { success, fromServer } = await getRssIndexManager()
      .init({ pSetup: setup.pSetup, paper: setup.paper })
      .catch(() => ({ success: false, fromServer: false }))
    if (fromServer) setup.setRssIndexFileTime(menuTime)
    if (success) await GlobalConfig.initRssConfig()
  }
  if (pSetupUpdated || rssIndexUpdated) await GlobalConfig.initUserConfig()
  if (pSetupUpdated) await GlobalConfig.initFolivoxConfig()
  // Texts and fonts are those of the last setup that was initialised: another paper that is open gets its own back.
  const papers = uniqBy([setup, getActivePSetup()], ({ pSetup }) => pSetup)
  if (pSetupUpdated || changes.customLanguagePackUpdated) {
    for (const paper of papers) await GlobalConfig.initLocale(paper)
    GlobalConfig.initCustomStyles()
  }
  if (changes.customFontsUpdated) {
    for (const paper of papers) await GlobalConfig.initCustomFonts(paper).catch(Logger.warn)
    GlobalConfig.initContext()
  }
  if (layoutUpdated || hybridUpdated) await GlobalConfig.initEpaperLayoutConfig()
  if (hybridUpdated || rssIndexUpdated) await GlobalConfig.initAds()
}
