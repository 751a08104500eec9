/** The screens that the entries of the news feed's menu have, and what the entries say of themselves. */
import { strings } from '../../../locale/strings'
import { NavigationService, type Navigator } from '../../navigation/NavigationService'
import { isRecord, listOf, settingOf } from '../../utils/json'
import type { DrawerItem, DrawerRoute, Extras } from './DrawerItem'
import { getDrawerItem, isTabSection } from './drawerTree'
import { IndexHelper } from './IndexHelper'
import { NavigationUtils } from './NavigationUtils'
import { getRssIndex } from './RssIndexManager'

const { type, actions } = IndexHelper.SP.values.drawer
const FAVORITES = 'Favorites'

/** What a press does, whatever else the entry names. */
export function getDrawerAction(item: DrawerItem): string | undefined {
  // The first match wins: the full screen flag beats favorites, favorites beat My Home, and the
  // entry's own action counts only when none of them applies. An entry with the flag and the
  // action for favorites therefore opens full screen.
  if (item.shouldUseFullscreenLayout === '1') return actions.open_full_screen
  if (opensFavorites(item)) return actions.open_favorites
  return openMyHome(item) ? actions.open_my_home : item.action
}

/**
 * Each field is compared as a whole. When `params` is a list it never equals the word, even if the
 * word is in it.
 */
function opensFavorites({ feedUrl, action, drawerItemKey, category, params }: DrawerItem): boolean {
  return (
    [feedUrl, action].includes(actions.open_favorites) ||
    [drawerItemKey, category, params].includes(FAVORITES)
  )
}

export function openMyHome({ feedUrl }: DrawerItem): boolean {
  return feedUrl === actions.open_my_home
}

/** An empty text is a value too. An entry without extras can have one in their place. */
export function parseExtra<Value>(extra: Extras | undefined, key: string, otherwise: Value): Value | string {
  // Extras come as a record or as a list of pairs, and both are searched as pairs. With a repeated
  // key the first pair wins. Only null or undefined leads to `otherwise`, so an empty text is
  // returned as it is.
  const pairs = isRecord(extra) ? Object.entries(extra) : listOf(extra)
  const pair = pairs.find((each): each is unknown[] => Array.isArray(each) && each[0] === key)
  return (settingOf(pair?.[1]) as string | null | undefined) ?? otherwise
}

export function getMyHomeLabel(): string {
  return labelOf(openMyHome)
}

/**
 * Asks for the resolved action, so an entry that names the e-paper but has the full screen flag
 * isn't taken.
 */
export function getEpaperLabel(): string {
  return labelOf(item => getDrawerAction(item) === actions.open_epaper)
}

/**
 * The menu is searched before the footer, and the first match gives the label. Without a match the
 * label is empty.
 */
function labelOf(isWanted: (item: DrawerItem) => boolean): string {
  const { drawerItemsFlat, footerItems = [] } = getRssIndex()
  return [...drawerItemsFlat, ...footerItems].find(isWanted)?.displayName ?? ''
}

/** A route ends with the entry's place in the menu. */
export function getNameFromRoute(route: string): string {
  // "Football_010" gives "Football". The last underscore counts, so a key may have underscores of
  // its own. Without one, as in "search", the index is -1; the lower bound of 0 then gives an
  // empty name instead of cutting off the last letter.
  return route.slice(0, Math.max(0, route.lastIndexOf('_')))
}

export function getDrawerItemFromStructureAndState(
  structure: readonly DrawerRoute[],
  state: Parameters<typeof NavigationUtils.getActiveRouteFromState>[0],
): DrawerItem | undefined {
  const name = getNameFromRoute(NavigationUtils.getActiveRouteFromState(state) ?? '')
  const items = structure.map(({ item }) => item)
  return getDrawerItem(items, name)
}

/** All screens of the menu, and the search. */
export function getNavigationRoutes(): DrawerRoute[] {
  const { drawerItemsFlat, footerItems = [] } = getRssIndex()
  // An entry whose position is, say, "2" stands both in the menu and in the footer. Leaving out
  // footer entries with a known key keeps it from getting two screens.
  const keys = new Set(drawerItemsFlat.map(({ drawerItemKey }) => drawerItemKey))
  const onlyInFooter = footerItems.filter(({ drawerItemKey }) => !keys.has(drawerItemKey))
  return [
    ...drawerItemsFlat.map(item => ({ item, route: item.routeKey, inDrawer: true })),
    searchRoute(),
    ...onlyInFooter.map(item => ({ item, route: item.routeKey, inDrawer: false })),
  ]
}

function searchRoute(): DrawerRoute {
  const label = strings('str_search')
  const route = 'search'
  const item = { displayName: label, drawerItemKey: label, routeKey: route, action: actions.open_search }
  return { item, route, inDrawer: false }
}

/** A category before the section that bears the same name. */
export function getNavigationScreenByName(key: string): DrawerRoute | undefined {
  // The exact key comes first, and the start of a route is the last resort: "Sport" then finds
  // "Sport_News_03".
  const routes = getNavigationRoutes()
  const named = routes.filter(({ item }) => item.drawerItemKey === key)
  return (
    named.find(({ item }) => item.type !== type.section) ??
    named[0] ??
    routes.find(({ route }) => route.startsWith(`${key}_`))
  )
}

/**
 * A tab is reached through its section: for a feed "Football_010" below the tab section
 * "Sport_01", the call goes to "Sport_01" with "Football_010" as the inner screen. A key that no
 * screen has is itself used as the route.
 */
export function navigateToCategory(navigation: Navigator | undefined, key: string): void {
  const found = getNavigationScreenByName(key)
  const route = found?.route ?? key
  const parent = getNavigationRoutes().find(({ item }) => isTabSection(item) && isTabOf(found?.item, item))
  if (parent) NavigationService.default.navigate(navigation, parent.route, { screen: route })
  else NavigationService.default.navigate(navigation, route)
}

export function getInitialRouteFromStructure(structure: readonly DrawerRoute[]): string {
  return structure.find(({ isInitialRoute }) => isInitialRoute)?.route ?? ''
}

const isTabOf = (item?: DrawerItem, section?: DrawerItem): boolean =>
  item?.type === type.feed && !item.neverShowInDrawer && item.parent === section?.drawerItemKey

/** The categories of a section with tabs go into it; all others stay as they are. */
export function getDrawerStructure(routes: readonly DrawerRoute[], initialRoute: string): DrawerRoute[] {
  // Needs the flat order, in which a section comes before its own entries, because only the latest
  // tab section is remembered. The section is pushed while its tabs are still empty and filled
  // afterwards through the same object.
  const structure: DrawerRoute[] = []
  let section: (DrawerRoute & { tabs: DrawerRoute[] }) | undefined
  for (const each of routes) {
    const { item } = each
    const route = { ...each, isInitialRoute: each.route === initialRoute }
    const isTab = isTabOf(item, section?.item)
    if (isTabSection(item)) {
      section = { ...route, tabs: [] }
      structure.push(section)
    } else if (section && isTab) {
      section.tabs.push(route)
      // A section counts as initial when one of its tabs does. Otherwise
      // `getInitialRouteFromStructure`, which looks only at the top level, would find nothing for
      // a start in a tab.
      section.isInitialRoute ||= route.isInitialRoute
    } else {
      structure.push(route)
    }
  }
  return structure
}
