/** The names of keys and spoken commands that screens bind their actions to. */
import type { TextName } from '../../locale/english'
import { strings } from '../../locale/strings'

/** Matches every key. */
export const ANY_KEY = 'ANY'

/** Digits as on a telephone's pad, with 5 in the middle, and letters around the right hand. */
export const KEY_GROUPS = {
  ANY: [ANY_KEY],
  CLOSE: ['ESCAPE'],
  SUBMIT: ['ENTER', 'NUMPAD_ENTER'],
  OPEN: ['5', 'NUMPAD_5', 'O', 'NUMPAD_DOT'],
  SELECT: ['5', 'NUMPAD_5', 'O', 'ENTER', 'NUMPAD_ENTER'],
  LEFT: ['4', 'NUMPAD_4', 'J', 'DPAD_LEFT'],
  RIGHT: ['6', 'NUMPAD_6', 'L', 'DPAD_RIGHT'],
  UP: ['8', 'NUMPAD_8', 'I', 'DPAD_UP'],
  DOWN: ['2', 'NUMPAD_2', 'K', 'DPAD_DOWN'],
  PAGE_UP: ['9', 'NUMPAD_9', 'N', 'PAGE_UP'],
  PAGE_DOWN: ['3', 'NUMPAD_3', 'M', 'PAGE_DOWN'],
  HOME: ['7', 'NUMPAD_7', 'MOVE_HOME'],
  END: ['1', 'NUMPAD_1', 'MOVE_END'],
  MORE: ['+', 'NUMPAD_ADD'],
  LESS: ['-', 'NUMPAD_SUBTRACT'],
  DELETE: ['DEL'],
} as const satisfies Record<string, readonly string[]>

const voiceGroup = (name: TextName) => () => [strings(name)]

/** In the language of the moment. */
export const VOICE_GROUPS = {
  GO_UP: voiceGroup('voice_back'),
  WHAT: voiceGroup('voice_what'),
  NEXT: voiceGroup('voice_next'),
  NEXT_PAGE: voiceGroup('voice_next_page'),
  PREVIOUS: voiceGroup('voice_previous'),
  PREVIOUS_PAGE: voiceGroup('voice_previous_page'),
  STOP: voiceGroup('voice_stop'),
  READ: voiceGroup('voice_read'),
  CLOSE_APP: voiceGroup('voice_close'),
  ITEM_UP: voiceGroup('voice_up'),
  ITEM_DOWN: voiceGroup('voice_down'),
  ITEM_SELECT: voiceGroup('voice_select'),
}
