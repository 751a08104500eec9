/** A month of the paper: the days with an issue can be chosen. */

import { StyleSheet, View } from 'react-native'
import { ColorUtils } from '../../../lib/utils/ColorUtils'
import { DateUtils } from '../../../lib/utils/DateUtils'
import { type DayMark, MonthGrid } from '../../../views/shared/calendar/MonthGrid'
import { Css } from '../../../views/shared/css/Css'
import { LiveConfig } from '../../settings/LiveConfig'
import { CARD_RADIUS } from '../../style/commonStyles'
import type { NewsstandText } from '../../texts/builtInTexts'

export type CalendarCommons = {
  /** Its month is shown first. */
  date?: Date
  /** Between these two days only marked ones can be chosen. */
  minDate: Date
  maxDate: Date
  /**
   * A day listed here is never disabled by the filling below, even with `marked` false: being in
   * the list is what counts.
   */
  markedDates?: readonly { date: Date; marked: boolean; selected: boolean }[]
  onDateChange?: (date: Date) => void
  /**
   * A colour that is left out or empty falls back to those of the configuration.
   */
  theme?: Partial<
    Record<'selectedDayBackgroundColor' | 'selectedDayTextColor' | 'selectedDotColor' | 'dotColor', string>
  >
}

/**
 * Made once when the module loads, so a calendar without a `date` gets the same object at every
 * drawing.
 */
const STARTED = new Date()

export function VmCalendar({
  date = STARTED,
  minDate,
  maxDate,
  markedDates = [],
  onDateChange,
  theme = {},
}: CalendarCommons) {
  const support = LiveConfig.getSupportColor()
  const foreground = LiveConfig.getForegroundColor()
  // A dot in a dark colour can't be seen in a dark theme.
  const isLost = Css.isDarkTheme() && !ColorUtils.isClearColor(support)
  return (
    <View style={[styles.calendar, { backgroundColor: Css.getDefaultBackgroundColor() }]}>
      <MonthGrid
        date={date}
        minDate={minDate}
        maxDate={maxDate}
        days={daysBetween(minDate, maxDate, markedDates)}
        color={theme.selectedDayBackgroundColor || support}
        dotColor={theme.dotColor || (isLost ? Css.getDefaultForegroundColor() : support)}
        onColor={theme.selectedDayTextColor || foreground}
        dotOnColor={theme.selectedDotColor || foreground}
        names={{ months: names('str_month_names'), days: names('str_day_names_short') }}
        onDayPress={day => onDateChange?.(day)}
      />
    </View>
  )
}

/**
 * One text holds all the names with commas between them. Nothing is trimmed: a space after a comma
 * would stay in the name.
 */
const names = (text: NewsstandText) => LiveConfig.getLocale().strings(text).split(',')

/**
 * Marks by day, with keys like 2024-03-05. With both ends at midnight, from 1 to 4 March and only
 * the 2nd listed, the 1st and 3rd are disabled, the 2nd keeps its marks and the 4th has no entry.
 */
function daysBetween(first: Date, last: Date, markedDates: NonNullable<CalendarCommons['markedDates']>) {
  const days: Record<string, DayMark> = {}
  const keyOf = (date: Date) => DateUtils.getDateString(date, 'YYYY-MM-DD')
  // Listed days go in first, since the loop below fills only keys that are still free. Of two
  // entries for one day the later one stays.
  for (const { date, marked, selected } of markedDates) days[keyOf(date)] = { marked, selected }
  // Counts on a copy, because `setDate` changes the date in place and would move the caller's
  // `minDate`. It also carries over the end of a month: 31 March becomes 1 April.
  for (const day = new Date(first); day < last; day.setDate(day.getDate() + 1))
    days[keyOf(day)] ??= { disabled: true }
  return days
}

const styles = StyleSheet.create({
  calendar: { width: '100%', padding: 10, borderRadius: CARD_RADIUS, overflow: 'hidden' },
})
