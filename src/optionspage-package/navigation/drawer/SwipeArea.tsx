/** Where a finger that moves sideways opens the drawer, or closes it. */
import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react'
import { type StyleProp, View, type ViewInstance, type ViewStyle } from 'react-native'
import { watchFlings } from '../../../host/touch/oneFinger'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'

type SwipeAreaProps = {
  /** In the direction of reading, or against it. */
  way: 'forward' | 'backward'
  onSwipe: () => void
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}

/** The browser scrolls up and down, and leaves the rest. */
const SIDEWAYS = { touchAction: 'pan-y' } as object

export function SwipeArea({ way, onSwipe, style, children }: SwipeAreaProps) {
  const area = useRef<ViewInstance>(null)
  const swipe = useEffectEvent(() => onSwipe())
  // Named by where it leads: a finger that goes right leads left.
  const fling = (way === 'forward') === PlatformUtils.isRTL() ? 'right' : 'left'
  useEffect(() => watchFlings(area.current as ViewInstance, done => done === fling && swipe()), [fling])
  return (
    <View ref={area} style={[SIDEWAYS, style]}>
      {children}
    </View>
  )
}
