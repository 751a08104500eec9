import { isFocusFree, isFocusOnItsWay } from './ground.ts'
import { isAtPressed, letPressAgain } from './lastPressed.ts'

/** Milliseconds in which what has gone out of sight loses the focus. */
const PAUSE = 100

let lastCommand = ''
const follow = ({ type }: Event) => {
  lastCommand = type
}
for (const command of ['keydown', 'pointerdown']) addEventListener(command, follow, true)

/** The reader's last command came by a key. */
export const usesKeys = (): boolean => lastCommand === 'keydown'

/** From now on keys scroll the view, unless the reader has gone on to something else. */
export function takeKeys(view: { current: unknown }): void {
  // What has led on to it, as from one article to the next.
  const button = isAtPressed() && document.activeElement
  const take = () => {
    // Who comes back finds himself where he was.
    if (isFocusOnItsWay()) return void setTimeout(take, PAUSE)
    const { current } = view
    const focused = document.activeElement
    const isFree = isFocusFree() || focused?.contains(current as Node) || !focused?.checkVisibility()
    if (!(current instanceof HTMLElement) || !(isFree || focused === button)) return
    // What a notice has opened, the browser would mark as if keys had brought the focus.
    focusForNow(current, usesKeys() ? {} : { focusVisible: false })
    if (focused === button) letPressAgain()
  }
  setTimeout(take, PAUSE)
}

/** A click into a page of the view has to leave the focus to what scrolls in that page. */
export function focusForNow(view: HTMLElement, options: FocusOptions = {}): void {
  if (!view.hasAttribute('tabindex')) {
    view.tabIndex = -1
    view.addEventListener('blur', () => view.removeAttribute('tabindex'), { once: true })
  }
  view.focus({ preventScroll: true, ...options })
}
