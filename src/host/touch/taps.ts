/** Tells short touches apart: one finger or two, once or twice, short or long. */

type Place = { x: number; y: number }

/** Each gets the place in the view. */
export type Taps = {
  onSingleTap(place: Place): void
  onDoubleTap(place: Place): void
  onTwoFingersTap(place: Place): void
  onLongPress(place: Place): void
}

/** Milliseconds. */
const LONG_PRESS = 500
/** After a tap, for the beginning of a second one. */
const SECOND_TAP = 250
/** Layout units between the two. */
const SAME_PLACE = 40

export function watchTaps(listeners: Partial<Taps>) {
  let touch: (Place & { fingers: number }) | undefined
  let first: Place | undefined
  let longPress: ReturnType<typeof setTimeout> | undefined
  let single: ReturnType<typeof setTimeout> | undefined

  const tellSingle = () => {
    clearTimeout(single)
    const place = first
    first = undefined
    if (place) listeners.onSingleTap?.(place)
  }
  const cancel = () => {
    clearTimeout(longPress)
    touch = undefined
    tellSingle()
  }

  return {
    /** `place` is the middle of the fingers that are down. */
    down(place: Place, fingers: number): void {
      if (fingers > 1 && !touch) return
      clearTimeout(longPress)
      touch = { ...place, fingers }
      if (fingers > 1) return
      // What follows decides about the tap before.
      clearTimeout(single)
      if (first && Math.hypot(place.x - first.x, place.y - first.y) > SAME_PLACE) tellSingle()
      longPress = setTimeout(() => {
        cancel()
        listeners.onLongPress?.(place)
      }, LONG_PRESS)
    },
    /** All fingers are lifted. */
    up(): void {
      clearTimeout(longPress)
      const tap = touch
      touch = undefined
      if (!tap) return
      if (tap.fingers > 1) {
        tellSingle()
        if (tap.fingers === 2) listeners.onTwoFingersTap?.(tap)
      } else if (first) {
        first = undefined
        listeners.onDoubleTap?.(tap)
      } else {
        first = tap
        single = setTimeout(tellSingle, SECOND_TAP)
      }
    },
    /** The fingers do something else. */
    cancel,
    end(): void {
      first = undefined
      cancel()
    },
  }
}
