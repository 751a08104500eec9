/**
 * What the app knows about its screen and its own state right now. The app's root reports every change here; all others
 * read it when they need it.
 */
import type { AppStateName } from '../../host/lifecycle/AppState'
import { type ColorScheme, type Insets, type Size, screen } from '../../host/screen/Screen'
import { app, appNeedsSafeArea } from '../core/AppValues'
import { EventRegister } from '../core/EventRegister'
import { bundleVersion } from './bundleVersion'
import { JSUtils } from './JSUtils'
import { LongTimer } from './LongTimer'
import { PlatformUtils } from './PlatformUtils'

export type ScreenDimensions = Size & { isPortrait: boolean }

/** What is left out, the device tells. */
type ScreenReport = {
  width?: number
  height?: number
  orientation?: string
  /** Tells the two landscapes apart, and upside down. */
  fullOrientation?: string
  locked?: boolean
  lockedOrientation?: string
}

const SAFE_AREA_CHANGE_COOL_DOWN_MILLISECS = 250

export class DeviceUtils {
  /** Without a size until the first report. */
  static screenDimensions: ScreenDimensions = { width: 0, height: 0, isPortrait: true }
  static insets: Insets = { top: 0, right: 0, bottom: 0, left: 0 }
  /** The screen less its insets. */
  static safeArea?: Size
  static currentOrientation?: string
  static currentFullOrientation?: string
  static orientationIsLocked = false
  static lockedOrientation?: string
  static currentTheme?: ColorScheme
  static currentAppState?: AppStateName
  /** The display is kept awake. */
  static idleTimerDisabled = false
  static idleScreenTimerDelay?: LongTimer
  static safeAreaEventCoolDown?: ReturnType<typeof setTimeout>

  static getAppVersion(): string | undefined {
    return app.appVersionName
  }

  static getAppCode(): string | undefined {
    return app.appVersionCode
  }

  static getBundleVersion(): string {
    return app.bundleVersion || bundleVersion
  }

  /** For people: on Android a version of its own stands before the app's. */
  static getTextVersionName(): string | undefined {
    const { androidVersionName, appVersionName } = app
    const differs = androidVersionName && androidVersionName !== appVersionName
    return PlatformUtils.isAndroid() && differs ? `${androidVersionName} (${appVersionName})` : appVersionName
  }

  /** A browser compiles the scripts itself. */
  static isUsingBytecodeEngine(): boolean {
    return false
  }

  static isKindle(): boolean {
    return app.isKindle
  }

  /** Tells whether the size or the direction changed. */
  static setScreenDimensions({
    width,
    height,
    orientation,
    fullOrientation,
    locked,
    lockedOrientation,
  }: ScreenReport): boolean {
    const current = orientation ?? PlatformUtils.getStartupOrientation()
    const isPortrait = PlatformUtils.isPortrait(current)
    const measured = measureScreen(isPortrait)
    const dimensions = { width: width || measured.width, height: height || measured.height, isPortrait }
    const changed = !JSUtils.areEqualShallow(dimensions, DeviceUtils.screenDimensions)

    DeviceUtils.screenDimensions = dimensions
    DeviceUtils.currentOrientation = current
    DeviceUtils.currentFullOrientation = (fullOrientation ?? app.initialOrientation) || current
    DeviceUtils.orientationIsLocked = locked ?? false
    DeviceUtils.lockedOrientation = lockedOrientation ?? PlatformUtils.getStartupOrientation()
    PlatformUtils.setStatusBarHidden(PlatformUtils.isiPhone() && !isPortrait)
    return changed
  }

  static getScreenDimensions(): ScreenDimensions {
    return DeviceUtils.screenDimensions
  }

  /** Of the given orientation, else of the screen. */
  static isPortrait(orientation?: string): boolean {
    return orientation === undefined
      ? DeviceUtils.screenDimensions.isPortrait
      : PlatformUtils.isPortrait(orientation)
  }

  static getCurrentOrientation(): string | undefined {
    return DeviceUtils.currentOrientation
  }

  static getCurrentFullOrientation(): string | undefined {
    return DeviceUtils.currentFullOrientation || DeviceUtils.currentOrientation
  }

  /** Of a burst of calls only the last one counts. Without insets it just drops what is still to be applied. */
  static setSafeArea(insets: Insets | null = DeviceUtils.insets, frame?: Size): void {
    clearTimeout(DeviceUtils.safeAreaEventCoolDown)
    if (!insets) return
    DeviceUtils.safeAreaEventCoolDown = setTimeout(() => {
      DeviceUtils.insets = insets
      const safeArea = within(frame ?? DeviceUtils.screenDimensions, insets)
      if (JSUtils.areEqualShallow(safeArea, DeviceUtils.safeArea)) return
      DeviceUtils.safeArea = safeArea
      EventRegister.emit('ON_SAFE_AREA_CHANGE')
    }, SAFE_AREA_CHANGE_COOL_DOWN_MILLISECS)
  }

  /** At once, and without telling anybody. */
  static setSafeAreaFromScreenDimensions(insets = DeviceUtils.insets): void {
    DeviceUtils.safeArea = within(DeviceUtils.screenDimensions, insets)
  }

  /** The whole screen where the app needs no safe area. */
  static getSafeArea(): Size {
    const { width, height } = DeviceUtils.screenDimensions
    return (appNeedsSafeArea() && DeviceUtils.safeArea) || { width, height }
  }

  static getSafeAreaWidth(insets = DeviceUtils.insets, frame: Size = DeviceUtils.screenDimensions): number {
    return within(frame, insets).width
  }

  static getSafeAreaInsets(): Insets {
    return DeviceUtils.insets
  }

  static setAppearance(scheme: ColorScheme): void {
    DeviceUtils.currentTheme = scheme
  }

  static getAppearance(): ColorScheme | undefined {
    return DeviceUtils.currentTheme
  }

  static isDark(): boolean {
    return DeviceUtils.currentTheme === 'dark'
  }

  static setCurrentAppState(state: AppStateName): void {
    DeviceUtils.currentAppState = state
  }

  static isAppActive(): boolean {
    return DeviceUtils.currentAppState === 'active'
  }

  static isAppInBackground(): boolean {
    return DeviceUtils.currentAppState === 'background'
  }

  /** The layout units to an inch of a page. Papers know the resolution of some devices. */
  static getReferenceDpi(deviceDpi = 0): number {
    return PlatformUtils.isIOS() && deviceDpi
      ? deviceDpi / PlatformUtils.info.pixelRatio
      : PlatformUtils.defaultDpi
  }

  static disableIdleTimer(): void {
    if (DeviceUtils.idleTimerDisabled) return
    DeviceUtils.idleTimerDisabled = true
    screen.keepAwake(true)
  }

  static enableIdleTimer(): void {
    if (!DeviceUtils.idleTimerDisabled) return
    DeviceUtils.idleTimerDisabled = false
    screen.keepAwake(false)
  }

  static isIdleTimerDisabled(): boolean {
    return DeviceUtils.idleTimerDisabled
  }

  /** Keeps the display awake for so many milliseconds from now on. */
  static delayIdleTimer(milliseconds: number): void {
    DeviceUtils.disableIdleTimer()
    DeviceUtils.idleScreenTimerDelay?.stop()
    DeviceUtils.idleScreenTimerDelay = new LongTimer(milliseconds, DeviceUtils.enableIdleTimer).start()
  }
}

/** The system's bars take from the window's height, and of an upright display never from the width. */
function measureScreen(isPortrait: boolean): Size {
  const [window, display] = [screen.window(), screen.screen()]
  const longer = Math.max(window.width, window.height)
  return isPortrait
    ? { width: Math.min(display.width, display.height), height: longer }
    : { width: longer, height: Math.min(window.width, window.height) }
}

function within({ width, height }: Size, { top, right, bottom, left }: Insets): Size {
  return { width: width - left - right, height: height - top - bottom }
}
