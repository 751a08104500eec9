/*
 * Draws the same picture with the same tint once per filter, so that any difference between the
 * pictures comes from the filter alone.
 */
import { StyleSheet, View } from 'react-native'
import { circleIcons } from '../../../lib/style/icons/circleIcons'
import { FILTERS } from '../image/colorFilters'
import { ImageComponent } from '../image/ImageComponent'

/** A tinted picture through each colour filter. */
export function ImageShowcase() {
  // The filter's value is key, label and style at once, so two equal values in FILTERS would clash
  // as keys.
  return (
    <View style={styles.row}>
      {Object.values(FILTERS).map(filter => (
        <ImageComponent
          key={filter}
          accessibilityLabel={filter}
          source={circleIcons.close}
          tintColor="#c62828"
          style={[styles.picture, { filters: [{ filter }] }]}
        />
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, padding: 16 },
  picture: { width: 30, height: 30 },
})
