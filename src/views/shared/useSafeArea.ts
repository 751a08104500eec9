/** The safe area, for function components: they draw again when it changes and when the device is turned. */
import { useEffect, useReducer } from 'react'
import { EventRegister } from '../../lib/core/EventRegister'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'

export function useSafeArea() {
  const [, redraw] = useReducer((drawn: number) => drawn + 1, 0)
  useEffect(() => {
    const listeners = [
      EventRegister.on('ON_SAFE_AREA_CHANGE', redraw),
      EventRegister.on('ON_ORIENTATION_CHANGE', redraw),
    ]
    return () => listeners.forEach(EventRegister.rm)
  }, [])
  return { insets: DeviceUtils.getSafeAreaInsets(), height: DeviceUtils.getSafeArea().height }
}
