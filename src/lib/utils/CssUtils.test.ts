/*
 * Checks how `CssUtils` finds, removes and copies attributes in nested styles, reads a filter's
 * percentage, and works out the room that a style leaves in a box.
 */
import { expect, test } from 'vitest'
import { CssUtils } from './CssUtils'

// A null does not hide an earlier value, but 0 is a value and keeps the default away.
test.each([
  ['color', [{ color: 'red' }, { color: null }], 'red'],
  ['color', { color: null }, 'default'],
  ['color', [{ color: 'red' }, [{ color: 'blue' }, 7, undefined]], 'blue'],
  ['fontSize', { fontSize: 0 }, 0],
  ['transform', { transform: [{ scale: 2 }] }, [{ scale: 2 }]],
  ['color', undefined, 'default'],
])('%s of %j is %j', (name, style, expected) => {
  expect(CssUtils.getAttributeFromStyle<unknown>(name, style, 'default')).toEqual(expected)
})

test('a removed attribute is gone from every record but those of classes', () => {
  // The frozen record stands for a class's style: deleting from it fails silently, and the loop
  // goes on to the last record.
  const style = [{ src: 'a', flex: 1 }, Object.freeze({ src: 'b' }), { src: 'c' }]
  expect(CssUtils.getAttributeFromStyle('src', style, undefined, true)).toBe('c')
  expect(style).toEqual([{ flex: 1 }, { src: 'b' }, {}])
})

test('a copy without some attributes keeps its nesting and leaves the style alone', () => {
  const style = [{ src: 'a', flex: 1 }, [{ src: 'b' }, null]]
  expect(CssUtils.deleteKeysFromStyle(style, ['src'])).toEqual([{ flex: 1 }, [{}, null]])
  expect(style[0]).toEqual({ src: 'a', flex: 1 })
})

// Only one to three digits before a per cent sign count, so 0.5 and 1000% fall back to 7, while 0%
// stays 0.
test.each([
  ['grayscale(80%)', 80],
  ['sepia(20%) grayscale(100%)', 100],
  ['grayscale(0%)', 0],
  ['grayscale(0.5)', 7],
  ['grayscale(1000%)', 7],
  [undefined, 7],
])('the grayscale of %s is %i', (filter, expected) => {
  expect(CssUtils.grayscaleValue({ filter }, 7)).toBe(expected)
})

// A horizontal 10 takes 5 from each side, not 10. In the third row the later names replace the
// shared padding: left 0 and end 5 leave 95, while top and bottom still take 20.
test.each([
  [{ margin: 10 }, 80, 80],
  [{ marginHorizontal: 10, paddingVertical: 20 }, 90, 80],
  [{ padding: 10, paddingLeft: 0, paddingEnd: 5 }, 95, 80],
  [{ borderLeftWidth: 1, borderLeftColor: 'red', borderTopLeftRadius: 8, borderRadius: 8 }, 99, 100],
  [{ borderWidth: 2 }, 96, 96],
  [{ padding: 60 }, 0, 0],
])('%j leaves %i x %i of a hundred square', (style, width, height) => {
  expect(CssUtils.updateSizeByApplingStyle({ width: 100, height: 100 }, style)).toEqual({ width, height })
})
