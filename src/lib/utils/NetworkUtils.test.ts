/*
 * Checks how NetworkUtils turns reports from the device into answers about being online, speed,
 * default protocols and the maker's networks. The class keeps its state in static fields, so what
 * one test stores would be seen by the next; the clean-up after each test puts those fields back.
 * Failures and changes of the connection are played by mocking the reachability host, while the
 * other tests use it as it is or pass in a connection directly.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { type Connection, reachability } from '../../host/network/Reachability'
import { NetworkUtils } from './NetworkUtils'

/**
 * A copy taken while the module loads, before a test can store a report.
 */
const UNKNOWN = { ...NetworkUtils.connectionInfo }

afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllEnvs()
  NetworkUtils.removeConnectionChangeEventListener()
  NetworkUtils.connectionInfo = { ...UNKNOWN }
  NetworkUtils.isHTTPS = true
  NetworkUtils.setIP('n/a')
})

test('counts as offline until the device has told its connection', async () => {
  expect(NetworkUtils.isOnline()).toBe(false)
  // Not yet determined counts as reachable, so it is the unknown type alone that makes the app
  // offline here.
  expect(NetworkUtils.isInternetReachable()).toBe(true)
  await NetworkUtils.getConnectionInfo()
  expect(NetworkUtils.isOnline()).toBe(true)
})

// Speed looks at the type and generation only: WiFi without internet is offline and still fast. A
// cellular connection that names no generation gets "unknown", which isn't 4g, and so counts as
// slow.
test.each<{ connection: Connection; online: boolean; fast: boolean }>([
  { connection: { type: 'wifi' }, online: true, fast: true },
  { connection: { type: 'wifi', reachable: false }, online: false, fast: true },
  { connection: { type: 'cellular', generation: '4g', reachable: true }, online: true, fast: true },
  { connection: { type: 'cellular', generation: '3g' }, online: true, fast: false },
  { connection: { type: 'cellular' }, online: true, fast: false },
  { connection: { type: 'none' }, online: false, fast: false },
])('$connection is online: $online, fast: $fast', ({ connection, online, fast }) => {
  NetworkUtils.connectionInfo = NetworkUtils.returnConnectionInfo(connection)
  expect(NetworkUtils.isOnline()).toBe(online)
  expect(NetworkUtils.isHighSpeedNetwork()).toBe(fast)
})

test('a device that does not answer looks offline, and the stored connection stays', async () => {
  await NetworkUtils.getConnectionInfo()
  vi.spyOn(reachability, 'current').mockRejectedValue(new Error('no answer'))
  // The caller gets the unknown connection, but the answer stored two lines earlier is not
  // overwritten, so the app still counts as online.
  expect(await NetworkUtils.getConnectionInfo()).toEqual(UNKNOWN)
  expect(NetworkUtils.isOnline()).toBe(true)
})

test('one listener follows the changes, and finds them stored', () => {
  const reporters: ((connection: Connection) => void)[] = []
  const ended = vi.fn()
  vi.spyOn(reachability, 'subscribe').mockImplementation(listener => {
    reporters.push(listener)
    return ended
  })
  NetworkUtils.addConnectionChangeEventListener(() => {})
  const heard = vi.fn(() => NetworkUtils.isWiFi())
  NetworkUtils.addConnectionChangeEventListener(heard)
  // Adding the second listener has ended the first subscription.
  expect(ended).toHaveBeenCalledOnce()

  reporters.at(-1)?.({ type: 'wifi' })
  // The report is stored before the callback runs; in the other order isWiFi would still answer
  // from the old connection.
  expect(heard).toHaveReturnedWith(true)
  NetworkUtils.removeConnectionChangeEventListener()
  NetworkUtils.removeConnectionChangeEventListener()
  // One end came from the replacement and one from the first removal. The second removal finds no
  // listener and does nothing.
  expect(ended).toHaveBeenCalledTimes(2)
})

test.each([
  { address: 'paper.example', https: 'https://paper.example', http: 'http://paper.example' },
  { address: '//paper.example', https: 'https://paper.example', http: 'http://paper.example' },
  { address: 'HTTP://paper.example', https: 'HTTP://paper.example', http: 'HTTP://paper.example' },
])('completes $address', ({ address, https, http }) => {
  expect(NetworkUtils.addDefaultProtocol(address)).toBe(https)
  NetworkUtils.isHTTPS = false
  expect(NetworkUtils.addDefaultProtocol(address)).toBe(http)
})

test.each([
  { setting: '203.0.113., 198.51.100.7', ip: '203.0.113.9', own: true },
  { setting: '203.0.113., 198.51.100.7', ip: '198.51.100.7', own: true },
  { setting: '203.0.113., 198.51.100.7', ip: '198.51.100.70', own: false },
  { setting: ' , ', ip: '203.0.113.9', own: false },
])('in the networks "$setting", $ip is the maker’s own: $own', ({ setting, ip, own }) => {
  vi.stubEnv('VITE_OFFICE_ADDRESSES', setting)
  NetworkUtils.setIP(ip)
  expect(NetworkUtils.isVelmoraIP()).toBe(own)
})
