/*
 * Runs `API` against test servers whose addresses the test setup injects, and judges it by the
 * address it has asked, the keys in it and the answer. Identity and server come from the shared
 * `app` object, which is filled anew before each test, while limits, network and flags are put
 * back afterwards. Where a server has to misbehave, the name of the paper setup says how, as in
 * `sample.config=busy.retries`. A few tests need no server, since they look at addresses, default
 * keys or time limits alone.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { files } from '../../host/files/Files'
import { setupWith } from '../config/settings/paperSettings'
import { FileUtils } from '../utils/FileUtils'
import { LOG_BASE_PATH, Logger } from '../utils/Logger'
import { type ConnectionInfo, NetworkUtils } from '../utils/NetworkUtils'
import { PlatformUtils } from '../utils/PlatformUtils'
import { StringUtils } from '../utils/StringUtils'
import { API } from './API'
import { app } from './AppValues'

const paper = inject('paper')
const pages = inject('pages')
/**
 * Values come back as text, so a number that was sent, such as 1, is compared as '1'.
 */
const keysOf = (url: string) => StringUtils.parseQuerystring(url.split('?')[1])

beforeEach(() => {
  Object.assign(app, { server: paper, pSetup: 'sample', appVersionName: '1.0', machineId: 'device-1' })
})
afterEach(() => {
  vi.restoreAllMocks()
  // 0 means no limit. Without this the 200 ms of the timeout test would also hold for the tests
  // after it.
  API.setReadAndNetworkTimeouts(0, 0)
  NetworkUtils.connectionInfo = { type: 'wifi', effectiveType: 'unknown' }
  Object.assign(app, { isApiDebug: false, isAddon: false })
})

// The last two numbers are the limits in milliseconds for a connection and for reading; reading
// gets four times as long, on 2G 4 × 60,000 = 240,000.
test.each<[string, ConnectionInfo, number, number]>([
  ['2G', { type: 'cellular', effectiveType: '2g' }, 60_000, 240_000],
  ['3G', { type: 'cellular', effectiveType: '3g' }, 30_000, 120_000],
  ['4G', { type: 'cellular', effectiveType: '4g' }, 15_000, 60_000],
  ['Wi-Fi', { type: 'wifi', effectiveType: 'unknown' }, 15_000, 60_000],
  ['no network', { type: 'none', effectiveType: 'unknown' }, 15_000, 60_000],
])('on %s the app waits for servers and files as long as that takes', (_, info, connection, read) => {
  NetworkUtils.connectionInfo = info
  API.setTimeout()
  const limits = () => [API.timeout, API.readTimeout, FileUtils.networkTimeout, FileUtils.readTimeout]
  expect(limits()).toEqual([connection, read, connection, read])
  // Away from Android the read limit of `FileUtils` equals the connection limit, on 2G 60,000
  // instead of 240,000, while `API.readTimeout` keeps the longer one. The limits are set again
  // because the platform counts when they are set.
  vi.spyOn(PlatformUtils, 'isAndroid').mockReturnValue(false)
  API.setTimeout()
  expect(limits()).toEqual([connection, read, connection, connection])
})

test('a server that keeps silent for longer fails the request, unless it has a limit of its own', async () => {
  API.setReadAndNetworkTimeouts(0, 200)
  // The wait of 600 ms lies between the two limits: the general 200 ms run out, the request's own
  // 5000 ms don't.
  const url = `${paper}/test/bytes?length=2&wait=600`
  await expect(API.ajax(url)).rejects.toMatchObject({ code: 'timeout' })
  expect(await API.get(url, { timeout: 5000 }, {}, true)).toMatchObject({ status: 200 })
})

test('a request tells in a fixed order who asks, and its own keys may replace that', async () => {
  // `other` replaces the default `sample` but keeps its first place, and a key whose value is
  // undefined is left out. The entries are compared as a list, so their order counts.
  const { url } = await API.getWithParams({ action: 'languages', pSetup: 'other', nothing: undefined })
  expect(url.split('?')[0]).toBe(`${paper}/app/endpoint.php`)
  expect(Object.entries(keysOf(url))).toEqual([
    ['pSetup', 'other'],
    ['MACHINEID', 'device-1'],
    ['t', expect.stringMatching(/^\d{13}$/)],
    ['os', 'android'],
    ['isPhone', '1'],
    ['apiVersion', expect.any(String)],
    ['version', '1.0'],
    ['action', 'languages'],
  ])
})

test('what everybody asks alike tells nothing of the device or the reader, but for developers', () => {
  // `toEqual` fails on any further key with a value, so a device id that slips in here is noticed.
  expect(API.getDefaultParams(true, true)).toEqual({ pSetup: 'sample', version: '1.0' })
  app.isApiDebug = true
  expect(API.getDefaultParams(true, true)).toMatchObject({ isDebug: 'true', developer: app.developer })
})

test('a server address may lack its protocol and have blanks around it', () => {
  NetworkUtils.isHTTPS = true
  expect(API.baseUrl(' paper.example ')).toBe('https://paper.example/app/endpoint.php')
})

test('a POST carries its keys in the body', async () => {
  const { data } = await API.post(`${paper}/test/echo`, {}, { note: 'a&b' }, true, { 'X-Paper': 'sample' })
  // The `&` has to arrive as %26, or the note would end at `a` and `b` would become a key. The
  // server gives header names back in lower case.
  expect(data).toMatchObject({
    method: 'POST',
    body: 'note=a%26b',
    headers: { accept: 'application/x-www-form-urlencoded', 'x-paper': 'sample' },
  })
})

test('an address keeps the query and the anchor that it has', async () => {
  const { url } = await API.get(`${paper}/test/text?text=x#top`, {}, { more: 1 }, true)
  // With the anchor taken out, this checks that the new key follows the old one with `&` instead
  // of a second question mark.
  expect(url.replace('#top', '')).toBe(`${paper}/test/text?text=x&more=1`)
})

// Each row holds the fault, the data in the end and the arguments of each call of `onRetry`. Even
// the broken server leads to a result, undefined, and not to an error.
test.each<[string, unknown, number[][]]>([
  [
    'busy',
    expect.objectContaining({ lastEdition: 'Main' }),
    [
      [1, 3],
      [2, 3],
    ],
  ],
  [
    'empty',
    '',
    [
      [1, 3],
      [2, 3],
    ],
  ],
  [
    'broken',
    undefined,
    [
      [1, 3],
      [2, 3],
    ],
  ],
])('a server that is %s is asked again', async (fault, data, retries) => {
  const onRetry = vi.fn()
  const params = { pSetup: `sample.config=${fault}.retries` }
  expect(await API.requestWithRetry({ request: API.getConfig, onRetry }, params)).toEqual(data)
  expect(onRetry.mock.calls).toEqual(retries)
})

test('a server that is away for a second is reached all the same', async () => {
  const back = Date.now() + 1000
  const request = async () => {
    if (Date.now() < back) throw new Error('Connection refused')
    return { data: 'the setup' }
  }
  expect(await API.requestWithRetry({ request })).toBe('the setup')
})

test('a server that refuses the app is asked once', async () => {
  const onRetry = vi.fn()
  const params = { pSetup: 'sample.config=unauthorised' }
  const answer = API.requestWithRetry({ request: API.getConfig, onRetry }, params)
  // Unlike the faults above, a 401 reaches the caller as an error with its response.
  await expect(answer).rejects.toMatchObject({ response: { status: 401 } })
  expect(onRetry).not.toHaveBeenCalled()
})

test('the setup arrives as text, and only an add-on says that it is one', async () => {
  const { data, url } = await API.pSetup({ machine: paper, preview: 1 })
  expect(data).toMatch(/^layoutStyle=/)
  expect(keysOf(url)).toMatchObject({ action: 'message', bundleVersion: '001', preview: '1' })
  expect(keysOf(url)).not.toHaveProperty('isAddon')
  expect(keysOf(url)).not.toHaveProperty('machine')
  // The flag is read at each call, so the same function now sends the key.
  app.isAddon = true
  expect(keysOf((await API.pSetup()).url)).toMatchObject({ isAddon: '1' })
})

test('the news menu may lie elsewhere, where nothing but the default keys is told', async () => {
  const own = await API.rssIndex({ pSetup: 'sample.news', machine: paper })
  expect(keysOf(own.url)).toMatchObject({ action: 'RSSindex', pSetup: 'sample.news' })
  expect(typeof own.data).toBe('string')
  const elsewhere = await API.rssIndex({ customUrl: `${pages}/test/text?text=menu`, pSetup: 'sample.news' })
  // The paper setup is the app's own `sample` here, not the `sample.news` that was passed: the
  // caller's keys don't go to the other address.
  expect(keysOf(elsewhere.url)).toMatchObject({ text: 'menu', pSetup: 'sample' })
  expect(keysOf(elsewhere.url)).not.toHaveProperty('action')
})

// From the CDN the address carries neither the device's id nor the time `t`; from the paper's
// server it carries both. The keys are compared in order.
test.each([
  [true, pages, ['pSetup', 'version', 'os', 'action', 'cc', 'mtime']],
  [false, paper, ['pSetup', 'MACHINEID', 't', 'os', 'isPhone', 'apiVersion', 'version', 'action']],
])('certificates come from the CDN: %s', async (cdnEnabled, server, keys) => {
  const config = setupWith({ cdnEnabled, cdnServer: pages, machine: paper, sslCertificateFileTime: 5 })
  const url = API.sslCertificatesURI(config)
  expect(url.startsWith(`${server}/`)).toBe(true)
  expect(Object.keys(keysOf(url))).toEqual(keys)
  // The address is also fetched, to show that a ZIP file lies behind it.
  expect(await API.ajax(url)).toMatchObject({ headers: { 'content-type': 'application/zip' } })
})

test('services around the paper answer', async () => {
  expect(await API.cities({ wording: 'gr' })).toMatchObject({ data: [{ city: 'Great Marl' }] })
  expect(await API.closestCities({ lat: 43, lon: 12 })).toMatchObject({ data: { city: 'Tarnhead' } })
  const device = { token: 'push-1', service: 'web' }
  const registered = await API.registerDeviceToPushServer(device)
  expect(registered).toMatchObject({ data: { message: 'OK' } })
  expect(keysOf(registered.url)).toMatchObject({ reg_id: 'push-1', service: 'web' })
  expect(await API.deleteDeviceToPushServer(device)).toMatchObject({ data: { success: true } })
  expect(await API.getAppStoreMetadata()).toMatchObject({ data: { error: 0 } })
})

// One or two words before `it` become `server`, and `app` becomes `admin`; dots or hyphens stay
// and the protocol goes. The last three rows come back whole, with their protocol: three words
// before `it`, no `app`, or another domain.
test.each([
  ['https://paper-it-app.papers.example', 'server-it-admin.papers.example'],
  ['https://my-paper-it-app.papers.example', 'server-it-admin.papers.example'],
  ['http://paper.it.app.papers.example', 'server.it.admin.papers.example'],
  ['https://one-more-paper-it-app.papers.example', 'https://one-more-paper-it-app.papers.example'],
  ['https://paper-it.papers.example', 'https://paper-it.papers.example'],
  ['https://paper-it-app.stranger.com', 'https://paper-it-app.stranger.com'],
])('the master of %s is %s', (server, master) => {
  app.server = server
  expect(API.getMaster()).toBe(master)
})

test('a log that was sent makes room for a new one, and one that was not stays', async () => {
  await Logger.createNewSessionLog()
  // The path is kept now, because a successful `sendLog` gives the logger another file name.
  const log = `${LOG_BASE_PATH}/${Logger.logSessionFileName}`
  await files.write(log, 'a line')

  // The upload fails first, while there is a line to lose: the file must still hold it for the
  // second attempt.
  app.pSetup = 'sample.upload_log=broken'
  expect(await API.sendLog()).toBe(false)
  expect(await files.read(log)).toBe('a line')

  app.pSetup = 'sample'
  expect(await API.sendLog()).toBe(true)
  expect(await files.exists(log)).toBe(false)
  // The old path no longer contains the logger's current name, so a new log has begun.
  expect(log).not.toContain(Logger.logSessionFileName)
  expect(await API.sendLogToServer()).toBe(false)
})
