/*
 * Lays a tint over the paper's support colour across the full width; without a height nothing of
 * it shows, and `EditionDayPage` pulls its content up over it.
 */
import { StyleSheet, View } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { LiveConfig } from '../../settings/LiveConfig'

/** The coloured band behind the top of a day page. */
export function EditionDayBg({ height = 0 }: { height?: number }) {
  return (
    <View style={[styles.band, { height, backgroundColor: LiveConfig.getSupportColor() }]}>
      <View style={styles.tint} />
    </View>
  )
}

const styles = StyleSheet.create({
  band: { width: '100%' },
  tint: { ...StyleSheet.absoluteFill, backgroundColor: colors.transparent1200 },
})
