/** The days among which readers look for something, by a name that means other days each week. */

import dayjs, { type Dayjs } from 'dayjs'
import type { TextName } from '../../../locale/english'
import { strings } from '../../../locale/strings'

export type DayRange = { begin: Date; end: Date }

const DAY = 'YYYY-MM-DD'
const DAYS_IN_WEEK = 7
const SATURDAY = 5

/** From Monday on, so that the weekend lies in its own week. */
const weekday = () => (dayjs().day() + DAYS_IN_WEEK - 1) % DAYS_IN_WEEK
const inDays = (days: number): Dayjs => dayjs().startOf('day').add(days, 'day')
const range = (first: number, last: number): DayRange => ({
  begin: inDays(first).toDate(),
  end: inDays(last).toDate(),
})

/** None of them begins before today. */
export const today = () => range(0, 0)
export const tomorrow = () => range(1, 1)
export const thisWeek = () => range(0, DAYS_IN_WEEK - 1 - weekday())
export const thisWeekend = () => range(Math.max(0, SATURDAY - weekday()), DAYS_IN_WEEK - 1 - weekday())
export const nextWeek = () => range(DAYS_IN_WEEK - weekday(), 2 * DAYS_IN_WEEK - 1 - weekday())

type TimeRange = { label: TextName; intervalFunction?: () => DayRange }

/** In the order in which they are offered. "custom" are days that the reader has chosen one by one. */
const TIME_RANGES = {
  all: { label: 'all' },
  this_week: { label: 'str_this_week', intervalFunction: thisWeek },
  next_week: { label: 'str_next_week', intervalFunction: nextWeek },
  this_weekend: { label: 'str_this_weekend', intervalFunction: thisWeekend },
  today: { label: 'str_today', intervalFunction: today },
  tomorrow: { label: 'str_tomorrow', intervalFunction: tomorrow },
  custom: { label: 'str_custom' },
} satisfies Record<string, TimeRange>

export type TimeRangeName = keyof typeof TIME_RANGES
export const timeRangeNames = Object.keys(TIME_RANGES) as TimeRangeName[]

const rangeOf = (name: string | undefined): TimeRange | undefined =>
  name && Object.hasOwn(TIME_RANGES, name) ? TIME_RANGES[name as TimeRangeName] : undefined

/** Nothing for those whose days don't follow from the name. */
export const getTimeRange = (name?: string): DayRange | undefined => rangeOf(name)?.intervalFunction?.()

export function getTimeRangeString(name?: string): string {
  const label = rangeOf(name)?.label
  return label ? strings(label) : ''
}

export const dayText = (day?: Date): string => dayjs(day).format(DAY)

/** `startDate` and `endDate` as "YYYY-MM-DD". */
export type ChosenDays = { timeRange?: string; startDate?: string; endDate?: string }

/** The days that a choice means today; nothing at all for "all". */
export function daysOf({ timeRange, startDate, endDate }: ChosenDays): ChosenDays {
  const days = getTimeRange(timeRange)
  if (days) return { startDate: dayText(days.begin), endDate: dayText(days.end), timeRange }
  return timeRange === 'custom'
    ? { startDate: startDate ?? dayText(), endDate: endDate ?? dayText(), timeRange }
    : {}
}
