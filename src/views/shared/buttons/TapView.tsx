/** Tells a single tap from a double one: a single tap counts once no second one has followed. */
import { useEffect, useRef } from 'react'
import type { GestureResponderEvent } from 'react-native'
import { VelmoraButton, type VelmoraButtonProps } from './VelmoraButton'

type TapViewProps = Omit<VelmoraButtonProps, 'onPress'> & {
  onSingleTap?: () => void
  onDoubleTap?: () => void
  /** Else a key is a single tap. */
  onKeyPress?: () => void
}

/** Milliseconds. */
const LONGEST_PAUSE = 300

export function TapView({ onSingleTap, onDoubleTap, onKeyPress, ...props }: TapViewProps) {
  const firstTap = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(firstTap.current), [])

  const onPress = ({ nativeEvent }: GestureResponderEvent) => {
    const isByKey = 'detail' in nativeEvent && nativeEvent.detail === 0
    if (isByKey && onKeyPress) return onKeyPress()
    const isSecond = firstTap.current !== undefined
    clearTimeout(firstTap.current)
    firstTap.current = undefined
    if (isSecond) return onDoubleTap?.()
    firstTap.current = setTimeout(() => {
      firstTap.current = undefined
      onSingleTap?.()
    }, LONGEST_PAUSE)
  }
  return <VelmoraButton {...props} onPress={onPress} />
}
