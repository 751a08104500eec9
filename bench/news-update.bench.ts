/*
 * Stores articles and playlists that are already in the database once more through the app's
 * update, and compares that with writing the same rows by plain statements. As the rows are read
 * from the database itself, both sides leave its size as it was.
 */
import { RssContentManager } from '../src/lib/news/content/RssContentManager.ts'
import { replaceStatements } from '../src/lib/store/Database.ts'
import type { Benchmark } from './Benchmark.ts'
import { compare } from './compare.ts'
import { CATEGORIES, ITEMS, openLargeNews } from './newsContent.ts'

const UPDATED = 500

export default {
  name: `An update of ${UPDATED} items of the news, against the same inserts in one transaction`,
  limit: 2,
  async run({ paper }) {
    await openLargeNews(paper)
    const ask = RssContentManager.openTransaction
    const articles = await ask('SELECT * FROM article LIMIT ?', [UPDATED])
    const playlists = await ask('SELECT * FROM playlist')
    const categories = Array.from({ length: CATEGORIES }, (_, index) => index + 1)
    if (articles.length !== UPDATED || playlists.length !== ITEMS)
      throw new Error('There is too little to update')

    // The column names come from the first row and stand for all rows of its table, which holds
    // because one SELECT has read them.
    const statements = Object.entries({ article: articles, playlist: playlists }).flatMap(([table, rows]) =>
      replaceStatements(
        table,
        Object.keys(rows[0] ?? {}),
        rows.map(row => Object.values(row)),
      ),
    )
    return compare(
      () => RssContentManager.storeUpdate({ articles, playlists }, categories),
      () =>
        RssContentManager.database.change(async run => {
          // The playlist is emptied and refilled with all 5,000 rows, though only 500 articles are
          // written.
          await run('DELETE FROM playlist')
          for (const { query, params } of statements) await run(query, params)
        }),
    )
  },
} satisfies Benchmark
