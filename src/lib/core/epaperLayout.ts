/**
 * Loads the printed edition's buttons, and newer icons and style sheets when there are any. What the device has of the
 * paper opens at once, the rest follows: nobody waits for a server that is slow.
 */
import { EpaperLayoutConfig, getEpaperLayoutConfig } from '../buttons/EpaperLayoutConfig'
import { codeOnServer, markOf, nameOnDevice } from '../config/paperCodes'
import { ApplicationManager } from '../store/ApplicationManager'
import { FolivoxUtils } from '../store/FolivoxUtils'
import { Logger } from '../utils/Logger'
import { PlatformUtils } from '../utils/PlatformUtils'
import { PromiseTimeout } from '../utils/PromiseTimeout'
import { addDebugOperation } from './debugOperations'
import { foldersInOrder } from './downloads/replaceFolder'
import { EventRegister } from './EventRegister'
import { FolivoxAJAX } from './FolivoxAJAX'
import { getRSSActivePSetup, getUserSettings, type PSetup } from './Services'

/** Milliseconds for a paper whose buttons the device hasn't: mostly it then looks like itself from the beginning. */
const PATIENCE = 1000

/** What the paper's server has to be asked for. */
type Needs = { resources: boolean; buttons: boolean }

/** The paper whose look is wanted. One that the reader has left changes nothing any more. */
let wanted: PSetup | undefined

let readStyles = async (): Promise<void> => {}

/** For those who draw with the paper's files: they read them whenever others have come. */
export function onPaperFiles(read: () => Promise<void>): void {
  readStyles = read
}

/**
 * Never fails. The device remembers the layout's key once all that belongs to it has come: as long as something lacks, the
 * next start asks again.
 */
export async function loadEpaperLayout(setup: PSetup): Promise<void> {
  wanted = setup
  try {
    const needs = await foldersInOrder(() => findNeeds(setup))
    const hasButtons = await getEpaperLayoutConfig().init(setup, layoutType(setup), false)
    await readStyles().catch(Logger.warn)
    report('stored epaper layout completed')
    if (needs.resources || needs.buttons) {
      const fresh = fetchLook(setup, needs)
      if (!hasButtons) await PromiseTimeout(fresh, PATIENCE).catch(() => {})
    }
  } catch (error) {
    Logger.warn('The edition opens with the look that is there:', error)
  }
  // The app restarts as long as this differs from the device.
  getUserSettings().setStartedAsTablet(PlatformUtils.isTablet())
}

/** Also puts the app's own files in the place of another paper's. */
async function findNeeds(setup: PSetup): Promise<Needs> {
  const { startedAsTablet, lastEpaperLayoutConfig } = getUserSettings()
  const key = keyOf(setup)
  const isNewVersion = setup.hybridVersion !== (await ApplicationManager.getHybridVersion())
  const isOtherDevice = startedAsTablet !== PlatformUtils.isTablet()
  // Buttons that couldn't be had leave the key of the paper before.
  const owner = await ApplicationManager.getHybridOwner()
  if (owner && paperOf(owner) !== paperOf(key)) {
    // On a full device the buttons come all the same.
    const restored = ApplicationManager.restorePackagedFolder()
    await restored.catch(error => Logger.warn('The icons of another paper stay:', error))
  }
  const formerKey = owner || lastEpaperLayoutConfig
  return {
    resources: isNewVersion || Boolean(formerKey && formerKey !== key),
    buttons: isNewVersion || isOtherDevice || key !== lastEpaperLayoutConfig,
  }
}

async function fetchLook(setup: PSetup, needs: Needs): Promise<void> {
  const isWanted = () => wanted === setup
  const settings = getUserSettings()
  const key = keyOf(setup)
  // The key that is kept would say that the buttons are there.
  if (needs.buttons && settings.lastEpaperLayoutConfig === key) settings.setLastEpaperLayoutConfig('')

  const [hasResources, hasButtons] = await Promise.all([
    !needs.resources || replaceResources(setup, isWanted),
    !needs.buttons ||
      getEpaperLayoutConfig()
        .init(setup, layoutType(setup), true)
        .catch(() => false),
  ])
  // Without the paper's own files the packaged ones count, which may still be on their way after an update.
  await ApplicationManager.copyApplicationFolder()
  if (!isWanted()) return
  await readStyles().catch(Logger.warn)
  EventRegister.emit('EPAPER_LAYOUT_CHANGED')
  report('new epaper layout completed')
  if (hasResources && hasButtons) settings.setLastEpaperLayoutConfig(key)
}

function layoutType({ isLite }: PSetup) {
  const { normal, lite, hybrid, hybridLite } = EpaperLayoutConfig.Type
  if (getRSSActivePSetup().rssIsEnabled) return isLite ? hybridLite : hybrid
  return isLite ? lite : normal
}

function keyOf(setup: PSetup): string {
  const { pSetupFileTime, language } = setup
  return [layoutType(setup), nameOnDevice(setup), pSetupFileTime, language].join('_')
}

/** By a layout's key. Special sections look like the paper that they belong to until their own files have come. */
function paperOf(key: string): string {
  const name = key.split('_').slice(1, -2).join('_')
  return FolivoxUtils.parseXpSetup(codeOnServer(name)).mainpSetup + markOf(name)
}

/** Whether they came. They are signed before they are in their place: whoever opens another paper must know them. */
function replaceResources(setup: PSetup, isWanted: () => boolean): Promise<boolean> {
  const complete = (fresh: string) => ApplicationManager.sign(fresh, keyOf(setup), setup.hybridVersion)
  return FolivoxAJAX.getApplication(setup, { isWanted, complete }).catch(() => false)
}

function report(step: string): void {
  addDebugOperation('GlobalConfig', step)
}
