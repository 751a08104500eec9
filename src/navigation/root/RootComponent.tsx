/**
 * Lives as long as the app's logic: prepares what the app knows of its device, and from then on tells all others of
 * connections, keys, links, colours and sizes. Holds the screens of the whole app.
 */
import { Component } from 'react'
import { AccessibilityInfo, type LayoutRectangle, Linking, StyleSheet } from 'react-native'
import { links } from '../../host/links/Links'
import { screen } from '../../host/screen/Screen'
import { app, initBaseValues, isVmAddon, type LaunchProperties } from '../../lib/core/AppValues'
import { DebugOperation } from '../../lib/core/debugOperations'
import { EventRegister } from '../../lib/core/EventRegister'
import { GlobalConfig } from '../../lib/core/GlobalConfig'
import { getLocaleConfig } from '../../lib/core/Services'
import { getFolivoxStartupParams, setFolivoxStartupParams } from '../../lib/core/StartupParams'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { hasDeviceChanged } from '../../lib/navigation/sides'
import { PushHelper } from '../../lib/push/PushHelper'
import { BridgeEmitter } from '../../lib/utils/BridgeEmitter'
import { colors } from '../../lib/utils/colors'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { FileUtils } from '../../lib/utils/FileUtils'
import { JSUtils } from '../../lib/utils/JSUtils'
import { Logger } from '../../lib/utils/Logger'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { WebUtils } from '../../lib/utils/WebUtils'
import { WallpaperLoading } from '../../views/folivox/loading/WallpaperLoading'
import { ZoomDevice } from '../../views/folivox/pages-layout-manager/zoom/ZoomDevice'
import { LogButton } from '../../views/settings/debug/LogButton'
import { Css } from '../../views/shared/css/Css'
import { CustomNavigationContainer } from '../../views/shared/screen/CustomNavigationContainer'
import { VelmoraSafeAreaProvider } from '../../views/shared/screen/SafeArea'
import { StyleUtils } from '../../views/shared/screen/StyleUtils'
import { followKeys } from '../../views/shared/shortcuts/followKeys'
import { noteAgreement } from '../linkQuestion'
import { triggerCheckConfigUpdateOnPSetup } from '../update/configUpdate'
import { AppStateWatch } from './AppStateWatch'
import { followIssues } from './followIssues'
import { NetworkWatch } from './NetworkWatch'
import { RootBase } from './RootBase'
import { RootContainerLayoutContextProvider } from './RootContainerLayout'
import { RootNavigator } from './RootNavigator'
import { initScreen, setLayout, takeRootLayout } from './rootLayout'
import { tellOutcomes } from './tellOutcomes'

/**
 * Both change once and only in this order: `loading` falls at the end of componentDidMount, which
 * lets the root view be drawn and measured, and the first layout that counts raises `initialized`.
 */
type State = {
  /** Nothing is drawn yet. */
  loading: boolean
  /** The size of the root is known: the screens can be drawn. */
  initialized: boolean
}

/** Milliseconds in which only the last report counts. */
const LAYOUT_BURST = 500
const COLOR_SCHEME_BURST = 200

/** The app's own look in the device's colours, as the launch screen has it. */
const UNTIL_PAPER_IS_KNOWN = { themes: { automatic: { default: 1 } } }

/**
 * Drawing waits for two things in turn, the preparations in componentDidMount and the size from
 * onLayout. Links and changed devices don't touch this component's state: they go through
 * NavigationService.restart, while the component and its listeners stay.
 */
export class RootComponent extends Component<LaunchProperties, State> {
  override state: State = { loading: true, initialized: false }
  readonly #network = new NetworkWatch()
  readonly #appState = new AppStateWatch(this.#network)
  /**
   * What ends the listening that #listen began. Empty until then, and again after unmounting.
   */
  #ends: (() => void)[] = []
  /**
   * React doesn't wait for the asynchronous steps below, so after their awaits they ask here
   * whether the component is still there.
   */
  #isMounted = false

  constructor(props: LaunchProperties) {
    super(props)
    app.startupTime = Date.now()
    app.debugOperations = [new DebugOperation('RootComponent', 'constructor')]
    initBaseValues(props)
  }

  /**
   * Only `loading` holds the screens back while this runs, so all they rely on has to be done
   * before the last line. The texts are loaded alongside the other steps and awaited at the end of
   * the preparations.
   */
  override async componentDidMount(): Promise<void> {
    this.#isMounted = true
    const texts = getLocaleConfig().initLocale()
    await this.#network.init()
    await PlatformUtils.initPlatformInfo()
    ZoomDevice.init()
    await initScreen(this.props)
    DeviceUtils.setCurrentAppState('active')
    DeviceUtils.setAppearance(screen.colorScheme())
    Css.applyCustomStyles(UNTIL_PAPER_IS_KNOWN)
    await GlobalConfig.initMachineId()
    // A directory that can't be cleared is logged and doesn't stop the start.
    await FileUtils.clearTemporaryDirectory().catch(Logger.warn)
    await texts
    // componentWillUnmount may have run during the awaits. Listeners that were added now would
    // find nobody to remove them.
    if (!this.#isMounted) return

    // Comes before the question for the launch link, so that a link that arrives in the meantime
    // is heard.
    this.#listen()
    // Handled while nothing is drawn yet: the link's parameters are in place before the first
    // screen, which therefore opens the issue that it names and not today's first.
    const url = await this.#launchLink()
    // A link can carry tokens, which have no place in an address that stays.
    if (url && this.handleOpenURL({ url })) links.forgetInitial()
    // Has to follow the link, which may have set the startup parameters from which the machine is
    // read.
    if (this.props.isLinkAgreed) noteAgreement(getFolivoxStartupParams().machine)
    this.#network.startNetworkStatusCheck()
    app.debugOperations.push(new DebugOperation('RootComponent', 'mounted'))
    this.setState({ loading: false })
  }

  /**
   * Cancelling drops a layout that still waits for its burst to end. One that is already being
   * taken in can't be called back; it stops at the question for #isMounted in onLayout.
   */
  override componentWillUnmount(): void {
    this.#isMounted = false
    // splice empties the list while handing it over, so no end function is called twice.
    for (const end of this.#ends.splice(0)) end()
    this.onLayout.cancel()
    PushHelper.unregisterListener()
    this.#network.end()
  }

  /** Links of the paper start the app anew, with what they name. False for all others. */
  readonly handleOpenURL = ({ url }: { url: string }): boolean => {
    const params = WebUtils.parseUniversalLink(url)
    if (!params) return false
    // Stored before the restart, so that the new start finds what the link names.
    setFolivoxStartupParams(params)
    NavigationService.restart()
    return true
  }

  /**
   * Runs when 500 ms have passed without another layout, and with the last one only. The first
   * layout that counts brings the screens; later ones update the sizes and restart the app only if
   * it now runs on another kind of device, as when a phone of 420 is unfolded to a tablet of 800.
   */
  readonly onLayout = JSUtils.debounce(async (layout: LayoutRectangle): Promise<void> => {
    // The question for #isMounted stands after the await on purpose: the component may go while
    // the layout is taken in.
    if (!(await takeRootLayout(layout, this.props)) || !this.#isMounted) return
    if (!this.state.initialized) {
      // The screens that are drawn now may have other colours.
      const color = WallpaperLoading.getBackground()
      PlatformUtils.colorBars(color, color)
      this.setState({ initialized: true })
    } else if (hasDeviceChanged()) NavigationService.restart()
  }, LAYOUT_BURST)

  /** The window has had its size since before the app was opened: the first report is no part of a burst. */
  readonly #reportLayout = ({ nativeEvent }: { nativeEvent: { layout: LayoutRectangle } }): void => {
    // Hands the layout to the debounced function and, until the screens are there, has it run at
    // once. If a first layout doesn't count, `initialized` stays false and the next one is taken
    // without delay as well.
    this.onLayout(nativeEvent.layout)
    if (!this.state.initialized) this.onLayout.flush()
  }

  #listen(): void {
    this.#network.listen()
    // One debounced function for both listening and cancelling, as a second one would have a timer
    // of its own.
    const onColorScheme = JSUtils.debounce(onDeviceColorSchemeChange, COLOR_SCHEME_BURST)
    const screenReader = AccessibilityInfo.addEventListener('screenReaderChanged', enable => {
      PlatformUtils.setSystemAccessibilityMode(enable)
      EventRegister.emit('ON_ACCESSIBILITY_MODE_CHANGE', { enable })
    })
    const configCheck = EventRegister.on('CONFIG_UPDATE_CHECK', request =>
      triggerCheckConfigUpdateOnPSetup(request),
    )
    // The calls begin to listen while the list is built; what it keeps are the functions that end
    // it. The colour listener is removed before its timer is cancelled, so no late report can set
    // the timer again.
    this.#ends = [
      followKeys(),
      followIssues(),
      tellOutcomes(),
      this.#appState.listen(),
      screen.onColorScheme(onColorScheme),
      onColorScheme.cancel,
      () => screenReader.remove(),
      () => EventRegister.rm(configCheck),
      ...(PlatformUtils.isIOS() ? this.#listenOnIOS() : this.#listenOnAndroid()),
    ]
  }

  /**
   * Where the app needs the safe area, takeRootLayout leaves the size alone on iOS, and this event
   * is what brings a new orientation to setLayout.
   */
  #listenOnIOS() {
    const safeArea = EventRegister.on('ON_SAFE_AREA_CHANGE', () =>
      setLayout(DeviceUtils.getSafeArea(), this.props),
    )
    const links = Linking.addEventListener('url', this.handleOpenURL)
    return [() => EventRegister.rm(safeArea), () => links.remove()]
  }

  #listenOnAndroid() {
    const listeners = [
      BridgeEmitter.addListener('onNewIntent', this.handleOpenURL),
      BridgeEmitter.addListener('onUserInteract', () => EventRegister.emit('ON_USER_INTERACT')),
    ]
    // The bare functions are kept and later called without their subscription, so a `remove` that
    // reads `this` would not work here.
    return listeners.map(({ remove }) => remove)
  }

  /**
   * On iOS the system is asked, and a failing question counts as no link. Elsewhere the link has
   * come with the launch properties.
   */
  async #launchLink(): Promise<string | null | undefined> {
    return PlatformUtils.isIOS() ? Linking.getInitialURL().catch(() => null) : this.props.url
  }

  /**
   * Draws in three stages: nothing while loading, then the empty root view so that it can be
   * measured, then the navigator inside it.
   */
  override render() {
    const { loading, initialized } = this.state
    if (loading) return null
    return (
      <RootContainerLayoutContextProvider>
        <VelmoraSafeAreaProvider>
          <RootBase onLayout={this.#reportLayout}>
            {initialized && (
              <CustomNavigationContainer
                // Another app's screens may shine through.
                background={isVmAddon() ? colors.transparent : undefined}
                onNavigationRef={NavigationService.main.setRef}
              >
                <RootNavigator />
              </CustomNavigationContainer>
            )}
          </RootBase>
        </VelmoraSafeAreaProvider>
        {app.showSendLog && <LogButton style={styles.logButton} />}
      </RootContainerLayoutContextProvider>
    )
  }
}

const styles = StyleSheet.create({ logButton: { position: 'absolute', end: 0, top: '50%' } })

/** All that is drawn takes the other colours where it stands. */
function onDeviceColorSchemeChange(colorScheme: 'dark' | 'light'): void {
  // A report of the colours that are already known changes nothing, for instance when a device
  // turns dark and back within one burst.
  if (colorScheme === DeviceUtils.getAppearance()) return
  DeviceUtils.setAppearance(colorScheme)
  // Has to stand between its neighbours: isDark must already speak of the new colours, while Css
  // must still hold those that are drawn. On an automatic theme drawn light, a device that turns
  // dark gives false against true, and all are told. With a theme that the reader has fixed,
  // isAutomaticTheme is false and nobody is.
  const isOther = Css.isAutomaticTheme() && Css.isDarkTheme() !== DeviceUtils.isDark()
  Css.followDevice()
  if (!isOther) return
  EventRegister.emit('ON_COLOR_THEME_CHANGE', { colorScheme })
  StyleUtils.colorStatusBar()
}
