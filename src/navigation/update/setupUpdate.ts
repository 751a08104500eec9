/** Brings what the server reports about one paper's setup into the running app, as far as that goes without a restart. */
import { PaperSetupConfig } from '../../lib/config/PaperSetupConfig'
import { loadParts, type PartName } from '../../lib/core/paperParts'
import {
  getActivePSetup,
  getMainPSetup,
  getPaperSetupManager,
  getRSSActivePSetup,
  getRssIndexManager,
  type PSetup,
} from '../../lib/core/Services'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { type ConfigAnswer, checkConfigUpdateOnPSetup } from './configAnswer'

const NOTHING = {
  /** Otherwise the paper's server has to be asked again. */
  isAnswered: true,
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
  const { rssIndexFileTime } = setup
  const mustRead = answer.pSetupUpdated || rnStylesUpdated || answer.hybridUpdated
  const fresh = mustRead ? await readAgain(setup) : undefined
  const { current, differences, ...read } = fresh ?? takeAnswer(setup, answer, mustRead)
  const has = (name: keyof ConfigAnswer['settings']) => name in answer.settings || differences.includes(name)

  // The time of a new menu of the news is stored with the menu: without it nobody would ask for that again.
  const menuTime = current.rssIndexFileTime
  if (answer.rssIndexUpdated && current.rssIsEnabled) current.setRssIndexFileTime(rssIndexFileTime)

  const changes = { ...answer, ...read }
  const { forceRestart } = changes
  if (!forceRestart) {
    const rssIndexUpdated = answer.rssIndexUpdated && (await fetchMenu(current, menuTime))
    await load(current, { ...changes, rssIndexUpdated })
  }

  return {
    isAnswered: answer.isAnswered && (!mustRead || fresh !== undefined),
    forceRestart,
    needUpdate: !forceRestart && UI_CHANGES.some(name => changes[name]),
    customLanguagePackUpdated,
    customFontsUpdated,
    sslCertificateUpdated,
    lastIssueChanged: ISSUE_SETTINGS.some(has),
    allowedIPChanged: has('isAllowedIP'),
    rnStylesUpdated,
    migrateChanged: has('migrate'),
  }
}

type Read = {
  current: PaperSetupConfig
  /** The names of the settings that the newest setup has changed. */
  differences: readonly string[]
  forceRestart: boolean
  pSetupUpdated: boolean
  layoutUpdated: boolean
}
type Changes = Omit<ConfigAnswer & Read, 'current' | 'differences'>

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

/** What loads anew for them. New styles come with a restart. */
const CHANGED_PARTS: { readonly [name in (typeof UI_CHANGES)[number]]?: readonly PartName[] } = {
  pSetupUpdated: ['texts', 'settings'],
  layoutUpdated: ['buttons'],
  rssIndexUpdated: ['news'],
  customLanguagePackUpdated: ['texts'],
  customFontsUpdated: ['fonts'],
  hybridUpdated: ['buttons', 'advertisements'],
}

const ISSUE_SETTINGS = ['lastIssue', 'lastEdition', 'lastPSetup', 'demoIssue'] as const

/**
 * The server's newest setup tells itself what it changes. Whoever works with the one in use, such as the engine of an open
 * issue, goes on with the new settings, unless they need a restart. Nothing when the server has none.
 */
async function readAgain(setup: PaperSetupConfig): Promise<Read | undefined> {
  const { pSetup, originalMachine, external } = setup
  const read = await getPaperSetupManager()
    .initConfigOnly(pSetup, originalMachine)
    .catch(() => undefined)
  // What lies on the device is older than the answer that told of a new one.
  if (!read?.success || !read.fromServer) return undefined

  const { config } = read
  config.setExternal(external)
  const current = getPaperSetupManager().inUse(setup)
  config.keepSides(current)
  const differences = current._getDifferences(config)
  const forceRestart = setup._checkIfNeedToRestart(differences)
  if (forceRestart) getPaperSetupManager().replace(current, config)
  else for (const one of new Set([current, setup])) one.takeOver(config)
  return {
    current: forceRestart ? config : current,
    differences,
    forceRestart,
    pSetupUpdated: setup._checkIfNeedToUpdate(differences),
    layoutUpdated: setup._checkIfNeedLayoutUpdate(differences),
  }
}

/** All that the answer itself brings, such as today's issue. */
function takeAnswer(asked: PaperSetupConfig, answer: ConfigAnswer, isOutdated: boolean): Read {
  const setup = getPaperSetupManager().inUse(asked)
  const { rnStylesFileTime, ...settings } = answer.settings
  if (answer.userIP) NetworkUtils.setIP(answer.userIP)
  // Only a new setup has the styles of that time.
  setup.set(isOutdated ? settings : answer.settings)
  const forceRestart = !isOutdated && answer.forceRestart
  return { current: setup, differences: [], forceRestart, pSetupUpdated: false, layoutUpdated: false }
}

/** Whether it has come. */
async function fetchMenu(setup: PaperSetupConfig, time: number): Promise<boolean> {
  if (!setup.rssIsEnabled) return false
  const { success, fromServer } = await getRssIndexManager()
    .init({ pSetup: setup.pSetup })
    .catch(() => ({ success: false, fromServer: false }))
  if (fromServer) setup.setRssIndexFileTime(time)
  return success
}

/** For the paper that is open by now. It has much from the app's main one; a paper that was left loads all when it opens again. */
async function load({ storageKey }: PaperSetupConfig, changes: Changes): Promise<void> {
  const open = getActivePSetup()
  if (![open, getMainPSetup(), getRSSActivePSetup()].some(paper => paper.storageKey === storageKey)) return
  const changed = UI_CHANGES.flatMap(name => (changes[name] && CHANGED_PARTS[name]) || [])
  if (changed.length > 0) await loadParts(open, changed)
}
