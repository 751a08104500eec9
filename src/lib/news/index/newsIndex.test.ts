/*
 * Checks how the menu of a news feed is fetched, stored, parsed and turned into settings. Most
 * tests open a sample paper on a local server, let the manager load its index and then read the
 * result through `getRssIndex`, which follows the active paper. The order of calls matters there:
 * a first load fills the store that later steps fall back on. The tests use differently named
 * papers, so that their stored menus don't meet. The last ones need no server and call the parser,
 * the index settings and the tutorial helper directly.
 */
import { afterEach, expect, inject, test, vi } from 'vitest'
import { paperCopies } from '../../config/paperCopies'
import { API } from '../../core/API'
import { getPaperSetupManager, getRssIndex, getRssIndexManager } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { colors } from '../../utils/colors'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { takeLogs } from '../../utils/testLogs'
import { IndexHelper } from './IndexHelper'
import { parse } from './IndexService'
import { RssIndexConfig } from './RssIndexConfig'

const paper = inject('paper')

afterEach(() => vi.restoreAllMocks())

/**
 * Makes the paper active before the manager is handed out. `change` sets switches on the sample
 * server for this one paper, so the others keep their normal answers.
 */
async function openIndex(pSetup: string) {
  await openPaper(paper, pSetup)
  const change = (body: string) => fetch(`${paper}/switches/${pSetup}`, { method: 'POST', body })
  return { change, manager: getRssIndexManager() }
}

/** A menu that the sample paper doesn't have. */
function answerWith(menu: object): void {
  const headers = { 'content-type': 'application/json; charset=utf-8' }
  vi.spyOn(API, 'rssIndex').mockResolvedValue({ status: 200, headers, url: '', data: JSON.stringify(menu) })
}

test('the menu is the same in both forms in which servers send it', async () => {
  // Entries are reduced to joined texts, so that one comparison covers name, route, parent, both
  // levels and picture in menu order.
  const pick = () => {
    const { drawerItemsFlat, footerItems, supportColor, homeCategory } = getRssIndex()
    const places = drawerItemsFlat.map(({ displayName, routeKey, parent, depth, navigationLevel, image }) =>
      [displayName, routeKey, parent, depth, navigationLevel, image].join(),
    )
    return { places, footer: footerItems?.map(item => item.displayName), supportColor, homeCategory }
  }
  const { manager } = await openIndex('sample.menu')
  expect(await manager.init()).toEqual({ success: true, fromServer: true })
  const json = pick()
  // The route's digits are places: 0 for the top, 1 for Sport, 0 for Football as its first entry.
  // The second 1 is the navigation level, which rises only below a section with tabs. Nothing
  // follows the last comma because the entry has no picture.
  expect(json.places).toContain('Football,Football_010,Sport,1,1,')
  expect(json.footer).toEqual(['Front page', 'My Home', 'Saved', 'The printed paper'])
  expect(json.homeCategory).toBe('News')

  // The manager from the first call is used again: it loads whichever paper is active.
  await openIndex('sample.menu.xml-menu')
  expect(await manager.init()).toEqual({ success: true, fromServer: true })
  expect(pick()).toEqual(json)
})

test('a start takes the stored menu, and a server that fails takes nothing away', async () => {
  takeLogs(/The menu of the news/)
  const { manager, change } = await openIndex('sample.menu-kept')
  await manager.init()
  const stored = { success: true, fromServer: false }
  // The copy may be written after `init` has resolved. The test waits for it, since the steps
  // below need it as their fallback.
  await expect.poll(() => paperCopies.menu.get('sample.menu-kept')).toMatchObject({ SupportColor: '#1d2a35' })

  const request = { fromCache: true }
  await change('RSSindex=down')
  expect(await manager.init(request)).toEqual(stored)
  expect(await manager.init()).toEqual(stored)
  await change('error=1')
  expect(await manager.init()).toEqual(stored)
  // Both answers arrive without an error but give no category to start with: the first menu is
  // empty, the second has only a button. Neither may replace the stored menu.
  for (const Index of [[], [{ displayName: 'Jobs', type: 'button' }]]) {
    answerWith({ app_template_style: '3.0', Index })
    expect(await manager.init(), JSON.stringify(Index)).toEqual(stored)
  }
  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  expect(await manager.init()).toEqual(stored)
  expect(getRssIndex().drawerItems).not.toEqual([])

  // A stored error is no menu.
  vi.restoreAllMocks()
  // Clears the switches, so that the server answers normally again. The mocks had to go first, or
  // the request would still meet the fake answer and the offline state.
  await change('')
  // Even though the stored copy is asked for, `init` has to go on to the server, which
  // `fromServer: true` shows.
  await paperCopies.menu.change('sample.menu-kept', { error: '1' })
  expect(await manager.init(request)).toEqual({ success: true, fromServer: true })
})

test('a new menu takes the place of the old one, and has the usual look where it says nothing', async () => {
  const { manager } = await openIndex('sample.menu-null')
  await manager.init()
  answerWith({ Index: [{ displayName: 'News', type: 'feed' }], SupportColor: null, BgColor: '#123456' })
  expect(await manager.init()).toEqual({ success: true, fromServer: true })
  // Reading the copy back shows that the second menu was stored as well. What follows is thus
  // checked on the stored form: null and a missing field both give the default, and the first
  // menu's values don't linger.
  expect(await manager.init({ fromCache: true })).toEqual({ success: true, fromServer: false })
  const { articleBgColor, headerLogoURL, supportColor } = getRssIndex()
  expect({ articleBgColor, headerLogoURL, supportColor }).toEqual({
    articleBgColor: '#123456',
    headerLogoURL: '',
    supportColor: colors.black,
  })
  // The layout that most papers have.
  expect(getRssIndex().is3_0()).toBe(true)
})

test('a paper’s menu stays when another one has its name for a code', async () => {
  const { manager } = await openIndex('sample.menu-owner')
  await manager.init()
  await openIndex('sample.menu-claims')
  // Both papers now bear the same name, but their own codes differ. If menus were stored by the
  // name alone, the next load would overwrite the owner's copy.
  getPaperSetupManager().getPSetupConfig('sample.menu-claims').paper = 'sample.menu-owner'
  await manager.init()
  await openIndex('sample.menu-owner')
  expect(await manager.init({ fromCache: true })).toEqual({ success: true, fromServer: false })
})

test('a menu that comes late belongs to the paper that has asked, and never to a stranger of the same name', async () => {
  const { manager } = await openIndex('sample.menu-late.RSSindex=late')
  // Not awaited on purpose: the other paper must become active while this request is still under
  // way.
  const asked = manager.init()
  await openPaper(paper, 'sample.menu-other')
  await asked
  // The active paper stays empty, while the index asked for by name has been filled.
  expect(getRssIndex().drawerItems).toEqual([])
  expect(manager.getIndex('sample.menu-late.RSSindex=late').drawerItems).not.toEqual([])

  await openIndex('sample.menu-claimed')
  await manager.init()
  const setup = getPaperSetupManager().getPSetupConfig('sample.menu-claimed')
  // The copy inherits everything from the real setup and differs only in what follows the paper's
  // name. The real setup stays unchanged, and the index already loaded must not show up under the
  // altered one.
  vi.spyOn(getPaperSetupManager(), 'getRSSActivePSetupConfig').mockReturnValue(
    Object.assign(Object.create(setup), { paper: `${setup.paper}@0a1b2c3d` }),
  )
  expect(getRssIndex().drawerItems).toEqual([])
})

test('without any menu there is no news feed', async () => {
  takeLogs(/The menu of the news can’t be had/)
  const { manager } = await openIndex('sample.menu-missing.RSSindex=down')
  expect(await manager.init()).toEqual({ success: false, fromServer: false })
  const { actionBarItems, supportColor } = getRssIndex()
  // Lists are empty but colours are undefined, which lets callers take the theme's own.
  expect([actionBarItems, supportColor]).toEqual([[], undefined])
})

test('a property list gives lists of names and values', () => {
  const list = (content: string) => parse(`<plist><dict>${content}</dict></plist>`)
  // A repeated key keeps its last value, so "<3>" replaces the first text. In a list with
  // dictionaries, bare texts and empty dictionaries drop out, and each other dictionary becomes a
  // list of pairs.
  expect(
    list(`<key>a</key><string>1 &amp; <![CDATA[<2>]]></string><key>b</key><array><string>lost</string>
      <dict><key>c</key><string/></dict><dict/></array><key>a</key><string><![CDATA[<3>]]></string>`),
  ).toEqual({ a: '<3>', b: [[['c', '']]] })
  // A list with a single text becomes that text, and white space between the tags doesn't count.
  expect(
    list('<key>a</key> <array>\n<string>News</string>\n</array>\n<key>b</key><string>1</string>'),
  ).toEqual({
    a: 'News',
    b: '1',
  })
  // Content that isn't a property list gives an empty record instead of an error.
  expect(parse('')).toEqual({})
  expect(parse('Not found')).toEqual({})
})

test('a sparse index has the usual look, and takes numbers as they are meant', async () => {
  const index = new RssIndexConfig('p')
  // An empty menu alone doesn't make an index, while a template style without any menu does, as
  // the next call shows.
  expect(await index.init({ Index: '[]' })).toBe(false)
  expect(
    await index.init({ app_template_style: '1.0', DbPath: 'https://a.example/db?x=1', DbMTime: '255' }),
  ).toBe(true)
  expect(index).toMatchObject({
    drawerItems: [],
    footerItems: undefined,
    homeCategory: '',
    listHeightMultipliers: 1,
    appAutoRefreshMinutes: 0,
    showDrawerButton: true,
    borderWidth: 0.5,
    borderShadow: true,
    articleTopColor: index.supportColor,
    buttonBackgroundColor: 'transparent',
    adTargeting: {},
  })
  // The path gets a slash, the address keeps its own query and the time is added in hexadecimal:
  // 255 comes out as "fe", which is 254.
  expect(index.getFullDbURL()).toBe('https://a.example/db/?x=1&mtime=fe')
  // "yes" doesn't hide the button, and the broken JSON for the targeting must not make the load
  // fail.
  const values = { app_template_style: '2.0', HideDrawerIcon: 'yes', BorderShadow: '0', adTargeting: '{' }
  await index.init({ ...values, DbPath: 'https://a.example/db', SupportColor: '#123456' })
  expect(index).toMatchObject({ showDrawerButton: true, borderShadow: false, articleTopColor: '#123456' })
  // Without a time the address stays as it is, so the 255 of the earlier load is gone.
  expect(index.getFullDbURL()).toBe('https://a.example/db')
  // An address without a protocol gets one; either is accepted here.
  await index.init({ ...values, DbPath: '//a.example/db', DbMTime: '255' })
  expect(index.getFullDbURL()).toMatch(/^https?:\/\/a\.example\/db\/\?mtime=fe$/)
})

test.each([
  [false, ['https://a.example/t/phone/1.png', 'https://a.example/t/phone/2.png']],
  [true, ['https://a.example/t/tablet/1.png']],
])('tutorials have pages for each kind of device (tablet: %s)', (isTablet, pages) => {
  vi.spyOn(PlatformUtils, 'isTablet').mockReturnValue(isTablet)
  const pagesOf = (...paths: string[]) => paths.map(path => ({ path }))
  const tutorial = {
    path: 'https://a.example/t/',
    elements: [
      { displayName: 'iphone', path: 'phone', elements: pagesOf('1.png', '2.png') },
      { displayName: 'ipad', path: 'tablet', elements: pagesOf('1.png') },
    ],
  }
  // Turns records into lists of pairs at every level, the form that property lists give, so the
  // same tutorial can be checked in both forms.
  const pairs = (record: object): unknown[] =>
    Object.entries(record).map(([key, value]) => [key, Array.isArray(value) ? value.map(pairs) : value])
  // The tutorial is given twice, yet its pages come once.
  expect(IndexHelper.getTutorials([tutorial, tutorial])).toEqual(pages)
  expect(IndexHelper.getTutorials([pairs(tutorial)])).toEqual(pages)
})
