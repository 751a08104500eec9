/*
 * Follows boxes from the medium picture into pixels of the high resolution and on to layout units.
 * All cases share one page of 380 by 590 medium pixels, whose scale of 2 makes the expected
 * numbers easy to derive by hand.
 */
import { expect, test } from 'vitest'
import { Box } from '../model/Box'
import { BoxesInfo } from '../model/BoxesInfo'
import { EPaperArticle } from '../model/EPaperArticle'
import { getChildArtPrintImageInfo, getHighlightStyle, getHrStyle, isBorderBoxToFix } from './boxStyles'

/** Two pixels of the high resolution to one of the medium picture, from which 10 were cut at the sides and 5 at the ends. */
const INFO = new BoxesInfo('400,600,380,590,144,0,0,5,0,,,3,4,1,2,10,5,10,5'.split(','))
/**
 * Box takes top before left, this helper left before top.
 */
const box = (left: number, top: number) => new Box(1, top, left, 100, 50)

// Inside, start is (20 + 10 - 8) * 2 - 10 * 2 = 24 and width (100 + 1) * 2 = 202. Over an edge 3
// is added instead of 1, giving 206.
test.each([
  ['inside', box(20, 30), { start: 24, top: 52, width: 202, height: 104 }],
  ['over the left and the upper edge', box(-5, -4), { start: 0, top: 0, width: 206, height: 108 }],
  ['over the right and the lower edge', box(270, 540), { start: 524, top: 1072, width: 206, height: 108 }],
])('the picture of a box %s', (_, box, pixels) => {
  expect(getHrStyle(box, INFO)).toEqual(pixels)
  const half = Object.fromEntries(Object.entries(pixels).map(([side, length]) => [side, length / 2]))
  // The cut page is 760 by 1180 pixels, so either size halves everything; the side that isn't
  // fitted is ignored and may be 0.
  expect(getHrStyle(box, INFO, { width: 380, height: 0 }, true)).toEqual(half)
  expect(getHrStyle(box, INFO, { width: 0, height: 590 })).toEqual(half)
})

test('a marked box lies where it was measured', () => {
  const style = { start: 12, top: 26, width: 100, height: 50 }
  // Marks get no added length: the width stays 100, where the picture's is 101.
  expect(getHighlightStyle(box(20, 30), INFO, { width: 380, height: 0 }, true)).toEqual(style)
})

test('only a box that ends exactly at the edge has the size of its picture', () => {
  // 285 + 100 - 5 is exactly 380; one pixel less no longer matches.
  const boxes = [box(285, 0), box(284, 0), box(0, 540)]
  expect(boxes.map(box => isBorderBoxToFix(box, INFO))).toEqual([true, false, true])
})

test('an article is cut out of its page as one picture around all its boxes', () => {
  const article = new EPaperArticle()
  article.setXmlId(12)
  article.setBoxesInfo(INFO)
  // Without boxes the edges fall back to 0 rather than to infinity.
  expect(getChildArtPrintImageInfo(article)).toMatchObject({ boxesString: '', maxX: 0, maxY: 0 })
  article.setBoxes([box(0, 30), new Box(2, 60, 50, 70, 20)])
  expect(getChildArtPrintImageInfo(article)).toEqual({
    boxesString: 'pag_12_1,0,30,100,500-0 pag_12_2,50,60,70,200-0',
    maxX: 252,
    maxY: 101,
    medDpi: 152,
  })
})
