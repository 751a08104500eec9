/** Loads the printed edition's buttons, and newer icons and style sheets when there are any. */
import { EpaperLayoutConfig } from '../../views/folivox/buttons-json-manager/EpaperLayoutConfig'
import { addDebugOperation } from '../../views/shared/debug/DebugContext'
import { ApplicationManager } from '../store/ApplicationManager'
import { PlatformUtils } from '../utils/PlatformUtils'
import { FolivoxAJAX } from './FolivoxAJAX'
import { getEpaperLayoutConfig, getRSSActivePSetup, getUserSettings, type PSetup } from './Services'

/**
 * Resolves with the layout's key, by which the next start sees whether it is still the same. Never fails: the key is empty
 * when not even that much could be found out.
 */
export async function loadEpaperLayout(setup: PSetup, fromPublicationsPage: boolean): Promise<string> {
  const { startedAsTablet, lastEpaperLayoutConfig } = getUserSettings()
  const { hybridVersion = '0', pSetup = '', pSetupFileTime = -1, language = '' } = setup
  let key = ''
  try {
    const isNewVersion = hybridVersion !== (await ApplicationManager.getHybridVersion())
    report('get hybrid version completed')

    const type = layoutType(setup)
    key = [type, pSetup, pSetupFileTime, language].join('_')
    const isNewLayout = key !== lastEpaperLayoutConfig
    if (isNewVersion || (lastEpaperLayoutConfig && isNewLayout)) await replaceResources(hybridVersion)

    const isOtherDevice = startedAsTablet !== PlatformUtils.isTablet()
    const fromRemote = isNewLayout || isNewVersion || isOtherDevice
    await getEpaperLayoutConfig().init(pSetup, type, fromRemote, fromPublicationsPage)
    report('init epaper layout config completed')
  } catch {
    // The edition opens with the buttons that are there.
  }
  return key
}

function layoutType({ isLite }: PSetup) {
  const { normal, lite, hybrid, hybridLite } = EpaperLayoutConfig.Type
  if (getRSSActivePSetup().rssIsEnabled) return isLite ? hybridLite : hybrid
  return isLite ? lite : normal
}

/** The folder that comes replaces the one with the version in it. After a failure the next start tries again. */
async function replaceResources(hybridVersion: string): Promise<void> {
  try {
    await FolivoxAJAX.getApplication()
  } catch {
    return
  }
  report('get application completed')
  await ApplicationManager.updateHybridVersion(hybridVersion)
  report('update hybrid version completed')
}

function report(step: string): void {
  addDebugOperation('GlobalConfig', step)
}
