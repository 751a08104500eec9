/*
 * Checks which addresses leave the app, what the caller hears back, and when a toast or the notice
 * for an outside account appears. The opener is a spy and the notice a pair of mocks, so openURL
 * runs its own logic without opening anything. App values and launch settings are shared with the
 * tested code, so the hooks reset them around each test.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { links } from '../../host/links/Links'
import { app } from '../core/AppValues'
import { EventRegister } from '../core/EventRegister'
import { openPaper } from '../core/testPaper'
import { OptionalPackages } from './OptionalPackages'
import { VelmoraPlatformUtils } from './VelmoraPlatformUtils'

const ACCOUNT = 'https://account.example/me'
const { openURL } = VelmoraPlatformUtils

const open = vi.spyOn(links, 'open')
const notice = { isExternalLinkAccountAllowed: vi.fn(), isExternalLinkAccountAllowedSync: vi.fn() }
const toasts: string[] = []

beforeEach(() => {
  open.mockResolvedValue()
  OptionalPackages.modules.IOSExternalLinkAccount = { default: notice }
  const listener = EventRegister.on('SHOW_TOAST', ({ text }) => toasts.push(text))
  // Vitest runs a function returned from beforeEach after the test. Without it listeners would
  // pile up and one toast would be pushed several times.
  return () => EventRegister.rm(listener)
})
afterEach(() => {
  // Clearing forgets the calls but keeps implementations, so a rejection set in a test lasts until
  // beforeEach makes open resolve again.
  vi.clearAllMocks()
  setLaunchSettings()
  app.externalLinkAccountURL = undefined
  app.isAddon = false
  toasts.length = 0
})

// Only a scheme wholly in capitals is lowered, so "Http" stays as written.
test.each([
  [undefined, undefined],
  ['', undefined],
  ['HTTPS://Paper.example/A', 'https://Paper.example/A'],
  ['Http://paper.example/', 'Http://paper.example/'],
  ['tel:+4412345', 'tel:+4412345'],
  ['javascript:alert(1)', undefined],
])('the link %s is opened as %s', async (url, opened) => {
  expect(await openURL(url)).toBe(opened !== undefined)
  expect(open.mock.calls).toEqual(opened === undefined ? [] : [[opened]])
  expect(toasts).toEqual([])
})

test('an app that holds the reader can take a link over', async () => {
  app.isAddon = true
  window.readerHost = { willOpenURL: (url: string) => url === ACCOUNT }
  expect([await openURL(ACCOUNT), await openURL('https://paper.example')]).toEqual([false, true])
  expect(open.mock.calls).toEqual([['https://paper.example']])
  window.readerHost = undefined
})

test('a link that does not open is told', async () => {
  open.mockRejectedValue(new Error('blocked'))
  expect(await openURL(ACCOUNT)).toBe(false)
  expect(toasts).toEqual(['An error occurred'])
})

// A closing slash is ignored when the address is compared with the account, but a query makes it a
// different one.
test.each([
  ['ios', 'sample', `${ACCOUNT}/`, true],
  ['ios', 'sample', `${ACCOUNT}?a=1`, false],
  ['ios', 'sample.disableReaderAppModal=1', ACCOUNT, false],
  ['android', 'sample', ACCOUNT, false],
] as const)('on %s, %s shows a notice before %s: %s', async (system, pSetup, url, isShown) => {
  setLaunchSettings({ system })
  await openPaper(inject('paper'), pSetup)
  app.externalLinkAccountURL = ACCOUNT
  // True on both paths: a link that the notice has taken counts as opened, although links.open is
  // never called for it.
  expect(await openURL(url)).toBe(true)
  expect(VelmoraPlatformUtils.isExternalLinkAccountAllowedSync(url)).toBe(isShown)
  expect(open).toHaveBeenCalledTimes(isShown ? 0 : 1)
  if (!isShown) return expect(notice.isExternalLinkAccountAllowed).not.toHaveBeenCalled()
  const config = expect.objectContaining({
    text: expect.stringContaining('developer “Velmora.”'),
    continueText: 'Continue',
  })
  expect(notice.isExternalLinkAccountAllowed).toHaveBeenCalledWith(url, config)
  expect(notice.isExternalLinkAccountAllowedSync).toHaveBeenCalledWith(url, config)
})
