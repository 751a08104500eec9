/** The system's back key, for components: the newest handler is asked first, and `true` consumes the press. */
import type { BackHandler as NativeBackHandler } from 'react-native'
import { back } from '../../back/Back.ts'
import { appState } from '../../lifecycle/AppState.ts'

export const BackHandler: typeof NativeBackHandler = {
  exitApp: appState.exit,
  addEventListener(type, handler) {
    return { remove: back.onBack(() => handler({ type, timeStamp: performance.now() }) === true) }
  },
}
