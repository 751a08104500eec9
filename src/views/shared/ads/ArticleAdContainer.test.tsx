/*
 * Drives the container in a browser through the same events as the app: `LOAD_NATIVE_ADS` gives
 * the places, `ARTICLE_SCROLL_LAYOUT` the visible height and `ARTICLE_SCROLL` the offset. The
 * lookup of the network's component is mocked, so an advertisement is just its unit id as text,
 * and its model is kept in `drawn`. The events are heard by mounted containers only, so each test
 * renders before it emits. Tests then look at the page, or call the callbacks of a kept model as a
 * network would.
 */
import { useEffect } from 'react'
import { Text, View } from 'react-native'
import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { visits } from '../../../host/animation/visits'
import { AdsHelper } from '../../../lib/ads/AdsHelper'
import type { AdModel } from '../../../lib/ads/adModels'
import { EventRegister } from '../../../lib/core/EventRegister'
import { ArticleAdContainer } from './ArticleAdContainer'

type Ad = Parameters<typeof AdsHelper.getNativeAdComponent>[0]

let drawn: Ad[] = []

beforeEach(() => {
  vi.restoreAllMocks()
  drawn = []
  // The kept model carries the callbacks of `InsideBanner`, not those of the place, so calling
  // them goes through its own bookkeeping first.
  vi.spyOn(AdsHelper, 'getNativeAdComponent').mockImplementation(ad => {
    drawn.push(ad)
    return <Text>{ad.unitId}</Text>
  })
})

const ID = 7
const scroll = (scrollYOffset: number, id: string | number = ID) =>
  EventRegister.emit('ARTICLE_SCROLL', { id, scrollYOffset })
const place = (top: number, more: object = {}) => ({
  ...{ key: `ad_${top}`, unitId: `/${top}`, left: 10, top, width: 300, height: 200 },
  ...more,
})
const load = (...nativeAds: unknown[]) => EventRegister.emit('LOAD_NATIVE_ADS', { id: ID, nativeAds })
const shown = () => drawn.map(({ unitId }) => unitId)

test('an advertisement is asked for when its place comes into view, and stays once it has come', async () => {
  await render(<ArticleAdContainer articleId={ID} />)
  load(place(0), place(500))
  EventRegister.emit('ARTICLE_SCROLL_LAYOUT', { id: ID, scrollHeight: 300 })
  await expect.element(page.getByText('/0')).toBeVisible()
  // The place at 500 is 200 high, and a quarter of it may be in view first, so it is due at 550.
  // With a height of 300, an offset of 249 reaches 549 and 250 reaches exactly 550.
  scroll(249)
  // Ids are compared strictly, so '7' is another article than 7 and this far scroll must have no
  // effect.
  scroll(900, String(ID))
  await expect.element(page.getByText('/500')).not.toBeInTheDocument()
  scroll(250)
  const second = page.getByText('/500')
  await expect.element(second).toBeVisible()

  // It has not reported yet, so it is taken away when its place leaves the view.
  scroll(0)
  await expect.element(second).not.toBeInTheDocument()
  scroll(250)
  await expect.element(second).toBeVisible()
  drawn.at(-1)?.onAdLoaded?.({} as AdModel)
  scroll(0)
  // The element is there already, so without the wait the check would pass before a wrong removal
  // could happen.
  await pause(50)
  await expect.element(second).toBeInTheDocument()
  // An empty list removes even an advertisement that has come.
  load()
  await expect.element(second).not.toBeInTheDocument()
})

test('no advertisement is asked for in an article beside the one that the reader sees', async () => {
  const articleAt = (left: number) => (
    <View style={{ left }}>
      <ArticleAdContainer articleId={ID} />
    </View>
  )
  const { container, rerender } = await render(articleAt(innerWidth))
  load(place(0))
  EventRegister.emit('ARTICLE_SCROLL_LAYOUT', { id: ID, scrollHeight: 800 })
  // Waits for the empty place first. Otherwise the check for a missing text would pass merely
  // because nothing was drawn yet.
  await expect.poll(() => container.querySelector('[data-ad-place]')).not.toBeNull()
  await pause(100)
  expect(page.getByText('/0').query()).toBeNull()
  await rerender(articleAt(0))
  await expect.element(page.getByText('/0')).toBeVisible()
})

test('touches go to the text until an advertisement has come, and again after it has failed', async () => {
  const report = vi.fn()
  await render(<ArticleAdContainer articleId={ID} />)
  EventRegister.emit('ARTICLE_SCROLL_LAYOUT', { id: ID, scrollHeight: 800 })
  load(place(0, { onAdLoaded: () => report('loaded'), onAdFailed: () => report('failed') }))
  const ad = page.getByText('/0')
  await expect.element(ad).toBeInTheDocument()
  const isInert = () => ad.element().closest('[inert]') !== null
  expect(isInert()).toBe(true)
  // One set of callbacks is used throughout. The second `onAdLoaded` is swallowed, which is why
  // the list at the end has a single 'loaded'.
  const tell = drawn.at(-1)
  tell?.onAdLoaded?.({})
  tell?.onAdLoaded?.({})
  expect(isInert()).toBe(false)
  tell?.onAdFailed?.({})
  expect(isInert()).toBe(true)
  expect(report.mock.calls.flat()).toEqual(['loaded', 'failed'])
})

function Banner({ ask }: { ask(): void }) {
  // `ask` stays the same function, so it runs once for each mount, and a second call proves that
  // the banner was mounted anew.
  useEffect(ask, [ask])
  return <View style={{ height: 200 }} />
}

test('a place for which there was no advertisement asks for one again in the next visit', async () => {
  const ask = vi.fn()
  vi.spyOn(AdsHelper, 'getNativeAdComponent').mockReturnValue(<Banner ask={ask} />)
  await render(<ArticleAdContainer articleId={ID} />)
  load(place(0))
  EventRegister.emit('ARTICLE_SCROLL_LAYOUT', { id: ID, scrollHeight: 800 })
  await expect.poll(() => ask.mock.calls.length).toBe(1)
  visits.begin()
  await expect.poll(() => ask.mock.calls.length).toBe(2)
})

test('what the paper has set up for the places goes before what stands in the text', async () => {
  // The undefined provider must not wipe out the 'dfp' of the place, while the unit and the width
  // of 320 replace its own.
  const model = { unitId: '/own', width: 320, height: 50, isWeb: false, provider: undefined }
  await render(<ArticleAdContainer articleId={ID} adModels={[model]} />)
  EventRegister.emit('ARTICLE_SCROLL_LAYOUT', { id: ID, scrollHeight: 800 })
  load(place(0, { provider: 'dfp' }), place(300))
  // There is no second model, so the second place keeps its own unit.
  await expect.poll(shown).toContain('/300')
  expect(drawn[0]).toMatchObject({ unitId: '/own', width: 320, provider: 'dfp', key: 'ad_0', index: 0 })
})
