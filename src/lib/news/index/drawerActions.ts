/** What the items of the news feed's drawer do, wherever they are pressed. */

import type { Navigator } from '../../../navigation/NavigationService'
import { getMainPSetup } from '../../core/Services'

export type DrawerItem = {
  displayName: string
  /** An address. */
  image?: string
}

/** Then closes the drawer. */
export function performNavigation(_navigation: Navigator | undefined, _item: DrawerItem): void {}

export const NavigationUtils = {
  /** Until there is a news feed, no button leads to it. */
  hasNewsFeed: (): boolean => false,

  /** To the category that the index calls home; nowhere without one. */
  navigateToHome(_navigation: Navigator | undefined): void {},

  /** To the settings of the printed edition. */
  navigateToEPaperSettings(navigation: StackNavigation | undefined, params: object = {}): void {
    const module = getMainPSetup().showNativeSettingsScreen && { module: GeneralSettingsModules.EPAPER }
    navigation?.navigate(settingsRoute(), { ...module, ...params })
  },
  /** Whether there is such a screen beside the one that asks. */
  hasSettingsScreen: (navigation: StackNavigation | undefined): boolean =>
    navigation?.getState?.()?.routeNames?.includes(settingsRoute()) ?? false,
}

/** The part of the settings that a reader gets to see. */
export const GeneralSettingsModules = { RSS: 1, EPAPER: 2 } as const

type StackNavigation = {
  navigate(route: string, params?: object): void
  getState?(): { routeNames?: readonly string[] } | undefined
}

const settingsRoute = () =>
  getMainPSetup().showNativeSettingsScreen ? 'GeneralSettingsScreen' : 'SettingsScreen'
