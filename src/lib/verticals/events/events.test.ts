/*
 * Takes the events code through the days of a search, the dates of an event, the rows of a list
 * with their advertisements, and then categories, maps and links in texts. Most records come from
 * `event`, which uses `readEvent`, so they have the shape that the app works with. Expected days
 * depend on a clock that is set to 6 March 2024, 15:00 local time, before each test; some tests
 * then move it. Clock, stubbed variables, time zone and date language outlive a test unless they
 * are put back.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { cdp } from 'vitest/browser'
import { loadLanguage } from '../../../locale/languages'
import { DateUtils } from '../../utils/DateUtils'
import { daysOf } from '../shared/timeRanges'
import { getClosestEventDate, getClosestEventTimes, getNextDates } from './eventDates'
import { distanceTo, GMapCircle, getMapsLink, getZoomLevel } from './eventMaps'
import { categoryTree, readEvent } from './eventRecords'
import { EMPTY_FILTERS, firstFilters, renewDays, searchFor } from './eventSearch'
import { getSortedSections, sortPromotions } from './eventSections'
import { splitAtLinks } from './textLinks'

/** A Wednesday. */
beforeEach(() => {
  // Timers stay real, so that what a test awaits can still come to an end.
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime(new Date(2024, 2, 6, 15))
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

/**
 * The times end in "Z" but mean the local time of the place. Without instances the event has no
 * dates at all.
 */
const event = (eventId: number, ...instances: [start: string, end?: string][]) =>
  readEvent({
    eventId,
    name: `Event ${eventId}`,
    instances: instances.map(([startDateTime, endDateTime]) => ({ startDateTime, endDateTime })),
  })

// Weeks end on Sunday. The current week begins today, not on its Monday, since days that have
// passed can't be searched for.
test.each([
  ['today', '2024-03-06', '2024-03-06'],
  ['tomorrow', '2024-03-07', '2024-03-07'],
  ['this_week', '2024-03-06', '2024-03-10'],
  ['this_weekend', '2024-03-09', '2024-03-10'],
  ['next_week', '2024-03-11', '2024-03-17'],
])('on a Wednesday "%s" is from %s to %s', (timeRange, startDate, endDate) => {
  expect(daysOf({ timeRange })).toEqual({ timeRange, startDate, endDate })
})

// The weekend is cut to what is left of it: it begins on the 10th, not on Saturday the 9th.
test('on a Sunday the weekend is that day, and next week begins on the next', () => {
  vi.setSystemTime(new Date(2024, 2, 10, 23))
  expect(daysOf({ timeRange: 'this_weekend' })).toMatchObject({
    startDate: '2024-03-10',
    endDate: '2024-03-10',
  })
  expect(daysOf({ timeRange: 'next_week' })).toMatchObject({ startDate: '2024-03-11' })
})

// `renewDays` has three ways: a named range is worked out anew, a lone start in the past moves up
// to today, and the reader's own days aren't touched, even when they are over.
test.each([
  [
    'a named range means the days of today',
    { timeRange: 'this_weekend', startDate: '2024-02-10', endDate: '2024-02-11' },
    { timeRange: 'this_weekend', startDate: '2024-03-09', endDate: '2024-03-10' },
  ],
  ['no range begins today at the earliest', { startDate: '2024-02-10' }, { startDate: '2024-03-06' }],
  ['a later start stays', { startDate: '2024-04-01' }, { startDate: '2024-04-01' }],
  [
    'the reader’s own days stay',
    { timeRange: 'custom', startDate: '2024-02-10', endDate: '2024-02-12' },
    { timeRange: 'custom', startDate: '2024-02-10', endDate: '2024-02-12' },
  ],
])('in a saved search %s', (_, saved, applied) => {
  expect(renewDays(saved)).toEqual(applied)
})

// Unlike `renewDays`, the form does change the reader's own days: 1 to 8 March becomes 6 to 8
// March, and a range that ended in February goes as a whole.
test.each([
  ['that have passed are dropped', '2024-02-10', '2024-02-12', {}],
  ['that have begun go on', '2024-03-01', '2024-03-08', { startDate: '2024-03-06', endDate: '2024-03-08' }],
])('the reader’s own days of a default search %s', (_, startDate, endDate, days) => {
  const { timeRange, ...first } = firstFilters(
    { timeRange: 'custom', startDate, endDate, labels: ['free'] },
    [
      { name: 'For members', label: 'members', selected: true },
      { name: 'Outside', label: 'outside' },
    ],
  )
  // Labels of the default search come first, then those that the publisher has selected; "outside"
  // isn't selected and stays out.
  expect(first).toEqual({ ...EMPTY_FILTERS, labels: ['free', 'members'], ...days })
  // A "custom" range without its days would mean nothing, so the name goes together with them.
  expect(timeRange).toBe('startDate' in days ? 'custom' : undefined)
})

// Today is only the fallback: the days of a range are spread over it and win.
test('a search has the start of its range, or today', () => {
  const place = { latitude: '41.9', longitude: '12.5', useLocation: false }
  expect(searchFor(EMPTY_FILTERS, place)).toEqual({ ...EMPTY_FILTERS, ...place, startDate: '2024-03-06' })
  const days = { timeRange: 'custom', startDate: '2024-03-10', endDate: '2024-03-12' }
  expect(searchFor({ ...EMPTY_FILTERS, ...days }, place)).toMatchObject(days)
})

// It is Wednesday, 15:00. An event counts until its day is over, so 8:00 this morning is still
// next, and one that runs from the 5th to the 7th is shown with its own start.
test.each([
  [
    'today, though its time has passed',
    event(1, ['2024-03-06T08:00:00Z']),
    'Wednesday, March 6, 2024 8:00 AM',
  ],
  [
    'the next of several',
    event(1, ['2024-03-01T08:00:00Z'], ['2024-03-08T19:00:00Z', '2024-03-08T21:30:00Z']),
    'Friday, March 8, 2024 7:00 PM - 09:30 PM',
  ],
  [
    'one that has begun',
    event(1, ['2024-03-05T20:00:00Z', '2024-03-07T02:00:00Z']),
    '2024 03 05, 08:00 pm - 02:00 am',
  ],
  ['one that is over', event(1, ['2024-03-04T20:00:00Z', '2024-03-04T22:00:00Z']), 'The event is over.'],
])('the times of an event: %s', (_, event, line) => {
  expect(getClosestEventTimes(event)).toBe(line)
})

// Reading the times as real UTC would move the days: 00:30 on the 6th would be the 5th in Los
// Angeles, and 23:30 on the 5th would be the 6th in Auckland.
test.each(['America/Los_Angeles', 'Pacific/Auckland'])(
  'days are those of the place, also in %s',
  async zone => {
    await cdp().send('Emulation.setTimezoneOverride', { timezoneId: zone })
    // Runs even if an expectation fails, so that later tests don't inherit the zone.
    onTestFinished(async () => {
      await cdp().send('Emulation.setTimezoneOverride', { timezoneId: '' })
    })
    // Set again, because 15:00 local time is another moment in the new zone than the one
    // `beforeEach` has set.
    vi.setSystemTime(new Date(2024, 2, 6, 15))
    const titles = ['2024-03-05T23:30:00Z', '2024-03-06T00:30:00Z', '2024-03-06T08:00:00Z'].map(time =>
      getClosestEventDate(event(1, [time])),
    )
    expect(titles).toEqual(['', 'Wednesday, March 6', 'Wednesday, March 6'])
  },
)

test('an event’s page has its next seven dates', () => {
  // Nine days, 10 to 18 March. The one on the 5th is over and takes none of the seven places.
  const days = Array.from({ length: 9 }, (_, day) => [`2024-03-1${day}T19:00:00Z`] as [string])
  const dates = getNextDates(event(1, ['2024-03-05T19:00:00Z'], ...days))
  expect(dates).toHaveLength(7)
  expect(dates[0]).toBe('Sunday, March 10, 2024: 07-00PM')
})

test('events stand under their next day, once each, in the order in which the days come', () => {
  const [late, early, over] = [
    event(1, ['2024-03-09T19:00:00Z']),
    event(2, ['2024-03-07T19:00:00Z']),
    event(3, ['2024-03-01T19:00:00Z']),
  ]
  // The second `late` is left out, as its day already has it. Event 4 begins earlier on the same
  // day but comes after event 1: rows keep the order in which they arrive.
  const sections = getSortedSections(
    [late, early, over, late, event(4, ['2024-03-09T10:00:00Z'])],
    sortPromotions([]),
  )
  const rows = sections.map(({ title, data }) => [
    title,
    data.flatMap(row => (row.kind === 'event' ? row.key : [])),
  ])
  expect(rows).toEqual([
    ['Saturday, March 9', ['1', '4']],
    ['Thursday, March 7', ['2']],
  ])
  // An event whose last day lies before the start of the search has no title, and so no row.
  expect(getClosestEventDate(late, '2024-03-10')).toBe('')
})

// Event 3 is the first to have an advertisement before it. Nine events later, at event 12, the
// next one follows, which makes it the thirteenth row when the notice isn't counted.
test.each([
  [2, 'notice 1 2'],
  [3, 'notice 1 2 ad 3'],
  [12, 'notice 1 2 ad 3 4 5 6 7 8 9 10 11 ad 12'],
])('advertisements among %i events', (count, order) => {
  // `sortPromotions` adds an empty advertisement at the end, so there are two here, taken in turn:
  // the picture before event 3, the empty one before event 12.
  const promotions = sortPromotions([{ type: 'Display Ad', promoImage: 'https://a.example/1.png' }])
  const events = Array.from({ length: count }, (_, index) => event(index + 1, ['2024-03-07T19:00:00Z']))
  const rows = getSortedSections(events, promotions).flatMap(({ data }) => data)
  expect(rows.map(row => (row.kind === 'event' ? row.key : row.kind)).join(' ')).toBe(order)
})

test('further pages have advertisements of their own, and leave the others where they are', () => {
  const promotions = sortPromotions([])
  const events = Array.from({ length: 75 }, (_, index) =>
    event(index + 1, [`2024-03-${10 + (index % 3)}T19:00:00Z`]),
  )
  // Names each advertisement by the event after it. Its index would be no use, since further pages
  // add events to the days above and push it down.
  const placesAmong = (count: number) => {
    const rows = getSortedSections(events.slice(0, count), promotions).flatMap(({ data }) => data)
    return rows.flatMap(({ kind }, index) => (kind === 'ad' ? [`${rows[index + 1]?.key}`] : []))
  }
  const [first, all] = [placesAmong(25), placesAmong(75)]
  expect(first).toHaveLength(3)
  expect(all).toEqual(expect.arrayContaining(first))
  // Laid out in one go, 75 rows would have nine places. Those of earlier pages stay, and none is
  // added where one follows too closely, so seven are left.
  expect(all).toHaveLength(7)
})

// "Premium" belongs to both kinds. The ids are numbers here and come out as texts, the form in
// which the rows have their keys.
test('a premium event is shown off and stands out, but once', () => {
  const promotions = sortPromotions([
    { eventId: 41, type: 'Premium' },
    { eventId: 41, type: 'Featured' },
    { eventId: 44, type: 'Enhanced' },
  ])
  expect(promotions).toMatchObject({ featuredIds: ['41'], enhancedIds: ['41', '44'] })
})

test('a category below one that comes later has no place', () => {
  const [music, jazz] = [
    { categoryId: 5, name: 'Music', parentCategoryId: 0 },
    { categoryId: 6, name: 'Jazz', parentCategoryId: 5 },
  ]
  expect(categoryTree([music, jazz])).toEqual([{ ...music, content: [jazz] }])
  // Jazz finds no parent in the tree yet and is dropped; it isn't moved to the top level.
  expect(categoryTree([jazz, music])).toEqual([{ ...music, content: [] }])
})

test('distances and the circle of a search are right in miles', () => {
  const location = { latitude: '41.0', longitude: 12.5 }
  // One degree of latitude is about 69.09 miles. Coordinates may be texts or numbers, even within
  // one place.
  expect(distanceTo({ location }, { latitude: 40, longitude: '12.5' })).toBeCloseTo(69.09, 1)
  expect(distanceTo({}, { latitude: 40, longitude: 12 })).toBeUndefined()

  vi.stubEnv('VITE_MAP_PICTURES', 'https://maps.example')
  const points = new URL(GMapCircle(40, -75, 10)).searchParams.get('path')?.split('|').slice(3) ?? []
  expect(points).toHaveLength(46)
  // The first point lies due north of the centre: 10 miles / 69.09 = 0.1447 degrees above 40.
  expect(Number(points[0]?.split(',')[0])).toBeCloseTo(40.1447, 3)
  expect(getZoomLevel(8)).toBe(11)
  vi.stubEnv('VITE_MAP_PICTURES', '')
  expect(GMapCircle(40, -75, 10)).toBe('')
})

// Unescaped, the "#" in the name would begin a fragment and cut the address off.
test('the name of an event can’t change where its map leads', () => {
  const link = getMapsLink({ ...event(1), name: 'Rock & Roll #2', location: { latitude: 1, longitude: 2 } })
  expect(link).toBe('geo:0,0?q=1,2(Rock%20%26%20Roll%20%232)')
})

// The date would pass as a phone number, a 0 with seven more digits, if the pattern didn't rule
// out that form. The full stop after the last number isn't part of it.
test('addresses and numbers in a text can be pressed, dates and prices can’t', () => {
  const links = splitAtLinks(
    'On 08.03.2024 for 1000: www.pier.com, desk@pier.com or +44 20 7946 0958.',
  ).filter(({ url }) => url)
  expect(links).toEqual([
    { text: 'www.pier.com', url: 'http://www.pier.com' },
    { text: 'desk@pier.com', url: 'mailto:desk@pier.com' },
    { text: '+44 20 7946 0958', url: 'tel:+442079460958' },
  ])
})

test.each([
  ['fr-FR', 'samedi 9 mars', 'samedi 9 mars 2024 19:00 - 21:30'],
  ['es-ES', 'sábado, 9 de marzo', 'sábado, 9 de marzo de 2024 19:00 - 21:30'],
  ['en', 'Saturday, March 9', 'Saturday, March 9, 2024 7:00 PM - 09:30 PM'],
])('dates are written as in %s', async (language, title, times) => {
  await loadLanguage(language)
  DateUtils.initMomentLocale(language)
  const concert = event(1, ['2024-03-09T19:00:00Z', '2024-03-09T21:30:00Z'])
  const written = concert && [getClosestEventDate(concert), getClosestEventTimes(concert)]
  // The locale is global, so it is set back before the expectation, which may throw.
  DateUtils.initMomentLocale('en')
  expect(written).toEqual([title, times])
})
