import { type ReactNode, useEffect } from 'react'
import { appPage } from '../../../host/launch/appPage'
import { EventRegister } from '../../../lib/core/EventRegister'
import { currentLook, styleStore } from '../../../lib/style/styleStore'
import { deviceFields } from '../../../lib/style/Theme'
import { shownValues } from '../shownValues'

export const ShownStyles = shownValues(styleStore)

/** Goes around the whole app: what is drawn by classes under it follows the theme, and the way the device is held. */
export function CssProvider({ children }: { children?: ReactNode }) {
  useEffect(() => {
    const listener = EventRegister.on('ON_ORIENTATION_CHANGE', () => styleStore.set(deviceFields()))
    return () => EventRegister.rm(listener)
  }, [])
  return (
    <ShownStyles.Provider>
      <PageScheme />
      {children}
    </ShownStyles.Provider>
  )
}

function PageScheme() {
  ShownStyles.use()
  const { isDark } = currentLook()
  useEffect(() => appPage.setColorScheme(isDark ? 'dark' : 'light'), [isDark])
  return null
}
