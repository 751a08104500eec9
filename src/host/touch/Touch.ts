/** Fingers on the app: that somebody is there, and how many it takes to scroll a view. */

/** A press is a tap, a click or a key: what browsers take for a person's will. Scrolling and Escape are not. */
export type Interaction = 'press' | 'other'

export interface Touch {
  onInteraction(listener: (kind: Interaction) => void): () => void
  /** Fingers needed before a view scrolls. With two, one finger is left to what lies in the view. */
  setMinPointers(view: HTMLElement, count: number): void
}

/** Tells the web documents in a view that its rule has changed. */
export const TOUCH_RULE_CHANGED = 'touchrulechange'

const TWO_FINGERS = 'data-two-fingers'

const listeners = new Set<(kind: Interaction) => void>()

export const touch: Touch = {
  onInteraction(listener) {
    listeners.add(listener)
    return () => listeners.delete(listener)
  },
  setMinPointers(view, count) {
    const two = count > 1
    view.style.touchAction = two ? 'pinch-zoom' : ''
    view.toggleAttribute(TWO_FINGERS, two)
    for (const frame of view.querySelectorAll('iframe')) frame.dispatchEvent(new Event(TOUCH_RULE_CHANGED))
  },
}

for (const type of ['pointerup', 'pointercancel', 'wheel', 'keydown']) {
  window.addEventListener(type, event => tell(kindOf(event)), { capture: true, passive: true })
}

function tell(kind: Interaction) {
  for (const listener of [...listeners]) listener(kind)
}

function kindOf(event: Event): Interaction {
  const isKey = event instanceof KeyboardEvent && event.code !== 'Escape'
  return isKey || event.type === 'pointerup' ? 'press' : 'other'
}

/** Whether one finger scrolls nothing where the element lies. Browsers don't pass the rule on to web documents. */
export const needsTwoFingers = (element: Element): boolean => element.closest(`[${TWO_FINGERS}]`) !== null
