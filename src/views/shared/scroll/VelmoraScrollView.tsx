/** The app's scroll view. */
import { type Ref, useMemo } from 'react'
import { ScrollView, type ScrollViewInstance, type ScrollViewProps } from 'react-native'
import mergeRefs from '../../../host/react-native/mergeRefs'
import { OurBridge, type TouchRule } from '../../../lib/utils/OurBridge'

/**
 * The component sets overScrollMode itself, so callers can't pass it.
 */
export type VelmoraScrollViewProps = Omit<ScrollViewProps, 'overScrollMode'> &
  TouchRule & { ref?: Ref<ScrollViewInstance> }

export function VelmoraScrollView({
  ref,
  minPointers,
  keyboardShouldPersistTaps = 'handled',
  ...props
}: VelmoraScrollViewProps) {
  // A new callback on each render would make React detach and attach the view every time, with the
  // caller's ref passing through null. A changed minPointers does attach anew, which hands the new
  // rule to OurBridge.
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
