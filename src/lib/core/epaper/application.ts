/** The paper's icons, logos and style sheets, which take the place of those that came with the app. */
import { ApplicationManager } from '../../store/ApplicationManager'
import { Logger, withoutSecrets } from '../../utils/Logger'
import { type FolderOptions, replaceFolder } from '../downloads/replaceFolder'
import type { PSetup } from '../Services'
import { serverUrl } from './requests'

/** Whether they have come and were still wanted then. After a failure the old ones are still there. */
export async function getApplication(setup: PSetup, options?: FolderOptions): Promise<boolean> {
  const url = serverUrl(setup, { action: 'application' })
  try {
    return await replaceFolder(url, ApplicationManager.getDirectory(), options)
  } catch (cause) {
    Logger.warn('The paper’s icons and style sheets can’t be had:', cause)
    throw new Error(`Failed to download ${withoutSecrets(url)}`, { cause })
  }
}
