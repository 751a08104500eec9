/*
 * Drives the real container in a browser: notices go in through its static show, and the tests
 * read from the document where the iframe stands. Before each test a new container is drawn, 600
 * high, and on mounting it becomes the one that show speaks to. A top of 0 means open, 600 means
 * waiting below the screen, and no iframe means that the notice has gone. Most checks poll, since
 * loading and sliding take time; a fixed pause stands where something must not happen.
 */
import { View } from 'react-native'
import { beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../../tools/pause'
import { getAdsConfig } from '../../../../lib/ads/AdsConfig'
import { adViews } from '../../../../lib/ads/adViews'
import { InterstitialsHelper } from '../../../../lib/ads/InterstitialsHelper'
import { NoticeAdOverPageModel } from '../../../../lib/ads/notices/NoticeAdOverPageModel'
import { NoticePrestitialModel } from '../../../../lib/ads/notices/NoticePrestitialModel'
import { getTrackers } from '../../../../lib/analytics/Analytics'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { NavigationService } from '../../../../lib/navigation/NavigationService'
import { Page } from '../../../../lib/store/model/Page'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import { sharedAdViews } from '../sharedAdViews'
import { InterstitialContainer } from './InterstitialContainer'

const HEIGHT = 600
/**
 * Milliseconds, the same as the container's own constant, which isn't exported. The pauses below
 * must outlast a real slide, so both have to change together.
 */
const SLIDE = 500

beforeEach(async () => {
  await render(
    <View style={{ width: 400, height: HEIGHT }}>
      <InterstitialContainer />
    </View>,
  )
})

/**
 * The rules lie over a delay of '0', so the close button comes almost at once unless a test says
 * otherwise, as the one with '60' does.
 */
function newNotice(number: string, rules: object = {}, query = ''): NoticePrestitialModel {
  const notice = new NoticePrestitialModel(number, { show_button_after_x_seconds: '0', ...rules })
  notice.setUri(`${inject('paper')}/app/endpoint.php?pSetup=sample.ads&action=notices${query}`)
  return notice
}

const notice = page.getByRole('dialog', { name: 'Advertisement' })
/**
 * Looks the iframe up at each call, because every new showing has another key and so another
 * iframe.
 */
const frame = () => document.querySelector('[role=dialog] iframe')
const top = () => frame()?.getBoundingClientRect().top

test('a notice slides in and goes away with its button', async () => {
  InterstitialContainer.show(newNotice('2'))
  await expect.poll(top).toBe(0)
  await notice.getByRole('button').click()
  await expect.poll(frame).toBe(null)

  // The second one has nothing to load first.
  InterstitialContainer.show(newNotice('3'))
  await expect.poll(top).toBe(0)
})

test('a notice that waits for its page stays below the screen until that is ready', async () => {
  InterstitialContainer.show(newNotice('1', { should_wait_for_local: '1' }))
  // Has to catch the notice before its page reports ad_loaded. Arrival alone doesn't open one that
  // waits, so it stays a full height of 600 down until then.
  await expect.poll(top).toBe(HEIGHT)
  await expect.poll(top).toBe(0)
})

test('a notice closes by itself, but not the one that has taken its place', async () => {
  const time = { is_remove_after_x_seconds: '1', remove_after_x_seconds: '2' }
  InterstitialContainer.show(newNotice('2', time))
  await expect.poll(frame).not.toBe(null)
  InterstitialContainer.show(newNotice('3'))
  // 2000 for the first notice's own time and 1000 to spare: a timer that outlived its notice would
  // have closed the second one by now. It is cleared when the new key unmounts the first.
  await pause(2000 + 2 * SLIDE)
  await expect.poll(top).toBe(0)
  InterstitialContainer.show(newNotice('2', time))
  await expect.poll(frame).toBe(null)
})

test('a notice that comes while another one leaves stays', async () => {
  InterstitialContainer.show(newNotice('2'))
  await expect.poll(top).toBe(0)
  await notice.getByRole('button').click()
  // Showing it clears the container's mark of a leaving notice. The end of the first one's slide
  // then finds nothing to hide; otherwise it would take this one away.
  InterstitialContainer.show(newNotice('1', { should_wait_for_local: '1' }))
  await pause(2 * SLIDE)
  await expect.poll(top).toBe(0)
})

test('the Back key closes a notice as soon as its button could, and nothing else', async () => {
  InterstitialContainer.show(newNotice('2', { show_button_after_x_seconds: '60' }))
  await expect.poll(top).toBe(0)
  await userEvent.keyboard('{Escape}')
  // 600 ms would be enough for a whole slide out, so a top that is still 0 shows that the key was
  // swallowed without closing.
  await pause(SLIDE + 100)
  expect(top()).toBe(0)
  InterstitialContainer.show(newNotice('3'))
  // The button's appearance is also what tells the container that it may close, so the key must
  // not be pressed earlier.
  await expect.element(notice.getByRole('button')).toBeVisible()
  await userEvent.keyboard('{Escape}')
  await expect.poll(frame).toBe(null)
})

test('a notice that is asked for again while it is open stays, and closes by Back', async () => {
  const model = newNotice('2')
  InterstitialContainer.show(model)
  await expect.poll(top).toBe(0)
  await expect.element(notice.getByRole('button')).toBeVisible()
  // Returns early in the container. A fresh showing would load the page again and reset the mark
  // that it can be closed, and the key right after could be lost.
  InterstitialContainer.show(model)
  await userEvent.keyboard('{Escape}')
  // A notice that has already gone has no top and counts as 600, so the check passes both during
  // the slide and after it.
  await expect.poll(() => top() ?? HEIGHT).toBeGreaterThan(0)
  // On its way out it comes back.
  InterstitialContainer.show(model)
  await expect.poll(top).toBe(0)
  await expect.element(notice.getByRole('button')).toBeVisible()
  await userEvent.keyboard('{Escape}')
  await expect.poll(frame).toBe(null)
})

test('a notice whose page can’t be had goes, and doesn’t count as shown', async () => {
  const told = vi.spyOn(getTrackers(), 'trackScreen')
  // The ids of the screens tracked so far, in order.
  const seen = () => told.mock.calls.map(([, params]) => params?.id)
  InterstitialContainer.show(newNotice('22'))
  await expect.poll(seen).toEqual([22])
  // One server is out of reach, the other one is the app's own and refuses.
  for (const address of ['http://127.0.0.1:9/', `${location.origin}/@fs/etc/shadow`]) {
    const missing = newNotice('33')
    missing.setUri(address)
    InterstitialContainer.show(missing)
    // Before the notice is drawn there is no iframe either, so without this wait the next check
    // could pass at once.
    await expect.poll(frame).not.toBe(null)
    await expect.poll(frame).toBe(null)
  }
  // Neither 33 was added: a failed page closes its notice without arriving, and only arrival is
  // tracked.
  expect(seen()).toEqual([22])
})

test('a notice opens once its page is there, and doesn’t wait for its last picture', async () => {
  const late = newNotice('2')
  const picture = `${inject('paper')}/test/text?wait=60000`
  late.setUri(`data:text/html,${encodeURIComponent(`<img src="${picture}">`)}`)
  InterstitialContainer.show(late)
  await expect.poll(top).toBe(0)
})

test('a notice that turns its pictures closes all the same', async () => {
  const time = { is_remove_after_x_seconds: '1', remove_after_x_seconds: '2' }
  InterstitialContainer.show(newNotice('2', time))
  await expect.poll(top).toBe(0)
  const turn = () => {
    const shown = frame()
    // Each turn makes the address longer, which loads another page in the same iframe.
    if (shown instanceof HTMLIFrameElement) shown.src += '&next'
  }
  // A turn each 1000 ms falls within the 2 seconds the notice has. If every arrival opened it
  // anew, its time would keep starting over and it would never close.
  const turning = setInterval(turn, 2 * SLIDE)
  onTestFinished(() => clearInterval(turning))
  await expect.poll(frame, { timeout: 15_000 }).toBe(null)
})

test('a notice over a page comes once the one that fills the screen has gone', async () => {
  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(true)
  const ads = getAdsConfig()
  vi.spyOn(ads, 'hasNotice').mockResolvedValue(true)
  vi.spyOn(ads, 'getPrestitial').mockReturnValue(newNotice('2'))
  vi.spyOn(ads, 'getAdOverPage').mockReturnValue(new NoticeAdOverPageModel('3'))
  const getNotice = vi.fn(sharedAdViews.getNotice)
  // The wrapped getNotice still draws the real thing, and its calls show when the notice over the
  // page gets its turn.
  Object.assign(adViews, sharedAdViews, { getNotice })
  // Both are due at once, and the one over the page comes first.
  const nothing = () => {}
  InterstitialsHelper.getAdOverPage(new Page(), nothing, nothing, () => true)
  InterstitialsHelper.getPrestitial()
  await expect.poll(top).toBe(0)
  await pause(SLIDE)
  // It was asked for first, yet has to wait while the other covers the screen. Closing that one
  // ends its cover, which lets this one go on.
  expect(getNotice).not.toHaveBeenCalled()
  await notice.getByRole('button').click()
  await expect.poll(() => getNotice.mock.calls.length).toBe(1)
})

test('a reader who has paid for none sees the last of it', async () => {
  InterstitialContainer.show(newNotice('2'))
  await expect.poll(top).toBe(0)
  // Nobody presses the button here: the open notice listens for this event and closes itself.
  EventRegister.emit('CHANGE_ADS_VISIBILITY', { hideAds: true })
  await expect.poll(frame).toBe(null)
})

test('a link in a notice opens in the app, and takes the notice away', async () => {
  // Keeps the app's navigation from really running; only the name of the screen it was asked for
  // matters.
  const navigate = vi.spyOn(NavigationService.main, 'navigate').mockImplementation(() => {})
  InterstitialContainer.show(newNotice('2'))
  await expect.poll(top).toBe(0)
  const link = page.frameLocator(page.elementLocator(frame() as Element)).getByRole('link')
  await link.click()
  await expect.poll(() => navigate.mock.lastCall?.[0]).toBe('WebScreen')
  await expect.poll(frame).toBe(null)
})
