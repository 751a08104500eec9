/*
 * Checks how keys and spoken words reach the listeners of ShortcutManager, with keys pressed in
 * the browser or forwarded by hand. `listen` registers a listener with a single entry that by
 * default writes its name into `ran`, so the order there is the order in which entries acted. The
 * manager's listeners and its switch are shared by the tests, so afterEach unregisters the
 * collected ids and turns the manager on again. followKeys runs for the length of each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pause } from '../../../tools/pause'
import { keys } from '../../host/keys/Keys'
import { ANDROID_KEY_CODES, IOS_KEY_CODES } from '../../host/keys/keyCodes'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { followKeys } from '../../views/shared/shortcuts/followKeys'
import { KeyEvent } from '../../views/shared/shortcuts/KeyEvent'
import { KEY_GROUPS, VOICE_GROUPS } from './keyGroups'
import { type ShortcutEntry, type ShortcutListener, ShortcutManager } from './ShortcutManager'

const ran: string[] = []
let ids: string[] = []
let stopKeys = () => {}

beforeEach(() => {
  ran.length = 0
  stopKeys = followKeys()
})

afterEach(() => {
  stopKeys()
  for (const id of ids) ShortcutManager.unregister(id)
  ids = []
  ShortcutManager.enable()
  setLaunchSettings()
})

/** Listens with one entry that notes its name. */
function listen(
  name: string,
  keys: readonly string[],
  props: ShortcutListener['props'] & Partial<ShortcutEntry> = {},
) {
  // Without a priority the listener comes after those that have one. What remains in `entry`
  // overrides the defaults below, so `callback: undefined` takes the default callback away.
  const { shortcutPriority, shortcutEnabled = true, ...entry } = props
  const listener: ShortcutListener = {
    props: { shortcutEnabled, shortcutPriority },
    handleShortcut: () => [{ keys, callback: () => void ran.push(name), ...entry }],
  }
  ids.push(ShortcutManager.register(listener))
}

test('keys have the same names on both systems', () => {
  const nameOf = (system: 'android' | 'ios', keyCode = 0) => {
    setLaunchSettings({ system })
    return new KeyEvent({ keyCode, downTime: 0 }).getPressed()
  }
  for (const [key, code] of Object.entries(IOS_KEY_CODES)) {
    expect(nameOf('ios', code), key).toBe(nameOf('android', ANDROID_KEY_CODES[key]))
  }
  expect(Object.values(ANDROID_KEY_CODES).filter(code => !nameOf('android', code))).toEqual([])
  expect(nameOf('android', 1)).toBe('')
})

test.each<[string, (keyof typeof KEY_GROUPS)[]]>([
  ['Digit5', ['OPEN', 'SELECT']],
  ['Enter', ['SELECT', 'SUBMIT']],
  ['NumpadDecimal', ['OPEN']],
  ['Numpad4', ['LEFT']],
  ['ArrowRight', ['RIGHT']],
  ['KeyI', ['UP']],
  ['KeyK', ['DOWN']],
  ['PageDown', ['PAGE_DOWN']],
  ['KeyN', ['PAGE_UP']],
  ['Home', ['HOME']],
  ['End', ['END']],
  ['Equal', ['MORE']],
  ['Minus', ['LESS']],
  ['Backspace', ['DELETE']],
  ['Escape', ['CLOSE']],
  ['Space', []],
])('the key %s belongs to %o', (key, groups) => {
  // ANY would match whatever key is pressed and is left out. The groups in the table are in
  // alphabetical order, as `ran` is sorted before it is compared.
  for (const [name, names] of Object.entries(KEY_GROUPS)) if (name !== 'ANY') listen(name, names)
  keys.forward('down', key)
  keys.forward('up', key)
  expect(ran.sort()).toEqual(groups)
})

test('combinations match with and without the side of the keyboard', async () => {
  listen('either', ['CTRL_A'])
  listen('right', ['CTRL_RIGHT_A'])
  listen('any', ['ANY'])
  await userEvent.keyboard('[ControlLeft>]a[/ControlLeft]')
  // The first 'any' is for Control alone. With A the combination without its side is CTRL_A, so
  // 'either' acts, then 'any', which was registered later.
  expect(ran).toEqual(['any', 'either', 'any'])
})

test('higher priorities come first, then the earlier ones, until an entry stops the key', async () => {
  listen('none', ['A'])
  listen('first', ['A'], { shortcutPriority: 0 })
  listen('second', ['A'], { shortcutPriority: 0 })
  listen('disabled', ['A'], { shortcutPriority: 9, shortcutEnabled: false })
  listen('high', ['A'], { shortcutPriority: 2 })
  await userEvent.keyboard('a')
  // Priority 2, then both with 0 in the order of registration, then the one without any; 9 is
  // disabled.
  expect(ran.splice(0)).toEqual(['high', 'first', 'second', 'none'])

  listen('stops', ['A'], { shortcutPriority: 1, stopPropagation: true })
  await userEvent.keyboard('a')
  // 'stops' has 1: 'high' has acted before it, and those with 0 or none aren't asked.
  expect(ran.splice(0)).toEqual(['high', 'stops'])

  ShortcutManager.disable()
  await userEvent.keyboard('a')
  expect(ran).toEqual([])
})

test('a held key acts again and again until it is let go', async () => {
  listen('down', KEY_GROUPS.DOWN, {
    callback: undefined,
    // After 20 ms the manager looks whether the key is still held, and if so asks the listeners
    // again.
    callbackRepeat: () => {
      ran.push('down')
      return ShortcutManager.getCallbackRepeatPromise(20)
    },
  })
  // The default callback is still there and is preferred, so this promise isn't asked for and
  // starts no repetition.
  listen('once', KEY_GROUPS.DOWN, { callbackRepeat: () => Promise.resolve() })
  await userEvent.keyboard('{ArrowDown>}')
  await vi.waitFor(() => expect(ran.filter(name => name === 'down').length).toBeGreaterThan(3))
  await userEvent.keyboard('{/ArrowDown}')
  const count = ran.length
  await pause(60)
  expect(ran.length).toBe(count)
})

test('a key pressed soon after one that can repeat acts once', async () => {
  const callbackRepeat = () => {
    ran.push('right')
    return ShortcutManager.getCallbackRepeatPromise(100)
  }
  listen('right', KEY_GROUPS.RIGHT, { callback: undefined, callbackRepeat })
  listen('close', KEY_GROUPS.CLOSE)
  await userEvent.keyboard('{ArrowRight}{Escape>}')
  // The promise for ArrowRight ends after 100 ms, while Escape is held. The last key has changed,
  // so nothing is repeated; else 'close' would act twice.
  await pause(200)
  await userEvent.keyboard('{/Escape}')
  expect(ran).toEqual(['right', 'close'])
})

test('a key that nothing was done with goes to the view with the focus', async () => {
  const onKeyDown = vi.fn()
  document.body.onkeydown = onKeyDown
  listen('swallows', ['ANY'], { callback: () => false, stopPropagation: true })
  await userEvent.keyboard('a')
  expect(onKeyDown).toHaveBeenCalledOnce()
  // It answers undefined, which counts as used, and the `false` of 'swallows' after it doesn't
  // take that back.
  listen('acts', ['A'], { shortcutPriority: 1 })
  await userEvent.keyboard('a')
  expect(onKeyDown).toHaveBeenCalledOnce()
  document.body.onkeydown = null
})

test('of what may have been said, the first words that a listener knows are taken', () => {
  listen('next', VOICE_GROUPS.NEXT(), { shortcutPriority: 1 })
  listen('repeats', VOICE_GROUPS.NEXT(), { callback: undefined, callbackRepeat: () => ran.push('repeats') })
  const said = (...value: string[]) => ShortcutManager.onVoiceRecognized({ value })
  // Two spaces match no entry, the empty sentence is skipped, and 'NEXT' is compared in lower
  // case. The answer holds the entry's keys, not what was said.
  expect(said('Next  page', '', 'NEXT')).toEqual(['next'])
  expect(ran.splice(0)).toEqual(['next'])
  expect(said('Next Page')).toEqual(['Next Page'])

  listen('page', VOICE_GROUPS.NEXT_PAGE())
  expect(said('Next Page', 'next')).toEqual(['next page'])
  // Each listener searches the sentences by itself: 'next' passes over the first and knows the
  // second, 'page' knows the first. The keys of the last one are returned.
  expect(ran.splice(0)).toEqual(['next', 'page'])
  expect(ShortcutManager.onVoiceRecognized({})).toEqual([])
})
