/*
 * Mounts the grid, the list and the cards in a real browser and checks what a reader would notice:
 * presses and keys, readable titles, advertisements that load only once, and the place in the list
 * after a turn, an update or a change of layout. `open` renders what `frame` builds, and a later
 * rerender with the same layout updates the mounted list instead of making a new one. Iframes
 * stand in for advertisements, since they show by loading whether they were disturbed. The tests
 * of scrolling measure tiles on the screen and pause so that the list can settle.
 */
import { type ComponentType, useEffect } from 'react'
import { View } from 'react-native'
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { AdsHelper } from '../../../lib/ads/AdsHelper'
import { getActivePSetup } from '../../../lib/core/Services'
import type { Article } from '../../../lib/news/content/Article'
import type { DrawerItem } from '../../../lib/news/index/DrawerItem'
import { RssCardComponent } from './RssCardComponent'
import { RssGridComponent, type RssLayoutProps } from './RssGridComponent'
import { RssListComponent } from './RssListComponent'
import { newsItem } from './testItems'

/**
 * With the usual two columns a cell is 180 points wide, and the distances expected below are
 * reckoned from that.
 */
const WIDTH = 360
const HEIGHT = 600

type Props = Partial<RssLayoutProps>

/**
 * `props` come last and may replace the width and the columns. `size` is only the View around the
 * layout, so a test that turns the device has to give both.
 */
const frame = (
  Layout: ComponentType<RssLayoutProps>,
  items?: Article[],
  props?: Props,
  size = { width: WIDTH, height: HEIGHT },
) => (
  <View style={size}>
    <Layout items={items} width={WIDTH} numberOfColumns={2} {...props} />
  </View>
)
/**
 * Takes the same arguments as `frame`, so that a rerender can repeat them with one thing changed.
 */
const open = (...parts: Parameters<typeof frame>) => render(frame(...parts))

/**
 * The picture lies in the address itself, so it loads without a network.
 */
const PICTURE = 'data:image/gif;base64,R0lGODlhAQABAIAAAP8AAP///yH5BAAAAAAALAAAAAABAAEAAAICRAEAOw=='
/**
 * Fields of a test replace these, being spread last.
 */
const ad = (fields: Parameters<typeof newsItem>[0] = {}) =>
  newsItem({ kind: 'advertisement', byline: '300,100', ...fields })
const nativeAd = () => ad({ actions: '{"properties":["loadNativeAd","loadNativeAd-nativo"]}', size: '1x0.5' })
/**
 * The names serve as the titles of the tests that run once for each layout.
 */
const layouts = { RssGridComponent, RssListComponent, RssCardComponent }

// The spies sit on objects that all tests share, and would otherwise act in the next test too.
afterEach(() => vi.restoreAllMocks())

test.each(Object.entries(layouts))('%s: a press anywhere, or a key, opens the item', async (_, Layout) => {
  const onItemClick = vi.fn()
  const items = [newsItem({ title: 'Harbour' }), newsItem({ title: 'Bridge', date: '1 May' })]
  const screen = await open(Layout, items, { onItemClick })
  // Keys reach each item once.
  await userEvent.tab()
  // One Tab for each item: a second stop within the first tile would make the next expectation
  // fail.
  expect(document.activeElement).toHaveAccessibleName('Harbour')
  await userEvent.tab()
  expect(document.activeElement).toHaveAccessibleName('Bridge')
  await userEvent.keyboard('{Enter}')
  expect(onItemClick.mock.calls).toEqual([[items, items[1]]])

  await screen.getByText('1 May').click()
  // Without the call made by the key exactly one is left, so a press on a text inside the tile is
  // not counted twice.
  expect(onItemClick.mock.calls.slice(1)).toEqual([[items, items[1]]])
})

test('the buttons of a card don’t open it', async () => {
  const onItemClick = vi.fn()
  const item = newsItem({ title: 'Harbour', actions: 'share,loadExternalURL:https://a.example,openEedition' })
  const screen = await open(RssCardComponent, [item], { onItemClick })
  const icon = screen.getByRole('button', { name: 'Open link' })
  await expect.element(icon).toBeVisible()
  await icon.click()
  expect(onItemClick).not.toHaveBeenCalled()
})

/** What is painted behind a text, but for pictures. */
function groundBehind(text: Element): string {
  // A ground that is not painted computes to this value, so the search climbs to the nearest
  // ancestor that paints one.
  const { backgroundColor } = getComputedStyle(text)
  return backgroundColor === 'rgba(0, 0, 0, 0)'
    ? groundBehind(text.parentElement as Element)
    : backgroundColor
}

test.each<[string, ComponentType<RssLayoutProps>, Parameters<typeof newsItem>[0]]>([
  ['a story', RssGridComponent, {}],
  ['an issue', RssGridComponent, { kind: 'edition' }],
  ['a card', RssCardComponent, { actions: 'titleOnImageInCardMode' }],
])('the white title of %s can be read when its picture fails', async (_, Layout, fields) => {
  // 'data:,' is a valid address without any content, so the picture fails without asking a
  // network.
  const screen = await open(Layout, [newsItem({ title: 'Harbour', image: 'data:,', ...fields })])
  const title = screen.getByText('Harbour').element()
  expect(getComputedStyle(title).color).toBe('rgb(255, 255, 255)')
  // Polled, because the failure is reported some time after the first drawing.
  await expect.poll(() => groundBehind(title)).not.toBe('rgb(255, 255, 255)')
})

test.each([{ image: '' }, { image: PICTURE, actions: 'titleOnImageInCardMode,hideImageInCardMode' }])(
  'a card without a picture over which its title could stand has one all the same: %o',
  async fields => {
    // The fields are spread last, so the second case replaces the actions and hides a picture that
    // it does have.
    const item = newsItem({ title: 'Harbour', actions: 'titleOnImageInCardMode', ...fields })
    const screen = await open(RssCardComponent, [item], { onItemClick: vi.fn() })
    await expect.element(screen.getByRole('button', { name: 'Harbour' })).toBeVisible()
  },
)

function FailingAd({ onAdFailed }: { onAdFailed?: () => void }) {
  // Reports from an effect and not while rendering, when a parent must not change its state.
  useEffect(() => onAdFailed?.(), [onAdFailed])
  return null
}

test('an advertisement that fails leaves no gap in the list, and takes no neighbour with it', async () => {
  vi.spyOn(AdsHelper, 'getNativeAdComponent').mockImplementation(({ onAdFailed }) => (
    <FailingAd onAdFailed={onAdFailed as () => void} />
  ))
  // Enough to scroll away by a full view: at 180 points a row, these alone are 1440 high in a
  // frame of 600.
  const below = Array.from({ length: 8 }, () => newsItem())
  const items = [
    nativeAd(),
    newsItem({ title: 'Harbour', size: '1x0.5' }),
    newsItem({ title: 'Bridge' }),
    ...below,
  ]
  const screen = await open(RssListComponent, items)
  const scroller = scrollerIn(screen.container)
  // Going one view down and back gives the list the chance to drop the failed row and build it
  // again, and even then no gap may return.
  scroller.scrollTop = HEIGHT
  await pause(300)
  scroller.scrollTop = 0
  const top = (title: string) => screen.getByText(title).element().getBoundingClientRect().top
  // The advertisement would be half a row high, 90 points. Only if that room is gone does Harbour
  // begin above 90, and Bridge, after Harbour's own 90, above 270.
  await expect.poll(() => top('Harbour')).toBeLessThan(90)
  await expect.poll(() => top('Bridge')).toBeLessThan(270)
  await expect.element(screen.getByText('Harbour')).toBeVisible()

  // What comes to its place later is shown.
  await screen.rerender(frame(RssListComponent, [newsItem({ title: 'Ferry' }), ...items.slice(1)]))
  // Ferry needs a full row of 180, so Harbour must move down again. The place given up for the
  // advertisement may not stay closed for another item.
  await expect.poll(() => top('Harbour')).toBeGreaterThan(170)
})

test('a story is a mere name where its paper makes it low, and only there', async () => {
  const low = { D: '1x0.5', d: '1x0.5' }
  const priority = { 1: { D: '1', d: '1' }, 2: low, 3: low }
  const item = newsItem({ title: 'Harbour', date: '1 May', priority })
  const screen = await open(RssGridComponent, [item])
  await expect.element(screen.getByText('Harbour')).toBeVisible()
  expect(screen.getByText('1 May').query()).toBeNull()
  // Another component at the same place makes React mount anew, so the same article is now laid
  // out by the list alone.
  await screen.rerender(frame(RssListComponent, [item]))
  await expect.element(screen.getByText('1 May')).toBeVisible()
})

test.each(Object.entries(layouts))(
  '%s: newer stories above an advertisement and a turn of the device leave it alone',
  async (_, Layout) => {
    // Also when the browser only finds its frame in another place.
    const onLoad = vi.fn()
    // An iframe loads again whenever its node is taken out and put back, even if React keeps the
    // component. The number of loads thus shows a remount as well as a mere move in the document.
    vi.spyOn(AdsHelper, 'getNativeAdComponent').mockReturnValue(
      <iframe srcDoc="Buy" title="Buy" onLoad={onLoad} />,
    )
    const actions = '{"properties":["loadNativeAd"]}'
    // Four columns make cells of 360 / 4 = 90 points and six make cells of 60, with the 80 of the
    // advertisement in between.
    const items = [ad({ adIndex: 0, byline: '80,80', actions }), newsItem(), newsItem(), newsItem()]
    const columns = { numberOfColumns: 4 }
    const newer = [newsItem({ title: 'Harbour' }), ...items]
    const screen = await open(Layout, items, columns)
    // The first load has to be over before anything changes, or it could not be told from a second
    // one.
    await expect.poll(() => onLoad.mock.calls.length).toBe(1)
    await screen.rerender(frame(Layout, newer, columns))
    await expect.element(screen.getByText('Harbour')).toBeVisible()
    // It is higher than one of the smaller cells: a story that came after it stands before it now.
    await screen.rerender(frame(Layout, newer, { numberOfColumns: 6 }))
    // That nothing happens can't be polled for, so the test gives an unwanted load time to arrive.
    await pause(300)
    expect(onLoad).toHaveBeenCalledOnce()
  },
)

test.each(Object.entries(layouts))(
  '%s: a story that an editor moves up past an advertisement leaves it alone',
  async (_, Layout) => {
    const onLoad = vi.fn()
    vi.spyOn(AdsHelper, 'getNativeAdComponent').mockReturnValue(
      <iframe srcDoc="Buy" title="Buy" onLoad={onLoad} />,
    )
    const actions = '{"properties":["loadNativeAd"]}'
    // An item of 2x1 fills a row of two columns, so the order of the items is their order down the
    // screen, and Harbour goes from the third row to the first.
    const moved = newsItem({ title: 'Harbour', size: '2x1' })
    const others = [newsItem({ size: '2x1' }), ad({ adIndex: 0, actions, size: '2x1' })]
    const screen = await open(Layout, [...others, moved])
    await expect.poll(() => onLoad.mock.calls.length).toBe(1)
    const top = () => screen.getByText('Harbour').element().getBoundingClientRect().top
    const before = top()
    // React may reorder keyed children by moving their nodes, and a moved iframe loads again. The
    // story has to change places while the advertisement's node stays where it is.
    await screen.rerender(frame(Layout, [moved, ...others]))
    await expect.poll(top).toBeLessThan(before)
    await pause(300)
    expect(onLoad).toHaveBeenCalledOnce()
  },
)

test('of advertisements that stand side by side only in one width, a turn loads one anew, and none further down', async () => {
  // Keeps the places in the order of loading, so that later loads can be told from the first
  // three.
  const loaded: unknown[] = []
  vi.spyOn(AdsHelper, 'getNativeAdComponent').mockImplementation(({ targeting }) => {
    const { place } = targeting as { place: string }
    return <iframe srcDoc={place} title={place} onLoad={() => loaded.push(place)} />
  })
  // All three share a feedId and differ only in adIndex, which also takes the place of `##index##`
  // and so becomes the title of the frame.
  const repeated = (adIndex: number) =>
    ad({
      ...{ feedId: 900, adIndex, summary: '{"place":"##index##"}', byline: '60,60' },
      actions: '{"properties":["loadNativeAd"]}',
    })
  const items = [newsItem(), repeated(0), repeated(1), newsItem(), repeated(2), newsItem()]
  const screen = await open(RssGridComponent, items, { numberOfColumns: 4 })
  // Sorted, because the frames may finish in any order.
  await expect.poll(() => loaded.toSorted()).toEqual(['0', '1', '2'])
  await screen.rerender(frame(RssGridComponent, items, { numberOfColumns: 2 }))
  await pause(500)
  // Four columns hold story, 0, 1, story in the first row. Two columns hold story and 0, then 1
  // and story, then 2 and story. Only 0 and 1 stop being neighbours, and of these 1 loads again,
  // while 2 further down must not.
  expect(loaded.slice(3)).toEqual(['1'])
})

test('an advertisement at the end of the list stays as it is when newer stories come above it', async () => {
  const onLoad = vi.fn()
  vi.spyOn(AdsHelper, 'getNativeAdComponent').mockReturnValue(
    <iframe srcDoc="Buy" title="Buy" onLoad={onLoad} />,
  )
  const size = '2x1'
  // Seven rows of 180 are 1260 points, so the advertisement begins far below the frame of 600.
  const stories = Array.from({ length: 7 }, () => newsItem({ size }))
  const items = [...stories, ad({ actions: '{"properties":["loadNativeAd"]}', size })]
  const screen = await open(RssGridComponent, items)
  await expect
    .poll(() => {
      // Whatever can scroll is sent to its end at each poll, since the list may grow while it
      // draws and the end then lies further down.
      const views = [...screen.container.querySelectorAll('*')]
      for (const view of views) if (view.scrollHeight > view.clientHeight) view.scrollTop = view.scrollHeight
      return onLoad.mock.calls.length
    })
    .toBe(1)
  // The new story moves the advertisement by one place and one row, and neither may make it load
  // again.
  await screen.rerender(frame(RssGridComponent, [newsItem({ size, title: 'Harbour' }), ...items]))
  await pause(500)
  expect(onLoad).toHaveBeenCalledOnce()
})

test('a story that its list has twice leaves none behind when it gets another size', async () => {
  // The very same object stands in the list twice, so its feedId alone can't tell the two places
  // apart.
  const twice = (size: string) => Array(2).fill(newsItem({ feedId: 900, title: 'Harbour', size }))
  const screen = await open(RssGridComponent, twice('1x1'))
  await screen.rerender(frame(RssGridComponent, twice('1x2')))
  // With repeated keys React may leave old children in the document. A tile left from the former
  // size would make this more than two.
  expect(screen.getByText('Harbour').elements()).toHaveLength(2)
})

test('links to categories are low rows in the list', async () => {
  const items = [
    newsItem({ title: 'Sport', kind: 'link', image: PICTURE, size: '2x2' }),
    newsItem({ title: 'Bridge' }),
  ]
  await open(RssListComponent, items)
  // Read anew each time: opening a layout changes the sizes found on the articles themselves, so
  // the result is that of the layout opened last.
  const shown = () => items.map(({ sizes }) => sizes)
  expect(shown()).toEqual([
    { col: 2, row: 0.5 },
    { col: 2, row: 1 },
  ])
  // And in the grid as large as the paper wants them.
  await open(RssGridComponent, items)
  expect(shown()[0]).toEqual({ col: 2, row: 2 })
})

test('a story that is meant for more columns than there are takes them all', async () => {
  const items = [newsItem({ title: 'Harbour' }), newsItem({ title: 'Bridge', size: '3x2' })]
  const screen = await open(RssGridComponent, items)
  await expect.element(screen.getByText('Bridge')).toBeVisible()
  // The three columns are cut to the two there are, while the height of 2 rows stays as it was.
  expect(items[1]?.sizes).toEqual({ col: 2, row: 2 })
})

// An empty list was loaded and has nothing in it; an undefined one stands for a failure to load.
test.each([
  [[], 'empty'],
  [undefined, 'error'],
])('a list of %o shows what it should', async (items, shown) => {
  const screen = await open(RssGridComponent, items, {
    renderEmpty: () => <View aria-label="empty" />,
    renderError: () => <View aria-label="error" />,
  })
  const labels = [...screen.container.querySelectorAll('[aria-label]')].map(view => view.ariaLabel)
  // Compares all labels at once, so showing both views, or one of them twice, fails too.
  expect(labels).toEqual([shown])
})

/**
 * The titles start at 'Story 0' in each call, so a list put together from two calls has some of
 * them twice.
 */
const many = (count: number) => [...Array(count).keys()].map(index => newsItem({ title: `Story ${index}` }))
/**
 * Takes the first element that scrolls by itself, looking from the outside inwards.
 */
const scrollerIn = (container: Element) =>
  [...container.querySelectorAll('*')].find(
    view => getComputedStyle(view).overflowY === 'auto',
  ) as HTMLElement

/** The share of the view, top to bottom, where an item is drawn. Between cards there is ground too. */
function coveredShare(scroller: HTMLElement): number {
  const { top, left, height } = scroller.getBoundingClientRect()
  // The middles of 20 equal bands: in a view of 600 points they lie at 15, 45 and so on to 585.
  const points = [...Array(20).keys()].map(step => top + (height * (step + 0.5)) / 20)
  // 90 points from the left is the middle of the first of two columns. The attribute marks the
  // tile of an item, so a hit on anything within it counts.
  const isCovered = (y: number) => document.elementFromPoint(left + 90, y)?.closest('[tabindex="-1"]')
  return points.filter(isCovered).length / points.length
}

test.each([
  ['the tiles', RssGridComponent, true],
  ['cards', RssCardComponent, true],
  ['cards in rows', RssCardComponent, false],
])('no bare ground under %s that fly by', async (_, Layout, useAsymmetricCardList) => {
  // Chooses between the two arrangements of cards for this test; the getter is put back
  // afterwards.
  vi.spyOn(getActivePSetup(), 'useAsymmetricCardList', 'get').mockReturnValue(useAsymmetricCardList)
  const { container } = await open(Layout, many(300))
  const scroller = scrollerIn(container)
  // As fast as a throw, but by frames: a busy machine draws fewer of them.
  for (let frame = 0; frame < 60; frame++) {
    // 60 frames of 120 points make 7200 in all.
    scroller.scrollTop += 120
    await new Promise(requestAnimationFrame)
    // 13 of the 20 points must hit a tile; 12 would be exactly 0.6 and not enough.
    expect(coveredShare(scroller)).toBeGreaterThan(0.6)
  }
  // Shows that the list really moved, since one standing still would be covered just as well. It
  // leaves some room below the full 7200.
  expect(scroller.scrollTop).toBeGreaterThan(6000)
})

/** Milliseconds in which the reader has stopped, and the app has noticed it. */
const REST = 600
const read = () => pause(REST)

/** How far the story's tile is from the top of the list. */
function distanceTo(title: string, container: Element): number {
  // Exact, because 'Story 1' is also part of 'Story 10'. A story that is not drawn at the moment
  // is not found.
  const text = page.elementLocator(container).getByText(title, { exact: true }).query()
  const tile = text?.closest('[tabindex="-1"]')
  // Comparisons with NaN are false, so a story that is not drawn never passes as being in view.
  return tile
    ? tile.getBoundingClientRect().top - scrollerIn(container).getBoundingClientRect().top
    : Number.NaN
}

/** The first one in view, with what lies around it. */
function firstStory(container: Element, items: readonly Article[]) {
  // More than 20 points below the edge, so that the tile is not cut off at the top. The distance
  // is measured anew at each call, and so follows the story through later changes.
  const { title = '' } = items.find(({ title }) => distanceTo(title, container) > 20) ?? {}
  return { title, distance: () => distanceTo(title, container) }
}

/**
 * A rest after each view lets the list take note of the place; four views are 2400 points.
 */
async function readDown(container: Element, views = 4) {
  for (let step = 0; step < views; step++) {
    scrollerIn(container).scrollTop += HEIGHT
    await read()
  }
}

test.each(Object.entries(layouts))('%s: a turned device shows the same story', async (_, Layout) => {
  const items = many(120)
  const onUserScroll = vi.fn()
  const screen = await open(Layout, items, { onUserScroll })
  await readDown(screen.container)
  // Forgets the scrolling done so far. From here on the list moves only by itself, which must not
  // be reported as the reader's doing.
  onUserScroll.mockClear()
  const story = firstStory(screen.container, items)
  const isInView = (height: number) => story.distance() > 0 && story.distance() < height
  const turned = { width: HEIGHT, height: WIDTH }
  await screen.rerender(
    frame(
      Layout,
      items,
      { width: HEIGHT, numberOfColumns: 3, orientation: 'landscape', onUserScroll },
      turned,
    ),
  )
  await expect.poll(() => isInView(WIDTH)).toBe(true)
  await screen.rerender(frame(Layout, items, { onUserScroll }))
  await expect.poll(() => isInView(HEIGHT)).toBe(true)
  // Being in view once is not enough: the story must still be there after the list has settled.
  await read()
  expect(isInView(HEIGHT)).toBe(true)
  expect(onUserScroll).not.toHaveBeenCalled()
})

test('who opens a story as soon as the list has moved comes back to it', async () => {
  const items = many(120)
  const screen = await open(RssGridComponent, items)
  await readDown(screen.container)
  // A small move and a pause far shorter than REST, so the press comes before the list can have
  // noticed that the reader stopped.
  scrollerIn(screen.container).scrollTop += 50
  await pause(50)
  const distance = ({ title }: Article) => distanceTo(title, screen.container)
  // The lowest story that begins in view and at least 100 points above the lower edge. Being far
  // from the top, it would be lost if the list kept the topmost story instead.
  const opened = items.findLast(item => distance(item) > 0 && distance(item) < HEIGHT - 100) as Article
  // Clicks on the element directly, which does not scroll the list first as a simulated pointer
  // might.
  page.getByText(opened.title, { exact: true }).element().closest<HTMLElement>('[role=button]')?.click()
  await read()
  const turned = { width: HEIGHT, height: WIDTH / 2 }
  const layout = { width: HEIGHT, numberOfColumns: 1, orientation: 'landscape' } as const
  await screen.rerender(frame(RssGridComponent, items, layout, turned))
  // The turned view is only 180 points high, so the opened story itself must be near the top.
  await expect.poll(() => distance(opened) >= 0 && distance(opened) < WIDTH / 2).toBe(true)
})

test.each(Object.entries(layouts))(
  '%s: newer stories leave the one that is read in its place',
  async (_, Layout) => {
    const items = many(60)
    const screen = await open(Layout, items)
    const newer = (count: number) => frame(Layout, [...many(count), ...items])
    const { container } = screen
    await screen.rerender(newer(1))
    await read()
    // Who is at the top sees what is new.
    expect(scrollerIn(container).scrollTop).toBe(0)

    await readDown(container, 3)
    // The newer stories bring the titles 'Story 0' to 'Story 3' a second time, so the story to
    // watch is sought from 'Story 5' on, where titles are unique.
    const story = firstStory(container, items.slice(5))
    const before = story.distance()
    await screen.rerender(newer(4))
    // Not polled: the place must be right as soon as the update is drawn, without a jump that is
    // mended later. The match allows less than half a point.
    expect(story.distance()).toBeCloseTo(before, 0)
    await read()
    expect(story.distance()).toBeCloseTo(before, 0)
  },
)

test.each(Object.entries(layouts))(
  '%s: when the story at the top goes as newer ones come, the next one stays in its place',
  async (_, Layout) => {
    const items = many(60)
    const screen = await open(Layout, items)
    const { container } = screen
    await readDown(container, 3)
    const first = items.findIndex(({ title }) => distanceTo(title, container) >= 0)
    // Skips the two stories that are about to go, so this is the first of those that stay.
    const [, , next] = items.slice(first)
    const before = distanceTo(next?.title ?? '', container)
    // Two go, so that the others stand in the same columns.
    const left = items.filter((_, place) => place !== first && place !== first + 1)
    await screen.rerender(frame(Layout, [...many(4), ...left]))
    await read()
    // Not exact, as the tiles above are arranged anew; a third of the view, 200 points, is
    // allowed.
    const moved = Math.abs(distanceTo(next?.title ?? '', container) - before)
    expect(moved).toBeLessThan(HEIGHT / 3)
  },
)

test.each([
  ['grid', 'list', RssGridComponent, RssListComponent],
  ['list', 'cards', RssListComponent, RssCardComponent],
  ['cards', 'grid', RssCardComponent, RssGridComponent],
])('who reads the end of the %s finds the same story there in the %s', async (_, __, Before, After) => {
  const items = many(80)
  // All three lists below carry this same key, which ties the second to the place left by the
  // first.
  const settings = { drawerItemKey: 'Town' } as DrawerItem
  const before = await open(Before, items, { settings })
  await readDown(before.container, 2)
  for (let step = 0; step < 20; step++) {
    // The browser stops at the present end, which may move on as more is drawn, so this is
    // repeated for about a second.
    scrollerIn(before.container).scrollTop = 1e6
    await pause(50)
  }
  await read()
  const { title } = firstStory(before.container, items)
  // Makes sure that the end was really reached: the story is among the last 19 of 80.
  expect(Number(title.slice('Story '.length))).toBeGreaterThan(60)
  // Only one list is mounted at a time, so the next one must start from what was remembered.
  await before.unmount()

  const after = await open(After, items, { settings })
  await expect.poll(() => distanceTo(title, after.container)).toBeGreaterThanOrEqual(0)
  await expect.poll(() => distanceTo(title, after.container)).toBeLessThan(HEIGHT)
  await after.unmount()

  // Another list under the same name, such as the next search.
  const next = await open(After, many(80), { settings })
  await read()
  // The key and the titles are the same but the articles are new, so the old place must not be
  // taken over.
  expect(scrollerIn(next.container).scrollTop).toBe(0)
})
