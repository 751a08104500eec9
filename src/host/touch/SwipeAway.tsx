/**
 * Lies over others until the reader swipes it away, to either side. It is a scroller with an empty place on each side: so the
 * browser itself tells a swipe from a tap, also on the frames of other sites, which get their taps as anywhere else.
 */
import { type ReactNode, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { onScrollEnd } from './scrollEnd.ts'

/** Of its width, for a mouse: that scrolls nothing by dragging. */
const LEAST_WAY = 1 / 4

const SCROLLER = {
  display: 'flex',
  height: '100%',
  overflowX: 'scroll',
  overflowY: 'hidden',
  overscrollBehavior: 'contain',
  scrollbarWidth: 'none',
  scrollSnapType: 'x mandatory',
  direction: 'ltr',
} as const
const PLACE = { position: 'relative', flex: '0 0 100%', scrollSnapAlign: 'start' } as const

export function SwipeAway({ onAway, children }: { onAway(): void; children: ReactNode }) {
  const scroller = useRef<HTMLDivElement>(null)
  const tellAway = useEffectEvent(onAway)

  useLayoutEffect(() => {
    const view = scroller.current as HTMLDivElement
    // Between the empty places. It can come before it has a width.
    const size = new ResizeObserver(() => {
      view.scrollLeft = view.clientWidth
    })
    size.observe(view)
    const events = new AbortController()
    const { signal } = events
    const isAway = () =>
      view.clientWidth > 0 && Math.abs(view.scrollLeft - view.clientWidth) > view.clientWidth - 1
    onScrollEnd(view, () => isAway() && tellAway(), signal)

    let start = 0
    const onDown = (event: PointerEvent) => {
      // What lies under it follows fingers, too.
      event.stopPropagation()
      start = event.clientX
    }
    const onUp = ({ pointerType, clientX }: PointerEvent) => {
      const way = clientX - start
      if (pointerType !== 'mouse' || Math.abs(way) < LEAST_WAY * view.getBoundingClientRect().width) return
      view.scrollTo({ left: way < 0 ? view.scrollWidth : 0, behavior: 'smooth' })
    }
    view.addEventListener('pointerdown', onDown, { signal })
    view.addEventListener('pointerup', onUp, { signal })
    return () => {
      size.disconnect()
      events.abort()
    }
  }, [])

  return (
    <div ref={scroller} style={SCROLLER}>
      <div style={PLACE} />
      <div style={PLACE}>{children}</div>
      <div style={PLACE} />
    </div>
  )
}
