/** Brings the news to the device: at first the whole database, from then on what is newer. */
import type { SqlValue } from '../../../host/sqlite/Sqlite'
import { nameOnDevice } from '../../config/paperCodes'
import { API } from '../../core/API'
import { DownloadError } from '../../core/DownloadError'
import { DownloadUtils } from '../../core/DownloadUtils'
import { EventRegister } from '../../core/EventRegister'
import { HintKeys } from '../../core/HintKeys'
import { getRSSActivePSetup, getRssIndex, type PSetup, strings } from '../../core/Services'
import { FileUtils } from '../../utils/FileUtils'
import { JSUtils } from '../../utils/JSUtils'
import { isRecord, isYes, listOf, numberOf } from '../../utils/json'
import { Logger } from '../../utils/Logger'
import { messageOf } from '../../utils/messageOf'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { StringUtils } from '../../utils/StringUtils'
import { WebUtils } from '../../utils/WebUtils'
import type { IndexDocument, RssIndexConfig } from '../index/RssIndexConfig'
import { RssIndexManager } from '../index/RssIndexManager'
import { sendToAnalytics } from '../sendToAnalytics'
import * as queries from './contentQueries'
import { DbDownloadPriority, DOWNLOAD_CODES, type DownloadResult } from './downloadResults'
import type { ContentRow } from './formatArticles'
import { type ContentNotes, type ContentUpdate, RssContentManager } from './RssContentManager'
import { SPECIAL_CATEGORIES } from './specialCategories'

/** What the server has that is newer. */
type UpdateReply = ContentUpdate & {
  articles: ContentRow[]
  playlists: ContentRow[]
  count: number
  /** The update is too large: the whole database is to be fetched. */
  reloadAll: boolean
  /** When the server made the whole database; 0 when it doesn't say. */
  dbMTime: number
}

/** The news of one paper, whatever paper the reader has opened meanwhile. */
type Job = { paper: PSetup; index: RssIndexConfig }

const { ERROR, NO_NEW_ITEMS_AVAILABLE, NEW_ITEMS_AVAILABLE } = DOWNLOAD_CODES
const { HIGH, MEDIUM, LOW } = DbDownloadPriority

/**
 * Never fails. Without a category all are brought up to date. `callbackForPush` comes as soon as the new items can be read,
 * `hideRefresh` when the server has answered; both also after a failure. Readers who have gone to another paper are told
 * nothing.
 */
export async function download(
  categoryName = '',
  forceDownload = false,
  callbackForPush: () => void = () => {},
  hideRefresh: () => void = () => {},
): Promise<DownloadResult> {
  const job = { paper: getRSSActivePSetup(), index: getRssIndex() }
  const whenThere = (tell: () => void) => () => isOpen(job.paper) && tell()
  const [readable, answered] = [whenThere(callbackForPush), whenThere(hideRefresh)]
  const result = await bring(job, categoryName, forceDownload, readable, answered).catch(
    (error): DownloadResult => {
      if (isOpen(job.paper)) Logger.warn('The news can’t be updated:', error)
      answered()
      readable()
      return { error: strings('msg_rss_update_error'), code: ERROR, priority: HIGH }
    },
  )
  return isOpen(job.paper) ? result : { code: NO_NEW_ITEMS_AVAILABLE, priority: LOW }
}

async function bring(
  job: Job,
  categoryName: string,
  isForced: boolean,
  readable: () => void,
  answered: () => void,
): Promise<DownloadResult> {
  const isThere = !isForced && (await RssContentManager.databaseExists())
  if (isThere && job.paper.baseRssUpdateURL) return update(job, categoryName, readable, answered)
  const menu = isThere ? await menuOfNewerDatabase(job) : undefined
  const result = isThere && !menu ? resultOf(0) : await reload(job)
  if (menu) await takeMenu(job.index, menu)
  answered()
  readable()
  return result
}

/** A small paper's server knows no updates: its menu tells when the whole database was made anew. */
async function menuOfNewerDatabase({ paper, index }: Job): Promise<IndexDocument | undefined> {
  const { json, fromServer } = await RssIndexManager.download({ pSetup: paper.pSetup })
  if (!fromServer) throw new Error('The menu of the news can’t be had')
  index.followDatabase(json)
  const { madeAt } = await RssContentManager.getNotes()
  return !index.dbMTime || index.dbMTime > Number(madeAt ?? 0) ? json : undefined
}

/** Its entries name the lists of its own database: with any other they would be empty. */
async function takeMenu(index: RssIndexConfig, menu: IndexDocument): Promise<void> {
  const { drawerItems } = index
  await index.init(menu)
  if (JSUtils.equals(drawerItems, index.drawerItems)) return
  EventRegister.emit('PAPER_PART_HAS_COME', 'news')
  EventRegister.emit('RSS_MENU_HAS_COME')
}

async function update(
  job: Job,
  categoryName: string,
  readable: () => void,
  answered: () => void,
): Promise<DownloadResult> {
  const categoryIds = await queries.getCategoryIdFromName(categoryName)
  const isWhole = categoryIds.length === 0
  const notes = await RssContentManager.getNotes()
  const completeUntil = Number(notes.completeUntil ?? (await queries.newestEntry()))
  const newest = isWhole ? completeUntil : await queries.newestEntry(categoryIds)
  const reply = readReply(await getJsonDbUpdate(newest, categoryIds, job.paper))
  answered()
  if (reply.dbMTime) job.index.setDbMTime(reply.dbMTime)

  // The reader can have cleared them meanwhile.
  const isGone = !(await RssContentManager.databaseExists())
  const madeAt = job.index.dbMTime ?? 0
  const unknown = isWhole && !isGone ? await newListsWithoutCategory(reply, notes, madeAt) : []
  if (reply.reloadAll || isGone || unknown.length > 0) {
    const result = await reload(job)
    // A server that never names their categories would have its readers fetch everything again and again.
    if (unknown.length > 0) {
      const paper = nameOnDevice(job.paper)
      await RssContentManager.note({ paper, listsWithoutCategory: unknown.join(), madeAt })
    }
    readable()
    return result
  }
  await RssContentManager.storeUpdate(reply, categoryIds, readable, {
    paper: nameOnDevice(job.paper),
    completeUntil: isWhole ? Math.max(completeUntil, ...reply.articles.map(timeOf)) : completeUntil,
  })
  return resultOf(reply.count)
}

/** Advertisements can be dated ahead. */
function timeOf({ ar_catId, ar_updatedate, ar_insertdate }: ContentRow): number {
  if (Number(ar_catId) === SPECIAL_CATEGORIES.advertisement) return 0
  return Number(ar_updatedate || ar_insertdate) || 0
}

/** Nothing when the last reload didn't bring their categories either, and the server has made no newer database since. */
async function newListsWithoutCategory(
  { playlists }: UpdateReply,
  { listsWithoutCategory = '', ...last }: ContentNotes,
  madeAt: number,
): Promise<SqlValue[]> {
  const ids = playlists.map(({ pl_catListId }) => pl_catListId as SqlValue)
  const unknown = await queries.listsWithoutCategory(ids)
  const asked = String(listsWithoutCategory).split(',')
  const isAsked = last.madeAt === madeAt && unknown.every(id => asked.includes(String(id)))
  return isAsked ? [] : unknown
}

function resultOf(count: number): DownloadResult {
  if (count === 0) {
    const msg = strings('msg_rss_no_new_articles_available', { count })
    return { msg, code: NO_NEW_ITEMS_AVAILABLE, priority: LOW }
  }
  const text = count === 1 ? 'msg_rss_one_new_article_available' : 'msg_rss_new_articles_available'
  return { msg: strings(text, { count }), code: NEW_ITEMS_AVAILABLE, priority: MEDIUM }
}

/** The address already has a query. */
export async function getJsonDbUpdate(
  newestEntry: number,
  categoryIds: readonly SqlValue[],
  setup: PSetup = getRSSActivePSetup(),
): Promise<Record<string, unknown>> {
  const categories = categoryIds.length > 0 ? `&catIds=${categoryIds.join()}` : ''
  const address = NetworkUtils.addDefaultProtocol(setup.baseRssUpdateURL)
  const url = `${WebUtils.replaceUrlPlaceHolder(address, setup)}${categories}&newestEntry=${newestEntry}`
  const { data } = await API.ajax(url)
  if (!isRecord(data)) throw new Error('The update of the news is no record')
  return data
}

function readReply(reply: Record<string, unknown>): UpdateReply {
  const rows = (name: string) => listOf(reply[name]).filter(isRecord)
  const articles = rows('newArticles')
  return {
    articles,
    playlists: rows('playlists'),
    resources: rows('resources'),
    resourceRels: rows('resourceRels'),
    resourceTypes: rows('resourceTypes'),
    count: numberOf(reply.newArticlesCount) ?? articles.length,
    reloadAll: isYes(reply.reloadAll),
    dbMTime: numberOf(reply.dbMTime) ?? 0,
  }
}

async function reload({ paper, index }: Job): Promise<DownloadResult> {
  mustBeOpen(paper)
  if (!index.dbURL) throw new Error('The menu of the news doesn’t name their database ("DbPath")')
  const madeAt = index.dbMTime ?? 0
  await replaceDatabase(index.getFullDbURL(), paper)
  if (!paper.baseRssUpdateURL) await RssContentManager.note({ paper: nameOnDevice(paper), madeAt })
  return { msg: strings('msg_rss_reload_database'), code: NEW_ITEMS_AVAILABLE, priority: HIGH }
}

const isOpen = (paper: PSetup) => nameOnDevice(paper) === nameOnDevice(getRSSActivePSetup())

function mustBeOpen(paper: PSetup): void {
  if (!isOpen(paper)) throw new Error('The reader has gone to another paper')
}

let running: { news: string; end: Promise<void> } | undefined

/**
 * One at a time for a paper: whoever asks meanwhile waits for the same file. Until the new one is in place, the old one
 * serves. Fails when the reader has gone to another paper.
 */
export function replaceDatabase(dbURL: string, paper: PSetup = getRSSActivePSetup()): Promise<void> {
  const news = nameOnDevice(paper)
  if (running?.news === news) return running.end
  const own = {
    news,
    end: fetchDatabase(dbURL, paper).finally(() => {
      if (running === own) running = undefined
    }),
  }
  running = own
  return own.end
}

async function fetchDatabase(dbURL: string, paper: PSetup): Promise<void> {
  const folder = `${FileUtils.temporaryDirectory}/news_${JSUtils.generateId()}/`
  EventRegister.emit('SHOW_HINT', { config: HintKeys.rssDbDownloadProgress(), progress: true })
  try {
    const file = await DownloadUtils.getDatabase(dbURL, folder, {
      progressCallback(received, total) {
        if (received <= 0 || total <= 0 || !isOpen(paper)) return
        EventRegister.emit('ON_RSS_DB_DOWNLOAD', { progress: received / total, downloading: true })
      },
    }).catch(error => {
      if (error instanceof DownloadError) throw error
      throw new Error(`What came from ${dbURL} is no archive with a database`)
    })
    await RssContentManager.prepareFile(file, nameOnDevice(paper)).catch(error => {
      throw new Error(`The database that came from ${dbURL} can’t be used: ${messageOf(error)}`)
    })
    mustBeOpen(paper)
    await RssContentManager.replaceFile(file)
    EventRegister.emit('ON_RSS_DB_DOWNLOAD', { progress: 100, downloading: false })
    sendToAnalytics({ event_action: 'download_rss_db', domain: StringUtils.getUrlInfo(dbURL).domain })
  } catch (error) {
    if (isOpen(paper)) EventRegister.emit('HIDE_HINT')
    throw error
  } finally {
    FileUtils.unlink(folder).catch(() => {})
  }
}

/** For readers who have gone to another paper: a download that still runs is no longer theirs. */
export function leaveDownload(): void {
  if (!running || running.news === nameOnDevice(getRSSActivePSetup())) return
  running = undefined
  EventRegister.emit('HIDE_HINT')
}
