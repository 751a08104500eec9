/*
 * Drives watches through the browser's geolocation, with permission granted first and the place
 * set over the DevTools protocol. The callbacks collect latitudes, which shows which watch is
 * still heard. Watches and the place that was set are cleared after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { cdp } from 'vitest/browser'
import { position } from '../../host/position/Position'
import { answerPermission } from '../../host/testPermissions'
import { LocationMgr } from './LocationMgr'

const moveTo = (latitude: number) =>
  cdp().send('Emulation.setGeolocationOverride', { latitude, longitude: 12.5, accuracy: 10 })

beforeEach(() => answerPermission('geolocation', 'granted'))

afterEach(async () => {
  position.clearAll()
  await cdp().send('Emulation.clearGeolocationOverride')
})

test('a new watch takes the place of the last one, until it ends', async () => {
  const location = new LocationMgr()
  expect(location.isWatching()).toBe(false)

  await moveTo(41.9)
  const [first, second]: [number[], number[]] = [[], []]
  location.watchPosition(at => first.push(at.coords.latitude))
  await vi.waitFor(() => expect(first).toEqual([41.9]))
  // Empty options take the place of the default minimum distance of 500 metres, which the next
  // move doesn't reach.
  location.watchPosition(at => second.push(at.coords.latitude), {})
  await vi.waitFor(() => expect(second).toEqual([41.9]))
  await moveTo(41.901) // some 110 m: too near for the standard options
  await vi.waitFor(() => expect(second).toEqual([41.9, 41.901]))
  expect([first.length, location.isWatching()]).toEqual([1, true])

  location.unWatch()
  await moveTo(43)
  const other = new LocationMgr()
  // The other watch's report shows that a position was delivered after the first one ended; only
  // then does its unchanged count mean anything.
  const reported = new Promise(resolve => other.watchPosition(resolve, {}))
  await reported
  expect([second.length, location.isWatching()]).toEqual([2, false])
})

test('a position that can’t be had ends no watch', async () => {
  // The error comes before the id is returned, so the id is stored after it.
  vi.spyOn(position, 'watch').mockImplementation((_, onError) => {
    onError(new Error('No position'))
    return 1
  })
  const location = new LocationMgr()
  location.watchPosition()
  expect(location.isWatching()).toBe(true)
  vi.restoreAllMocks()
})
