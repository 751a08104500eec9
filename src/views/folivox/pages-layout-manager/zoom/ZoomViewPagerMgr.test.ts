/*
 * Drives a whole strip of pages with made-up fingers, keys and commands, and checks where it comes
 * to rest and what the app is told on the way. Each strip test opens its own strip, acts on it,
 * lets frames pass, and then reads the slot at the left edge, the content under a point of the
 * view, or the reports in their order. Commands only mark the numbers as due, so frames must pass
 * before their result can be read. Unless a test says otherwise, the sums suppose a view of 400 by
 * 800 that one page fills in width.
 */
import { afterEach, expect, test } from 'vitest'
import { setLaunchSettings } from '../../../../host/launch/LaunchSettings'
import { getIndex } from './pans'
import { openStrip } from './testStrip'
import { _computeLimits } from './ZoomViewPagerMgr'

// Some tests switch to right-to-left order or to an e-ink screen, which must not carry over into
// the next one.
afterEach(() => setLaunchSettings())

/**
 * In layout units a second, above the 1000 from which a drag counts as a fling on a usual screen.
 */
const FAST_LEFT = { x: -1500, y: 0 }
const FAST_RIGHT = { x: 1500, y: 0 }

test('what is in view is told once before any gesture', () => {
  const strip = openStrip({ index: 3 })
  strip.pass(20)
  expect(strip.reports).toEqual(['opened'])
  expect(strip.ends[0]).toMatchObject({ index: 3, scale: 1, visibleAreas: [{ index: 3, width: 400 }] })
})

// `forward` and `back` hold the slot reached from the slot at the same position in `from`. With
// two of six pages in view the strip rests at 0, 1, 3 and 4: the first page shares no turn with a
// pair, and 4 is the last slot that still fills the view. From either end a fling outwards comes
// back to where it began.
test.each([
  { pagesVisible: 1, nPages: 4, isRtl: false, forward: [1, 2, 3, 3], back: [0, 0, 1, 2] },
  { pagesVisible: 2, nPages: 6, isRtl: false, forward: [1, 3, 4, 4], back: [0, 0, 1, 3], from: [0, 1, 3, 4] },
  { pagesVisible: 2, nPages: 5, isRtl: true, forward: [2, 3, 3], back: [0, 0, 2], from: [0, 2, 3] },
] as const)(
  'a fling turns to the next spread: %j',
  ({ pagesVisible, nPages, isRtl, forward, back, ...rest }) => {
    setLaunchSettings({ rightToLeft: isRtl })
    // Single pages rest at each of their slots, so those rows need no list of their own.
    const from: readonly number[] = ('from' in rest && rest.from) || [0, 1, 2, 3]
    const turn = (index: number, x: number, speed: typeof FAST_LEFT) => {
      const strip = openStrip({ nPages, index, pagesVisible })
      strip.drag(x, 10, speed)
      strip.rest()
      expect(strip.reports).toContain(`at ${strip.slot()}`)
      return strip.slot()
    }
    expect(from.map(index => turn(index, -100, FAST_LEFT))).toEqual(forward)
    expect(from.map(index => turn(index, 100, FAST_RIGHT))).toEqual(back)
  },
)

test('a slow drag leaves the pages where the fingers left them, a steep one turns none', () => {
  const strip = openStrip({ index: 2 })
  // Exactly 1000 is not yet a fling. The strip stays 100 of 400 units further on, at 2.25.
  strip.drag(-100, 0, { x: -1000, y: 0 })
  strip.rest()
  expect(strip.slot()).toBe(2.25)
  // Fast enough along x, but within 30 degrees of the vertical by its way as well as by its speed,
  // so it isn't carried on. Only the 20 units dragged count: 2.25 + 20 / 400 = 2.3.
  strip.drag(-20, -200, { x: -1500, y: -3000 })
  strip.rest()
  expect(strip.slot()).toBeCloseTo(2.3)
})

test('a finger that touches while a page turns goes on from there without a jump', () => {
  const strip = openStrip({ index: 2 })
  strip.drag(-100, 0, FAST_LEFT)
  strip.pass(5)
  strip.touch()
  strip.move(-40, 0)
  strip.pass(10)
  expect(strip.slot()).toBe(3)
  // Moves count from the touch, so this one adds 60 units to the 40 before. The turn still lands
  // on slot 3, and 60 / 400 brings it to 3.15.
  strip.move(-100, 0)
  expect(strip.slot()).toBe(3.15)
})

test('a pinch keeps what lies between the fingers there, also when they move', () => {
  const strip = openStrip({ index: 2 })
  const [from, to] = [
    { x: 250, y: 300 },
    { x: 200, y: 420 },
  ]
  const content = strip.contentAt(from)
  strip.pinch(from, to, 3)
  strip.rest()
  const shown = strip.contentAt(to)
  expect(shown.x).toBeCloseTo(content.x)
  expect(shown.y).toBeCloseTo(content.y)
  // The end of a pinch is followed by ends of the pan, since the place has changed along with the
  // scale.
  expect(strip.ends.at(-1)).toMatchObject({ scale: 3, isPan: true })
  expect(strip.reports).toContain('fit')
})

// The page leaves 250 free on each side at scale 1 and 100 at scale 2. The box that the focal
// point is counted in grows during the pinch, and without a correction for that margin the content
// would slide away under the fingers.
test('beside pages that are narrower than the view a pinch keeps its place, too', () => {
  const strip = openStrip({ index: 2, view: { width: 800, height: 400 }, page: { width: 300, height: 400 } })
  const place = { x: 450, y: 200 }
  const content = strip.contentAt(place)
  strip.pinch(place, place, 2)
  strip.rest()
  expect(strip.contentAt(place).x).toBeCloseTo(content.x)
  expect(strip.contentAt(place).y).toBeCloseTo(content.y)
})

test.each([
  ['large', 20, 5],
  ['small', 0.2, 1],
])('no pinch makes pages too %s', (_, fingers, scale) => {
  const strip = openStrip()
  strip.pinch({ x: 200, y: 400 }, { x: 200, y: 400 }, fingers)
  strip.rest()
  expect(strip.ends.at(-1)?.scale).toBe(scale)
})

test('pages fitted to the width give way below their size, and spring back or are given up', () => {
  const strip = openStrip({ index: 4, fitX: true, page: { width: 400, height: 1200 } })
  const middle = { x: 200, y: 400 }
  // This pinch asks for 0.1 less than the smallest scale, within the 0.15 of
  // `TOGGLE_FIT_VARIATION`; the later one, to 0.3, goes far beyond it.
  strip.pinch(middle, middle, 0.9)
  expect(strip.manager._scale.value).toBeLessThan(1)
  strip.rest()
  expect(strip.manager._scale.value).toBe(1)
  expect(strip.slot()).toBe(4)
  expect(strip.reports).not.toContain('toggle fit')
  strip.pinch(middle, middle, 0.3)
  strip.pass(2)
  expect(strip.reports).toContain('toggle fit')
  // The page that the reader then sees whole.
  expect(strip.ends.map(({ index }) => index)).toEqual(strip.ends.map(() => 4))
})

test('a key that turns the page while it still springs back brings the next one into its place', () => {
  const strip = openStrip({ index: 4, fitX: true, page: { width: 400, height: 1200 } })
  const middle = { x: 200, y: 400 }
  strip.pinch(middle, middle, 0.8)
  // No rest comes before this, so the turn and the spring run together. The target has to fit the
  // scale that the strip returns to, not the smaller one at the key press.
  strip.manager.scrollPage(5)
  strip.rest()
  expect(strip.slot()).toBe(5)
})

test('a wide page glides on after a fling, but not beyond its edge', () => {
  const strip = openStrip({ index: 2 })
  strip.pinch({ x: 0, y: 400 }, { x: 0, y: 400 }, 2)
  strip.rest()
  strip.drag(-50, 0, FAST_LEFT)
  strip.rest()
  // Two thirds of a page at scale 1, and the drag.
  expect(strip.slot()).toBeCloseTo(2 + (50 + 400 * (2 / 3)) / 800)
  // A second glide of the same length would reach about 2.79. At scale 2 the page is 800 wide and
  // the view 400, so its right edge stops the strip at 2.5.
  strip.drag(-50, 0, FAST_LEFT)
  strip.rest()
  expect(strip.slot()).toBeCloseTo(2.5)
})

test('a drag that ends near the edge of a page snaps to it, once', () => {
  const strip = openStrip({ index: 2, snapSize: 40 })
  // Too slow for a fling, but it ends 20 units before slot 3, within the snap size of 40.
  strip.drag(-380, 0, { x: -200, y: 0 })
  strip.rest()
  expect(strip.slot()).toBe(3)
  const { length } = strip.reports
  // A snap that set itself off again would go on telling ends here.
  strip.pass(50)
  expect(strip.reports.length).toBe(length)
})

test('a jump goes to the top of a page at its smallest scale, whatever moves', () => {
  const strip = openStrip({ index: 2, page: { width: 400, height: 1600 } })
  strip.pinch({ x: 200, y: 400 }, { x: 200, y: 400 }, 3)
  strip.drag(0, -100, { x: 0, y: -2000 })
  strip.pass(3)
  // Emptied in place, so that the strip goes on writing into the same list.
  strip.reports.length = 0
  strip.manager.scrollTo(6)
  strip.rest()
  expect(strip.contentAt({ x: 0, y: 0 })).toEqual({ x: 2400, y: 0 })
  expect(strip.manager._scale.value).toBe(1)
  expect(strip.reports).toEqual(expect.arrayContaining(['scale end', 'to 6', 'at 6']))
  expect(strip.manager._notAnimatedStatus).toMatchObject({ _index: 6, _scale: 1 })
})

test('a step beyond the first page ends where it began', () => {
  const strip = openStrip()
  strip.manager.scrollPage(-1)
  strip.rest()
  // Nothing moves, yet a start and an end are told, so an app that waits for the end gets one.
  expect(strip.reports).toEqual(['opened', 'to 0', 'at 0'])
})

test('taps on the arrow that follow each other quickly turn a page each', () => {
  const strip = openStrip()
  for (let tap = 0; tap < 6; tap++) {
    // `_index` changes only at the end of a turn, so quick taps can ask for the same slot again.
    // The manager therefore counts on from the slot it is heading for: the first tap makes that 1,
    // the second 2.
    strip.manager.scrollPage(strip.manager._notAnimatedStatus._index + 1)
    strip.pass(3)
  }
  strip.rest()
  expect(strip.slot()).toBe(6)
  strip.manager.scrollPage(5)
  strip.rest()
  expect(strip.slot()).toBe(5)
})

test.each([
  [390, 1],
  [412, 2.574884611624462],
])('a page that is seen whole is the current one, whatever became of the last digits', (width, scale) => {
  const place = -width * scale
  // For a place near 1061, as in the second row, this is the smallest step that a number can make.
  // Plain rounding down would answer 0 here.
  expect(getIndex(place + 2 ** -42, width, scale, 0)).toBe(1)
  expect(getIndex(place * 1.4, width, scale, 0)).toBe(1)
  expect(getIndex(place * 1.9, width, scale, 0)).toBe(2)
})

// Halfway is 200 units in both rows: half of a page that fills the view, or one slot of 200 where
// the next spread lies two slots on. The drags end just before and just after it, or 50 to either
// side.
test.each([
  { pagesVisible: 1, by: [-150, -250], slots: [2, 3] },
  { pagesVisible: 2, by: [-190, -210], slots: [1, 3] },
] as const)('from between two views the strip goes on to the nearest: %j', ({ pagesVisible, by, slots }) => {
  const shown = by.map(distance => {
    const strip = openStrip({ nPages: 7, index: pagesVisible === 1 ? 2 : 1, pagesVisible })
    strip.drag(distance, 0)
    strip.rest()
    expect(strip.manager.scrollToNearest()).toBe(true)
    strip.rest()
    expect(strip.manager.scrollToNearest()).toBe(false)
    return strip.slot()
  })
  expect(shown).toEqual(slots)
})

test('who goes to the next page enlarged and pinches back stays there', () => {
  const strip = openStrip({ index: 2 })
  strip.pinch({ x: 250, y: 400 }, { x: 200, y: 420 }, 3)
  strip.rest()
  strip.drag(-900, 0, { x: -300, y: 0 })
  strip.rest()
  const [page] = strip.ends.at(-1)?.visibleAreas ?? []
  strip.pinch({ x: 150, y: 400 }, { x: 180, y: 380 }, 0.2)
  for (let time = 0; time < 2; time++) {
    strip.rest()
    strip.manager.scrollToNearest()
  }
  strip.rest()
  expect(strip.manager.scrollToNearest()).toBe(false)
  // Without a page in view `NaN` makes the comparison fail instead of letting it pass unseen.
  expect(strip.slot()).toBeCloseTo(page?.index ?? Number.NaN)
})

test.each([
  ['left to right', false, 7, FAST_LEFT],
  ['right to left', true, 0, FAST_RIGHT],
] as const)('a swipe beyond the last page is told before its end, from %s', (_, rightToLeft, last, speed) => {
  setLaunchSettings({ rightToLeft })
  const strip = openStrip({ index: last })
  strip.drag(speed.x / 15, 0, speed)
  strip.rest()
  const { reports } = strip
  // A missing report has index -1 and would pass the next check, so its presence is checked first.
  expect(reports.indexOf('beyond the last page')).toBeGreaterThan(0)
  expect(reports.indexOf('beyond the last page')).toBeLessThan(reports.indexOf(`at ${last}`))
})

test('a tap zooms to its point and back', () => {
  const strip = openStrip({ index: 1 })
  const content = strip.contentAt({ x: 100, y: 400 })
  strip.manager.zoomTo({ scale: 2.5, x: 100, y: 400 })
  strip.rest()
  expect(strip.manager._scale.value).toBe(2.5)
  expect(strip.contentAt({ x: 100, y: 400 }).x).toBeCloseTo(content.x)
  expect(strip.contentAt({ x: 100, y: 400 }).y).toBeCloseTo(content.y)
  // The height 400 lies in the middle half of the view, so no nudge shifts the content.
  expect(strip.ends.find(({ isPinch }) => isPinch === false)).toMatchObject({ scale: 2.5 })
  // From an enlarged page the given scale is ignored and the strip returns to its smallest one.
  strip.manager.zoomTo({ scale: 2.5, x: 100, y: 400 })
  strip.rest()
  expect(strip.manager._scale.value).toBe(1)
  expect(strip.slot()).toBe(1)
})

test.each([0, 1, 4])('who zooms in and out again sees the same two pages, from slot %i on', index => {
  for (const x of [100, 700]) {
    const strip = openStrip({ nPages: 6, index, pagesVisible: 2, view: { width: 800, height: 600 } })
    for (let time = 0; time < 2; time++) {
      strip.manager.zoomTo({ scale: 3, x, y: 300 })
      strip.rest()
    }
    expect(strip.slot()).toBeCloseTo(index)
  }
})

test('a pinch that begins while a tap zooms goes on from the size that it meets', () => {
  const strip = openStrip()
  const middle = { x: 200, y: 400 }
  strip.manager.zoomTo({ scale: 2, ...middle })
  strip.pass(15)
  // The fingers stay down, so the scale is read before anything settles. Counted from 1 the pinch
  // would give 1.5, and from the goal of the tap 3; only a size met on the way lies between the
  // two bounds.
  strip.pinch(middle, middle, 1.5, { lifts: false })
  expect(strip.manager._scale.value).toBeGreaterThan(2)
  expect(strip.manager._scale.value).toBeLessThan(2.6)
})

test.each([1, 2.5])('a place far down on a page comes into view at scale %d', scale => {
  const strip = openStrip({ fitX: true, page: { width: 400, height: 1600 } })
  // The place is meant to land at 600, three quarters down the view. At scale 1 the page just
  // moves up by 600. At 2.5 the fixed point is (1200 * 2.5 - 600) / 1.5 = 1600, and the nudge near
  // the lower edge adds another 50.
  strip.manager.show({ x: 100, y: 1200 }, scale)
  strip.rest()
  expect(strip.manager._scale.value).toBe(scale)
  const [top, bottom] = [0, 800].map(y => strip.contentAt({ x: 100, y }).y)
  expect(top).toBeLessThan(1200)
  expect(bottom).toBeGreaterThan(1200)
})

test('the bottom of a page is told once in each pull', () => {
  const strip = openStrip({ page: { width: 400, height: 1000 } })
  strip.drag(0, -400)
  strip.rest()
  // The page already lies at its bottom, and 60 is more than the 50 that a pull needs to be told.
  strip.drag(0, -60)
  strip.rest()
  expect(strip.reports.filter(report => report === 'bottom').length).toBe(2)
  expect(strip.contentAt({ x: 0, y: 800 }).y).toBe(1000)
})

test('a key moves an enlarged page, a touch without a movement ends like any other', () => {
  const strip = openStrip({ index: 1 })
  strip.manager.zoomTo({ scale: 3, x: 200, y: 400 })
  strip.rest()
  const before = strip.contentAt({ x: 0, y: 0 })
  strip.manager.panToRight()
  strip.rest()
  // A key moves the strip by 150 units of the view, which are 50 of the content at scale 3.
  expect(strip.contentAt({ x: 0, y: 0 })).toEqual({ x: before.x + 50, y: before.y })
  strip.reports.length = 0
  strip.tap()
  strip.rest()
  // The two ends are those of x and y. They name the same place as before, and are told again only
  // because a touch clears the list of ends already told.
  expect(strip.reports).toEqual(['start', 'start', 'pan end', 'pan end'])
})

// Against the horizontal the drags lie at about 6, 45 and 84 degrees. Below 20 only x moves, above
// 70 only y, and between them both do. The content at the corner changes opposite to the finger.
test.each([
  { name: 'flat', drag: [100, 10], moved: { x: -100, y: 0 } },
  { name: 'slanting', drag: [-50, -50], moved: { x: 50, y: 50 } },
  { name: 'steep', drag: [-10, -100], moved: { x: 0, y: 100 } },
] as const)('a paper can hold a $name drag to its direction', ({ drag, moved }) => {
  const strip = openStrip({ index: 2, page: { width: 400, height: 1600 }, lock: [20, 70] })
  const before = strip.contentAt({ x: 0, y: 0 })
  strip.drag(drag[0], drag[1])
  strip.rest()
  const { x, y } = strip.contentAt({ x: 0, y: 0 })
  expect({ x: x - before.x, y: y - before.y }).toEqual(moved)
})

test('on an e-ink screen pages jump, and at slower flings', () => {
  setLaunchSettings({ eInk: true })
  const strip = openStrip()
  // 400 is above the 350 for e-ink screens but below the usual 1000, and a turn that lasts 1 ms is
  // over after two frames.
  strip.drag(-20, 0, { x: -400, y: 0 })
  strip.pass(2)
  expect(strip.slot()).toBe(1)
})

test('an edition of one page stays where it is in a view for two', () => {
  const strip = openStrip({ nPages: 1, pagesVisible: 2 })
  strip.drag(-100, 0, FAST_LEFT)
  strip.rest()
  expect(strip.slot()).toBe(0)
  expect(strip.manager._notAnimatedStatus._index).toBe(0)
})

// At -790 the last 10 units of a page are still in view, but 790 / 400 rounds to 2.0, so that page
// is left out. At -850 the view ends at -1250, inside a third page, which adds the edge -1600. At
// scale 2 the edges lie 800 apart while the view stays 400 wide.
test.each([
  { panX: -800, pages: 1, scale: 1, limits: [-800, -1200] },
  { panX: -790, pages: 1, scale: 1, limits: [-800, -1200] },
  { panX: -850, pages: 1, scale: 1, limits: [-800, -1200, -1600] },
  { panX: -400, pages: 2, scale: 1, limits: [-400, -800, -1200] },
  { panX: -1000, pages: 1, scale: 2, limits: [-800, -1600] },
])('the pages in view lie between these edges: %j', ({ panX, pages, scale, limits }) => {
  expect(_computeLimits(0, panX, 0, pages, 400, scale)).toEqual(limits)
})
