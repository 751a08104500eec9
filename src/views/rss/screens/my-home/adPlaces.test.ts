/*
 * Tests how placeAds spreads advertisements among stories, and how keptChance holds them in place
 * from one reading to the next. Each list is built from plain items and judged by its order alone:
 * by the gaps between advertisements, their titles or their positions. The distances vary by
 * chance, so the tests check ranges and repeated results, not fixed places.
 */
import { expect, test } from 'vitest'
import type { Article } from '../../../../lib/news/content/Article'
import { newsItem } from '../../layouts/testItems'
import { keptChance, placeAds } from './adPlaces'

/**
 * With 4 as the usual distance and 3 as the offset, gaps may run from 1 to 7, and the first test
 * rules out 4 itself.
 */
const USUAL = { max: 10, after: 4, offset: 3, first: 1 }
const stories = (count: number) => Array.from({ length: count }, () => newsItem())
const ad = (title = 'ad') => newsItem({ title, kind: 'advertisement' })

/** The number of stories before each advertisement and the one before it. */
function gaps(list: readonly Article[]): number[] {
  // Story, advertisement, two stories, advertisement, story becomes "s|ss|s" and gives [1, 2]. The
  // last part is dropped, as no advertisement follows it.
  const text = list.map(item => (item.kind === 'advertisement' ? '|' : 's')).join('')
  return text
    .split('|')
    .slice(0, -1)
    .map(part => part.length)
}

test('one advertisement is shown again and again, never at the usual distance, until the list ends', () => {
  const list = placeAds([ad(), ...stories(60)], USUAL, 3)
  const [first, ...others] = gaps(list)
  expect(first).toBe(1)
  expect(others.length).toBeGreaterThan(6)
  expect(others.filter(gap => ![1, 2, 3, 5, 6, 7].includes(gap))).toEqual([])
  expect(list.filter(({ kind }) => kind !== 'advertisement')).toHaveLength(60)
})

test.each([
  [
    'no more than the paper wants, in their order',
    { ...USUAL, max: 2 },
    [ad('a'), ad('b'), ad('c'), ...stories(30)],
    ['a', 'b'],
  ],
  ['none, if it wants none', { ...USUAL, max: 0 }, [ad(), ...stories(5)], []],
  ['none without a story', USUAL, [ad(), ad()], []],
])('%s', (_, pattern, items, titles) => {
  const list = placeAds(items, pattern, 1)
  expect(list.filter(({ kind }) => kind === 'advertisement').map(({ title }) => title)).toEqual(titles)
})

test('advertisements stay where they are when the list is read again, below stories that are new', () => {
  const items = [ad('a'), ad('b'), ...stories(60)]
  const newReading = keptChance()
  const read = (stored: Article[]) => placeAds(stored, USUAL, 3, newReading())
  const adsOf = (list: readonly Article[]) =>
    list.flatMap(({ kind, title }, place) => (kind === 'advertisement' ? [`${title} ${place}`] : []))
  const first = adsOf(read(items))
  expect(first.length).toBeGreaterThan(6)
  expect(adsOf(read(items))).toEqual(first)
  // Compares titles with positions, so a new story on top must push the other stories down and not
  // the advertisements. The longer list may have room for one more, hence the cut to the former
  // length.
  expect(adsOf(read([...stories(1), ...items])).slice(0, first.length)).toEqual(first)
})
