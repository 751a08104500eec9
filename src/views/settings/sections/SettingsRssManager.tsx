/** What readers set for the news feed. */

import type { ReactElement } from 'react'
import { LiveConfig } from '../../../lib/core/LiveConfig'
import { getRSSActivePSetup, getRssIndex, getUserSettings, strings } from '../../../lib/core/Services'
import { getMyHomeLabel } from '../../../lib/news/index/drawerRoutes'
import type { TextName } from '../../../locale/english'
import {
  clearCache,
  clearDatabase,
  clearFavorites,
  retrieveCacheSize,
  retrieveFavorites,
} from '../newsStores'
import { SettingButton } from '../rows/SettingButton'
import { SettingMyHome } from '../rows/SettingMyHome'
import { SettingsBaseManager, type SettingsSection } from './SettingsBaseManager'

export class SettingsRssManager extends SettingsBaseManager {
  /**
   * While the section is collapsed no row is built at all, so neither the favorites nor the home
   * label are looked up for it.
   */
  override getSettings(): SettingsSection {
    return {
      label: this.labels.rss,
      ...this.getCollapsedParams(),
      data: this.isCollapsed() ? [] : this.#rows(),
    }
  }

  /**
   * Puts the home row between the layout row and the stores. That relies on `newsRows` giving the
   * layout row first, and giving undefined in its place when there is none. If that entry were
   * dropped instead, the favorites or the cache would be taken for the layout and land above the
   * home row.
   */
  #rows(): SettingsSection['data'] {
    const [layout, ...stores] = newsRows()
    const myHome = getMyHomeLabel()
    return [
      layout,
      myHome ? <SettingMyHome key="my_home" label={myHome} button={strings('change')} /> : undefined,
      ...stores,
      tutorialRow(() => this.onNavigation('TutorialScreen', { goBack: true })),
    ]
  }
}

/** Only the news have one, and not all papers. */
export function tutorialRow(open: () => void): ReactElement | undefined {
  // Both conditions must hold. Callers get undefined otherwise, and put it among their rows as it
  // is.
  if (!LiveConfig.isRssSide() || getRssIndex().tutorials.length === 0) return undefined
  return <SettingButton key="tutorial" label={strings('tutorial')} button={strings('show')} onChange={open} />
}

/** Papers without news have the cache alone. `reload` follows on the deletion of the news. */
export function newsRows(reload?: () => Promise<unknown>): SettingsSection['data'] {
  // The rows that clear something differ only in the title of their question and share its
  // message.
  const question = (title: TextName) => ({ title: strings(title), message: strings('alert_message') })
  // Without news, three of the four rows become undefined and only the cache remains.
  const { rssIsEnabled } = getRSSActivePSetup()
  // The four entries keep their positions whether they are shown or not, since
  // `SettingsRssManager` takes the first one out by position. The favorites are looked up while
  // the rows are built, whereas the cache size is handed over as a function for the row to call.
  return [
    rssIsEnabled && getRssIndex().needToShowLayoutButton() ? (
      <SettingButton
        key="layout"
        label={strings('layout')}
        value={getUserSettings().layout?.text}
        button={strings('toggle')}
        onChange={() => getUserSettings().toggleLayout()?.text}
      />
    ) : undefined,
    rssIsEnabled ? (
      <SettingButton
        key="favorites"
        label={strings('favorites')}
        value={retrieveFavorites()}
        button={strings('clear')}
        alert={question('msg_clear_favorites')}
        onChange={clearFavorites}
      />
    ) : undefined,
    <SettingButton
      key="cache_size"
      label={strings('cache_size')}
      value={retrieveCacheSize}
      button={strings('clear')}
      alert={question('msg_clear_cache')}
      onChange={clearCache}
    />,
    rssIsEnabled ? (
      <SettingButton
        key="database"
        label={strings('database')}
        button={strings('clear')}
        alert={question('msg_database_deleted')}
        onChange={() => clearDatabase(reload)}
      />
    ) : undefined,
  ]
}
