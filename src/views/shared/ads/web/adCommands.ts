/** What the page of an advertisement can ask of the app, as "local://" addresses. */
import { StackActions } from '@react-navigation/native'
import type { Navigator } from '../../../../lib/navigation/NavigationService'
import { openPrintedEdition } from '../../../../lib/navigation/sides'
import { formatArticlesToDTO } from '../../../../lib/news/content/formatArticles'
import { performNavigation } from '../../../../lib/news/index/drawerActions'
import { getNavigationScreenByName } from '../../../../lib/news/index/drawerRoutes'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { isRecord, parseJson } from '../../../../lib/utils/json'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import type { UrlSegments } from '../../../../lib/utils/strings/addresses'
import { VelmoraPlatformUtils } from '../../../../lib/utils/VelmoraPlatformUtils'

/** Of the screen on which the advertisement stands. */
export type AdNavigation = Navigator & { navigate(route: string, params?: object): void }

/**
 * Two commands reach the screen through `navigation?.`, so without a navigation
 * `openAlertNewsArticle` and `openInAppBrowser` do nothing, while `setViewVisibility` needs
 * `changeVisibility` alone.
 */
export type AdPlace = { navigation?: AdNavigation; changeVisibility(isVisible: boolean): void }

/**
 * Each key is the domain part of an address, matched exactly. The values are its parameters, which
 * arrive as text, so handlers convert or compare them as strings.
 */
const COMMANDS: Record<string, (values: UrlSegments['getParams'], place: AdPlace) => void> = {
  openEedition: ({ issue, edition }) => openPrintedEdition({ isFromRss: true, issue, edition }),

  // Anything that does not parse to an array ends the command before the navigation is touched.
  // `position` counts from zero in the formatted list: '2' takes its third entry.
  openAlertNewsArticle({ data, position }, { navigation }) {
    const rows = parseJson(StringUtils.decodeURIComponent(data ?? ''))
    if (!Array.isArray(rows)) return
    const items = formatArticlesToDTO(rows.filter(isRecord))
    const item = items[Number(position)]
    const params = { items, item, orientation: DeviceUtils.currentOrientation }
    // The advertisement may stand in an article itself.
    navigation?.dispatch(StackActions.push('ArticleScreen', params))
  },

  // A missing category becomes '' and skips the lookup, and a name without a screen leaves the app
  // where it is.
  openCategory({ category = '' }, { navigation }) {
    const found = category && getNavigationScreenByName(category)
    if (found) performNavigation(navigation, found.item)
  },

  openLink: ({ url }) => void VelmoraPlatformUtils.openURL(url),
  openInAppBrowser: ({ url }, { navigation }) => navigation?.navigate('WebScreen', { url }),
  // Just the text '1' shows the advertisement; '0', 'true' or no value hides it.
  setViewVisibility: ({ visible }, { changeVisibility }) => changeVisibility(visible === '1'),
}

/**
 * The domain comes from the page, so it may be a name that every object inherits, such as
 * 'toString'. `Object.hasOwn` lets through the table's own keys alone, and other domains are
 * ignored.
 */
export function doAdCommand({ domain, getParams }: UrlSegments, place: AdPlace): void {
  if (Object.hasOwn(COMMANDS, domain)) COMMANDS[domain]?.(getParams, place)
}
