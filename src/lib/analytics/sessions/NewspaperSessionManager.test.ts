/*
 * Follows sessions from their first action, by way of the copy on the device, to the report that
 * the paper's server gets. Each test begins with an empty store and a new manager. Requests are
 * watched or refused by a spy on `http.request`, and a second paper is a setup derived from the
 * active one. Storing goes on in the background, so the tests poll until the store holds what they
 * expect.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { pause } from '../../../../tools/pause'
import { stillness } from '../../../host/animation/stillness'
import { HttpError, http } from '../../../host/http/Http'
import { getActivePSetup, getPaperSetupManager } from '../../core/Services'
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
  const reports: { to: string; sessionId?: string; report: Record<string, unknown> }[] = []
  // Taken before the spy is set, as the spy passes each request on through it; calling
  // `http.request` there would call the spy again.
  const send = http.request
  vi.spyOn(http, 'request').mockImplementation(request => {
    const { sessionId, report } = StringUtils.parseQuerystring(request.body)
    if (report) reports.push({ to: new URL(request.url).origin, sessionId, report: JSON.parse(report) })
    return send(request)
  })
  return reports
}

/** It says of itself that it lies on the reader's own server. */
function openStranger(): void {
  const stranger = { pSetup: 'stranger', originalMachine: 'https://stranger.example' }
  const manager = getPaperSetupManager()
  // The new setup inherits from the active one and hides just the two fields, so the sample
  // paper's own setup stays as it is.
  manager.setPSetupConfig('stranger', Object.assign(Object.create(getActivePSetup()), stranger))
  manager.setActivePSetup('stranger')
}

beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  // As after a start, with nothing left from before
  await StorageUtils.clearAll(SessionHelper.SP.name)
  // Replaces the manager of the test before, which could still hold a session.
  sessions.init()
})
afterEach(() => {
  vi.restoreAllMocks()
})

test('the report of a session goes out when it ends, and nothing of it stays', async () => {
  const reports = watchReports()
  sessions.addAction('print', issue)
  // Another issue doesn't begin another session: the report below still names 20260105, from the
  // action that came first.
  sessions.addRoute('read', { ...issue, issue: '20260106' })
  // Only once a copy has been stored does the empty store at the end prove that it was removed.
  await expect.poll(stored).not.toEqual({})
  // The first call takes the session out before it waits for anything, so the second finds none
  // and only one report goes out.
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
  // The flush has ended the first session though its report failed, so this action begins a second
  // one with its own key.
  sessions.addAction('cut_off', issue)
  await expect.poll(async () => Object.keys(await stored())).toHaveLength(2)
  // It has no start time, so it can't be read, and the next start removes it without sending it.
  SessionHelper.setItem('damaged', '{"actions":["nonsense"]}')
  // This has to come before `watchReports`, which would otherwise keep the failing request as its
  // sender.
  offline.mockRestore()

  const kept = await stored()
  const reports = watchReports()
  const write = vi.spyOn(SessionHelper, 'setItem')
  sessions.init()
  await expect.poll(stored).toEqual({})
  // Sessions that come from the store have no write waiting, so sending them only removes their
  // texts.
  expect(write).not.toHaveBeenCalled()
  expect(reports.map(({ sessionId }) => sessionId).sort()).toEqual(
    Object.keys(kept)
      .filter(key => key !== 'damaged')
      .sort(),
  )
  const actions = reports.map(({ report }) => JSON.stringify(report.actions)).sort()
  expect(actions).toEqual(['{"cut_off":1}', '{"print":1}'])
})

test('a paper learns what was read in it, whatever paper is open by then', async () => {
  const reports = watchReports()
  sessions.addAction('print', issue)
  await expect.poll(stored).not.toEqual({})
  // The flush below removes the stored text, so it is kept here and put back later, as if the app
  // had been cut off.
  const cutOff = Object.entries(await stored())
  openStranger()
  await sessions.flushActiveSession()
  // A session holds the setup with which it began, so the change of paper doesn't redirect its
  // report.
  expect(reports.map(({ to }) => to)).toEqual([inject('paper')])

  // The next start is one with the stranger's paper.
  for (const [key, text] of cutOff) await SessionHelper.setItem(key, text)
  sessions.init()
  // There is no change to poll for, as nothing should happen. The one report is that of the flush,
  // and the one text is still waiting for its own paper.
  await pause(200)
  expect([reports.length, Object.keys(await stored()).length]).toEqual([1, 1])
})

test('of two papers on one server, each gets its own reports', async () => {
  const reports = watchReports()
  sessions.addAction('print', issue)
  await expect.poll(stored).not.toEqual({})
  // The server is inherited and so the same; only the paper's name keeps the two apart.
  const other = Object.assign(Object.create(getActivePSetup()), { pSetup: 'other' })
  getPaperSetupManager().setPSetupConfig('other', other)
  getPaperSetupManager().setActivePSetup('other')
  sessions.init()
  await pause(200)
  expect([reports.length, Object.keys(await stored()).length]).toEqual([0, 1])
})

test('a paper that wants no reports gets none, and none is kept for it', async () => {
  const reports = watchReports()
  // The flag is read when the session ends, from the setup that it holds.
  getActivePSetup().enableSessionAutoUpload = false
  sessions.addAction('print', issue)
  await sessions.flushActiveSession()
  await expect.poll(stored).toEqual({})
  expect(reports).toEqual([])
})

test('nothing is written while something moves', async () => {
  const write = vi.spyOn(SessionHelper, 'setItem')
  const rest = stillness.disturb()
  // The pages differ, so all three actions are kept, but they share the one write that is already
  // waiting.
  for (const page of [1, 2, 3]) sessions.addAction('zoom', { ...issue, page })
  await pause(50)
  expect(write).not.toHaveBeenCalled()
  rest()
  await expect.poll(() => write.mock.calls.length).toBe(1)
})

test('what follows the first action is stored now and then, and all of it when the reader leaves the app', async () => {
  const write = vi.spyOn(SessionHelper, 'setItem')
  sessions.addAction('print', issue)
  await expect.poll(() => write.mock.calls.length).toBe(1)
  for (const page of [1, 2, 3]) {
    sessions.addAction('zoom', { ...issue, page })
    await pause(20)
  }
  // The first write needed no pause. The next one for the same session waits 20 seconds, far
  // longer than this loop takes.
  expect(write).toHaveBeenCalledOnce()
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  // Leaving the app ends that pause at once, and the single write holds all three pages.
  document.dispatchEvent(new Event('visibilitychange'))
  await expect
    .poll(async () => Object.values(await stored()).join())
    .toMatch(/print.*page.*1.*page.*2.*page.*3/)
  expect(write).toHaveBeenCalledTimes(2)
  visibility.mockRestore()
  // Restoring the value fires no event, so this one tells the listeners that the app is in front
  // again.
  document.dispatchEvent(new Event('visibilitychange'))
})

test('people who help a reader can be sent all that he did', async () => {
  expect(await sessions.storeActiveSessionToFile()).toBeUndefined()
  sessions.addAction('print', { ...issue, page: 'A1' })
  const path = (await sessions.storeActiveSessionToFile()) ?? ''
  const report = JSON.parse(await FileUtils.readFile(path))
  expect(report.actions).toMatchObject([{ name: 'print', params: { page: 'A1' } }])
})
