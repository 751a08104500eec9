/*
 * Checks counts, durations, shares of orientation and the dropping of repeats against a clock that
 * moves only when a test sets it. Just `Date` is faked, and `at` sets it relative to `START`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { DeviceUtils } from '../../utils/DeviceUtils'
import { NewspaperSession } from './NewspaperSession'

const START = 1_700_000_000_000

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: START })
  DeviceUtils.currentOrientation = 'PORTRAIT'
})
afterEach(() => {
  vi.useRealTimers()
})

const at = (milliseconds: number) => vi.setSystemTime(START + milliseconds)

test('the report counts what was done and seen, how long, and which way up', () => {
  const session = new NewspaperSession('tidings', 'Main', '20260105')
  session.addAction('download_db', { speed: 800 })
  session.addRoute('read')
  at(10_000)
  session.addRoute('article')
  at(30_000)
  session.addAction('rotate_landscape')
  session.addRoute('read')
  session.addAction('download_db', { speed: 5 })
  at(60_000)
  // Read is seen from 0 to 10 and from 30 to 60 seconds, article from 10 to 30. The turn at 30
  // halves the 60 seconds, while `duration` ends with the last action, at 30.
  expect(session.getReport()).toMatchObject({
    startTime: START,
    duration: 30_000,
    actions: { download_db: 2, rotate_landscape: 1 },
    routes: { read: { times: 2, duration: 40_000 }, article: { times: 1, duration: 20_000 } },
    orientation: { portrait: 50, landscape: 50 },
    issue: '20260105',
    downloadSpeed: 800,
  })
  expect(JSON.stringify(session.getReport())).not.toContain('uniqueId')
})

test('what is told twice in a row or in one moment counts once', () => {
  const session = new NewspaperSession('tidings', 'Main', '20260105')
  // The second read repeats the entry before it, the last one an entry of the same moment.
  const routes = (['read', 'read', 'article', 'read'] as const).map(name => session.addRoute(name))
  expect(routes).toEqual([true, false, true, false])
  // A full second later the first read no longer counts as the same moment.
  at(1000)
  expect(session.addRoute('read')).toBe(true)
  expect([1, 1, 2].map(page => session.addAction('zoom', { page }))).toEqual([true, false, true])
})

test('a session without a moment in it has a report', () => {
  const session = new NewspaperSession('tidings', 'Main', '20260105')
  expect(session.getReport()).toMatchObject({ duration: 0, actions: {}, orientation: { portrait: 0 } })
})
