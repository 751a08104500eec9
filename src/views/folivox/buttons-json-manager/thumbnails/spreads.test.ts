/*
 * Builds small editions in memory, runs them through grouping, pairing and packing, and checks the
 * sections that come out, the size of a grid's pages and the lookup of a page by its id. Sections
 * are flattened back to label strings, so that a failure reads like a page plan.
 */
import { expect, test } from 'vitest'
import type { Edition } from '../../../../lib/store/model/Edition'
import { PageType } from '../../../../lib/store/model/Page'
import { newIssue, newPage } from '../../pages-layout-manager/testPages'
import { findSpread, getSections, type ThumbnailSection } from './spreads'

/** Each as its label and its section; a label in capitals "=A3" is a double truck. */
function editionOf(...labels: [label: string, section: string][]): Edition {
  const pages = labels.map(([label, section], index) => {
    const type = label.startsWith('=') ? PageType.DOUBLE_TRUCK : PageType.BROADSHEET
    // Ids count from 1 in the order of the labels; the lookup of page 4 in the last test relies on
    // it.
    const page = newPage(index + 1, { type })
    page.setPage(label.replace('=', ''))
    page.setSection(section)
    return page
  })
  return newIssue(...pages).getEditionModel() as Edition
}

/**
 * A plus joins the two pages of a spread and a space the spreads of a row, so "A1 A2+A3" is one
 * row of two spreads.
 */
const labelsOf = ({ title, rows }: ThumbnailSection) => [
  title,
  ...rows.map(row => row.map(spread => spread.map(({ page }) => page.getPage()).join('+')).join(' ')),
]

const news = (...labels: string[]) => labels.map((label): [string, string] => [label, 'News'])
const WIDE = { width: 1280, height: 800 }

test.each([
  ['a front page and what is left over stand alone', news('A1', 'A2', 'A3', 'A4'), [['News', 'A1 A2+A3 A4']]],
  [
    'so do a double truck and its neighbours',
    news('A1', 'A2', '=A3', 'A4', 'A5'),
    [['News', 'A1 A2 A3', 'A4+A5']],
  ],
  [
    'groups of one name are one section',
    [...news('A1', 'A2', 'A3'), ['B1', 'Sport &amp; play'], ...news('C1')],
    [
      ['News', 'A1 A2+A3 C1'],
      ['Sport & play', 'B1'],
    ],
  ],
] as [string, [string, string][], string[][]][])('%s', (_, labels, sections) => {
  expect(getSections(editionOf(...labels), WIDE).map(labelsOf)).toEqual(sections)
})

// The height is a fifth of the area's longer side, held between 210 and 315: 1280 / 5 gives 256,
// but 700 / 5 gives 140 and is raised to 210.
test.each([
  [{ width: 1280, height: 800 }, 3, 256],
  [{ width: 400, height: 700 }, 1, 210],
])('in %o a row has %i spreads, each as wide as two pages', (area, perRow, height) => {
  const [section] = getSections(editionOf(...news('A1', 'A2', 'A3', 'A4', 'A5', 'A6', 'A7')), area)
  expect(section?.rows[0]).toHaveLength(perRow)
  expect(section?.rows[0]?.[0]?.[0]?.size.height).toBe(height)
  expect(section?.width).toBeLessThanOrEqual(area.width)
})

test('a paper can have its sections scroll sideways, and any page is found in them', () => {
  const edition = editionOf(['A1', 'News'], ['B1', 'Sport'], ['C1', 'Culture'], ['C2', 'Culture'])
  // Setting 2 scrolls from three sections on, and this edition has exactly three.
  expect(getSections(edition, WIDE, 2).map(({ width }) => width)).toEqual([undefined, undefined, undefined])
  expect(getSections(edition, WIDE, 0)[0]?.width).toBeGreaterThan(0)
  expect(findSpread(getSections(edition, WIDE, 1), 4)).toEqual({ section: 2, row: 0, spread: 1 })
})
