/** The list that an entry of the menu opens. */
import type { ComponentType } from 'react'
import type { DrawerItem } from '../../../lib/news/index/DrawerItem'
import { performNavigation } from '../../../lib/news/index/drawerActions'
import { getDrawerAction } from '../../../lib/news/index/drawerRoutes'
import { RssContentScreen } from '../screens/category/RssContentScreen'
import { RssMyHomeScreen } from '../screens/my-home/RssMyHomeScreen'
import type { RssBaseScreenProps } from '../screens/RssBaseScreen'
import { RssFavoritesScreen } from '../screens/RssFavoritesScreen'
import { RssSearchScreen } from '../screens/search/RssSearchScreen'

/**
 * The press handler is left out because ScreenComponent supplies it for every list.
 */
export type ListScreenProps = Omit<RssBaseScreenProps, 'onItemPress'>

/**
 * Keyed by the action of a menu entry. An entry whose action isn't here opens no list, and the
 * drawer then makes a screen for it only if it has tabs. A new kind of list has to be added here.
 */
const SCREENS: Record<string, ComponentType<RssBaseScreenProps>> = {
  showArticles: CategoryScreen,
  openMyHome: RssMyHomeScreen,
  openFavorites: RssFavoritesScreen,
  openSearch: RssSearchScreen,
}

/**
 * An entry without an action is looked up under the empty string, which has no screen.
 */
const screenOf = (item: DrawerItem) => SCREENS[getDrawerAction(item) ?? '']

export const opensList = (item: DrawerItem): boolean => screenOf(item) !== undefined

export function ScreenComponent(props: ListScreenProps) {
  const Screen = screenOf(props.item)
  return Screen ? <Screen {...props} onItemPress={performNavigation} /> : null
}

function CategoryScreen(props: RssBaseScreenProps) {
  // Compared as a string: a missing value or the number 0 doesn't make the list live.
  return <RssContentScreen {...props} isLive={props.item.populateFeed === '0'} />
}
