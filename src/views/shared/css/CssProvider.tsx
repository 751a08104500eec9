import { createContext, type ReactNode, use, useEffect } from 'react'
import { appPage } from '../../../host/launch/appPage'
import { EventRegister } from '../../../lib/core/EventRegister'
import { currentLook, styleStore, watchLooks } from '../../../lib/style/styleStore'
import { Theme } from '../../../lib/style/Theme'
import { shownValues } from '../shownValues'

export const ShownStyles = shownValues(styleStore)

const ThemeInUse = createContext<string | undefined>(undefined)

/**
 * Whatever asks for a colour or a style while it is drawn is drawn anew when the theme changes: components needn't say
 * so, and none is forgotten at dusk.
 */
function followTheme(): void {
  try {
    use(ThemeInUse)
  } catch {
    // Nothing is being drawn.
  }
}

/** Goes around the whole app: what is drawn by classes under it follows the theme, and the way the device is held. */
export function CssProvider({ children }: { children?: ReactNode }) {
  watchLooks(followTheme)
  useEffect(() => {
    const listener = EventRegister.on('ON_ORIENTATION_CHANGE', Theme.followDevice)
    return () => EventRegister.rm(listener)
  }, [])
  return (
    <ShownStyles.Provider>
      <Themed>{children}</Themed>
    </ShownStyles.Provider>
  )
}

function Themed({ children }: { children?: ReactNode }) {
  ShownStyles.use()
  const { theme, isDark } = currentLook()
  useEffect(() => appPage.setColorScheme(isDark ? 'dark' : 'light'), [isDark])
  return <ThemeInUse value={theme}>{children}</ThemeInUse>
}
