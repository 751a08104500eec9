/** What the news feed keeps on the device, for the rows that show and clear it. Each gives what is left. */

import { LiveConfig } from '../../lib/core/LiveConfig'
import { strings } from '../../lib/core/Services'
import { RssContentHelper } from '../../lib/news/content/RssContentHelper'
import { getRssFavoritesConfig } from '../../lib/news/index/RssFavoritesConfig'
import { FileUtils } from '../../lib/utils/FileUtils'
import { Logger } from '../../lib/utils/Logger'
import { StringUtils } from '../../lib/utils/StringUtils'
import type { TextName } from '../../locale/english'
import { Toast } from '../shared/toast/Toast'

export const retrieveFavorites = (): number => getRssFavoritesConfig().getCount()

/**
 * Counts again after clearing instead of assuming 0: `orTell` swallows a failure, and the row then
 * still shows the favorites that are left.
 */
export async function clearFavorites(): Promise<number> {
  await orTell('err_clear_favorites', async () => getRssFavoritesConfig().clearFavorites())
  return retrieveFavorites()
}

export const retrieveCacheSize = async (): Promise<string> =>
  StringUtils.sizeToString(await FileUtils.getCacheSize())

export async function clearCache(): Promise<string> {
  await orTell('err_clear_cache', () => FileUtils.clearCache())
  return retrieveCacheSize()
}

/** The news come anew. `reload` fetches what they hang on. */
export async function clearDatabase(reload?: () => Promise<unknown>): Promise<void> {
  await orTell('err_clear_database', async () => {
    // A refusal comes back as a falsy result and not as an error. Throwing hands it to `orTell`
    // and skips both the flag and the message of success.
    if (!(await RssContentHelper.deleteDatabase())) throw new Error('The news are still there')
    LiveConfig.setRssDbDeleted(true)
    Toast.show(strings('database_deleted'), { position: 'top' })
    // Comes last, with the flag already set, and is awaited, so the caller's promise settles only
    // after the reload.
    await reload?.()
  })
}

/**
 * Never passes the error of `clear` on: it is logged and the reader sees `message`. Callers
 * continue either way and can't tell a failure from the promise.
 */
async function orTell(message: TextName, clear: () => Promise<unknown>): Promise<void> {
  try {
    await clear()
  } catch (error) {
    Logger.warn('Not everything is cleared:', error)
    Toast.show(strings(message), { position: 'top' })
  }
}
