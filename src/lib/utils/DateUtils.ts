/** Dates as texts and texts as dates. Patterns are those of dayjs: "YYYYMMDD" is the form of an issue's date. */
import dayjs from 'dayjs'
import customParseFormat from 'dayjs/plugin/customParseFormat'
import localizedFormat from 'dayjs/plugin/localizedFormat'
import relativeTime from 'dayjs/plugin/relativeTime'
import utc from 'dayjs/plugin/utc'
import { supportedLanguages } from '../../locale/languageFiles'

dayjs.extend(customParseFormat)
dayjs.extend(localizedFormat)
dayjs.extend(relativeTime)
dayjs.extend(utc)

const ISSUE = 'YYYYMMDD'
const STAMP = 'YYYYMMDDHHmmss'

/** A paper setup's `dateFormat` is a code for the order of a date in digits; without a known code it is written out. */
const DIGIT_ORDERS: Record<string, readonly string[]> = {
  0: ['DD', 'MM', 'YYYY'],
  1: ['MM', 'DD', 'YYYY'],
  2: ['YYYY', 'MM', 'DD'],
}

export const DateUtils = {
  HOUR_IN_MILLS: 3_600_000,
  DAY_IN_MILLS: 86_400_000,

  /** Sets the language of all texts below by a tag such as "pt-BR". It is English where no language of the tag is loaded. */
  initMomentLocale(tag: string): void {
    dayjs.locale(nameOf(tag))
  },
  /** How long ago or ahead: of a text in the given format, else of a time in seconds since 1970. */
  fromNow: (value: string | number, format?: string): string =>
    (format && typeof value === 'string' ? dayjs(value, format) : dayjs.unix(Number(value))).fromNow(),

  /** Fourteen digits, year to second: later times are greater, as texts and as numbers. */
  getCurrentDateString: (date: Date = new Date()): string => dayjs(date).format(STAMP),
  logTimestamp: (): string => dayjs().format('YYYY-MM-DD HH:mm:ss.SSS'),
  getCurrentYear: (): string => dayjs().format('YYYY'),
  getTodayString: (pattern: string): string => dayjs().format(pattern),
  getYesterdayString: (pattern: string): string => dayjs().subtract(1, 'day').format(pattern),
  getTomorrowString: (pattern: string): string => dayjs().add(1, 'day').format(pattern),

  /** Times count in seconds since 1970. A zone in the text counts where the pattern ends in "Z". */
  stringToUnix: (text: string, pattern: string): number => dayjs(text, pattern).unix(),
  unixToString: (time: number, pattern: string): string => dayjs.unix(time).format(pattern),
  /** Milliseconds since 1970 of a date with or without a time, whatever stands between its digits. */
  getUnixTimestampFromDateTimeString(text: string): number | undefined {
    const digits = text.replace(/\D/g, '').slice(0, STAMP.length)
    // An error within dayjs would do too, but takes the browser long: it looks up the place in the whole app.
    if (!digits) return undefined
    return dayjs(digits, STAMP.slice(0, digits.length)).valueOf() || undefined
  },
  subDaysToToday: (days: number): Date => dayjs().subtract(days, 'day').toDate(),
  addDaysToToday: (days: number): Date => dayjs().add(days, 'day').toDate(),
  addDaysToDate: (date: Date | number, days: number): Date => dayjs(date).add(days, 'day').toDate(),
  toDate: (value: Date | number | string, format?: string): Date => dayjs(value, format).toDate(),
  getDateString: (date?: Date | string, format?: string): string => dayjs(date).format(format),
  /** For times that are local ones, though they are written as those of UTC. */
  getUTCDateString: (date: Date | string, format: string): string => dayjs.utc(date).format(format),
  /** Midnight here. */
  getDayStartValue: (day?: Date | string): Date => dayjs(day).startOf('day').toDate(),
  /** Nothing without a date. */
  getDaysFromDateToToday: (date?: Date): number | undefined =>
    date && dayjs().startOf('day').diff(dayjs(date).startOf('day'), 'day'),

  /** What the language in use has under dayjs' name for a localized pattern; English texts choose their own. */
  getOwnPattern: (name: 'LLLL' | 'LT', english: string): string =>
    (dayjs.locale() !== 'en' && dayjs.Ls[dayjs.locale()]?.formats[name]) || english,

  /** An issue's date by a pattern. */
  formatDate: (issue: string, pattern: string): string => dayjs(issue, ISSUE).format(pattern),
  getSeparator: (): string => '/',
  getPatternByDateFormat(separator: string, dateFormat: string, showWeekAfterDate: boolean): string {
    const date = DIGIT_ORDERS[dateFormat]?.join(separator) ?? writtenOut(dayjs.locale())
    return showWeekAfterDate ? `${date} dddd` : date
  },
  /** "5 March" or "March 5", in the language of the paper setup. */
  getDayAndMonthStringByLanguage(issue: string, dateFormat: string, language: string): string {
    const name = nameOf(supportedLanguages[Number(language)])
    const pattern = isMonthFirst(dateFormat) ? 'MMMM D' : writtenOut(name).replace(/( \[de\])? YYYY$/, '')
    return dayjs(issue, ISSUE).locale(name).format(pattern)
  },
  /** Short enough for a calendar icon. */
  getCalendarText: (issue: string, dateFormat: string): string =>
    DateUtils.formatDate(issue, isMonthFirst(dateFormat) ? 'M/D' : 'D/M'),
}

/** By which dayjs knows the language. */
function nameOf(tag = 'en'): string {
  const [language = ''] = tag.toLowerCase().split('-')
  return [tag.toLowerCase(), language].find(name => name in dayjs.Ls) ?? 'en'
}

function isMonthFirst(dateFormat: string): boolean {
  return DIGIT_ORDERS[dateFormat]?.[0] === 'MM'
}

/** "5 March 2024", "5. März 2024", "5 de marzo de 2024". */
function writtenOut(language: string): string {
  return (language !== 'en' && dayjs.Ls[language]?.formats.LL) || 'D MMMM YYYY'
}
