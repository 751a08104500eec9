/**
 * The control that the reader has pressed last, by the words on it: what he comes back to is often built anew, and then only
 * they tell which one it was.
 */
import { isFocusFree } from './ground.ts'

/** Milliseconds. Who stays for longer reads, and screen readers keep the keys that he does it with from the page. */
const GLANCE = 10_000

const CONTROLS = 'button, a, [role=button], [role=link], [role=tab]'

type Pressed = { control: Element | null; focusVisible: boolean }

let pressed: Pressed = { control: null, focusVisible: false }
let isLastCommand = false
let lastWords = ''

const wordsOf = (control: Element) => control.ariaLabel || control.textContent.trim()

/** Nothing where no control is. */
export function controlWords(target: Element): string {
  const control = target.closest(CONTROLS)
  return control ? wordsOf(control) : ''
}

addEventListener(
  'click',
  ({ target }) => {
    const control = target instanceof Element ? target.closest(CONTROLS) : null
    lastWords = control ? wordsOf(control) : ''
    pressed = { control, focusVisible: control?.matches(':focus-visible') ?? false }
    isLastCommand = true
  },
  true,
)

let heldOn: Element | null = null

addEventListener(
  'keydown',
  event => {
    if (!event.repeat) {
      isLastCommand = false
      heldOn = document.activeElement
      return
    }
    // What he holds has closed a dialog, or led on: it isn't meant for what has the focus now.
    if (event.key === 'Enter' && document.activeElement !== heldOn) event.preventDefault()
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

/** The focus is still on it, and no other key has led on since. */
export const isAtPressed = (): boolean =>
  isLastCommand && pressed.control !== null && pressed.control === document.activeElement

/** For who was led on from it, as to the next article: Enter presses it again, as if the focus were still there. */
export function letPressAgain(): void {
  const { control } = pressed
  const place = document.activeElement
  const press = (event: KeyboardEvent) => {
    // The key that has led here may still be held.
    if (event.repeat) return
    removeEventListener('keydown', press, true)
    if (event.key !== 'Enter' || event.defaultPrevented || document.activeElement !== place) return
    if (!(control instanceof HTMLElement)) return
    control.focus({ preventScroll: true })
    if (document.activeElement !== control) return
    event.preventDefault()
    control.click()
  }
  addEventListener('keydown', press, { capture: true, signal: AbortSignal.timeout(GLANCE) })
}

/** False when nothing in view has these words, or when something else has the focus by now. */
export function giveFocusTo(words: string): boolean {
  if (!words || (!isFocusFree() && document.activeElement?.checkVisibility())) return false
  const controls = document.querySelectorAll<HTMLElement>(CONTROLS)
  const control = [...controls].find(one => wordsOf(one) === words && one.checkVisibility())
  // Whoever came by touch sees no mark, though he may leave by a key.
  control?.focus({ preventScroll: true, focusVisible: pressed.focusVisible })
  return document.activeElement === control
}
