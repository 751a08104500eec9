/** The newsstand's drawer, for those who have no screen in it. */
import type { DrawerContentComponentProps } from '@react-navigation/drawer'

export type DrawerState = { index: number; routes: readonly { name: string }[] }
export type Drawer = DrawerContentComponentProps['navigation']

/**
 * These three live in the module, one set for the whole program, and changing them redraws
 * nothing. DrawerContent sets navigation each time it renders.
 */
let navigation: Drawer | undefined
let state: DrawerState | undefined
let isOpen = false

export const NavigationConfig = {
  setState(latest: DrawerState): void {
    state = latest
  },
  getState: () => state,
  isDrawerOpened: () => isOpen,
  setDrawerState(isOpened: boolean): void {
    isOpen = isOpened
  },
  getNavigation: () => navigation,
  setNavigation(drawer: Drawer): void {
    navigation = drawer
  },
  // Closing and opening do nothing before a drawer is set, whereas navigate throws: a lost way to
  // a screen should be noticed.
  closeDrawer: (): void => navigation?.closeDrawer(),
  openDrawer: (): void => navigation?.openDrawer(),
  navigate(route = '', params: object = {}): void {
    if (!navigation) throw new Error(`impossible to navigation to ${route}, navigation is invalid`)
    navigation.navigate(route, params)
  },
}

export function getActiveRouteFromState(state?: Partial<DrawerState>): string | undefined {
  // A missing state, list or index gives undefined, since place -1 holds nothing. With index 1 and
  // routes A and B the result is B.
  return state?.routes?.[state.index ?? -1]?.name
}
