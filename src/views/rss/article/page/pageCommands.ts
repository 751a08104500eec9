/** What the pages of articles ask the app to open, as "local://" addresses. */
import type { NavigationAction } from '@react-navigation/native'
import { strings } from '../../../../lib/core/Services'
import { Toast } from '../../../../lib/core/Toast'
import type { Navigator } from '../../../../lib/navigation/NavigationService'
import type { Article } from '../../../../lib/news/content/Article'
import { formatArticlesToDTO } from '../../../../lib/news/content/formatArticles'
import { RssParser } from '../../../../lib/news/content/RssParser'
import { navigateToCategory } from '../../../../lib/news/index/drawerRoutes'
import { isRecord, parseJson } from '../../../../lib/utils/json'
import type { UrlSegments } from '../../../../lib/utils/strings/addresses'

/** The news' stack, of which the article's screen is one. */
export type ArticleNavigation = Navigator & {
  push(route: string, params: object): void
  pop(): void
  navigate(route: string, params: object): void
  isFocused?(): boolean
  getState(): { routes: readonly { name: string; state?: { key?: string } }[] }
}

type Place = { navigation: ArticleNavigation; orientation?: string }
type Values = UrlSegments['getParams']

const COMMANDS: Record<string, (values: Values, place: Place) => void> = {
  openMostPopularArticle({ data, position }, { navigation, orientation }) {
    const items = readArticles(data)
    // Counted from zero: '1' gives the second article.
    const item = items[Number(position)]
    if (items.length === 0) Toast.show(strings('error_on_load_more'))
    else navigation.push('ArticleScreen', { items, item, orientation })
  },
  openMostPopularGallery({ data = '' }, { navigation }) {
    const items = RssParser.getGallery(data)
    if (items.length === 0) Toast.show(strings('msg_empty_gallery'))
    else navigation.navigate('GalleryScreen', { items, caller: 'feedora' })
  },
  loadGpsCoordinate() {},
  goToCategory({ message = '' }, { navigation }) {
    // Looked up before the pop takes this article off the stack; the category then changes on the
    // screen below.
    const drawer = drawerOf(navigation)
    navigation.pop()
    navigateToCategory(drawer, message)
  },
}

export function doPageCommand({ domain, getParams }: UrlSegments, place: Place): void {
  // Names that an object inherits, such as toString, are no commands; they and unknown ones pass
  // without a word.
  if (Object.hasOwn(COMMANDS, domain)) COMMANDS[domain]?.(getParams, place)
}

function readArticles(data?: string): Article[] {
  // Text that is no list, or no JSON at all, gives no articles, and the reader gets a message
  // instead of an empty screen.
  const rows = parseJson(data)
  return Array.isArray(rows) ? formatArticlesToDTO(rows.filter(isRecord)) : []
}

/** The categories are its screens, and the stack's own handle doesn't reach them. */
function drawerOf(navigation: ArticleNavigation): Navigator {
  const target = navigation.getState().routes.find(({ name }) => name === 'DrawerNavigator')?.state?.key
  // The target stands last, so that it wins over one the action may bring.
  return { dispatch: (action: NavigationAction) => navigation.dispatch({ ...action, target }) }
}

const MAIL_ADDRESSES = /[\w.%+-]+@[a-z\d.-]+\.[a-z]{2,}/gi

export const mailAddresses = (byline: string): string[] => byline.match(MAIL_ADDRESSES) ?? []
