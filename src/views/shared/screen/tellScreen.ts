import { AccessibilityInfo } from 'react-native'
import { giveFocusSoon } from '../../../host/keys/ground'
import { goToHeading } from '../../../host/keys/headings'
import { isOnTab, watchFocus } from '../../../host/keys/keyFocus'

/** Which screen has opened, for readers who don't see it: they are at its heading, unless they type or have gone on. */
export function tellScreen(name?: string): void {
  if (!name || isOnTab()) return
  const isFocusOurs = watchFocus()
  giveFocusSoon(isLastLook => {
    const isThere = isFocusOurs() && goToHeading(name)
    if (!isThere && isLastLook) AccessibilityInfo.announceForAccessibility(name)
    return isThere
  })
}
