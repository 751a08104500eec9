/** Keeps what the app knows of its screen in step with the size that the root view has been given. */
import type { LayoutRectangle } from 'react-native'
import type { Size } from '../../host/screen/Screen'
import { appNeedsSafeArea, type LaunchProperties } from '../../lib/core/AppValues'
import { EventRegister } from '../../lib/core/EventRegister'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { OurBridge } from '../../lib/utils/OurBridge'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { setRootContainerLayout } from './RootContainerLayout'

/**
 * The launch properties that bear on the screen; the whole properties of the root component can be
 * passed as they are.
 */
type OrientationRules = Pick<LaunchProperties, 'lockedOrientation' | 'lockedOrientationDevice' | 'densityDPI'>

/** Empty for a kind of device that the lock isn't meant for. */
export function getLockedOrientationProps({
  lockedOrientation,
  lockedOrientationDevice,
}: OrientationRules): string | undefined {
  if (!lockedOrientationDevice) return lockedOrientation
  // A lock to portrait that is meant for tablets gives '' on a phone. That is falsy, so the
  // callers take it for no lock.
  return lockedOrientationDevice === (PlatformUtils.isTablet() ? 'tablet' : 'phone') ? lockedOrientation : ''
}

/** Before anything has been drawn. */
export async function initScreen(rules: OrientationRules): Promise<void> {
  // Passes no width or height, as nothing has been measured; they come with the first layout.
  const lockedOrientation = getLockedOrientationProps(rules)
  const fullOrientation = await OurBridge.getStatusBarOrientation()
  DeviceUtils.setScreenDimensions({ fullOrientation, locked: !!lockedOrientation, lockedOrientation })
}

/** False when the layout doesn't count. */
export async function takeRootLayout(layout: LayoutRectangle, rules: OrientationRules): Promise<boolean> {
  if (PlatformUtils.isAndroid() && (await OurBridge.isActionModeVisible())) return false
  setRootContainerLayout(layout)
  // On iOS, with a safe area, the size is left to setLayout. The layout counts all the same, so
  // the caller may go on to draw the screens.
  if (PlatformUtils.isAndroid() || !appNeedsSafeArea()) await takeSize(layout, rules)
  return true
}

/** On iOS the safe area tells of rotations, and later than the layout. */
export async function setLayout(size: Size, rules: OrientationRules): Promise<void> {
  // The reverse of the condition in takeRootLayout: on iOS one of the two sets the dimensions, not
  // both.
  if (!appNeedsSafeArea()) return
  const orientation = orientationOf(size)
  const fullOrientation = await OurBridge.getStatusBarOrientation()
  const lockedOrientation = getLockedOrientationProps(rules)
  const locked = !!lockedOrientation
  // Only the orientation is passed on, since `size` serves to tell it. Listeners hear of it only
  // if something has changed.
  if (DeviceUtils.setScreenDimensions({ orientation, fullOrientation, locked, lockedOrientation })) {
    const dimensions = DeviceUtils.getScreenDimensions()
    EventRegister.emit('ON_ORIENTATION_CHANGE', { ...dimensions, orientation, fullOrientation })
  }
}

/**
 * The app's own lock goes before the system's. Without one, a system locked to landscape gives
 * `locked` true and its orientation; if the system can't be asked, `locked` stays undefined and
 * the layout is taken all the same.
 */
async function takeSize({ width, height }: Size, rules: OrientationRules): Promise<void> {
  const chosen = getLockedOrientationProps(rules)
  const system = await OurBridge.isOrientationLocked().catch(() => undefined)
  const orientation = orientationOf({ width, height })
  const changed = DeviceUtils.setScreenDimensions({
    width,
    height,
    orientation,
    fullOrientation: await OurBridge.getStatusBarOrientation(),
    locked: chosen ? true : system?.locked,
    lockedOrientation: chosen || system?.orientation,
  })
  // Read after the new values are set, and turned into inches even when nothing has changed,
  // because the density comes from the rules and not from the layout.
  const dimensions = DeviceUtils.getScreenDimensions()
  PlatformUtils.setInchesBySizeAndDPI(rules.densityDPI ?? PlatformUtils.defaultDpi, dimensions)
  if (!changed) return
  // Comes before the event, so that listeners who ask for the safe area find the one that fits the
  // new size.
  DeviceUtils.setSafeAreaFromScreenDimensions()
  EventRegister.emit('ON_ORIENTATION_CHANGE', { ...dimensions, orientation })
}

function orientationOf({ width, height }: Size): string {
  // A square counts as landscape, as 800 is not greater than 800.
  return height > width ? PlatformUtils.PORTRAIT : PlatformUtils.LANDSCAPE
}
