/**
 * Pages side by side, one of them in view: what the app and its packages get for `react-native-pager-view`. The browser
 * scrolls them, so that a swipe over a web document turns the page too.
 */
import { Children, type Ref, useEffect, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react'
import type { NativeSyntheticEvent } from 'react-native'
import type { PagerViewProps, PagerViewRef } from 'react-native-pager-view'
import { StyleSheet, View } from 'react-native-web'
import { focusForNow } from '../keys/takeKeys.ts'
import { Keyboard } from '../react-native/keyboard/Keyboard.ts'
import { useDirectProp } from '../react-native/useDirectProp.ts'
import { onArrowKeys } from './arrowKeys.ts'
import { followPages, type Pages } from './followPages.ts'
import { onMouseSwipe } from './mouseSwipes.ts'

type Props = PagerViewProps & { ref?: Ref<PagerViewRef> }

export default function PagerView({
  ref,
  initialPage = 0,
  layoutDirection,
  style,
  children,
  ...props
}: Props) {
  const view = useRef<HTMLElement>(null)
  const pages = useRef<Pages>(null)
  // State keeps the first value, so a later change of `initialPage` moves nothing and the effect
  // below, which depends on `start`, doesn't begin anew.
  const [start] = useState(initialPage)
  const [shown, setShown] = useState(start)
  const [scrollEnabled, setScrollEnabled] = useDirectProp(props.scrollEnabled ?? true)
  const latest = useRef(props)
  // The handlers made in the effect below outlive a render. They read the props from here, so they
  // call what the app passed last without a new start of `followPages`, which would forget a move
  // under way.
  latest.current = props

  // A layout effect, so that `pages.current` is set before the listeners of the passive effect
  // below can ask for a turn.
  useLayoutEffect(() => {
    pages.current = followPages(view.current as HTMLElement, start, {
      onMove(place) {
        // At 1.25 the app gets position 1 and offset 0.25. On the way back from 2 to 1 the
        // position is 1 as well, and the offset falls towards 0.
        const position = Math.floor(place)
        latest.current.onPageScroll?.(event({ position, offset: place - position }))
      },
      onSelect(page) {
        setShown(page)
        latest.current.onPageSelected?.(event({ position: page }))
      },
      onDrag(isDragging) {
        const { keyboardDismissMode, onPageScrollStateChanged } = latest.current
        if (isDragging && keyboardDismissMode === 'on-drag') Keyboard.dismiss()
        onPageScrollStateChanged?.(event({ pageScrollState: isDragging ? 'dragging' : 'idle' }))
      },
    })
    return pages.current.stop
  }, [start])

  useEffect(() => {
    if (!scrollEnabled) return
    const ends = [onMouseSwipe, onArrowKeys].map(listen =>
      listen(view.current as HTMLElement, side => pages.current?.turn(side)),
    )
    return () => {
      for (const end of ends) end()
    }
  }, [scrollEnabled])

  useKeptFocus(view, shown)

  useImperativeHandle(ref, () => {
    const methods = {
      setPage: (page: number) => pages.current?.goTo(page, true),
      setPageWithoutAnimation: (page: number) => pages.current?.goTo(page, false),
      setScrollEnabled,
    }
    // The app's ref is the DOM element itself with these methods added, so it also serves wherever
    // an element is wanted.
    return Object.assign(view.current as never, methods)
  }, [setScrollEnabled])

  return (
    <View
      {...props}
      {...{ dir: layoutDirection === 'locale' ? undefined : layoutDirection }}
      ref={view as never}
      style={[styles.pager, scrollEnabled ? styles.scrolling : styles.fixed, style]}
    >
      {Children.map(children, (child, index) => (
        <View {...{ inert: index !== shown }} style={styles.page}>
          {child}
        </View>
      ))}
    </View>
  )
}

/** A page that goes out of view loses the focus, and without it the arrow keys would turn no more pages. */
function useKeptFocus(view: { current: HTMLElement | null }, shown: number) {
  // Runs in the commit that makes the old page inert, before the browser paints, while the focus
  // can still be found there. Focus on the shown page or outside the pager stays where it is.
  useLayoutEffect(() => {
    const scroller = view.current
    const left = [...(scroller?.children ?? [])].filter((_, page) => page !== shown)
    if (!scroller || !left.some(page => page.contains(document.activeElement))) return
    focusForNow(scroller)
  }, [view, shown])
}

const event = <Data,>(nativeEvent: Data) => ({ nativeEvent }) as NativeSyntheticEvent<Data>

/**
 * With `overflowX` hidden a person can't scroll but code can, so `setPage` works while scrolling
 * is off. `scrollSnapAlign` is missing here because `followPages` sets it on the page elements as
 * they move.
 */
const styles = StyleSheet.create({
  pager: {
    flexDirection: 'row',
    ...({ overflowY: 'hidden', scrollSnapType: 'x mandatory', scrollbarWidth: 'none' } as object),
  },
  scrolling: { overflowX: 'auto' } as object,
  fixed: { overflowX: 'hidden' } as object,
  page: {
    width: '100%',
    height: '100%',
    overflow: 'hidden',
    ...({ scrollSnapStop: 'always' } as object),
  },
})
