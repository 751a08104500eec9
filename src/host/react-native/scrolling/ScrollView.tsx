/**
 * A scroll view that also tells when a swipe ends and when it has come to rest, that can rest at given offsets only, and
 * that leaves the on-screen keyboard up when it should. `overScrollMode` needs nothing here: the whole page has
 * over-scrolling off, and for a single view browsers would also keep fingers from what scrolls around it.
 */
import { type MouseEvent, type Ref, useCallback, useRef } from 'react'
import type { ScrollViewInstance, ScrollViewProps } from 'react-native'
import { ScrollView as WebScrollView } from 'react-native-web'
import useMergeRefs from 'react-native-web/dist/modules/useMergeRefs/index.js'
import { device } from '../../device/Device.ts'
import { useDirectProp } from '../useDirectProp.ts'
import { keepKeyboard } from './keepKeyboard.ts'
import { SnapPoints } from './SnapPoints.tsx'
import { useScrollEnds, wholeOffset } from './scrollEnds.ts'
import { useStickyHeaders } from './stickyHeaders.ts'

type Props = ScrollViewProps & { ref?: Ref<ScrollViewInstance> }

export function ScrollView({
  ref,
  onMomentumScrollEnd,
  onScrollEndDrag,
  snapToOffsets,
  decelerationRate: _browsersHaveTheirOwn,
  children,
  ...props
}: Props) {
  const view = useRef<HTMLElement>(null)
  useScrollEnds(view, { onMomentumScrollEnd, onScrollEndDrag })
  useStickyHeaders(view, props.stickyHeaderIndices)
  const [scrollEnabled, setScrollEnabled] = useDirectProp(props.scrollEnabled)
  const addMethods = useCallback(
    (element: Pick<ScrollViewInstance, 'setNativeProps'> | null) => {
      if (!element) return
      if (props.horizontal && device.isRTL()) scrollFromStart(element as unknown as HTMLElement)
      element.setNativeProps = (changes: { scrollEnabled?: boolean }) => {
        if (changes.scrollEnabled !== undefined) setScrollEnabled(changes.scrollEnabled)
      }
    },
    [setScrollEnabled, props.horizontal],
  )
  const onMouseDown = (event: MouseEvent) => keepKeyboard(event, props.keyboardShouldPersistTaps)
  return (
    <WebScrollView
      {...props}
      {...{ onMouseDown }}
      onScroll={props.onScroll && measured(props.onScroll)}
      scrollEnabled={scrollEnabled}
      ref={useMergeRefs(view, addMethods as never, ref as never) as never}
      pagingEnabled={props.pagingEnabled && !snapToOffsets}
      style={[
        props.style,
        snapToOffsets && ({ scrollSnapType: `${props.horizontal ? 'x' : 'y'} mandatory` } as object),
      ]}
    >
      {children}
      {snapToOffsets && <SnapPoints offsets={snapToOffsets} horizontal={props.horizontal} />}
    </WebScrollView>
  )
}

/** Right to left, browsers count from 0 downwards; lists always count upwards from the start. */
function scrollFromStart(element: HTMLElement): void {
  const scroll = (options: ScrollToOptions) =>
    HTMLElement.prototype.scrollTo.apply(element, [{ ...options, left: -(options.left ?? 0) }] as never)
  element.scroll = scroll as typeof element.scroll
}

/** Offsets in whole points, from the start. */
function measured(onScroll: NonNullable<ScrollViewProps['onScroll']>): ScrollViewProps['onScroll'] {
  return (event, ...others) => {
    const { contentOffset, contentSize, layoutMeasurement } = event.nativeEvent
    const offset = wholeOffset(contentOffset)
    const nativeEvent = { ...event.nativeEvent, contentOffset: offset, contentSize, layoutMeasurement }
    onScroll({ ...event, nativeEvent }, ...others)
  }
}
