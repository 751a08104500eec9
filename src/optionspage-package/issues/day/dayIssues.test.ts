/** What stands on the page of one day, beside its main issue. */
import { beforeEach, expect, test } from 'vitest'
import type { Edition } from '../../editions/Edition'
import { Issue } from '../../editions/Issue'
import { configure, editionsOf } from '../../testNewsstand'
import { bandEntries } from '../favorites/bandEntries'
import { fillBadge } from '../item/IssueItem'
import { dayOtherIssues, readDayEditions } from './dayIssues'
import { dateLabel } from './EditionDaySelector'
import type { IssueEntry } from './IssuesGrid'

const fixed = { force_position: 1 }
const secondary = { ...fixed, is_secondary_edition: 1 }

/**
 * The first edition is the one whose page is read; the days are days of March 2024. Almanac lists
 * its days oldest first, yet the 2nd is expected as its newest.
 */
const tree = () =>
  editionsOf({
    Main: { ...fixed, pSetup: 'daily', days: ['05', '04', '03'] },
    Evening: { ...fixed, pSetup: 'daily', days: ['05'] },
    Inserts: {
      ...fixed,
      is_shortcut_edition: 1,
      group: { Kitchen: { days: ['05'] }, Sport: { days: ['05', '04'] } },
    },
    Almanac: { ...fixed, is_placeholder_edition: 1, days: ['01', '02'] },
    Regions: { ...secondary, group: { Coast: { days: ['05', '03'] }, Hills: { days: ['01'] } } },
    Books: { ...secondary, days: ['04'] },
  })

/**
 * Compares the badge as it is read, not its format, with line breaks turned into spaces.
 */
const read = (entries: IssueEntry[]) =>
  entries.map(({ issue, label }) => {
    const text = fillBadge(label, { edition: issue.getEditionLabel(), issue: issue.getDateLabel() })
    return text.replaceAll('<br>', ' ')
  })

// One test sets its own order of editions, so each starts by configuring anew.
beforeEach(() => configure())

// The number picks an issue of Main: 0 is the 5th, 1 the 4th, 2 the 3rd. On the 4th Sport is the
// only insert. On the 3rd there is none, so the placeholder steps in. Books and Coast came out on
// those days too but are secondary, and stay away.
test.each([
  ['the other main edition and the day’s inserts', 0, ['Evening', 'Kitchen', 'Sport']],
  ['only what came out then', 1, ['Sport']],
  ['placeholders, which say of which day they are', 2, ['Almanac - 02 March']],
])('a day has %s', (_, daysAgo, expected) => {
  const editions = tree()
  expect(read(dayOtherIssues(readDayEditions(editions), editions[0]?.getIssues()[daysAgo]))).toEqual(expected)
})

const band = (names: string[], changes: Partial<Parameters<typeof bandEntries>[0]> = {}) =>
  bandEntries({ names, editions: tree() as Edition[], skipIssues: [], ...changes }).map(
    ({ issue }) => `${issue.getEdition()} ${issue.getDateLabel()}`,
  )

test('favourites show the day of the page, or the last one before it', () => {
  const favorites = ['Books', 'Regions', 'Coast', 'gone']
  // Regions is a folder and stands for Coast and Hills. Coast, also named by itself, comes once,
  // and a name without an edition gives nothing.
  expect(band(favorites)).toEqual(['Books 04 March', 'Coast 05 March', 'Hills 01 March'])
  // Coast has issues of the 5th and the 3rd: for a page of the 4th, the 3rd is the last one before
  // it.
  expect(band(favorites, { closestIssue: '20240304' })).toEqual([
    'Books 04 March',
    'Coast 03 March',
    'Hills 01 March',
  ])
  const [newest] = tree().flatMap(edition => (edition.getName() === 'Books' ? edition.getIssues() : []))
  // The only issue of Books is skipped, so the whole edition drops out.
  expect(band(['Books', 'Coast'], { skipIssues: newest ? [newest] : [] })).toEqual(['Coast 05 March'])
  configure({ orderEditions: ['Hills', 'Books'] })
  // Coast isn't in the configured order and comes before those that are.
  expect(band(favorites)).toEqual(['Coast 05 March', 'Hills 01 March', 'Books 04 March'])
})

// Only the first of each word is filled in, and the "issue" within an inserted edition name must
// not be taken for the one to fill.
test.each([
  ['issue', 'Mon 5 Jan'],
  ['edition<br>-<br>issue', 'Evening issue<br>-<br>Mon 5 Jan'],
  ['issue, issue', 'Mon 5 Jan, issue'],
  ['plain', 'plain'],
])('a badge "%s" says "%s"', (format, text) => {
  expect(fillBadge(format, { edition: 'Evening issue', issue: 'Mon 5 Jan' })).toBe(text)
})

// "Monday" begins with "Mon" too and must not grow to "Mondayday". Without a short name the label
// stays as it is.
test.each([
  ['Mon 5 January', 'Mon', 'Monday 5 January'],
  ['Monday 5 January', 'Mon', 'Monday 5 January'],
  ['5 January', '', '5 January'],
  ['Mo., 5. Januar', 'Mo.', 'Montag, 5. Januar'],
])('the day of "%s" is named in full', (label, short, expected) => {
  const issue = new Issue()
  issue.setDateLabel(label)
  issue.setDayOfWeek(short)
  issue.setDayOfWeekComplete(label.startsWith('Mo.') ? 'Montag' : 'Monday')
  expect(dateLabel(issue)).toBe(expected)
})
