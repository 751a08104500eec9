/**
 * The way to another paper while the app runs. Whatever belongs to the paper that is being read follows here, one after
 * the other: what a step needs has come with an earlier one.
 */
import { Analytics } from '../analytics/Analytics'
import type { PaperSetupConfig } from '../config/PaperSetupConfig'
import { newsUpdates } from '../news/content/newsUpdates'
import { Logger } from '../utils/Logger'
import { GlobalConfig } from './GlobalConfig'
import { LiveConfig } from './LiveConfig'
import { getActivePSetup, getRSSActivePSetup, loadPSetup } from './Services'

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

type Opened = { config?: PaperSetupConfig; fromServer: boolean }
type Change = { hasOtherNews: boolean }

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

let turn: Promise<unknown> = Promise.resolve()

/** Never fails: without `config` the paper can't be had, and nothing has changed. One paper after the other. */
export function openPaper(request: PaperRequest): Promise<Opened> {
  const opened = turn.then(() => open(request))
  turn = opened.catch(() => {})
  return opened
}

async function open(request: PaperRequest): Promise<Opened> {
  const { pSetup, server, hasFullName, external } = request
  const before = { paper: getActivePSetup().pSetup, news: getRSSActivePSetup() }
  const opened = await loadPSetup(pSetup, server, { hasFullName }, external).catch((error): Opened => {
    Logger.warn(`The paper ${pSetup} can’t be had:`, error)
    return { fromServer: false }
  })
  if (!opened.config) return opened
  request.onPaperLoaded?.()
  if (opened.config.pSetup === before.paper) return opened

  const hasOtherNews = before.news.pSetup !== getRSSActivePSetup().pSetup
  for (const [name, follow] of FOLLOWERS)
    try {
      await follow({ hasOtherNews })
    } catch (error) {
      Logger.warn(`The paper opens without its ${name}:`, error)
    }
  return opened
}

async function followFonts(): Promise<void> {
  await GlobalConfig.initCustomFonts()
  GlobalConfig.initContext()
}

async function followNews(): Promise<void> {
  LiveConfig.resetLastRssCategory()
  newsUpdates.followPaper()
  if (!getRSSActivePSetup().rssIsEnabled) return
  await GlobalConfig.initRssIndex()
  await GlobalConfig.initRssConfig()
}
