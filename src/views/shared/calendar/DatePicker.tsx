/** A day in a frame. A press opens the calendar to choose another. */
import { useState } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { DateUtils } from '../../../lib/utils/DateUtils'
import { VelmoraButton } from '../buttons/VelmoraButton'
import { Css } from '../css/Css'
import { FontText, type FontTextStyle } from '../css/FontText'
import { type IconStyle, VelmoraIcon, VelmoraIconType } from '../icon/VelmoraIcon'
import { VmModal } from '../modal/VmModal'
import { MonthGrid } from './MonthGrid'

export type DatePickerProps = {
  /**
   * The caller owns the day. A choice is only reported, and the field shows it once it comes back
   * here. Without a day the calendar opens on the present month with nothing marked.
   */
  date?: Date
  /**
   * Both limits can be chosen themselves. They go to the calendar as they are and don't change a
   * date that lies outside them.
   */
  minDate?: Date
  maxDate?: Date
  /** Nothing when the reader has closed the calendar of a field that may be empty. */
  onDateChange: (date: Date | undefined) => void
  /** Whoever closes the calendar empties the field. */
  startEmpty?: boolean
  title?: string
  /** As long as there is no day. */
  hint?: string
  /** Of the chosen day in the calendar. */
  color?: string
  style?: StyleProp<ViewStyle>
  containerStyle?: StyleProp<ViewStyle>
  iconStyle?: IconStyle
  textStyle?: FontTextStyle
  labelStyle?: FontTextStyle
}

export function DatePicker({
  date,
  minDate,
  maxDate,
  onDateChange,
  startEmpty = false,
  title,
  hint = '',
  color,
  style,
  containerStyle,
  iconStyle,
  textStyle,
  labelStyle,
}: DatePickerProps) {
  const [isOpen, setOpen] = useState(false)
  // A day wins over the hint. In English, 10 January 2025 reads "Jan 10, 2025". The label for
  // screen readers puts the title before it, as in "From: Jan 10, 2025", and leaves out whichever
  // part is empty.
  const shown = date ? DateUtils.getDateString(date, 'll') : hint
  // Asked for on each drawing and not kept in the styles below, since it changes with the theme.
  // It stands before the caller's text styles, so these can replace it.
  const textColor = { color: Css.getDefaultForegroundColor() }
  // Closes the calendar itself and doesn't go through dismiss, which would empty a field with
  // startEmpty right after the choice.
  const choose = (day: Date) => {
    setOpen(false)
    onDateChange(day)
  }
  // Runs when the calendar is closed without a choice. With startEmpty this also drops a day
  // chosen earlier: open a field that holds 10 January, close it, and the caller gets undefined.
  // Otherwise the day stays and nobody is told.
  const dismiss = () => {
    setOpen(false)
    if (startEmpty) onDateChange(undefined)
  }
  return (
    <View style={containerStyle}>
      {title && <FontText style={[styles.label, textColor, labelStyle]}>{title}</FontText>}
      <VelmoraButton
        aria-label={[title, shown].filter(Boolean).join(': ')}
        onPress={() => setOpen(true)}
        style={[styles.field, style]}
      >
        <VelmoraIcon
          type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
          name="calendar-month"
          size={20}
          style={[styles.icon, iconStyle]}
        />
        <FontText numberOfLines={2} style={[styles.text, textColor, textStyle]}>
          {shown}
        </FontText>
      </VelmoraButton>
      <VmModal
        visible={isOpen}
        aria-label={title || hint || shown}
        onClose={dismiss}
        containerStyle={styles.calendar}
      >
        <MonthGrid
          date={date ?? new Date()}
          minDate={minDate}
          maxDate={maxDate}
          days={date && { [DateUtils.getDateString(date, 'YYYY-MM-DD')]: { selected: true } }}
          color={color}
          onDayPress={choose}
        />
      </VmModal>
    </View>
  )
}

const styles = StyleSheet.create({
  label: { fontSize: 14, paddingBottom: 5 },
  field: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 10 },
  icon: { color: colors.grey400, marginEnd: 10 },
  text: { flex: 1, fontSize: 14 },
  calendar: { maxWidth: 380 },
})
