import { AccessibilityInfo } from 'react-native'
import { giveFocusSoon, isFocusFree } from '../../../host/keys/ground'
import { goToHeading } from '../../../host/keys/headings'
import { isOnTab } from '../../../host/keys/keyFocus'

/**
 * Which screen has opened, for readers who don't see it: they are at its heading, if it has one of that name. Those that take the
 * focus tell by themselves.
 */
export function tellScreen(name?: string): void {
  if (!name || isOnTab()) return
  giveFocusSoon(() => {
    if (!isFocusFree() || !goToHeading(name)) AccessibilityInfo.announceForAccessibility(name)
  })
}
