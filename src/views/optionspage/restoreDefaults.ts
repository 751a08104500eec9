/** Gives the reader the paper's own settings back, if he says so. */
import { getFolivoxConfig, strings } from '../../lib/core/Services'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { askTo } from './deleteData'

/** Much that is on the screen follows the theme and the other settings only when it is made: the app starts anew. */
export async function restoreDefaults(): Promise<void> {
  const isWanted = await askTo(strings('msg_restore_default_settings'), () =>
    getFolivoxConfig().restoreDefaults(),
  )
  if (isWanted) NavigationService.restart()
}
