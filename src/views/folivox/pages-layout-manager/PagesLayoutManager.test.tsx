/*
 * Drives the pages with touches in a browser, and judges them by what the reader's layout is told
 * and by where the pages lie on the screen. `open` draws one issue and collects the reports; `go`
 * makes a move and waits for the label it should end with. Settings and configuration are shared,
 * so they are set anew before each check. Moves have to settle before the next one, or before a
 * check that nothing happened.
 */
import { type ComponentProps, createRef } from 'react'
import { View } from 'react-native'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { cleanup, render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { drag } from '../../../../tools/touch'
import { stillness } from '../../../host/animation/stillness'
import { tiles } from '../../../host/tiles/Tiles'
import type { AppEventName } from '../../../lib/core/AppEvents'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getFolivoxConfig } from '../../../lib/core/Services'
import { PageType } from '../../../lib/store/model/Page'
import { setSettings } from '../../../lib/store/testSettings'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { PagesLayoutManager } from './PagesLayoutManager'
import { ZoomViewPager } from './pager/ZoomViewPager'
import { newArticle, newIssue, newPage } from './testPages'
import { ZoomDevice } from './zoom/ZoomDevice'

/**
 * Has the 2 : 3 shape of a page, so a whole page fills it and is 400 wide.
 */
const VIEW = { width: 400, height: 600 }

afterEach(() => {
  vi.restoreAllMocks()
})
beforeEach(() => {
  ZoomDevice.init()
  setSettings({ maxZoom: 5, zoomingFactor: 100, midPagesToRender: 1, lowPagesToRender: 1 })
  Object.assign(getFolivoxConfig(), { twoFingersTapToArticle: false, graphSize: 100 })
})

/** The third page is a double truck, so that "A03" also holds what is printed as "A04". */
function makePages() {
  // Ids run on from 1 while the labels skip A04: id 4 is A05 and id 5 is B01.
  const labels = ['A01', 'A02', 'A03', 'A05', 'B01', 'B02']
  return labels.map((label, index) => {
    const type = index === 2 ? PageType.DOUBLE_TRUCK : PageType.BROADSHEET
    const page = newPage(index + 1, { type, images: ['low.jpg', 'graph.jpg', 'pagetext.pdf'] })
    page.setPage(label)
    page.setShownPage(label)
    return page
  })
}

/** Shows the pages, and tells what the reader's layout hears of them. */
async function open(
  {
    pages = makePages(),
    ...props
  }: Partial<ComponentProps<typeof PagesLayoutManager>> & { pages?: ReturnType<typeof makePages> } = {},
  reports = 1,
) {
  const manager = createRef<PagesLayoutManager>()
  const shown: string[] = []
  const onPageRangeChange = vi.fn()
  const onArticlePress = vi.fn()
  const size = props.size ?? VIEW
  const newspaper = newIssue(...pages)
  // The view lies in the corner of the window, so points of the window are points of the pager.
  // `props` comes last and replaces the defaults, while `size` is read beforehand because the
  // surrounding view needs it too.
  const draw = () => (
    <View style={{ position: 'absolute', top: 0, left: 0, ...size }}>
      <PagesLayoutManager
        ref={manager}
        newspaper={newspaper}
        currentPageId={1}
        numberOfShowedPages={1}
        size={size}
        navigation={{ navigate: () => {} }}
        animateButtons={() => false}
        getCurrentArticle={() => undefined}
        isSingleTapToZoomEnabled={() => false}
        onArticlePress={onArticlePress}
        onPanChange={() => {}}
        onScaleChange={() => {}}
        onPageRangeChange={onPageRangeChange}
        onPageChange={id => shown.push(pages[id - 1]?.getPage() ?? '')}
        {...props}
      />
    </View>
  )
  const { rerender } = await render(draw())
  await vi.waitFor(() => expect(shown.length).toBe(reports))
  // Looks at the latest report, so a move whose goal is already the latest label would pass
  // without having moved.
  const go = async (move: () => void, label: string) => {
    move()
    await vi.waitFor(() => expect(shown.at(-1)).toBe(label))
  }
  return {
    manager: manager.current as PagesLayoutManager,
    pages,
    newspaper,
    // Hands over the same issue object with the same props, so the manager has to find changes
    // within the issue itself.
    redraw: () => rerender(draw()),
    shown,
    go,
    onPageRangeChange,
    onArticlePress,
  }
}

function listen(...names: AppEventName[]): string[] {
  const heard: string[] = []
  const listeners = names.map(name => EventRegister.on(name, () => heard.push(name)))
  onTestFinished(() => listeners.forEach(EventRegister.rm))
  return heard
}

test.each([
  ['whole pages', { fitPageHorizontally: false }],
  ['pages fitted to the width of a phone', { fitPageHorizontally: true, size: { width: 400, height: 800 } }],
])('a fling turns %s, and the pages around get ready', async (_, props) => {
  const { shown, onPageRangeChange } = await open(props)
  // Listens once the issue is open, so that events from opening it cannot come before the gesture
  // in the list.
  const events = listen('FOLIVOX_VIEWPAGER_GESTURE_START', 'FOLIVOX_RESTART_HIGH_RES_QUEUE')
  // As a busy phone tells of it.
  await drag([{ from: { x: 380, y: 300 }, to: { x: 20, y: 300 } }], { steps: 1 })
  await vi.waitFor(() => expect(shown.at(-1)).toBe('A02'))
  expect(onPageRangeChange.mock.lastCall?.[0]).toEqual([2, 1, 3])
  await vi.waitFor(() => expect(events.at(-1)).toBe('FOLIVOX_RESTART_HIGH_RES_QUEUE'))
  expect(events[0]).toBe('FOLIVOX_VIEWPAGER_GESTURE_START')
})

/**
 * NaN is close to no number, so a wait goes on until the page is in the document.
 */
const pageEdge = (label: string) =>
  document.querySelector(`[aria-label=${label}]`)?.getBoundingClientRect().left ?? Number.NaN

/** Slowly, as who looks at the pages meanwhile. */
const dragSlowly = (x: number) =>
  drag([{ from: { x: 200 - x / 2, y: 300 }, to: { x: 200 + x / 2, y: 300 } }], { steps: 25 })

test('a slow swipe ends on a page, an enlarged page stays where it is let go, and is the one that is told', async () => {
  const { manager, shown } = await open()
  const pager = manager.horizontalPagesManagerRef?.pagesViewPager
  const leftEdge = () => pageEdge('A02')
  await dragSlowly(-240)
  await vi.waitFor(() => expect(shown.at(-1)).toBe('A02'))
  await vi.waitFor(() => expect(leftEdge()).toBeCloseTo(0))

  pager?.zoomToCenter(1)
  await vi.waitFor(() => expect(pager?.isScaled()).toBe(true))
  await pause(400)
  const place = leftEdge()
  await dragSlowly(-100)
  await pause(400)
  expect(leftEdge()).toBeGreaterThan(place - 120)
  expect(shown.at(-1)).toBe('A02')
  for (let time = 0; time < 2; time++) await dragSlowly(-300)
  await vi.waitFor(() => expect(shown.at(-1)).toBe('A03'))
  expect(manager.getLeftPage()).toBe('A3')
})

test('two fingers enlarge the pages without a pan, one finger makes one', async () => {
  const [onPanChange, onScaleChange] = [vi.fn(), vi.fn()]
  await open({ onPanChange, onScaleChange })
  onScaleChange.mockClear()
  await drag([
    { from: { x: 180, y: 300 }, to: { x: 80, y: 330 } },
    { from: { x: 220, y: 300 }, to: { x: 300, y: 330 } },
  ])
  await vi.waitFor(() => expect(onScaleChange.mock.calls).toEqual([[true, expect.any(Number), true]]))
  // Nothing may still be moving here, or a pan told late would slip past the check.
  await stillness.wait()
  expect(onPanChange).not.toHaveBeenCalled()
  await drag([{ from: { x: 200, y: 300 }, to: { x: 150, y: 240 } }])
  await stillness.wait()
  await vi.waitFor(() => expect(onPanChange.mock.calls).toEqual([[true, expect.anything()]]))
})

test('an enlarged page gets its sharp pictures, and moved nearly to its edge it shows that', async () => {
  // The promise does not settle, so no tile arrives; what counts is which one was asked for last.
  const download = vi.spyOn(tiles, 'download').mockReturnValue(new Promise(() => {}))
  const pages = makePages()
  // Its text begins a tenth of the width from the page's edge.
  for (const page of pages) newArticle(page, 1, [40, 50, 320, 400]).setType('Editorial')
  const { manager } = await open({ pages })
  const leftEdge = () => pageEdge('A01')
  manager.horizontalPagesManagerRef?.pagesViewPager?.zoomToCenter(1)
  await vi.waitFor(() => expect(download.mock.lastCall?.[1]).toMatch('/A01_0/pag_1_1.jpg'))
  // Enlarged, the left edge lies outside, at a negative place. From -200 the drag is 200 - 40 =
  // 160 points and would leave the edge at -40; the page is expected to close the gap to 0.
  await dragSlowly(-leftEdge() - 40)
  await vi.waitFor(() => expect(leftEdge()).toBeCloseTo(0))
})

test('on a slow device, too, the page shows that is asked for before the others are laid out', async () => {
  // Taken before the spy replaces it on the prototype, since the mock still has to call it.
  const { setState } = ZoomViewPager.prototype
  let layOut = () => {}
  vi.spyOn(ZoomViewPager.prototype, 'setState').mockImplementation(function (this: ZoomViewPager, state) {
    // Changes without `isComplete` go through. One with it is put into the state at once but not
    // drawn until `layOut` is called, which holds the pager in the time between the two.
    if (state === null || !('isComplete' in state)) return setState.call(this, state)
    layOut = () => setState.call(this, state)
    // React begins to draw, and needs many frames.
    Object.assign(this, { state: { ...this.state, ...state } })
  })
  const { manager, shown } = await open({}, 0)
  // `goToPage` counts places from 0: 4 is the fifth page, B01.
  manager.goToPage(4)
  await vi.waitFor(() => expect(shown.at(-1)).toBe('B01'))
  await stillness.wait()
  layOut()
  await vi.waitFor(() => expect(pageEdge('B01')).toBeCloseTo(0))
  // Those around it, too.
  await vi.waitFor(() => expect(pageEdge('B02')).toBeCloseTo(VIEW.width))
  expect(shown.at(-1)).toBe('B01')
})

test('the buttons lead from section to section, and a page can stop them', async () => {
  const pages = makePages()
  // The dot at the start of the shown label makes A05 a stop of its own; the reports keep to the
  // label set with `setPage`.
  pages[3]?.setShownPage('.A05')
  const { manager, go } = await open({ pages })
  await go(manager._goToNextSection, 'A05')
  await go(manager._goToNextSection, 'B01')
  await go(manager._onGoToRightPagePress, 'B02')
  await go(manager._goToPreviousSection, 'B01')
  await go(manager._goToPreviousSection, 'A05')
  await go(manager._goToPreviousSection, 'A01')
  await go(manager._onGoToLastPage, 'B02')
  expect(manager._getPagesNavigationState()).toMatchObject({
    leftPageNumber: 'B2',
    leftNavigationIsHidden: false,
    rightNavigationIsHidden: true,
  })
})

test('the way to the next section goes on from one that begins on the right', async () => {
  const pages = makePages()
  pages[1]?.setShownPage('.A02')
  const view = { numberOfShowedPages: 2, size: { width: 800, height: 600 } }
  const { manager, go } = await open({ pages, ...view })
  expect(manager.getRightPage()).toBe('A2')
  // A02 is a stop, but it already shows on the right, so the next one is B01.
  await go(manager._goToNextSection, 'B01')
})

test('two pages are seen together, a double truck as one', async () => {
  const { manager, pages, go } = await open({ numberOfShowedPages: 2, size: { width: 800, height: 600 } })
  await go(() => manager.navigateToPage(3), 'A02')
  expect(manager.infos?.right?.page).toBe(pages[2])
  await go(() => manager.goToNextPage(), 'A03')
  // The report knows the truck by its own label, A03, while the label on the left is that of its
  // second half.
  expect([manager.getLeftPage(), manager.getRightPage()]).toEqual(['A4', 'A5'])
})

test.each([
  ['left to right', 2, 'A03', false],
  ['right to left', 2, 'A03', true],
])(
  'of two pages that run from %s the one with the article is the reader’s',
  async (_, currentPageId, label, isRtl) => {
    vi.spyOn(PlatformUtils, 'isRTL').mockReturnValue(isRtl)
    const pages = [1, 2, 3, 4, 5, 6].map(pageId => newPage(pageId))
    // Each page has an article, and the one on page 3 is given as current; the report must name
    // that page instead of page 2, with which the pages were opened.
    const article = pages
      .map(page => newArticle(page, 1, [0, 0, 10, 10]))
      .find(one => `A0${one.getPageId()}` === label)
    const view = { numberOfShowedPages: 2, size: { width: 800, height: 600 } }
    const { shown } = await open({ pages, ...view, currentPageId, getCurrentArticle: () => article })
    expect(shown).toEqual([label])
  },
)

test('who reads the second half of a double truck finds it in new pages', async () => {
  const { manager } = await open({ currentPageId: 3 })
  expect(manager.getLeftPage()).toBe('A3')
  const told = vi.fn()
  const turned = await open({ currentPageId: 3, isInSecondHalf: true, onPageRangeChange: told })
  expect(turned.manager.getLeftPage()).toBe('A4')
  expect(told.mock.lastCall?.[1].left.isDTRightSide).toBe(true)
})

test('from right to left the arrows lead to their sides, and the first one of two pages is where the reader goes on', async () => {
  vi.spyOn(PlatformUtils, 'isRTL').mockReturnValue(true)
  const pages = [1, 2, 3, 4, 5, 6].map(pageId => newPage(pageId))
  const view = { numberOfShowedPages: 2, size: { width: 800, height: 600 } }
  const { manager, go } = await open({ pages, ...view })
  const press = (key: string) => () => {
    const entries = manager.horizontalPagesManagerRef?.handleShortcut() ?? []
    entries.find(({ keys }) => keys.includes(key))?.callbackRepeat?.()
  }
  // The paper runs to the left, so the left arrow leads onwards. Of the pairs 2 and 3, 4 and 5 the
  // lower page is told; the right arrow leads back from 4 to 2.
  await go(press('DPAD_LEFT'), 'A02')
  await go(press('PAGE_UP'), 'A04')
  await go(press('DPAD_RIGHT'), 'A02')
})

test.each([
  [4, 'A05'],
  [5, 'B01'],
])('who comes to two pages with page %i goes on with that one', async (currentPageId, label) => {
  const { shown } = await open({ currentPageId, numberOfShowedPages: 2, size: { width: 800, height: 600 } })
  expect(shown).toEqual([label])
})

test('pages that the paper corrects or adds while they are read take their places', async () => {
  const { manager, pages, newspaper, redraw, go } = await open()
  await go(() => manager.goToPage(1), 'A02')
  const pager = manager.horizontalPagesManagerRef
  const images = ['low.jpg']
  const corrected = newPage(2, { images })
  corrected.setShownPage('A02, corrected')
  for (const page of [corrected, ...pages]) page.setIssueId(1)
  newspaper.updatePage(corrected)
  await redraw()
  await expect.poll(() => document.querySelector('[aria-label="A02, corrected"]')).not.toBeNull()
  expect(manager.horizontalPagesManagerRef === pager).toBe(true)

  const added = newPage(7, { images })
  added.setPage('B03')
  newspaper.updatePage(added)
  // The list behind `shown` needs the page too: id 7 is looked up at place 6, and without it the
  // report would have no label.
  pages.push(added)
  await redraw()
  await go(manager._onGoToLastPage, 'B03')
})

test('a tap opens the article under the finger, on the right half of a double truck, too', async () => {
  const pages = makePages()
  const [truck] = pages.slice(2)
  if (!truck) throw new Error('There is no third page')
  // On the screen twice as large.
  newArticle(truck, 1, [50, 200, 100, 50])
  newArticle(truck, 3, [250, 160, 100, 25]).setSubType('hidden')
  const onTheRight = newArticle(truck, 2, [250, 160, 100, 25], [250, 200, 100, 50])
  const { manager, go, onArticlePress } = await open({ pages })
  await go(() => manager.goToPage(2), 'A03')
  // Both halves belong to one page, so the latest label is A03 before and after, and `go` could
  // not tell them apart; the label of the left page can.
  manager.goToNextPage()
  await vi.waitFor(() => expect(manager.getLeftPage()).toBe('A4'))
  // The page comes to rest.
  await pause(400)
  const tap = (x: number, y: number) => drag([{ from: { x, y }, to: { x, y } }], { steps: 1 })
  // On the second half x 200 is 400 + 200 = 600 of the truck, which is 300 in the article's
  // measure. This tap, at 350 / 2 = 175, falls into the hidden article and must open nothing; the
  // next, at 450 / 2 = 225, falls into the second box of `onTheRight`. Taken for the first half,
  // it would be at x 100 and meet the first article.
  await tap(200, 350)
  await pause(400)
  await tap(200, 450)
  await vi.waitFor(() => expect(onArticlePress).toHaveBeenCalledOnce())
  const [article, position, isOpen] = onArticlePress.mock.lastCall ?? []
  expect([article, isOpen]).toEqual([onTheRight, true])
  // Given in the truck's 800 points, not in the 400 of the screen: 600 is the tapped x, and 320 is
  // twice the 160 at which the article's first box begins.
  expect([position.x, position.y, position.width].map(Math.round)).toEqual([600, 320, 800])
})

test('the pages come back enlarged where they were tapped, on a double truck, too', async () => {
  const size = { width: 400, height: 800 }
  const articleClose = vi.fn()
  const truck = { currentPageId: 3, size }
  await open({ ...truck, isTextModeOpen: () => true, articleClose })
  const [x, y] = [350, 250]
  const place = { from: { x, y }, to: { x, y } }
  for (let tap = 0; tap < 2; tap++) await drag([place], { steps: 1 })
  await vi.waitFor(() => expect(articleClose).toHaveBeenCalledOnce())
  // Otherwise two pages labelled A03 would be in the document, and the query below could find the
  // old one.
  await cleanup()

  const { manager } = await open({ ...truck, initialEvent: articleClose.mock.lastCall?.[0] })
  await vi.waitFor(() => expect(manager.horizontalPagesManagerRef?.pagesViewPager?.isScaled()).toBe(true))
  await pause(400)
  const page = document.querySelector('[aria-label=A03]')?.getBoundingClientRect() as DOMRect
  // The tapped point lay at 350 / 800 of the truck's width and, with 100 points free above the
  // page in this taller view, at (250 - 100) / 600 of its height. On the enlarged page the same
  // point must lie under the finger again.
  const shown = [page.left + (x / 800) * page.width, page.top + ((y - 100) / 600) * page.height]
  expect(shown.map(Math.round)).toEqual([x, y])
})
