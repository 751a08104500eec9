import { createContext, type ReactNode, use, useEffect } from 'react'
import { appPage } from '../../../host/launch/appPage'
import { EventRegister } from '../../../lib/core/EventRegister'
import { currentLook, styleStore, watchLooks } from '../../../lib/style/styleStore'
import { Theme } from '../../../lib/style/Theme'
import { paperTexts, watchTexts } from '../../../locale/strings'
import { shownValues } from '../shownValues'

export const ShownStyles = shownValues(styleStore)

const ThemeInUse = createContext<string | undefined>(undefined)
const ShownTexts = shownValues(paperTexts)

/**
 * Whatever asks for a colour, a style or a text while it is drawn is drawn anew when the theme changes, or the paper's own
 * texts come: components needn't say so, and none is forgotten at dusk.
 */
function follow(read: () => unknown): void {
  try {
    read()
  } catch {
    // Nothing is being drawn.
  }
}

/** Goes around the whole app: what is drawn by classes under it follows the theme, and the way the device is held. */
export function CssProvider({ children }: { children?: ReactNode }) {
  watchLooks(() => follow(() => use(ThemeInUse)))
  watchTexts(() => follow(ShownTexts.use))
  useEffect(() => {
    const listener = EventRegister.on('ON_ORIENTATION_CHANGE', Theme.followDevice)
    return () => EventRegister.rm(listener)
  }, [])
  return (
    <ShownTexts.Provider>
      <ShownStyles.Provider>
        <Themed>{children}</Themed>
      </ShownStyles.Provider>
    </ShownTexts.Provider>
  )
}

function Themed({ children }: { children?: ReactNode }) {
  ShownStyles.use()
  const { theme, isDark } = currentLook()
  useEffect(() => appPage.setColorScheme(isDark ? 'dark' : 'light'), [isDark])
  return <ThemeInUse value={theme}>{children}</ThemeInUse>
}
