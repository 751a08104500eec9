/*
 * Runs filterEditions on small trees of editions, to fix how a typed text is matched and what
 * comes back without one.
 */
import { beforeEach, expect, test } from 'vitest'
import { configure, editionsOf } from '../../testNewsstand'
import { filterEditions } from './filterEditions'

beforeEach(() => configure())

// 'sp' is under three characters, so the top level comes back unfiltered. 'spo ' finds nothing
// because names are trimmed and the text isn't. 't (' is no valid pattern and is searched
// literally.
test.each([
  ['sp', ['East_', 'North _ Sports']],
  ['spo', ['North _ Sports', 'West_Sport (old)']],
  ['SPORTS$', ['North _ Sports']],
  ['s.o', ['North _ Sports', 'West_Sport (old)']],
  ['spo ', []],
  ['t (', ['West_Sport (old)']],
  ['east_', ['East_']],
])('a search for "%s" finds editions by the last part of their names', (text, expected) => {
  // One edition lies inside another, which shows that groups are searched too; the label 'Sport'
  // must not count as a name.
  const editions = editionsOf({
    'North _ Sports': { group: { 'West_Sport (old)': {} } },
    East_: { label_edition: 'Sport' },
  })
  expect(filterEditions(editions, text).map(edition => edition.getName())).toEqual(expected)
})

test('a single folder is opened beforehand', () => {
  const [folder] = editionsOf({ Regions: { group: { Coast: {}, Hills: {} } } })
  expect(filterEditions(folder && [folder])).toBe(folder?.getGroup())
})
