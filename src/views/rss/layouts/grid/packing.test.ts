import { expect, test } from 'vitest'
import { Article } from '../../../../lib/news/content/Article'
import { packRows } from './packing'

/** "T 1x2" is an item; an advertisement's name begins with "Ad". */
function place(texts: string) {
  return texts.split(', ').map((text, position) => {
    const [title = '', size = '1x1'] = text.split(' ')
    const [col = 1, row = 1] = size.split('x').map(Number)
    const item = Object.assign(new Article(), { title, isAdvertisement: title.startsWith('Ad') })
    return { item, position, col, row }
  })
}

/** Rows by their height; items in a column are joined by "+". */
function draw(texts: string, columns: number): string[] {
  return packRows(place(texts), columns).map(
    ({ height, columns }) =>
      `${height}: ${columns.map(column => column.map(({ item }) => item.title).join('+')).join(' | ')}`,
  )
}

test.each([
  ['an advertisement lets narrower items go first', 'A, Ad 2x2, C, D', ['1: A | C', '2: Ad', '1: D']],
  ['but not as the first one', 'Ad 2x2, C', ['2: Ad', '1: C']],
  ['and the last one waits for its own row', 'A, Ad 2x2', ['2: A', '2: Ad']],
  ['low items share the place beside a tall one', 'T 1x2, A, B', ['2: T | A+B']],
  ['in the first column that has room', 'A, T 1x2, B', ['2: A+B | T']],
  ['rows grow by doubling', 'T 1x3, A, B', ['4: T+A | B']],
  ['halves', 'H 1x0.5, I 1x0.5, J 1x0.5, K 1x0.5, A', ['1: H+I | J+K', '1: A']],
  ['what is too wide finds no place', 'X 3x1, A, B, C', ['1: A | B', '1: C']],
  ['sizes that make no sense', 'M -1x0.5, A', ['1: M | A']],
])('%s', (_, items, rows) => {
  expect(draw(items, 2)).toEqual(rows)
})

test('an advertisement that comes several times is shown each time', () => {
  const [a, ad, b] = place('A 2x1, Ad 2x2, B 2x1')
  if (!a || !ad || !b) throw new Error('No items')
  const rows = packRows([a, ad, b, { ...ad, position: 3 }], 2)
  expect(rows.flatMap(({ columns }) => columns.flat()).map(({ position }) => position)).toEqual([0, 1, 2, 3])
})
