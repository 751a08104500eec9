/**
 * What each list shows, and how large. A size is written as columns x rows; a pair of them is for tablets and phones,
 * and "!" after it makes a highlighted box.
 */
import type { Category } from './categories.ts'
import type { ItemName } from './items/items.ts'

export type Listing = readonly [size: string, item: ItemName]

/** Categories without a list here show their own stories in the order in which they were written. */
export const lists: Partial<Record<Category, readonly Listing[]>> = {
  News: [
    ['2x2!', 'bridge'],
    ['1x1', 'wheel'],
    ['1x1', 'nightBus'],
    ['1x1', 'clocks'],
    ['1x1', 'keeper'],
    ['1x1', 'final'],
    ['1x0.5', 'toTown'],
    ['1x0.5', 'toHarbour'],
    ['1x0.5', 'toFootball'],
    ['1x0.5', 'toSailing'],
    ['2x1', 'tunnel'],
    ['1x1', 'todaysPaper'],
    ['2x1', 'queue'],
    ['1x1', 'books'],
    ['1x1', 'pictures'],
    ['1x1', 'pebbles'],
    ['1x1', 'latestSailing'],
    ['2x1', 'houseAd'],
    ['2x1', 'river'],
    ['1x1', 'slowTrain'],
    ['1x1', 'census'],
    ['1x1', 'library'],
    ['1x1', 'onTheWeb'],
    ['1x1', 'loaf'],
    ['3x1 2x1', 'orchestra'],
    ['1x1', 'silence'],
    ['1x1', 'tonight'],
    ['1x1', 'questions'],
    ['2x1', 'smallAd'],
    ['1x1', 'rowing'],
    ['1x1', 'onlyThere'],
    ['2x1', 'networkAd'],
    ['1x1', 'lateFerry'],
    ['hidden', 'ships'],
  ],
  Clips: [
    ['1x1', 'ferryClip'],
    ['2x1', 'houseAd'],
    ['1x1', 'finalClip'],
    ['1x1', 'orchestraClip'],
  ],
}

const [MOST_COLUMNS, ALWAYS] = [4, '1']

/** The form in which a list keeps the size: a plain one as it is, all else as a record for each number of columns. */
export function priorityOf(size: string): string {
  if (size === 'hidden') return JSON.stringify({ P: '1' })
  if (/^[\d.]+x[\d.]+$/.test(size)) return size
  const isHighlightedBox = size.endsWith('!') ? '1' : '0'
  const [tablet = '1x1', phone = tablet] = size.replace('!', '').split(' ')
  const wide = Array.from({ length: MOST_COLUMNS - 1 }, (_, place) => [place + 2, { D: tablet, d: phone }])
  return JSON.stringify({
    1: { D: ALWAYS, d: ALWAYS },
    ...Object.fromEntries(wide),
    isHighlightedBox,
  })
}
