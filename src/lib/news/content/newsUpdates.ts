/**
 * Knows that newer news are due, and brings them, whichever screen is open: what is due stays due until it has been done.
 * Screens ask here for all their updates, so that those who want the same at the same time share one.
 */
import { nameOnDevice } from '../../config/paperCodes'
import { EventRegister } from '../../core/EventRegister'
import { LiveConfig } from '../../core/LiveConfig'
import { getRSSActivePSetup, getRssIndex, getUserSettings, strings } from '../../core/Services'
import { laterPause } from '../../core/server/laterAttempt'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { getRssFavoritesConfig } from '../index/RssFavoritesConfig'
import { leaveDownload } from './contentDownload'
import { DbDownloadPriority, DOWNLOAD_CODES, type DownloadResult } from './downloadResults'
import { RssContentHelper } from './RssContentHelper'

export type NewsRequest = {
  /** One that is brought up to date by itself. All news come without it, and while they are due. */
  category?: string
  /** The new items can be read, or none will come. */
  onStored?(): void
  /** The server has answered, or won't. */
  onAnswered?(): void
}

type Update = { stored: Promise<void>; answered: Promise<void>; result: Promise<DownloadResult> }

/** Milliseconds for a list in view, which asks by itself and tells the reader what has come. */
const WAIT_FOR_LISTS = 3000

/** Those that run, by paper and category. */
const running = new Map<string, Update>()

/** How often something has happened after which there may be newer news, and how much of that the last update came after. */
let occasions = 1
let occasionsMet = 0
/** In milliseconds since 1970. */
let lastUpdate = 0
/** Updates in a row that have failed: a server can be out of reach though there is a network. */
let failures = 0
/** The reader's side of the news is there. */
let isServing = false
let hearsReturns = false
let nextAttempt: ReturnType<typeof setTimeout> | undefined

export const newsUpdates = {
  /** Also at each start, and when the news were cleared. */
  isDue: (): boolean =>
    occasions > occasionsMet || LiveConfig.isRssStartingUp() || LiveConfig.isRssDbDeleted() || areOld(),

  /** The reader comes after a pause: what is stored is what he had then. */
  areOfLastVisit(): boolean {
    const { timeLimitCheckEdition } = getRSSActivePSetup()
    return Math.abs(Date.now() - getUserSettings().newsAskedAt) > timeLimitCheckEdition
  },

  fallDue(): void {
    occasions++
    askForDue()
  },

  /** Never fails. Without a network the answer comes at once, and all that is due stays due. */
  update,

  /** What is due is brought from now on, until the end that is returned. */
  serve(): () => void {
    if (!hearsReturns) {
      hearsReturns = true
      // For the rest of the run: whoever comes back to the printed edition finds newer news later on.
      EventRegister.on('ON_STATE_CHANGE_GOING_FOREGROUND', () => {
        occasions++
      })
    }
    isServing = true
    const listener = EventRegister.on('ON_CONNECTIVITY_CHANGE', ({ online }) => {
      if (online && newsUpdates.isDue()) newsUpdates.fallDue()
    })
    attemptIn(WAIT_FOR_LISTS)
    return () => {
      isServing = false
      clearTimeout(nextAttempt)
      EventRegister.rm(listener)
    }
  },

  /** The reader has gone to another paper. */
  followPaper(): void {
    occasions++
    failures = 0
    // Until those of the new paper are read, a choice would be stored in their place.
    getUserSettings().selectedMyHomeCategories = undefined
    getRssFavoritesConfig().retrieveFavorites()
    leaveDownload()
  },
}

/** While the reader is in the printed edition nobody watches the time. */
function areOld(): boolean {
  const { appAutoRefreshMinutes: minutes } = getRssIndex()
  return minutes > 0 && Date.now() - lastUpdate >= minutes * 60_000
}

/** A list in view brings them, else they come by themselves. */
function askForDue(): void {
  EventRegister.emit('TRIGGER_RSS_DB_UPDATE')
  attemptIn(WAIT_FOR_LISTS)
}

async function update({
  category = '',
  onStored = () => {},
  onAnswered = () => {},
}: NewsRequest = {}): Promise<DownloadResult> {
  if (!NetworkUtils.isOnline()) {
    onAnswered()
    onStored()
    const { ERROR: code } = DOWNLOAD_CODES
    return { error: strings('err_internet_connection'), code, priority: DbDownloadPriority.HIGH }
  }
  const paper = nameOnDevice(getRSSActivePSetup())
  const wanted = newsUpdates.isDue() ? '' : category
  const shared = running.get(`${paper}/`) ?? running.get(`${paper}/${wanted}`)
  const { answered, stored, result } = shared ?? begin(paper, wanted)
  answered.then(onAnswered)
  stored.then(onStored)
  return result
}

function begin(paper: string, category: string): Update {
  const key = `${paper}/${category}`
  const settings = getUserSettings()
  const [occasionsBefore, begun] = [occasions, Date.now()]
  if (category === '') settings.set('newsAskedAt', begun)
  const [answered, stored] = [moment(), moment()]
  const result = RssContentHelper.download(
    category,
    // The news are laid out anew.
    settings.appSubLayoutChanged,
    stored.reach,
    answered.reach,
  ).then(outcome => {
    running.delete(key)
    const isDone = outcome.code !== DOWNLOAD_CODES.ERROR && paper === nameOnDevice(getRSSActivePSetup())
    if (isDone && category === '') {
      occasionsMet = occasionsBefore
      lastUpdate = begun
      LiveConfig.setRssStartingUp(false)
      LiveConfig.setRssDbDeleted(false)
      settings.storeNewSubLayout()
    }
    // What has happened meanwhile, as the network's return, gives the next attempt a new chance.
    const hasFailed = outcome.code === DOWNLOAD_CODES.ERROR && occasions === occasionsBefore
    failures = hasFailed ? failures + 1 : 0
    if (failures > 0) attemptIn(laterPause(failures))
    // What fell due meanwhile may be newer than the answer.
    else if (newsUpdates.isDue()) attemptIn(WAIT_FOR_LISTS)
    return outcome
  })
  const update = { answered: answered.reached, stored: stored.reached, result }
  running.set(key, update)
  return update
}

/** Unless a list has brought them by then. One that has come into view later reads its items again. */
function attemptIn(milliseconds: number): void {
  clearTimeout(nextAttempt)
  if (!isServing) return
  nextAttempt = setTimeout(async () => {
    if (!newsUpdates.isDue()) return
    const isShared = running.size > 0
    const { code } = await update()
    if (!isShared && code !== DOWNLOAD_CODES.ERROR) EventRegister.emit('TRIGGER_RSS_DB_UPDATE')
  }, milliseconds)
}

function moment(): { reached: Promise<void>; reach(): void } {
  let reach = () => {}
  const reached = new Promise<void>(resolve => {
    reach = resolve
  })
  return { reached, reach }
}
