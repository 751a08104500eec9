/** Hardware keys, with the key codes of the system the host claims to be. */
import { device } from '../device/Device.ts'
import { giveFocusNow, isFocusOnItsWay } from './ground.ts'
import { ANDROID_KEY_CODES, IOS_KEY_CODES } from './keyCodes.ts'

/** `downTime` orders the keys that are held together. */
export type KeyEventRecord = { keyCode: number; downTime: number }
export type KeyEventName = 'down' | 'up'
/** One that answers `true` has used the press up: no view and no browser gets it, and Escape isn't Back. */
export type KeyListener = (event: KeyEventRecord) => unknown

/**
 * One event a press. Text fields keep their keys, but for Escape, and what can be pressed keeps those that press it.
 * Whatever is typed with Apple's command key is the browser's. When the window loses focus each held key is reported as
 * released.
 */
export interface Keys {
  on(name: KeyEventName, listener: KeyListener): () => void
  /** Keys pressed inside a web document, by the browser's names for them. */
  forward(name: KeyEventName, code: string): void
}

const WITHOUT_TEXT = ['button', 'checkbox', 'color', 'file', 'image', 'radio', 'range', 'reset', 'submit']
const TEXT_FIELDS = `textarea, select, input:not(${WITHOUT_TEXT.map(type => `[type=${type}]`)})`

const PRESSABLE_ROLES = ['button', 'link', 'tab', 'checkbox', 'radio', 'switch', 'menuitem', 'option']
const PRESSABLE = [
  'button',
  'a[href]',
  'summary',
  'input',
  ...PRESSABLE_ROLES.map(role => `[role=${role}]`),
].join()

const listeners = { down: new Set<KeyListener>(), up: new Set<KeyListener>() }
const held = new Map<string, KeyEventRecord>()
/** Presses that belong to a listener for as long as the key is held. */
const usedUp = new WeakSet<KeyEventRecord>()
let isCommandHeld = false

export const keys: Keys = {
  on(name, listener) {
    listeners[name].add(listener)
    return () => listeners[name].delete(listener)
  },
  forward: (name, code) =>
    // At the window itself, listeners that wait until the shortcuts have had their turn could come first.
    document.body.dispatchEvent(
      new KeyboardEvent(`key${name}`, { code, key: code, bubbles: true, cancelable: true }),
    ),
}

window.addEventListener('keydown', press, true)
window.addEventListener('keyup', release, true)
window.addEventListener('blur', releaseAll)
document.addEventListener('visibilitychange', releaseAll)

function press(event: KeyboardEvent) {
  const { code } = event
  if (isCommandKey(code)) isCommandHeld = true
  if (isCommandHeld || event.metaKey) return
  const pressed = held.get(code)
  if (pressed && usedUp.has(pressed)) swallow(event)
  if (event.repeat || event.isComposing || pressed) return
  const isEarly = isFocusOnItsWay()
  giveFocusNow()
  const target = isEarly ? document.activeElement : event.composedPath()[0]
  const isKept = target instanceof HTMLElement && code !== 'Escape' && keepsKey(target, code)
  // Browsers let Space press only what had the focus before.
  const isPressedHere = isKept && isEarly && code === 'Space' && !isTextField(target)
  if (isKept && !isPressedHere) return
  const keyCode = (device.isIOS() ? IOS_KEY_CODES : ANDROID_KEY_CODES)[code]
  if (keyCode === undefined) return

  const record = { keyCode, downTime: performance.now() }
  held.set(code, record)
  if (isPressedHere) target.click()
  else if (!tell('down', record)) return
  usedUp.add(record)
  swallow(event)
}

function swallow(event: KeyboardEvent) {
  event.preventDefault()
  event.stopPropagation()
}

function release({ code }: KeyboardEvent) {
  // Apple's systems don't report the end of keys that were held together with the command key.
  if (isCommandKey(code)) return releaseAll()
  const record = held.get(code)
  if (held.delete(code) && record) tell('up', record)
}

function releaseAll() {
  isCommandHeld = false
  const records = [...held.values()]
  held.clear()
  for (const record of records) tell('up', record)
}

function tell(name: KeyEventName, record: KeyEventRecord): boolean {
  return [...listeners[name]].map(listener => listener(record)).includes(true)
}

function isCommandKey(code: string): boolean {
  return code.startsWith('Meta') || code.startsWith('OS')
}

export const isTextField = (view: HTMLElement): boolean => view.isContentEditable || view.matches(TEXT_FIELDS)

function keepsKey(target: HTMLElement, code: string): boolean {
  if (isTextField(target)) return true
  if (code === 'Enter' || code === 'NumpadEnter') return target.matches(PRESSABLE)
  // What a click has given the focus to is no longer in the reader's mind.
  return code === 'Space' && target.matches(PRESSABLE) && target.matches(':focus-visible')
}
