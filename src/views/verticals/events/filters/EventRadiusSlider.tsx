/*
 * Draws one filter row with a label, a slider and the chosen distance behind it. The row holds no
 * value of its own: what the reader drags goes out through onChange, and the text at the end
 * changes only when the parent passes a new value in.
 */
import { StyleSheet, View } from 'react-native'
import { Slider } from '../../../../host/slider/Slider'
import { colors } from '../../../../lib/utils/colors'
import { FontText } from '../../../shared/css/FontText'
import { BORDER_RADIUS, filterStyles, LINE_HEIGHT, MARGIN } from '../../shared/filters/filterStyles'

type EventRadiusSliderProps = {
  label: string
  color: string
  maxValue: number
  /** In whole miles. */
  value: number
  onChange: (radius: number) => void
}

/** How far away an event may be. */
export function EventRadiusSlider({ label, color, maxValue, value, onChange }: EventRadiusSliderProps) {
  // The fraction is cut off, not rounded: 12.9 shows as "12mi". Only this text is cut, since
  // onChange hands on the slider's number as it comes.
  const shown = `${Math.trunc(value)}mi`
  return (
    <View style={[styles.row, { backgroundColor: color }]}>
      <FontText style={[filterStyles.buttonText, styles.label]}>{label}</FontText>
      <View style={styles.slider}>
        <Slider
          aria-label={label}
          aria-valuetext={shown}
          minimumValue={1}
          maximumValue={maxValue}
          value={value}
          onValueChange={onChange}
          minimumTrackTintColor={colors.white}
          maximumTrackTintColor={colors.md_grey_500}
        />
      </View>
      <FontText style={[filterStyles.buttonText, styles.value]}>{shown}</FontText>
    </View>
  )
}

/**
 * The value has a fixed width and the label a quarter of the row, so the slider between them keeps
 * its length when "9mi" becomes "10mi".
 */
const styles = StyleSheet.create({
  row: {
    minHeight: LINE_HEIGHT,
    marginTop: MARGIN,
    marginHorizontal: MARGIN,
    paddingHorizontal: MARGIN,
    borderRadius: BORDER_RADIUS,
    flexDirection: 'row',
    alignItems: 'center',
  },
  label: { width: '25%', textAlign: 'left' },
  slider: { flex: 1, flexDirection: 'row' },
  value: { width: 60, textAlign: 'right' },
})
