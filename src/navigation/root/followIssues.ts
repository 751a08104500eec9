/** An issue is on the screen: who can't see that hears it, and the network is free for what can wait. */
import { AccessibilityInfo } from 'react-native'
import { offline } from '../../host/offline/Offline'
import { EventRegister } from '../../lib/core/EventRegister'
import { getActivePSetup } from '../../lib/core/Services'
import { FolivoxUtils } from '../../lib/store/FolivoxUtils'

/** Until the given function is called. */
export function followIssues(): () => void {
  const listeners = [
    EventRegister.on('FOLIVOX_NEWSPAPER_CHANGED', ({ newspaper }) => {
      const names = [getActivePSetup().paperName, FolivoxUtils.getFormattedIssue(newspaper.getIssue())]
      AccessibilityInfo.announceForAccessibility(names.join(', '))
    }),
    // Until then it is the pages that need the line, or the news.
    EventRegister.on('FOLIVOX_INITIAL_DOWNLOAD_FINISHED', offline.keepApp),
    EventRegister.on('ON_RSS_DB_DOWNLOAD', ({ downloading }) => downloading || offline.keepApp()),
  ]
  return () => listeners.forEach(EventRegister.rm)
}
