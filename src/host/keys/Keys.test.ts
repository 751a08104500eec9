/*
 * Presses keys, through the browser's keyboard or as synthetic events, and compares what `keys`
 * reports. Two listeners set up before each test write the reports into `seen`, as `down 29` or
 * `up 29`; they answer nothing, so they use no press up. The codes are Android's except where a
 * test asks for iOS. Held keys are remembered in the `keys` module, not in a test, so a key must
 * go up before its next press counts as new.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pause } from '../../../tools/pause.ts'
import { back } from '../back/Back.ts'
import { setLaunchSettings } from '../launch/LaunchSettings.ts'
import { keys } from './Keys.ts'
import { ANDROID_KEY_CODES, IOS_KEY_CODES } from './keyCodes.ts'

const seen: string[] = []
let ends: (() => void)[] = []

beforeEach(() => {
  seen.length = 0
  ends = (['down', 'up'] as const).map(name =>
    keys.on(name, ({ keyCode }) => void seen.push(`${name} ${keyCode}`)),
  )
})

afterEach(() => {
  for (const end of ends) end()
  setLaunchSettings()
  // This empties the body only. The focus ground stands in front of the body, so it stays in the
  // document.
  document.body.replaceChildren()
})

const range = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => first + index)

test.each([
  [
    'Android',
    ANDROID_KEY_CODES,
    [3, ...range(7, 16), ...range(19, 23), ...range(29, 54), ...range(57, 62), 66, 67].concat([
      69,
      81,
      84,
      92,
      93,
      111,
      113,
      114,
      122,
      123,
      ...range(144, 153),
      156,
      157,
      158,
      160,
      168,
      169,
      176,
      259,
    ]),
  ],
  [
    'iOS',
    IOS_KEY_CODES,
    [...range(4, 44), 48, 56, 74, 75, ...range(77, 82), ...range(86, 99), 117].concat([
      224, 225, 226, 228, 229, 230,
    ]),
  ],
])('%s: every key that shortcuts name has its code', (_, codes, expected) => {
  // The set lets several names share a code. The comparison is by number because the default order
  // is that of strings, which puts 10 before 9.
  expect([...new Set(Object.values(codes))].sort((a, b) => a - b)).toEqual(expected)
})

test.each([
  [
    'android',
    { a: 29, '0': 7, '{Enter}': 66, '{Backspace}': 67, '{ArrowLeft}': 21, '-': 69, '{Escape}': 111 },
  ],
  ['ios', { a: 4, '0': 39, '{Enter}': 40, '{Backspace}': 42, '{ArrowLeft}': 80, '-': 56, '{Escape}': 41 }],
] as const)('keys have the codes of %s', async (system, codes) => {
  setLaunchSettings({ system })
  for (const [key, code] of Object.entries(codes)) {
    await userEvent.keyboard(key)
    // `splice(0)` also empties the list, so the next key is compared by itself.
    expect(seen.splice(0), key).toEqual([`down ${code}`, `up ${code}`])
  }
})

test('a held key is one press, and keeps the time at which it went down', async () => {
  const times: Record<'down' | 'up', number[]> = { down: [], up: [] }
  for (const name of ['down', 'up'] as const)
    ends.push(keys.on(name, ({ downTime }) => void times[name].push(downTime)))
  for (const repeat of [false, true, true])
    window.dispatchEvent(new KeyboardEvent('keydown', { code: 'KeyA', repeat }))
  // `downTime` comes from `performance.now()`; the pause keeps both presses from getting the same
  // reading.
  await pause(5)
  keys.forward('down', 'KeyB')
  keys.forward('up', 'KeyB')
  keys.forward('up', 'KeyA')
  expect(seen).toEqual(['down 29', 'down 30', 'up 30', 'up 29'])
  const [first = 0, second = 0] = times.down
  expect(first).toBeLessThan(second)
  // B goes up first and brings the later time, then A brings the earlier one: a release carries
  // the record made at its press.
  expect(times.up).toEqual([second, first])
})

test.each([
  ['the window loses the focus', () => window.dispatchEvent(new FocusEvent('blur'))],
  ['the app is hidden', () => document.dispatchEvent(new Event('visibilitychange'))],
  ['the command key goes up', () => window.dispatchEvent(new KeyboardEvent('keyup', { code: 'MetaLeft' }))],
])('held keys are released when %s', (_, happen) => {
  keys.forward('down', 'ShiftLeft')
  keys.forward('down', 'Digit8')
  happen()
  // The release of this key has been reported already and its record is gone from `held`, so there
  // is no second `up 15`.
  keys.forward('up', 'Digit8')
  expect(seen).toEqual(['down 59', 'down 15', 'up 59', 'up 15'])
})

test.each([
  ['<input>', false],
  ['<textarea></textarea>', false],
  ['<p contenteditable>text</p>', false],
  ['<input type="checkbox">', true],
  ['<button>Go</button>', true],
])('letters typed into %s are shortcuts: %s', async (markup, areShortcuts) => {
  document.body.innerHTML = markup
  ;(document.body.firstElementChild as HTMLElement).focus()
  // `m` is 41 and Escape 111. A checkbox is an input without text, so letters pass it by; Escape
  // is reported even from text fields.
  await userEvent.keyboard('m{Escape}')
  expect(seen).toEqual([...(areShortcuts ? ['down 41', 'up 41'] : []), 'down 111', 'up 111'])
})

test('Enter is for the button that has the focus, and for shortcuts where none has it', async () => {
  document.body.innerHTML = '<div role="button" tabindex="0">Go</div>'
  const button = document.body.firstElementChild as HTMLElement
  button.focus()
  // The focused button keeps Enter but not the arrows, so the first report is 20, for ArrowDown.
  await userEvent.keyboard('{Enter}{ArrowDown}')
  button.blur()
  await userEvent.keyboard('{Enter}')
  expect(seen).toEqual(['down 20', 'up 20', 'down 66', 'up 66'])
})

test("the browser's own commands on Apple's keyboards do nothing here, and no key stays held after them", () => {
  // Copying from a web document: the end of the letter is never reported.
  for (const code of ['MetaLeft', 'KeyC']) keys.forward('down', code)
  keys.forward('up', 'MetaLeft')
  expect(seen.splice(0)).toEqual([])
  // Had the C pressed with the command key been recorded as held, this one would count as the same
  // press and report nothing.
  keys.forward('down', 'KeyC')
  expect(seen).toEqual(['down 31'])
  // `metaKey` on the event is enough, even when the command key itself was not seen going down.
  window.dispatchEvent(new KeyboardEvent('keydown', { code: 'KeyS', metaKey: true }))
  expect(seen).toHaveLength(1)
})

test('a press that a listener uses up does nothing else, however long the key is held', () => {
  const onKeyDown = vi.fn()
  document.body.onkeydown = onKeyDown
  const press = () => {
    const prevented = [false, true].map(repeat => {
      const event = new KeyboardEvent('keydown', {
        code: 'ArrowDown',
        repeat,
        cancelable: true,
        bubbles: true,
      })
      // The capturing listener on the window gets the event before the body does. Once swallowed
      // there, it doesn't reach `onKeyDown`.
      document.body.dispatchEvent(event)
      return event.defaultPrevented
    })
    // Without this release the key would still be held in the next round, and a used-up press
    // would go on being swallowed.
    keys.forward('up', 'ArrowDown')
    return prevented
  }
  expect(press()).toEqual([false, false])
  expect(onKeyDown).toHaveBeenCalledTimes(2)
  const end = keys.on('down', () => true)
  expect(press()).toEqual([true, true])
  end()
  // Still the 2 calls from the first round: neither the used-up press nor its repeat got through.
  expect(onKeyDown).toHaveBeenCalledTimes(2)
  expect(press()).toEqual([false, false])
  // `afterEach` removes the body's children, not a handler on the body itself.
  document.body.onkeydown = null
})

test('Escape in a web document does one thing: what a shortcut wants, or else the way back', () => {
  const goBack = vi.fn(() => true)
  ends.push(back.onBack(goBack))
  const press = () => {
    for (const name of ['down', 'up'] as const) keys.forward(name, 'Escape')
  }
  const end = keys.on('down', () => true)
  press()
  expect(goBack).not.toHaveBeenCalled()
  end()
  // The first Escape went up again, so this is a new press, and now no listener uses it up.
  press()
  expect(goBack).toHaveBeenCalledOnce()
})
