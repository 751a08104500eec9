/*
 * Checks which definition CssStyle picks from nested styles, what removal changes, and what a
 * grayscale filter yields.
 */
import { expect, test } from 'vitest'
import { CssStyle } from './CssStyle'

test('the first definition of an attribute counts, and only that one is removed', () => {
  const [first, second] = [{ color: 'red' }, { color: 'blue', margin: 1 }]
  // The search goes depth first and skips what is no record, so the nested red is met before the
  // blue.
  const style = [undefined, false, 7, [first], second]
  expect(CssStyle.getAttributeFromStyle('color', style)).toBe('red')
  expect(CssStyle.getAttributeFromStyle('', style, 'none')).toBe('none')
  expect(CssStyle.getAttributeFromStyle('padding', style, 'none')).toBe('none')
  expect(CssStyle.getAttributeFromStyle('color', style, 'none', true)).toBe('red')
  expect([first, second]).toEqual([{}, { color: 'blue', margin: 1 }])
  // A frozen style keeps its attribute without an error: `Reflect.deleteProperty` returns false
  // where `delete` would throw.
  const shared = Object.freeze({ color: 'green' })
  expect(CssStyle.getAttributeFromStyle('color', shared, 'none', true)).toBe('green')
})

test.each([
  ['blur(2px) grayscale(40%)', 40],
  ['grayscale(40.5%)', 100],
  ['grayscale(1000%)', 100],
])('%s is grey by %i per cent', (filter, expected) => {
  // The 1% never counts, since the first filter found is chosen before its value is read.
  expect(CssStyle.grayscaleValue([{ filter }, { filter: 'grayscale(1%)' }])).toBe(expected)
})
