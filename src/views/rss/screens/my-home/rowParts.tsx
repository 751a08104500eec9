/** What the rows of the choice have in common. */
import { Pressable, StyleSheet, View } from 'react-native'
import { colors } from '../../../../lib/utils/colors'
import { Css } from '../../../shared/css/Css'

/** The whole row takes fingers. Keys and screen readers have its check box. */
export function TouchArea({ onPress }: { onPress: () => void }) {
  return <Pressable aria-hidden focusable={false} onPress={onPress} style={StyleSheet.absoluteFill} />
}

export function Separator() {
  return (
    <Css classes={['my-home-config-separator']}>
      <View style={styles.separator} />
    </Css>
  )
}

const styles = StyleSheet.create({ separator: { height: 1, backgroundColor: colors.white } })
