/**
 * The way for any part of the app to move between its screens. When the server has refused the app itself, every way
 * leads to the screen that says so.
 */
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs'
import { createDrawerNavigator } from '@react-navigation/drawer'
import { createMaterialTopTabNavigator } from '@react-navigation/material-top-tabs'
import { CommonActions, DrawerActions, type NavigationAction } from '@react-navigation/native'
import { createNativeStackNavigator, type NativeStackNavigationOptions } from '@react-navigation/native-stack'
import { app } from '../core/AppValues'
import { DeviceUtils } from '../utils/DeviceUtils'
import { PlatformUtils } from '../utils/PlatformUtils'

/** A container, which may not have its screens yet, or what a screen gets as `navigation`. */
export type Navigator = {
  dispatch(action: NavigationAction): void
  isReady?(): boolean
  getRootState?(): { routes: { name: string }[] } | undefined
}

const SPLASH = 'SplashScreen'
let root: Navigator | undefined
let restartAccessor: (() => void) | undefined

export const NavigationService = {
  /** The screens of the whole app. Until their navigator is there, nothing happens. */
  main: {
    setRef(navigator: Navigator): void {
      root = navigator
    },
    navigate: (route: string, params?: object): void => navigate(root, route, params),
    reset: (route: string, params?: object): void => reset(root, route, params),
    /** The app starts, or starts again; its pages may lie over the splash screen. */
    isStarting: (): boolean => root?.getRootState?.()?.routes[0]?.name === SPLASH,
  },
  /** The screens of any other navigator. */
  default: { navigate, reset },
  drawer: {
    open: (navigator?: Navigator): void => navigator?.dispatch(DrawerActions.openDrawer()),
    close: (navigator?: Navigator): void => navigator?.dispatch(DrawerActions.closeDrawer()),
  },

  /** The screens' root tells what a restart takes; a later one replaces it. */
  onRestart(callback: () => void): void {
    restartAccessor = callback
  },
  /** Back to the splash screen, which runs the whole start-up again. */
  restart(): void {
    restartAccessor?.()
    reset(root, SPLASH)
  },

  navigator: {
    createStack: createNativeStackNavigator,
    createDrawer: createDrawerNavigator,
    createBottomTab: createBottomTabNavigator,
    createTopTab: createMaterialTopTabNavigator,
  },
  /** What the screens of all stacks have in common. */
  getStackScreenOptions(): Pick<NativeStackNavigationOptions, 'orientation' | 'animation'> {
    const { orientationIsLocked, lockedOrientation } = DeviceUtils
    return {
      orientation: orientationIsLocked && lockedOrientation ? lockedOrientation.toLowerCase() : 'all',
      animation: PlatformUtils.isIOS() ? 'default' : 'none',
    }
  },
}

/** A screen that is open already is not opened a second time: what lies over it goes. */
function navigate(navigator: Navigator | undefined, route: string, params: object = {}): void {
  dispatch(navigator, CommonActions.navigate(allowed(route), params, { pop: true }))
}

/** Leaves one screen only. */
function reset(navigator: Navigator | undefined, route: string, params: object = {}): void {
  dispatch(navigator, CommonActions.reset({ index: 0, routes: [{ name: allowed(route), params }] }))
}

function dispatch(navigator: Navigator | undefined, action: NavigationAction): void {
  if (navigator?.isReady?.() !== false) navigator?.dispatch(action)
}

function allowed(route: string): string {
  return app.unauthorized ? 'UnauthorizedScreen' : route
}
