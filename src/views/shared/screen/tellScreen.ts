import { AccessibilityInfo } from 'react-native'
import { isOnTab } from '../../../host/keys/keyFocus'

/** Which screen has opened, for readers who don't see it. Those that take the focus tell by themselves. */
export function tellScreen(name?: string): void {
  if (name && !isOnTab()) AccessibilityInfo.announceForAccessibility(name)
}
