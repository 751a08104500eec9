/** What the services other than Firebase do in their own way. */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { API } from '../../core/API'
import { app } from '../../core/AppValues'
import { getUserSettings } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { OptionalPackages } from '../../utils/OptionalPackages'
import type { OneSignalClick } from '../../utils/packages/contracts'
import { AmazonPush } from './AmazonPush'
import { HuaweiPush } from './HuaweiPush'
import { MasPush } from './MasPush'
import { OneSignalPush } from './OneSignalPush'

beforeEach(() => openPaper(inject('paper'), 'sample'))
afterEach(() => {
  // The double lies in a place that the tests share, and a OneSignalPush made later would pick it
  // up.
  OptionalPackages.modules.OneSignal = undefined
  vi.unstubAllEnvs()
  vi.restoreAllMocks()
})

// Each row has a raw message and what is special in its result. Amazon: the outer url 'a' wins
// over 'b' inside `data`, and the md5 serves as the id. MAS: the title comes from `data`, as the
// notification has none.
test.each([
  [
    'Amazon',
    () => new AmazonPush(),
    { title: 'Flood', sound: 'bell', url: 'a', data: { url: 'b', page: '2' }, adm_message_md5: '7' },
    { data: { url: 'a', page: '2' }, messageId: '7' },
  ],
  [
    'Huawei',
    () => new HuaweiPush(),
    { messageId: '7', data: { title: 'Flood', android: { sound: 'bell' }, page: '2' } },
    { data: { page: '2' }, messageId: '7' },
  ],
  [
    'MAS',
    () => new MasPush(),
    {
      messageId: '7',
      notification: { android: { sound: 'bell' } },
      data: { title: 'Flood', click_action: 'https://a.example' },
    },
    { data: { source: 'https://a.example' }, messageId: '7' },
  ],
])('a message of %s', (_, create, message, parsed) => {
  // toMatchObject lets further fields pass, so a row lists just what matters to it.
  expect(create().parsePushEvent(message)).toMatchObject({ title: 'Flood', sound: 'bell', ...parsed })
})

test('MAS leaves an address on the paper’s own server aside', () => {
  // The address begins with app.server, so it isn't made the source and 's' stays. toEqual also
  // shows that click_action has gone.
  const { data } = new MasPush().parsePushEvent({ data: { click_action: `${app.server}/x`, source: 's' } })
  expect(data).toEqual({ source: 's' })
})

test('MAS gets the token after the paper’s own server', async () => {
  vi.stubEnv('VITE_MAS_SERVER', `${inject('pages')}/mas`)
  const own = vi.spyOn(API, 'registerDeviceToPushServer')
  const push = new MasPush()
  await push.sendRegistration('token-1')
  expect(push.serverMessage).toBe('missing required information, appId: , token: token-1')
  push.masAppId = 'app-1'
  // Without an argument the token is the object's own, still 'n/a', so this fails although the app
  // id is there now.
  await push.sendRegistration()
  expect(push.serverMessage).toBe('missing required information, appId: app-1, token: n/a')
  await push.sendRegistration('token-1')
  expect(push.serverMessage).toBe('id 8')
  // The object is named 'mas', but the paper's own server must hear 'fcm'.
  expect(own).toHaveBeenLastCalledWith(expect.objectContaining({ token: 'token-1', service: 'fcm' }))
})

test('OneSignal knows the reader’s subjects, and a notice that was pressed before the start', async () => {
  const tags: Record<string, string> = {}
  let press = (_: OneSignalClick) => {}
  const pushSubscription = {
    getTokenAsync: async () => 'token-1',
    getIdAsync: async () => 'reader-1',
    optIn: vi.fn(),
    optOut: vi.fn(),
  }
  // Before `new OneSignalPush()`, which reads the package when its fields are set.
  OptionalPackages.modules.OneSignal = {
    OneSignal: {
      initialize() {},
      setConsentRequired() {},
      Debug: { setLogLevel() {}, setAlertLevel() {} },
      Notifications: {
        addEventListener: (_, listener) => {
          press = listener
        },
        removeEventListener() {},
      },
      User: {
        // `tags` plays the part of what the service has stored, so removals count as well.
        addTag: (key, value) => Object.assign(tags, { [key]: value }),
        removeTags(keys) {
          for (const key of keys) Reflect.deleteProperty(tags, key)
        },
        pushSubscription,
      },
    },
  }
  // One plain subject, one pair, and one with too many colons, which keeps only its first part.
  getUserSettings().userDefinedPushTags = 'news=News&region:north=North&a:b:c=Odd'
  const push = new OneSignalPush()
  await push.init('app-1')
  expect([push.token, push.userId]).toEqual(['token-1', 'reader-1'])
  // Who has turned messages off and on again gets them.
  expect(pushSubscription.optIn).toHaveBeenCalled()
  expect(tags).toEqual({
    news: '1',
    region: 'north',
    a: '1',
    pSetup: 'sample',
    subLayout: expect.any(String),
  })

  const opened = vi.spyOn(push, 'openNotification').mockResolvedValue()
  await expect(push.checkIfAppIsOpenedByNotification()).rejects.toThrow()
  // The failed call above has set `initialized`. This clears it, so the press below is kept and
  // opens with the next call.
  push.unregisterListener()
  push.registerListener()
  press({ notification: { notificationId: '7', additionalData: { feedId: '1' } } })
  expect(opened).not.toHaveBeenCalled()
  await push.checkIfAppIsOpenedByNotification()
  expect(opened).toHaveBeenCalledWith('7', { feedId: '1' }, undefined)
})
