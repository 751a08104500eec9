/*
 * Draws one section's title in bold on a band of the caller's colour, with the role of a heading
 * for screen readers. The text colour is fixed, so the band's colour has to stand out against it.
 */
import { StyleSheet, View } from 'react-native'
import { Type } from '../../../../lib/style/fonts'
import { colors } from '../../../../lib/utils/colors'
import { FontText } from '../../../shared/css/FontText'

/** A band above the rows of a section; nothing without a title. */
export function SectionTitle({ title, color }: { title: string; color: string }) {
  if (!title) return null
  return (
    <View role="heading" style={[styles.band, { backgroundColor: color }]}>
      <FontText type={Type.bold} style={styles.title}>
        {title}
      </FontText>
    </View>
  )
}

const styles = StyleSheet.create({
  band: { minHeight: 40, justifyContent: 'center', paddingHorizontal: 10 },
  title: { fontSize: 18, color: colors.md_white_1000 },
})
