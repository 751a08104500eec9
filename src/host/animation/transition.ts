/** Moves of a view that the browser draws by itself: they stay smooth while the app is busy. */
import type { HostInstance } from 'react-native'

type Transition = { opacity?: number; translate?: string; scale?: string }

const running = new WeakMap<Element, Animation>()

/**
 * Goes on from where the view is now. `onEnd` is called when it gets there: not when another transition takes over, nor
 * when the view goes away.
 */
export function transition(
  view: HostInstance | HTMLElement | null,
  to: Transition,
  duration: number,
  easing = 'ease-in-out',
  onEnd?: () => void,
): void {
  // In the browser a view's handle is its element.
  const element = view as HTMLElement | null
  if (!element) return
  keepPlace(element)
  const animation = element.animate(to, { duration, easing, fill: 'forwards' })
  running.set(element, animation)
  animation.onfinish = () => {
    // The end comes late while the app is busy: by then another transition may run.
    if (running.get(element) !== animation || !element.isConnected) return
    keepPlace(element)
    onEnd?.()
  }
}

/** Writes down what the view looks like in the middle of its transition, and ends that. */
function keepPlace(element: HTMLElement) {
  const animation = running.get(element)
  // On a screen that is covered nothing can be written down. The transition keeps its end by itself until then.
  if (!animation || element.getClientRects().length === 0) return
  running.delete(element)
  animation.commitStyles()
  animation.cancel()
}
