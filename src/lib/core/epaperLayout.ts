/** Loads the printed edition's buttons, and newer icons and style sheets when there are any. */
import { EpaperLayoutConfig } from '../../views/folivox/buttons-json-manager/EpaperLayoutConfig'
import { addDebugOperation } from '../../views/shared/debug/DebugContext'
import { ApplicationManager } from '../store/ApplicationManager'
import { PlatformUtils } from '../utils/PlatformUtils'
import { FolivoxAJAX } from './FolivoxAJAX'
import { getEpaperLayoutConfig, getRSSActivePSetup, getUserSettings, type PSetup } from './Services'

/**
 * Never fails. The device remembers the layout's key once all that belongs to it has come: as long as something lacks,
 * the next start asks again.
 */
export async function loadEpaperLayout(setup: PSetup): Promise<void> {
  const { startedAsTablet, lastEpaperLayoutConfig } = getUserSettings()
  const { hybridVersion, pSetup = '', pSetupFileTime, language } = setup
  const isOtherDevice = startedAsTablet !== PlatformUtils.isTablet()
  try {
    const isNewVersion = hybridVersion !== (await ApplicationManager.getHybridVersion())
    report('get hybrid version completed')

    const type = layoutType(setup)
    const key = [type, pSetup, pSetupFileTime, language].join('_')
    const isNewLayout = key !== lastEpaperLayoutConfig
    // Buttons that couldn't be had leave the key of the paper before.
    const owner = (await ApplicationManager.getHybridOwner()) || lastEpaperLayoutConfig
    const needsResources = isNewVersion || (owner && owner !== key)
    const hasResources = !needsResources || (await replaceResources(hybridVersion, key))

    const fromRemote = isNewLayout || isNewVersion || isOtherDevice
    const hasButtons = await getEpaperLayoutConfig().init(pSetup, type, fromRemote)
    report('init epaper layout config completed')
    if (hasResources && hasButtons) getUserSettings().setLastEpaperLayoutConfig(key)
    // The key that is kept would say that the buttons are there.
    else if (!hasButtons && !isNewLayout) getUserSettings().setLastEpaperLayoutConfig('')
  } catch {
    // The edition opens with the buttons that are there.
  }
  // The app restarts as long as this differs from the device.
  getUserSettings().setStartedAsTablet(PlatformUtils.isTablet())
}

function layoutType({ isLite }: PSetup) {
  const { normal, lite, hybrid, hybridLite } = EpaperLayoutConfig.Type
  if (getRSSActivePSetup().rssIsEnabled) return isLite ? hybridLite : hybrid
  return isLite ? lite : normal
}

/** Whether they came. Their folder replaces the one with the version and the owner in it. */
async function replaceResources(hybridVersion: string, owner: string): Promise<boolean> {
  try {
    await FolivoxAJAX.getApplication()
  } catch {
    return false
  }
  report('get application completed')
  await ApplicationManager.updateHybridOwner(owner)
  await ApplicationManager.updateHybridVersion(hybridVersion)
  report('update hybrid version completed')
  return true
}

function report(step: string): void {
  addDebugOperation('GlobalConfig', step)
}
