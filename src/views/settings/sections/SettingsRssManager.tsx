/** What readers set for the news feed. */
import { getRssIndex, getUserSettings, strings } from '../../../lib/core/Services'
import {
  clearCache,
  clearDatabase,
  clearFavorites,
  retrieveCacheSize,
  retrieveFavorites,
} from '../newsStores'
import { SettingButton } from '../rows/SettingButton'
import { SettingsBaseManager, type SettingsSection } from './SettingsBaseManager'

export class SettingsRssManager extends SettingsBaseManager {
  override getSettings(): SettingsSection {
    return {
      label: this.labels.rss,
      ...this.getCollapsedParams(),
      data: this.isCollapsed() ? [] : newsRows(),
    }
  }
}

/** `reload` follows on the deletion of the news. */
export function newsRows(reload?: () => Promise<unknown>): SettingsSection['data'] {
  const question = (title: string) => ({ title: strings(title), message: strings('alert_message') })
  return [
    getRssIndex().needToShowLayoutButton() ? (
      <SettingButton
        key="layout"
        label={strings('layout')}
        value={getUserSettings().layout?.text}
        button={strings('toggle')}
        onChange={() => getUserSettings().toggleLayout()?.text}
      />
    ) : undefined,
    <SettingButton
      key="favorites"
      label={strings('favorites')}
      value={retrieveFavorites()}
      button={strings('clear')}
      alert={question('msg_clear_favorites')}
      onChange={clearFavorites}
    />,
    <SettingButton
      key="cache_size"
      label={strings('cache_size')}
      value={retrieveCacheSize}
      button={strings('clear')}
      alert={question('msg_clear_cache')}
      onChange={clearCache}
    />,
    <SettingButton
      key="database"
      label={strings('database')}
      button={strings('clear')}
      alert={question('msg_database_deleted')}
      onChange={() => clearDatabase(reload)}
    />,
  ]
}
