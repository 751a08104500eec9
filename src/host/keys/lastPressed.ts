/**
 * The control that the reader has pressed last, by the words on it: what he comes back to is often built anew, and then only
 * they tell which one it was.
 */
import { isFocusFree } from './ground.ts'

const CONTROLS = 'button, a, [role=button], [role=link], [role=tab]'

type Pressed = { control: Element | null; focusVisible: boolean }

let pressed: Pressed = { control: null, focusVisible: false }
let lastWords = ''

const wordsOf = (control: Element) => control.ariaLabel || control.textContent.trim()

addEventListener(
  'click',
  ({ target }) => {
    const control = target instanceof Element ? target.closest(CONTROLS) : null
    lastWords = control ? wordsOf(control) : ''
    pressed = { control, focusVisible: control?.matches(':focus-visible') ?? false }
  },
  true,
)

addEventListener('focusin', ({ target }) => {
  if (target instanceof Element && target.matches(CONTROLS)) lastWords = wordsOf(target)
})

/** Or the one that has had the focus since: who speaks his commands presses nothing. */
export const lastControl = (): string => lastWords

/** None when he has pressed something else since. Tells too whether he did it by keys. */
export const pressedControl = (): Pressed => pressed

/** The focus is still on it. */
export const isAtPressed = (): boolean =>
  pressed.control !== null && pressed.control === document.activeElement

/** False when nothing in view has these words, or when something else has the focus by now. */
export function giveFocusTo(words: string): boolean {
  if (!words || (!isFocusFree() && document.activeElement?.checkVisibility())) return false
  const controls = document.querySelectorAll<HTMLElement>(CONTROLS)
  const control = [...controls].find(one => wordsOf(one) === words && one.checkVisibility())
  // Whoever came by touch sees no mark, though he may leave by a key.
  control?.focus({ preventScroll: true, focusVisible: pressed.focusVisible })
  return document.activeElement === control
}
