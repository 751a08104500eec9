/*
 * Drives the pager in a real browser through its props, its handle, touch, keyboard and the e-ink
 * arrows. `open` draws five named pages in a box of 400 by 400 and returns the handle with a way
 * to draw again. Where a page should come into view, the tests look for its name in the viewport.
 * Reading direction and e-ink are launch settings, set before the pager opens and reset after each
 * test.
 */
import { createRef } from 'react'
import { Text, View } from 'react-native'
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause.ts'
import { drag } from '../../../../tools/touch.ts'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { ViewPager, type ViewPagerProps } from './ViewPager'

type Props = Partial<ViewPagerProps<string>>

const names = ['Adam', 'Bea', 'Carl', 'Dora', 'Emil']

afterEach(() => setLaunchSettings())

async function open(first: Props = {}) {
  const pager = createRef<ViewPager<string>>()
  // Later props lie over the first ones, but not over those of an earlier redraw: what a redraw
  // leaves out falls back to `first` or the default.
  const draw = (props: Props) => (
    <View style={{ height: 400, width: 400 }}>
      <ViewPager ref={pager} data={names} renderPage={name => <Text>{name}</Text>} {...first} {...props} />
    </View>
  )
  const { rerender, container } = await render(draw({}))
  return {
    pager: pager.current as ViewPager<string>,
    container,
    redraw: (props: Props) => rerender(draw(props)),
  }
}

/**
 * 300 pixels to the left in a box 400 wide, which leads to the following page when pages run from
 * left to right.
 */
const swipe = () => drag([{ from: { x: 350, y: 200 }, to: { x: 50, y: 200 } }])
/**
 * Looks twice, 400 ms apart, so that a page that only passes by during a scroll doesn't count.
 */
const expectInView = async (name: string) => {
  await expect.element(page.getByText(name)).toBeInViewport()
  await pause(400)
  await expect.element(page.getByText(name)).toBeInViewport()
}

// With one neighbour around page 2, pages 1 to 3 have content and 0 and 4 a spinner. Only the page
// next to the built ones gets a spinner: around page 0 that is page 2, while 3 and 4 stay empty.
test.each([
  [1, 2, ['', 'Bea', 'Carl', 'Dora', ''], [0, 4]],
  [1, 0, ['Adam', 'Bea', '', '', ''], [2]],
  [0, 2, ['', '', 'Carl', '', ''], [1, 3]],
])('with %i neighbours on each side of page %i it builds %j', async (count, startPage, built, waiting) => {
  const { pager } = await open({ numberOfRenderPages: count, startPage })
  const pages = [...(pager.getRef() as unknown as HTMLElement).children]
  expect(pages.map(element => element.textContent)).toEqual(built)
  const spinners = pages.map(element => element.querySelector('[role=progressbar]'))
  expect([...spinners.keys()].filter(position => spinners[position])).toEqual(waiting)
  // Turning costs battery, and nobody sees these.
  const isTurning = () => spinners.some(spinner => spinner?.checkVisibility({ contentVisibilityAuto: true }))
  // `contentVisibilityAuto` makes a spinner count as unseen while the browser skips its contents.
  // The browser settles that as it renders, hence the poll.
  await expect.poll(isTurning).toBe(false)
})

test('a page keeps its content until the reader has been away, unless all are wanted anew', async () => {
  const renderPage = vi.fn((name: string) => <Text>{name}</Text>)
  const { redraw } = await open({ renderPage })
  await redraw({ data: ['Zoe', ...names] })
  // Zoe has moved everyone up by one, yet the calls are still those of the first draw.
  expect(renderPage.mock.calls).toEqual([
    ['Adam', 0],
    ['Bea', 1],
  ])
  await redraw({ data: ['Zoe', ...names], skipChildMemo: true })
  // Now pages 0 and 1 are built again, Zoe and then Adam, who has index 1.
  expect(renderPage.mock.lastCall).toEqual(['Adam', 1])
})

test('a new start page moves the pager, and one that stays behind brings it back', async () => {
  const onPageChange = vi.fn()
  const { redraw } = await open({ startPage: 1, onPageChange })
  await redraw({ startPage: 3 })
  await expectInView('Dora')
  await swipe()
  await expectInView('Emil')
  // The page it opens at, 1, is not reported; the move by prop and the swipe are.
  await vi.waitFor(() => expect(onPageChange.mock.calls).toEqual([[3], [4]]))
  await redraw({ startPage: 4 })
  // The last of five pages has index 4, so 5 leads nowhere and Emil stays.
  await redraw({ startPage: 5 })
  await expectInView('Emil')
  await redraw({ startPage: 3, indicatorsColor: 'red' })
  await expectInView('Dora')
})

test('the start page is in view also when the pages come later', async () => {
  // Page 3 doesn't exist yet, so the pager has to remember it until the data comes.
  const { redraw } = await open({ data: [], startPage: 3 })
  await redraw({ data: names })
  await expectInView('Dora')
})

test.each<[boolean, string]>([
  [false, 'Dora'],
  [true, 'Bea'],
])('next leads to the right, also when pages run from right to left (%s)', async (rightToLeft, next) => {
  setLaunchSettings({ rightToLeft })
  const { pager } = await open({ startPage: 2 })
  // From Carl at index 2 the page on the right is Dora, index 3, or Bea, index 1, when pages run
  // from right to left.
  pager.scrollToNext()
  await expectInView(next)
  pager.scrollToPrev()
  await expectInView('Carl')
})

test('pages can keep the reader from swiping', async () => {
  const { pager } = await open()
  pager.toggleState(false)
  await pause(400)
  await swipe()
  await expectInView('Adam')
  // The same swipe has to work now, which shows that it was the lock that stopped it before.
  pager.toggleState(true)
  await pause(400)
  await swipe()
  await expectInView('Bea')
})

test('who hears the pages turns them by buttons that show only while they have the focus', async () => {
  await open({ startPage: 3, hasTurnButtons: true })
  const next = page.getByRole('button', { name: 'Next article' })
  const width = () => next.element().getBoundingClientRect().width
  expect(width()).toBe(1)
  ;(next.element() as HTMLElement).focus()
  await expect.poll(width).toBeGreaterThan(40)
  // The first Enter goes from Dora to Emil, the last page; the second must change nothing. The
  // button stays mounted at the end, so it can keep the focus.
  for (const name of ['Emil', 'Emil']) {
    await userEvent.keyboard('{Enter}')
    await expectInView(name)
  }
  await expect.element(next).toHaveFocus()
  // The button for going back stands just before this one in the tab order.
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}{Enter}')
  await expectInView('Dora')
})

test.each([false, true])('on e-ink two arrows turn the pages (from right to left: %s)', async rightToLeft => {
  setLaunchSettings({ eInk: true, rightToLeft })
  const { pager } = await open({ data: names.slice(0, 2) })
  // Even when swiping is allowed explicitly, e-ink keeps it off.
  pager.toggleState(true)
  await pause(400)
  await swipe()
  await expectInView('Adam')
  const back = page.getByRole('button', { name: 'Go back' })
  const next = page.getByRole('button', { name: 'Go next' })
  // The second round shows that an arrow hidden at one end comes back after a turn. Buttons are
  // found by label, so the steps hold for both directions.
  for (const _ of [1, 2]) {
    await next.click()
    await expectInView('Bea')
    await expect.element(next).not.toBeInTheDocument()
    await back.click()
    await expectInView('Adam')
    await expect.element(back).not.toBeInTheDocument()
  }
})

test('a dot for each page shows which one is in view', async () => {
  const { container, redraw } = await open({ showIndicators: true, startPage: 1 })
  // Dots have neither role nor text, so they are recognised by their computed size and radius.
  const dots = () =>
    [...container.querySelectorAll('*')]
      .map(element => getComputedStyle(element))
      .filter(({ width, borderTopLeftRadius }) => width === '8px' && borderTopLeftRadius === '4px')
      .map(({ backgroundColor }) => backgroundColor)
  const [black, white, red] = ['rgb(0, 0, 0)', 'rgb(255, 255, 255)', 'rgb(255, 0, 0)']
  expect(dots()).toEqual([black, white, black, black, black])
  // The colour applies to the other dots only; the one in view stays white.
  await redraw({ showIndicators: true, startPage: 1, indicatorsColor: 'red' })
  expect(dots()).toEqual([red, white, red, red, red])
  await redraw({ data: ['Adam'], showIndicators: true })
  expect(dots()).toEqual([])
})
