/**
 * The name of a screen ends with the entry's place in the menu. When the menu changes, the entries that are still there keep
 * their screens, wherever they stand now, and whoever reads one that has gone is led home.
 */
import {
  CommonActions,
  type NavigationAction,
  type NavigationState,
  type Router,
} from '@react-navigation/native'
import { getNameFromRoute } from '../../../lib/news/index/drawerRoutes'
import { NavigationUtils } from '../../../lib/news/index/NavigationUtils'

export function keepPlace<State extends NavigationState, Action extends NavigationAction>(
  router: Router<State, Action>,
): Partial<Router<State, Action>> {
  return {
    getStateForRouteNamesChange(state, options) {
      const routes = state.routes.map(route => ({
        ...route,
        name: newName(route.name, state.routeNames, options.routeNames),
      }))
      const next = router.getStateForRouteNamesChange({ ...state, routes } as State, options)
      if (options.routeNames.includes(routes[state.index]?.name ?? '')) return next
      const { screen = '', params } = NavigationUtils.getRoutesToHome()
      const home = CommonActions.navigate(screen, params) as unknown as Action
      return (router.getStateForAction(next, home, options) ?? next) as State
    },
  }
}

/** Of several entries with one key, such as a category and its heading, the first stays the first. */
function newName(name: string, before: readonly string[], now: readonly string[]): string {
  const key = getNameFromRoute(name)
  const alike = (names: readonly string[]) => names.filter(other => getNameFromRoute(other) === key)
  return (key && alike(now)[alike(before).indexOf(name)]) || name
}
