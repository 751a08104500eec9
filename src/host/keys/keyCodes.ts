/** The key codes of both systems, by the browser's names for the places of the keys. */

type KeyCodes = Readonly<Record<string, number>>

const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ'

export const ANDROID_KEY_CODES: KeyCodes = {
  ...series('Key', LETTERS, 29),
  ...series('Digit', '0123456789', 7),
  ...series('Numpad', '0123456789', 144),
  BrowserHome: 3,
  ArrowUp: 19,
  ArrowDown: 20,
  ArrowLeft: 21,
  ArrowRight: 22,
  Select: 23,
  AltLeft: 57,
  AltRight: 58,
  ShiftLeft: 59,
  ShiftRight: 60,
  Tab: 61,
  Space: 62,
  Enter: 66,
  Backspace: 67,
  ...minusAndPlus(69, 81),
  BrowserSearch: 84,
  PageUp: 92,
  PageDown: 93,
  Escape: 111,
  ControlLeft: 113,
  ControlRight: 114,
  Home: 122,
  End: 123,
  NumpadSubtract: 156,
  NumpadAdd: 157,
  NumpadDecimal: 158,
  NumpadEnter: 160,
  ZoomIn: 168,
  ZoomOut: 169,
  LaunchControlPanel: 176,
  Help: 259,
}

export const IOS_KEY_CODES: KeyCodes = {
  ...series('Key', LETTERS, 4),
  ...series('Digit', '1234567890', 30),
  ...series('Numpad', '1234567890', 89),
  Enter: 40,
  Escape: 41,
  Backspace: 42,
  Tab: 43,
  Space: 44,
  ...minusAndPlus(56, 48),
  Home: 74,
  PageUp: 75,
  End: 77,
  PageDown: 78,
  ArrowRight: 79,
  ArrowLeft: 80,
  ArrowDown: 81,
  ArrowUp: 82,
  NumpadSubtract: 86,
  NumpadAdd: 87,
  NumpadEnter: 88,
  NumpadDecimal: 99,
  Help: 117,
  ControlLeft: 224,
  ShiftLeft: 225,
  AltLeft: 226,
  ControlRight: 228,
  ShiftRight: 229,
  AltRight: 230,
}

function series(prefix: string, keys: string, firstCode: number): KeyCodes {
  return Object.fromEntries([...keys].map((key, index) => [prefix + key, firstCode + index]))
}

/** The two signs lie in one place on English keyboards and in another on most of the continent's. */
function minusAndPlus(minus: number, plus: number): KeyCodes {
  return { Minus: minus, Slash: minus, Equal: plus, BracketRight: plus }
}
