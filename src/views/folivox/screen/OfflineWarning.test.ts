/*
 * Plays network changes into `OfflineWarning` under fake timers and collects the alerts that reach
 * `EventRegister`. The network is reported as gone throughout, so a notice depends on how long
 * `follow(false)` stands without a `follow(true)`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import { newIssue, newPage } from '../pages-layout-manager/testPages'
import { OfflineWarning } from './OfflineWarning'

const warnings: (string | undefined)[] = []
let listener: ListenerId

beforeEach(() => {
  warnings.length = 0
  listener = EventRegister.on('SHOW_ALERT', ({ message }) => warnings.push(message))
  vi.useFakeTimers()
  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
})
afterEach(() => {
  EventRegister.rm(listener)
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('who has been without a network for a while is told once what he can’t read; a short gap is nothing', () => {
  const newspaper = newIssue(newPage(1))
  const isComplete = vi.spyOn(newspaper, 'hasHighResolutionDownloaded').mockReturnValue(false)
  const warning = new OfflineWarning(() => newspaper)
  warning.follow(false)
  vi.advanceTimersByTime(20_000)
  // Comes after 20 of the 30 seconds and drops the timer, so the next 60 seconds bring nothing.
  warning.follow(true)
  vi.advanceTimersByTime(60_000)
  expect(warnings).toEqual([])

  warning.follow(false)
  vi.advanceTimersByTime(20_000)
  // A repeated report keeps the running timer: the notice comes 10 seconds into the next 60, and
  // only once.
  warning.follow(false)
  vi.advanceTimersByTime(60_000)
  // The first timer has fired and cleared itself, so the next report starts a new one, now with a
  // complete issue and thus another text.
  isComplete.mockReturnValue(true)
  warning.follow(false)
  vi.advanceTimersByTime(60_000)
  expect(warnings).toEqual([
    expect.stringContaining('not fully downloaded'),
    'External contents not available offline',
  ])
})

test('the notice goes as soon as there is a network', () => {
  const withdrawn: string[] = []
  const listener = EventRegister.on('WITHDRAW_ALERT', ({ subject }) => withdrawn.push(subject))
  // The withdrawal goes out even though no notice was shown before.
  new OfflineWarning(() => undefined).follow(true)
  EventRegister.rm(listener)
  expect(withdrawn).toEqual(['no network'])
})
