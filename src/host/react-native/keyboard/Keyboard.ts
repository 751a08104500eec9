/**
 * The on-screen keyboard. Chromium tells where it covers the page; other engines only make the visible part of the page
 * smaller.
 */
import type {
  KeyboardEvent,
  KeyboardEventName,
  KeyboardMetrics,
  Keyboard as NativeKeyboard,
} from 'react-native'
import { device } from '../../device/Device.ts'
import { screen } from '../../screen/Screen.ts'

/** Not in TypeScript's own library yet. */
type VirtualKeyboard = EventTarget & { boundingRect: DOMRect; overlaysContent: boolean }

/** In the order in which each system tells them. */
const EVENTS = {
  android: { shown: ['keyboardDidShow'], hidden: ['keyboardDidHide'] },
  ios: {
    shown: ['keyboardWillChangeFrame', 'keyboardWillShow', 'keyboardDidChangeFrame', 'keyboardDidShow'],
    hidden: ['keyboardWillChangeFrame', 'keyboardWillHide', 'keyboardDidChangeFrame', 'keyboardDidHide'],
  },
} as const satisfies Record<string, Record<string, readonly KeyboardEventName[]>>

/** Lower than any keyboard; bars for suggestions and the rounding of zoomed pages stay below. */
const SMALLEST_HEIGHT = 100

type Listener = (event: KeyboardEvent) => unknown

const { virtualKeyboard } = navigator as Navigator & { virtualKeyboard?: VirtualKeyboard }
const listeners = new Map<KeyboardEventName, Set<Listener>>()
let shown: KeyboardMetrics | undefined

// Else the browser moves the page for the keyboard too, and what avoids it here would go twice as far.
if (virtualKeyboard) virtualKeyboard.overlaysContent = true
virtualKeyboard?.addEventListener('geometrychange', update)
visualViewport?.addEventListener('resize', update)

export const Keyboard: Pick<typeof NativeKeyboard, keyof typeof NativeKeyboard> = {
  isVisible: () => shown !== undefined,
  metrics: () => shown,
  addListener(name, listener) {
    const named = listeners.get(name) ?? new Set()
    listeners.set(name, named.add(listener as Listener))
    return { remove: () => void named.delete(listener as Listener) }
  },
  removeAllListeners: name => (name ? listeners.get(name)?.clear() : listeners.clear()),
  /** What takes no text keeps the focus: whoever opens a tab by a key wants to go on from there. */
  dismiss: () => document.querySelector<HTMLElement>(':is(input, textarea, [contenteditable]):focus')?.blur(),
  /** Browsers move the keyboard without a duration to follow. */
  scheduleLayoutAnimation() {},
}

function readKeyboard(): KeyboardMetrics | undefined {
  const { width, height } = screen.window()
  const covered = virtualKeyboard?.boundingRect
  if (covered && covered.height > 0)
    return { screenX: covered.x, screenY: covered.y, width: covered.width, height: covered.height }

  // A zoomed page shows less of itself too.
  const visible = visualViewport ? visualViewport.height * visualViewport.scale : height
  if (height - visible < SMALLEST_HEIGHT) return undefined
  return { screenX: 0, screenY: visible, width, height: height - visible }
}

function update() {
  const last = shown
  shown = readKeyboard()
  if (JSON.stringify(shown) === JSON.stringify(last)) return
  const { width, height } = screen.window()
  const gone = { screenX: 0, screenY: height, width, height: 0 }
  const event = {
    duration: 0,
    easing: 'keyboard',
    startCoordinates: last ?? gone,
    endCoordinates: shown ?? gone,
    isEventFromThisApp: true,
  } as KeyboardEvent
  for (const name of EVENTS[device.isIOS() ? 'ios' : 'android'][shown ? 'shown' : 'hidden'])
    for (const listener of [...(listeners.get(name) ?? [])]) listener(event)
}
