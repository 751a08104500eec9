/** Once there is something to read, the network is free for what can wait. */
import { offline } from '../../host/offline/Offline'
import { EventRegister } from '../../lib/core/EventRegister'

/** Until the given function is called. */
export function followIssues(): () => void {
  const listeners = [
    // Until then it is the pages that need the line, or the news.
    EventRegister.on('FOLIVOX_INITIAL_DOWNLOAD_FINISHED', offline.keepApp),
    EventRegister.on('ON_RSS_DB_DOWNLOAD', ({ downloading }) => downloading || offline.keepApp()),
  ]
  return () => listeners.forEach(EventRegister.rm)
}
