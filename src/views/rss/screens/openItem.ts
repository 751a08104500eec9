/** Where a press on an item of the news leads. */
import { getRssIndex } from '../../../lib/core/Services'
import { openPrintedEdition } from '../../../lib/navigation/sides'
import type { Article } from '../../../lib/news/content/Article'
import type { DrawerItem } from '../../../lib/news/index/DrawerItem'
import { navigateToCategory } from '../../../lib/news/index/drawerRoutes'
import { NavigationUtils } from '../../../lib/news/index/NavigationUtils'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import type { ListNavigation } from './RssBaseScreen'

type Place = {
  /** The list in which the item stands. */
  items: readonly Article[]
  /** Its category. */
  settings: DrawerItem
  navigation: ListNavigation
  openCategory: (category: DrawerItem) => void
}

type Rule = {
  applies: (item: Article) => boolean | undefined
  open: (item: Article, place: Place) => void
}

/** The first that applies counts. */
const RULES: readonly Rule[] = [
  { applies: item => item.isAdvertisement, open: () => {} },
  {
    applies: item => item.action?.hasMainActionOpenEdition() || item.isEdition,
    open(item) {
      const { edition, issue } = item.getMainAction() ?? {}
      openPrintedEdition({ isFromRss: true, edition, issue })
    },
  },
  {
    applies: item => item.action?.hasMainActionOpenLoadExternalUrl(),
    open: (item, place) => openPage(item.getMainAction()?.url, place),
  },
  {
    applies: item => item.action?.hasMainActionOpenGallery(),
    open: ({ gallery, category, title }, { navigation }) =>
      navigation.navigate('GalleryScreen', { items: gallery, category, title, caller: 'feedora' }),
  },
  {
    applies: item => item.action?.hasMainActionOpenLinkToCategory(),
    open: (item, { navigation }) => navigateToCategory(navigation, item.getMainAction()?.category ?? ''),
  },
  { applies: item => item.isHalfBox || item.isLinkToCategory, open: openCategoryOfTitle },
  { applies: item => item.category === 'Action Block', open: (item, place) => openPage(item.byline, place) },
  {
    applies: item => item.category === 'Photos',
    open: (item, place) => openPage(item.source || firstLink(item.html), place),
  },
  { applies: () => true, open: openArticle },
]

export function openItem(item: Article, place: Place): void {
  RULES.find(({ applies }) => applies(item))?.open(item, place)
}

function openPage(url: string | undefined, { navigation }: Place): void {
  navigation.navigate('WebScreen', { url })
}

/** A category that the menu doesn't show has a tilde before its name. */
function openCategoryOfTitle({ title }: Article, { openCategory }: Place): void {
  const { drawerItemsFlat } = getRssIndex()
  const category =
    NavigationUtils.getDrawerItem(drawerItemsFlat, title) ??
    NavigationUtils.getDrawerItem(drawerItemsFlat, `~${title}`)
  if (category) openCategory(category)
}

/** The page of the pictures rather than the front page of a site. */
function firstLink(html: string): string | undefined {
  const links = [...html.matchAll(/<a\s+href="([^"]*)"/gi)].map(([, address = '']) => address)
  return links.find(address => !address.endsWith('.com'))
}

function openArticle(item: Article, { items, settings, navigation }: Place): void {
  const articles = items.filter(other => other.isVisibleOnFullscreen())
  if (articles.length === 0) return
  const orientation = DeviceUtils.getCurrentOrientation()
  navigation.navigate('ArticleScreen', { items: articles, item, settings, orientation })
}
