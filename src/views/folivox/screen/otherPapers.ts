/** The ways between a paper and its special sections, which are papers of their own. */

import { EXTRA_PAPER } from '../../../lib/config/extraPapers'
import { API } from '../../../lib/core/API'
import { openPaper, type PaperRequest } from '../../../lib/core/openPaper'
import { getActivePSetup, getFolivoxConfig, getMainPSetup } from '../../../lib/core/Services'
import type { NewspaperManager } from '../../../lib/issues/newspaper/NewspaperManager'
import type { Choice } from '../../../lib/issues/newspaper/Opening'
import { NewspaperStatus } from '../../../lib/issues/purge/NewspaperStatus'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import type { Edition } from '../../../lib/store/model/Edition'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import { StringUtils } from '../../../lib/utils/StringUtils'
import { isTrustedServer, originOf } from '../../../lib/utils/trustedServer'
import { placeIn } from './storedPlace'

/** Milliseconds for which an answer holds: an issue opens, and soon afterwards it is up to date. */
const ANSWER_HOLDS = 60_000

const answers = new WeakMap<Edition, { time: number; hasCome: Promise<boolean> }>()

/** Asks the server about the open issue. True when the answer is another one than before. */
export async function checkSpecialSections(manager?: NewspaperManager): Promise<boolean> {
  const edition = manager?.getCurrentNewspaper()?.getEditionModel()
  const url = manager?.hasSpecialSection()
  if (!NetworkUtils.isOnline() || !edition || !url) return false
  const last = answers.get(edition)
  if (last && performance.now() - last.time < ANSWER_HOLDS && (await last.hasCome)) return false
  const before = edition.hasSpecialSections
  const hasCome = askForSections(edition, url)
  answers.set(edition, { time: performance.now(), hasCome })
  await hasCome
  return edition.hasSpecialSections !== before
}

/** False without an answer: the issue keeps what it knows. */
async function askForSections(edition: Edition, url: string): Promise<boolean> {
  try {
    const { data } = await API.get(url, {}, {}, true)
    // A text is an error page.
    if (typeof data !== 'object' || data === null) return false
    edition.setHasSpecialSections(!JSUtils.isEmpty(data))
    return true
  } catch {
    return false
  }
}

/** Makes a special section the active paper. Nothing when it can't be had. */
export async function openSpecialSection(params: Record<string, string>): Promise<Choice | undefined> {
  const { pSetup = '', issue, edition, machine, paperDomain } = params
  const server = paperDomain || machine
  const ofLinked = ofLinkedPaper(pSetup, server)
  if (server && !isTrustedServer(server) && !ofLinked) return undefined
  const { config: setup } = await openPaper(ofLinked ?? { pSetup, server })
  return setup && { issue, edition, setup, beginsAnew: true }
}

/** A paper that a link has opened has its special sections on its own server, and nowhere else. */
function ofLinkedPaper(pSetup: string, server?: string): PaperRequest | undefined {
  const { pSetup: open = '', originalMachine = '' } = getActivePSetup()
  const isItsOwn = !server || originOf(server) === originOf(originalMachine)
  if (!isItsOwn || !originalMachine || isTrustedServer(originalMachine)) return undefined
  const { mainpSetup } = FolivoxUtils.parseXpSetup(open)
  const { xpSetup = pSetup } = FolivoxUtils.parseXpSetup(pSetup)
  return { pSetup: `${mainpSetup}${EXTRA_PAPER}${xpSetup}`, server: originalMachine, hasFullName: true }
}

/** Makes the paper active that the reader has left, for a special section or by a link. Nothing when it can't be had. */
export async function openMainPaper(): Promise<Choice | undefined> {
  const config = getFolivoxConfig()
  const [edition, , issue, calling] = fieldsOf(config.editionfromcalling)
  const { mainpSetup, xpSetup } = FolivoxUtils.parseXpSetup(getActivePSetup().pSetup ?? '')
  const pSetup = calling || (xpSetup ? mainpSetup : getMainPSetup().pSetup)
  const before = getActivePSetup().pSetup
  const { config: setup } = await openPaper({ pSetup })
  if (!setup) return undefined
  if (config.editionfromcalling) config.resetEditionFromCalling()
  // The special section's edition is none of the paper's.
  if (!edition && before !== pSetup) config.resetPrefEdi()
  const left = new NewspaperStatus()
  await left.init(setup)
  const last = { issue: left.lastIssue, edition: edition || left.lastEdition }
  const place = issue ? { issue, edition } : await placeIn(setup, last)
  // Who has left the newest one, and comes back the next morning, wants that of the day.
  const { lastIssue, lastEdition } = setup
  const wasNewest = place.issue === left.lastMostRecentIssueOnServer
  const hasNewer = NetworkUtils.isOnline() && lastIssue > (place.issue ?? '')
  return wasNewest && hasNewer ? { issue: lastIssue, edition: lastEdition, setup } : { ...place, setup }
}

/** Pages write each field percent-encoded, earlier ones the whole list. */
function fieldsOf(calling: string): string[] {
  if (!calling) return []
  const fields = calling.includes(',')
    ? calling.split(',')
    : StringUtils.decodeURIComponent(calling).split(',')
  return calling.includes(',') ? fields.map(StringUtils.decodeURIComponent) : fields
}
