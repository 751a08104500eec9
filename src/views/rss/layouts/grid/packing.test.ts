/*
 * Checks how packRows lays out a list, with lists and results written as short texts. place turns
 * a text into listed items, and draw packs them and writes each row as its height and its columns.
 * The table compares such drawings for single rules, in lists of a few items. The other tests read
 * the packed rows directly: one follows an advertisement that is listed twice, the other packs
 * long mixed lists and measures how full the rows are.
 */
import { expect, test } from 'vitest'
import { Article } from '../../../../lib/news/content/Article'
import { readCells } from './itemSizes'
import { packRows } from './packing'

/** "T 1x2" is an item; an advertisement's name begins with "Ad". */
function place(texts: string) {
  // The position is the index in the text and so differs for each item, which packRows needs to
  // tell which ones a row has taken.
  return texts.split(', ').map((text, position) => {
    const [title = '', size = '1x1'] = text.split(' ')
    // "T 1x2" gives one column and two rows, and a bare "A" counts as 1x1. readCells turns what is
    // no size into 1, so "-1x0.5" becomes 1 by 0.5.
    const [col = 1, row = 1] = size.split('x').map(readCells)
    const kind = title.startsWith('Ad') ? 'advertisement' : 'story'
    const item = Object.assign(new Article(), { title, kind })
    return { item, position, col, row }
  })
}

/** Rows by their height; items that begin in the same column are joined by "+". */
function draw(texts: string, columns: number): string[] {
  // Relies on the order that packRows gives, by column and then from top to bottom: the set keeps
  // the starts in the order in which they come.
  return packRows(place(texts), columns).map(({ height, items }) => {
    const starts = [...new Set(items.map(({ x }) => x))]
    const titles = starts.map(start => items.filter(({ x }) => x === start).map(({ item }) => item.title))
    return `${height}: ${titles.map(column => column.join('+')).join(' | ')}`
  })
}

// "T 1x3, A, B" in two columns: T is taller than a row of 1, then of 2, so the row grows to 4. T
// fills the first column down to 3, A fits beneath it, and B goes to the second column: "4: T+A |
// B". In "A, W 2x2, B" the row grows to 2 for W, but A is in its way. So the row falls back to 1
// with A and B, and W opens the next one.
test.each([
  ['an advertisement lets narrower items go first', 2, 'A, Ad 2x2, C, D', ['1: A | C', '2: Ad', '1: D']],
  ['but not as the first one', 2, 'Ad 2x2, C', ['2: Ad', '1: C']],
  ['and the last one waits for its own row', 2, 'A, Ad 2x2', ['1: A', '2: Ad']],
  ['low items share the place beside a tall one', 2, 'T 1x2, A, B', ['2: T | A+B']],
  ['in the first column that has room', 2, 'A, T 1x2, B', ['2: A+B | T']],
  ['rows grow by doubling', 2, 'T 1x3, A, B', ['4: T+A | B']],
  ['but not for one that has no room in them', 2, 'A, W 2x2, B', ['1: A | B', '2: W']],
  ['halves', 2, 'H 1x0.5, I 1x0.5, J 1x0.5, K 1x0.5, A', ['1: H+I | J+K', '1: A']],
  ['a wide item finds no room beside a tall one', 2, 'T 1x2, W 2x1, A, B', ['2: T | A+B', '1: W']],
  ['and narrow ones stand side by side beneath it', 4, 'W 2x1, T 1x2, A, B, C, D', ['2: W+A | B | T | C+D']],
  ['an advertisement that is too wide finds no place', 2, 'Ad 3x1, A, B, C', ['1: A | B', '1: C']],
  ['sizes that make no sense', 2, 'M -1x0.5, A', ['1: M | A']],
])('%s', (_, columns, items, rows) => {
  expect(draw(items, columns)).toEqual(rows)
})

// Both entries hold the same Article and differ in position alone. If packRows told them apart by
// item, taking the first would remove the second as well.
test('an advertisement that comes several times is shown each time', () => {
  const [a, ad, b] = place('A 2x1, Ad 2x2, B 2x1')
  // Tells the compiler that the three exist; the text above has three items.
  if (!a || !ad || !b) throw new Error('No items')
  const rows = packRows([a, ad, b, { ...ad, position: 3 }], 2)
  expect(rows.flatMap(({ items }) => items).map(({ position }) => position)).toEqual([0, 1, 2, 3])
})

/**
 * Ten sizes with 14 cells together. None is wider than 2, so each fits into the narrowest grid
 * tested.
 */
const SIZES = ['1x1', '2x1', '1x1', '1x2', '1x1', '2x2', '1x1', '1x0.5', '1x1', '1x0.5']

// The steps share no factor with 10, so any ten items in a row have each size once. Step 3 from 0
// takes the sizes 0, 3, 6, 9, 2, 5, 8, 1, 4, 7.
test.each([2, 3, 4])('%s columns are filled, and none lies beyond the edge', columns => {
  // Each list begins elsewhere and takes the sizes in another order.
  for (const step of [1, 3, 7, 9]) {
    for (let start = 0; start < SIZES.length; start++) {
      const sizes = [...Array(100).keys()].map(n => SIZES[(start + n * step) % SIZES.length])
      const rows = packRows(place(sizes.map((size, n) => `${n} ${size}`).join(', ')), columns)
      const items = rows.flatMap(row => row.items)
      // Nothing may get lost: packRows stops early when a row takes no item, and that would show
      // here.
      expect(items).toHaveLength(sizes.length)
      expect(Math.max(...items.map(({ x, col }) => x + col))).toBeLessThanOrEqual(columns)
      const taken = items.reduce((sum, { col, row }) => sum + col * row, 0)
      const all = rows.reduce((sum, { height }) => sum + height * columns, 0)
      // A hundred items take ten times 14 cells, 140 in all. The rows together may therefore have
      // at most 155 whole cells, with the last row counted even if it is half empty.
      expect(taken / all).toBeGreaterThan(0.9)
    }
  }
})
