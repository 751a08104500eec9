/*
 * Checks what a host app hears from `SDKUtils` and how its answers come back, on both systems. The
 * callbacks in `window.readerHost` stand for the host app, and `app.isAddon` decides whether it is
 * addressed at all. Both are shared state, so they are set before each test and taken back
 * afterwards.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { app } from '../core/AppValues'
import { SDKUtils } from './SDKUtils'
import { takeLogs } from './testLogs'

const URL = 'https://paper.com'

/**
 * The two questions are answered with true, which can't be confused with the false that stands for
 * no host app or a late answer.
 */
const host = {
  onClose: vi.fn(),
  onTrackAction: vi.fn(),
  onReload: vi.fn(),
  willOpenURL: vi.fn(() => true),
  onTokenExpired: vi.fn(() => true),
}

beforeEach(() => {
  app.isAddon = true
  window.readerHost = host
})

afterEach(() => {
  vi.useRealTimers()
  // Forgets the recorded calls but keeps what the callbacks return, so one `host` serves all
  // tests.
  vi.clearAllMocks()
  setLaunchSettings()
  app.isAddon = false
  window.readerHost = undefined
})

async function tellAll() {
  await SDKUtils.close()
  await SDKUtils.onTrackAction({ trackType: 'screen', data: { screen: 'Home' } })
  await SDKUtils.onReload()
  return [await SDKUtils.willOpenURL(URL), await SDKUtils.onTokenExpired()]
}

test.each([
  ['android', ['onClose', 'onTrackAction', 'willOpenURL', 'onTokenExpired']],
  ['ios', ['onClose', 'onTrackAction', 'onReload', 'willOpenURL', 'onTokenExpired']],
] as const)('on %s the host app is told and asked', async (system, told) => {
  setLaunchSettings({ system })
  expect(await tellAll()).toEqual([true, true])
  // The names come in the order of the properties of `host`, not in the order of the calls.
  // `onReload` is missing on Android because only the iOS package is told of it.
  const called = Object.entries(host).filter(([, callback]) => callback.mock.calls.length > 0)
  expect(called.map(([name]) => name)).toEqual(told)
  expect(host.willOpenURL).toHaveBeenCalledWith(URL)
  expect(host.onTrackAction).toHaveBeenCalledWith({ trackType: 'screen', data: { screen: 'Home' } })
})

test('a reader on its own tells nobody', async () => {
  app.isAddon = false
  expect(await tellAll()).toEqual([false, false])
  for (const callback of Object.values(host)) expect(callback).not.toHaveBeenCalled()
})

test.each([
  [1500, true],
  [2500, false],
])('an answer after %i ms counts: %s', async (delay, counts) => {
  vi.useFakeTimers()
  window.readerHost = { willOpenURL: () => new Promise(resolve => setTimeout(resolve, delay, true)) }
  const answer = SDKUtils.willOpenURL(URL)
  // Runs past both timers. An answer at 1500 ms comes before the limit of 2000 ms and wins the
  // race; at 2500 ms the false of the limit has already won.
  await vi.advanceTimersByTimeAsync(3000)
  expect(await answer).toBe(counts)
})

test.each([
  ['ios', 'false'],
  ['android', 'broken'],
] as const)('on %s a failing host app is answered with %s', async (system, answer) => {
  takeLogs(/broken/)
  setLaunchSettings({ system })
  const fail = async () => {
    throw new Error('broken')
  }
  window.readerHost = { onClose: fail, willOpenURL: fail }
  // Both outcomes become texts, so a rejection can be compared like a result.
  const answers = [SDKUtils.close(), SDKUtils.willOpenURL(URL)].map(one =>
    one.then(String, error => error.message),
  )
  expect(await Promise.all(answers)).toEqual([system === 'ios' ? 'undefined' : answer, answer])
})
