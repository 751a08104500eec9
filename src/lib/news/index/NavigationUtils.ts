/** The ways through the news feed's menu: to its categories, to the one that is home, and to the settings. */
import { getMainPSetup } from '../../config/loadedSetups'
import { NavigationService, type Navigator } from '../../navigation/NavigationService'
import type { DrawerItem, RoutePath } from './DrawerItem'
import * as tree from './drawerTree'
import { getRssIndex } from './RssIndexManager'

type NavigationState = { index?: number; routes?: readonly { name: string }[] }

type StackNavigation = {
  navigate(route: string, params?: object): void
  getState?(): { routeNames?: readonly string[] } | undefined
}

/** The part of the settings that a reader gets to see. */
export const GeneralSettingsModules = { RSS: 1, EPAPER: 2 } as const
type SettingsModule = (typeof GeneralSettingsModules)[keyof typeof GeneralSettingsModules]

export const NavigationUtils = {
  ...tree,

  getActiveRouteFromState: ({ index = 0, routes = [] }: NavigationState = {}): string | undefined =>
    routes[index]?.name,

  getRoutesTo,
  getRoutesToHome(): RoutePath {
    const { drawerItems, homeCategory } = getRssIndex()
    return getRoutesTo(drawerItems, homeCategory)
  },
  /** Nowhere in a menu without such a category. */
  navigateToHome(navigation: Navigator | undefined): void {
    const { screen, params } = NavigationUtils.getRoutesToHome()
    if (screen) NavigationService.default.navigate(navigation, screen, params)
  },

  navigateToSettings(
    navigation: StackNavigation | undefined,
    module: SettingsModule,
    params: object = {},
  ): void {
    const choice = getMainPSetup().showNativeSettingsScreen && { module }
    navigation?.navigate(settingsRoute(), { ...choice, ...params })
  },
  navigateToRssSettings(navigation: StackNavigation | undefined, params?: object): void {
    NavigationUtils.navigateToSettings(navigation, GeneralSettingsModules.RSS, params)
  },
  navigateToEPaperSettings(navigation: StackNavigation | undefined, params?: object): void {
    NavigationUtils.navigateToSettings(navigation, GeneralSettingsModules.EPAPER, params)
  },
  /** Whether there is such a screen beside the one that asks. */
  hasSettingsScreen: (navigation: StackNavigation | undefined): boolean =>
    navigation?.getState?.()?.routeNames?.includes(settingsRoute()) ?? false,
}

/** A category that is a tab is reached through the screen of its section. */
function getRoutesTo(items: readonly DrawerItem[], key: string): RoutePath {
  for (const { drawerItemKey, routeKey, navigationLevel: level, items: below = [] } of items) {
    if (drawerItemKey === key) return { screen: routeKey, level }
    const path = getRoutesTo(below, key)
    if (path.screen) return path.level === level ? path : { screen: routeKey, params: path, level }
  }
  return {}
}

const settingsRoute = () =>
  getMainPSetup().showNativeSettingsScreen ? 'GeneralSettingsScreen' : 'SettingsScreen'
