/** Opens a paper of the sample server, as the app does at its start and with each issue. */
import { NetworkUtils } from '../utils/NetworkUtils'
import { app } from './AppValues'
import { getPaperSetupManager } from './Services'

/** `pSetup` may carry switches, as in "sample.cdn". */
export async function openPaper(server: string, pSetup: string): Promise<void> {
  Object.assign(app, { server, pSetup, appVersionName: '1.0', machineId: 'device-1' })
  await NetworkUtils.getConnectionInfo()
  await getPaperSetupManager().init(pSetup, server)
}
