/*
 * Lays fingers and turns wheels on a view and compares the records that `watchGestures` tells with
 * the way they went. Most tests send events of their own through `open`, which are handled before
 * the call returns; some drag with the browser's fingers, where its own scrolling and clicks take
 * part. Places are sent as the page counts them and told from the view's corner, so 50 and 100
 * less.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { drag as dragForReal } from '../../../tools/touch.ts'
import { GestureState, type PanRecord, type PinchRecord, watchGestures } from './gestures.ts'

const { BEGAN, ACTIVE, END, FAILED } = GestureState

// A busy machine would take every touch for a long one.
beforeEach(() => {
  // Only these two are faked. Frames, `performance.now` and the time stamps of events go on for
  // real, and the test of a finger's speed needs them.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
})

/** A view with its corner at 50, 100, and what was done on it. */
function open(options?: Parameters<typeof watchGestures>[2]) {
  const view = document.createElement('div')
  view.style.cssText = 'position:fixed;left:50px;top:100px;width:300px;height:400px'
  document.body.append(view)
  const pans: PanRecord[] = []
  const pinches: PinchRecord[] = []
  const taps: string[] = []
  const tell = (name: string) => (place: { x: number; y: number }) => {
    taps.push(`${name} ${place.x} ${place.y}`)
  }
  const onTouch = vi.fn()
  const stop = watchGestures(
    view,
    {
      onPan: pan => pans.push(pan),
      onPinch: pinch => pinches.push(pinch),
      onTouch,
      onSingleTap: tell('single'),
      onDoubleTap: tell('double'),
      onTwoFingersTap: tell('two fingers'),
      onLongPress: tell('long'),
    },
    options,
  )
  onTestFinished(() => {
    stop()
    view.remove()
  })
  const finger = (pointerId: number) => {
    // Sent to the view, but moves and lifts are listened to on the document: without `bubbles`
    // they would never get there.
    const send = (type: string) => (clientX: number, clientY: number) =>
      view.dispatchEvent(new PointerEvent(type, { pointerId, clientX, clientY, bubbles: true }))
    return { down: send('pointerdown'), move: send('pointermove'), up: send('pointerup') }
  }
  return { view, pans, pinches, taps, onTouch, first: finger(1), second: finger(2) }
}

/**
 * Leaves one of each run of equal states, as the number of moves doesn't matter: BEGAN, ACTIVE,
 * ACTIVE, END becomes BEGAN, ACTIVE, END.
 */
const statesOf = (records: { state: number }[]) =>
  records.map(({ state }) => state).filter((state, index, states) => state !== states[index - 1])

test('a real finger drags', async () => {
  const { pans, pinches, onTouch } = open()
  await dragForReal([{ from: { x: 300, y: 200 }, to: { x: 200, y: 200 } }], { steps: 20 })
  expect(statesOf(pans)).toEqual([BEGAN, ACTIVE, END])
  const moves = pans.filter(({ state }) => state === ACTIVE)
  expect(moves.at(-1)?.translationX).toBeLessThan(-80)
  expect(moves.at(-1)?.velocityX).toBeLessThan(0)
  // The last record still has the way of the drag, because the state before it was ACTIVE.
  expect(pans.at(-1)).toMatchObject({ oldState: ACTIVE, translationX: moves.at(-1)?.translationX })
  expect(pinches).toEqual([])
  expect(onTouch.mock.calls).toEqual([[true], [false]])
})

test('a drag from a button over the view is the view’s, a tap the button’s', async () => {
  const { pans, taps } = open({ hasButtons: true })
  const button = document.createElement('button')
  button.style.cssText = 'position:fixed;left:280px;top:180px;width:50px;height:50px'
  const onClick = vi.fn()
  button.addEventListener('click', onClick)
  document.body.append(button)
  onTestFinished(() => button.remove())

  const place = { x: 300, y: 200 }
  // The browser takes none that still stops what an earlier finger has thrown.
  await vi.waitFor(async () => {
    // A finger on the button is only remembered until it has gone more than 8 pixels. This one
    // goes nowhere, so the view hears nothing of it.
    await dragForReal([{ from: place, to: place }], { steps: 1 })
    expect(onClick).toHaveBeenCalled()
  })
  expect(pans).toEqual([])
  onClick.mockClear()
  await dragForReal([{ from: place, to: { x: 200, y: 200 } }], { steps: 20 })
  // Once the finger is beyond that, its remembered pointerdown is handled as if it had come on the
  // view. So BEGAN comes first here, too, and the way counts from the button.
  expect(statesOf(pans)).toEqual([BEGAN, ACTIVE, END])
  expect(pans.at(-1)?.translationX).toBeLessThan(-80)
  expect(onClick).not.toHaveBeenCalled()
  expect(taps).toEqual([])
})

test('right after a throw a button takes the next tap', async () => {
  open()
  const button = document.createElement('button')
  button.style.cssText = 'position:fixed;left:100px;top:550px;width:50px;height:50px'
  const onClick = vi.fn()
  button.addEventListener('click', onClick)
  document.body.append(button)
  onTestFinished(() => button.remove())
  // The view ends at 500 and the button lies below it, so the tap doesn't pass through the view's
  // listeners. What they do to the touchmove events of this drag decides whether the browser still
  // has a throw going on.
  await dragForReal([{ from: { x: 340, y: 200 }, to: { x: 60, y: 200 } }], { steps: 5, isThrow: true })
  const place = { x: 120, y: 570 }
  await dragForReal([{ from: place, to: place }], { steps: 0 })
  await vi.waitFor(() => expect(onClick).toHaveBeenCalled())
})

// The first 8 pixels are taken off however the moves are cut up. Slow: 10 to the left is beyond
// the slop, the start is put at -8, and -10, -20 and -100 give -2, -12 and -92. At once: -100 also
// puts the start at -8, which gives -92.
test.each([
  ['slow', [290, 280, 200], [-2, -12, -92]],
  ['told of once', [200], [-92]],
])('a finger that is %s drags all its way but what fingers tremble by', (_, places, translations) => {
  const { pans, first } = open()
  first.down(300, 200)
  for (const x of places) first.move(x, 200)
  const moves = pans.filter(({ state }) => state === ACTIVE)
  // The start comes from a division, so the ways can be off by a tiny fraction.
  expect(moves.map(({ translationX }) => Math.round(translationX))).toEqual(translations)
})

test('two fingers pull and move at once, and one that is left drags on', () => {
  const { pans, pinches, first, second } = open()
  first.down(180, 250)
  second.down(220, 250)
  first.move(176, 250)
  second.move(224, 250)
  // The fingers are 48 apart now. Their mean distance from the middle went from 20 to 24, more
  // than the slop of 3, so the pinch has begun at scale 1, and the drag with it, though the middle
  // is back where it was.
  const start = pans.at(-1)?.translationX ?? 0
  first.move(136, 250)
  second.move(304, 250)
  expect(statesOf(pinches)).toEqual([BEGAN, ACTIVE])
  expect(pinches.at(-1)).toMatchObject({ focalX: 170, focalY: 150, numberOfPointers: 2 })
  // From 48 apart to 168, in two steps that are multiplied: 88 / 48, then 168 / 88.
  expect(pinches.at(-1)?.scale).toBeCloseTo(168 / 48)
  const moved = pans.at(-1)?.translationX as number
  // The middle went from 200 to 170 and on to 220.
  expect(moved - start).toBe(20)

  second.up(304, 250)
  expect(pinches.at(-1)).toMatchObject({ state: END, oldState: ACTIVE, numberOfPointers: 1 })
  // Only moves add to the way. That the middle jumped to the finger that is left counts for
  // nothing, so this adds just its own 10.
  first.move(126, 250)
  expect(pans.at(-1)).toMatchObject({ state: ACTIVE, translationX: moved - 10 })
  second.down(200, 250)
  expect(pinches.at(-1)).toMatchObject({ state: BEGAN, oldState: 0, scale: 1 })
  // Lifted before the fingers spread, so this pinch was never ACTIVE and fails instead of ending.
  second.up(200, 250)
  expect(pinches.at(-1)?.state).toBe(FAILED)
  first.up(126, 250)
  expect(pans.at(-1)).toMatchObject({ state: END, translationX: moved - 10 })
})

test('a finger that stops before it is lifted has lost its speed', async () => {
  const { pans, first } = open()
  const frame = () => new Promise(requestAnimationFrame)
  first.down(300, 200)
  for (const x of [250, 200, 150]) {
    await frame()
    first.move(x, 200)
  }
  const fast = pans.at(-1)?.velocityX as number
  const start = performance.now()
  // Waits in real time without a move, as the speed is reckoned from the time stamps.
  while (performance.now() - start < 500) await frame()
  first.up(150, 200)
  // Lifting tells one more ACTIVE record, with the speed up to that moment: a way made in 50 ms is
  // then spread over some 550. The END record after it has speed 0 and would prove nothing.
  const last = pans.findLast(({ state }) => state === ACTIVE)?.velocityX as number
  expect(fast).toBeLessThan(0)
  expect(last / fast).toBeLessThan(0.4)
})

test('taps are told apart, each with its place in the view', () => {
  const { taps, pans, first, second } = open()
  const tap = (x: number, y: number) => {
    first.down(x, y)
    first.up(x, y)
  }
  tap(150, 200)
  // A single tap is told only when no second one has followed, so time must pass first.
  expect(taps).toEqual([])
  vi.advanceTimersByTime(300)
  tap(150, 200)
  tap(152, 201)
  first.down(200, 300)
  second.down(240, 300)
  first.up(200, 300)
  second.up(240, 300)
  first.down(100, 300)
  vi.advanceTimersByTime(600)
  first.up(100, 300)
  // A double tap has the place of its second tap, and one of two fingers their middle: 200 and 240
  // on the page give 220, which is 170 in the view.
  expect(taps).toEqual(['single 100 100', 'double 102 101', 'two fingers 170 200', 'long 50 200'])
  expect(pans.at(-1)?.state).toBe(FAILED)
})

test('a tap counts also when a drag follows at once', () => {
  const { taps, first } = open()
  first.down(150, 200)
  first.up(150, 200)
  first.down(150, 200)
  first.move(250, 200)
  // No time has passed on the faked clock: the drag itself settles that no second tap will come.
  expect(taps).toEqual(['single 100 100'])
  first.up(250, 200)
  vi.advanceTimersByTime(1000)
  expect(taps.length).toBe(1)
})

test('a trackpad pinches and drags like two fingers, one after the other', () => {
  const { view, pinches, pans, onTouch } = open()
  const turn = (wheel: WheelEventInit) =>
    view.dispatchEvent(new WheelEvent('wheel', { clientX: 150, clientY: 200, cancelable: true, ...wheel }))
  const pinch = { deltaY: -20, ctrlKey: true }
  // `dispatchEvent` returns false when the default was prevented, so the browser itself doesn't
  // zoom the page.
  expect([turn(pinch), turn(pinch), turn(pinch)]).toEqual([false, false, false])
  expect(pinches.at(-1)).toMatchObject({ state: ACTIVE, focalX: 100, focalY: 100, numberOfPointers: 2 })
  // Each turn multiplies the scale by exp(20 * 0.01), and three of them make exp(0.6).
  expect(pinches.at(-1)?.scale).toBeCloseTo(Math.exp(0.6))

  // Without `ctrlKey` the turns are a drag. The first one ends the pinch at once, without waiting
  // for its timer.
  for (const deltaX of [10, 30]) turn({ deltaX, deltaY: 5 })
  expect(pinches.at(-1)?.state).toBe(END)
  expect(pans.at(-1)).toMatchObject({ state: ACTIVE, translationX: -40, translationY: -10, velocityX: 0 })
  // A wheel has no lift: its drag ends when 150 ms go by without a turn.
  vi.advanceTimersByTime(500)
  expect(pans.at(-1)).toMatchObject({ state: END, translationX: -40 })
  turn({ deltaX: 1 })
  // The drag before ended at -40, and a new one counts from there.
  expect(pans.at(-1)?.translationX).toBe(-1)
  // The pinch, the drag and the last turn each begin a touch. The last one is still going on, so
  // no false follows it.
  expect(onTouch.mock.calls.flat()).toEqual([true, false, true, false, true])
})
