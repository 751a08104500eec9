/**
 * The part of the screen that no notch, rounded corner or system bar covers. An app that holds the reader may look after
 * it itself: then there is nothing to keep free.
 */
import { type ReactNode, use, useEffect, useState } from 'react'
import { StyleSheet, View, type ViewProps } from 'react-native'
import {
  type Edge,
  SafeAreaFrameContext,
  SafeAreaInsetsContext,
  SafeAreaView,
} from 'react-native-safe-area-context'
import { type Insets, type Size, screen } from '../../../host/screen/Screen'
import { appNeedsSafeArea } from '../../../lib/core/AppValues'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'

export type { Edge }

export function VelmoraSafeAreaProvider({ children }: { children?: ReactNode }) {
  const [{ insets, frame }, setArea] = useState(measure)
  useEffect(() => screen.onResize(() => setArea(measure())), [])
  return (
    <SafeAreaFrameContext value={frame}>
      <SafeAreaInsetsContext value={insets}>{children}</SafeAreaInsetsContext>
    </SafeAreaFrameContext>
  )
}

type VelmoraSafeAreaViewProps = Pick<ViewProps, 'style' | 'children'> & {
  backgroundColor?: string
  /** All unless given. */
  edges?: readonly Edge[]
}

export function VelmoraSafeAreaView({ children, backgroundColor, ...props }: VelmoraSafeAreaViewProps) {
  const style = [styles.full, { backgroundColor }]
  return appNeedsSafeArea() ? (
    <SafeAreaView style={style} {...props}>
      {children}
    </SafeAreaView>
  ) : (
    <View style={style}>{children}</View>
  )
}

/** To be called while drawing, as the next one. */
export function velmoraSafeAreaFrame(): Size | null {
  const frame = use(SafeAreaFrameContext)
  return appNeedsSafeArea() ? frame : DeviceUtils.getSafeArea()
}

export function velmoraSafeAreaInsets(): Insets | null {
  const insets = use(SafeAreaInsetsContext)
  return appNeedsSafeArea() ? insets : DeviceUtils.getSafeAreaInsets()
}

function measure() {
  return { insets: screen.insets(), frame: { x: 0, y: 0, ...screen.window() } }
}

const styles = StyleSheet.create({ full: { flex: 1 } })
