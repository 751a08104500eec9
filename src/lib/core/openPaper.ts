/**
 * The way to another paper while the app runs. All that belongs to the paper that is being read follows, see
 * `paperParts.ts`.
 */
import { serialQueue } from '../../host/storage/serialQueue'
import { isGenericAppConfigured, isVisited } from '../config/loadedSetups'
import type { PaperSetupConfig } from '../config/PaperSetupConfig'
import { newsUpdates } from '../news/content/newsUpdates'
import { Logger } from '../utils/Logger'
import { isStrangers } from '../utils/trustedServer'
import { LiveConfig } from './LiveConfig'
import { ALL_PARTS, loadParts } from './paperParts'
import {
  getActivePSetup,
  getMainPSetup,
  getPublicationsManager,
  getRSSActivePSetup,
  loadPSetup,
} from './Services'
import { getFolivoxStartupParams, updateFolivoxStartupParams } from './StartupParams'

export type PaperRequest = {
  pSetup?: string
  /** The app knows that of papers which it has opened in this run. */
  server?: string
  /** The paper is none of the app's own publications. */
  external?: boolean
  /** The reader's own paper has led to it, or the page on which he chooses papers: it is no stranger's. */
  isNamed?: boolean
  /** The name is the one under which issues are stored. */
  hasFullName?: boolean
  /** Called as soon as the setup is there, before anything else changes. */
  onPaperLoaded?(): void
}

/** Without `config` the paper can't be had, or the reader has chosen another one meanwhile. */
export type Opened = { config?: PaperSetupConfig; fromServer: boolean; isOvertaken?: boolean }

/** The last choice wins. There until its paper is open. */
let latest: PaperRequest | undefined
/** Of those, and of others that leave no room for a paper which a link names. */
let choices = 0
/** While requests are under way: whose parts the app has. As long as they are of two papers, they are nobody's. */
let owner: { paper?: string; news?: string } | undefined
/** Begins anew with each paper that opens. */
let stay: { paper?: string } = {}
const inOrder = serialQueue()

/** Of the last request. */
let opening: Promise<unknown> = Promise.resolve()

/** The reader is on his way to another paper. */
export const isOpeningPaper = (): boolean => owner !== undefined

/** Those who have asked for the paper go on first. */
export async function untilPaperIsOpen(): Promise<void> {
  while (isOpeningPaper()) await opening
}

/** For a start, which opens the paper of its link by itself: false once the reader has chosen something else. */
export function untilNextChoice(): () => boolean {
  const begun = choices
  return () => choices === begun
}

/** For whatever is the reader's own: no stranger's paper stays open behind it, and none arrives there later. */
export async function endVisit(): Promise<void> {
  choices += 1
  if (isStrangers(String(getFolivoxStartupParams().machine ?? ''))) forgetLinkedPaper()
  const open = getActivePSetup()
  if (isVisited(open)) await openPaper(ownPaper())
  else if (isStrangers(latest?.server ?? '')) await openPaper({ pSetup: open.pSetup })
}

/** Never fails. When the paper can't be had, nothing has changed. */
export function openPaper(request: PaperRequest): Promise<Opened> {
  const opened = open(request)
  opening = opened
  return opened
}

async function open(request: PaperRequest): Promise<Opened> {
  latest = request
  choices += 1
  const isWanted = () => latest === request
  owner ??= { paper: getActivePSetup().storageKey, news: getRSSActivePSetup().storageKey }
  const { pSetup, server, hasFullName, isNamed, external } = request
  const opened = await loadPSetup(pSetup, server, { hasFullName, isNamed, isWanted }, external).catch(
    (error): Opened => {
      Logger.warn(`The paper ${pSetup} can’t be had:`, error)
      return { fromServer: false }
    },
  )
  if (!isWanted()) return { fromServer: false, isOvertaken: true }
  if (opened.config) {
    request.onPaperLoaded?.()
    forgetLinkedPaper()
  }
  const paper = getActivePSetup().storageKey
  if (stay.paper !== paper) stay = { paper }
  await inOrder(() => follow(isWanted))
  if (!isWanted()) return { fromServer: false, isOvertaken: true }
  owner = latest = undefined
  return opened
}

async function follow(isWanted: () => boolean): Promise<void> {
  const [paper, news] = [getActivePSetup(), getRSSActivePSetup().storageKey]
  if (!isWanted() || owner?.paper === paper.storageKey) return
  const hasOtherNews = owner?.news !== news
  if (hasOtherNews) {
    LiveConfig.resetLastRssCategory()
    newsUpdates.followPaper()
  }
  owner = { news: hasOtherNews ? undefined : news }
  const begun = stay
  const changed = hasOtherNews ? ALL_PARTS : ALL_PARTS.filter(name => name !== 'menu')
  const isComplete = await loadParts(paper, changed)
  // Whoever has looked into another paper meanwhile may have got something of that.
  if (isComplete && stay === begun) owner = { paper: paper.storageKey, news }
}

/** In an app of several papers the one that the reader has chosen. */
function ownPaper(): PaperRequest {
  const chosen = isGenericAppConfigured() ? getPublicationsManager().getChosenPublication() : undefined
  if (!chosen) return { pSetup: getMainPSetup().pSetup }
  const { psetup: pSetup, machine: server, external } = chosen
  return { pSetup, server, external }
}

/** It makes way for good, and takes along what would let the app's own paper ask for its preview. */
function forgetLinkedPaper(): void {
  const { pSetup, machine } = getFolivoxStartupParams()
  if (!pSetup || !machine) return
  updateFolivoxStartupParams({
    pSetup: undefined,
    machine: undefined,
    preview: undefined,
    onetimetoken: undefined,
  })
}
