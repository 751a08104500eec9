/** Which paper the app starts on, when it isn't its own: one that a link names, or the one that was read last. */
import { isVisited } from '../../lib/config/loadedSetups'
import { PaperSetupManager } from '../../lib/config/PaperSetupManager'
import type { Publication } from '../../lib/config/Publication'
import { EventRegister } from '../../lib/core/EventRegister'
import { untilNextChoice } from '../../lib/core/openPaper'
import {
  getActivePSetup,
  getCurrentPublication,
  getMainPSetup,
  getPaperSetupManager,
  getPublicationsManager,
  loadPSetup,
  loadPublications,
} from '../../lib/core/Services'
import { getFolivoxStartupParams, resetFolivoxStartupParams } from '../../lib/core/StartupParams'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { isStrangers, isTrustedServer } from '../../lib/utils/trustedServer'
import { agreesTo } from '../linkQuestion'

type LoadParams = Parameters<typeof loadPSetup>

/** The app is one of several papers, and the reader has none yet. */
export function mustChoosePaper(): boolean {
  return PaperSetupManager.isGenericAppConfigured() && !getCurrentPublication()
}

/** True when the link names a paper that can be had. */
export async function checkStartupParams(): Promise<boolean> {
  const { pSetup, machine, preview, onetimetoken, paperName, schemaPath } = getFolivoxStartupParams()
  if (!pSetup || !machine) {
    // Such a link is for the reader's own paper.
    if (schemaPath && isVisited(getActivePSetup())) getPaperSetupManager().resetActivePSetup()
    return false
  }
  // The servers of papers that the reader has opened before are trusted. From any other a paper opens without his login, but
  // not in the place of the app's own.
  await loadPublications()
  if (pSetup === getMainPSetup().pSetup && !isTrustedServer(String(machine))) return false
  const isWanted = untilNextChoice()
  if (isStrangers(String(machine)) && !(await agreesTo(String(machine)))) {
    resetFolivoxStartupParams()
    return false
  }
  return openPSetup(String(pSetup), String(machine), {
    isWanted,
    preview: textOf(preview),
    oneTimeToken: textOf(onetimetoken),
    paperName: textOf(paperName),
  })
}

/** True when another paper than the app's own was loaded because the reader has read it last. */
export async function checkPublications(): Promise<boolean> {
  await loadPublications()
  const publication = getCurrentPublication()
  if (!publication) return false

  const { psetup, machine, external } = publication
  if (getActivePSetup().pSetup !== psetup) {
    const isGeneric = PaperSetupManager.isGenericAppConfigured()
    const isKept = isGeneric || belongsToActive(publication)
    const isOpen = isKept && (await openPSetup(psetup, machine, {}, external))
    // While it opens it stays stored, for that may be why its server is trusted. A visit leaves it alone.
    const isGone = !isOpen && !isGeneric && !isVisited(getActivePSetup())
    if (isGone) await getPublicationsManager().deletePublication(psetup, machine)
    return isOpen
  }

  const papers = externalPapers()
  if (!external || papers.length === 0 || papers.includes(psetup)) return false
  await getPublicationsManager().deletePublication(psetup, machine)
  getPaperSetupManager().resetActivePSetup()
  return openPSetup(getMainPSetup().pSetup)
}

/** Makes a paper the one that is read. False when it can't be had. */
async function openPSetup(...[pSetup, machine, params, external]: LoadParams): Promise<boolean> {
  try {
    const { config, fromServer } = await loadPSetup(pSetup, machine, params, external)
    if (!config) return false
    if (!fromServer && NetworkUtils.isOnline()) EventRegister.emit('CONFIG_UPDATE_CHECK', { config })
    return true
  } catch {
    return false
  }
}

/**
 * The main paper can list papers from outside that its app may open. Others are extra papers of the active one. Any server can
 * claim the name of either.
 */
function belongsToActive({ psetup, external, paper, xpaper, stranger }: Publication): boolean {
  if (stranger) return false
  const papers = externalPapers()
  if (external && papers.length > 0) return papers.includes(psetup)
  return paper !== '' && xpaper !== '' && paper === getActivePSetup().paper && paper !== xpaper
}

function externalPapers(): string[] {
  const { externalXPapers } = getMainPSetup()
  return externalXPapers ? externalXPapers.split(',') : []
}

const textOf = (value: unknown) => (value ? String(value) : undefined)
