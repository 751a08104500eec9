/*
 * Checks how page labels are taken apart, counted on, sorted and matched, and how styles are
 * mirrored. Lookup by label ignores zeros, while finding the next page compares the pages' other
 * data too.
 */
import { afterEach, expect, test } from 'vitest'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { Page } from './Page'
import { PageUtils } from './PageUtils'

afterEach(() => setLaunchSettings())

// "A099" has one zero to give up, so 100 fills its width; "A0099" keeps one of its two. "A1B2"
// joins its digits to 12, but counts on from the 1 and drops the rest.
test.each([
  ['A012', 'A', 12, 'A12', 'A013'],
  ['.B03', '', 3, 'B3', '.B04'],
  ['A099', 'A', 99, 'A99', 'A100'],
  ['A0099', 'A', 99, 'A99', 'A0100'],
  ['A1B2', 'A', 12, 'A1B2', 'A2'],
  ['9', '', 9, '9', '10'],
  ['Weekend', 'Weekend', Number.NaN, 'Weekend', 'Weekend'],
  ['00', '', 0, '', '00'],
  ['', '', Number.NaN, '', ''],
])('the label %j: its section, its number, itself without zeros, and the next one', (label, ...expected) => {
  expect([
    PageUtils.getSectionLetterFromPage(label),
    PageUtils.getPageNumberFromPage(label),
    PageUtils.removeZerosFromPageNumber(label),
    PageUtils.getNextPageNumber(label),
  ]).toEqual(expected)
})

test.each([['A1 A2 A10 A13 B1'], ['9 10 .A1 A A1 A2b A2b3 A2b20 A3 Weekend a1'], ['A01 A1 A002 A2 A010']])(
  'pages come in the order of the numbers in their labels: %s',
  labels => {
    const sorted = labels.split(' ')
    // Sorting is stable, so starting from the reverse order exposes labels that compare as equal:
    // "A01" and "A1" need the final comparison as texts.
    expect(sorted.toReversed().sort(PageUtils.compareLabels)).toEqual(sorted)
  },
)

test('a page is found by its label, whatever its zeros, and leads to the next one', () => {
  const pages = ['A01', 'A02', 'B01'].map(label => {
    const page = new Page()
    page.setPage(label)
    return page
  })
  const found = PageUtils.getPageByPageNumber(pages, 'A2')
  expect(found).toBe(pages[1])
  expect(PageUtils.getPageByPageNumber(pages, 2)).toBeUndefined()
  // The types are still NaN here; they match only because they are compared with Object.is.
  expect(found && PageUtils.getNextPage(found, pages)).toBe(pages[2])
  // Another version of the page is no longer the same.
  found?.setExtraMd5('new')
  const older = new Page()
  older.setPage('A02')
  expect(PageUtils.getNextPage(older, pages)).toBeUndefined()
})

test('styles are mirrored where the layout runs from right to left', () => {
  const styles = [{ left: 4, top: 2 }, null, [{ start: 1, end: 2, width: 5 }], 7]
  expect(PageUtils.traverseStyleForRTL(styles)).toBe(styles)
  setLaunchSettings({ rightToLeft: true })
  const mirrored = [{ right: 4, top: 2 }, null, [{ end: 1, start: 2, width: 5 }], 7]
  expect(PageUtils.traverseStyleForRTL(styles)).toEqual(mirrored)
})
