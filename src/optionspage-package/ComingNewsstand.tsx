import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { CornerButton } from '../views/optionspage/CornerButton'
import { Css } from '../views/shared/css/Css'
import type { RootProps } from './Root'

type ComingNewsstandProps = Pick<RootProps, 'onClose' | 'hideCloseButton'> & { children: ReactNode }

/** In the newsstand's place until its screens have come: on a bad line the reader can give it up. */
export function ComingNewsstand({ onClose, hideCloseButton, children }: ComingNewsstandProps) {
  return (
    <View style={[styles.area, { backgroundColor: Css.getDefaultBackgroundColor() }]}>
      {children}
      {!hideCloseButton && <CornerButton onPress={onClose} />}
    </View>
  )
}

const styles = StyleSheet.create({ area: { flex: 1 } })
