import { LiveConfig } from '../../../lib/core/LiveConfig'
import { ShortcutManager } from '../../../lib/shortcuts/ShortcutManager'
import { BridgeEmitter } from '../../../lib/utils/BridgeEmitter'
import { Logger } from '../../../lib/utils/Logger'
import { KeyEvent } from './KeyEvent'

/** Hands the keyboard's keys to the shortcuts, for as long as the app runs: until the given function is called. */
export function followKeys(): () => void {
  const listeners = [
    BridgeEmitter.addListener('onKeyDown', event => {
      LiveConfig.keyDown(new KeyEvent(event))
      return dispatch()
    }),
    BridgeEmitter.addListener('onKeyUp', event => LiveConfig.keyUp(event)),
  ]
  return () => {
    for (const listener of listeners) listener.remove()
  }
}

function dispatch(): boolean {
  try {
    return ShortcutManager.onKeyDown({
      combo: LiveConfig.getKeysCombo(),
      comboNoRL: LiveConfig.getKeysComboNoRL(),
    })
  } catch (error) {
    Logger.error('A shortcut failed:', error)
    return false
  }
}
