/*
 * Starts the sample paper on free ports and questions it over HTTP, as a reader's app would. Much
 * of what is checked is agreement: the index against the database in the issue's archive, one way
 * to a file against another, an answer over a slow line against the same one over a direct line.
 * Most tests share one running server, and switches posted to it outlast the test that posts them,
 * so those tests use paper names of their own. Tests that need an app or a line start a second
 * server and close it again.
 */
import { createCipheriv, createHash, createPublicKey, verify } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { setTimeout } from 'node:timers/promises'
import { unzipSync } from 'fflate'
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { type Row, readDatabase } from '../tools/readDatabase.ts'
import { arrangementNames } from './arrangements.ts'
import { issueDate } from './issueDates.ts'
import { Line } from './line.ts'
import signingKey from './sampleSigningKey.json' with { type: 'json' }
import { ENDPOINT, type SamplePaper, startSamplePaper } from './server.ts'
import { accounts, extraPapers, faults, variants } from './switches.ts'

type Query = Record<string, string | number>

/**
 * The two issues differ in a way the tests rely on: today's archive brings a secret, so its files
 * are asked for by encrypted names, while yesterday's has none and takes plain names.
 */
const [today, yesterday] = [issueDate(0), issueDate(1)]
let paper: SamplePaper

beforeAll(async () => {
  // Port 0 lets the system choose, so runs side by side don't collide. The real addresses are then
  // read from `paper`.
  paper = await startSamplePaper({ port: 0, pagesPort: 0 })
})
afterAll(() => paper.close())

/**
 * The query is spread last, so a test can replace the default pSetup with a paper name that
 * carries switches.
 */
const address = (action: string, query: Query, server = paper.origin) =>
  `${server}${ENDPOINT}?${new URLSearchParams({ pSetup: 'sample', action, ...query } as Record<string, string>)}`
/**
 * The status is not checked here, because many tests expect a refusal and look at the answer
 * themselves.
 */
const ask = (action: string, query: Query = {}, server?: string) => fetch(address(action, query, server))
const askJson = async (action: string, query: Query = {}) => (await ask(action, query)).json()
const unzip = async (answer: Response) => unzipSync(new Uint8Array(await answer.arrayBuffer()))
const digest = (algorithm: string, text: string) => createHash(algorithm).update(text).digest('hex')

/**
 * Makes the `cc` value that stands for a list of file names. The secret has two parts around a
 * "|", one for the key and one for the initialisation vector.
 */
function encrypt(names: string[], secret: string): string {
  const [key = '', iv = ''] = secret.split('|').map(part => digest('sha256', part))
  // The hex digits themselves serve as bytes: 32 characters fill the 256-bit key and 16 fill one
  // AES block. The digests must not be decoded from hex first, or the lengths would no longer fit.
  const cipher = createCipheriv('aes-256-cbc', key.slice(0, 32), iv.slice(0, 16))
  // The result is Base64 twice over: the cipher already gives Base64 text, and btoa encodes that
  // text again.
  return btoa(cipher.update(names.join(','), 'utf8', 'base64') + cipher.final('base64'))
}

/**
 * Fetches an edition and unpacks it down to its database, which lies in a zip inside the zip. For
 * an issue without a secret, `secret` comes back as empty text.
 */
async function openIssue(query: Query = {}) {
  const edition = { issue: today, edition: 'Main', adtype: 'main_pages', e: 1, ...query }
  const archive = await unzip(await ask('adfile', edition))
  // Built from the merged values, so that a test asking for another issue also opens the file
  // named after that issue.
  const name = `${edition.issue}_${edition.adtype}`
  const database = unzipSync(archive[`${name}.zip`] ?? new Uint8Array())[`${name}.db`] as Uint8Array
  return { archive, database, secret: new TextDecoder().decode(archive['secret.pdf']) }
}

it('takes the origin from what it serves beside the app', async () => {
  // The shared server was started without an app and sends this policy only on request, so the
  // test needs a server that has one.
  const shared = await startSamplePaper({ port: 0, pagesPort: 0, app: (_, response) => response.end() })
  for (const page of [address('notices', {}, shared.origin), `${shared.origin}/pages/hostile.html`]) {
    const policy = (await fetch(page)).headers.get('Content-Security-Policy')
    // The lookahead fails if "allow-same-origin" stands anywhere after "sandbox", since that word
    // would give the page back the origin it shares with the app.
    expect(policy).toMatch(/^sandbox (?!.*allow-same-origin)/)
  }
  await shared.close()
})

/** All that can be made up in another way at once; a single page would leave nothing to compare. */
const rearranged = ['sample', ...arrangementNames.filter(name => name !== 'single-page')].join('.')

describe('An issue', () => {
  it.each(['sample', rearranged])(
    'has the same pages in its index and in its database, value for value: %s',
    async pSetup => {
      const { database } = await openIssue({ pSetup })
      const index: Row[] = await askJson('index', { issue: today, edition: 'Main', pSetup })
      const select = await readDatabase(database)
      // The index calls the frame's size w and h, the database frameW and frameH. The aliases let
      // the comparison below look up both by the same key.
      const rows = await select('SELECT *, frameW AS w, frameH AS h FROM pages ORDER BY page')
      // Without this, an empty index and an empty table would count as equal.
      expect(rows.length).toBeGreaterThan(2)
      // The keys of the first index entry decide what is compared, so columns that only the
      // database has are left out.
      expect(index).toEqual(
        rows.map(row => Object.fromEntries(Object.keys(index[0] ?? {}).map(key => [key, row[key]]))),
      )
      expect(await select('SELECT paper, issue FROM issues')).toEqual([{ paper: 'smp', issue: today }])
    },
  )

  it.each(['sample', rearranged])(
    'has the same articles in its database and page by page: %s',
    async pSetup => {
      const { database, secret } = await openIssue({ pSetup })
      const select = await readDatabase(database)
      // OFFSET 1 takes the second page in order.
      const [page] = await select('SELECT pageId, filename FROM pages ORDER BY page LIMIT 1 OFFSET 1')
      const cc = encrypt([`${page?.filename}`], secret)
      const articles: Row[] = await askJson('articles', { issue: today, edition: 'Main', cc, pSetup })
      const rows = await select(`SELECT * FROM articles WHERE pageId = ${page?.pageId} ORDER BY inc`)
      // The database keeps in one column what the answer gives in three fields. Boxes "b",
      // description "p" and title box "t" become "b@p@title,t"; without a title box it is "b@p".
      // The place in the answer, counted from 0, must equal `inc`.
      const joined = articles.map(({ pageDesc, titleBox, boxes, ...article }, inc) => {
        return { ...article, inc, boxes: `${boxes}@${pageDesc}${titleBox ? `@title,${titleBox}` : ''}` }
      })
      expect(rows.length).toBeGreaterThan(1)
      expect(joined).toEqual(rows)
    },
  )

  it('comes to each of many readers who ask at the same moment', async () => {
    const dates = [3, 4, 5, 6, 7, 8].map(daysAgo => issueDate(daysAgo))
    // The issues are asked for together and each has another date, so a database that went to the
    // wrong reader would show by the date it holds.
    const issues = await Promise.all(dates.map(issue => openIssue({ issue })))
    const named = issues.map(async ({ database }) =>
      (await readDatabase(database))('SELECT issue FROM issues'),
    )
    expect(await Promise.all(named)).toEqual(dates.map(issue => [{ issue }]))
  })

  it('takes rows again in place of the old ones', async () => {
    const select = await readDatabase((await openIssue()).database)
    const count = () => select('SELECT count(*) FROM articles')
    const before = await count()
    // Writes each row over itself. The count stays the same only if the table has a unique key by
    // which REPLACE finds the old row; otherwise it would double.
    await select('REPLACE INTO articles SELECT * FROM articles')
    expect(await count()).toEqual(before)
    // Both rows agree in their second and third values and differ in the rest, so the later one
    // must push out the earlier one. The exact result also shows that the table held nothing
    // before.
    await select(
      "INSERT INTO images VALUES ('old', 1, 'LL', 1, 1); REPLACE INTO images VALUES ('new', 1, 'LL', 2, 2)",
    )
    expect(await select('SELECT base64image FROM images')).toEqual([{ base64image: 'new' }])
  })

  it('gives out files under encrypted names only, when it has a secret', async () => {
    const { archive, secret } = await openIssue({ appendFirstPages: 1 })
    // A JPEG file begins with these two bytes, so this is a picture and not merely an entry of
    // that name.
    expect(archive['A01_0.pdf.0/low.jpg']?.slice(0, 2)).toEqual(new Uint8Array([0xff, 0xd8]))
    const names = ['A02_0.pdf.0', 'A01_0.pdf.0']
    // Both ports must understand the encrypted names, the app's endpoint as well as the CDN.
    for (const server of [paper.origin, paper.pagesOrigin]) {
      const files = await unzip(
        await ask('multizippedimages', { issue: today, cc: encrypt(names, secret) }, server),
      )
      expect(Object.keys(files)).toEqual(
        expect.arrayContaining(['A02_0.pdf.0/low.jpg', 'A01_0.pdf.0/pagetext.pdf']),
      )
    }
    // Two refusals: plain names for an issue that has a secret, and names encrypted correctly but
    // with a different secret.
    expect((await ask('multizippedimages', { issue: today, filenames: names.join() })).status).toBe(403)
    expect((await ask('zippedimages', { issue: today, cc: encrypt(names, 'a|b') })).status).toBe(403)
  })

  it('gives out files under plain names when it has none, and to the CDN only with the right checksum', async () => {
    expect((await openIssue({ issue: yesterday })).archive).not.toHaveProperty('secret.pdf')
    const pages: Row[] = await askJson('index', { issue: yesterday, edition: 'Main' })
    const picture = { issue: yesterday, filename: 'A01_0.pdf.0', image: 'low.jpg' }
    // The checksum covers a comma and the page's mtime with its lowest bit cleared, so 1000 and
    // 1001 both give the MD5 of ",1000". It has to be worked out from the index, as the time is
    // not known beforehand.
    const ts = digest('md5', `,${Number(pages[0]?.mtime) & ~1}`)
    // The first request goes to the app's port and needs no checksum; the second goes to the CDN
    // with one. The same request to the CDN without it is refused at the end.
    const answers = [ask('base64image', picture), ask('base64image', { ...picture, ts }, paper.pagesOrigin)]
    for (const answer of await Promise.all(answers))
      expect(answer.headers.get('content-type')).toBe('image/jpeg')
    expect((await ask('base64image', picture, paper.pagesOrigin)).status).toBe(403)
  })

  it('gives out the tiles of a page, one by one and all together', async () => {
    const page = { issue: yesterday, pSetup: 'sample' }
    const tiles = await unzip(await ask('zippedhrimages', { ...page, mode: 'g', page: 'A01_0.pdf' }))
    // Any tile will do, so the first is taken. Its name carries the two ids by which the same tile
    // can be asked for singly, and the bytes must then be the same.
    const [name = '', tile] = Object.entries(tiles)[0] ?? []
    const [, xmlId = '', boxId = ''] = name.match(/^pag_(\d+)_(\d+)\.jpg$/) ?? []
    const single = await ask('hrimage', { ...page, filename: 'A01_0.pdf.0', xmlId, boxId, type: 'jpg' })
    expect(new Uint8Array(await single.arrayBuffer())).toEqual(tile)
  })

  it('has pictures of articles that are no text, cut from the printed page', async () => {
    const page = { issue: yesterday, filename: 'A03_0.pdf.0' }
    const articles: Row[] = await askJson('articles', { ...page, edition: 'Main' })
    const { xmlId, html } = articles.find(({ type }) => type === 'Graphic') ?? {}
    // The article's text already shows the picture by an address of its own. Fetching that address
    // and asking for the cut must give the same bytes.
    const [, inText = ''] = `${html}`.match(/src="([^"]+)"/) ?? []
    const cut = await ask('loadImage', { ...page, type: 'printImage', xmlId: `${xmlId}`, images: '1' })
    expect(cut.headers.get('content-type')).toBe('image/jpeg')
    expect(await cut.arrayBuffer()).toEqual(await (await fetch(inText)).arrayBuffer())
  })

  it('has extras that lead to pages of the paper, galleries and films', async () => {
    const index = (await Promise.all(
      ['Main', 'North'].map(edition => askJson('index', { issue: today, edition })),
    )) as Row[][]
    // One page's extras are parted by semicolons and their fields by commas. The first field is
    // the type and the eighth the content; a page without extras yields an empty type, which the
    // loop passes over.
    const extras = index.flat().flatMap(({ extralinks }) => `${extralinks}`.split(';').map(e => e.split(',')))
    for (const [type, , , , , , , content = ''] of extras) {
      if (!['url', 'externalurl', 'gallery', 'video', 'videoweb', 'youtube'].includes(`${type}`)) continue
      // For these two types the content is handed to the `video` operation instead of being
      // fetched as an address.
      const isPlayed = type === 'videoweb' || type === 'youtube'
      const answer = await (isPlayed ? ask('video', { videoURL: content }) : fetch(content))
      // The content stands on both sides only so that a failure names the extra that caused it.
      expect({ content, status: answer.status }).toEqual({ content, status: 200 })
      if (type !== 'gallery') continue
      const { media } = await answer.json()
      expect(media.length).toBeGreaterThan(1)
      for (const { image, hd_summary } of media) {
        // The summary must be there and be plain text, with neither tags nor character entities.
        expect(hd_summary).toMatch(/^[^<&]+$/)
        expect((await fetch(image)).headers.get('content-type')).toBe('image/jpeg')
      }
    }
  })

  it('changes after it was printed, when it is corrected', async () => {
    const before: Row[] = await askJson('index', { issue: today, edition: 'Main' })
    const after: Row[] = await askJson('index', { issue: today, edition: 'Main', pSetup: 'sample.corrected' })
    // Pages are paired by their position, and each differing key is listed once per page. Three
    // entries are therefore all the differences in the whole index, not just the kinds of
    // difference.
    const changed = after.flatMap((page, i) =>
      Object.keys(page).filter(key => page[key] !== before[i]?.[key]),
    )
    expect(changed).toEqual(['mtime', 'shownpage', 'filename'])
    const { database } = await openIssue({ pSetup: 'sample.corrected' })
    const rows = await (await readDatabase(database))('SELECT mtime FROM pages ORDER BY page')
    // The correction must reach the database too, or the two sources would give different times
    // for the same page.
    expect(rows.map(row => row.mtime)).toEqual(after.map(page => page.mtime))
  })

  it('has other pages under the switches that make it up anew', async () => {
    const labels = async (variant: string, edition = 'Main') => {
      const index: Row[] = await askJson('index', { issue: today, edition, pSetup: `sample.${variant}` })
      // `shownpage` goes before `page` when it is filled, so the lists below hold the labels a
      // reader would see.
      return index.map(({ page, shownpage }) => shownpage || page)
    }
    expect(await labels('single-page')).toEqual(['A01'])
    expect(await labels('odd', 'North')).toEqual(['N01', 'N02', 'N03', 'N04', 'N05', 'N06', 'N07'])
    expect((await labels('third-section')).slice(-5)).toEqual(['B04', 'C01', 'C02', 'C03', 'C04'])
    expect(await labels('stops')).toEqual(expect.arrayContaining(['A04', '.A06', '.B01', 'B02']))
  })
})

describe('A refusal', () => {
  it.each([
    ['no-grants', 1],
    ['bad-zip', 2],
    ['no-zip', 3],
  ])('"%s" comes for a paper and for an old issue', async (name, invalid) => {
    // The same refusal is reached in two ways: by a switch in the paper's name, and by the plain
    // paper's issue of the age that the fault table gives.
    const asked: Query[] = [
      { issue: today, pSetup: `sample.${name}` },
      { issue: issueDate(faults[name]?.daysAgo ?? 0) },
    ]
    for (const query of asked) {
      const answer = await ask('adfile', { edition: 'Main', ...query })
      // A refused file comes with status 206 and tells the reason in a header, while the index
      // tells it in its body.
      expect(answer.status).toBe(206)
      expect(JSON.parse(answer.headers.get('vm-validation-error') ?? '')).toMatchObject({
        invalid,
        issue: query.issue,
      })
      expect(await askJson('index', { edition: 'Main', ...query })).toMatchObject({ invalid })
    }
  })

  it('names the paper that has the issue, after a move, even one that has moved back', async () => {
    // Each paper is paired with the one that should be named as having its issue. The last two
    // point at each other, so naming the new home must not follow the moves in a circle.
    const moves = { 'sample.moved': 'sample', 'sample.here': 'sample.there', 'sample.there': 'sample.here' }
    for (const [pSetup, home] of Object.entries(moves)) {
      // `sample.moved` needs no posting, while the other two have to be told where they moved
      // before they are asked.
      if (home !== 'sample')
        await fetch(`${paper.origin}/switches/${pSetup}`, { method: 'POST', body: `moved=${home}` })
      const issue = { pSetup, issue: today, edition: 'Main' }
      const error = (await ask('adfile', issue)).headers.get('vm-validation-error') ?? ''
      expect(JSON.parse(error)).toMatchObject({ invalid: 3, pSetupChange: { pSetup: home } })
      // The `cdn` operation gives the new name directly, whereas the header wraps it in an object.
      expect(await askJson('cdn', issue)).toMatchObject({ pSetupChange: home })
    }
  })

  it('ends for members when they have logged in', async () => {
    const issue = { pSetup: 'sample.members', issue: today, edition: 'Main' }
    expect((await ask('adfile', issue)).status).toBe(206)
    const { userid, token } = await askJson('login', { username: 'reader@example.com', password: 'morning' })
    expect((await ask('adfile', { ...issue, VMUID: userid, TOKEN: token })).status).toBe(200)
    expect((await ask('adfile', { ...issue, VMUID: userid, TOKEN: 'guessed' })).status).toBe(206)
    // A user id without a token is enough here, though a wrong token was refused just above. Only
    // the strict paper in the next line insists on a token.
    expect((await ask('adfile', { ...issue, VMUID: userid })).status).toBe(200)
    expect((await ask('adfile', { ...issue, pSetup: 'sample.strict', VMUID: userid })).status).toBe(206)
  })
})

describe('The login', () => {
  it.each<[string, Query, number]>([
    ['accepts', { username: 'reader@example.com', password: 'morning' }, 0],
    ['refuses a wrong password', { username: 'reader@example.com', password: 'evening' }, 2],
    ['refuses', { username: 'refused@example.com', password: 'morning' }, 2],
    ['accepts with a warning', { username: 'family@example.com', password: 'morning' }, 13],
    ['accepts a token', { TOKEN: 'tk-1001' }, 0],
    ['refuses an unknown token', { TOKEN: 'tk-9' }, 4],
    ['accepts a network address', { pSetup: 'sample.office' }, 0],
    ['refuses nobody', {}, 4],
  ])('%s', async (_, query, protError) => {
    const answer = await askJson('login', query)
    expect(answer.protError).toBe(protError)
    // A refusal carries the user id -1, so a positive id must go together with the two codes that
    // let a reader in, 0 and 13.
    expect(Number(answer.userid) > 0).toBe([0, 13].includes(protError))
  })
})

describe('A switch', () => {
  it('makes an answer fail twice and then come whole', async () => {
    const picture = { issue: yesterday, filename: 'A01_0.pdf.0', image: 'low.jpg' }
    const read = async (pSetup: string) => {
      // The random `t` makes each address different, yet the failures are still counted together,
      // as the sequence below shows.
      const answer = await ask('base64image', { ...picture, pSetup, t: Math.random() })
      return answer.ok ? (await answer.arrayBuffer()).byteLength : answer.status
    }
    const whole = await read('sample')
    // The reads are awaited one after another, since the order of the answers is what is tested.
    // The failures are per switch, so `sample.cut` below starts its own count.
    expect([await read('sample.busy'), await read('sample.busy'), await read('sample.busy')]).toEqual([
      503,
      503,
      whole,
    ])
    // A cut answer must make the read reject and not pass as a shorter picture.
    for (let i = 0; i < 2; i++) await expect(read('sample.cut')).rejects.toThrow()
    expect(await read('sample.cut')).toBe(whole)
  })

  it('changes one operation or one setting of a paper, also while the server runs', async () => {
    const setupOf = async (pSetup: string) =>
      new URLSearchParams(await (await ask('message', { pSetup })).text())
    expect((await ask('message', { pSetup: 'sample.message=unauthorised' })).status).toBe(401)
    expect((await setupOf('sample.language=1')).get('language')).toBe('1')
    // Must be read before the switches are posted: its `pSetupTime` is later sent to `config`,
    // which reports an update because the setup has changed since.
    const before = await setupOf('sample.mine')
    await fetch(`${paper.origin}/switches/sample.mine`, { method: 'POST', body: 'migrate=1 issues=broken' })
    expect((await ask('issues', { pSetup: 'sample.mine' })).status).toBe(500)
    // The switches posted for `sample.mine` must also hold for this longer name.
    expect((await setupOf('sample.mine-xp-north')).get('migrate')).toBe('1')
    const pSetupFileTime = before.get('pSetupTime') ?? ''
    const changes = await askJson('config', { pSetup: 'sample.mine', pSetupFileTime })
    expect(changes).toMatchObject({ pSetupUpdated: true, migrate: true })
  })

  it('is told in the README', () => {
    const text = readFileSync(new URL('./README.md', import.meta.url), 'utf8')
    const names = [faults, variants, extraPapers].flatMap(table => Object.keys(table))
    names.push(...accounts.map(({ username }) => username))
    // A name counts only between backticks, so its turning up inside another word is not enough.
    // Filtering makes a failure list the names that are missing.
    expect(names.filter(name => !text.includes(`\`${name}\``))).toEqual([])
  })
})

describe('The server', () => {
  it("signs the app's logic", async () => {
    const files = await unzip(await ask('getBundle', { bundleVersion: '001' }))
    // In a JWK, `d` is the private part. Without it the signatures are checked with the public
    // half alone, as a receiver would do.
    const { d: _, ...publicKey } = signingKey
    const key = createPublicKey({ key: publicKey, format: 'jwk' })
    for (const name of ['android.bundle', 'index.ios.bundle']) {
      // No digest is named, because the type of the key decides how the signature is checked.
      expect(verify(null, files[name] as Uint8Array, key, files[`${name}.sig`] as Uint8Array)).toBe(true)
    }
  })

  it('answers HEAD with the length alone', async () => {
    const question = address('adfile', { issue: today, edition: 'North' })
    const [head, whole] = [await fetch(question, { method: 'HEAD' }), await fetch(question)]
    expect(await head.text()).toBe('')
    // HEAD sends no body, so its announced length is measured against the body that GET brings.
    expect(head.headers.get('content-length')).toBe(`${(await whole.arrayBuffer()).byteLength}`)
  })

  it('goes on after a failure, and logs no query string', async () => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => {})
    // "%E0" alone is an incomplete UTF-8 sequence and can't be decoded, which makes the request
    // fail. The password in the query is there to be looked for in the log.
    const answer = await fetch(`${paper.origin}/switches/%E0?password=hidden`, { method: 'POST', body: '' })
    expect(answer.status).toBe(500)
    expect(log).toHaveBeenCalled()
    expect(JSON.stringify(log.mock.calls)).not.toContain('hidden')
    log.mockRestore()
    // An ordinary question afterwards shows that the failed request did not bring the server down.
    expect((await ask('issues')).status).toBe(200)
  })

  it('brings answers whole over a slow line, and none over a silent one until that changes', async () => {
    const line = new Line('wifi')
    // The line slows both ports of a server, so a separate one is used and the other tests stay
    // quick.
    const far = await startSamplePaper({ port: 0, pagesPort: 0, line })
    const load = async ({ origin }: SamplePaper) => {
      const answer = await fetch(`${origin}/test/bytes?length=300000`)
      return digest('md5', Buffer.from(await answer.arrayBuffer()).toString('base64'))
    }
    const whole = await load(paper)
    // Two loads run at once, so parts of one answer straying into the other would change a
    // checksum.
    expect(await Promise.all([load(far), load(far)])).toEqual([whole, whole])

    line.become('silent')
    // Started only after the line has gone silent, and not awaited, since it can't finish yet.
    const late = load(far)
    // The race is won by the timer if nothing arrives within 300 milliseconds. The load itself
    // goes on waiting, and the same request must come whole once the line changes, without being
    // asked again.
    expect(await Promise.race([late, setTimeout(300, 'nothing')])).toBe('nothing')
    line.become('near')
    expect(await late).toBe(whole)
    await far.close()
  })
})
