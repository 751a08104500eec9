/** The news on the device: whether there are any, and how they are brought up to date. */
import { RssContentHelper } from '../../../../lib/news/content/RssContentHelper'

type Download = typeof RssContentHelper.download

export const DatabaseHelper = {
  rssContentDatabaseExists: () => RssContentHelper.databaseExists(),
  downloadRssContent: (...update: Parameters<Download>): ReturnType<Download> =>
    RssContentHelper.download(...update),
}
