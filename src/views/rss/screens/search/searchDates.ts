/** The days that the search proposes: the last thirty and tomorrow, as far as there are texts. */
import { DateUtils } from '../../../../lib/utils/DateUtils'

type DateRange = { startDate: Date; endDate: Date; minDate?: number; maxDate?: Date }

const DAYS = 30

/** Of the oldest and the newest text, in milliseconds. */
export function getStartAndEndDateFromRange(min?: number, max?: number): DateRange {
  const monthAgo = DateUtils.subDaysToToday(DAYS)
  const tomorrow = DateUtils.addDaysToToday(1)
  const maxDate = max === undefined ? undefined : DateUtils.addDaysToDate(max, 1)
  return {
    startDate: min !== undefined && monthAgo.getTime() < min ? new Date(min) : monthAgo,
    endDate: maxDate && tomorrow > maxDate ? maxDate : tomorrow,
    minDate: min,
    maxDate,
  }
}
