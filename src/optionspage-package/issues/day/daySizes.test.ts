/*
 * Checks the sizes of a day page and the fitting of grid cells with worked numbers, without
 * drawing anything.
 */
import { expect, test } from 'vitest'
import { daySizes } from './daySizes'
import { fitCells } from './gridFit'

/**
 * Of the 590 points under the header, the other issues take 240, three fifths of 400, which leaves
 * 350 for the main one.
 */
const phone = { width: 360, height: 640, aspectRatio: 0.75, horizontal: false, showEntireMainIssue: false }
const wide = { ...phone, width: 1200, height: 800, horizontal: true }

test.each([
  ['a phone', phone, { main: [300, 400], other: [180, 240], mainIssueHeight: 350, otherColumn: 300 }],
  ['the whole page', { ...phone, showEntireMainIssue: true }, { mainIssueHeight: 420 }],
  ['two columns', wide, { main: [540, 720], other: [281.25, 375], mainIssueHeight: 720, otherColumn: 570 }],
  [
    'narrow pages',
    { ...phone, width: 300, height: 500, aspectRatio: 0.5 },
    { other: [150, 300], mainIssueHeight: 240 },
  ],
])('a day page leaves room for the other issues: %s', (_, page, expected) => {
  const { main, other, ...sizes } = daySizes(page)
  const all = { ...sizes, main: [main.width, main.height], other: [other.width, other.height] }
  expect(all).toMatchObject(expected)
})

// At 400 two cells leave 90 points over, exactly 0.6 of a cell, and keep their size. At 401 a
// third one comes in: (401 - 20) / 3 is 127. At 300 the gap is missing, so both shrink to 145.
test.each([
  [300, 2, 145, 193.33],
  [320, 2, 155, 206.67],
  [400, 2, 150, 200],
  [401, 3, 127, 169.33],
  [450, 3, 143, 190.67],
  [800, 5, 152, 202.67],
  [120, 1, 120, 160],
])('a grid %i wide has %i cells side by side', (available, columns, width, height) => {
  const cells = fitCells(available, { width: 150, height: 200 }, 10)
  expect(cells).toMatchObject({ columns, width })
  expect(cells.height).toBeCloseTo(height, 2)
})
