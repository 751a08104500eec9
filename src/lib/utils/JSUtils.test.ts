/*
 * Pins down the edge cases of the value helpers and the rectangle geometry: what counts as empty,
 * how far equality looks, how numbers are cut, which call of a burst goes through and when
 * rectangles overlap. Only the debounce test replaces the clock.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { JSUtils } from './JSUtils'

afterEach(() => vi.useRealTimers())

test.each([
  [undefined, true],
  [null, true],
  ['', true],
  [[], true],
  [{}, true],
  [0, false],
  [false, false],
  [[undefined], false],
  [{ a: undefined }, false],
])('%j is empty: %s', (value, expected) => {
  expect(JSUtils.isEmpty(value)).toBe(expected)
})

test('shallow equality compares one level by identity', () => {
  const list = [1]
  expect(JSUtils.areEqualShallow({ list, x: Number.NaN }, { x: Number.NaN, list })).toBe(true)
  expect(JSUtils.areEqualShallow({ list }, { list: [1] })).toBe(false)
  // Both sides have one key, and both read undefined for it, so only the check that the key exists
  // tells them apart.
  expect(JSUtils.areEqualShallow({ a: undefined }, { b: undefined })).toBe(false)
  expect(JSUtils.areEqualShallow({ a: 1, b: 1 }, { a: 1, b: 2 }, { skipKeys: ['b'] })).toBe(true)
  expect(JSUtils.areEqualShallow(undefined, {})).toBe(false)
})

test('deep equality leaves out keys of the top level only', () => {
  const callback = () => {}
  expect(JSUtils.equals([{ a: [1], callback }], [{ a: [1], callback }])).toBe(true)
  expect(JSUtils.equals({ callback }, { callback: () => {} })).toBe(false)
  expect(JSUtils.areEqualDeep({ a: { t: 1 }, t: 1 }, { a: { t: 1 }, t: 2 }, { skipKeys: ['t'] })).toBe(true)
  expect(JSUtils.areEqualDeep({ a: { t: 1 } }, { a: { t: 2 } }, { skipKeys: ['t'] })).toBe(false)
})

test.each([
  [2.2229, 2.222],
  [-2.2229, -2.222],
  [4.001, 4.001],
  [7, 7],
])('%f is cut to %f', (value, expected) => {
  expect(JSUtils.truncateFloat(value)).toBe(expected)
})

test('of two numbers that may be missing, the smaller one', () => {
  expect(JSUtils.min(2, 1)).toBe(1)
  expect(JSUtils.min(undefined, 1)).toBe(1)
  expect(JSUtils.isNumber(JSUtils.min())).toBe(false)
})

test('a burst of calls counts once, at its beginning or its end', () => {
  vi.useFakeTimers()
  const [first, last] = [vi.fn(), vi.fn()]
  const atStart = JSUtils.debounce(first, 100, { leading: true, trailing: false })
  const atEnd = JSUtils.debounceEventHandler(last, 100)
  // The calls come at 0, 90 and 180 ms, so the burst is still open at 270. Ten more milliseconds
  // end it: atEnd runs with 3, and atStart takes 4 as the beginning of a new burst.
  for (const call of [1, 2, 3]) {
    atStart(call)
    atEnd(call)
    vi.advanceTimersByTime(90)
  }
  expect([first.mock.calls, last.mock.calls]).toEqual([[[1]], []])
  vi.advanceTimersByTime(10)
  atStart(4)
  expect([first.mock.calls, last.mock.calls]).toEqual([[[1], [4]], [[3]]])
})

test('rectangles that only touch do not overlap', () => {
  const rect = { start: 0, top: 0, width: 10, height: 10 }
  // The overlap is 2 wide, from 8 to 10, and 5 high, from 0 to 5.
  expect(JSUtils.intersectArea(rect, { ...rect, start: 8, top: -5 })).toBe(10)
  expect(JSUtils.intersectRect(rect, { ...rect, start: 10 })).toBe(false)
  // Width and height both come out as -10; without the check of their signs the area would be 100.
  expect(JSUtils.intersectArea(rect, { ...rect, start: 20, top: 20 })).toBe(0)
  expect(JSUtils.isValidRect({ ...rect, width: Number.POSITIVE_INFINITY })).toBe(false)
})
