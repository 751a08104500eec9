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

type Way = (place: PressPlace) => void

/** Nothing for an item that leads nowhere. */
export type Press = (item: Article) => Way | undefined

/** Films have no page between those of the stories, but one when they are pressed: it plays them. */
export const openArticle: Press = item => {
  if (item.action?.hasPropertyNotClickable()) return undefined
  return ({ items, settings, navigation }) => {
    const articles = items.filter(other => other === item || other.isVisibleOnFullscreen())
    const orientation = DeviceUtils.getCurrentOrientation()
    navigation.navigate('ArticleScreen', { items: articles, item, settings, orientation })
  }
}

export const openEdition: Press = item => () => {
  const { edition, issue } = item.getMainAction() ?? {}
  openPrintedEdition({ isFromRss: true, edition, issue })
}

export const openGallery: Press =
  ({ gallery, category, title }) =>
  ({ navigation }) =>
    navigation.navigate('GalleryScreen', { items: gallery, category, title, caller: 'feedora' })

export const openCategory: Press =
  item =>
  ({ navigation }) =>
    navigateToCategory(navigation, item.getMainAction()?.category ?? '')

/** A category that the menu doesn't show has a tilde before its name. */
export const openCategoryOfTitle: Press = ({ title }) => {
  const { drawerItemsFlat } = getRssIndex()
  const category =
    NavigationUtils.getDrawerItem(drawerItemsFlat, title) ??
    NavigationUtils.getDrawerItem(drawerItemsFlat, `~${title}`)
  return category && (({ openCategory }) => openCategory(category))
}

export const openOutsidePage: Press = item => wayToPage(item.getMainAction()?.url)
export const openPageOfByline: Press = ({ byline }) => wayToPage(byline)
/** Some have no address, but a text. */
export const openPhotographs: Press = item =>
  wayToPage(item.source || firstLink(item.html)) ?? openArticle(item)

function wayToPage(url: string | undefined): Way | undefined {
  return url ? ({ navigation }) => navigation.navigate('WebScreen', { url }) : undefined
}

/** The page of the pictures rather than the front page of a site. */
function firstLink(html: string): string | undefined {
  const links = [...html.matchAll(/<a\s+href="([^"]*)"/gi)].map(([, address = '']) => address)
  return links.find(address => !address.endsWith('.com'))
}
