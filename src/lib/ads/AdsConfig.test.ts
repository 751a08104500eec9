/*
 * Checks which notices the advertising configuration hands out as papers, servers and readers
 * change. The tests with a server open a paper under its own name, load its notices and then ask
 * the getters. `getAdsConfig()` returns one object that outlives a test, while `new AdsConfig()`
 * plays the next start of the app: it holds nothing in memory and depends on what the device has
 * stored. The last tests need no server, as they put the setup or the fields in place themselves.
 */
import { afterEach, expect, inject, test, vi } from 'vitest'
import { LoginStatus } from '../config/LoginStatus'
import type { PaperSetupConfig } from '../config/PaperSetupConfig'
import { API } from '../core/API'
import { GlobalConfig } from '../core/GlobalConfig'
import { LiveConfig } from '../core/LiveConfig'
import { getActivePSetup, getMainPSetup, getPaperSetupManager } from '../core/Services'
import { openPaper } from '../core/testPaper'
import { StorageUtils } from '../utils/StorageUtils'
import { takeLogs } from '../utils/testLogs'
import { losePatience } from '../utils/testPatience'
import { AdsConfig, getAdsConfig } from './AdsConfig'

afterEach(() => {
  vi.restoreAllMocks()
})

test('the server’s notices have their places, and none for a reader without advertisements', async () => {
  await openPaper(inject('paper'), 'sample.ads.places')
  LiveConfig.setEpaperSide()
  await GlobalConfig.initAds()
  const ads = getAdsConfig()
  // A function, so that the same six places can be asked again once the reader counts as free of
  // advertisements.
  const places = () => [
    ads.getEpaperTopAd()?.getHeight(),
    ads.getEpaperBottomAd()?.getHeight(),
    ads.getInStoryAdTop()?.getAlignment(),
    ads.getPrestitial()?.getId(),
    ads.getAdOverPage({ page: 'A03' })?.getId(),
    ads.getAdEvent()?.useAutoHeight,
  ]
  expect(places()).toEqual([50, 60, 'right', 1, 3, true])
  // The mock sits on the prototype and so reaches the paper's existing LoginStatus.
  // `getNoticeByType` asks it on each call, so nothing has to be loaded again.
  vi.spyOn(LoginStatus.prototype, 'isAdFree').mockReturnValue(true)
  expect(places().every(place => place === undefined)).toBe(true)
})

test('who reads the main paper’s news after a look into a paper without any sees what he has paid for there', async () => {
  await openPaper(inject('paper'), 'sample')
  const setups = getPaperSetupManager()
  const main = getMainPSetup() as PaperSetupConfig
  vi.spyOn(main.loginStatus ?? expect.fail(), 'isAdFree').mockReturnValue(true)
  // The second argument of `Object.create` holds property descriptors. An empty one defines the
  // property as undefined, which hides the value inherited from the main paper. The other paper
  // thus has no news and no login, and `isUserAdDisabled` falls back to false.
  setups.setPSetupConfig('other', Object.create(main, { rssIsEnabled: {}, loginStatus: {} }))
  setups.setActivePSetup('other')
  LiveConfig.setEpaperSide()
  expect(getAdsConfig().isUserAdDisabled()).toBe(false)
  LiveConfig.setRssSide()
  expect(getAdsConfig().isUserAdDisabled()).toBe(true)
  // The manager of the setups is shared, so the main paper has to be active again for the tests
  // that follow.
  setups.resetActivePSetup()
})

test('a late answer holds up the first start for a moment, and no other', async () => {
  losePatience()
  takeLogs(/The app goes on without: Error: No result within/)
  await openPaper(inject('paper'), 'sample.ads.patience')
  let answer = () => {}
  // The executor runs at once, so `answer` is the real resolver before anyone can call it.
  const isAnswered = new Promise<void>(resolve => (answer = resolve))
  // Taken before the spy replaces it. Calling `API.notices` inside the mock would only call the
  // mock again.
  const { notices } = API
  const ask = vi.spyOn(API, 'notices').mockImplementation(async (...request) => {
    await isAnswered
    return notices.apply(API, request)
  })
  await GlobalConfig.initAds()
  // `initAds` has returned although the answer is still held back, and a paper that opens for the
  // first time has no stored notices to bridge the gap.
  expect(getAdsConfig().getEpaperTopAd()).toBeUndefined()
  answer()
  await vi.waitFor(() => expect(getAdsConfig().getEpaperTopAd()).toBeDefined())

  // The next start.
  ask.mockReturnValue(new Promise(() => {}))
  // The request now never settles and this object starts empty, so the height of 50 can only come
  // from what the first start stored.
  const next = new AdsConfig()
  await next.recallNotices()
  expect(next.getEpaperTopAd()?.getHeight()).toBe(50)
})

// The shared object still holds the first paper's notices when the second one opens, so they have
// to be dropped and not merely left unreplaced.
test('another paper doesn’t show the notices of the one before', async () => {
  await openPaper(inject('paper'), 'sample.ads.first')
  await GlobalConfig.initAds()
  await vi.waitFor(() => expect(getAdsConfig().getEpaperTopAd()).toBeDefined())
  await openPaper(inject('paper'), 'sample.second')
  await GlobalConfig.initAds()
  expect(getAdsConfig().getEpaperTopAd()).toBeUndefined()
})

// The last column tells whether the earlier notices stay. The first three rows are valid answers
// without notices, which clear them. An error page is no answer at all, so it changes nothing.
test.each([
  ['no notices any more', { result: null }, false],
  ['an empty list, as PHP writes an empty record', { result: [] }, false],
  ['nothing about them', {}, false],
  ['an error page', '<html>', true],
])('an answer with %s ends those of before: %j', async (_, data, stay) => {
  takeLogs(/The server can’t be asked for the paper’s notices/)
  await openPaper(inject('paper'), 'sample.ads.withdrawn')
  await GlobalConfig.initAds()
  await vi.waitFor(() => expect(getAdsConfig().getEpaperTopAd()).toBeDefined())
  vi.spyOn(API, 'notices').mockResolvedValue({ data } as never)
  // The first object still has the notices in memory, the second can only recall them from the
  // device. An answer has to end them in both places.
  for (const ads of [getAdsConfig(), new AdsConfig()]) {
    await ads.recallNotices()
    await ads.initNotices()
    expect(ads.getEpaperTopAd() !== undefined).toBe(stay)
  }
})

test('a server that can’t be asked leaves the notices as they are, and none of another paper', async () => {
  takeLogs(/The server can’t be asked for the paper’s notices/)
  await openPaper(inject('paper'), 'sample.ads.last')
  await GlobalConfig.initAds()
  vi.spyOn(API, 'notices').mockRejectedValue(new Error('No answer'))
  const next = new AdsConfig()
  await next.initNotices()
  // The object is new and the request fails, so these are the stored notices that `initNotices`
  // falls back on.
  expect(next.getEpaperTopAd()).toBeDefined()
  await openPaper(inject('paper'), 'sample.ads.other')
  // The storage key differs now, so this drops the notices of the paper before. The failing
  // request after it finds none stored for this one.
  await next.recallNotices()
  await next.initNotices()
  expect(next.getEpaperTopAd()).toBeUndefined()
})

test('a notice lies over the app only while the paper’s server has it, and one that knows no notices has none', async () => {
  takeLogs(/The server can’t be asked for the paper’s notices/)
  const name = 'sample.ended'
  // Tells the test server what to serve for this paper from now on, so it takes effect with the
  // next request.
  const change = (switches: string) =>
    fetch(`${inject('paper')}/switches/${name}`, { method: 'POST', body: switches })
  await change('ads')
  await openPaper(inject('paper'), name)
  await GlobalConfig.initAds()
  const ads = getAdsConfig()
  expect(await ads.hasNotice(1)).toBe(true)
  await change('ads advertisements=down')
  await ads.initNotices()
  // The stored notice is still handed out while the server is down, but `hasNotice` also wants an
  // answer since the start and therefore says no.
  expect([await ads.hasNotice(1), ads.getPrestitial()?.getId()]).toEqual([false, 1])
  // It is asked anew until it answers.
  await change('ads')
  expect(await ads.hasNotice(1)).toBe(true)
  await change('ads advertisements=unknown')
  await ads.initNotices()
  // Here the notice itself goes as well, unlike with a server that is down.
  expect([await ads.hasNotice(1), ads.getPrestitial()]).toEqual([false, undefined])
})

test('new rules don’t make a notice forget that it has just shown', async () => {
  // With 0 for the first showing the notice is due at once, so only a remembered showing can hold
  // it back.
  const notice = { type: 'between_pages', time_to_show_first: '0', time_to_show_after_first: '60' }
  const rules = { 'noticeconfig.cfg': { notice_7: { is_android: '1', ...notice } } }
  await openPaper(inject('paper'), 'sample')
  vi.spyOn(API, 'notices').mockResolvedValue({ data: { result: rules } } as never)
  const ads = new AdsConfig()
  await ads.initNotices()
  // The device hasn't stored it yet.
  vi.spyOn(StorageUtils, 'setItem').mockResolvedValue()
  // The next `initNotices` builds a new NoticesManager, which learns of this showing only through
  // `continueFrom`.
  ads.setNoticeCoolDown(7, Date.now())
  await ads.initNotices()
  expect(ads.getPrestitial()).toBeUndefined()
})

test.each([
  ['top_of_page', 'getEpaperTopAd'],
  ['above_index', 'getEpaperTopIndexAd'],
] as const)('an advertisement (%s) that names no height has one all the same', async (type, getAd) => {
  const notice = { type, is_android: '1' }
  // A setup with its own `ads` text is parsed directly, and the server isn't asked.
  Object.assign(getActivePSetup(), { ads: JSON.stringify({ 'noticeconfig.cfg': { notice_1: notice } }) })
  const ads = new AdsConfig()
  await ads.initNotices()
  // This is WEB_AD_HEIGHT, which `withHeight` fills in for an advertisement that has an address
  // but no height.
  expect(ads[getAd]()?.getHeight()).toBe(150)
})

test.each([
  ['the paper’s own network', { adProvider: 'admob' }, true],
  ['none', {}, false],
  [
    'a notice that is switched off',
    { noticesManager: { json: { notice_1: { is_disabled: '1', ad_provider: 'dfp' } } } },
    true,
  ],
  [
    'a notice of a network that isn’t named',
    { noticesManager: { json: { notice_1: { is_disabled: '0', unit_id: '/1', ad_provider: 'none' } } } },
    true,
  ],
])('readers are asked about advertisements because of %s', (_, setup, isAsked) => {
  // The fields are set directly, as `hasAdsForProviders` looks only at the provider, the menu
  // items and the raw rules. A notice that is switched off therefore counts, and so does a unit
  // without a named network, in line with `useDFP`.
  expect(Object.assign(new AdsConfig(), setup).hasGoogleAds()).toBe(isAsked)
})
