import { type ReactNode, useEffect } from 'react'
import { EventRegister } from '../../../lib/core/EventRegister'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import type { StyleState } from './engine/Look'
import { styleStore } from './engine/styleStore'

/** Goes around the whole app: what is drawn by classes under it follows the theme, and the way the device is held. */
export function CssProvider({ children }: { children?: ReactNode }) {
  useEffect(() => {
    const listener = EventRegister.on('ON_ORIENTATION_CHANGE', () => styleStore.set(deviceFields()))
    return () => EventRegister.rm(listener)
  }, [])
  return <styleStore.Provider>{children}</styleStore.Provider>
}

export function deviceFields(): StyleState {
  return {
    isPortrait: DeviceUtils.isPortrait(),
    isTablet: PlatformUtils.isTablet(),
    isDark: DeviceUtils.isDark(),
  }
}
