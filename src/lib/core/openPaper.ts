/**
 * The way to another paper while the app runs. All that belongs to the paper that is being read follows, see
 * `paperParts.ts`.
 */
import { serialQueue } from '../../host/storage/serialQueue'
import type { PaperSetupConfig } from '../config/PaperSetupConfig'
import { newsUpdates } from '../news/content/newsUpdates'
import { Logger } from '../utils/Logger'
import { LiveConfig } from './LiveConfig'
import { ALL_PARTS, loadParts } from './paperParts'
import { getActivePSetup, getRSSActivePSetup, loadPSetup } from './Services'
import { getFolivoxStartupParams, updateFolivoxStartupParams } from './StartupParams'

export type PaperRequest = {
  pSetup?: string
  /** The app knows that of papers which it has opened in this run. */
  server?: string
  /** The paper is none of the app's own publications. */
  external?: boolean
  /** The name is the one under which issues are stored. */
  hasFullName?: boolean
  /** Called as soon as the setup is there, before anything else changes. */
  onPaperLoaded?(): void
}

/** Without `config` the paper can't be had, or the reader has chosen another one meanwhile. */
export type Opened = { config?: PaperSetupConfig; fromServer: boolean; isOvertaken?: boolean }

/** The last choice wins. */
let latest: PaperRequest | undefined
/** While requests are under way: whose parts the app has. As long as they are of two papers, they are nobody's. */
let owner: { paper?: string; news?: string } | undefined
/** Begins anew with each paper that opens. */
let visit: { paper?: string } = {}
const inOrder = serialQueue()

/** Of the last request. */
let opening: Promise<unknown> = Promise.resolve()

/** The reader is on his way to another paper. */
export const isOpeningPaper = (): boolean => owner !== undefined

/** Those who have asked for the paper go on first. */
export async function untilPaperIsOpen(): Promise<void> {
  while (isOpeningPaper()) await opening
}

/** Never fails. When the paper can't be had, nothing has changed. */
export function openPaper(request: PaperRequest): Promise<Opened> {
  const opened = open(request)
  opening = opened
  return opened
}

async function open(request: PaperRequest): Promise<Opened> {
  latest = request
  owner ??= { paper: getActivePSetup().storageKey, news: getRSSActivePSetup().storageKey }
  const isWanted = () => latest === request
  const { pSetup, server, hasFullName, external } = request
  const opened = await loadPSetup(pSetup, server, { hasFullName, isWanted }, external).catch(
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
  if (visit.paper !== paper) visit = { paper }
  await inOrder(() => follow(isWanted))
  if (isWanted()) owner = undefined
  return isWanted() ? opened : { fromServer: false, isOvertaken: true }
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
  const begun = visit
  const changed = hasOtherNews ? ALL_PARTS : ALL_PARTS.filter(name => name !== 'menu')
  const isComplete = await loadParts(paper, changed)
  // Whoever has looked into another paper meanwhile may have got something of that.
  if (isComplete && visit === begun) owner = { paper: paper.storageKey, news }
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
