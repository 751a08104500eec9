/** The app's scroll view, alone, among gestures and for animations. */
import { type ComponentType, type Ref, useMemo } from 'react'
import { Animated, ScrollView, type ScrollViewInstance, type ScrollViewProps } from 'react-native'
import { legacy_createNativeWrapper as createNativeWrapper } from 'react-native-gesture-handler'
import mergeRefs from '../../../host/react-native/mergeRefs'
import { OurBridge, type TouchRule } from '../../../lib/utils/OurBridge'

export type VelmoraScrollViewProps = Omit<ScrollViewProps, 'overScrollMode'> &
  TouchRule & { ref?: Ref<ScrollViewInstance> }

export function VelmoraScrollView({
  ref,
  minPointers,
  keyboardShouldPersistTaps = 'handled',
  ...props
}: VelmoraScrollViewProps) {
  const attach = useMemo(
    () => mergeRefs(ref, view => void OurBridge.setCustomOnTouch(view, { minPointers })),
    [ref, minPointers],
  )
  return (
    <ScrollView
      {...props}
      ref={attach}
      keyboardShouldPersistTaps={keyboardShouldPersistTaps}
      overScrollMode="never"
    />
  )
}

/** What other gestures have to know, to run beside this one or to wait for it. */
type GestureProps = { simultaneousHandlers?: unknown; waitFor?: unknown }

/** For places with other gestures: none of them stops a scroll that has begun. */
export const VelmoraGestureHandlerScrollview = createNativeWrapper(VelmoraScrollView, {
  disallowInterruption: true,
  shouldCancelWhenOutside: false,
  userSelect: 'auto',
}) as ComponentType<VelmoraScrollViewProps & GestureProps>

/** Its scroll events can move animated values. */
export const VelmoraAnimatedScrollView = Animated.createAnimatedComponent((props: VelmoraScrollViewProps) => (
  <VelmoraScrollView scrollEventThrottle={1} {...props} />
))
