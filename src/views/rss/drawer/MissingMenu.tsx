/** For a paper whose menu has not come, or has nothing in it. */
import { useState } from 'react'
import { GlobalConfig } from '../../../lib/core/GlobalConfig'
import { getRssIndexManager, strings } from '../../../lib/core/Services'
import { openNews } from '../../../lib/navigation/sides'
import { getAccentColor } from '../../shared/css/accentColor'
import { EmptyComponent } from '../../shared/input/EmptyComponent'
import { ProgressCircle } from '../../shared/progress/ProgressCircle'

export function MissingMenu() {
  const [isLoading, setLoading] = useState(false)
  const load = async () => {
    setLoading(true)
    const { success } = await getRssIndexManager()
      .init()
      .catch(() => ({ success: false }))
    // What readers keep of listings is read only for papers that have them.
    if (success) await GlobalConfig.initRssConfig()
    setLoading(false)
    // Screens that come late never learn that they are in view: the whole side is built anew.
    if (success) openNews()
  }
  if (isLoading) return <ProgressCircle />
  return <EmptyComponent message={strings('msg_rss_update_error')} color={getAccentColor()} onPress={load} />
}
