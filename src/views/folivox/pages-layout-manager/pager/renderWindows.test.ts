/*
 * Runs getRenderWindows on one setup in the middle of ten pages, with a few fields changed per
 * row, and compares whole results.
 */
import { expect, test } from 'vitest'
import { getRenderWindows } from './renderWindows'

const usual = {
  page: 4,
  pages: 10,
  numberOfShowedPages: 1,
  isRtl: false,
  renderedPagesOffset: 1,
  renderedLowPagesOffset: 1,
  isForward: true,
}

// Right to left with two pages shown, start is 4 - 2 - 1 + 1 = 2, so page 2 is drawn well too.
test.each([
  [{}, { midAhead: [4, 5], lowAhead: [6], midBehind: [3], lowBehind: [2], startLow: 2, endLow: 7 }],
  [
    { isForward: false },
    { midAhead: [4, 3], lowAhead: [2], midBehind: [5], lowBehind: [6], startLow: 2, endLow: 7 },
  ],
  [
    { page: 0, numberOfShowedPages: 2 },
    { midAhead: [0, 1, 2], lowAhead: [3], midBehind: [], lowBehind: [], startLow: 0, endLow: 4 },
  ],
  [
    { numberOfShowedPages: 2, isRtl: true },
    { midAhead: [4, 5], lowAhead: [6], midBehind: [3, 2], lowBehind: [1], startLow: 1, endLow: 7 },
  ],
])('the pages around the current one, with %j', (change, windows) => {
  // Order within the lists counts: pages behind come nearest first.
  expect(getRenderWindows({ ...usual, ...change })).toEqual(windows)
})
