/** Keys and spoken words are for the reader of the printed edition. They rest while any other screen covers it. */
import { FOLIVOX_SCREENS_NAME } from '../../lib/config/paperSetupConstants'
import { ShortcutManager } from '../../lib/shortcuts/ShortcutManager'

const SCREENS_WITH_KEYS: readonly string[] = [FOLIVOX_SCREENS_NAME.NATIVE]

/** Among the screens of its side. */
let openScreen = ''
/** By one of the root's screens. */
let isSideCovered = false

export const readerKeys = {
  followScreen(name: string): void {
    openScreen = name
    update()
  },
  /** For the news, which take none. */
  leaveSide: (): void => readerKeys.followScreen(''),
  followSide(isCovered: boolean): void {
    isSideCovered = isCovered
    update()
  },
}

function update(): void {
  if (!isSideCovered && SCREENS_WITH_KEYS.includes(openScreen)) ShortcutManager.enable()
  else ShortcutManager.disable()
}
