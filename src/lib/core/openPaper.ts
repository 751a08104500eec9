/**
 * The way to another paper while the app runs. Whatever belongs to the paper that is being read follows here, one after
 * the other: what a step needs has come with an earlier one.
 */
import { serialQueue } from '../../host/storage/serialQueue'
import { Analytics } from '../analytics/Analytics'
import type { PaperSetupConfig } from '../config/PaperSetupConfig'
import { newsUpdates } from '../news/content/newsUpdates'
import { Logger } from '../utils/Logger'
import { PromiseTimeout } from '../utils/PromiseTimeout'
import { GlobalConfig } from './GlobalConfig'
import { LiveConfig } from './LiveConfig'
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
type Change = { hasOtherNews: boolean }

/** Milliseconds. The issue that the reader has chosen can lie on the device, and the news' menu not. */
const PATIENCE_WITH_MENU = 3000

/** A paper opens without what fails. */
const FOLLOWERS: readonly [name: string, follow: (change: Change) => unknown][] = [
  ['news', ({ hasOtherNews }) => hasOtherNews && followNews()],
  // Their menu may name some of them.
  ['fonts', followFonts],
  ['texts', () => GlobalConfig.initLocale()],
  // Where the reader has chosen nothing, the paper decides.
  ['settings', () => GlobalConfig.initUserConfig()],
  ['preferences', () => GlobalConfig.initFolivoxConfig()],
  // Classes, icons, buttons and the articles' styles
  ['look', () => GlobalConfig.initEpaperLayoutConfig()],
  // Some of them stand in the news' menu.
  ['advertisements', () => GlobalConfig.initAds()],
  ['trackers', () => Analytics.updateAnalytics()],
]

/** The last choice wins. */
let latest: PaperRequest | undefined
/** What the app followed when the first of the requests under way began. */
let before: { paper?: string; news?: string } | undefined
const inOrder = serialQueue()

/** Of the last request. */
let opening: Promise<unknown> = Promise.resolve()

/** The reader is on his way to another paper. */
export const isOpeningPaper = (): boolean => before !== undefined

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
  before ??= { paper: getActivePSetup().storageKey, news: getRSSActivePSetup().storageKey }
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
  // One after the other: a paper that has been left in the middle leaves the rest to the next one.
  await inOrder(() => follow(isWanted))
  return isWanted() ? opened : { fromServer: false, isOvertaken: true }
}

async function follow(isWanted: () => boolean): Promise<void> {
  if (!isWanted()) return
  const hasOtherNews = before?.news !== getRSSActivePSetup().storageKey
  if (before?.paper !== getActivePSetup().storageKey)
    for (const [name, step] of FOLLOWERS) {
      if (!isWanted()) return
      try {
        await step({ hasOtherNews })
      } catch (error) {
        Logger.warn(`The paper opens without its ${name}:`, error)
      }
    }
  if (isWanted()) before = undefined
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

async function followFonts(): Promise<void> {
  await GlobalConfig.initCustomFonts()
  GlobalConfig.initContext()
}

async function followNews(): Promise<void> {
  LiveConfig.resetLastRssCategory()
  newsUpdates.followPaper()
  const paper = getRSSActivePSetup()
  if (!paper.rssIsEnabled) return
  let isLate = false
  const menu = GlobalConfig.initRssIndex().then(async () => {
    if (paper !== getRSSActivePSetup()) return
    await GlobalConfig.initRssConfig()
    if (!isLate) return
    // They have missed what it names.
    await followFonts()
    await GlobalConfig.initAds()
  })
  await PromiseTimeout(menu, PATIENCE_WITH_MENU).catch(error => {
    isLate = true
    throw error
  })
}
