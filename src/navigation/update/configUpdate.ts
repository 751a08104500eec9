/**
 * Whether the paper has changed while the app runs, and what the reader sees of it: nothing, screens that are drawn
 * again, or a restart. The app's root starts the checks.
 */
import { EventRegister } from '../../lib/core/EventRegister'
import { LiveConfig } from '../../lib/core/LiveConfig'
import {
  getActivePSetup,
  getMainPSetup,
  getRSSActivePSetup,
  type PSetup,
  strings,
} from '../../lib/core/Services'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { askToRestart } from '../../lib/navigation/restartPermission'
import { FolivoxUtils } from '../../lib/store/FolivoxUtils'
import { createPendingOperationPromise } from '../../lib/user/pendingOperations'
import { HintOverlay } from '../../views/shared/hint/HintOverlay'
import { handleConfigUpdateOnPSetup } from './setupUpdate'

/** Milliseconds. */
const RESTART_HINT_TIME = 3000

/** When the reader comes back to the app. Tells whether it will restart. */
export async function checkConfigUpdate(): Promise<boolean> {
  const [main, active] = [getMainPSetup(), getActivePSetup()]
  const ofMain = await handleConfigUpdateOnPSetup(main)
  let restarts =
    ofMain.forceRestart ||
    ofMain.sslCertificateUpdated ||
    (ofMain.allowedIPChanged && LiveConfig.isRssSide()) ||
    ofMain.migrateChanged
  let updates = ofMain.needUpdate

  if (active.pSetup !== main.pSetup) {
    const ofActive = await handleConfigUpdateOnPSetup(active)
    if (ofMain.rnStylesUpdated && !ofActive.rnStylesUpdated) passStylesOn(main, active)
    restarts ||= ofActive.forceRestart
    updates ||= ofActive.needUpdate
  }

  if (restarts) showHintRestart()
  else if (updates) showHintUpdateUi()
  return restarts
}

/** When somebody asks for it, and when the device is online again. */
export async function triggerCheckConfigUpdateOnPSetup({
  config = getMainPSetup(),
}: {
  config?: PSetup
} = {}): Promise<void> {
  const update = await handleConfigUpdateOnPSetup(config)
  if (update.forceRestart) return void showHintRestart()

  if (update.lastIssueChanged && config.pSetup === getActivePSetup().pSetup) {
    EventRegister.emit('TRIGGER_FOLIVOX_RESTART')
  }
  const isNewsFeed = LiveConfig.isRssSide() && config.pSetup === getRSSActivePSetup().pSetup
  if (update.allowedIPChanged && isNewsFeed) showHintRestart()
  else if (update.needUpdate) showHintUpdateUi()
}

/** Waits until the screens allow it, and until no issue is being downloaded. */
export async function showHintRestart(): Promise<void> {
  await askToRestart()
  await createPendingOperationPromise()
  showHint(strings('hint_restart'), forceRestart)
}

export function showHint(hint: string, onHide: () => void): void {
  const config = { key: 'hint_root_component', hint, autoHideTime: RESTART_HINT_TIME, showAlways: true }
  HintOverlay.show({ config, onHide })
}

export function showHintUpdateUi(): void {
  EventRegister.emit('CONFIG_FORCE_UPDATE', { message: strings('hint_update_ui') })
}

export function forceRestart(): void {
  NavigationService.restart()
}

/** An extra paper looks like the paper that it belongs to. */
function passStylesOn(main: PSetup, active: PSetup): void {
  const { mainpSetup, xpSetup } = FolivoxUtils.parseXpSetup(active.pSetup ?? '')
  if (!xpSetup || mainpSetup !== main.pSetup) return
  const { rnStyles, rnStylesFileTime } = getMainPSetup()
  getActivePSetup().setRNStyles?.(rnStyles)
  getActivePSetup().setRNStylesFileTime?.(rnStylesFileTime)
}
