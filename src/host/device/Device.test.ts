/*
 * Checks the facts about whatever browser runs the tests by their form only, since their values
 * differ from one to the next, and the reading of user agents by exact results for fixed texts.
 * Launch settings and the loaded facts are state that all tests here share: the settings are set
 * back after each test, the facts stay as loaded.
 */
import { afterEach, expect, test } from 'vitest'
import { setLaunchSettings } from '../launch/LaunchSettings.ts'
import { device } from './Device.ts'
import { loadDeviceFacts, readUserAgent } from './deviceFacts.ts'

afterEach(() => setLaunchSettings())

test('every fact is a real text, before and after the browser told the details', async () => {
  // A function, so that the second round asks again: `loadDeviceFacts` changes the shared facts in
  // place.
  const texts = () => [
    device.model(),
    device.brand(),
    device.deviceId(),
    device.systemName(),
    device.systemVersion(),
    device.systemSdk(),
    device.webEngineVersion(),
    device.userAgent(),
    device.packageId(),
    device.appVersion(),
  ]
  for (const text of texts()) expect(text).toMatch(/\w/)
  await loadDeviceFacts()
  for (const text of texts()) expect(text).toMatch(/\w/)
  // Without a model the answer is put together as "brand on system"; a blank half would leave " on
  // " at an edge.
  expect(device.model()).not.toMatch(/\/|^ on | on $/)
})

test('is Android unless a launch setting says iOS, and tells a version of that system', () => {
  expect([device.isAndroid(), device.isIOS()]).toEqual([true, false])
  // Version 15 gives 35 by the table. A version that the table lacks would come back as it is,
  // such as 15, and fail here.
  expect(Number(device.systemSdk())).toBeGreaterThan(27)
  setLaunchSettings({ system: 'ios' })
  expect([device.isAndroid(), device.isIOS(), device.systemName()]).toEqual([false, true, 'iOS'])
})

// Both callers may find nothing stored and make an identifier each. The store's update then lets
// the first one win, and the second caller takes that over.
test('the identifier is one and the same for concurrent first callers', async () => {
  const [first, second] = await Promise.all([device.uniqueId(), device.uniqueId()])
  expect(first).toMatch(/^[\da-f-]{36}$/)
  expect(second).toBe(first)
  expect(await device.uniqueId()).toBe(first)
})

// "K" stands in the model's place but counts as none. The iPhone has no "Chrome/", so its engine
// version comes from "AppleWebKit/", and 17_5 becomes 17.5.
test.each([
  [
    'Mozilla/5.0 (Linux; Android 13; SM-A536B Build/TP1A.220624.014) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/118.0.5993.80 Mobile Safari/537.36',
    {
      model: 'SM-A536B',
      brand: 'Chrome',
      system: 'Android',
      systemVersion: '13',
      engineVersion: '118.0.5993.80',
    },
  ],
  [
    'Mozilla/5.0 (Linux; Android 10; K) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0.0.0 Mobile Safari/537.36',
    { model: '', brand: 'Chrome', system: 'Android', systemVersion: '10', engineVersion: '130.0.0.0' },
  ],
  [
    'Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.5 Mobile/15E148 Safari/604.1',
    { model: 'iPhone', brand: 'Apple', system: 'iOS', systemVersion: '17.5', engineVersion: '605.1.15' },
  ],
])('reads %s', (userAgent, facts) => {
  expect(readUserAgent(userAgent)).toEqual(facts)
})
