/** The wheel, ring or bar of a wait, without any text beside it. */
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native'
import { Bar } from '../../../host/progress/Bar'
import { Ring } from '../../../host/progress/Ring'
import { strings } from '../../../lib/core/Services'
import { FontText } from '../css/FontText'
import { VelmoraSpinner } from './VelmoraSpinner'

export type IndicatorProps = {
  /** What goes on, unless it is just a wait. */
  label?: string
  /** Shows how far things are, rather than only that they go on. */
  advanced?: boolean
  bar?: boolean
  startProgress?: number
  /** With `advanced`: nobody knows yet how far. */
  indeterminate?: boolean
  /** Let the ring say its percentage. */
  showProgressText?: boolean
  spinnerTextStyle?: StyleProp<TextStyle>
  /** Of the ring. */
  spinnerSize?: number
}

type ProgressIndicatorProps = IndicatorProps & {
  color: string
  progress: number
  style?: StyleProp<ViewStyle>
}

/** Of the ring's line, in points. */
const LINE_WIDTH = 3

export function ProgressIndicator({ style, ...props }: ProgressIndicatorProps) {
  const { advanced, bar, color, progress, indeterminate, label = strings('loading') } = props
  if (!advanced && !bar) {
    return (
      <View style={[styles.middle, style]}>
        <VelmoraSpinner size="large" color={color} aria-label={label} />
      </View>
    )
  }
  // Servers don't always tell how much there is to come.
  const isKnown = Number.isFinite(progress) && progress >= 0
  const isUnknown = !advanced || indeterminate || !isKnown || (!bar && progress === 0)
  const filled = isUnknown ? undefined : progress
  const percent = filled && Math.round(filled * 100)
  return (
    <View
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      // A full one makes way for what has come, which tells itself.
      aria-valuenow={percent === 100 ? undefined : percent}
      style={[!bar && styles.middle, style]}
    >
      {bar ? <Bar color={color} filled={filled} /> : <LabelledRing {...props} filled={filled} />}
    </View>
  )
}

function LabelledRing({
  color,
  progress,
  filled,
  startProgress = 0,
  showProgressText = true,
  spinnerTextStyle,
  spinnerSize = 100,
}: ProgressIndicatorProps & { filled?: number }) {
  const width = (LINE_WIDTH / spinnerSize) * 100
  // Where it starts from is always said.
  const isAtStart = startProgress > 0 && progress === startProgress
  const hasText = isAtStart || (showProgressText && (startProgress === 0 || progress > startProgress))
  return (
    <>
      <Ring size={spinnerSize} color={color} filled={filled} radius={50 - width / 2} lineWidth={width} />
      {filled !== undefined && hasText && (
        <View style={styles.overlay}>
          <FontText
            allowFontScaling={false}
            style={[{ color }, spinnerTextStyle]}
          >{`${Math.round(progress * 100)}%`}</FontText>
        </View>
      )}
    </>
  )
}

const styles = StyleSheet.create({
  middle: { alignItems: 'center', justifyContent: 'center' },
  overlay: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
})
