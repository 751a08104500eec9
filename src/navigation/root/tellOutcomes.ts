/** What comes of the reader's commands is often only seen: who can't see it hears it. */

import { AccessibilityInfo } from 'react-native'
import { EventRegister } from '../../lib/core/EventRegister'
import { getUserSettings, strings } from '../../lib/core/Services'
import { getRssFavoritesConfig } from '../../lib/news/index/RssFavoritesConfig'
import type { TextName } from '../../locale/english'

/** Of a whole edition that he has asked for; each is told once. */
const STEPS = [0.25, 0.5, 0.75]

/** Until the given function is called. */
export function tellOutcomes(): () => void {
  const { announceForAccessibility: tell } = AccessibilityInfo
  let stepsToCome: number[] | undefined
  const endDownload = (text: TextName) => () => {
    if (stepsToCome) tell(strings(text))
    stepsToCome = undefined
  }
  const listeners = [
    EventRegister.on('FOLIVOX_DOWNLOAD_FULL_EDITION', () => {
      stepsToCome = STEPS
      tell(strings('msg_download_edition'))
    }),
    EventRegister.on('FOLIVOX_DOWNLOAD_PROGRESS', ({ progress }) => {
      const reached = stepsToCome?.findLast(step => step <= progress)
      if (reached === undefined || progress >= 1) return
      stepsToCome = stepsToCome?.filter(step => step > reached)
      tell(`${Math.round(progress * 100)}%`)
    }),
    EventRegister.on('FOLIVOX_FULL_DOWNLOAD_FINISHED', endDownload('msg_operation_completed')),
    // It has not come as a whole.
    EventRegister.on('FOLIVOX_INITIAL_DOWNLOAD_FINISHED', endDownload('err_download_edition')),
    EventRegister.on('TOGGLE_FAVORITE', () =>
      tell(strings('total_favorites', { total: getRssFavoritesConfig().getCount() })),
    ),
    EventRegister.on('ARTICLE_TEXT_ZOOM_CHANGE', () =>
      tell(`${strings('settings_font_size')}: ${getUserSettings().fontSize}%`),
    ),
  ]
  return () => listeners.forEach(EventRegister.rm)
}
