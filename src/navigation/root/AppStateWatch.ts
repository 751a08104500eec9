/** The reader leaves the app and comes back: what has to rest meanwhile, and what is looked after on the return. */
import { AppState } from 'react-native'
import { visits } from '../../host/animation/visits'
import type { AppStateName } from '../../host/lifecycle/AppState'
import { InterstitialsHelper } from '../../lib/ads/InterstitialsHelper'
import { trackEnterBackground, trackEnterForeground } from '../../lib/analytics/Analytics'
import { EventRegister } from '../../lib/core/EventRegister'
import { getActivePSetup, getAudio, getMainPSetup, getUserSettings } from '../../lib/core/Services'
import { holdRestart } from '../../lib/navigation/holdRestart'
import { PushHelper } from '../../lib/push/PushHelper'
import { DateUtils } from '../../lib/utils/DateUtils'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { JSUtils } from '../../lib/utils/JSUtils'
import { Logger } from '../../lib/utils/Logger'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { PromiseTimeout } from '../../lib/utils/PromiseTimeout'
import { checkConfigUpdate, triggerCheckConfigUpdateOnPSetup } from '../update/configUpdate'
import type { NetworkWatch } from './NetworkWatch'

/** Milliseconds. iOS reports a short "inactive" with each change. */
const IOS_BURST = 500
/** For a server to say what has changed, such as the newest issue, before the return is told. */
const PATIENCE = 1000
const MINUTE = 60_000

export class AppStateWatch {
  #currentAppState = systemState()
  #changes = 0
  /** In milliseconds since 1970. */
  #leftAt = Date.now()
  /** What the reader has paused himself stays so. */
  #hasPausedSpeech = false
  /** When the paper's server was last asked for what is new. */
  #lastLook = { day: today(), time: Date.now() }

  constructor(private readonly network: NetworkWatch) {}

  /** Until the given function is called. */
  listen(): () => void {
    const clock = setInterval(this.#lookForIssue, MINUTE)
    const endListening = this.#listen()
    // However long he talks on the phone, the voice goes on afterwards.
    const letRestart = holdRestart({
      isGoingOn: () => this.#hasPausedSpeech && this.#currentAppState !== 'active',
    })
    return () => {
      clearInterval(clock)
      endListening()
      letRestart()
    }
  }

  #listen(): () => void {
    if (PlatformUtils.isIOS()) {
      const follow = JSUtils.debounce(this.handleAppStateChange, IOS_BURST)
      const listener = AppState.addEventListener('change', () => follow(systemState()))
      return () => {
        follow.cancel()
        listener.remove()
      }
    }
    const listeners = [
      AppState.addEventListener('change', () => this.handleAppStateChange(systemState())),
      AppState.addEventListener('focus', () => this.handleAppStateChange('active')),
      AppState.addEventListener('blur', () => {
        if (this.#currentAppState === 'active') this.handleAppStateChange('inactive')
      }),
    ]
    return () => {
      for (const listener of listeners) listener.remove()
    }
  }

  readonly handleAppStateChange = async (nextAppState: AppStateName): Promise<void> => {
    const currentAppState = this.#currentAppState
    if (nextAppState === currentAppState) return
    if (currentAppState === 'active') this.#leftAt = Date.now()
    this.#currentAppState = nextAppState
    this.#changes += 1
    DeviceUtils.setCurrentAppState(nextAppState)

    const wasAway = currentAppState !== 'active'
    if (!InterstitialsHelper.showingNativeInterstitial) {
      await this.#announce({ currentAppState, nextAppState }, wasAway && nextAppState === 'active')
    } else if (wasAway) {
      InterstitialsHelper.showingNativeInterstitial = false
    }
  }

  /** Who has the app always in front, as in a waiting room, never comes back to it: he too hears of the day's issue. */
  readonly #lookForIssue = (): void => {
    if (this.#currentAppState !== 'active' || !NetworkUtils.isOnline()) return
    const paper = getActivePSetup()
    const { day, time } = this.#lastLook
    // A paper that has only news names none.
    const { lastIssue = '' } = paper
    const isIssueDue = lastIssue !== '' && lastIssue < today()
    if (day === today() && !(isIssueDue && Date.now() - time >= paper.timeLimitCheckEdition)) return
    this.#lastLook = { day: today(), time: Date.now() }
    triggerCheckConfigUpdateOnPSetup({ config: paper }).catch(Logger.warn)
  }

  async #announce(change: { currentAppState: string; nextAppState: string }, isBack: boolean): Promise<void> {
    const changes = this.#changes
    if (isBack) this.#lastLook = { day: today(), time: Date.now() }
    const restarts = isBack && (await welcomeBack())
    // The reader may have left again meanwhile, which has been told, and even be back once more.
    if (this.#changes !== changes) return
    if (isBack && Date.now() - this.#leftAt >= getActivePSetup().timeLimitCheckEdition) visits.begin()
    if (isBack) trackEnterForeground()
    else trackEnterBackground()
    // When the paper has moved, the screens would restart the app, too. All else may have to wait: the reader goes on.
    if (restarts && (getMainPSetup().migrate || getActivePSetup().migrate)) return

    const audio = getAudio()
    if (isBack) {
      if (this.#hasPausedSpeech && audio.ttsIsPaused()) audio.ttsResume()
      this.#hasPausedSpeech = false
      this.network.startNetworkStatusCheck()
      EventRegister.emit('ON_STATE_CHANGE_GOING_FOREGROUND', change)
    } else if (change.nextAppState === 'background') {
      if (audio.ttsIsSpeaking()) {
        this.#hasPausedSpeech = true
        audio.ttsPause()
      }
      this.network.clearNetworkStatusCheck()
      this.network.clearConnectivityChangeTimeout()
      EventRegister.emit('ON_STATE_CHANGE_GOING_BACKGROUND', change)
    } else if (change.nextAppState === 'inactive') {
      EventRegister.emit('ON_STATE_CHANGE_GOING_INACTIVE', change)
    }
  }
}

/** Whether the app is going to restart. */
async function welcomeBack(): Promise<boolean> {
  PushHelper.resetBadge()
  PushHelper.checkIfSendRegistration()
  const restarts = NetworkUtils.isOnline() && (await checkPaper())
  if (getUserSettings().getAllowFontScaling()) followFontScale()
  return restarts
}

async function checkPaper(): Promise<boolean> {
  const { storageKey, lastIssue } = getActivePSetup()
  const check = checkConfigUpdate()
  const offerNewIssue = (restarts: boolean) => {
    const paper = getActivePSetup()
    if (!restarts && paper.storageKey === storageKey && paper.lastIssue !== lastIssue)
      EventRegister.emit('TRIGGER_FOLIVOX_RESTART')
  }
  return PromiseTimeout(check, PATIENCE).catch(() => {
    // The return has been told without it.
    check.then(offerNewIssue, Logger.warn)
    return false
  })
}

async function followFontScale(): Promise<void> {
  if (!(await PlatformUtils.updateFontScale())) return
  const settings = getUserSettings()
  const mustAsk = PlatformUtils.hasNotDefaultFontScale() && !settings.userAlreadySetAllowFontScale
  const isAllowed = mustAsk ? await settings.showAllowFontScalingModal() : settings.getAllowFontScaling()
  if (isAllowed) EventRegister.emit('SYSTEM_FONT_SIZE_CHANGED')
}

/** As issues are named. */
const today = () => DateUtils.getTodayString('YYYYMMDD')

function systemState(): AppStateName {
  const { currentState } = AppState
  return currentState === 'background' || currentState === 'inactive' ? currentState : 'active'
}
