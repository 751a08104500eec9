/** Fingers on a view that lies on another one which follows fingers, too: that one gets to know nothing of them. */
import type { HostInstance } from 'react-native'
import { type GestureListeners, watchGestures } from './gestures.ts'

type OwnListeners = Pick<GestureListeners, 'onPan' | 'onSingleTap'>

/** Taps are told in the view's own units, however much its surroundings enlarge it. */
export function watchOwnGestures(
  target: HostInstance | HTMLElement,
  { onPan, onSingleTap }: OwnListeners,
): () => void {
  // In the browser a view's handle is its element.
  const view = target as HTMLElement
  const keep = (event: Event) => event.stopPropagation()
  view.addEventListener('pointerdown', keep)
  const end = watchGestures(view, {
    onPan,
    onSingleTap({ x, y }) {
      const scale = view.getBoundingClientRect().width / view.offsetWidth || 1
      onSingleTap?.({ x: x / scale, y: y / scale })
    },
  })
  return () => {
    view.removeEventListener('pointerdown', keep)
    end()
  }
}
