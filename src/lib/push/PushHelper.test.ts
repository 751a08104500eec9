/*
 * Runs `PushHelper` against a fake Firebase transport and spies on the calls to the paper's push
 * server. Before each test the transport is made anew, the helper's one instance is dropped and a
 * sample paper is opened, so that `init()` builds a fresh provider. The provider hands its
 * listeners to the fake, which keeps them in `press` and `refresh`; with these a test plays the
 * service. What went to the server is read from `sent()`. Much of the work isn't awaited by the
 * code that starts it, so many results are polled for.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { notifications } from '../../host/notifications/Notifications'
import { push } from '../../host/push/Push'
import { API } from '../core/API'
import { app } from '../core/AppValues'
import { EventRegister } from '../core/EventRegister'
import { getUserSettings } from '../core/Services'
import { openPaper } from '../core/testPaper'
import { NavigationService } from '../navigation/NavigationService'
import { OptionalPackages } from '../utils/OptionalPackages'
import type { CloudMessaging, PushMessage } from '../utils/packages/contracts'
import { loadPush } from '../utils/packages/Push'
import { takeLogs } from '../utils/testLogs'
import { losePatience } from '../utils/testPatience'
import { PushHelper } from './PushHelper'

/** What the service has given the app, and what it can tell it. */
let initial: PushMessage | undefined
let refresh: (token: string) => void
let press: (message: PushMessage) => void
let transport: CloudMessaging

/**
 * Ending a listener does nothing here: `press` and `refresh` still reach the provider afterwards,
 * so a test that expects silence depends on the provider's own checks.
 */
const end = () => {}

function makeTransport(): CloudMessaging {
  return {
    hasPermission: async () => 1,
    requestPermission: async () => 'granted',
    getToken: vi.fn(async () => 'token-1'),
    deleteToken: async () => {},
    getInitialNotification: async () => initial,
    clearOldStoredNotifications: async () => {},
    onNotificationOpenedApp: listener => {
      press = listener
      return end
    },
    onTokenRefresh: listener => {
      refresh = listener
      return end
    },
    onMessage: () => end,
    getBadge: async () => 0,
    setBadge: async () => {},
  }
}

/**
 * Each attempt counts, a refused one too: a registration that fails for good leaves three entries.
 */
const sent = () =>
  vi.mocked(API.registerDeviceToPushServer).mock.calls.map(([{ token, segments }]) => [token, segments])

beforeEach(async () => {
  initial = undefined
  refresh = () => {}
  press = () => {}
  transport = makeTransport()
  OptionalPackages.modules.Push = { FirebaseCloudMessaging: transport }
  // With an instance left over, `init()` would return at once, and the test would go on with the
  // provider and the token of the one before.
  PushHelper.instance = undefined
  await openPaper(inject('paper'), 'sample.tags')
  Object.assign(getUserSettings(), { pushNotificationsEnabled: true, userDefinedPushTags: 'sport=Sport' })
  // The spies let the calls through until a test gives them another answer.
  vi.spyOn(API, 'registerDeviceToPushServer')
  vi.spyOn(API, 'deleteDeviceToPushServer')
})
afterEach(() => {
  OptionalPackages.modules.Push = undefined
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('each start tells the paper’s server the token, and the subjects that the reader wants', async () => {
  await PushHelper.init()
  // The message is set only when the server's answer is in, so this waits for the first
  // registration to end.
  await expect.poll(() => PushHelper.getRegistrationInfo().serverMessage).toBe('OK')
  expect(sent()).toEqual([['token-1', 'sport']])
  // The call goes out at once with the subjects that the provider holds. The setting that changes
  // on the next line counts only from `updateTags()` on, hence 'sport' first and then an empty
  // text.
  refresh('token-2')
  getUserSettings().userDefinedPushTags = ''
  await PushHelper.updateTags()
  expect(sent().slice(1)).toEqual([
    ['token-2', 'sport'],
    ['token-2', ''],
  ])
})

test('subjects that were chosen without a network go out as soon as there is one', async () => {
  takeLogs(/The push server doesn’t take the registration: Error: No network/)
  await PushHelper.init()
  await expect.poll(() => PushHelper.getRegistrationInfo().serverMessage).toBe('OK')
  vi.mocked(API.registerDeviceToPushServer).mockRejectedValue(new Error('No network'))
  getUserSettings().userDefinedPushTags = 'local=Local'
  await PushHelper.updateTags()
  // One call from the start and three refused attempts for the new subjects make 4.
  await expect.poll(() => sent().length).toBe(4)
  // Takes the refusal away and empties the list of calls, so that counting starts again at zero.
  vi.mocked(API.registerDeviceToPushServer).mockReset()
  const online = () => EventRegister.emit('ON_CONNECTIVITY_CHANGE', { online: true } as never)
  online()
  await expect.poll(sent).toEqual([['token-1', 'local']])
  // The mark for unsent changes was cleared when the sending began, and its success left it so: a
  // second event has nothing to send.
  online()
  expect(sent()).toHaveLength(1)
})

test('an old notice that is pressed leads on though the reader wants no more of them', async () => {
  const reset = vi.spyOn(NavigationService.main, 'reset').mockReturnValue()
  // `init()` then only calls `hearPresses()`. No token is asked for, but `press` is connected.
  getUserSettings().pushNotificationsEnabled = false
  await PushHelper.init()
  press({ messageId: '1', data: { category: 'sport' } })
  await expect.poll(() => reset.mock.lastCall).toEqual(['RssNavigator'])
  expect(PushHelper.isReceiving()).toBe(false)
  expect(transport.getToken).not.toHaveBeenCalled()
})

test('messages that are turned off stay off, until they are turned on again', async () => {
  getUserSettings().pushNotificationsEnabled = false
  await PushHelper.init()
  // Neither call sends anything: `updateTags()` needs `isWanted`, and `checkIfSendRegistration()`
  // finds no time of an earlier sending.
  await PushHelper.updateTags()
  await PushHelper.checkIfSendRegistration()
  expect(sent()).toEqual([])
  expect(transport.getToken).not.toHaveBeenCalled()

  await PushHelper.registerDevice()
  expect(sent()).toHaveLength(1)
  await PushHelper.deleteRegistration()
  expect(API.deleteDeviceToPushServer).toHaveBeenCalledWith(expect.objectContaining({ token: 'token-1' }))
  // The new token is taken, but `sendRegistration()` stops at `isWanted`, so the count stays at 1.
  refresh('token-2')
  expect(sent()).toHaveLength(1)
})

test('a late answer to “off” leaves the registration that came after it', async () => {
  let answer = (_: Awaited<ReturnType<typeof API.deleteDeviceToPushServer>>) => {}
  await PushHelper.init()
  // Holds the server's answer back. `PushHelper.deleteRegistration()` doesn't wait for it, so the
  // reader can register again in the meantime.
  vi.mocked(API.deleteDeviceToPushServer).mockReturnValue(new Promise(resolve => (answer = resolve)))
  await PushHelper.deleteRegistration()
  vi.mocked(transport.getToken).mockResolvedValue('token-2')
  await PushHelper.registerDevice()
  // The request was made for 'token-1', and the provider now holds 'token-2'. Only because the two
  // are compared does the new token survive this answer.
  answer({ data: { success: true } } as never)
  // Lets the late answer run its course first. Polling would prove nothing, since the token is
  // already right before the answer comes.
  await new Promise(resolve => setTimeout(resolve))
  expect(PushHelper.getRegistrationInfo().token).toBe('token-2')
})

test('who can’t get messages is not told that he will', async () => {
  takeLogs(/The push service gives no token/)
  transport.getToken = () => Promise.reject(new Error('Refused'))
  // The start gets by with a warning when there is no token; `registerDevice()` looks at the token
  // afterwards and fails, so that the reader learns of it.
  await PushHelper.init()
  await expect(PushHelper.registerDevice()).rejects.toThrow('no push messages')
})

test('an unanswered question doesn’t hold up the start; the late answer counts', async () => {
  losePatience()
  let answer = (_: string) => {}
  transport.hasPermission = async () => 0
  transport.requestPermission = () => new Promise(resolve => (answer = resolve))
  // Only the waiting ends after 250 ms. The start itself goes on, and the answer below leads it to
  // the token and to one registration.
  await expect(PushHelper.init()).rejects.toThrow('250 ms')
  expect(await PushHelper.checkIfAppIsOpenedByNotification(() => {})).toBe(false)
  answer('granted')
  await expect.poll(sent).toHaveLength(1)
})

test('a notice can be pressed while the service takes its time for a new token', async () => {
  losePatience()
  const reset = vi.spyOn(NavigationService.main, 'reset').mockReturnValue()
  // This promise never settles, so hearing a press must not depend on a token having come.
  transport.getToken = () => new Promise(() => {})
  await expect(PushHelper.init()).rejects.toThrow('250 ms')
  press({ messageId: '1', data: { category: 'sport' } })
  await expect.poll(() => reset.mock.lastCall).toEqual(['RssNavigator'])
})

test.each([
  ['no notice', undefined, false],
  ['a notice that leads nowhere', { messageId: '1' }, false],
  ['a notice', { messageId: '1', data: { feedId: '1001' } }, true],
])('%s has started the app', async (_, message, isOpened) => {
  const reset = vi.spyOn(NavigationService.main, 'reset').mockReturnValue()
  initial = message
  await PushHelper.init()
  const opened = vi.fn()
  expect(await PushHelper.checkIfAppIsOpenedByNotification(opened)).toBe(isOpened)
  if (!isOpened) return expect(reset).not.toHaveBeenCalled()
  // The helper's answer doesn't wait for the navigation, so the navigator's name may come after
  // it.
  await expect.poll(() => opened.mock.calls).toEqual([['RssNavigator']])
  expect(PushHelper.getPush()?.value).toBe('1001')
})

test('in a browser the service worker tells which notice it was', async () => {
  vi.stubEnv('VITE_PUSH_KEY', 'a-key')
  // Puts the browser's package in place of the fake, so the answers now come from the spies on
  // `push` and `notifications`.
  OptionalPackages.modules.Push = loadPush()
  vi.spyOn(push, 'subscribe').mockResolvedValue('subscription-1')
  vi.spyOn(notifications, 'permission').mockReturnValue('granted')
  vi.spyOn(NavigationService.main, 'reset').mockReturnValue()
  const notice = { id: '1', title: 'Flood', body: '', data: { category: 'sport' } }
  vi.spyOn(notifications, 'initial').mockResolvedValue(notice)
  await PushHelper.init()
  expect(await PushHelper.checkIfAppIsOpenedByNotification(() => {})).toBe(true)
  await expect.poll(PushHelper.getPush).toEqual({ action: 'openCategory', value: 'sport' })
  // In a browser, what `subscribe` gives serves as the token.
  expect(sent()).toEqual([['subscription-1', 'sport']])
  vi.unstubAllEnvs()
})

test('the registration is sent again after the hours that the paper says', async () => {
  await PushHelper.init()
  await expect.poll(() => PushHelper.getRegistrationInfo().serverMessage).toBe('OK')
  // Only the clock is faked: timers must keep running for whatever waits on them. After 5 hours
  // nothing is sent, after 7 it is, so the sample paper's limit lies between the two.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 5 * 3_600_000 })
  await PushHelper.checkIfSendRegistration()
  expect(sent()).toHaveLength(1)
  vi.setSystemTime(Date.now() + 2 * 3_600_000)
  await PushHelper.checkIfSendRegistration()
  expect(sent()).toHaveLength(2)
})

// The service is looked up by its exact spelling: 'MAS' isn't among the keys, so Firebase takes
// over, which calls itself 'fcm'.
test.each(['mas', 'onesignal', 'adm', 'hcm', 'MAS'])('a build for %s has that service', async pushService => {
  app.pushService = pushService
  await PushHelper.init()
  expect(PushHelper.getRegistrationInfo().service).toBe(pushService === 'MAS' ? 'fcm' : pushService)
  app.pushService = undefined
})
