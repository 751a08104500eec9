/** The news hold together: the database can be opened, leads nowhere in vain, and an update brings what is new. */
import { unzipSync } from 'fflate'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { readDatabase } from '../../tools/readDatabase.ts'
import { SITE } from '../answers.ts'
import { ENDPOINT, type SamplePaper, startSamplePaper } from '../server.ts'

/**
 * Runs one sample paper for the whole run and asks it over HTTP. The tests share this server and
 * fetch the news through openNews, which hands back a function for SQL queries. The last test also
 * turns on a switch, so it asks under a pSetup of its own, while the others stay with 'sample'.
 */
let paper: SamplePaper

// By convention port 0 means any free port, so requests have to start from paper.origin and
// paper.pagesOrigin.
beforeAll(async () => {
  paper = await startSamplePaper({ port: 0, pagesPort: 0 })
})
afterAll(() => paper.close())

/**
 * The text in `more` is appended as it stands and must begin with "&".
 */
const ask = (action: string, pSetup: string, more = '') =>
  fetch(`${paper.origin}${ENDPOINT}?action=${action}&pSetup=${pSetup}${more}`)

/**
 * The menu's answer names the archive in DbPath. Each call fetches both again, so a later call
 * sees what has changed since.
 */
async function openNews(pSetup: string) {
  const { DbPath } = await (await ask('RSSindex', pSetup)).json()
  const files = Object.entries(unzipSync(new Uint8Array(await (await fetch(DbPath)).arrayBuffer())))
  // Exactly one entry may be in the archive, which is why files[0] below is the database.
  expect(files.map(([name]) => name)).toEqual(['news.db'])
  return readDatabase(files[0]?.[1] ?? new Uint8Array())
}

/**
 * An item counts by its update date where it has one, else by its insert date.
 */
const NEWEST = 'SELECT max(coalesce(ar_updatedate, ar_insertdate)) AS time FROM article'

it('lists only items that it has, in sizes that fit on a phone', async () => {
  const select = await openNews('sample')
  const lost = 'SELECT * FROM playlist WHERE pl_feedId NOT IN (SELECT ar_feedId FROM article)'
  expect(await select(lost)).toEqual([])
  const sizes = await select('SELECT DISTINCT pl_priority AS size FROM playlist')
  // A size is plain, as "2x1", or a text with a "d" member: from {"d":"3x1"} the match is
  // "d":"3x1", whose first digit 3 is over 2 and fails the test.
  const onPhones = sizes.map(({ size }) => `${size}`.match(/"d":"(\dx[\d.]+)"|^(\dx)/)?.[0] ?? '')
  expect(onPhones.filter(size => Number(size.match(/\d/)?.[0]) > 2)).toEqual([])
})

it('says nothing twice: the summary stands in the text alone, and once', async () => {
  const select = await openNews('sample')
  const stories = await select("SELECT ar_title, ar_summary, ar_htmlbody FROM article WHERE ar_summary <> ''")
  // Without a least number the test would also pass on an empty list.
  expect(stories.length).toBeGreaterThan(10)
  const plain = (html: unknown) => `${html}`.replace(/<[^>]+>/g, '').trim()
  // A summary that occurs n times cuts the text into n + 1 parts, so 2 parts mean once and 3 mean
  // twice. The query leaves out empty summaries, at which split would cut between all characters.
  const twice = stories.filter(
    ({ ar_summary, ar_htmlbody }) => plain(ar_htmlbody).split(plain(ar_summary)).length > 2,
  )
  expect(twice.map(({ ar_title }) => ar_title)).toEqual([])
})

it('has every picture that it names, but for the one that is meant to be missing', async () => {
  const select = await openNews('sample')
  const pictures = await select("SELECT DISTINCT ar_image AS address FROM article WHERE ar_image <> ''")
  expect(pictures.length).toBeGreaterThan(30)
  const answers = pictures.map(async ({ address }) => {
    // Addresses in the database name the public site; only the request goes to the local server,
    // and the expected address below keeps SITE.
    const { status } = await fetch(`${address}`.replace(SITE, paper.pagesOrigin))
    return { address, status }
  })
  const missing = (await Promise.all(answers)).filter(({ status }) => status === 404)
  expect(missing).toEqual([{ address: `${SITE}/news/pictures/lost.jpg`, status: 404 }])
})

it('brings what is newer than the mark, and nothing else', async () => {
  const pSetup = 'sample.newsTest'
  const [newest] = await (await openNews(pSetup))(NEWEST)
  // Both calls send the mark taken before the switch, so the second can only differ by what the
  // switch brought.
  const update = async () => (await ask('newsUpdate', pSetup, `&catIds=1&newestEntry=${newest?.time}`)).json()
  expect(await update()).toEqual({ newArticlesCount: 0 })

  await fetch(`${paper.origin}/switches/${pSetup}`, { method: 'POST', body: 'news-flash' })
  const { newArticles, playlists } = await update()
  expect(newArticles).toMatchObject([{ ar_title: 'Ferry back in service' }])
  expect(playlists[0]).toMatchObject({ pl_feedId: newArticles[0].ar_feedId, pl_catListId: 1 })
  // The database has to be opened anew, as the first one was read before the flash.
  expect(await (await openNews(pSetup))(NEWEST)).toEqual([{ time: newArticles[0].ar_insertdate }])
})
