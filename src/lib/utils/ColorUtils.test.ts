/*
 * Checks `ColorUtils` with colours in each notation that styles use, including a text that is no
 * colour.
 */
import { expect, test } from 'vitest'
import { ColorUtils } from './ColorUtils'

// The last row shows why `determineTextColor` checks validity first: an invalid colour merely
// counts as not light, which would otherwise give white.
test.each([
  ['#fff', true, '#000000'],
  ['rgba(20, 20, 20, 0.5)', false, '#ffffff'],
  ['yellow', true, '#000000'],
  ['#1e88e5', false, '#ffffff'],
  ['no colour', false, undefined],
])('%s is light: %s, with text in %s', (color, isLight, text) => {
  expect(ColorUtils.isClearColor(color)).toBe(isLight)
  expect(ColorUtils.determineTextColor(color)).toBe(text)
})

test.each([
  ['transparent', true],
  ['#11223300', true],
  ['rgba(0, 0, 0, 0.1)', false],
  ['white', false],
])('%s is transparent: %s', (color, expected) => {
  expect(ColorUtils.isTransparent(color)).toBe(expected)
})

test('splits hexadecimal colours of every length', () => {
  expect(ColorUtils.hexToRGBAComponents('#f00')).toEqual({ red: 255, green: 0, blue: 0, alpha: 1 })
  // Hexadecimal 80 is 128 of 255, about 0.502, and is expected rounded to 0.5.
  expect(ColorUtils.hexToRGBAComponents('#01020380')).toEqual({ red: 1, green: 2, blue: 3, alpha: 0.5 })
})

test('darkens without leaving the range of colours', () => {
  // 255 - 50 is 205, or cd; 32 - 50 stops at 0; 64 - 50 is 14, or 0e.
  expect(ColorUtils.applyDarknessToColor('#ff2040', -50)).toBe('#cd000e')
  expect(ColorUtils.applyDarknessToHex('#c86432', 50, 40)).toBe('#64321928')
  expect(ColorUtils.applyDarknessToHex('#c86432', 100, 255)).toBe('#000000')
})
