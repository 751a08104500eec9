/** The app's state as the claimed system tells it: iOS knows "inactive", Android tells of the window's focus instead. */
import { useSyncExternalStore } from 'react'
import type { AppState as NativeAppState } from 'react-native'
import { device } from '../../device/Device.ts'
import { type AppStateName, appState } from '../../lifecycle/AppState.ts'

export const AppState: typeof NativeAppState = {
  isAvailable: true,
  get currentState() {
    return systemState(appState.current())
  },
  addEventListener(type, handler) {
    const tell = handler as (state?: string) => void
    // Kept for each subscription, in the app's own terms: the names for Android would hide that
    // the focus went.
    let last = appState.current()
    const remove = appState.onChange(state => {
      // From active to inactive, iOS tells "inactive". On Android both read "active", so no change
      // is told, but a "blur" is.
      const [before, now] = [systemState(last), systemState(state)]
      const [hadFocus, hasFocus] = [last === 'active', state === 'active']
      last = state
      if (type === 'change' && now !== before) tell(now)
      // From inactive to background the focus was already gone, so no second "blur" follows.
      if (!device.isAndroid() || hadFocus === hasFocus) return
      if (type === (hasFocus ? 'focus' : 'blur')) tell()
    })
    return { remove }
  },
}

export function useAppState(): string | null | undefined {
  return useSyncExternalStore(
    listener => AppState.addEventListener('change', listener).remove,
    () => AppState.currentState,
  )
}

/**
 * Android has no "inactive": an app that is visible without focus still counts as active there.
 */
function systemState(state: AppStateName): AppStateName {
  return state === 'inactive' && device.isAndroid() ? 'active' : state
}
