/*
 * Checks how a paper's rules become notices and when each of them is due. Most tests go through
 * `read`, which builds a manager from raw rules and waits until it is parsed; lookups then run
 * against a clock that stands still unless a test moves it. The rules between pages and the turns
 * of units are tried on single notices, without a manager. Notices keep their counts and pauses
 * between lookups, so the order of calls within a test matters.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { getMainPSetup } from '../../core/Services'
import { Page } from '../../store/model/Page'
import { DeviceUtils } from '../../utils/DeviceUtils'
import { InStoryAdType } from '../InStoryAd'
import { types } from '../NoticeValues'
import { Notice } from './Notice'
import { NoticeInterstitialModel, type PagesInView } from './NoticeInterstitialModel'
import { type NoticeKind, NoticesManager } from './NoticesManager'

/**
 * Spread before a notice's own rules, which therefore win: a test shuts a system out by setting
 * its flag to '0'.
 */
const EVERYWHERE = { is_android: '1', is_iphone: '1', is_ipad: '1' }
const SECOND = 1000

beforeEach(() => {
  // Just the date is faked. Real timers go on, so whatever awaits storage can't hang on a clock
  // that nobody moves.
  vi.useFakeTimers({ now: 1_700_000_000_000, toFake: ['Date'] })
})
afterEach(() => {
  vi.useRealTimers()
  setLaunchSettings()
})

/**
 * The digits after the underscore become the number of the notice, and the order of the entries is
 * the order in which lookups try them.
 */
async function read(notices: Record<string, object>): Promise<NoticesManager> {
  const rules = Object.entries(notices).map(([name, notice]) => [name, { ...EVERYWHERE, ...notice }])
  const manager = new NoticesManager(getMainPSetup(), Object.fromEntries(rules))
  await manager.parse()
  return manager
}

const KINDS = [types.adOverPage, types.interstitial, types.instoryAd, types.prestitial] as const
const fullscreen = { type: 'between_pages' }

// Kinds are tried in the order over a page, interstitial, in a story, prestitial. An empty
// `show_over_page` is enough for the first, as it is merely not null. A time to show first that is
// a number rules out an interstitial: '5' makes a prestitial despite `show_after_page`, 'abc' is
// no number and leaves the interstitial, '' counts as 0, and '-1' fits neither.
test.each([
  [{ ...fullscreen, show_over_page: '', time_to_show_first: '5' }, types.adOverPage],
  [{ ...fullscreen, show_after_page: '3', time_to_show_first: '5' }, types.prestitial],
  [{ ...fullscreen, show_after_page: '3', time_to_show_first: 'abc' }, types.interstitial],
  [{ ...fullscreen, show_after_x_articles: '' }, types.interstitial],
  [{ ...fullscreen, time_to_show_first: '' }, types.prestitial],
  [{ ...fullscreen, time_to_show_first: '-1' }, undefined],
  [{ type: 'bottom' }, undefined],
  [{ type: 'bottom', display_on_app_type_newspaper: '1' }, types.instoryAd],
  [{ type: 'normal' }, types.instoryAd],
  [{ type: 'article_mode_bottom' }, undefined],
  [{ type: 'normal', is_disabled: '1' }, undefined],
])('a notice with %j is of the kind %s', async (rules, kind) => {
  const manager = await read({ notice_1: rules })
  // `getNotices` doesn't call `validate`, so neither pauses nor turns have a say. Listing all
  // kinds that answer also shows that no notice belongs to two.
  expect(KINDS.filter(kind => manager.getNotices(kind).length > 0)).toEqual(kind ? [kind] : [])
})

test.each([
  ['an old flag counts on both sides', { is_android: '1' }, 'android', true],
  ['a flag can be a number', { is_android: 1, is_disabled: 0 }, 'android', true],
  ['another system’s flag does not', { is_android: '0', is_ipad: '1' }, 'android', false],
  [
    'a notice that names side and device exactly shows only there',
    {
      is_android: '0',
      display_on_app_type_newspaper: '1',
      is_device_phonePortrait_Android: '1',
    },
    'android',
    true,
  ],
  [
    'the other side is left out',
    { display_on_app_type_newspaper: '0', is_device_phonePortrait_Android: '1' },
    'android',
    false,
  ],
  ['a phone of the other system has a flag of its own', { is_ipad: '1', is_iphone: '0' }, 'ios', false],
] as const)('%s', async (_, rules, system, shows) => {
  setLaunchSettings({ system, tablet: false })
  // The flag's name is put together at each lookup from device, orientation and system, here
  // `is_device_phonePortrait_Android`. Of the dimensions it takes `isPortrait` alone.
  DeviceUtils.screenDimensions = { width: 390, height: 844, isPortrait: true }
  const manager = await read({ notice_1: { type: 'normal', ...rules } })
  const found = manager.getNoticeByType(types.instoryAd, { positions: InStoryAdType.EPAPER_NORMAL }, 'ePaper')
  expect(found !== undefined).toBe(shows)
})

// The pause of '60' becomes 60000 milliseconds and has to be exceeded: exactly 60 seconds later
// the notice is still held back, one millisecond more and it is due. The manager that is read in
// between knows of the showing from storage alone.
test('a notice pauses between two showings, also after the next start', async () => {
  const rules = { notice_7: { ...fullscreen, time_to_show_first: '0', time_to_show_after_first: '60' } }
  const manager = await read(rules)
  const isDue = (from = manager) => from.getNoticeByType(types.prestitial) !== undefined
  expect(isDue()).toBe(true)
  manager.setCoolDown(7, Date.now())
  vi.setSystemTime(Date.now() + 60 * SECOND)
  expect(isDue()).toBe(false)
  expect(isDue(await read(rules))).toBe(false)
  vi.setSystemTime(Date.now() + 1)
  expect(isDue()).toBe(true)
})

test('every third turn shows a notice, and only those that were asked count', async () => {
  const manager = await read({
    notice_1: { ...fullscreen, show_after_x_articles: '3' },
    notice_2: { ...fullscreen, show_after_x_articles: '3' },
  })
  // A notice with '3' is due when its count has reached 2, and starts again at 0. On the third
  // call the first notice is due and the second isn't asked, so that one keeps its 2 and shows on
  // the fourth. On the fifth they stand at 2 and 1, and on the sixth the first is due again.
  const shown = Array.from({ length: 7 }, () => manager.getNoticeByType(types.interstitial)?.getId())
  expect(shown).toEqual([undefined, undefined, 1, 2, undefined, 1, undefined])
})

function newPage(label: string, section = ''): Page {
  const page = new Page()
  page.setPage(label)
  page.setSection(section)
  return page
}
const pages = (...labels: string[]) => labels.map(label => newPage(label))

// Page numbers are compared without leading zeros, so '003' is 3, while '0' leaves nothing to
// compare. Sections are tried by the letter in the label, then by name: 'A ' is trimmed, A8 was
// seen and B1 is new, so A is over. For B1 and 2 at the end, B was not seen before; the left page
// has it and the right one doesn't, which ends it.
test.each<[string, object, PagesInView, boolean]>([
  ['the page was seen', { show_after_page: '3' }, { prevPages: pages('003') }, true],
  ['another page was seen', { show_after_page: '3' }, { prevPages: pages('2') }, false],
  ['a page without a number', { show_after_page: '0' }, { prevPages: pages('0') }, false],
  ['the section is left', { show_after_section: 'A ' }, { prevPages: pages('A8'), pages: pages('B1') }, true],
  ['it goes on', { show_after_section: 'A' }, { prevPages: pages('A6', 'A7'), pages: pages('A8') }, false],
  [
    'the section is left by name',
    { show_after_section: 'Sport' },
    { prevPages: [newPage('7', 'Sport')], pages: [newPage('8', 'World')] },
    true,
  ],
  [
    'the last two pages are the section’s end',
    { show_after_section: 'B' },
    { prevPages: pages('A8'), pages: pages('B1', '2'), isLastPage: true },
    true,
  ],
  ['nothing was seen before', { show_after_section: 'A' }, { prevPages: [], pages: pages('B1') }, false],
])('between pages, when %s', (_, rules, view, isDue) => {
  // A new notice has never shown, so no pause interferes, and without a number of articles the
  // page or section decides.
  expect(new NoticeInterstitialModel('1', { ...fullscreen, ...rules }).validate(view)).toBe(isDue)
})

// Read before the index moves. The position in the targeting counts from 1 and starts again
// together with the units, so the third turn equals the first.
test('units take turns, and the network learns whose turn it is', () => {
  const notice = new Notice('1', { unit_id: 'a;b', targeting: { place: 'p##position##' } })
  const turns = Array.from({ length: 3 }, () => {
    const turn = [notice.getAdUnitId(), notice.getTargeting().place]
    notice.incrementIndex()
    return turn
  })
  expect(turns).toEqual([
    ['a', 'p1'],
    ['b', 'p2'],
    ['a', 'p1'],
  ])
})

test('a lookup never fails, whatever the paper has written', async () => {
  // The key `notice` has no number after an underscore and is skipped, which leaves one notice to
  // look up.
  const manager = await read({ notice_1: { ...fullscreen, show_after_section: { a: 1 } }, notice: {} })
  expect(manager.getNoticeByType(types.interstitial, { prevPages: pages('A1'), pages: pages('B1') })).toBe(
    undefined,
  )
  // An unknown kind makes `getNotices` throw, and the lookup turns that into nothing. The manager
  // below was never parsed: it counts as empty, so `getNotices` isn't even called.
  expect(manager.getNoticeByType('none' as NoticeKind)).toBe(undefined)
  expect(new NoticesManager(getMainPSetup(), {}).getNoticeByType(types.prestitial)).toBe(undefined)
})
