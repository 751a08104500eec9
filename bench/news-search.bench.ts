/*
 * Times the app's own search for one word in a large news database against a bare SQL query with
 * LIKE over the same joined tables. The ratio shows what ranking and turning rows into items add
 * to reading them.
 */
import { RssContentHelper } from '../src/lib/news/content/RssContentHelper.ts'
import { RssContentManager } from '../src/lib/news/content/RssContentManager.ts'
import type { Benchmark } from './Benchmark.ts'
import { compare } from './compare.ts'
import { ITEMS, openLargeNews } from './newsContent.ts'

const TEXT = 'harbour'

export default {
  name: `A search through ${ITEMS} items of the news, the best first, against its rows`,
  async run({ paper }) {
    await openLargeNews(paper)
    const search = () => RssContentHelper.getArticlesBySearch(TEXT, { sortBy: '0' })
    const { ratio, details } = await compare(search, () =>
      RssContentManager.openTransaction(
        `SELECT * FROM playlist JOIN article ON ar_feedId = pl_feedId JOIN category ON ca_id = pl_catListId
          WHERE ar_htmlbody LIKE ? OR ar_title LIKE ? ORDER BY pl_id`,
        [`%${TEXT}%`, `%${TEXT}%`],
      ),
    )
    // Searches once more, after the timing, just to tell how many items were found.
    return { ratio, details: `${details} for ${(await search()).length} items` }
  },
} satisfies Benchmark
