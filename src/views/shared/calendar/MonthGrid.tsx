/**
 * The days of one month, to choose one. Arrow keys go from day to day, and on into the next month. Where the days reach over
 * several years, the month's name leads to these.
 */
import dayjs, { type Dayjs } from 'dayjs'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { StyleSheet, View, type ViewInstance } from 'react-native'
import { Type } from '../../../lib/style/fonts'
import { ColorUtils } from '../../../lib/utils/ColorUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { VelmoraButton } from '../buttons/VelmoraButton'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { VelmoraIcon, VelmoraIconType } from '../icon/VelmoraIcon'

export type DayMark = {
  /** It has a dot. */
  marked?: boolean
  /**
   * Fills the circle behind the number. The grid never sets it by itself, so after a press the
   * caller has to pass new marks.
   */
  selected?: boolean
  /**
   * Rules a day out even if it lies between the limits. Keys can still stop on it.
   */
  disabled?: boolean
}

type MonthGridProps = {
  /** Its month is shown first. */
  date: Date
  /** Of the days that can be chosen. */
  minDate?: Date
  maxDate?: Date
  /** By "YYYY-MM-DD". */
  days?: Readonly<Record<string, DayMark>>
  /** Of the chosen day. The other colours follow it unless given. */
  color?: string
  dotColor?: string
  /** Of the number on the chosen day, and of the dot there. */
  onColor?: string
  dotOnColor?: string
  /**
   * Called only for a day that can be chosen. The calendar doesn't move or mark anything on a
   * press.
   */
  onDayPress: (day: Date) => void
  /** January is 1. */
  onMonthChange?: (year: number, month: number) => void
  /** From January and from Sunday on. The device's language has its own. */
  names?: { months: readonly string[]; days: readonly string[] }
}

const DAY = 'YYYY-MM-DD'
const WEEK = 7

/**
 * One day, the cursor, decides what is drawn: its month is shown, and it is the day that can take
 * the focus. The arrows beside the title, the list of years and the keys each work out another day
 * and pass it to move. The date given is read for the first drawing only, so a later one doesn't
 * turn the page.
 */
export function MonthGrid({
  date,
  minDate,
  maxDate,
  days = {},
  color = Css.getDefaultForegroundColor(),
  dotColor = color,
  onColor = ColorUtils.determineTextColor(color),
  dotOnColor = onColor,
  onDayPress,
  onMonthChange,
  names,
}: MonthGridProps) {
  const { cursor, move, takeCell } = useCursor(dayjs(date), onMonthChange)
  // Compares whole days, so a minDate at three in the afternoon still allows that day. A day
  // without an entry in the marks counts as enabled.
  const canChoose = (day: Dayjs) =>
    !days[day.format(DAY)]?.disabled &&
    !(minDate && day.isBefore(minDate, 'day')) &&
    !(maxDate && day.isAfter(maxDate, 'day'))
  // These two compare months, not days. With a minDate of 10 January, no arrow leads back from
  // January, yet the 1st to the 9th are drawn, dimmed and without effect.
  const hasBefore = !minDate || cursor.isAfter(minDate, 'month')
  const hasAfter = !maxDate || cursor.isBefore(maxDate, 'month')
  const weeks = weeksOf(cursor)
  // Both limits are needed, as the list would otherwise have no end. A single year gives a plain
  // title instead of a button.
  const years = minDate && maxDate ? yearsBetween(dayjs(minDate), dayjs(maxDate)) : []
  const [isChoosingYear, setChoosingYear] = useState(false)
  // Keeps the month and changes the year, unless that month lies outside the limits; then it goes
  // to the nearest limit. From 31 January 2025 with a minDate of 20 June 2015, choosing 2015 would
  // give January 2015, which is too early, so the cursor lands on 20 June. The focus goes along,
  // because the pressed button vanishes with the list.
  const chooseYear = (year: number) => {
    setChoosingYear(false)
    const month = cursor.year(year)
    const isEarly = minDate && month.isBefore(minDate, 'month')
    const isLate = maxDate && month.isAfter(maxDate, 'month')
    move(isEarly ? dayjs(minDate) : isLate ? dayjs(maxDate) : month, true)
  }
  const title = names ? `${names.months[cursor.month()]} ${cursor.year()}` : cursor.format('MMMM YYYY')

  // Views take it in a browser, though their types know another event.
  const keys = {
    // Key presses bubble up from the focused day to the view around the weeks. Keys without a
    // step, such as Enter and Tab, pass through untouched, so Enter still presses the day.
    onKeyDown(event: KeyPress) {
      const step = stepOf(event.key)
      if (!step) return
      // Keeps the page from scrolling, also when the step then turns out to lead too far.
      event.preventDefault()
      const next = cursor.add(...step)
      // Within the month each step is allowed, even onto a day that can't be chosen. Beyond it,
      // the step needs a month that the arrows would reach too: from 28 January a week down is 4
      // February, which is refused if maxDate lies in January.
      const isWithin = next.isSame(cursor, 'month') || (next.isBefore(cursor) ? hasBefore : hasAfter)
      if (isWithin) move(next, true)
    },
  }

  return (
    <View>
      <View style={styles.title}>
        <MonthArrow side="left" month={hasBefore && cursor.subtract(1, 'month')} onPress={move} />
        {years.length > 1 ? (
          <VelmoraButton
            aria-expanded={isChoosingYear}
            onPress={() => setChoosingYear(!isChoosingYear)}
            style={styles.years}
          >
            <MonthName text={title} />
            <Glyph name={isChoosingYear ? 'chevron-up' : 'chevron-down'} size={20} />
          </VelmoraButton>
        ) : (
          <MonthName text={title} />
        )}
        <MonthArrow side="right" month={hasAfter && cursor.add(1, 'month')} onPress={move} />
      </View>
      {isChoosingYear && <Years years={years} current={cursor.year()} color={color} onPress={chooseYear} />}
      <Week>
        {weeks[0]?.map(day => (
          <FontText key={day.day()} aria-hidden style={[styles.text, styles.weekday, textColor()]}>
            {names?.days[day.day()] ?? day.format('dd')}
          </FontText>
        ))}
      </Week>
      <View {...(keys as object)}>
        {weeks.map(week => (
          <Week key={week[0]?.format(DAY)}>
            {week.map(day =>
              day.isSame(cursor, 'month') ? (
                <Day
                  key={day.date()}
                  ref={day.isSame(cursor, 'day') ? takeCell : undefined}
                  day={day}
                  mark={days[day.format(DAY)]}
                  look={{ color, dotColor, onColor, dotOnColor }}
                  isTabStop={day.isSame(cursor, 'day')}
                  onPress={canChoose(day) ? () => onDayPress(day.toDate()) : undefined}
                />
              ) : (
                <View key={day.format(DAY)} style={styles.day} />
              ),
            )}
          </Week>
        ))}
      </View>
    </View>
  )
}

type KeyPress = { key: string; preventDefault(): void }
/**
 * A negative count goes back in time.
 */
type Step = [count: number, unit: 'day' | 'month']

function stepOf(key: string): Step | undefined {
  // In a language written from right to left the row of days is mirrored, so the left arrow key
  // has to go forward to match what is seen. Up and down stay as they are.
  const forward = PlatformUtils.isRTL() ? -1 : 1
  const steps: Record<string, Step> = {
    ArrowLeft: [-forward, 'day'],
    ArrowRight: [forward, 'day'],
    ArrowUp: [-WEEK, 'day'],
    ArrowDown: [WEEK, 'day'],
    PageUp: [-1, 'month'],
    PageDown: [1, 'month'],
  }
  return steps[key]
}

/** The one day that the Tab key reaches. Its month is shown. */
function useCursor(start: Dayjs, onMonthChange: MonthGridProps['onMonthChange']) {
  const [cursor, setCursor] = useState(start)
  const cell = useRef<ViewInstance>(null)
  // A ref and not a state, since changing it needn't draw anything. It carries the reason for a
  // move over to the effect that follows the drawing.
  const isByKey = useRef(false)
  // The button of the new day may not exist before the new month is drawn, so the focus can only
  // move afterwards. Without the flag the calendar would grab the focus when it first appears, and
  // take it away from a month arrow that was just pressed.
  useEffect(() => {
    if (isByKey.current && cursor) cell.current?.focus()
    isByKey.current = false
  }, [cursor])

  // Month arrows pass only the day, so byKey stays false for them and the focus remains on the
  // arrow.
  const move = (next: Dayjs, byKey = false) => {
    isByKey.current = byKey
    setCursor(next)
    // Told only when the month or its year differs from the one shown. Here months count from 0,
    // so 1 is added: February goes out as 2.
    if (!next.isSame(cursor, 'month')) onMonthChange?.(next.year(), next.month() + 1)
  }
  return { cursor, move, takeCell: cell }
}

/** Whole weeks, beginning on the day on which they begin in the language of the moment. */
function weeksOf(month: Dayjs): Dayjs[][] {
  // The first cell is often a day of the month before. January 2025 begins on a Wednesday, so with
  // weeks from Sunday it is 29 December 2024. The last day is 33 days later, which makes 34 days,
  // or 4.86 weeks, rounded up to 5 rows. Days of the neighbouring months become empty cells when
  // drawn.
  const first = month.startOf('month').startOf('week')
  const count = Math.ceil((month.endOf('month').diff(first, 'day') + 1) / WEEK)
  return Array.from({ length: count }, (_, week) =>
    Array.from({ length: WEEK }, (_, day) => first.add(week * WEEK + day, 'day')),
  )
}

function Week({ children }: { children: ReactNode }) {
  return <View style={styles.week}>{children}</View>
}

type DayProps = {
  day: Dayjs
  mark?: DayMark
  look: Pick<MonthGridProps, 'color' | 'dotColor' | 'onColor' | 'dotOnColor'>
  /**
   * True for one day of the grid, so Tab enters it once and then leaves it, while the arrow keys
   * move inside.
   */
  isTabStop: boolean
  /** Nothing for a day that can't be chosen. */
  onPress?: () => void
  ref?: React.Ref<ViewInstance>
}

/**
 * A day that can't be chosen is only marked as disabled for screen readers and has no handler. It
 * must stay focusable, because the keys pass over such days and the cursor may rest on one.
 */
function Day({ day, mark = {}, look, isTabStop, onPress, ref }: DayProps) {
  const { selected = false, marked = false } = mark
  return (
    <VelmoraButton
      ref={ref}
      aria-label={day.format('D MMMM YYYY')}
      aria-current={selected ? 'date' : undefined}
      aria-disabled={!onPress}
      focusable={isTabStop}
      onPress={onPress}
      style={[styles.day, !onPress && styles.off]}
    >
      <View style={[styles.circle, selected && { backgroundColor: look.color }]}>
        <FontText style={[styles.text, selected ? { color: look.onColor } : textColor()]}>
          {day.date()}
        </FontText>
        {marked && (
          <View style={[styles.dot, { backgroundColor: selected ? look.dotOnColor : look.dotColor }]} />
        )}
      </View>
    </VelmoraButton>
  )
}

/**
 * Counts down from the last year, both ends included: 2015 to 2025 gives 11 entries, beginning
 * with 2025.
 */
const yearsBetween = (first: Dayjs, last: Dayjs): number[] =>
  Array.from({ length: last.year() - first.year() + 1 }, (_, count) => last.year() - count)

function MonthName({ text }: { text: string }) {
  // The live region lets screen readers say the new month when the arrows change it, though the
  // focus stays elsewhere.
  return (
    <FontText type={Type.bold} aria-live="polite" style={[styles.text, textColor()]}>
      {text}
    </FontText>
  )
}

type YearsProps = {
  years: readonly number[]
  current: number
  color: string
  onPress: (year: number) => void
}

/** The latest first. */
function Years({ years, current, color, onPress }: YearsProps) {
  return (
    <View style={styles.yearList}>
      {years.map(year => (
        <VelmoraButton
          key={year}
          aria-current={year === current}
          onPress={() => onPress(year)}
          style={[styles.year, { borderColor: year === current ? color : 'transparent' }]}
        >
          <FontText style={[styles.text, textColor()]}>{year}</FontText>
        </VelmoraButton>
      ))}
    </View>
  )
}

/** `month`: where it leads. */
type MonthArrowProps = { side: 'left' | 'right'; month: Dayjs | false; onPress: (month: Dayjs) => void }

/** The title stays where it is when one of them goes. */
function MonthArrow({ side, month, onPress }: MonthArrowProps) {
  if (!month) return <View style={styles.day} />
  // Left stands for the way back in time. The row is mirrored in languages written from right to
  // left, so the same arrow then appears on the right and has to point there.
  const isBackward = side === 'left'
  const glyph = isBackward === PlatformUtils.isRTL() ? 'chevron-right' : 'chevron-left'
  return (
    <VelmoraButton aria-label={month.format('MMMM YYYY')} onPress={() => onPress(month)} style={styles.day}>
      <Glyph name={glyph} size={28} />
    </VelmoraButton>
  )
}

function Glyph({ name, size }: { name: string; size: number }) {
  const type = VelmoraIconType.MATERIAL_COMMUNITY_ICONS
  return <VelmoraIcon type={type} name={name} size={size} style={textColor()} />
}

/**
 * A function, so that each drawing asks for the colour of the theme in use. A constant would keep
 * the first one.
 */
const textColor = () => ({ color: Css.getDefaultForegroundColor() })

/**
 * Days, empty cells and weekday names share the width of a row by the same flex, which keeps the
 * columns in line without fixed widths.
 */
const styles = StyleSheet.create({
  title: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  years: { flexDirection: 'row', alignItems: 'center', minHeight: 44, gap: 4 },
  yearList: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
  year: {
    width: 70,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: 22,
  },
  text: { fontSize: 16, textAlign: 'center' },
  week: { flexDirection: 'row' },
  weekday: { flex: 1, fontSize: 13, opacity: 0.7, paddingVertical: 5 },
  day: { flex: 1, height: 44, alignItems: 'center', justifyContent: 'center' },
  off: { opacity: 0.3 },
  circle: { width: 38, height: 38, borderRadius: 19, alignItems: 'center', justifyContent: 'center' },
  dot: { position: 'absolute', bottom: 4, width: 4, height: 4, borderRadius: 2 },
})
