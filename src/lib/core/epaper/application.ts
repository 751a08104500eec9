/** The paper's icons, logos and style sheets, which take the place of those that came with the app. */
import { ApplicationManager } from '../../store/ApplicationManager'
import { withoutSecrets } from '../../utils/Logger'
import { replaceFolder } from '../downloads/replaceFolder'
import { serverUrl } from './requests'

/** True, or a failure after which the old ones are still there. */
export async function getApplication(): Promise<boolean> {
  const url = serverUrl({ action: 'application' })
  try {
    await replaceFolder(url, ApplicationManager.getDirectory())
    return true
  } catch (cause) {
    throw new Error(`Failed to download ${withoutSecrets(url)}`, { cause })
  }
}
