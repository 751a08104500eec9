/**
 * Fetches a newer version of the app's logic, which the next start runs. Only what the publisher has signed is taken, and
 * only once: logic that was given up because it didn't start must not keep the reader in a circle of restarts.
 */
import { bundle } from '../../host/bundle/Bundle'
import { API } from '../../lib/core/API'
import { getActivePSetup, getMainPSetup } from '../../lib/core/Services'
import { VelmoraFileUtils } from '../../lib/store/VelmoraFileUtils'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { FileUtils } from '../../lib/utils/FileUtils'
import { JSUtils } from '../../lib/utils/JSUtils'
import { Logger } from '../../lib/utils/Logger'
import { OurBridge } from '../../lib/utils/OurBridge'
import { StringUtils } from '../../lib/utils/StringUtils'
import { pathBelow } from '../../lib/utils/safePaths'

/** False when the server has nothing but what this device has had already, or what may not run here. */
export async function downloadLogic(
  onProgress: (received: number, length: number) => void,
): Promise<boolean> {
  // Until the archive has turned out to be good, nothing that works is touched.
  const unpacked = `${FileUtils.temporaryDirectory}/${JSUtils.generateId()}`
  const archive = await FileUtils.fetch(API.getBundleDownloadUrl(), { progressCallback: onProgress })
  try {
    const folder = folderOf(archive.respInfo.headers.get('Content-Disposition') ?? '')
    const script = findLogic(await FileUtils.unzip(archive.path(), unpacked))
    const logic = await bundle.readLogic(`${unpacked}/${script}`).catch(refuse)
    if (!logic) return false
    const known = await bundle.readLogic(`${folder}/${script}`).catch(() => undefined)
    const isNew = !JSUtils.equals(logic, known)
    if (isNew) {
      await purge().catch(() => {})
      await moveContent(unpacked, folder)
      await OurBridge.saveBundleName(`${folder}/${script}`, DeviceUtils.getAppVersion() ?? '')
    }
    // The start asks the main paper's setup, whichever paper is being read.
    for (const setup of [getMainPSetup(), getActivePSetup()]) setup.setBundleUpdateAvailable?.(false)
    return isNew
  } finally {
    await FileUtils.clearUnusedDownloadedFiles(archive.path(), unpacked)
  }
}

/** The reader can do nothing about it, and reads his paper all the same. */
function refuse(error: unknown): undefined {
  Logger.warn('The new logic doesn’t run here:', error)
}

/** Named after the archive; without a name it is the folder of this version of the app. */
function folderOf(header: string): string {
  const name = StringUtils.getFilenameFromHeader(header).replace('.zip', '')
  return pathBelow(VelmoraFileUtils.getBundleDirectory(), ...(name ? [name] : []))
}

function findLogic(entries: string[]): string {
  const name = FileUtils.getBundleFilename()
  const script = entries.find(entry => entry.includes(name) && !entry.endsWith('.sig'))
  if (!script) throw new Error(`There is no ${name} in the archive`)
  return script
}

/** Leaves the logic that runs now. */
async function purge(): Promise<void> {
  const { bundleName } = await OurBridge.getBundleName()
  const version = VelmoraFileUtils.getBundleAppVersionName()
  for (const { name, path } of await FileUtils.readDir(VelmoraFileUtils.getBundlesDirectory())) {
    if (name !== version) await FileUtils.clearUnusedDownloadedFiles(path)
  }
  if (!bundleName) return
  for (const { name, path } of await FileUtils.readDir(VelmoraFileUtils.getBundleDirectory())) {
    if (!bundleName.includes(name)) await FileUtils.clearUnusedDownloadedFiles(path)
  }
}

async function moveContent(source: string, target: string): Promise<void> {
  await FileUtils.mkdir(target)
  for (const { name, path } of await FileUtils.readDir(source)) {
    await FileUtils.clearUnusedDownloadedFiles(`${target}/${name}`)
    await FileUtils.moveFile(path, `${target}/${name}`)
  }
}
