/*
 * Draws advertisements in a browser, alone and among news in the list, the cards and the grid, and
 * checks when they are asked for, what room they hold and when they go. The network's component is
 * replaced by the text "Buy", and a replaced http.request decides whether WebAd takes the line for
 * live or dead. Scrolling or a large space above brings an advertisement into or out of view.
 * Fixed pauses give time to changes that must not happen, and polls wait for those that must. The
 * last table checks the arithmetic of placeDisplayAd without drawing.
 */
import { Text, View } from 'react-native'
import { expect, inject, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../../tools/pause'
import { http } from '../../../../host/http/Http'
import { networkReturn } from '../../../../host/network/networkReturn'
import { AdsHelper } from '../../../../lib/ads/AdsHelper'
import type { ArticleAdConfig } from '../../../../lib/news/content/Article'
import { RssCardComponent } from '../RssCardComponent'
import { RssGridComponent } from '../RssGridComponent'
import { RssListComponent } from '../RssListComponent'
import { newsItem } from '../testItems'
import { CardNativeAd } from './CardNativeAd'
import { placeDisplayAd } from './nativo/displayAdPlace'
import { WebAd } from './WebAd'

/**
 * The tests of WebAd replace the id by HTML, since that is where a page's code is read from.
 */
const item = { id: '/1/a', provider: 'dfp', width: 300, height: 250, isNative: true } as ArticleAdConfig
const place = { item, itemID: 4, realSize: { width: 180, height: 180 } }

/**
 * The advertisement comes first, so that Story 0 right after it shows whether it moved anything.
 * Twelve stories make the layouts long enough to scroll it out of view.
 */
const newNews = () => [
  newsItem({
    kind: 'advertisement',
    byline: '300,250',
    actions: '{"properties":["loadNativeAd","loadNativeAd-dfp"]}',
  }),
  ...Array.from({ length: 12 }, (_, number) => newsItem({ title: `Story ${number}` })),
]

// isFolded tells whether the failed advertisement gives up its place: in the list and the cards it
// does, in the grid its cell stays.
test.each([
  ['list', RssListComponent, true],
  ['cards', RssCardComponent, true],
  ['grid', RssGridComponent, false],
])(
  'in the %s, an advertisement that fails moves nothing in view, and is asked for again with newer news',
  async (_, Layout, isFolded) => {
    let fail = () => {}
    // Keeps the onAdFailed of the latest draw, so that the test itself picks the moment of the
    // failure.
    vi.spyOn(AdsHelper, 'getNativeAdComponent').mockImplementation(({ onAdFailed }) => {
      fail = () => onAdFailed?.({})
      return <Text>Buy</Text>
    })
    const news = newNews()
    const draw = (items = news) => (
      <View style={{ width: 360, height: 500 }}>
        <Layout items={items} width={360} numberOfColumns={2} />
      </View>
    )
    const { container, rerender } = await render(draw())
    const ad = page.getByText('Buy')
    await expect.element(ad).toBeVisible()
    // The layouts have no common mark for their scrolling element, so it is found by its measures:
    // content more than 500 pixels higher than itself.
    const scroller = () =>
      Array.from(container.querySelectorAll('*')).find(
        ({ scrollHeight, clientHeight }) => clientHeight > 0 && scrollHeight > clientHeight + 500,
      ) as Element
    const topOf = (title: string) => page.getByText(title).element().getBoundingClientRect().top
    const before = topOf('Story 0')
    // The failure comes while the advertisement is in view: 300 ms later Story 0 must still be
    // exactly where it was.
    fail()
    await pause(300)
    expect(topOf('Story 0')).toBe(before)

    // 700 is more than the frame's height of 500, so the advertisement at the top is out of sight.
    // The pause leaves time to fold it there.
    const lookAway = async () => {
      scroller().scrollTop = 700
      await pause(300)
    }
    await lookAway()
    scroller().scrollTop = 0
    // Once folded, Story 0 stands higher than before and the text is gone. In the grid neither
    // changes.
    await expect.poll(() => topOf('Story 0') < before).toBe(isFolded)
    await expect.poll(() => ad.query() === null).toBe(isFolded)

    // The same items in a new array: that alone counts as newer news, and brings back the
    // advertisement and its room.
    await rerender(draw([...news]))
    await lookAway()
    scroller().scrollTop = 0
    await expect.element(ad).toBeVisible()
    expect(topOf('Story 0')).toBe(before)
  },
)

// The space of 3000 keeps the card below the view. Its text must be missing while the height is
// already above 3000 + 250.
test('a card is as high as its advertisement before that is asked for: nothing moves when it comes', async () => {
  vi.spyOn(AdsHelper, 'getNativeAdComponent').mockReturnValue(<Text>Buy</Text>)
  const { container } = await render(
    <View style={{ paddingTop: 3000 }}>
      <CardNativeAd {...place} />
    </View>,
  )
  await pause(300)
  expect(page.getByText('Buy').query()).toBeNull()
  expect(container.scrollHeight).toBeGreaterThan(3000 + item.height)
})

test('an advertisement given as code stays unseen over a dead line, and loads again when that is back', async () => {
  // The code "network" is the one failure WebAd takes for a dead line; after another error it
  // would show its page.
  const request = vi.spyOn(http, 'request').mockRejectedValue({ code: 'network' })
  const box = { width: 300, height: 250 }
  const { container } = await render(
    <View style={box}>
      <WebAd item={{ ...item, id: '<p>Buy</p>' }} box={box} baseUrl="https://a.example" />
    </View>,
  )
  const frame = () => container.querySelector('iframe')
  await expect.poll(frame).not.toBeNull()
  const before = frame()
  // Waits for the question to be asked. Before that the page is hidden anyway, and the next check
  // would prove nothing.
  await expect.poll(() => request.mock.calls.length).toBeGreaterThan(0)
  expect(before).not.toBeVisible()
  request.mockResolvedValue({ status: 200, headers: {}, data: '', url: '' })
  // The signal is repeated in the poll because WebAd reacts to it only after it has noted the dead
  // line. Another iframe element is the proof of a new load.
  await expect
    .poll(() => {
      networkReturn.tell()
      return frame() !== before
    })
    .toBe(true)
  await expect.poll(frame).toBeVisible()
})

test('an advertisement given as code is asked for once it is seen, and stays when the device turns', async () => {
  vi.spyOn(http, 'request').mockResolvedValue({ status: 200, headers: {}, data: '', url: '' })
  const draw = (width: number, above: number) => (
    <View style={{ width, height: 250, marginTop: above }}>
      <WebAd item={{ ...item, id: '<p>Buy</p>' }} box={{ width, height: 250 }} baseUrl="https://a.example" />
    </View>
  )
  const { container, rerender } = await render(draw(600, 3000))
  const frame = () => container.querySelector('iframe')
  await pause(300)
  expect(frame()).toBeNull()
  await rerender(draw(600, 0))
  await expect.poll(frame).toBeVisible()
  const before = frame()
  // It only shrinks where it is too large itself, whatever room it had around it.
  for (const [width, page] of [
    [300, 600],
    [150, 300],
  ] as const) {
    // The page was made 600 wide around an advertisement of 300. A box of 300 still holds that, so
    // the scale stays 1 and the frame 600. A box of 150 halves it, so the frame measures 300.
    await rerender(draw(width, 0))
    await expect.poll(() => frame()?.getBoundingClientRect().width).toBe(page)
  }
  // The same element means that the page was not loaded again, which would count as another view.
  expect(frame()).toBe(before)
})

test('an advertisement given as code shows before the last picture in it has come', async () => {
  vi.spyOn(http, 'request').mockResolvedValue({ status: 200, headers: {}, data: '', url: '' })
  const box = { width: 300, height: 250 }
  const begin = performance.now()
  // The picture takes 60 seconds, so the page can't finish loading within the test, and showing it
  // must not depend on that.
  const late = `<p>Buy</p><img src="${inject('paper')}/test/text?wait=60000">`
  const { container } = await render(
    <View style={box}>
      <WebAd item={{ ...item, id: late }} box={box} baseUrl="https://a.example" />
    </View>,
  )
  await expect.poll(() => container.querySelector('iframe')).toBeVisible()
  // Then a load counts as halted.
  expect(performance.now() - begin).toBeLessThan(4500)
})

// Worked out with a margin of 8: a row 200 high leaves 184 for 250, a ratio of 0.736, so 300 wide
// becomes 220.8. A row 300 high leaves 284, and (284 - 250) / 2 is 17. In a card of 550 the top
// margin is (550 - 250) / 2 = 150, and a page of 600 gets 0 instead of a negative one.
test.each([
  ['list', 250, { width: 400, height: 200 }, 220.8, 0],
  ['list', 250, { width: 400, height: 300 }, 300, 17],
  ['card', 250, { width: 400, height: 300 }, 300, 150],
  ['card', 600, { width: 400, height: 300 }, 300, 0],
  ['grid', 250, { width: 400, height: 350 }, 300, 50],
] as const)('in a %s, a page %i high fits into %j', (layout, height, tile, slotWidth, marginTop) => {
  const found = placeDisplayAd(layout, { width: 300, height }, tile)
  expect(found.slotWidth).toBeCloseTo(slotWidth)
  expect(found.style.marginTop).toBe(marginTop)
})
