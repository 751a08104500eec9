/** For a paper whose menu has not come, or has nothing in it. */
import { useIsFocused } from '@react-navigation/native'
import { useEffect, useState } from 'react'
import { EventRegister } from '../../../lib/core/EventRegister'
import { loadMissingMenu } from '../../../lib/core/paperParts'
import { getRssIndex, strings } from '../../../lib/core/Services'
import { openNews } from '../../../lib/navigation/sides'
import { getAccentColor } from '../../shared/css/accentColor'
import { EmptyComponent } from '../../shared/input/EmptyComponent'
import { ProgressCircle } from '../../shared/progress/ProgressCircle'

export function MissingMenu() {
  const [isLoading, setLoading] = useState(false)
  useArrival(isLoading)
  const load = async () => {
    setLoading(true)
    await loadMissingMenu()
    setLoading(false)
  }
  if (isLoading) return <ProgressCircle />
  return <EmptyComponent message={strings('msg_rss_update_error')} color={getAccentColor()} onPress={load} />
}

/** Screens that come late never learn that they are in view: the whole side is built anew, once the reader is back from others. */
function useArrival(isLoading: boolean): void {
  const isInView = useIsFocused()
  const [, redraw] = useState({})
  useEffect(() => {
    const listener = EventRegister.on('RSS_MENU_HAS_COME', () => redraw({}))
    return () => EventRegister.rm(listener)
  }, [])
  const isThere = !isLoading && isInView && getRssIndex().drawerItemsFlat.length > 0
  useEffect(() => {
    if (isThere) openNews()
  }, [isThere])
}
