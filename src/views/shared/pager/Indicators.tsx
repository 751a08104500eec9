/** One dot for each page over the pager's lower edge. */
import { StyleSheet, View } from 'react-native'
import { colors } from '../../../lib/utils/colors'

/**
 * `activeIndex` counts from 0; a value outside the pages leaves every dot in `color`.
 */
type IndicatorsProps = {
  total: number
  activeIndex: number
  color?: string
  activeColor?: string
}

export function Indicators({
  total,
  activeIndex,
  color = colors.black,
  activeColor = colors.white,
}: IndicatorsProps) {
  // A single page has nothing to choose from, and an empty pager has no page to mark.
  if (total < 2) return null
  // Touches pass through the row, so a swipe can begin on a dot.
  return (
    <View pointerEvents="none" style={styles.pagination}>
      {Array.from({ length: total }, (_, index) => (
        <View
          // biome-ignore lint/suspicious/noArrayIndexKey: a dot is nothing but its place
          key={index}
          style={[styles.dot, { backgroundColor: index === activeIndex ? activeColor : color }]}
        />
      ))}
    </View>
  )
}

/**
 * Each dot takes 14 across, 8 and a margin of 3 on both sides, so five need 70.
 */
const styles = StyleSheet.create({
  pagination: {
    position: 'absolute',
    bottom: 25,
    left: 0,
    right: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
  },
  dot: { width: 8, height: 8, borderRadius: 4, margin: 3 },
})
