/**
 * A scroll view that also tells when scrolling has come to rest, that can rest at given offsets only, and that leaves the
 * on-screen keyboard up when it should. `overScrollMode` needs nothing here: the whole page has over-scrolling off, and for
 * a single view browsers would also keep fingers from what scrolls around it.
 */
import { type MouseEvent, type Ref, useCallback, useEffect, useRef } from 'react'
import type { ScrollEvent, ScrollViewInstance, ScrollViewProps } from 'react-native'
import { View, ScrollView as WebScrollView } from 'react-native-web'
import useMergeRefs from 'react-native-web/dist/modules/useMergeRefs/index.js'
import { device } from '../../device/Device.ts'
import { useDirectProp } from '../useDirectProp.ts'
import { keepKeyboard } from './keepKeyboard.ts'

type Props = ScrollViewProps & { ref?: Ref<ScrollViewInstance> }

export function ScrollView({ ref, onMomentumScrollEnd, snapToOffsets, children, ...props }: Props) {
  const view = useRef<HTMLElement>(null)
  useScrollRest(view, onMomentumScrollEnd)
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
      onScroll={
        props.onScroll && props.horizontal && device.isRTL() ? fromStart(props.onScroll) : props.onScroll
      }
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

/** After a swipe has run out, a wheel has stopped or a smooth scroll has arrived. */
function useScrollRest(
  view: { current: HTMLElement | null },
  onRest: ScrollViewProps['onMomentumScrollEnd'],
) {
  const latest = useRef(onRest)
  latest.current = onRest
  useEffect(() => {
    const element = view.current
    if (!element) return
    const tell = ({ target }: Event) => {
      // Scroll views inside this one rest for themselves.
      if (target === element) latest.current?.({ nativeEvent: readPosition(element) } as ScrollEvent)
    }
    element.addEventListener('scrollend', tell)
    return () => element.removeEventListener('scrollend', tell)
  }, [view])
}

/** Right to left, browsers count from 0 downwards; lists always count upwards from the start. */
function scrollFromStart(element: HTMLElement): void {
  const scroll = (options: ScrollToOptions) =>
    HTMLElement.prototype.scrollTo.apply(element, [{ ...options, left: -(options.left ?? 0) }] as never)
  element.scroll = scroll as typeof element.scroll
}

function fromStart(onScroll: NonNullable<ScrollViewProps['onScroll']>): ScrollViewProps['onScroll'] {
  return (event, ...others) => {
    const { contentOffset, contentSize, layoutMeasurement } = event.nativeEvent
    const offset = { x: Math.abs(contentOffset.x), y: contentOffset.y }
    const nativeEvent = { ...event.nativeEvent, contentOffset: offset, contentSize, layoutMeasurement }
    onScroll({ ...event, nativeEvent }, ...others)
  }
}

const readPosition = (element: HTMLElement) => ({
  contentOffset: { x: Math.abs(element.scrollLeft), y: element.scrollTop },
  contentSize: { width: element.scrollWidth, height: element.scrollHeight },
  layoutMeasurement: { width: element.offsetWidth, height: element.offsetHeight },
})

/** Invisible marks in the content, at which the browser lets scrolling end; its start and end are such places too. */
function SnapPoints({ offsets, horizontal }: { offsets: readonly number[]; horizontal?: boolean | null }) {
  const side = horizontal ? 'left' : 'top'
  return (
    <>
      {[0, ...offsets].map(offset => (
        <View key={offset} style={[mark, { [side]: offset, scrollSnapAlign: 'start' } as object]} />
      ))}
      <View style={[mark, { [horizontal ? 'right' : 'bottom']: 0, scrollSnapAlign: 'end' } as object]} />
    </>
  )
}

const mark = { position: 'absolute', width: 1, height: 1, pointerEvents: 'none' } as const
