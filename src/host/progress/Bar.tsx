/** A bar as wide as its parent that fills up from the start; without a share of its own, a piece of it wanders. */
import { StyleSheet, View } from 'react-native-web'

type BarProps = {
  color: string
  /** From 0 to 1. */
  filled?: number
}

export function Bar({ color, filled }: BarProps) {
  return (
    <View style={styles.bar}>
      <View
        style={[
          { height: '100%', backgroundColor: color },
          filled === undefined ? styles.wandering : { width: `${filled * 100}%` },
        ]}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  bar: { width: '100%', height: 6, overflow: 'hidden' },
  wandering: {
    width: '30%',
    animationKeyframes: [{ from: { marginInlineStart: '-30%' }, to: { marginInlineStart: '100%' } }],
    animationDuration: '1.5s',
    animationTimingFunction: 'ease-in-out',
    animationIterationCount: 'infinite',
  } as object,
})
