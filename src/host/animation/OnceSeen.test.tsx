/*
 * Draws places in a real page and moves them in and out of view, by another window size, a dialog,
 * a reordered list or a new visit. Whether the content is there, or how often its frame has
 * loaded, tells whether the place has filled, stayed or emptied. The pauses give the observers
 * time to act, where a test expects that nothing happens.
 */
import { useEffect, useEffectEvent, useRef } from 'react'
import { Text, View, type ViewInstance } from 'react-native'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../tools/pause'
import { FocusScope } from '../modal/FocusScope'
import { OnceSeen } from './OnceSeen'
import { useSeenAgain, visits } from './visits'

// The place lies 500 down, below a window 400 high, and the turn to 800 brings it into view. The
// sizes that follow take 1200 ms together, longer than the 1000 that a turn is waited out, so each
// must begin the wait anew.
test('what a turn of the device brings into view for a moment wasn’t seen', async () => {
  await page.viewport(800, 400)
  const draw = (top: number) => (
    <View style={{ paddingTop: top }}>
      <OnceSeen style={{ height: 100 }}>
        <Text>Buy</Text>
      </OnceSeen>
    </View>
  )
  const { rerender } = await render(draw(500))
  // Or while a mouse makes the window larger.
  for (const height of [800, 810, 820, 830]) {
    await page.viewport(400, height)
    await pause(300)
  }
  // Leaves the view 300 ms after the last size, while the wait still runs. The pause outlasts it,
  // and the second look must find nothing.
  await rerender(draw(3000))
  await pause(1200)
  expect(page.getByText('Buy').query()).toBeNull()
  await rerender(draw(0))
  await expect.element(page.getByText('Buy')).toBeVisible()
})

// The place is in view from the start, so nothing but the dialog can keep it empty. Once that
// goes, no scrolling or resizing helps: the end of the cover itself must cause another look.
test('what lies under a dialog waits until that has closed', async () => {
  const draw = (isAsked: boolean) => (
    <View>
      <View>
        <OnceSeen style={{ height: 100 }}>
          <Text>Buy</Text>
        </OnceSeen>
      </View>
      {isAsked && <FocusScope aria-label="Question" />}
    </View>
  )
  const { rerender } = await render(draw(true))
  await pause(300)
  expect(page.getByText('Buy').query()).toBeNull()
  await rerender(draw(false))
  await expect.element(page.getByText('Buy')).toBeVisible()
})

/** As web views make theirs. */
function Frame({ onLoad }: { onLoad(): void }) {
  const place = useRef<HTMLDivElement>(null)
  // Each drawing passes a new `onLoad`. The effect runs once and still calls the latest, whereas
  // depending on it would make a new frame, and a further load, at each drawing.
  const load = useEffectEvent(onLoad)
  useEffect(() => {
    const frame = document.createElement('iframe')
    frame.srcdoc = 'Buy'
    frame.addEventListener('load', () => load())
    place.current?.append(frame)
    return () => frame.remove()
  }, [])
  return <div ref={place} />
}

/** A list in which an advertisement stands below other items, and what it has loaded so far. */
async function showList() {
  // Each load adds its own number, so [1, 2] means that the frame has loaded twice.
  const loads: number[] = []
  const draw = (items: string[], top = 0) => (
    <View style={{ height: 400, overflow: 'scroll' }}>
      <View style={{ marginTop: -top }}>
        {items.map(item =>
          item === 'ad' ? (
            <OnceSeen key={item} style={{ height: 100 }}>
              <Frame onLoad={() => loads.push(loads.length + 1)} />
            </OnceSeen>
          ) : (
            <View key={item} style={{ height: 300 }} />
          ),
        )}
      </View>
    </View>
  )
  const { rerender } = await render(draw(['a', 'ad', 'b', 'c']))
  await expect.poll(() => loads.length).toBe(1)
  return { loads, show: (items: string[], top?: number) => rerender(draw(items, top)) }
}

// React leaves `b` and `c` where they are and moves `a` and `ad` behind them, so it is the frame's
// own place that moves in the document. It ends 900 down, out of view, and still must neither
// empty nor load again.
test('what others pass on their way up a list stays as it is', async () => {
  const { loads, show } = await showList()
  await show(['b', 'c', 'a', 'ad'])
  await pause(300)
  expect(loads).toEqual([1])
})

test('where browsers would load it anew, it waits until it is seen again', async () => {
  const { moveBefore } = Element.prototype
  // Without this method a moved frame loses its page. It is put back when the test ends, as the
  // prototype is shared by the tests that follow.
  Reflect.deleteProperty(Element.prototype, 'moveBefore')
  onTestFinished(() => {
    Element.prototype.moveBefore = moveBefore
  })
  const { loads, show } = await showList()
  await show(['b', 'c', 'a', 'ad'])
  await pause(300)
  expect(loads).toEqual([1])
  // Moves the content up by 700, so the advertisement at 900 stands at 200 in a list 400 high, and
  // loads a second time.
  await show(['b', 'c', 'a', 'ad'], 700)
  await expect.poll(() => loads).toEqual([1, 2])
})

test('a new visit begins with an empty place, until it is seen', async () => {
  const { loads, show } = await showList()
  // The advertisement goes from 300 to -400, out of view but still loaded. The new visit then
  // empties its place, and nothing fills it until it is back at 300.
  await show(['a', 'ad', 'b', 'c'], 700)
  visits.begin()
  await pause(300)
  expect(loads).toEqual([1])
  await show(['a', 'ad', 'b', 'c'])
  await expect.poll(() => loads).toEqual([1, 2])
})

function Banner({ renew }: { renew(): void }) {
  const place = useRef<ViewInstance>(null)
  useSeenAgain(place, renew)
  return <Text ref={place}>Buy</Text>
}

test('in a new visit, what could load anew by itself has gone before it is seen again', async () => {
  const renew = vi.fn()
  await render(
    <OnceSeen style={{ height: 100 }}>
      <Banner renew={renew} />
    </OnceSeen>,
  )
  const banner = page.getByText('Buy')
  await expect.element(banner).toBeVisible()
  // The place empties within this call, so the next check asks once and doesn't wait. The banner
  // that comes back is a new one, and `renew` on the old one would have loaded it twice.
  visits.begin()
  // React can be busy for long when the reader comes back.
  expect(banner.query()).toBeNull()
  await expect.element(banner).toBeVisible()
  expect(renew).not.toHaveBeenCalled()
})
