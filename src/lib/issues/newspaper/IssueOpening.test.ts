import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { issueDate } from '../../../../sample-paper/issueDates'
import { pause } from '../../../../tools/pause'
import { API } from '../../core/API'
import { DOWNLOAD_ERROR_CODES, DownloadError } from '../../core/DownloadError'
import { EventRegister } from '../../core/EventRegister'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getActivePSetup, getFolivoxConfig } from '../../core/Services'
import { DownloadType } from '../../store/DownloadType'
import { FolivoxDatabasesManager } from '../../store/FolivoxDatabasesManager'
import { DBStatus } from '../../store/NewspaperIssue'
import { LoginManager } from '../../user/LoginManager'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { takeLogs } from '../../utils/testLogs'
import { losePatience } from '../../utils/testPatience'
import { NewspaperStatus } from '../purge/NewspaperStatus'
import { adjustToSpeed } from './downloadSpeed'
import { fetchAhead } from './IssueStore'
import { Opening } from './Opening'
import { restorePosition } from './readingPosition'
import { checkResponseHeaders } from './refusals'
import { beginNewLogin, emptyDevice, endManager, reports, reportsOf, startManager } from './testManager'

const [today, yesterday] = [issueDate(0), issueDate(1)]

beforeEach(async () => {
  await emptyDevice()
  getFolivoxConfig().network = DownloadType.MID_AND_LOW
})

afterEach(async () => {
  vi.restoreAllMocks()
  API.set4GTimeout()
  await endManager()
})

async function readStored(): Promise<string[]> {
  const issues = await FolivoxDatabasesManager.getAllIssues()
  return issues.map(issue => `${issue.getIssue()} ${issue.getEdition()}`)
}

test.each([
  ['encrypted', 'sample', today],
  ['legible', 'sample', yesterday],
  ['from a server that is busy', 'sample.busy.opening', today],
  ['from a paper that has moved', 'sample.moved', today],
])('an issue is downloaded once and then read from the device: %s', async (_, pSetup, issue) => {
  takeLogs(/Attempt \d to download .* has failed: DownloadError: Server service/)
  const manager = await startManager(pSetup)
  expect(await manager.downloadNewspaper(issue, 'Main')).toEqual({ success: true, downloadedDB: true })
  const pages = manager.getCurrentNewspaper()?.getPages() ?? []
  expect(pages).toHaveLength(15)
  expect(manager.getCurrentPage()).toBe(pages[0])
  // The first ones came with the database.
  expect(manager.pageDownloads.advancedPagesNumber).toBeGreaterThan(0)
  expect(pages[0]?.getLowImage()).toBeDefined()
  expect(await manager.downloadNewspaper(issue, 'Main')).toEqual({ success: true, downloadedDB: false })
  expect(reportsOf('FOLIVOX_NEWSPAPER_LOADING')).toMatchObject([{ changed: true }, { changed: false }])
  expect(reportsOf('FOLIVOX_NEWSPAPER_CHANGED')).toHaveLength(1)

  const next = await startManager(pSetup)
  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  expect(await next.downloadNewspaper(issue, 'Main')).toEqual({ success: true, downloadedDB: false })
  expect(next.getCurrentNewspaper()?.getPages()[0]?.getImages()).toHaveLength(
    pages[0]?.getImages().length ?? 0,
  )
  expect(await next.downloadNewspaper(issueDate(2), 'Main')).toEqual({ success: false, downloadedDB: false })
  expect(reportsOf('FOLIVOX_DB_DOWNLOAD_STARTED')).toEqual([])
})

test('an issue that was fetched ahead isn’t asked for again', async () => {
  const manager = await startManager()
  const download = vi.spyOn(FolivoxAJAX, 'downloadEditionDB')
  fetchAhead(manager.setup, today, 'Main')
  expect(await manager.downloadNewspaper(today, 'Main')).toEqual({ success: true, downloadedDB: true })
  expect(manager.pageDownloads.advancedPagesNumber).toBeGreaterThan(0)
  expect(download).toHaveBeenCalledOnce()
})

test.each([
  ['is refused', DOWNLOAD_ERROR_CODES.NO_GRANTS, true, 2],
  ['fails before the reader asks for it', DOWNLOAD_ERROR_CODES.TIMEOUT, false, 2],
  ['fails while he waits', DOWNLOAD_ERROR_CODES.TIMEOUT, true, 1],
])('an issue that %s, fetched ahead, costs so many downloads', async (_, code, isWaiting, downloads) => {
  takeLogs(/can not be downloaded: DownloadError: Not yet/)
  const manager = await startManager()
  const download = vi.spyOn(FolivoxAJAX, 'downloadEditionDB')
  let fail = () => {}
  download.mockReturnValueOnce(
    new Promise((_, reject) => (fail = () => reject(new DownloadError(code, 'Not yet')))),
  )
  fetchAhead(manager.setup, today, 'Main')
  await vi.waitFor(() => expect(download).toHaveBeenCalled())
  if (!isWaiting) fail()
  await pause(100)
  const asked = manager.downloadNewspaper(today, 'Main')
  await pause(500)
  fail()
  const success = downloads > 1
  expect(await asked).toEqual({ success, downloadedDB: success })
  expect(download).toHaveBeenCalledTimes(downloads)
})

test('a reader who changes his mind gets the issue that he asked for last, and keeps the other', async () => {
  const manager = await startManager('sample.adfile=slow')
  const progress: number[] = []
  const listener = EventRegister.on('FOLIVOX_DB_DOWNLOAD_PROGRESS', report => progress.push(report.progress))
  const first = manager.downloadNewspaper(today, 'Main').catch(() => 'passed over')
  await vi.waitFor(() => expect(progress.at(-1)).toBeGreaterThan(0.2))
  const second = manager.downloadNewspaper(yesterday, 'Main')
  await vi.waitFor(() => expect(reportsOf('FOLIVOX_DB_DOWNLOAD_STARTED')).toHaveLength(2))
  progress.splice(0)
  expect(await second).toMatchObject({ success: true })
  EventRegister.rm(listener)
  // He sees how far that one is, and nothing of the other.
  expect(progress).toEqual(progress.toSorted((a, b) => a - b))
  expect(await first).toBe('passed over')
  expect(manager.getCurrentNewspaper()?.getIssue()).toBe(yesterday)
  expect(manager.status?.lastIssue).toBe(yesterday)
  expect(reportsOf('FOLIVOX_DB_DOWNLOAD_FINISHED')).toHaveLength(2)
  expect(await readStored()).toEqual([`${today} Main`, `${yesterday} Main`])
})

test('who is thrown out of the app while another issue comes finds his own one where he was', async () => {
  const manager = await startManager('sample.adfile=slow')
  await manager.downloadNewspaper(yesterday, 'Main')
  const page = manager.getCurrentNewspaper()?.getPages()[2]
  manager.setCurrentPage(page?.getPageId())
  const chosen = new Opening({ beginsAnew: true })
  const other = manager.downloadNewspaper(today, 'Main', chosen)
  await vi.waitFor(() => expect(reportsOf('FOLIVOX_DB_DOWNLOAD_STARTED')).toHaveLength(2))
  const status = new NewspaperStatus()
  await status.init(manager.setup)
  expect(status).toMatchObject({ lastIssue: yesterday, lastPageNumber: page?.getPage() })

  await other
  expect(manager.getCurrentPage()).toBe(manager.getCurrentNewspaper()?.getPages()[0])
  expect(manager.status).toMatchObject({ lastIssue: today, lastEdition: 'Main' })
})

test('two requests for the same issue download it once', async () => {
  const download = vi.spyOn(FolivoxAJAX, 'downloadEditionDB')
  const manager = await startManager('sample.adfile=slow')
  const first = manager.downloadNewspaper(today, 'Main').catch(() => 'passed over')
  await vi.waitFor(() => expect(reportsOf('FOLIVOX_DB_DOWNLOAD_STARTED')).toHaveLength(1))
  expect(await manager.downloadNewspaper(today, 'Main')).toEqual({ success: true, downloadedDB: false })
  expect(await first).toBe('passed over')
  expect(download).toHaveBeenCalledOnce()
  // He sees all the time how far it is: the end of the first wait is known as that.
  const [started, ended] = [
    reportsOf('FOLIVOX_DB_DOWNLOAD_STARTED'),
    reportsOf('FOLIVOX_DB_DOWNLOAD_FINISHED'),
  ]
  expect(new Set(started.map(report => Object(report).opening)).size).toBe(2)
  expect(ended).toEqual(started)
})

test('who has gone on to another issue hears nothing of a refusal that has taken its time', async () => {
  const manager = await startManager()
  const params = { isAllowedIP: NetworkUtils.getIP() }
  const refusal = new DownloadError(DOWNLOAD_ERROR_CODES.NO_GRANTS, 'refused', params)
  vi.spyOn(FolivoxAJAX, 'downloadEditionDB').mockRejectedValueOnce(refusal)
  let answer = () => {}
  const unknown = new Promise<never>((_, reject) => (answer = () => reject(new Error('Unknown address'))))
  const login = vi.spyOn(LoginManager, 'autoLogin').mockReturnValue(unknown)
  const refused = manager.downloadNewspaper(today, 'Main').catch(() => {})
  await vi.waitFor(() => expect(login).toHaveBeenCalled())
  await manager.downloadNewspaper(yesterday, 'Main')
  answer()
  await refused
  expect(reportsOf('OPEN_OPTIONSPAGE')).toEqual([])
  expect(manager.status?.lastIssue).toBe(yesterday)
})

test.each([
  ['no-grants', DOWNLOAD_ERROR_CODES.NO_GRANTS, ['validation']],
  ['bad-zip', DOWNLOAD_ERROR_CODES.INVALID_ZIP, ['home']],
  ['no-zip', DOWNLOAD_ERROR_CODES.NO_ZIP, []],
  // A login by the network's address would help with no other reason than the first.
  ['no-zip.office', DOWNLOAD_ERROR_CODES.NO_ZIP, []],
  ['members', DOWNLOAD_ERROR_CODES.NO_GRANTS, ['validation']],
])('a refusal is explained, and nothing stays behind: %s', async (fault, code, openTabs) => {
  const manager = await startManager(`sample.${fault}`)
  await manager.status?.setLastIssue(today)
  await expect(manager.downloadNewspaper(today, 'Main')).rejects.toMatchObject({ code })
  const requests = reportsOf('OPEN_OPTIONSPAGE')
  expect(requests).toMatchObject(openTabs.map(tab => ({ tab, getParams: { issue: today, edition: 'Main' } })))
  expect(manager.status?.lastIssue).toBeUndefined()
  expect(reports.at(-1)?.name).not.toBe('FOLIVOX_DB_DOWNLOAD_STARTED')
  expect(await readStored()).toEqual([])
})

test('a link leads to its article also when the reader has to log in first', async () => {
  const manager = await startManager()
  const { status } = manager
  await status?.init(manager.setup, { date: today, goTo: 'A03', artid: '1' })
  const refusal = new DownloadError(DOWNLOAD_ERROR_CODES.NO_GRANTS, 'Not logged in')
  vi.spyOn(FolivoxAJAX, 'downloadEditionDB').mockRejectedValueOnce(refusal)
  await expect(manager.downloadNewspaper(today, 'Main')).rejects.toBe(refusal)
  // As the paper's page asks for it after the login.
  await manager.downloadNewspaper(today, 'Main', new Opening({ issue: today, beginsAnew: true }))
  expect(manager.getCurrentPage()?.getPage()).toBe('A03')
  expect(status?.lastArticleId).toBe('3001')
  await manager.downloadNewspaper(today, 'Main', new Opening({ issue: today, beginsAnew: true }))
  expect(manager.getCurrentPage()?.getPage()).toBe('A01')
})

test('who may not read an issue gets the demonstration that the server names', async () => {
  const manager = await startManager('sample.no-grants')
  const status = { data: { enabled: 0, pSetupChange: 'sample' }, headers: new Headers() }
  vi.spyOn(FolivoxAJAX, 'getCDNStatus').mockResolvedValue(status as never)
  expect(await manager.downloadNewspaper(today, 'Main')).toMatchObject({ success: true })
})

test.each([
  ['has no login', '', '0'],
  ['has just been logged in anew, without a right to the issue', '9999', String(Date.now() + 600_000)],
])(
  'a reader in the office is logged in by his address, and can then have the issue: who %s',
  async (_, id, time) => {
    const manager = await startManager('sample.office')
    const { loginStatus } = getActivePSetup()
    await loginStatus?.clear()
    await loginStatus?.updateVMUID(id)
    await loginStatus?.setValue('last_login_time', time)
    const refused: unknown = await manager.downloadNewspaper(today, 'Main').catch(error => error)
    expect(refused).toMatchObject({ code: DOWNLOAD_ERROR_CODES.NO_GRANTS_ALLOWED_IP })
    expect(loginStatus?.isAllowedIPUser()).toBe(true)
    expect(reportsOf('OPEN_OPTIONSPAGE')).toEqual([])
    expect(await manager.downloadNewspaper(today, 'Main')).toMatchObject({ success: true })
    await loginStatus?.clear()
  },
)

test('who is refused while a new login is on its way gets the issue with that', async () => {
  const manager = await startManager('sample.strict')
  const answerLogin = await beginNewLogin()
  const download = vi.spyOn(FolivoxAJAX, 'downloadEditionDB')
  const asked = manager.downloadNewspaper(today, 'Main')
  await vi.waitFor(() => expect(download).toHaveBeenCalled())
  await expect(download.mock.results[0]?.value).rejects.toThrow()
  answerLogin()
  expect(await asked).toMatchObject({ success: true })
  expect(reportsOf('OPEN_OPTIONSPAGE')).toEqual([])
  await getActivePSetup().loginStatus?.clear()
})

test('who waits for a refusal over a line that has fallen silent is told so', async () => {
  const manager = await startManager('sample.no-grants')
  losePatience()
  let answer = () => {}
  const status = new Promise<never>((_, reject) => (answer = () => reject(new Error('No answer'))))
  vi.spyOn(FolivoxAJAX, 'getCDNStatus').mockReturnValue(status)
  const refused = manager.downloadNewspaper(today, 'Main').catch(() => {})
  await vi.waitFor(() => expect(reportsOf('FOLIVOX_DB_DOWNLOAD_STALLED').length).toBeGreaterThan(0))
  answer()
  await refused
  expect(reportsOf('OPEN_OPTIONSPAGE')).toHaveLength(1)
})

test('an issue that comes with a warning opens all the same', async () => {
  const manager = await startManager('sample.warning')
  expect(await manager.downloadNewspaper(today, 'Main')).toMatchObject({ success: true })
  const [request] = reportsOf('OPEN_OPTIONSPAGE')
  expect(request).toMatchObject({ tab: 'validation', getParams: { warning: expect.anything() } })
})

test.each([
  ['a warning', { 'vm-validation-warning': '{"warning":1,"edition":"Main%20Edition"}' }, ['Main Edition']],
  ['another code', { 'vm-validation-warning': '{"warning":2}' }, []],
  ['no code', { 'vm-validation-warning': '{"edition":"Main"}' }, []],
  ['no JSON', { 'vm-validation-warning': 'careful' }, []],
  ['no header', {}, []],
])('the page that explains warnings opens for what is one: %s', async (_, headers, editions) => {
  await startManager()
  checkResponseHeaders(headers)
  expect(reportsOf('OPEN_OPTIONSPAGE')).toMatchObject(
    editions.map(edition => ({ tab: 'validation', getParams: { edition } })),
  )
})

test.each([
  ['03', undefined, 2, undefined],
  ['', undefined, 0, undefined],
  ['99', undefined, 0, undefined],
  // An article is named by a link, by its number on the page.
  ['01', '1', 0, 1001],
  ['03', '1', 2, 3001],
  ['03', '999', 2, undefined],
  ['03', '5001', 2, 5001],
])('the reader comes back to page "%s" and article %s', async (label, articleId, place, expected) => {
  const manager = await startManager()
  await manager.downloadNewspaper(yesterday, 'Main')
  const newspaper = manager.getCurrentNewspaper()
  const pages = newspaper?.getPages() ?? []
  const section = pages[0]?.getPage().replace(/\d/g, '') ?? ''
  await manager.status?.updateValue('lastPageNumber', label && section + label)
  await manager.status?.updateValue('lastArticleId', articleId)
  restorePosition(manager, newspaper)
  expect(manager.getCurrentPage()).toBe(pages[place])
  expect(manager.status?.lastArticleId).toBe(expected === undefined ? undefined : String(expected))
})

test.each([
  [249, 60_000, { lowSpeedDownload: true, downloadMultiZips: true, maxZipsToDownloadEachRequest: 10 }],
  [250, 30_000, { lowSpeedDownload: false, downloadMultiZips: false, maxZipsToDownloadEachRequest: 10 }],
  [600, 15_000, { lowSpeedDownload: false, downloadMultiZips: true, maxZipsToDownloadEachRequest: 4 }],
  [1500, 15_000, { lowSpeedDownload: false, downloadMultiZips: true, maxZipsToDownloadEachRequest: 8 }],
  [3000, 15_000, { lowSpeedDownload: false, downloadMultiZips: true, maxZipsToDownloadEachRequest: 10 }],
  [0, 1, { lowSpeedDownload: false, downloadMultiZips: true, maxZipsToDownloadEachRequest: 10 }],
])('downloads are fitted to a connection of %i kilobits per second', (speed, timeout, expected) => {
  API.setReadAndNetworkTimeouts(1, 1)
  const settings = { lowSpeedDownload: false, downloadMultiZips: true, maxZipsToDownloadEachRequest: 10 }
  adjustToSpeed(Object.assign(settings, { setup: getActivePSetup() }), speed)
  expect(settings).toMatchObject(expected)
  expect(API.timeout).toBe(timeout)
})

test('a database that can not be read is deleted, and an issue that is stored stays', async () => {
  const manager = await startManager()
  await manager.downloadNewspaper(yesterday, 'Main')
  vi.spyOn(manager, 'insertIssueDBIntoDatabases').mockResolvedValue(false)
  expect(await manager.downloadNewspaper(today, 'Main')).toEqual({ success: false, downloadedDB: true })
  expect(reportsOf('FOLIVOX_DB_DOWNLOAD_FINISHED')).toHaveLength(2)
  const next = await startManager()
  expect(await next.getNewspaper(today, 'Main')).toBeUndefined()
  expect((await next.getNewspaper(yesterday, 'Main'))?.getStatus()).toBe(DBStatus.DB_DOWNLOADED)
})
