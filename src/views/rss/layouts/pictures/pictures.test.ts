/*
 * Checks the sizing rules of both picture views as plain functions on numbers, with nothing
 * rendered.
 */
import { expect, test } from 'vitest'
import { fitsBadly } from './BlurImage'
import { placeIn } from './TopCropImage'

const size = (width: number, height: number) => ({ width, height })

// The small one would be enlarged threefold (300 / 100); the last becomes 360 high and loses 260
// of it.
test.each([
  ['square', size(500, 500), size(400, 300), true],
  ['of the box’s form', size(1200, 600), size(400, 300), false],
  ['small', size(180, 100), size(400, 300), true],
  ['of which most would be cut off', size(1000, 900), size(400, 100), true],
])('a picture that is %s', (_, picture, box, isBad) => {
  expect(fitsBadly(picture, box)).toBe(isBad)
})

// At width 300 the page is 600 high, so its top stops at 200 - 600 = -400.
test.each([
  ['the head of a page', size(1000, 2000), undefined, { height: 600, top: 0 }],
  ['a flat picture in the middle', size(2000, 1000), undefined, { height: 150, top: 25 }],
  ['moved up', size(1000, 2000), -50, { height: 600, top: -50 }],
  ['moved up to its end', size(1000, 2000), -500, { height: 600, top: -400 }],
])('shows %s', (_, picture, top, place) => {
  expect(placeIn(size(300, 200), picture, top)).toEqual({ width: 300, ...place })
})
