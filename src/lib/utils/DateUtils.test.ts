/*
 * Checks the stamps, relative times, parsing and patterns of `DateUtils` against a clock that
 * stands still. The language is state shared by all calls, so tests choose it through `speak` and
 * it returns to English after each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { loadLanguage } from '../../locale/languages'
import { DateUtils } from './DateUtils'

beforeEach(() => {
  // Only `Date` is replaced: real timers keep running for whatever the loading of a language waits
  // on.
  vi.useFakeTimers({ toFake: ['Date'] })
  // Months count from 0, so this is 1 March 2024, 07:08:09.045 in local time.
  vi.setSystemTime(new Date(2024, 2, 1, 7, 8, 9, 45))
})
afterEach(() => {
  vi.useRealTimers()
  DateUtils.initMomentLocale('en')
})

/** As an app whose paper speaks it. */
async function speak(tag: string): Promise<void> {
  await loadLanguage(tag)
  DateUtils.initMomentLocale(tag)
}

test('stamps are digits that grow with time, in every language', async () => {
  // Arabic can write dates in digits of its own, which `Number` can't read; `readerDecides`
  // compares such stamps as numbers.
  await speak('ar')
  expect(DateUtils.getCurrentDateString()).toBe('20240301070809')
  expect(DateUtils.getCurrentDateString(new Date(2023, 11, 31, 23, 59, 59))).toBe('20231231235959')
  expect(DateUtils.logTimestamp()).toBe('2024-03-01 07:08:09.045')
})

test('the days around today', () => {
  expect(DateUtils.getTodayString('YYYYMMDD')).toBe('20240301')
  // 2024 is a leap year, so the day before 1 March is the 29th.
  expect(DateUtils.getYesterdayString('YYYYMMDD')).toBe('20240229')
  expect(DateUtils.getTomorrowString('YYYYMMDD')).toBe('20240302')
})

test.each([
  ['en', 'an hour ago'],
  ['it', "un'ora fa"],
  ['de', 'vor einer Stunde'],
  ['fr-FR', 'il y a une heure'],
  ['pt-PT', 'há uma hora'],
  ['pt-BR', 'há uma hora'],
  ['nl-BE', 'één uur geleden'],
  ['nb-NO', 'en time siden'],
  ['xx-YY', 'an hour ago'],
])('in %s an hour back is "%s"', async (tag, expected) => {
  await speak(tag)
  // A number is taken as seconds, hence the division. The text in the next line means 06:08:00,
  // nine seconds more than an hour back, which still reads as one hour.
  expect(DateUtils.fromNow(Date.now() / 1000 - 3600)).toBe(expected)
  expect(DateUtils.fromNow('0608-20240301', 'HHmm-YYYYMMDD')).toBe(expected)
})

// The hours are chosen where the grammar changes: Arabic has forms of its own for two, for 6 and
// for 16, and Romanian puts "de" before the noun at 20 but not at 19.
test.each([
  ['ar', 2, 'منذ ساعتين'],
  ['ar', 6, 'منذ 6 ساعات'],
  ['ar', 16, 'منذ 16 ساعة'],
  ['ro-RO', 19, 'acum 19 ore'],
  ['ro-RO', 20, 'acum 20 de ore'],
])('in %s, %i hours back are "%s"', async (tag, hours, expected) => {
  await speak(tag)
  expect(DateUtils.fromNow(Date.now() / 1000 - hours * 3600)).toBe(expected)
})

test('a text with a zone is a time everywhere', () => {
  const time = Date.UTC(2024, 2, 5, 10) / 1000
  expect(DateUtils.stringToUnix('20240305100000 +0000', 'YYYYMMDDHHmmss Z')).toBe(time)
  // There and back without a zone in the pattern, so both ways must use the same one; the time is
  // a whole minute, so leaving out seconds loses nothing.
  expect(DateUtils.stringToUnix(DateUtils.unixToString(time, 'YYYYMMDD_HHmm'), 'YYYYMMDD_HHmm')).toBe(time)
})

// These times are in milliseconds, unlike the seconds of `stringToUnix`. Empty and unreadable
// texts give undefined.
test.each([
  ['20240305', new Date(2024, 2, 5).getTime()],
  ['2024-03-05 10:20:30', new Date(2024, 2, 5, 10, 20, 30).getTime()],
  ['', undefined],
  ['none', undefined],
])('the time of %j is %s', (text, expected) => {
  expect(DateUtils.getUnixTimestampFromDateTimeString(text)).toBe(expected)
})

test.each([
  ['0', false, '05/03/2024', '5 marzo', '5/3'],
  ['1', true, '03/05/2024 Tuesday', 'marzo 5', '3/5'],
  ['2', false, '2024/03/05', '5 marzo', '5/3'],
  ['98', true, '5 March 2024 Tuesday', '5 marzo', '5/3'],
])('date format %s with week day %s', async (format, weekDay, full, dayAndMonth, calendar) => {
  // Italian is loaded but not made current: the full date keeps its English "March", while the day
  // and month follow the language that is passed in.
  await loadLanguage('it')
  const pattern = DateUtils.getPatternByDateFormat(DateUtils.getSeparator(), format, weekDay)
  expect(DateUtils.formatDate('20240305', pattern)).toBe(full)
  expect(DateUtils.getDayAndMonthStringByLanguage('20240305', format, '1')).toBe(dayAndMonth)
  expect(DateUtils.getCalendarText('20240305', format)).toBe(calendar)
})

test.each([
  ['en', '0', '5 March', '5 March 2024'],
  ['de', '2', '5. März', '5. März 2024'],
  ['es-ES', '5', '5 de marzo', '5 de marzo de 2024'],
])('in %s, dates are written as its newspapers do', async (tag, language, dayAndMonth, full) => {
  // Here the language is current as well, so the full date also takes its form: the German dot,
  // the Spanish "de".
  await speak(tag)
  expect(DateUtils.getDayAndMonthStringByLanguage('20240305', '98', language)).toBe(dayAndMonth)
  expect(DateUtils.formatDate('20240305', DateUtils.getPatternByDateFormat('/', '98', false))).toBe(full)
})
