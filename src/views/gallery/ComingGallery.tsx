import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { colors } from '../../lib/utils/colors'
import { useSafeArea } from '../shared/useSafeArea'
import { BackButton } from './BackButton'

type ComingGalleryProps = {
  navigation?: { goBack(): void }
  considerSafeAreaTop?: boolean
  children: ReactNode
}

/** In the gallery's place until it has come: on a bad line the reader can go back to his page. */
export function ComingGallery({ navigation, considerSafeAreaTop, children }: ComingGalleryProps) {
  const { insets } = useSafeArea()
  return (
    <View style={[styles.ground, { top: considerSafeAreaTop ? insets.top : 0 }]}>
      {children}
      <View style={styles.corner}>
        <BackButton onPress={() => navigation?.goBack()} />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  ground: { position: 'absolute', start: 0, end: 0, bottom: 0, backgroundColor: colors.black },
  corner: { position: 'absolute', top: 0, start: 0 },
})
