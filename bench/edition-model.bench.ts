/*
 * Measures how the time to load an edition's model grows with its pages. Two databases are made
 * from the sample issue, one four times as large as the other, and compare loads them in turns.
 * The ratio comes from that growth alone; a second comparison, with JSON.parse of the small
 * edition's rows, only adds to the details.
 */
import { issueDate } from '../sample-paper/issueDates.ts'
import { FolivoxEditionsManager } from '../src/lib/issues/database/FolivoxEditionsManager.ts'
import { FileUtils } from '../src/lib/utils/FileUtils.ts'
import type { Benchmark } from './Benchmark.ts'
import { compare } from './compare.ts'

const ISSUE = issueDate(1)
const ARTICLES_A_PAGE = 10
const ROUNDS = 15

export default {
  name: 'Loading the model of an edition of 400 pages from its database, against one of 100 pages',
  limit: 5,
  async run({ paper }) {
    const [small, large] = [await makeEdition(paper, 100), await makeEdition(paper, 400)]
    // Four times the pages at an even cost for each would give a ratio of about 4, so the limit of
    // 5 leaves room for a quarter more.
    const growth = await compare(large.load, small.load, ROUNDS)
    const parsing = await compare(small.load, async () => JSON.parse(small.json))
    const size = `100 pages with ${100 * ARTICLES_A_PAGE} articles`
    return {
      ratio: growth.ratio,
      details: `${growth.details}\n  ${size}, against JSON.parse of the same rows: ${parsing.details}`,
    }
  },
} satisfies Benchmark

/** The sample issue with its first articles on each of as many pages as are wanted. */
async function makeEdition(paper: string, pages: number) {
  const folder = `${FileUtils.documentDirectory}/bench${pages}`
  const query = `pSetup=sample&action=adfile&issue=${ISSUE}&edition=Main&adtype=main_pages`
  const archive = await FileUtils.fetch(`${paper}/app/endpoint.php?${query}`)
  await FileUtils.unzip(archive.path(), folder)
  // The archive holds another one, and the database lies in that.
  await FileUtils.unzip(`${folder}/${ISSUE}_main_pages.zip`, folder)

  const manager = new FolivoxEditionsManager(`${folder}/${ISSUE}_main_pages.db`, 'smp')
  // Counts from 1 to the number of pages; each INSERT below starts with it to make its rows.
  const numbers = `WITH RECURSIVE numbers(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < ${pages})`
  // The order matters: one page and ten articles are copied aside before their tables are emptied,
  // and then multiplied. With 100 pages, the join of numbers and content gives 1000 articles. They
  // run one by one, as later statements read what earlier ones made.
  for (const statement of [
    'CREATE TABLE page AS SELECT * FROM pages LIMIT 1',
    `CREATE TABLE content AS SELECT row_number() OVER () AS n, * FROM articles LIMIT ${ARTICLES_A_PAGE}`,
    'DELETE FROM pages',
    'DELETE FROM articles',
    `${numbers} INSERT INTO pages SELECT numbers.n, issueId, printf('A%03d', numbers.n), '', type,
      'A' || numbers.n, edition, section, frameW, frameH, extramd5, extralinks, mtime FROM numbers, page`,
    `${numbers} INSERT INTO articles SELECT numbers.n, content.n, type, subtype, title, html, inc, childart, pj, boxes
      FROM numbers, content`,
    `${numbers} INSERT INTO images SELECT './folivoxvol/A' || n || '/low.jpg', n, 'LL', 400, 520 FROM numbers`,
  ])
    await manager.openTransaction(statement)

  const load = () => manager.getEdition(ISSUE, 'Main')
  const edition = await load()
  // A statement that made too few rows would otherwise pass for a quick load. This first load also
  // lies outside the measured rounds.
  if (edition.getPages().flatMap(page => page.getArticles()).length !== pages * ARTICLES_A_PAGE)
    throw new Error('The edition is not as large as it should be')
  const tables = ['issues', 'pages', 'articles', 'images'].map(table => `SELECT * FROM ${table}`)
  const rows = await Promise.all(tables.map(query => manager.openTransaction(query)))
  // The rows become text here, so that the yardstick's time holds the parsing alone.
  return { load, json: JSON.stringify(rows) }
}
