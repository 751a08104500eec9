/** Brings the news to the device: at first the whole database, from then on what is newer. */
import { missingPictures } from '../../../host/images/missingPictures'
import type { SqlValue } from '../../../host/sqlite/Sqlite'
import { HintKeys } from '../../../views/shared/hint/HintKeys'
import { API } from '../../core/API'
import { DownloadUtils } from '../../core/DownloadUtils'
import { EventRegister } from '../../core/EventRegister'
import { getRSSActivePSetup, getRssIndex, strings } from '../../core/Services'
import { Database } from '../../store/Database'
import { FileUtils } from '../../utils/FileUtils'
import { JSUtils } from '../../utils/JSUtils'
import { isRecord } from '../../utils/json'
import { Logger } from '../../utils/Logger'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { StringUtils } from '../../utils/StringUtils'
import { WebUtils } from '../../utils/WebUtils'
import { sendToAnalytics } from '../sendToAnalytics'
import { DbDownloadPriority, DOWNLOAD_CODES, type DownloadResult } from './downloadResults'
import type { ContentRow } from './formatArticles'
import { RssContentManager } from './RssContentManager'

type UpdateReply = {
  /** The update is too large: the whole database is to be fetched. */
  reloadAll?: unknown
  newArticles?: ContentRow[]
  newArticlesCount?: unknown
  playlists?: ContentRow[]
  resources?: ContentRow[]
  resourceRels?: ContentRow[]
  resourceTypes?: ContentRow[]
  /** When the server made the whole database. */
  dbMTime?: unknown
}

const { ERROR, NO_NEW_ITEMS_AVAILABLE, NEW_ITEMS_AVAILABLE } = DOWNLOAD_CODES
const { HIGH, MEDIUM, LOW } = DbDownloadPriority

/**
 * Never fails. Without a category all are brought up to date. `callbackForPush` comes as soon as the new items can be read,
 * `hideRefresh` when the server has answered; both also after a failure.
 */
export async function download(
  categoryName = '',
  forceDownload = false,
  callbackForPush: () => void = () => {},
  hideRefresh: () => void = () => {},
): Promise<DownloadResult> {
  try {
    if (forceDownload || !(await RssContentManager.databaseExists())) {
      const result = await reload()
      hideRefresh()
      callbackForPush()
      return result
    }
    return await update(categoryName, callbackForPush, hideRefresh)
  } catch (error) {
    Logger.warn('The news can’t be updated:', error)
    hideRefresh()
    callbackForPush()
    return { error: strings('msg_rss_update_error'), code: ERROR, priority: HIGH }
  }
}

async function update(
  categoryName: string,
  callbackForPush: () => void,
  hideRefresh: () => void,
): Promise<DownloadResult> {
  const categoryIds = await RssContentManager.getCategoryIdFromName(categoryName)
  const reply = await getJsonDbUpdate(await RssContentManager.newestEntry(categoryIds), categoryIds)
  hideRefresh()
  missingPictures.fetchAgain()
  if (Number(reply.dbMTime)) getRssIndex().setDbMTime(Number(reply.dbMTime))
  if (reply.reloadAll === true) {
    const result = await reload()
    callbackForPush()
    return result
  }
  const { newArticles: articles = [], newArticlesCount = articles.length, ...others } = reply
  await RssContentManager.storeUpdate({ articles, ...others }, categoryIds, callbackForPush)
  return resultOf(Number(newArticlesCount) || 0)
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
): Promise<UpdateReply> {
  const categories = categoryIds.length > 0 ? `&catIds=${categoryIds.join()}` : ''
  const address = NetworkUtils.addDefaultProtocol(getRSSActivePSetup().baseRssUpdateURL)
  const url = `${WebUtils.replaceUrlPlaceHolder(address)}${categories}&newestEntry=${newestEntry}`
  const { data } = await API.ajax(url)
  if (!isRecord(data)) throw new Error('The update of the news is no record')
  return data
}

async function reload(): Promise<DownloadResult> {
  await replaceDatabase(getRssIndex().getFullDbURL())
  return { msg: strings('msg_rss_reload_database'), code: NEW_ITEMS_AVAILABLE, priority: HIGH }
}

let running: Promise<void> | undefined

/** One at a time: whoever asks meanwhile waits for the same file. Until the new one is in place, the old one serves. */
export function replaceDatabase(dbURL: string): Promise<void> {
  running ??= fetchDatabase(dbURL).finally(() => {
    running = undefined
  })
  return running
}

async function fetchDatabase(dbURL: string): Promise<void> {
  const folder = `${FileUtils.temporaryDirectory}/news_${JSUtils.generateId()}/`
  EventRegister.emit('SHOW_HINT', { config: HintKeys.rssDbDownloadProgress(), progress: true })
  try {
    const file = await DownloadUtils.getDatabase(dbURL, folder, {
      progressCallback(received, total) {
        if (received <= 0 || total <= 0) return
        EventRegister.emit('ON_RSS_DB_DOWNLOAD', { progress: received / total, downloading: true })
      },
    })
    if (!(await new Database(file).tableExists('article')))
      throw new Error('The database of the news has no articles')
    await FileUtils.moveFile(file, RssContentManager.getDatabaseFilePath())
    await RssContentManager.migrateDB().catch(Logger.warn)
    missingPictures.fetchAgain()
    EventRegister.emit('ON_RSS_DB_DOWNLOAD', { progress: 100, downloading: false })
    sendToAnalytics({ event_action: 'download_rss_db', domain: StringUtils.getUrlInfo(dbURL).domain })
  } catch (error) {
    EventRegister.emit('HIDE_HINT')
    throw error
  } finally {
    FileUtils.unlink(folder).catch(() => {})
  }
}
