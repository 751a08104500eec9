/*
 * Drags fingers over scroll views and lists rendered in a real browser, then reads scroll offsets,
 * element places and the events that were told. Most content is rows of 100 points, so the
 * expected offsets can be worked out from the number of rows and the height of the view. A gesture
 * goes on after its last touch, as the view glides or snaps, so the checks wait a fixed time where
 * nothing may happen and poll where something must.
 */
import { createRef, useState } from 'react'
import {
  FlatList,
  type FlatList as FlatListInstance,
  RefreshControl,
  type ScrollEvent,
  ScrollView,
  Text,
  View,
} from 'react-native'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause.ts'
import { drag, liftFingers } from '../../../../tools/touch.ts'
import { stillness } from '../../animation/stillness.ts'
import { device } from '../../device/Device.ts'

/**
 * Each row is 100 high, so ten rows in a view of 200 leave 800 to scroll.
 */
const rows = (count: number) =>
  [...Array(count).keys()].map(row => <View key={row} style={{ height: 100 }} />)
/**
 * One finger that starts at (100, 100). A positive way goes down, which pulls the content towards
 * its start; a negative one scrolls on.
 */
const pull = (way: number) => [{ from: { x: 100, y: 100 }, to: { x: 100, y: 100 + way } }]
/**
 * Goes by the computed style, so it also finds scroll views without a label or role, outer ones
 * before those inside them. One that scrolls only sideways isn't found.
 */
const scrollersIn = (container: Element) =>
  [...container.querySelectorAll('*')].filter(element => getComputedStyle(element).overflowY === 'auto')

// The first swipe lies within the inner view, which fills the top 200 points. Its rest must not
// reach the handler of the outer one. The second starts at 350, below the inner view, and moves
// the outer one.
test('tells once where a swipe has come to rest', async () => {
  const onRest = vi.fn()
  const { container } = await render(
    <ScrollView
      style={{ height: 400 }}
      onMomentumScrollEnd={event => onRest(event.nativeEvent.contentOffset.y)}
    >
      <ScrollView style={{ height: 200 }}>{rows(10)}</ScrollView>
      {rows(30)}
    </ScrollView>,
  )
  const [outer, inner] = scrollersIn(container)
  await drag(pull(-80))
  await pause(300)
  expect(inner?.scrollTop).toBeGreaterThan(50)
  expect(onRest).not.toHaveBeenCalled()

  await drag([{ from: { x: 100, y: 350 }, to: { x: 100, y: 210 } }])
  await pause(300)
  expect(onRest.mock.calls).toEqual([[outer?.scrollTop]])
  expect(outer?.scrollTop).toBeGreaterThan(100)
})

// Fourteen rows make 1400, so a view of 800 can scroll to 600 at most. After a way of 200 the
// nearest stop is 250, and after 60 it is the start, which is a stop though the offsets don't name
// it. A way of 700 ends at 600, not at 500: the end is a stop too.
test.each([
  ['to the nearest offset', -200, 250],
  ['back to the start', -60, 0],
  ['to the very end', -700, 600],
])('snaps %s', async (_, way, end) => {
  const { container } = await render(
    <ScrollView style={{ height: 800 }} snapToOffsets={[250, 500]}>
      {rows(14)}
    </ScrollView>,
  )
  const scroller = container.firstElementChild as HTMLElement
  // A finger that rests before it lets go throws nothing.
  await drag([{ from: { x: 100, y: 750 }, to: { x: 100, y: 750 + way } }], { lift: false })
  await pause(300)
  await liftFingers()
  await vi.waitFor(() => expect(scroller.scrollTop).toBe(end))
})

// The odd height makes offsets that aren't whole. Six rows leave 600 - 300.4 = 299.6 to scroll,
// just short of the stop at 300.4, and the event must still say 300.
test('a swipe tells where it was let go and where it rests', async () => {
  const told: [string, number][] = []
  const tell = (name: string) => (event: ScrollEvent) => told.push([name, event.nativeEvent.contentOffset.y])
  await render(
    <ScrollView
      style={{ height: 300.4 }}
      snapToOffsets={[300.4]}
      onScrollEndDrag={tell('let go')}
      onMomentumScrollEnd={tell('rests')}
    >
      {rows(6)}
    </ScrollView>,
  )
  await drag([{ from: { x: 100, y: 290 }, to: { x: 100, y: 10 } }], { steps: 3 })
  // The scroll events have disturbed the stillness, and it comes back when the view rests, just
  // before the handler is told.
  expect(stillness.isStill()).toBe(false)
  await vi.waitFor(() => expect(told.at(-1)).toEqual(['rests', 300]))
  expect(told.map(([name]) => name)).toEqual(['let go', 'rests'])
  await expect.poll(stillness.isStill).toBe(true)
})

/**
 * Keeps `refreshing` on after a pull until someone presses "Done", so a test can look at the
 * spinner for as long as it needs.
 */
function News({ onRefresh }: { onRefresh: () => void }) {
  const [refreshing, setRefreshing] = useState(false)
  const refresh = () => {
    onRefresh()
    setRefreshing(true)
  }
  return (
    <ScrollView
      style={{ height: 400 }}
      refreshControl={<RefreshControl refreshing={refreshing} onRefresh={refresh} colors={['#ff0000']} />}
    >
      <Text onPress={() => setRefreshing(false)}>Done</Text>
      {rows(30)}
    </ScrollView>
  )
}

test('the places to stop stay the same when all pages get another height: the browser follows the one at which it rests', async () => {
  const pages = (height: number) => (
    <ScrollView style={{ height }} snapToOffsets={[height, 2 * height]}>
      {[0, 1, 2, 3].map(page => (
        <View key={page} style={{ height }} />
      ))}
    </ScrollView>
  )
  const { container, rerender } = await render(pages(400))
  // A stop may get its alignment from an inline style or from a generated class, so both are
  // looked for.
  const stops = () => [
    ...container.querySelectorAll<HTMLElement>('[style*=snap-align], [class*=scrollSnapAlign]'),
  ]
  // Taken before the new height and measured after it: elements that had been replaced would no
  // longer be in the page and would all say 0.
  const before = stops()
  await rerender(pages(150))
  // Four pages of 150 make 600. The stops are the start, the two offsets 150 and 300, and a last
  // one a single point before the end.
  expect(before.map(stop => stop.offsetTop)).toEqual([0, 150, 300, 599])
  expect(stops().every((stop, place) => stop === before[place])).toBe(true)
})

test('a list that runs from the right opens, scrolls and reports from its start', async () => {
  vi.spyOn(device, 'isRTL').mockReturnValue(true)
  const [list, onScroll] = [createRef<FlatListInstance<number>>(), vi.fn()]
  const { container } = await render(
    <View {...{ dir: 'rtl' }} style={{ width: 300 }}>
      <FlatList
        ref={list}
        horizontal
        data={[...Array(50).keys()]}
        initialScrollIndex={20}
        getItemLayout={(_, index) => ({ index, length: 100, offset: 100 * index })}
        onScroll={event => onScroll(event.nativeEvent.contentOffset.x)}
        scrollEventThrottle={1}
        renderItem={({ item }) => <Text style={{ width: 100 }}>{`row ${item}`}</Text>}
      />
    </View>,
  )
  const isInView = (text: string) => {
    const row = [...container.querySelectorAll('[dir=auto]')].find(row => row.textContent === text)
    // A row that the list hasn't drawn counts as out of view, by the -1.
    const { left = -1 } = row?.getBoundingClientRect() ?? {}
    return left >= 0 && left < 300
  }
  await vi.waitFor(() => expect(isInView('row 20')).toBe(true))
  list.current?.scrollToIndex({ index: 40, animated: false })
  await vi.waitFor(() => expect(isInView('row 40')).toBe(true))
  // Row 40 starts at 40 * 100. The browser counts `scrollLeft` below zero from the right, so the
  // event must turn -4000 into 4000.
  await vi.waitFor(() => expect(onScroll).toHaveBeenLastCalledWith(4000))
  vi.restoreAllMocks()
})

test('a pull refreshes only when it is long enough and begins at the top', async () => {
  const onRefresh = vi.fn()
  const screen = await render(<News onRefresh={onRefresh} />)
  const scroller = screen.container.firstElementChild as HTMLElement
  // Only a locator: it looks for the spinner when a check uses it, so none has to be there yet.
  const spinner = screen.getByRole('progressbar')

  await drag(pull(60))
  await pause(300)
  expect(onRefresh).not.toHaveBeenCalled()

  // From 200 down, a finger that goes 190 only scrolls the view back towards its top. That way
  // must not count as a pull.
  scroller.scrollTop = 200
  await drag(pull(190))
  await pause(300)
  expect(onRefresh).not.toHaveBeenCalled()
  expect(scroller.scrollTop).toBeLessThan(100)

  scroller.scrollTop = 0
  // The way is long enough here, but the finger still holds: the refresh waits until it lets go.
  await drag(pull(200), { lift: false })
  expect(onRefresh).not.toHaveBeenCalled()
  await liftFingers()
  await vi.waitFor(() => expect(onRefresh).toHaveBeenCalledOnce())
  await expect.element(spinner).toBeInViewport()
  await screen.getByText('Done').click()
  await expect.element(screen.getByRole('progressbar')).not.toBeInTheDocument()
})

test('a list refreshes by its own property, and one inside it of the same direction scrolls with it', async () => {
  const onRefresh = vi.fn()
  const { container } = await render(
    <FlatList
      style={{ height: 400 }}
      data={[1, 2, 3]}
      refreshing={false}
      onRefresh={onRefresh}
      renderItem={() => <FlatList data={[1, 2]} renderItem={() => <View style={{ height: 100 }} />} />}
    />,
  )
  await drag(pull(200))
  expect(onRefresh).toHaveBeenCalledOnce()
  // The inner lists run in the same direction and so get no scroll view of their own; the outer
  // one is the only scroller left.
  expect(scrollersIn(container)).toHaveLength(1)
})

// "Sport" is 90 high and starts at 0. After it and two rows "Town" starts at 290, as the child
// with index 3, since the rows count one by one.
test('a header makes way for the next one, also when it is the taller one', async () => {
  const header = (label: string, height: number) => <Text style={{ height }}>{label}</Text>
  const screen = await render(
    <ScrollView style={{ height: 300 }} stickyHeaderIndices={[0, 3]}>
      {header('Sport', 90)}
      {rows(2)}
      {header('Town', 40)}
      {rows(9)}
    </ScrollView>,
  )
  const scroller = screen.container.firstElementChild as HTMLElement
  const topOf = (label: string) =>
    screen.getByText(label).element().getBoundingClientRect().top - scroller.getBoundingClientRect().top

  scroller.scrollTop = 150
  await vi.waitFor(() => expect(topOf('Sport')).toBe(0))
  scroller.scrollTop = 230
  // 290 - 230 leaves 60 above "Town", so "Sport" with its 90 has to move up by 30.
  await vi.waitFor(() => expect([topOf('Sport'), topOf('Town')]).toEqual([-30, 60]))
  scroller.scrollTop = 600
  // "Town" now sticks to the top, and "Sport" has moved up by its whole height, so nothing of it
  // looks out beneath the lower header.
  await vi.waitFor(() => expect([topOf('Sport'), topOf('Town')]).toEqual([-90, 0]))
  // On the way back the shift must go to 0 again: 290 - 150 - 90 leaves 50 to spare.
  scroller.scrollTop = 150
  await vi.waitFor(() => expect(topOf('Sport')).toBe(0))
})
