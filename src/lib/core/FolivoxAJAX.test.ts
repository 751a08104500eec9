/*
 * Checks how the addresses of requests to the paper's server are built, and what callers get from
 * the answers. Some tests only build an address and compare its query keys; others send the
 * request to the test servers injected as `paper` and `pages`. The name given to `openPaper`
 * chooses the variant: `.cdn` brings in the second server, and parts such as `.issues=broken` make
 * one operation fail. The plain paper is opened before each test, and a test that needs another
 * opens it on top.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { issueDate } from '../../../sample-paper/issueDates'
import { http } from '../../host/http/Http'
import { DeviceUtils } from '../utils/DeviceUtils'
import { StringUtils } from '../utils/StringUtils'
import { API } from './API'
import { FolivoxAJAX } from './FolivoxAJAX'
import { getActivePSetup, getFolivoxConfig, getMainPSetup } from './Services'
import { openPaper } from './testPaper'

const paper = inject('paper')
const pages = inject('pages')
const [today, yesterday] = [issueDate(0), issueDate(1)]
/**
 * Contains today's date, so it goes with today's issue; the tests that fetch yesterday's do so
 * without a secret.
 */
const secret = `headline-${today}|deadline-${today}`
/**
 * Only the piece between the first and a second question mark is read, so an address passed as a
 * parameter must have its own question mark encoded.
 */
const keysOf = (url: string) => StringUtils.parseQuerystring(url.split('?')[1])

beforeEach(() => openPaper(paper, 'sample'))
afterEach(() => vi.restoreAllMocks())

const tile = (secret?: string) =>
  FolivoxAJAX.getHrImageUrl(getActivePSetup(), yesterday, true, 1, 2, 'A01_0.pdf.0', '1709630281', secret)

// The CDN addresses carry neither `MACHINEID` nor `t`, so they are the same for all devices. With
// a secret, `cc` and `mtime` take the place of the readable `filename`, and on the CDN also of
// `ts`.
test.each([
  ['sample', undefined, paper, 'pSetup MACHINEID t version action issue xmlId boxId type filename'],
  ['sample', secret, paper, 'pSetup MACHINEID t version action issue xmlId boxId type cc mtime'],
  ['sample.cdn', undefined, pages, 'pSetup version action issue xmlId boxId type filename ts'],
  ['sample.cdn', secret, pages, 'pSetup version action issue xmlId boxId type cc mtime'],
])(
  'a file of %s with the secret %s is asked for by what the server needs',
  async (name, key, server, keys) => {
    await openPaper(paper, name)
    const url = tile(key)
    expect(url.startsWith(`${server}/app/endpoint.php?`)).toBe(true)
    // Joining the names checks their order too, not just that they are there.
    expect(Object.keys(keysOf(url)).join(' ')).toBe(keys)
  },
)

test('an extra paper is known to the CDN by its own name, but only where names are encrypted', async () => {
  await openPaper(paper, 'sample.cdn-xp-north')
  // With a secret the part after `-xp-` is sent, here `north`; without one the full name stays.
  expect(keysOf(tile(secret)).pSetup).toBe('north')
  expect(keysOf(tile()).pSetup).toBe('sample.cdn-xp-north')
  const special = FolivoxAJAX.getSpecialSectionUrl(
    getActivePSetup(),
    'indexspecial',
    today,
    'North',
    secret,
    true,
  )
  // Special sections keep the full name even with a secret, unlike the page pictures above.
  expect(keysOf(special)).toMatchObject({ pSetup: 'sample.cdn-xp-north', mtime: '0', showSections: '0' })
  // The short name depends on the CDN being in use as well: once it is switched off, the same
  // secret leaves the full name.
  getActivePSetup().fileSource = { cdnEnabled: false }
  expect(keysOf(tile(secret)).pSetup).toBe('sample.cdn-xp-north')
})

test.each(['sample', 'sample.cdn'])('the server of %s understands the addresses of pictures', async name => {
  await openPaper(paper, name)
  for (const [issue, key] of [
    [yesterday, undefined],
    [today, secret],
  ] as const) {
    // The server answers for real files only, so name and time are taken from the issue's own
    // index.
    const { filename, mtime } = await firstPage(issue)
    const addresses = [
      FolivoxAJAX.getHrImageUrl(getActivePSetup(), issue, true, 1, 1, filename, mtime, key),
      // The advertisement at the foot of the front page.
      FolivoxAJAX.getChildArtImageUrl(getActivePSetup(), issue, 6, '1', 100, 500, 700, filename, mtime, key),
      FolivoxAJAX.getSpecialSectionUrl(getActivePSetup(), 'specialsections', issue, 'Main', key),
    ]
    for (const url of addresses) expect((await fetch(url)).status).toBe(200)
  }
})

test('a picture tells the issue that it comes from when that is another', () => {
  const picture = (imageIssue: string) =>
    keysOf(
      FolivoxAJAX.getInArticleImageUrl(
        getActivePSetup(),
        'smp',
        today,
        'Main',
        'a.jpg',
        imageIssue,
        'A01_0.pdf.0',
        '1',
      ),
    )
  expect(picture(yesterday)).toMatchObject({ val: 'a.jpg', imageIssue: yesterday })
  // The issue of the picture is left out when it equals the issue being read.
  expect(picture(today)).not.toHaveProperty('imageIssue')
  expect(picture(today)).not.toHaveProperty('MACHINEID')
})

test('a video is as wide as the screen in both orientations', () => {
  // The shorter side counts: of 900 by 400 it is 400, which fits however the device is held. That
  // width is appended to the video's own address, inside the `videoURL` parameter.
  vi.spyOn(DeviceUtils, 'getSafeArea').mockReturnValue({ width: 900, height: 400 })
  const url = FolivoxAJAX.getVideoURL(getActivePSetup(), 'https://videos.example/watch?v=1')
  expect(keysOf(url)).toMatchObject({
    action: 'video',
    videoURL: 'https://videos.example/watch?v=1&width=400',
  })
})

test('the consent pages belong to the app, whatever paper is open', () => {
  expect(keysOf(FolivoxAJAX.getCMPBaseURL({ lang: 'it' }))).toMatchObject({ action: 'cmp', lang: 'it' })
  getMainPSetup().fileSource = { cdnVersion: 3 }
  // `toEqual` allows no further keys, so neither the open paper's name nor the device's number may
  // slip in. The version 3 set on the main paper comes back as `v`.
  expect(keysOf(FolivoxAJAX.getCMPVendorListUrl({ lang: 'it' }))).toEqual({
    ...{ version: '1.0', action: 'cmpVendorList', cc: '1', mtime: '0', lang: 'it', v: '3' },
  })
})

test('a login sends what the reader has typed, and waits no longer than it is told', async () => {
  const reader = { username: 'reader@example.com', password: 'morning' }
  const { data, url } = await FolivoxAJAX.login(getActivePSetup(), reader, 5000)
  expect(data).toMatchObject({ protError: 0, token: 'tk-1001' })
  // Ten digits with at most three decimals, such as 1709630281.123; a plain thirteen-digit number
  // of milliseconds would not match.
  expect(keysOf(url)).toMatchObject({ timepc: expect.stringMatching(/^\d{10}(\.\d{1,3})?$/) })
  const late = FolivoxAJAX.login(getActivePSetup(), { ...reader, username: 'late@example.com' }, 300)
  await expect(late).rejects.toMatchObject({ code: 'timeout' })
})

test('lists of issues and editions are read, and empty when there are none', async () => {
  expect((await FolivoxAJAX.getIssues(getActivePSetup()))[0]).toEqual({
    issue: today,
    mainEdition: 'Main',
    pSetup: 'sample',
  })
  expect(await FolivoxAJAX.getEditions(getActivePSetup(), today)).toContainEqual({ edition: 'Main' })
  expect(Object.keys(await FolivoxAJAX.getEditionsAndIssues(getActivePSetup()))).toEqual(['edition', 'pics'])
  // Whether the answer is an error or unreadable, callers get an empty list or object and need no
  // handling of their own.
  for (const fault of ['broken', 'nonsense']) {
    await openPaper(paper, `sample.issues=${fault}.editions=${fault}.languages=${fault}`)
    expect(await FolivoxAJAX.getIssues(getActivePSetup())).toEqual([])
    expect(await FolivoxAJAX.getEditions(getActivePSetup(), today)).toEqual([])
    expect(await FolivoxAJAX.translationsAvailable(getActivePSetup())).toEqual({})
  }
})

test('the server learns which editions the reader prefers', async () => {
  const config = getFolivoxConfig()
  // The answer repeats the `udb` it was asked with, so the check below also proves that the
  // preference was looked up for the open paper.
  vi.spyOn(config, 'getPrefEdi').mockImplementation(async udb => `North for ${udb}`)
  vi.spyOn(config, 'getFavEdi').mockResolvedValue('Sports')
  const get = vi.spyOn(API, 'get')
  await FolivoxAJAX.getIssues(getActivePSetup(), 'Main')
  const { udb } = getActivePSetup()
  expect(get.mock.lastCall?.[2]).toMatchObject({
    edition: 'Main',
    prefEdi: `North for ${udb}`,
    favEdi: 'Sports',
  })

  // Inherits all from the active paper and overrides only `machine`, so the server's address is
  // the one difference that can keep the preferences back. The active paper itself stays
  // unchanged.
  const stranger = Object.assign(Object.create(getActivePSetup()), { machine: 'https://stranger.example' })
  // No such server exists, so the request is made to fail; the list call must still resolve for
  // the test to go on to the parameters.
  get.mockRejectedValue(new Error('No network'))
  await FolivoxAJAX.getIssues(stranger, 'Main')
  const [address, , params] = get.mock.lastCall ?? []
  expect(address).toContain('stranger.example')
  expect(params).not.toHaveProperty('prefEdi')
  expect(params).not.toHaveProperty('favEdi')
})

test('an article is translated by the CDN, or by a server of its own', async () => {
  const { filename, mtime } = await firstPage(today)
  const article = { target: 'it', issue: today, edition: 'Main', filename, filetime: mtime, artid: 1, secret }
  // Three routes to the same translation: the paper's server, the CDN, and a translation server
  // named in the setup.
  for (const name of ['sample', 'sample.cdn', 'sample.translationServer={pages}']) {
    await openPaper(paper, name)
    expect(await FolivoxAJAX.translateArticle(getActivePSetup(), article)).toMatchObject({
      text: expect.stringContaining('Italiano'),
    })
  }
  // A language that can't be had gives an empty object, not a failure.
  expect(await FolivoxAJAX.translateArticle(getActivePSetup(), { ...article, target: 'xx' })).toEqual({})
})

test('a page brings its articles, whether its name is encrypted or not', async () => {
  const { filename } = await firstPage(today)
  // Today's issue is asked for with its secret and yesterday's without; both ways must lead to
  // articles.
  const articles = [
    await FolivoxAJAX.downloadArticles(getActivePSetup(), today, 'Main', filename, secret),
    await FolivoxAJAX.downloadArticles(getActivePSetup(), yesterday, 'Main', filename),
  ]
  for (const answer of articles) expect(answer).toHaveProperty('0.title')
  // The same page of today without the secret brings no data, and that is a rejection, not an
  // empty answer.
  const refused = FolivoxAJAX.downloadArticles(getActivePSetup(), today, 'Main', filename)
  await expect(refused).rejects.toThrow('FolivoxAJAX - downloadArticles: no data returned')
})

test('an index without a body is a failure', async () => {
  // Unlike the lists of issues and editions, a missing index is not turned into an empty one: the
  // caller has to learn that the pages are lacking.
  await openPaper(paper, 'sample.index=empty')
  await expect(FolivoxAJAX.downloadPaperIndex(getActivePSetup(), today, 'Main')).rejects.toThrow(
    'FolivoxAJAX - downloadPaperIndex: no data returned',
  )
})

test('what a reader shares goes out under his login and no other', async () => {
  const requests = vi.spyOn(http, 'request')
  const share = { issue: today, filename: 'A01_0.pdf.0', article: 1, VMUID: 'somebody' }
  expect(await FolivoxAJAX.share(getActivePSetup(), share)).toMatchObject({
    shareid: `${today}-A01_0.pdf.0-1`,
  })
  // The caller passed a `VMUID` of its own, and it must not reach the address. The spy sits on the
  // HTTP layer to see what is really sent.
  expect(keysOf(requests.mock.lastCall?.[0].url ?? '')).not.toHaveProperty('VMUID')
})

test('a session report is sent to the address that the paper names, else to the paper', async () => {
  const session = { getReport: () => ({ duration: 5 }) }
  expect(await FolivoxAJAX.uploadSessionReport(getActivePSetup(), '1', session)).toBe(true)
  await openPaper(paper, 'sample.uploadSessionReport=broken')
  // A failed upload is told by `false`, not by a rejection.
  expect(await FolivoxAJAX.uploadSessionReport(getActivePSetup(), '1', session)).toBe(false)
  const requests = vi.spyOn(http, 'request')
  // This address already has a query. Its `of` is kept, its `os=none` gives way to the real
  // system, and the action is added.
  Object.assign(getActivePSetup(), { sessionUploadBaseURL: `${pages}/app/endpoint.php?of=sample&os=none` })
  await FolivoxAJAX.uploadSessionReport(getActivePSetup(), '1', session)
  const { url = '', body } = requests.mock.lastCall?.[0] ?? {}
  expect(url.startsWith(pages)).toBe(true)
  expect(keysOf(url)).toMatchObject({ of: 'sample', os: 'android', action: 'uploadSessionReport' })
  // The body is form-encoded, with the report as JSON inside: `{"duration":5}` becomes
  // `%7B%22duration%22%3A5%7D`.
  expect(body).toBe('sessionId=1&report=%7B%22duration%22%3A5%7D')
})

test('fonts come from the CDN server that is asked for, without a word about the reader', async () => {
  // Both servers are given, and the CDN server wins over `machine`.
  const request = { pSetup: 'sample.own-look', machine: paper, cdnServer: pages, mtime: 5 }
  const { url, data } = await FolivoxAJAX.customFonts(request)
  expect(url.startsWith(pages)).toBe(true)
  expect(Object.keys(keysOf(url))).toEqual(['pSetup', 'version', 'action', 'cc', 'mtime'])
  expect(data).toHaveProperty('fonts')
})

async function firstPage(issue: string): Promise<{ filename: string; mtime: string }> {
  const index = await FolivoxAJAX.downloadPaperIndex(getActivePSetup(), issue, 'Main')
  // `expect.fail` throws, so an empty index stops the test here with a clear message and doesn't
  // lead to an address with an undefined file name.
  return (index as { filename: string; mtime: string }[])[0] ?? expect.fail('There are no pages')
}
