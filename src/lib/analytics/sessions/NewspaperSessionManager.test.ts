import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { stillness } from '../../../host/animation/stillness'
import { HttpError, http } from '../../../host/http/Http'
import { getActivePSetup } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { FileUtils } from '../../utils/FileUtils'
import { StorageUtils } from '../../utils/StorageUtils'
import { StringUtils } from '../../utils/StringUtils'
import { NewspaperSessionManager as sessions } from './NewspaperSessionManager'
import { SessionHelper } from './storedSessions'

const issue = { paper: 'tidings', edition: 'Main', issue: '20260105' }
const stored = () => SessionHelper.getAllItems()

/** What the paper's server has been sent. */
function watchReports() {
  const reports: { sessionId?: string; report: Record<string, unknown> }[] = []
  const send = http.request
  vi.spyOn(http, 'request').mockImplementation(request => {
    const { sessionId, report } = StringUtils.parseQuerystring(request.body)
    if (report) reports.push({ sessionId, report: JSON.parse(report) })
    return send(request)
  })
  return reports
}

beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  // As after a start, with nothing left from before
  await StorageUtils.clearAll(SessionHelper.SP.name)
  sessions.init()
})
afterEach(() => {
  vi.restoreAllMocks()
})

test('the report of a session goes out when it ends, and nothing of it stays', async () => {
  const reports = watchReports()
  sessions.addAction('print', issue)
  sessions.addRoute('read', { ...issue, issue: '20260106' })
  await expect.poll(stored).not.toEqual({})
  await Promise.all([sessions.flushActiveSession(), sessions.flushActiveSession()])
  expect(reports).toMatchObject([
    { report: { ...issue, actions: { print: 1 }, routes: { read: { times: 1 } } } },
  ])
  expect(await stored()).toEqual({})
  expect(sessions.getActiveSessionReport()).toBeUndefined()
})

test('one that can’t be sent, or that the app’s end cuts off, goes out after the next start', async () => {
  const offline = vi.spyOn(http, 'request').mockRejectedValue(new HttpError('No network', 'network'))
  sessions.addAction('print', issue)
  await sessions.flushActiveSession()
  sessions.addAction('cut_off', issue)
  await expect.poll(async () => Object.keys(await stored())).toHaveLength(2)
  SessionHelper.setItem('damaged', '{"actions":["nonsense"]}')
  offline.mockRestore()

  const kept = await stored()
  const reports = watchReports()
  const write = vi.spyOn(SessionHelper, 'setItem')
  sessions.init()
  await expect.poll(stored).toEqual({})
  expect(write).not.toHaveBeenCalled()
  expect(reports.map(({ sessionId }) => sessionId).sort()).toEqual(
    Object.keys(kept)
      .filter(key => key !== 'damaged')
      .sort(),
  )
  const actions = reports.map(({ report }) => JSON.stringify(report.actions)).sort()
  expect(actions).toEqual(['{"cut_off":1}', '{"print":1}'])
})

test('a stranger’s paper learns nothing of what was read before', async () => {
  const reports = watchReports()
  sessions.addAction('print', issue)
  // Nor does it lose what his own paper has still to hear.
  Object.assign(getActivePSetup(), { machine: 'https://stranger.example', enableSessionAutoUpload: false })
  await sessions.flushActiveSession()
  expect(reports).toEqual([])
  expect(Object.keys(await stored())).toHaveLength(1)
})

test('a paper that wants no reports gets none, and none is kept for it', async () => {
  const reports = watchReports()
  getActivePSetup().enableSessionAutoUpload = false
  sessions.addAction('print', issue)
  await sessions.flushActiveSession()
  await expect.poll(stored).toEqual({})
  expect(reports).toEqual([])
})

test('nothing is written while something moves', async () => {
  const write = vi.spyOn(SessionHelper, 'setItem')
  const rest = stillness.disturb()
  for (const page of [1, 2, 3]) sessions.addAction('zoom', { ...issue, page })
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(write).not.toHaveBeenCalled()
  rest()
  await expect.poll(() => write.mock.calls.length).toBe(1)
})

test('people who help a reader can be sent all that he did', async () => {
  expect(await sessions.storeActiveSessionToFile()).toBeUndefined()
  sessions.addAction('print', { ...issue, page: 'A1' })
  const path = (await sessions.storeActiveSessionToFile()) ?? ''
  const report = JSON.parse(await FileUtils.readFile(path))
  expect(report.actions).toMatchObject([{ name: 'print', params: { page: 'A1' } }])
})
