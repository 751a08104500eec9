/** The sample paper's news, made as many as a large paper has. */
import { SITE } from '../sample-paper/answers.ts'
import { CATEGORIES as CATEGORY_IDS, type Category } from '../sample-paper/news/categories.ts'
import { setLaunchSettings } from '../src/host/launch/LaunchSettings.ts'
import { getRssIndexManager } from '../src/lib/core/Services.ts'
import { openPaper } from '../src/lib/core/testPaper.ts'
import type { ContentRow } from '../src/lib/news/content/formatArticles.ts'
import { RssContentHelper } from '../src/lib/news/content/RssContentHelper.ts'
import { RssContentManager } from '../src/lib/news/content/RssContentManager.ts'
import type { BenchmarkContext } from './Benchmark.ts'

export const ITEMS = 5000
export const CATEGORIES = 40

export async function openLargeNews(paper: string): Promise<void> {
  await openNews(paper)
  const own = { ar_catId: `1 + n % ${CATEGORIES}` }
  await fillNews(ITEMS, "ar_action NOT LIKE '%os-%'", own, [
    'DELETE FROM category',
    `INSERT INTO category SELECT n, 'Category ' || n FROM numbers WHERE n <= ${CATEGORIES}`,
    `INSERT INTO playlist SELECT n, n, 1 + n % ${CATEGORIES}, '2x1' FROM numbers`,
  ])
  if ((await readRows('Category 1')).length !== ITEMS / CATEGORIES)
    throw new Error('The news are not as many as they should be')
}

/** So many stories, all with pictures of their own, dealt to these categories in turn. */
export async function openPicturedNews(
  { paper, pages }: Pick<BenchmarkContext, 'paper' | 'pages'>,
  items: number,
  categories: readonly Category[] = ['News'],
): Promise<void> {
  setLaunchSettings({ sites: { [SITE]: pages } })
  await openNews(paper)
  const turns = categories.map((category, turn) => `WHEN ${turn} THEN ${CATEGORY_IDS[category]}`)
  await fillNews(items, IS_USUAL, { ar_image: OWN_PICTURE }, [
    `INSERT INTO playlist SELECT n, n, CASE n % ${categories.length} ${turns.join(' ')} END,
      CASE n % 5 WHEN 0 THEN '2x1' ELSE '1x1' END FROM numbers`,
  ])
}

/** Some of the sample's pictures come late or never. */
const IS_USUAL = `ar_action = 'share,saveForLater' AND ar_image LIKE '%.jpg'
  AND NOT (ar_image LIKE '%/late.jpg' OR ar_image LIKE '%/lost.jpg' OR ar_image LIKE '%/shy.jpg')`
const OWN_PICTURE = "ar_image || '?n=' || n"

async function openNews(paper: string): Promise<void> {
  await openPaper(paper, 'sample')
  await getRssIndexManager().init()
  await RssContentHelper.download('', true)
}

/** Repeats the stories for which the condition holds. `own` has the columns in which they differ; they are counted by `n`. */
async function fillNews(items: number, condition: string, own: object, lists: string[]): Promise<void> {
  const columns = (await RssContentManager.openTransaction('SELECT * FROM article LIMIT 1')).flatMap(
    Object.keys,
  )
  // The server has none that are newer: its lists would take the place of these.
  const changed: Record<string, string> = { ar_id: 'n', ar_feedId: 'n', ar_updatedate: 'unixepoch()', ...own }
  for (const statement of [
    `CREATE TEMP TABLE numbers AS WITH RECURSIVE numbers(n) AS
      (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < ${items}) SELECT n FROM numbers`,
    `CREATE TEMP TABLE content AS SELECT row_number() OVER () - 1 AS place, article.* FROM article
      WHERE ar_catId < 7777 AND ${condition}`,
    'DELETE FROM article',
    'DELETE FROM playlist',
    `INSERT INTO article SELECT ${columns.map(column => changed[column] ?? column)} FROM numbers
      JOIN content ON place = n % (SELECT count(*) FROM content)`,
    ...lists,
  ])
    await RssContentManager.openTransaction(statement)
}

/** By SQL alone. */
export function readRows(category: string): Promise<ContentRow[]> {
  return RssContentManager.openTransaction(
    `SELECT * FROM playlist JOIN article ON ar_feedId = pl_feedId JOIN category ON ca_id = pl_catListId
      WHERE ca_label = ? ORDER BY pl_id`,
    [category],
  )
}
