/** Moves a view while something scrolls, where the browser can do it by itself: without waiting for the app. */
import type { HostInstance } from 'react-native'

type Follow = {
  /** In layout units: so far it scrolls, and so far down the view moves meanwhile. */
  distance: number
  movement: number
}

type ScrollTimelineClass = new (options: { source: Element; axis: 'block' }) => AnimationTimeline
type ScrollAnimation = KeyframeAnimationOptions & { rangeStart: string; rangeEnd: string }

/** Ends with the returned function. */
export function followScroll(
  view: HostInstance,
  scroller: HostInstance,
  { distance, movement }: Follow,
): () => void {
  // In the browser a view's handle is its element.
  const [element, source] = [view, scroller] as unknown as [HTMLElement, HTMLElement]
  const { ScrollTimeline } = globalThis as { ScrollTimeline?: ScrollTimelineClass }
  if (ScrollTimeline) {
    const animation = element.animate({ translate: ['0 0', `0 ${movement}px`] }, {
      timeline: new ScrollTimeline({ source, axis: 'block' }),
      rangeStart: '0px',
      rangeEnd: `${distance}px`,
      fill: 'both',
    } satisfies ScrollAnimation as KeyframeAnimationOptions)
    return () => animation.cancel()
  }
  const move = () => {
    const part = Math.min(1, source.scrollTop / distance)
    element.style.translate = `0 ${movement * part}px`
  }
  move()
  source.addEventListener('scroll', move, { passive: true })
  return () => {
    source.removeEventListener('scroll', move)
    element.style.translate = ''
  }
}
