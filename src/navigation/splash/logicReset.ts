/** Takes the app back to the logic that it came with, when the paper asks for it. */
import { VelmoraFileUtils } from '../../lib/store/VelmoraFileUtils'
import { FileUtils } from '../../lib/utils/FileUtils'
import { OurBridge } from '../../lib/utils/OurBridge'
import { SDKUtils } from '../../lib/utils/SDKUtils'

/** True when the app restarts for it. Never fails. */
export async function resetLogic(): Promise<boolean> {
  await FileUtils.unlink(VelmoraFileUtils.getBundlesDirectory()).catch(() => {})
  try {
    const { bundleName } = await OurBridge.getBundleName()
    if (!bundleName) return false
    await OurBridge.resetBundleName()
    await SDKUtils.onReload()
    await OurBridge.restartContext()
    return true
  } catch {
    return false
  }
}
