/** A circle that is drawn as far as something has come, clockwise from the top; without a share of its own it turns. */
import { StyleSheet, View } from 'react-native-web'

type RingProps = {
  size: number
  color: string
  /** From 0 to 1. */
  filled?: number
  /** In percents of the size. */
  radius: number
  lineWidth: number
}

/** Of the circle, while it turns. */
const TURNING_SHARE = 0.75

export function Ring({ size, color, filled, radius, lineWidth }: RingProps) {
  const length = 2 * Math.PI * radius
  return (
    <View style={[{ width: size, height: size }, filled === undefined && styles.turning]}>
      <svg width={size} height={size} viewBox="0 0 100 100" aria-hidden>
        <circle
          cx={50}
          cy={50}
          r={radius}
          fill="none"
          stroke={color}
          strokeWidth={lineWidth}
          strokeDasharray={length}
          strokeDashoffset={length * (1 - (filled ?? TURNING_SHARE))}
          transform="rotate(-90 50 50)"
        />
      </svg>
    </View>
  )
}

const styles = StyleSheet.create({
  turning: {
    animationKeyframes: [{ to: { transform: 'rotate(360deg)' } }],
    animationDuration: '1s',
    animationTimingFunction: 'linear',
    animationIterationCount: 'infinite',
  } as object,
})
