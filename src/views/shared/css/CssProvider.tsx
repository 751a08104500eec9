import { type ReactNode, useEffect } from 'react'
import { appPage } from '../../../host/launch/appPage'
import { EventRegister } from '../../../lib/core/EventRegister'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import type { StyleState } from './engine/Look'
import { currentLook, styleStore } from './engine/styleStore'

/** Goes around the whole app: what is drawn by classes under it follows the theme, and the way the device is held. */
export function CssProvider({ children }: { children?: ReactNode }) {
  useEffect(() => {
    const listener = EventRegister.on('ON_ORIENTATION_CHANGE', () => styleStore.set(deviceFields()))
    return () => EventRegister.rm(listener)
  }, [])
  return (
    <styleStore.Provider>
      <PageScheme />
      {children}
    </styleStore.Provider>
  )
}

function PageScheme() {
  styleStore.use()
  const { isDark } = currentLook()
  useEffect(() => appPage.setColorScheme(isDark ? 'dark' : 'light'), [isDark])
  return null
}

export function deviceFields(): StyleState {
  return {
    isPortrait: DeviceUtils.isPortrait(),
    isTablet: PlatformUtils.isTablet(),
    isDark: DeviceUtils.isDark(),
  }
}
