/**
 * The first screen, also of each restart: it makes everything ready that the app needs, and then opens the side on which
 * the reader starts. What can't be had is done without, as long as there is a paper to open.
 */
import { StackActions } from '@react-navigation/native'
import type { ReactNode } from 'react'
import { bundle } from '../../host/bundle/Bundle'
import { launchScreen } from '../../host/launch/LaunchScreen'
import { offline } from '../../host/offline/Offline'
import { Analytics } from '../../lib/analytics/Analytics'
import { DEFAULT } from '../../lib/config/paperSetupConstants'
import { CmpUtils } from '../../lib/consent/CmpUtils'
import { app, appNeedsSafeArea } from '../../lib/core/AppValues'
import { CustomAlert } from '../../lib/core/CustomAlert'
import { addDebugOperation } from '../../lib/core/debugOperations'
import { expectRoom, explainFailedDownload, needingRoom } from '../../lib/core/downloads/room'
import { EventRegister } from '../../lib/core/EventRegister'
import { GlobalConfig } from '../../lib/core/GlobalConfig'
import { LiveConfig } from '../../lib/core/LiveConfig'
import { initConfigurations, loadAtStart } from '../../lib/core/paperParts'
import {
  getActivePSetup,
  getMainPSetup,
  getRSSActivePSetup,
  getUserSettings,
  type PSetup,
  strings,
} from '../../lib/core/Services'
import { shouldForceFolivoxWithStartupParams, updateFolivoxStartupParams } from '../../lib/core/StartupParams'
import { attemptLater } from '../../lib/core/server/laterAttempt'
import { PurgeTask } from '../../lib/issues/purge/PurgeTask'
import { NavigationService, type Navigator } from '../../lib/navigation/NavigationService'
import { beginsWithNews, SIDES, setStartSide } from '../../lib/navigation/sides'
import { PushHelper } from '../../lib/push/PushHelper'
import { FolivoxDatabasesManager } from '../../lib/store/FolivoxDatabasesManager'
import { Logger } from '../../lib/utils/Logger'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { WallpaperLoading } from '../../views/folivox/loading/WallpaperLoading'
import { Feedback } from '../../views/settings/feedback/Feedback'
import { CustomNavigationStyledContainer } from '../../views/shared/screen/CustomNavigationContainer'
import { NavigationBaseScreen } from '../../views/shared/screen/NavigationBaseScreen'
import { showIfRefused } from '../screens/refusal'
import { type AppUpdateState, AppUtils } from '../update/AppUtils'
import { fetchFirstIssue, fetchFirstNews, fetchNewsSide } from './firstVisit'
import { resetLogic } from './logicReset'
import { checkPublications, checkStartupParams, mustChoosePaper } from './startPaper'

/** The reader has ended the run to begin another. */
class Restart extends Error {}

/** The subject of the question how to go on. */
const NO_PAPER = 'no paper'

export class SplashScreen extends NavigationBaseScreen {
  /** The reader has been told that there is no paper: once is enough. */
  private errorShown = false
  private isRunning = false
  /** How often he was told. */
  private failures = 0

  override componentDidMount(): void {
    super.componentDidMount()
    report('mounted')
    launchScreen.hide()
  }

  /** Nothing of what other screens hear of concerns this one. */
  override async didFocus(): Promise<void> {
    report('didFocus')
    const email = await getUserSettings().retrieveNotificationEmail().catch(ignore)
    if (!email) return this.setup()
    const reset = () => {
      getUserSettings().resetNotificationEmail()
      this.setup()
    }
    CustomAlert.alert(
      strings('msg_notification_email_warning'),
      email,
      [
        { text: strings('btn_ok'), onPress: this.setup },
        { text: strings('err_reset_notification_email'), onPress: reset },
      ],
      { cancelable: false },
    )
  }

  readonly setup = (): Promise<void> => this.#run(() => this.#setup())

  /** One run at a time. When it fails, the reader can try again. */
  async #run(steps: () => Promise<void>): Promise<void> {
    if (this.isRunning) return
    this.isRunning = true
    expectRoom()
    const failure = await needingRoom(steps).then(
      () => undefined,
      (error: unknown) => ({ error }),
    )
    this.isRunning = false
    if (!failure || app.unauthorized || !this.isScreenMounted()) return
    if (failure.error instanceof Restart) return this.setup()
    Logger.error('The app can’t start:', failure.error)
    const retry = { text: strings('retry'), onPress: this.setup }
    await this.showAlert({ message: explainFailedDownload('system_error'), buttons: [retry] })
  }

  async #setup(): Promise<void> {
    const state = await this.#manageStorage()
    const isUpgraded = AppUtils.isAppUpgraded(state)
    this.#endIfReplaced()
    const { rssIsEnabled, foliVoxIsEnabled } = getMainPSetup()
    if (!rssIsEnabled && !foliVoxIsEnabled) return this.#tellOnce()

    LiveConfig.init()
    // The printed edition begins with it, and the first opening takes its time.
    if (foliVoxIsEnabled) FolivoxDatabasesManager.database.open()
    const isFirstVisit = AppUtils.isAppNewInstall(state)
    if (isFirstVisit) {
      fetchFirstIssue()
      fetchNewsSide()
    }
    const missing = await initConfigurations()
    if (missing.has('menu')) await this.#goOnWithoutNews()
    else if (isFirstVisit) fetchFirstNews()
    // From here on screens can open, and show pictures that lie on the device.
    await offline.isReady()
    if (isUpgraded) {
      await getUserSettings().migrateSelectedMyHomeCategories()
      await new PurgeTask().purgeZombie().catch(ignore)
      report('purge zombies completed')
    }
    const choice = await CmpUtils.init(this.props.navigation, isUpgraded)
    // They ask what the reader allows while they are being built.
    await loadAtStart(['trackers'])
    report('init analytics completed')
    if (choice && PlatformUtils.isIOS()) Analytics.trackATTPermission(choice)
    const push = PushHelper.init().then(() => addDebugOperation('PushHelper', 'init completed'), ignore)
    // Nobody has pressed a notice before his first visit.
    if (!isFirstVisit) await push
    if (await PushHelper.checkIfAppIsOpenedByNotification(this.setStartupNavigator)) return

    if (PlatformUtils.hasNotDefaultFontScale() && !getUserSettings().userAlreadySetAllowFontScale) {
      await getUserSettings().showAllowFontScalingModal()
    }
    this.#endIfReplaced()
    await this.startup()
  }

  /** A restart during the start has opened another splash screen, which does it all again. */
  #endIfReplaced(): void {
    if (!this.isScreenMounted()) throw new Error('The app has been started anew')
  }

  /** The papers' setups. */
  async #manageStorage(): Promise<AppUpdateState> {
    report('version files check start')
    const state = await AppUtils.checkUpdate()
    report('version files check end')
    if (AppUtils.isAppNewInstall(state)) {
      report('SSL certs init')
      GlobalConfig.initSSLCertificates()
    }

    this.errorShown = false
    report('pSetup load start')
    await this.#loadMainPSetup(state)
    report('pSetup config load end')
    if (!(await checkStartupParams())) await checkPublications()
    report('storage setup end')
    app.startup = false
    return state
  }

  async #loadMainPSetup(state: AppUpdateState): Promise<void> {
    const isNew = AppUtils.isAppNewInstall(state)
    const loaded = await GlobalConfig.initMainPSetup(isNew, AppUtils.isAppUpgraded(state)).catch(error => {
      if (showIfRefused(error)) throw error
    })
    if (!loaded) return
    if (!loaded.success) return this.#tellOnce()
    if (isNew) AppUtils.keepVersion()
    if (loaded.fromServer || !app.startup || !NetworkUtils.isOnline()) return
    app.startup = false
    EventRegister.emit('CONFIG_UPDATE_CHECK')
  }

  /** There are none in this run. Readers of the printed edition don't miss their menu. */
  async #goOnWithoutNews(): Promise<void> {
    if (this.errorShown) return
    const setup = getRSSActivePSetup()
    const { foliVoxIsEnabled } = setup
    setup.setModeEnabled?.(DEFAULT, true)
    if (!foliVoxIsEnabled) await this.#handleForceExit()
  }

  /** Opens the first screen for the reader, or one that has to come before it. */
  async startup(skipMigrate = false, skipActiveMigrate = false): Promise<void> {
    updateFolivoxStartupParams(getMainPSetup().startupParams)
    const main = getMainPSetup()
    const isOnline = NetworkUtils.isOnline()
    if (isOnline && main.migrate && !skipMigrate) return this.#migrate(main, [true])

    if (main.resetAppBundle) {
      if (await resetLogic()) return
    } else if (isOnline && main.bundleUpdateAvailable && bundle.takesNewLogic()) {
      await this.#checkBundleUpdate()
    }

    if (mustChoosePaper()) {
      if (!isOnline) return this.#tellOnce()
      return NavigationService.default.navigate(this.props.navigation, 'PublicationsPageScreen')
    }

    const active = getActivePSetup()
    if (isOnline && main.pSetup !== active.pSetup && active.migrate && !skipActiveMigrate) {
      return this.#migrate(active, [true, true])
    }

    if (isOnline && getUserSettings().shouldShowSelectionScreen && !shouldForceFolivoxWithStartupParams()) {
      getUserSettings().setSelectionScreenShown()
      const params = { onSelect: this.startToNavigator }
      return NavigationService.default.navigate(this.props.navigation, 'SelectionScreen', params)
    }

    const side = beginsWithNews() ? SIDES.news : SIDES.printedEdition
    await this.startToNavigator(this.props.navigation, side)
  }

  /** The page that tells of the paper's move calls back when it closes. */
  #migrate({ pSetup, machine }: PSetup, skip: Parameters<SplashScreen['startup']>): void {
    const onClose = () => this.#run(() => this.startup(...skip))
    this.#push('MigratePageScreen', { pSetup, machine, onClose })
  }

  /** Ends when there is no new logic to be had, or not soon: with it the app restarts. */
  #checkBundleUpdate(): Promise<void> {
    return new Promise(resolve => {
      try {
        this.#push('UpdaterScreen', { onBack: resolve })
      } catch {
        resolve()
      }
    })
  }

  #push(route: string, params: object): void {
    this.props.navigation?.dispatch(StackActions.push(route, params))
  }

  readonly startToNavigator = async (
    navigation: Navigator | undefined,
    navigatorName: string,
  ): Promise<void> => {
    this.setStartupNavigator(navigatorName)
    await new Feedback().check().catch(ignore)
    report('feedback check completed')
    if (this.isScreenMounted()) NavigationService.default.reset(navigation, navigatorName)
  }

  readonly setStartupNavigator = (navigatorName: string): void => {
    setStartSide(navigatorName)
    Analytics.trackStartup()
  }

  async #tellOnce(): Promise<void> {
    if (this.errorShown) return
    await this.#handleForceExit()
    this.errorShown = true
  }

  /** The reader can try again, and the app does by itself. With another paper set by hand, that one may be the reason: it can be taken back. */
  #handleForceExit(): Promise<void> {
    const message = strings('err_internet_connection')
    let callOff = () => {}
    const answered = new Promise<void>((resolve, reject) => {
      if (!getUserSettings().notificationEmail) {
        const again = () => reject(new Restart('Once more'))
        const retry = { text: strings('retry'), onPress: again }
        this.showAlert({ message, resolve, buttons: [retry], params: { subject: NO_PAPER } })
        this.failures += 1
        callOff = attemptLater(this.failures, () => {
          EventRegister.emit('WITHDRAW_ALERT', { subject: NO_PAPER })
          again()
        })
        return
      }
      const restart = () => reject(new Restart('Restart after notification email reset'))
      const reset = () => {
        getUserSettings().resetNotificationEmail()
        tell(strings('msg_reset_notification_email'), strings('restart'), restart)
      }
      tell(message, strings('err_reset_notification_email'), reset)
    })
    return answered.finally(() => callOff())
  }

  override render(): ReactNode {
    const color = WallpaperLoading.getBackground()
    PlatformUtils.colorBars(color, color)
    const screen = <WallpaperLoading retryEvent="PAPER_SETUP_API_RETRY" />
    return appNeedsSafeArea() ? (
      screen
    ) : (
      <CustomNavigationStyledContainer>{screen}</CustomNavigationStyledContainer>
    )
  }
}

function tell(message: string, text: string, onPress: () => void): void {
  CustomAlert.alert('', message, [{ text, onPress }], { cancelable: false })
}

function report(step: string): void {
  addDebugOperation('SplashScreen', step)
}

function ignore(error: unknown): void {
  Logger.warn('The start goes on without:', error)
}
