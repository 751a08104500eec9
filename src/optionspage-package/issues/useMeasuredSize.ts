import { useState } from 'react'
import type { LayoutChangeEvent } from 'react-native'

export type Size = { width: number; height: number }

/** The size of a view, which takes the second value as its `onLayout`. Out of sight a view measures nothing. */
export function useMeasuredSize() {
  const [size, setSize] = useState<Size>()
  const onLayout = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    const { width, height } = layout
    if (width === 0) return
    setSize(known => (known?.width === width && known.height === height ? known : { width, height }))
  }
  return [size, onLayout] as const
}
