/*
 * Drives the pager in a real browser by touch, mouse, keys and its ref, and compares the page in
 * view with the pages it reports. Each test opens a pager 400 wide, so page n rests at a scroll
 * position of n times 400 when read from left to right. The tests also use the ref as the
 * scrolling element itself, to move it or send it events at moments that a busy browser would
 * choose. Pauses between steps matter: they separate a movement that has come to rest from one
 * still under way.
 */
import { createElement, createRef } from 'react'
import { Pressable, ScrollView, Text, View } from 'react-native'
import PagerView, { type PagerViewProps, type PagerViewRef } from 'react-native-pager-view'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../tools/pause.ts'
import { drag, touch } from '../../../tools/touch.ts'
import { WebView } from '../webview/WebView.tsx'

const onPress = vi.fn()

const LONG_ARTICLE = `<p>${'Night in Rome '.repeat(500)}`

const buttons = ['A', 'B', 'C', 'D', 'E'].map(name => (
  <Pressable key={name} role="button" onPress={() => onPress(name)} style={{ width: 300, height: 300 }}>
    <Text>{name}</Text>
  </Pressable>
))

/** A pager that is 400 wide, and the list of the pages that it reported. */
async function open({ children = buttons, ...props }: PagerViewProps = {}) {
  // Filled for as long as the pager lives and never cleared, so expectations name the whole
  // history, in order. The initial page isn't in it.
  const selected: number[] = []
  const pager = createRef<PagerViewRef>()
  // Drawing the same tree again keeps the pager mounted: a new width or a hidden parent reaches it
  // as a change of layout, not as a new start.
  const draw = (width: number, display?: 'none') => (
    <View style={{ height: 400, width, display }}>
      <PagerView
        ref={pager}
        style={{ flex: 1 }}
        {...props}
        onPageSelected={({ nativeEvent }) => {
          selected.push(nativeEvent.position)
        }}
      >
        {children}
      </PagerView>
    </View>
  )
  const screen = await render(draw(400))
  const resize = (width: number) => screen.rerender(draw(width))
  // Hides the pager as a screen on top would. A later resize() draws without display and so
  // uncovers it, too.
  const cover = () => screen.rerender(draw(400, 'none'))
  return { selected, pager: pager.current as PagerViewRef, resize, cover }
}

const swipe = (from: number, to: number) => drag([{ from: { x: from, y: 200 }, to: { x: to, y: 200 } }])
const expectInView = async (name: string) => {
  await expect.element(page.getByText(name)).toBeInViewport({ ratio: 0.9 })
  // Nine tenths of a page can be in view while it still moves. The pause lets it come to rest
  // before the next step.
  await pause(400)
}

test('a swipe turns one page, also when the last one has not come to rest', async () => {
  const { selected } = await open({ initialPage: 1 })
  await expectInView('B')
  await swipe(350, 20)
  // Follows without a pause, while C may still be moving; it has to count from C and lead to D.
  await swipe(350, 20)
  await expectInView('D')
  await swipe(50, 300)
  await expectInView('C')
  await expect.poll(() => selected).toEqual([2, 3, 2])
})

test('the quickest throw turns one page, also while the app is busy', async () => {
  let isBusy = false
  const { selected } = await open({
    onPageScroll() {
      const end = performance.now() + (isBusy ? 60 : 0)
      // Blocks the page's thread for 60 ms at each report of a scroll while isBusy is set. The
      // flag flips after each turn, so the throws to C and E meet a busy app.
      while (performance.now() < end);
    },
  })
  for (const name of ['B', 'C', 'D', 'E']) {
    await drag([{ from: { x: 390, y: 200 }, to: { x: 20, y: 200 } }], { steps: 4, isThrow: true })
    await expectInView(name)
    isBusy = !isBusy
  }
  await expect.poll(() => selected).toEqual([1, 2, 3, 4])
})

test('a page that a finger has drawn past the middle stays under it, and goes back when it is thrown back', async () => {
  const { selected } = await open({ initialPage: 1 })
  await expectInView('B')
  const place = () => page.getByText('C').element().getBoundingClientRect().left
  // The finger goes 300 to the left, well past half of the 400, and stays down.
  await drag([{ from: { x: 390, y: 200 }, to: { x: 90, y: 200 } }], { steps: 30, lift: false })
  const held = place()
  await pause(400)
  // A precision of -1 allows a difference of less than 5 pixels; a page that snapped while held
  // would move much further.
  expect(place()).toBeCloseTo(held, -1)
  // The moves carry their own times in seconds, so the speed is the same however slowly the test
  // runs: 15 pixels in a sixtieth of a second, or 900 a second.
  const start = (performance.timeOrigin + performance.now()) / 1000
  for (const step of [1, 2, 3]) {
    await touch('touchMove', [{ x: 90 + 15 * step, y: 200 }], start + step / 60)
    await new Promise(requestAnimationFrame)
  }
  // The finger has come back only 45 pixels, to 135, so C still has the larger part of the view.
  // It is the direction of the throw that brings B back, and as B was never left, nothing is
  // reported.
  await touch('touchEnd', [], start + 3 / 60)
  await expectInView('B')
  expect(selected).toEqual([])
})

test('a swipe over what scrolls the other way, or over a web document, turns the page too', async () => {
  const onLoaded = vi.fn()
  const { selected } = await open({
    children: [
      <ScrollView key="list" overScrollMode="never">
        <View style={{ height: 2000 }} />
      </ScrollView>,
      <WebView key="article" source={{ html: LONG_ARTICLE, folders: [] }} onLoadEnd={onLoaded} />,
      <Text key="end">End</Text>,
    ],
  })
  await swipe(350, 100)
  await vi.waitFor(() => expect(selected).toEqual([1]))
  // A document that is only just coming can keep a swipe for itself.
  await vi.waitFor(() => expect(onLoaded).toHaveBeenCalled())
  // The document has loaded, but the pager may still be moving; the second swipe should start from
  // rest.
  await pause(400)
  await swipe(350, 100)
  await expectInView('End')
})

test('the app goes to a page without stopping at those between, and only to one that is there', async () => {
  const { selected, pager } = await open()
  pager.setPage(4)
  await expectInView('E')
  pager.setPageWithoutAnimation(1)
  await expectInView('B')
  // Pages count from 0, so with five of them 5 is just past the end. Neither this nor -1 may move
  // or report anything.
  pager.setPage(5)
  pager.setPage(-1)
  await expectInView('B')
  await expect.poll(() => selected).toEqual([4, 1])
})

test('a page that is asked for in the last frame of a swipe comes, too', async () => {
  const { pager } = await open({
    initialPage: 1,
    onPageScroll({ nativeEvent: { position } }) {
      // The position becomes 2 only when C has arrived. The timer puts the call just behind that
      // report, when the swipe is about to end but may not have been told as ended.
      if (position === 2) setTimeout(() => pager.setPage(0))
    },
  })
  await expectInView('B')
  await swipe(350, 100)
  await expectInView('A')
})

test('pages go where the app sends them, also when a busy browser tells only then that they rest', async () => {
  const { selected, pager } = await open()
  await expectInView('A')
  pager.setPage(2)
  await Promise.resolve()
  // These come before the pages have got anywhere, as if left over from an earlier movement. Taken
  // for the end of this one, they would leave the pager at A.
  for (let time = 0; time < 2; time++) (pager as unknown as HTMLElement).dispatchEvent(new Event('scrollend'))
  await expectInView('C')
  expect(selected).toEqual([2])
})

test('what a screen reader scrolls into view turns no page', async () => {
  const { selected, pager } = await open({ initialPage: 1 })
  await expectInView('B')
  ;(pager as unknown as HTMLElement).scrollLeft = 800
  await expectInView('B')
  expect(selected).toEqual([])
  await swipe(350, 20)
  await expectInView('C')
})

test('a swipe on a trackpad over a document turns the page, also when a busy browser tells of it late', async () => {
  const { selected, pager } = await open()
  const scroller = pager as unknown as HTMLElement
  await expectInView('A')
  // Of neither the app hears more than that the pages move.
  scroller.scrollTo({ left: 400, behavior: 'smooth' })
  // Caught at the window, the event doesn't reach the pager. The first one it hears comes at 250
  // or later, when more than half of the way to 400 is done.
  const beLate = (event: Event) => scroller.scrollLeft < 250 && event.stopPropagation()
  addEventListener('scroll', beLate, true)
  await expectInView('B')
  removeEventListener('scroll', beLate, true)
  await expect.poll(() => selected).toEqual([1])
})

test('a throw turns the page, also when a busy browser tells of the one before only now', async () => {
  const { selected, pager } = await open()
  const scroller = pager as unknown as HTMLElement
  await expectInView('A')
  // The scrollend belongs to an earlier movement, though it comes after the new touch. It must not
  // use up that touch, or the jump to 400 would look like one that nobody made.
  for (const event of ['pointerdown', 'scrollend']) scroller.dispatchEvent(new Event(event))
  scroller.scrollLeft = 400
  await expectInView('B')
  await expect.poll(() => selected).toEqual([1])
})

test('a throw over a document turns the page, also when the one before has not come to rest', async () => {
  const { selected, pager } = await open()
  const scroller = pager as unknown as HTMLElement
  await expectInView('A')
  // Keeps each scrollend from the pager, so that it never hears of the first throw's rest before
  // the second begins.
  const goOn = (event: Event) => event.stopPropagation()
  addEventListener('scrollend', goOn, true)
  // The app hears of no other touch there.
  const touchFrame = () =>
    scroller.firstElementChild?.dispatchEvent(new Event('pointerdown', { bubbles: true }))
  for (const place of [400, 800]) {
    touchFrame()
    scroller.scrollTo({ left: place, behavior: 'smooth' })
    // Waits for the exact place, since no event may tell the pager of it; only then does the next
    // touch start.
    await expect.poll(() => scroller.scrollLeft).toBe(place)
  }
  removeEventListener('scrollend', goOn, true)
  await expectInView('C')
  await expect.poll(() => selected).toEqual([1, 2])
})

test('a page over which a busy phone throws the others, and back, has not been turned to', async () => {
  const { selected, pager } = await open()
  const scroller = pager as unknown as HTMLElement
  await expectInView('A')
  scroller.dispatchEvent(new Event('pointerdown'))
  const { scrollSnapType } = scroller.style
  // Without snapping the pages stay wherever they are put, and the browser doesn't correct the
  // jump to 800 by itself.
  scroller.style.scrollSnapType = 'none'
  const goOn = vi.fn((event: Event) => event.stopPropagation())
  addEventListener('scrollend', goOn, true)
  scroller.scrollLeft = 800
  // The mock serves twice: it withholds scrollend from the pager, and its call shows that the
  // browser has finished the movement to C.
  await expect.poll(() => goOn).toHaveBeenCalled()
  removeEventListener('scrollend', goOn, true)
  scroller.scrollLeft = 400
  scroller.style.scrollSnapType = scrollSnapType
  await expectInView('B')
  // C was passed at 800 but never settled on, so only B, at 400, counts.
  await expect.poll(() => selected).toEqual([1])
})

test('pages that nobody may turn are still turned by the app', async () => {
  const { pager } = await open({ scrollEnabled: false })
  await swipe(350, 100)
  await expectInView('A')
  // Only the reader's swipes are locked; a call through the ref has to get through before they are
  // allowed again.
  pager.setPage(1)
  await expectInView('B')
  pager.setScrollEnabled(true)
  await pause(400)
  await swipe(350, 100)
  await expectInView('C')
})

test('from right to left the pages lie the other way round', async () => {
  const { selected, pager } = await open({ layoutDirection: 'rtl', initialPage: 1 })
  await expectInView('B')
  // The finger moves to the right, which from left to right would go back to A; here it brings the
  // next page.
  await swipe(50, 300)
  await expectInView('C')
  pager.setPage(0)
  await expectInView('A')
  await expect.poll(() => selected).toEqual([2, 0])
})

test('the page in view stays when the device is turned', async () => {
  const { selected, resize } = await open({ initialPage: 2 })
  // A fractional width makes page places fall between whole pixels, and 150 is narrower than the
  // buttons. At each width C must still begin at the left edge, give or take one pixel.
  for (const width of [311.5, 150, 400]) {
    await resize(width)
    await pause(400)
    const { left, right } = (page.getByText('C').element() as HTMLElement).getBoundingClientRect()
    expect(left).toBeGreaterThanOrEqual(-1)
    expect(right).toBeLessThan(400)
  }
  expect(selected).toEqual([])
})

test('the page in view stays when the device is turned under another screen', async () => {
  const { selected, resize, cover } = await open({ initialPage: 3 })
  // Somebody measures something before the next frame: the pages are moved then, and tell so in that frame.
  const measure = new MutationObserver(() => document.body.getBoundingClientRect())
  measure.observe(document.body, { attributes: true, subtree: true })
  onTestFinished(() => measure.disconnect())
  for (const width of [250, 400]) {
    await cover()
    await pause(400)
    // Uncovers the pager and changes its width in one drawing, so it never sees the new width
    // while hidden.
    await resize(width)
    await pause(400)
  }
  await expectInView('D')
  expect(selected).toEqual([])
})

test('pages turn as before when other screens have covered them', async () => {
  const { selected, pager, resize, cover } = await open({ initialPage: 1 })
  const uncover = () => resize(400)
  await expectInView('B')
  // Twice, because what the first covering leaves behind might only show at the second.
  for (let look = 0; look < 2; look++) {
    await cover()
    await pause(400)
    await uncover()
    await expectInView('B')
  }
  await swipe(350, 20)
  await expectInView('C')
  await expect.poll(() => selected).toEqual([2])

  // The reader or the app was on the way to a page, or chose one meanwhile.
  pager.setPage(3)
  await cover()
  await pause(400)
  // Called while the pager has no layout and can't scroll. The choice has to be remembered and
  // replaces the way to D, yet 3 was already reported.
  pager.setPage(0)
  await uncover()
  await expectInView('A')
  await swipe(350, 20)
  await expectInView('B')
  await expect.poll(() => selected).toEqual([2, 3, 0, 1])
})

test('a mouse turns pages without pressing anything, and still marks text', async () => {
  const drawLeft = (name: string, y: number) => {
    const text = page.getByText(name)
    const places = { sourcePosition: { x: 280, y }, targetPosition: { x: 20, y } }
    return userEvent.dragAndDrop(text, text, { ...places, steps: 5 })
  }
  // The mock is shared by all tests here, and earlier touches may have pressed a button.
  onPress.mockClear()
  const { selected } = await open({
    children: [
      ...buttons.slice(0, 1),
      <Text key="text">{'Night in Rome '.repeat(50)}</Text>,
      <View key="end" />,
    ],
  })
  // The drag begins and ends on the same text, which a browser can take for a click. The page must
  // turn without the button being pressed.
  await drawLeft('A', 5)
  await expectInView('Night in Rome')
  await drawLeft('Night in Rome', 30)
  await pause(400)
  // The list already reads so before the second drag; the pause above gives a wrongly turned page
  // time to show up in it.
  await expect.poll(() => selected).toEqual([1])
  expect(onPress).not.toHaveBeenCalled()
  expect(String(getSelection())).toContain('Rome')
})

test('each press of an arrow key turns a page, however soon it follows the last one', async () => {
  const { selected } = await open()
  await userEvent.tab()
  for (let press = 0; press < 4; press++) {
    await userEvent.keyboard('{ArrowRight}')
    // Shorter than the 400 ms given elsewhere for coming to rest, so a press can meet a page still
    // moving. Each must count from the page last aimed at: four presses lead from A to E.
    await pause(200)
  }
  await expectInView('E')
  await userEvent.keyboard('{ArrowLeft}')
  await expectInView('D')
  expect(selected).toEqual([1, 2, 3, 4, 3])
})

test('arrow keys wind a film that has the focus, and turn no page', async () => {
  const src = new URL('../../../sample-paper/pages/tunnel.mp4', import.meta.url).href
  const film = createElement('video', { key: 'film', src, controls: true })
  const { selected, pager } = await open({ children: [film, ...buttons] })
  const video = (pager as unknown as HTMLElement).querySelector('video') ?? expect.fail()
  // The duration is not a number until the film's metadata has come, and without it there is
  // nothing to wind.
  await expect.poll(() => video.duration).toBeGreaterThan(0)
  video.focus()
  await userEvent.keyboard('{ArrowRight}')
  await expect.poll(() => video.currentTime).toBeGreaterThan(0)
  // The film has moved, so the key arrived; a page turned by the same key would be reported within
  // this time.
  await pause(400)
  expect(selected).toEqual([])
})

test('arrow keys turn pages, and the others keep out of the way of the Tab key', async () => {
  const { selected } = await open()
  await userEvent.tab()
  await userEvent.keyboard('{ArrowRight}')
  await expectInView('B')
  await userEvent.keyboard('{ArrowRight}')
  await expectInView('C')
  await userEvent.tab()
  // Tab goes to C, not to the buttons of A or B, which lie out of view.
  await expect.element(page.getByRole('button', { name: 'C' })).toHaveFocus()
  await userEvent.tab()
  // One more Tab must not reach D, as the browser would scroll a focused button into view and move
  // the pages.
  await expectInView('C')
  await expect.poll(() => selected).toEqual([1, 2])
})
