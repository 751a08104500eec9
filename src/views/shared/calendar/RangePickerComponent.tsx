/** Two days, the first of which is never after the second. */
import { useEffect, useEffectEvent, useState } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { strings } from '../../../lib/core/Services'
import { DateUtils } from '../../../lib/utils/DateUtils'
import { VelmoraIcon, VelmoraIconType } from '../icon/VelmoraIcon'
import { DatePicker, type DatePickerProps } from './DatePicker'

/**
 * Without onDateChange, as the range has to hear of each choice itself to keep its two days in
 * order.
 */
type FieldProps = Partial<Omit<DatePickerProps, 'onDateChange'>>

/**
 * After the first drawing the range lives in here, and the caller learns of changes through
 * onRangeChange.
 */
type RangePickerComponentProps = {
  /** At the start only. */
  start?: Date | number | string
  end?: Date | number | string
  /**
   * For the first field only. The second begins at the first day of the range, whatever this is.
   */
  minDate?: Date
  maxDate?: Date
  /** Titles above the fields. Without them an arrow stands between the two. */
  showText?: boolean
  color?: string
  /** Also called at the start. Days as "YYYY-MM-DD". */
  onRangeChange: (start: string, end: string) => void
  containerStyle?: StyleProp<ViewStyle>
  /** Of both fields, and of each. */
  pickerProps?: FieldProps
  pickerStartProps?: FieldProps
  pickerEndProps?: FieldProps
}

const DAY = 'YYYY-MM-DD'
/** The day on which the app was started. */
const STARTED = new Date()

export function RangePickerComponent({
  start = STARTED,
  end = STARTED,
  minDate = STARTED,
  maxDate,
  showText = true,
  color,
  onRangeChange,
  containerStyle,
  pickerProps,
  pickerStartProps,
  pickerEndProps,
}: RangePickerComponentProps) {
  // Both days sit in one state, so a change of both is drawn and told once, never with only one of
  // them changed.
  const [range, setRange] = useState({ start: DateUtils.toDate(start), end: DateUtils.toDate(end) })
  // An effect event uses the onRangeChange of the latest drawing without being a reason to run. A
  // caller may thus pass a new function each time and still be called only when the range changes.
  const tell = useEffectEvent(() =>
    onRangeChange(DateUtils.getDateString(range.start, DAY), DateUtils.getDateString(range.end, DAY)),
  )
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new range is told
  useEffect(() => tell(), [range])

  // Props for one field win over those for both, and styles are joined in the same order. The
  // result is spread after title, date and minDate, so it can replace these, but before
  // onDateChange, which it can't.
  const field = (own: FieldProps = {}) => ({
    maxDate,
    color,
    ...pickerProps,
    ...own,
    style: [styles.field, { borderColor: color }, pickerProps?.style, own.style],
    containerStyle: [styles.full, pickerProps?.containerStyle, own.containerStyle],
  })
  // A first day later than the second takes that along: in a range from 10 to 12 January, choosing
  // the 20th gives the 20th twice, while the 11th leaves the 12th in place. A field closed with
  // startEmpty hands over undefined, and the default then keeps the day it had.
  return (
    <View style={[styles.range, containerStyle]}>
      <DatePicker
        title={showText ? strings('btn_from') : undefined}
        date={range.start}
        minDate={minDate}
        {...field(pickerStartProps)}
        onDateChange={(start = range.start) =>
          setRange({ start, end: DateUtils.toDate(Math.max(start.getTime(), range.end.getTime())) })
        }
      />
      {!showText && (
        <VelmoraIcon
          type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
          name="arrow-left-right"
          size={20}
          style={[styles.arrow, { color }]}
        />
      )}
      <DatePicker
        title={showText ? strings('btn_to') : undefined}
        date={range.end}
        minDate={range.start}
        {...field(pickerEndProps)}
        onDateChange={(end = range.end) => setRange({ ...range, end })}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  range: { flexDirection: 'row', alignItems: 'center' },
  full: { flex: 1 },
  field: { height: 50, borderWidth: 0.5 },
  arrow: { marginHorizontal: 10 },
})
