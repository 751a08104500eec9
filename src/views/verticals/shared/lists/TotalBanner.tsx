/*
 * Draws one centred line of text on a band of the caller's colour. The number goes into the text
 * as the parameter `total`, and zero is drawn like any other number: whether the band appears at
 * all is left to the callers.
 */
import { StyleSheet, View } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { Type } from '../../../../lib/style/fonts'
import { colors } from '../../../../lib/utils/colors'
import type { TextName } from '../../../../locale/english'
import { FontText } from '../../../shared/css/FontText'

/** Tells how many there are. `totalKey` names the text. */
export function TotalBanner({
  color,
  totalKey,
  total,
}: {
  color: string
  totalKey: TextName
  total: number
}) {
  return (
    <View style={[styles.banner, { backgroundColor: color }]}>
      <FontText type={Type.medium} style={styles.text}>
        {strings(totalKey, { total })}
      </FontText>
    </View>
  )
}

const styles = StyleSheet.create({
  banner: { padding: 5 },
  text: { fontSize: 15, textAlign: 'center', color: colors.white },
})
