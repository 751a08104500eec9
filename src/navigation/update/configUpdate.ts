/**
 * Whether the paper has changed while the app runs, and what the reader sees of it: nothing, screens that are drawn
 * again, or a restart. The app's root starts the checks.
 */
import { Keyboard } from 'react-native'
import { isTyping } from '../../host/webview/frameFocus'
import { PaperSetupConfig } from '../../lib/config/PaperSetupConfig'
import { EventRegister } from '../../lib/core/EventRegister'
import { LiveConfig } from '../../lib/core/LiveConfig'
import {
  getActivePSetup,
  getMainPSetup,
  getPaperSetupManager,
  getRSSActivePSetup,
  type PSetup,
  strings,
} from '../../lib/core/Services'
import { noteCheck } from '../../lib/core/setupCheck'
import { holdRestart, restartWhenFree } from '../../lib/navigation/holdRestart'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { FolivoxUtils } from '../../lib/store/FolivoxUtils'
import { HintOverlay } from '../../views/shared/hint/HintOverlay'
import { noteAnswer, noteSilence } from './laterCheck'
import { handleConfigUpdateOnPSetup, type SetupUpdate } from './setupUpdate'

/** Milliseconds. */
const RESTART_HINT_TIME = 3000

/** When the reader comes back to the app. Tells whether it will restart. */
export async function checkConfigUpdate(): Promise<boolean> {
  const ofMain = await check(getMainPSetup())
  let restarts =
    ofMain.forceRestart ||
    ofMain.sslCertificateUpdated ||
    (ofMain.allowedIPChanged && LiveConfig.isRssSide()) ||
    ofMain.migrateChanged
  let updates = ofMain.needUpdate

  const active = getActivePSetup()
  if (active.pSetup !== getMainPSetup().pSetup) {
    const ofActive = await check(active)
    if (ofMain.rnStylesUpdated && !ofActive.rnStylesUpdated) passStylesOn(active)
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
  const update = await check(config)
  if (update.forceRestart) return void showHintRestart()

  if (update.lastIssueChanged && config.storageKey === getActivePSetup().storageKey) {
    EventRegister.emit('TRIGGER_FOLIVOX_RESTART')
  }
  const isNewsFeed = LiveConfig.isRssSide() && config.storageKey === getRSSActivePSetup().storageKey
  if (update.allowedIPChanged && isNewsFeed) showHintRestart()
  else if (update.needUpdate) showHintUpdateUi()
}

async function check(setup: PSetup): Promise<SetupUpdate> {
  const update = await noteCheck(setup, handleConfigUpdateOnPSetup(setup))
  if (update.isAnswered) noteAnswer(setup)
  else noteSilence(setup, config => void triggerCheckConfigUpdateOnPSetup({ config }))
  return update
}

// Web pages don't tell in which of their fields the reader is, but the on-screen keyboard is there for those, too.
holdRestart({ isGoingOn: () => Keyboard.isVisible() || isTyping() })

export function showHintRestart(): Promise<void> {
  return restartWhenFree(() => showHint(strings('hint_restart'), forceRestart))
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

/** An extra paper looks like the paper that it belongs to. The reader may have left it since it was checked. */
function passStylesOn(checked: PSetup): void {
  const main = getMainPSetup()
  const { mainpSetup, xpSetup } = FolivoxUtils.parseXpSetup(checked.pSetup ?? '')
  if (!xpSetup || mainpSetup !== main.pSetup || !(checked instanceof PaperSetupConfig)) return
  const extra = getPaperSetupManager().inUse(checked)
  extra.setRNStyles(main.rnStyles)
  extra.setRNStylesFileTime(main.rnStylesFileTime)
}
