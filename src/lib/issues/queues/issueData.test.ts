/*
 * Checks how the download manager gets what describes an issue: the edition's database, the list
 * of pages, the articles of a page and the CDN status. Most tests open a sample paper whose setup
 * name selects how its server behaves, such as 'sample.down', and others replace one call to give
 * an exact answer. Failures take two forms, and callers depend on the difference: some calls
 * reject with a code and parameters, others resolve with an empty or undefined result. The CDN
 * status is also kept between calls, and fileSourceOf shows what is in force.
 */
import { beforeEach, expect, inject, test, vi } from 'vitest'
import { issueDate } from '../../../../sample-paper/issueDates'
import { files } from '../../../host/files/Files'
import { API } from '../../core/API'
import { DOWNLOAD_ERROR_CODES } from '../../core/DownloadError'
import { patience } from '../../core/downloads/line'
import { EventRegister } from '../../core/EventRegister'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getActivePSetup } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { fileSourceOf } from '../../store/fileNames'
import { NewspaperIssue } from '../../store/NewspaperIssue'
import { takeLogs } from '../../utils/testLogs'
import { DownloadManager } from './DownloadManager'

const paper = inject('paper')
const today = issueDate(0)
const manager = new DownloadManager('smp')
const { NO_GRANTS, INVALID_ZIP, NO_ZIP, TIMEOUT, GENERIC_ERROR } = DOWNLOAD_ERROR_CODES

// Set once for the whole file, before the first test, because several tests go through repeated
// attempts.
patience.firstPause = 10

// Each test starts from the plain sample. One that needs another server opens it itself, which
// replaces this one.
beforeEach(async () => {
  vi.restoreAllMocks()
  API.setReadAndNetworkTimeouts(0, 0)
  await openPaper(paper, 'sample')
})

test("an edition's database comes with reports of its progress and of each further attempt", async () => {
  takeLogs(/Attempt \d to download .* has failed/)
  await openPaper(paper, 'sample.busy.data')
  const progress: number[] = []
  const retries: string[] = []
  // Both listeners must be there before the download begins, or early reports would be missed.
  // They are removed afterwards so that later tests do not write into these lists.
  const listeners = [
    EventRegister.on('FOLIVOX_DB_DOWNLOAD_PROGRESS', report => progress.push(report.progress)),
    EventRegister.on('FOLIVOX_DB_DOWNLOAD_RETRY', ({ retryText }) => retries.push(retryText)),
  ]
  const edition = await manager.downloadEditionDB(getActivePSetup(), today, 'Main', true)
  for (const listener of listeners) EventRegister.rm(listener)

  expect(await files.exists(edition.db ?? '')).toBe(true)
  expect(edition).toMatchObject({ secret: `headline-${today}|deadline-${today}`, speed: expect.any(Number) })
  expect(edition.pages?.length).toBeGreaterThan(0)
  expect(progress.at(-1)).toBe(1)
  // The first attempt is not announced. Two reports mean that two attempts failed and the third
  // brought the database.
  expect(retries).toEqual(['Attempt 2 of 3...', 'Attempt 3 of 3...'])
})

// The number is the age in days of a sample issue that gets this answer. These are refusals with a
// reason, so the call rejects, and the parameters name the issue concerned.
test.each([
  ['no grants', 14, NO_GRANTS],
  ['an archive that is not valid', 15, INVALID_ZIP],
  ['no archive', 16, NO_ZIP],
])('an issue with %s is refused', async (_, daysAgo, code) => {
  const issue = issueDate(daysAgo)
  await expect(manager.downloadEditionDB(getActivePSetup(), issue, 'Main')).rejects.toMatchObject({
    code,
    params: { issue },
  })
})

test.each(['down', 'broken', 'nonsense', 'forbidden'])('a server that is %s has no database', async fault => {
  takeLogs(
    /Attempt 3 to download .* has failed/,
    /can not be downloaded: DownloadError: Internal server error/,
  )
  await openPaper(paper, `sample.${fault}`)
  // Unlike a refusal, a server fault does not reject. The caller gets an object without a database
  // and has to look for that.
  expect(await manager.downloadEditionDB(getActivePSetup(), today, 'Main')).toEqual({})
})

/** Of the paper that is open. */
const issueOf = (secret = '') =>
  new NewspaperIssue({ db_issue: today, db_edition: 'Main', db_secret: secret })

test.each(['sample', 'sample.own-index'])('the pages of the edition come from %s', async pSetup => {
  await openPaper(paper, pSetup)
  const { index, customIndex } = await manager.downloadIndex(issueOf())
  expect(index[0]).toMatchObject({ filename: 'A01_0.pdf.0' })
  // Both papers give a list with the same first page, but only the one with its own index also
  // fills customIndex.
  expect(!!customIndex).toBe(pSetup !== 'sample')
})

/**
 * Used twice below, as part of the server's answer and as the parameters expected in the error, to
 * show that the details of a refusal are passed on.
 */
const refusal = { valErrCode: 4, issue: today, edition: 'Main', extraParams: 'a=1' }

test.each([
  ['', TIMEOUT, 'Unable to download index from server', {}],
  [[], GENERIC_ERROR, 'Index is invalid', {}],
  [{ index: [] }, GENERIC_ERROR, 'Index is invalid', {}],
  [[{ error: 'Database is locked' }], GENERIC_ERROR, 'Index is invalid', {}],
  [{ index: [{ error: 'Database is locked' }] }, GENERIC_ERROR, 'Index is invalid', {}],
  ['<h1>Welcome to our Wi-Fi</h1>', GENERIC_ERROR, 'Index is invalid', {}],
  [{ invalid: '1', ...refusal }, NO_GRANTS, 'No grants', refusal],
  [{ invalid: '2', ...refusal }, GENERIC_ERROR, 'Invalid response from the server', {}],
])('%j is no list of pages', async (data, code, message, params) => {
  // The status is 200 in every row, so the content alone decides. An error in place of a page is
  // found both in a bare list and under index. Of the two answers marked invalid, '1' becomes a
  // refusal with its details and '2' a general error.
  vi.spyOn(API, 'get').mockResolvedValue({ status: 200, headers: {}, url: '', data })
  await expect(manager.downloadIndex(issueOf())).rejects.toMatchObject({ code, message, params })
})

test("a page's articles know their places on it", async () => {
  const { index } = await manager.downloadIndex(issueOf())
  const [{ filename }] = index as [{ filename: string }]
  // The same form of secret that the edition's database gives in the first test.
  const issue = issueOf(`headline-${today}|deadline-${today}`)
  const articles = (await DownloadManager.downloadArticles(issue, filename)) ?? expect.fail('None came')
  expect(articles.length).toBeGreaterThan(1)
  // Places count from 0 in the order of the list, so three articles would give 0, 1, 2.
  expect(articles.map(article => article.getInc())).toEqual(articles.map((_, place) => place))
  expect(articles[0]?.getBoxes().length).toBeGreaterThan(0)
  expect(articles[0]?.getBoxesInfo()?.getPageWidth()).toBeGreaterThan(0)

  await openPaper(paper, 'sample.articles=down')
  // A failed download gives undefined and does not reject. The same holds for a list in which one
  // entry is plain text: no part of it is used.
  expect(await DownloadManager.downloadArticles(issueOf(), filename)).toBeUndefined()
  vi.spyOn(FolivoxAJAX, 'downloadArticles').mockResolvedValue([{}, 'busy'])
  expect(await DownloadManager.downloadArticles(issueOf(), filename)).toBeUndefined()
})

// The two fields are independent. The page description alone decides whether there is information
// on the boxes, and titleBox alone whether there is a title box. The five numbers in boxes make
// one box in every row.
test.each([
  [{ pageDesc: '612,792', titleBox: '5,6,7,8' }, true, true],
  [{ pageDesc: '612,792' }, true, false],
  [{ titleBox: '5,6,7,8' }, false, true],
  [{}, false, false],
])('an article with %j', async (places, hasInfo, hasTitleBox) => {
  vi.spyOn(FolivoxAJAX, 'downloadArticles').mockResolvedValue([{ xmlId: 1, boxes: '1,2,3,4,5', ...places }])
  const [article] = (await DownloadManager.downloadArticles(issueOf(), 'A01_0.pdf.0')) ?? []
  expect(article?.getBoxes()).toHaveLength(1)
  expect([!!article?.getBoxesInfo(), !!article?.getTitleBox()]).toEqual([hasInfo, hasTitleBox])
})

test("an issue's files come from where the server says, until the next issue is asked for", async () => {
  await openPaper(paper, 'sample.cdn.moved')
  const answer = await manager.updateCDNStatus(getActivePSetup(), today, 'Main')
  expect(answer?.status).toBe(200)
  // The server's answer now decides the source, including the setup from which the database is to
  // come.
  expect(fileSourceOf(getActivePSetup())).toMatchObject({
    cdnEnabled: true,
    cdnServer: inject('pages'),
    dbDownloadPSetup: 'sample',
  })

  await openPaper(paper, 'sample.cdn=down')
  // The request fails, yet what the earlier answer said must not live on: the server is again that
  // of the setup, and the other setup for the database is gone.
  expect(await manager.updateCDNStatus(getActivePSetup(), today, 'Main')).toBeUndefined()
  const { cdnServer } = getActivePSetup()
  expect(fileSourceOf(getActivePSetup())).toEqual(expect.objectContaining({ cdnServer }))
  expect(fileSourceOf(getActivePSetup())).not.toHaveProperty('dbDownloadPSetup')
})

// Numbers and truth values may come as texts, so '0' has to mean no, although a text that is not
// empty counts as true in JavaScript. A status without a word on the token takes the token away. A
// web page is no status at all and leaves the CDN on and the token in place.
test.each([
  ['a text for a number', { enabled: '1', oneTimeTokenValid: true }, true, 'once-1001'],
  ['texts that say no', { enabled: '0', oneTimeTokenValid: '0' }, false, undefined],
  ['no word about the token', { enabled: 1 }, true, undefined],
  ['a page of the Wi-Fi', '<h1>Welcome</h1>', true, 'once-1001'],
])('a CDN status with %s', async (_, data, cdnEnabled, oneTimeToken) => {
  await openPaper(paper, 'sample.cdn')
  const { loginStatus } = getActivePSetup()
  // There must be a token beforehand, or its absence at the end would prove nothing.
  await loginStatus?.setOneTimeToken('once-1001')
  vi.spyOn(API, 'get').mockResolvedValue({ status: 200, headers: {}, url: '', data })
  await manager.updateCDNStatus(getActivePSetup(), today, 'Main')
  expect(fileSourceOf(getActivePSetup()).cdnEnabled).toBe(cdnEnabled)
  expect(loginStatus?.oneTimeToken).toBe(oneTimeToken)
})

test('a late CDN status does not change where the next issue comes from', async () => {
  const answer = (pSetupChange: string) => ({ status: 200, headers: {}, url: '', data: { pSetupChange } })
  let answerLate = () => {}
  const late = new Promise<ReturnType<typeof answer>>(resolve => {
    // Assigned while the promise is being made, so the empty function above is already replaced
    // when the test calls it.
    answerLate = () => resolve(answer('old'))
  })
  // The first request gets the answer that is held back, the second one an immediate answer.
  vi.spyOn(API, 'get').mockReturnValueOnce(late).mockResolvedValueOnce(answer('new'))
  const old = manager.updateCDNStatus(getActivePSetup(), today, 'Main')
  await manager.updateCDNStatus(getActivePSetup(), today, 'North')
  // By now the status for 'North' has been taken over. The older answer arrives last and must
  // still not replace 'new' with 'old'.
  answerLate()
  await old
  expect(fileSourceOf(getActivePSetup()).dbDownloadPSetup).toBe('new')
})
