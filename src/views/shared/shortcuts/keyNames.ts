/** The names of the keys, by the key codes of both systems. */

type KeyNames = Readonly<Record<number, string>>

/**
 * The order counts, as `series` adds a name's place to the first code: from 29 on, A gets 29 and Z
 * gets 54.
 */
const LETTERS = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']
/**
 * Begins with 0, as the Android codes do. The iOS table moves 0 to the end, where it gets 30 + 9 =
 * 39.
 */
const DIGITS = [...'0123456789']
const NUMPAD = DIGITS.map(digit => `NUMPAD_${digit}`)

/**
 * A code belongs in one entry only, since a later one would silently replace it. Both tables use
 * the same names for the same keys, so that shortcuts need not know the system.
 */
export const ANDROID_KEY_NAMES: KeyNames = {
  3: 'HOME',
  ...series(7, DIGITS),
  ...series(19, ['DPAD_UP', 'DPAD_DOWN', 'DPAD_LEFT', 'DPAD_RIGHT', 'DPAD_CENTER']),
  ...series(29, LETTERS),
  ...series(57, ['ALT_LEFT', 'ALT_RIGHT', 'SHIFT_LEFT', 'SHIFT_RIGHT', 'TAB', 'SPACE']),
  ...series(66, ['ENTER', 'DEL']),
  69: '-',
  81: '+',
  84: 'SEARCH',
  ...series(92, ['PAGE_UP', 'PAGE_DOWN']),
  111: 'ESCAPE',
  ...series(113, ['CTRL_LEFT', 'CTRL_RIGHT']),
  ...series(122, ['MOVE_HOME', 'MOVE_END']),
  ...series(144, NUMPAD),
  ...series(156, ['NUMPAD_SUBTRACT', 'NUMPAD_ADD', 'NUMPAD_DOT']),
  160: 'NUMPAD_ENTER',
  ...series(168, ['ZOOM_IN', 'ZOOM_OUT']),
  176: 'SETTINGS',
  259: 'HELP',
}

/** Plus and minus don't have the codes that the standard gives them. */
export const IOS_KEY_NAMES: KeyNames = {
  ...series(4, LETTERS),
  ...series(30, [...DIGITS.slice(1), '0']),
  ...series(40, ['ENTER', 'ESCAPE', 'DEL', 'TAB', 'SPACE']),
  48: '+',
  56: '-',
  ...series(74, ['MOVE_HOME', 'PAGE_UP']),
  ...series(77, ['MOVE_END', 'PAGE_DOWN', 'DPAD_RIGHT', 'DPAD_LEFT', 'DPAD_DOWN', 'DPAD_UP']),
  ...series(86, [
    'NUMPAD_SUBTRACT',
    'NUMPAD_ADD',
    'NUMPAD_ENTER',
    ...NUMPAD.slice(1),
    'NUMPAD_0',
    'NUMPAD_DOT',
  ]),
  117: 'HELP',
  ...series(224, ['CTRL_LEFT', 'SHIFT_LEFT', 'ALT_LEFT']),
  ...series(228, ['CTRL_RIGHT', 'SHIFT_RIGHT', 'ALT_RIGHT']),
}

function series(firstCode: number, names: readonly string[]): KeyNames {
  // The object's keys become strings, but looking them up by a number still works.
  return Object.fromEntries(names.map((name, index) => [firstCode + index, name]))
}
