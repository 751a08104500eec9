import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { PublicationsHelper } from '../config/PublicationsHelper'
import { API } from '../core/API'
import { app } from '../core/AppValues'
import { getPublicationsManager } from '../core/Services'
import { isStrangers, isTrustedServer } from './trustedServer'

const DOMAIN = 'papers.example'

beforeEach(async () => {
  app.server = 'http://127.0.0.1:8080'
  await PublicationsHelper.setItem('stored', 'stored,https%3A%2F%2Fstored.com,Stored,,,,,false,false')
  await getPublicationsManager().load()
  await getPublicationsManager().addPublication({ pSetup: 'new', machine: 'https://named-by-a-page.com' })
})
afterEach(() => {
  vi.restoreAllMocks()
  app.server = ''
})

// Among the refused are look-alikes of the service's domain. A URL parser reads a backslash as a
// slash, takes what stands before @ as a user name and leaves the query out of the host, so in
// those rows the host is stranger.com.
test.each([
  [`https://demo-ca-live.${DOMAIN}`, true],
  [`demo-ca-live.${DOMAIN}/path`, true],
  [`https://demo-ca-live.${DOMAIN}:8443`, false],
  ['http://127.0.0.1:8080/path', true],
  ['http://127.0.0.1:9000', false],
  ['https://127.0.0.1:8080', false],
  ['https://stored.com/other', true],
  ['http://stored.com', false],
  ['https://named-by-a-page.com', false],
  ['https://stranger.com', false],
  [`https://stranger${DOMAIN}`, false],
  [`https://stranger.com\\.${DOMAIN}`, false],
  [`https://demo.${DOMAIN}@stranger.com`, false],
  [`https://stranger.com/?.${DOMAIN}`, false],
  [`javascript://demo.${DOMAIN}/`, false],
  ['', false],
])('%s may get logins: %s', (address, expected) => {
  expect(isTrustedServer(address)).toBe(expected)
})

test('however a stranger writes his address, no request of a trusted one goes to him', async () => {
  const sent: string[] = []
  vi.spyOn(window, 'fetch').mockImplementation(async request => {
    sent.push(new URL((request as Request).url).hostname)
    return new Response('{}')
  })
  const names = [`demo.${DOMAIN}`, 'stored.com', '127.0.0.1:8080', '', 'x']
  const between = [
    '',
    '@',
    '\\',
    '\\@',
    '\\\\',
    '/',
    '/@',
    '?',
    '#@',
    ':',
    ':@',
    '%40',
    '%5c@',
    '\t@',
    ' @',
    '.',
    ';@',
    '&@',
  ]
  // 8 starts, 5 names and 18 signs make 720 beginnings, and with 4 endings each 2880 addresses.
  const addresses = ['https://', 'http://', '//', '', 'https:', 'https:/', 'http:\\\\', 'HTTPS://']
    .flatMap(start => names.flatMap(name => between.map(sign => start + name + sign)))
    .flatMap(known =>
      ['stranger.com', 'stranger.com\\', `stranger.com/${known}`, `a@stranger.com#`].map(end => known + end),
    )
  const trusted = addresses.filter(isTrustedServer)
  // Without a lower bound here and for the requests sent, the last check would also pass on an
  // empty list.
  expect(trusted.length).toBeGreaterThan(100)
  // A call that fails must not end Promise.all early: only the host that fetch was given matters.
  await Promise.all(trusted.map(address => API.get(API.baseUrl(address)).catch(() => {})))
  expect(sent.length).toBeGreaterThan(100)
  expect(sent.filter(host => host.endsWith('stranger.com'))).toEqual([])
})

test('a server stays what it was when the app starts again', async () => {
  const choice = { pSetup: 'chosen', machine: 'https://chosen.com' }
  await getPublicationsManager().addPublication(choice)
  const isVisited = () => ['https://stored.com', 'https://chosen.com', 'https://new.com'].map(isStrangers)
  // Adding a publication isn't enough: until it is added with `named`, chosen.com is as strange as
  // new.com, which nobody has added.
  expect(isVisited()).toEqual([false, true, true])
  await getPublicationsManager().addPublication({ ...choice, named: true })
  expect(isVisited()).toEqual([false, false, true])
  await getPublicationsManager().load()
  expect(isVisited()).toEqual([false, false, true])
  expect(getPublicationsManager().getPublications()).toHaveLength(3)
  expect(['https://stored.com', 'https://named-by-a-page.com'].map(isTrustedServer)).toEqual([true, false])
})
