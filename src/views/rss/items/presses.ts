/** Where a press on an item of the news can lead. */
import { getRssIndex } from '../../../lib/core/Services'
import { openPrintedEdition } from '../../../lib/navigation/sides'
import type { Article } from '../../../lib/news/content/Article'
import type { DrawerItem } from '../../../lib/news/index/DrawerItem'
import { navigateToCategory } from '../../../lib/news/index/drawerRoutes'
import { NavigationUtils } from '../../../lib/news/index/NavigationUtils'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import type { ListNavigation } from '../screens/RssBaseScreen'

export type PressPlace = {
  /** The list in which the item stands. */
  items: readonly Article[]
  /** Its category. */
  settings: DrawerItem
  navigation: ListNavigation
  openCategory: (category: DrawerItem) => void
}

export type Press = (item: Article, place: PressPlace) => void

export const openArticle: Press = (item, { items, settings, navigation }) => {
  const articles = items.filter(other => other.isVisibleOnFullscreen())
  if (articles.length === 0) return
  const orientation = DeviceUtils.getCurrentOrientation()
  navigation.navigate('ArticleScreen', { items: articles, item, settings, orientation })
}

export const openEdition: Press = item => {
  const { edition, issue } = item.getMainAction() ?? {}
  openPrintedEdition({ isFromRss: true, edition, issue })
}

export const openGallery: Press = ({ gallery, category, title }, { navigation }) =>
  navigation.navigate('GalleryScreen', { items: gallery, category, title, caller: 'feedora' })

export const openCategory: Press = (item, { navigation }) =>
  navigateToCategory(navigation, item.getMainAction()?.category ?? '')

/** A category that the menu doesn't show has a tilde before its name. */
export const openCategoryOfTitle: Press = ({ title }, { openCategory }) => {
  const { drawerItemsFlat } = getRssIndex()
  const category =
    NavigationUtils.getDrawerItem(drawerItemsFlat, title) ??
    NavigationUtils.getDrawerItem(drawerItemsFlat, `~${title}`)
  if (category) openCategory(category)
}

export const openOutsidePage: Press = (item, place) => openPage(item.getMainAction()?.url, place)
export const openPageOfByline: Press = ({ byline }, place) => openPage(byline, place)
export const openPhotographs: Press = ({ source, html }, place) => openPage(source || firstLink(html), place)

function openPage(url: string | undefined, { navigation }: PressPlace): void {
  navigation.navigate('WebScreen', { url })
}

/** The page of the pictures rather than the front page of a site. */
function firstLink(html: string): string | undefined {
  const links = [...html.matchAll(/<a\s+href="([^"]*)"/gi)].map(([, address = '']) => address)
  return links.find(address => !address.endsWith('.com'))
}
