/*
 * Lets numbers move through the page's own animation frames and compares what is drawn, told and
 * scheduled. Most tests start a change, wait for one or more frames and then read the element's
 * style or the recorded calls. The spies on window functions are undone after each test, so none
 * reaches the next.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { clock } from './Clock.ts'

const nextFrame = () => new Promise(requestAnimationFrame)

afterEach(() => vi.restoreAllMocks())

test('a bound view follows a number along its curve and ends exactly at its target', async () => {
  const view = document.createElement('div')
  const x = clock.number(100)
  const drawn: number[] = []
  clock.bind(view, [x], () => ({ translateX: x.value, opacity: x.value / 200, height: x.value }))
  expect(view.style.translate).toBe('100px')
  // Listens after the view was bound, and computations run in that order, so it reads what this
  // frame has just drawn.
  x.listen(() => drawn.push(Number.parseFloat(view.style.translate)))

  const finished = await new Promise(onEnd => {
    x.animate({ to: 200, duration: 120, easing: progress => progress ** 2, onEnd })
  })
  expect(finished).toBe(true)
  await nextFrame()
  expect(view.style).toMatchObject({ translate: '200px', opacity: '1', height: '200px' })
  expect(drawn).toEqual(drawn.toSorted((a, b) => a - b))
  expect(drawn.filter(value => value > 100 && value < 150).length).toBeGreaterThan(1)
})

test.each([
  ['stopped', (x: ReturnType<typeof clock.number>) => x.stop()],
  ['set', (x: ReturnType<typeof clock.number>) => x.set(5)],
  ['sent elsewhere', (x: ReturnType<typeof clock.number>) => x.animate({ to: 5, duration: 0 })],
])('an animation whose number is %s ends unfinished, once', async (_, interrupt) => {
  const x = clock.number(0)
  const onEnd = vi.fn()
  x.animate({ to: 100, duration: 1000, onEnd })
  // The first frame may have begun before the animation did, and then leaves the number at 0. The
  // second moves it.
  await nextFrame()
  await nextFrame()
  interrupt(x)
  expect(onEnd.mock.calls).toEqual([[false]])
  await nextFrame()
  const rest = x.value
  await nextFrame()
  expect(x.value).toBe(rest)
  expect(onEnd).toHaveBeenCalledOnce()
})

test('all changes of a frame are drawn together, computed numbers included', async () => {
  const [left, right, sum] = [clock.number(1), clock.number(2), clock.number(3)]
  const view = document.createElement('div')
  const style = vi.fn(() => ({ width: sum.value }))
  // Registered before the view is bound, so the sum is set in time to be drawn in the same frame:
  // 20 + 30 = 50. The style is asked for twice, once on binding and once for all three changes.
  clock.watch([left, right], () => sum.set(left.value + right.value))
  clock.bind(view, [left, sum], style)
  left.set(10)
  left.set(20)
  right.set(30)
  await nextFrame()
  expect(view.style.width).toBe('50px')
  expect(style).toHaveBeenCalledTimes(2)
})

test('asks for frames only while something moves, and outlives a failing step', async () => {
  const report = vi.spyOn(window, 'reportError').mockReturnValue()
  const x = clock.number(0)
  clock.run(() => {
    throw new Error('broken')
  })
  await new Promise(onEnd => x.animate({ to: 1, duration: 50, onEnd }))
  expect(report).toHaveBeenCalledOnce()

  await nextFrame()
  const request = vi.spyOn(window, 'requestAnimationFrame')
  // A timer does the waiting, as `nextFrame` would itself ask for a frame and be counted.
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(request).not.toHaveBeenCalled()
})
