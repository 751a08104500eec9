/**
 * Keeps its content at the size that it had first, whatever keyboards and system bars take away. Only another width, as
 * after a rotation, or another window has it measured anew.
 */
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import {
  type LayoutChangeEvent,
  type LayoutRectangle,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewProps,
} from 'react-native'

type LayoutEvent = { nativeEvent: { layout: LayoutRectangle } }

type RootSizedViewProps = Omit<ViewProps, 'onLayout'> & {
  /** Called once for each new size. */
  onLayout?: (event: LayoutEvent) => void
  children?: ReactNode
}

export function RootSizedView({ onLayout, style, children, ...props }: RootSizedViewProps) {
  const [layout, setLayout] = useState<LayoutRectangle>()

  // Keyboards leave it as it is; a screen that is shared with another app doesn't.
  const windowHeight = useWindowDimensions().height
  const [measuredHeight, setMeasuredHeight] = useState(windowHeight)
  if (measuredHeight !== windowHeight) {
    setMeasuredHeight(windowHeight)
    setLayout(undefined)
  }

  const report = useEffectEvent((layout: LayoutRectangle) => onLayout?.({ nativeEvent: { layout } }))
  useEffect(() => {
    if (layout) report(layout)
  }, [layout])

  const measureWidth = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width } = nativeEvent.layout
    // It may have been measured at this width in the same moment, and won't be again.
    setLayout(layout => (layout?.width === width ? layout : undefined))
  }

  const size = layout ? [styles.fixed, { width: layout.width, height: layout.height }] : styles.measured
  return (
    <>
      <View {...props} style={[style, size]} onLayout={({ nativeEvent }) => setLayout(nativeEvent.layout)}>
        {children}
      </View>
      <View style={styles.probe} onLayout={measureWidth} />
    </>
  )
}

const styles = StyleSheet.create({
  measured: { flex: 1 },
  fixed: { flexGrow: 0, flexShrink: 0, flexBasis: 'auto' },
  probe: { position: 'absolute', left: 0, right: 0 },
})
