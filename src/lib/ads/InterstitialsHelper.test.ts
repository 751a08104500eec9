/*
 * Checks when a notice that fills the screen, or one that lies over a page, really shows. The
 * tests hand a notice to the mocked AdsConfig, let InterstitialsHelper start its delay and then
 * move a fake clock. The outcome is read from the mocks that show something and from
 * `setNoticeCoolDown`, whose call means that the pause until the next showing has begun.
 * InterstitialsHelper keeps state between calls, which some tests use on purpose.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Page } from '../store/model/Page'
import { NetworkUtils } from '../utils/NetworkUtils'
import { OptionalPackages } from '../utils/OptionalPackages'
import type { DfpRequest } from '../utils/packages/contracts'
import { getAdsConfig } from './AdsConfig'
import { adViews } from './adViews'
import { InterstitialsHelper, type NoticeTimer } from './InterstitialsHelper'
import { NoticeAdOverPageModel } from './notices/NoticeAdOverPageModel'
import { NoticePrestitialModel } from './notices/NoticePrestitialModel'

const showNotice = vi.fn()
const showAd = vi.fn<(onClose?: () => void) => void>()
/**
 * The mocked network calls this through an arrow function, so a test can swap the answer after the
 * setup has run.
 */
let load: (request: DfpRequest) => Promise<void>
let coolDown: ReturnType<typeof vi.spyOn>

beforeEach(() => {
  vi.useFakeTimers()
  showNotice.mockClear()
  showAd.mockReset()
  adViews.showNotice = showNotice
  load = async () => {}
  OptionalPackages.modules.Dfp = {
    Banner: () => null,
    Interstitial: { loadAdFromAdUnitId: request => load(request), showAd },
  }
  // By default nothing stands in the way of a notice: there is a network and the paper still has
  // it. Single tests take one of these away.
  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(true)
  vi.spyOn(getAdsConfig(), 'hasNotice').mockResolvedValue(true)
  coolDown = vi.spyOn(getAdsConfig(), 'setNoticeCoolDown').mockImplementation(() => {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  OptionalPackages.modules.Dfp = undefined
  // The flag lives in the shared helper and would otherwise reach the next test.
  InterstitialsHelper.showingNativeInterstitial = false
})

/**
 * Starts a notice with a delay of 3 seconds, which `rules` can override because they are spread
 * last.
 */
async function ask(rules: object, onTimer?: (timer: NoticeTimer) => void) {
  const notice = new NoticePrestitialModel('1', { time_to_show_first: '3', ...rules })
  vi.spyOn(getAdsConfig(), 'getPrestitial').mockReturnValue(notice)
  InterstitialsHelper.getPrestitial(onTimer)
  // The fake clock doesn't drive dynamic imports, so they have to be done before a test moves the
  // time.
  await vi.dynamicImportSettled()
  return notice
}

test('a notice greets the reader after its delay, unless he has gone on', async () => {
  await ask({})
  await vi.advanceTimersByTimeAsync(2999)
  expect(showNotice).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(showNotice).toHaveBeenCalledOnce()
  expect(coolDown).toHaveBeenCalledOnce()

  // `resetTimer` gets the timer as soon as it starts, which plays a reader who goes on at once.
  // Both counts stay at 1 from the first notice.
  await ask({}, InterstitialsHelper.resetTimer)
  await vi.advanceTimersByTimeAsync(5000)
  expect(showNotice).toHaveBeenCalledOnce()
  expect(coolDown).toHaveBeenCalledOnce()
})

test('a notice over a page that the reader has left before its delay was over comes another time', async () => {
  const notice = new NoticeAdOverPageModel('3', { time_to_show_first: '3' })
  vi.spyOn(getAdsConfig(), 'getAdOverPage').mockReturnValue(notice)
  const pause = vi.spyOn(notice, 'setCoolDown')
  const ask = async (isWanted: boolean) => {
    InterstitialsHelper.getAdOverPage(
      new Page(),
      () => {},
      () => {},
      () => isWanted,
    )
    await vi.advanceTimersByTimeAsync(3000)
    return pause.mock.calls.length
  }
  // The calls are counted over both rounds. The refused first one must add none, and leaves the
  // same notice free to show in the second.
  expect([await ask(false), await ask(true)]).toEqual([0, 1])
})

/**
 * How the first notice fares: what its network answers, after how many milliseconds the notice
 * over the page may come, and who receives the timer.
 */
type Fate = { answer?: typeof load; time?: number; onTimer?: (timer: NoticeTimer) => void }

test.each<[string, object, Fate]>([
  ['won’t come', { unit_id: '/1/a' }, { answer: () => Promise.reject(new Error('empty')) }],
  [
    'has no answer from its network',
    { unit_id: '/1/a' },
    { answer: () => new Promise<void>(() => {}), time: 10_000 },
  ],
  ['the reader has left', { time_to_show_first: '4' }, { onTimer: InterstitialsHelper.resetTimer }],
  ['is due much later', { time_to_show_first: '60' }, {}],
])('a notice over a page doesn’t wait for one that %s', async (_, rules, { answer, time = 0, onTimer }) => {
  // Has to come before `ask`, which already starts the request.
  if (answer) load = answer
  await ask(rules, onTimer)
  vi.spyOn(getAdsConfig(), 'getAdOverPage').mockReturnValue(new NoticeAdOverPageModel('3', {}))
  const shown = vi.fn()
  adViews.getNotice = shown
  const nothing = () => {}
  InterstitialsHelper.getAdOverPage(new Page(), nothing, nothing, () => true)
  // Without an answer the notice over the page is still held back after 9,900 ms and shows by
  // 10,000. The other rows have a time of 0, so theirs comes within the first 100 ms.
  if (time > 0) await vi.advanceTimersByTimeAsync(time - 100)
  expect(shown).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(100)
  expect(shown).toHaveBeenCalledOnce()
})

test('a notice over a page that opens just before one fills the screen waits for that', async () => {
  await ask({ time_to_show_first: '7' })
  // One second of the 7 is left, so the notice over the page has to wait. It is still hidden at
  // 6,900 ms and shows at 7,000.
  await vi.advanceTimersByTimeAsync(6000)
  vi.spyOn(getAdsConfig(), 'getAdOverPage').mockReturnValue(new NoticeAdOverPageModel('3', {}))
  const shown = vi.fn()
  adViews.getNotice = shown
  const nothing = () => {}
  InterstitialsHelper.getAdOverPage(new Page(), nothing, nothing, () => true)
  await vi.advanceTimersByTimeAsync(900)
  expect(shown).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(100)
  expect(shown).toHaveBeenCalledOnce()
})

test('a notice over a page is still there after a turn of the device, until the reader closes it or goes on', async () => {
  vi.spyOn(getAdsConfig(), 'getInterstitialEpaper').mockReturnValue(undefined)
  const due = vi.spyOn(getAdsConfig(), 'getAdOverPage')
  const [front, second, third] = [new Page(), new Page(), new Page()]
  const shown = vi.fn()
  adViews.getNotice = notice => shown(notice.getId()) as never
  // Without an id no notice is due, so whatever shows then is one that was kept for the page.
  const ask = async (id?: string) => {
    due.mockReturnValue(id ? new NoticeAdOverPageModel(id, {}) : undefined)
    const answer = InterstitialsHelper.getAdOverPage(
      second,
      () => {},
      () => {},
      () => true,
    )
    await vi.advanceTimersByTimeAsync(0)
    await answer
    // `splice(0)` empties the record, so each round reports only its own notices.
    return shown.mock.calls.splice(0).flat()
  }
  // Tells the helper which pages are in view, on which it bases whether the reader has gone on.
  InterstitialsHelper.getInterstitialEpaper([second, third])
  expect(await ask('3')).toEqual([3])
  // Only one of them fits on the screen now.
  InterstitialsHelper.getInterstitialEpaper([third])
  expect(await ask()).toEqual([3])
  InterstitialsHelper.endAdOverPage(second)
  // A notice is due again, but the reader has closed one on this page and is still there.
  expect(await ask('3')).toEqual([])
  // This view shares no page with the last one, so the reader has gone on and the second page may
  // have a notice again.
  InterstitialsHelper.getInterstitialEpaper([front])
  expect(await ask('4')).toEqual([4])
  // The same view as after the turn, but it follows [front] now, with no page in common. So it
  // ends the kept notice.
  InterstitialsHelper.getInterstitialEpaper([third])
  expect(await ask()).toEqual([])
})

test('a reader who pays for it during the delay sees no notice', async () => {
  await ask({})
  // Set only after the delay has begun, so a check at the start alone wouldn't notice it.
  vi.spyOn(getAdsConfig(), 'isUserAdDisabled').mockReturnValue(true)
  await vi.advanceTimersByTimeAsync(3000)
  expect(showNotice).not.toHaveBeenCalled()
})

test.each([
  ['the paper has ended', () => {}, false],
  ['the reader has left while the paper was asked for it', InterstitialsHelper.resetTimer, true],
])('a notice that %s doesn’t show, nor does its pause begin', async (_, happens, hasNotice) => {
  let answer = (_: boolean) => {}
  vi.mocked(getAdsConfig().hasNotice).mockReturnValue(new Promise(resolve => (answer = resolve)))
  let timer: NoticeTimer | undefined
  await ask({}, started => (timer = started))
  // The delay is over and `hasNotice` has been asked, but its promise is still open. The reader
  // leaves in this gap.
  await vi.advanceTimersByTimeAsync(3000)
  happens(timer)
  // In the second row the answer is yes, so only the timer that was reset can keep the notice
  // away.
  answer(hasNotice)
  await vi.advanceTimersByTimeAsync(0)
  expect([showNotice.mock.calls, coolDown.mock.calls]).toEqual([[], []])
})

test('a swipe that springs back and a turn of the device are no page changes', () => {
  const lookUp = vi.spyOn(getAdsConfig(), 'getInterstitialEpaper').mockReturnValue(undefined)
  const [first, second, third] = [new Page(), new Page(), new Page()]
  // Each view shares a page with the one before it, so only the very first leads to a lookup.
  // [third] shares none and brings the second.
  for (const view of [[first], [first], [first, second], [second]])
    InterstitialsHelper.getInterstitialEpaper(view)
  expect(lookUp).toHaveBeenCalledOnce()
  InterstitialsHelper.getInterstitialEpaper([third])
  expect(lookUp).toHaveBeenCalledTimes(2)
})

test('without a network no notice shows, nor does its pause begin', async () => {
  vi.mocked(NetworkUtils.isOnline).mockReturnValue(false)
  await ask({})
  await vi.advanceTimersByTimeAsync(3000)
  expect(showNotice).not.toHaveBeenCalled()
  expect(coolDown).not.toHaveBeenCalled()
})

test.each([
  ['an advertisement that comes soon waits for the rest of the delay', 1000, 3000],
  ['one that takes longer shows at once', 5000, 5000],
])('%s', async (_, loadTime, showTime) => {
  // Loading and delay run side by side, so the later of the two decides: 1,000 ms against 3,000
  // gives 3,000, and 5,000 gives 5,000.
  load = () => new Promise(resolve => setTimeout(resolve, loadTime))
  await ask({ unit_id: '/1/a' })
  await vi.advanceTimersByTimeAsync(showTime - 1)
  expect(showAd).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(showAd).toHaveBeenCalledOnce()
})

test('the next unit’s turn comes after a showing and after a failure, but only a showing counts', async () => {
  // The semicolon separates two units that take turns.
  const notice = await ask({ unit_id: '/1/a;/1/b', time_to_show_first: '0' })
  await vi.advanceTimersByTimeAsync(10)
  expect([notice.getAdUnitId(), coolDown.mock.calls.length]).toEqual(['/1/b', 1])
  load = () => Promise.reject(new Error('empty'))
  InterstitialsHelper.getComponentFromModel(notice)
  await vi.dynamicImportSettled()
  await vi.advanceTimersByTimeAsync(10)
  // The failure has moved the turn from '/1/b' back to '/1/a', while the count is still the one
  // from the showing.
  expect([notice.getAdUnitId(), coolDown.mock.calls.length]).toEqual(['/1/a', 1])
})

test('the app takes no return for one from an advertisement that has closed', async () => {
  await ask({ unit_id: '/1/a', time_to_show_first: '0' })
  await vi.advanceTimersByTimeAsync(10)
  expect(InterstitialsHelper.showingNativeInterstitial).toBe(true)
  // Calls the `onClose` that the helper handed to `showAd`, as the network does when the reader
  // closes the advertisement.
  showAd.mock.lastCall?.[0]?.()
  expect(InterstitialsHelper.showingNativeInterstitial).toBe(false)
})
