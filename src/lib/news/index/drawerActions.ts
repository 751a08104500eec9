/** What the entries of the news feed's menu do, wherever they are pressed. */
import { tabs } from '../../config/OptionspageUtils'
import { getAppServer } from '../../core/AppValues'
import { getRssIndex, strings } from '../../core/Services'
import { Toast } from '../../core/Toast'
import { NavigationService, type Navigator } from '../../navigation/NavigationService'
import { openPrintedEdition, openPublications } from '../../navigation/sides'
import { LocationPermission } from '../../user/LocationPermission'
import { OptionalPackages } from '../../utils/OptionalPackages'
import { VelmoraPlatformUtils } from '../../utils/VelmoraPlatformUtils'
import { RssContentHelper } from '../content/RssContentHelper'
import { sendToAnalytics } from '../sendToAnalytics'
import type { DrawerItem } from './DrawerItem'
import { getDrawerAction, getEpaperLabel, navigateToCategory, parseExtra } from './drawerRoutes'
import { firstParam } from './drawerTree'
import { IndexHelper } from './IndexHelper'
import { NavigationUtils } from './NavigationUtils'

/**
 * Can be missing; it is then handed on as undefined to NavigationService.
 */
type Navigation = Navigator | undefined
type Perform = (navigation: Navigation, item: DrawerItem) => void

const { actions, params: words } = IndexHelper.SP.values.drawer
/**
 * Reads NavigationService.default at each call, not once when the module loads, so a default that
 * is replaced later is used too.
 */
const navigate: typeof NavigationService.default.navigate = (...to) =>
  NavigationService.default.navigate(...to)

/** All others open the entry's own screen. */
const ACTIONS: Partial<Record<string, Perform>> = {
  [actions.open_settings]: reported((navigation, _item) =>
    NavigationUtils.navigateToRssSettings(
      navigation && { navigate: (...to) => navigate(navigation, ...to) },
      {
        epaperLabel: getEpaperLabel(),
      },
    ),
  ),
  [actions.open_url]: reported((navigation, item) => {
    const word = firstParam(item)
    // Only own keys count. A word such as "toString" would otherwise find the method that every
    // object inherits, and call it in place of a service.
    const open = Object.hasOwn(LISTINGS, word) ? LISTINGS[word] : openAddress
    // Without a first param nothing opens, but the press has already been reported.
    if (word) open?.(navigation, item)
  }),
  [actions.open_archive_search]: reported(navigation => {
    const { archiveSearchURL: url } = getRssIndex()
    if (url) navigate(navigation, 'WebScreen', { url })
  }),
  // Not wrapped in reported, since openEPaper reports the press itself; with both it would be
  // counted twice.
  [actions.open_optionspage_tab_editions]: (_, item) => openEPaper(item, { tab: tabs.home }),
  [actions.open_optionspage_tab_login]: (_, item) => openEPaper(item, { tab: tabs.login }),
  [actions.open_optionspage_tab_contact]: (_, item) => openEPaper(item, { tab: tabs.contact }),
  [actions.open_optionspage_tab_help]: (_, item) => openEPaper(item, { tab: tabs.help }),
  [actions.open_optionspage_tab_archive]: (_, item) => openEPaper(item, { tab: tabs.archive }),
  [actions.open_epaper]: (_, item) => openEPaper(item, { tab: parseExtra(item.extra, 'optionPageTab', '') }),
  [actions.upload_image]: () => {},
  // Not waited for: performNavigation closes the drawer while the articles are still being read.
  [actions.open_full_screen]: (navigation, item) => void navigateDirectlyToFullScreen(navigation, item),
  [actions.open_feedora]: navigation => NavigationUtils.navigateToHome(navigation),
  [actions.open_drawer]: navigation => NavigationService.drawer.open(navigation),
  [actions.open_publications]: () => openPublications(),
}

/** The services that stand in the place of an address. */
const LISTINGS: Partial<Record<string, Perform>> = {
  [words.open_monster]: (navigation, { displayName: title }) =>
    navigate(navigation, 'JobNavigator', { title }),
  // What the extras lack gets the value behind its key: without "externalAdWidth", adWidth is 300.
  [words.open_events]: (navigation, { extra }) =>
    navigate(navigation, 'EventNavigator', {
      screen: 'VerticalTabNavigator',
      params: {
        user: parseExtra(extra, 'externalAPIUsername', ''),
        pass: parseExtra(extra, 'externalAPIPassword', ''),
        portal: parseExtra(extra, 'externalAPIPortal', ''),
        adUnitId: parseExtra(extra, 'externalAdUnitId', ''),
        adFallback: parseExtra(extra, 'externalAdFallback', ''),
        adWidth: parseExtra(extra, 'externalAdWidth', 300),
        adHeight: parseExtra(extra, 'externalAdHeight', 250),
        apiHomeOverride: parseExtra(extra, 'HomeOverride', ''),
        extraSearchField: parseExtra(extra, 'ExtraSearchField', '[]'),
      },
    }),
  [words.open_weather]: () => void openWeather(),
  // An empty function differs from a missing one: without it, openAddress would take the word for
  // an address and open it.
  [words.open_brisel]: () => {},
  [words.open_real_estate]: () => {},
  [words.open_auto_search]: () => {},
  [words.open_fair]: () => {},
}

/** Then closes the drawer. */
export function performNavigation(navigation: Navigation, item: DrawerItem): void {
  // What counts is the answer of getDrawerAction, not the entry's own action: one with
  // shouldUseFullscreenLayout opens the article reader although it says "showArticles".
  const action = getDrawerAction(item) ?? ''
  const perform = Object.hasOwn(ACTIONS, action) ? ACTIONS[action] : undefined
  if (perform) perform(navigation, item)
  else navigateToCategory(navigation, item.drawerItemKey)
  // Opening the drawer is the one exception, as it would be closed again at once.
  if (action !== actions.open_drawer) NavigationService.drawer.close(navigation)
}

/** Leaves the news for the printed edition, and there opens a tab of its options page if one is named. */
export function openEPaper(item: DrawerItem, params: { tab?: string } = {}): void {
  sendToAnalytics({ event_action: 'drawer', ...item })
  openPrintedEdition({ isFromRss: true, ...params })
}

/** Opens the article reader on the texts of a category, without its list. */
export async function navigateDirectlyToFullScreen(
  navigation: Navigation,
  settings: DrawerItem,
): Promise<void> {
  const { drawerItemKey, disableAds, displayName } = settings
  // Only '1' turns advertisements off at the source. Those that still come are dropped by the
  // filter below, along with whatever else the article reader can't show.
  const stored = await RssContentHelper.getArticlesByCategory(drawerItemKey, disableAds === '1')
  const items = stored.filter(article => article.isVisibleOnFullscreen())
  const [item] = items
  // The reader gets the whole list and starts at its first text. If the filter leaves nothing, a
  // message names the category and no screen opens.
  if (item) navigate(navigation, 'ArticleScreen', { items, item, settings })
  else Toast.show(strings('msg_empty_category', { category: displayName }))
}

/**
 * Reports first, so that presses which open nothing count too. The whole entry is handed over,
 * extras included; sendToAnalytics has to keep an outside service's password from the trackers, as
 * drawer.test.ts demands.
 */
function reported(perform: Perform): Perform {
  return (navigation, item) => {
    sendToAnalytics({ event_action: 'drawer', ...item })
    perform(navigation, item)
  }
}

function openAddress(navigation: Navigation, item: DrawerItem): void {
  const { drawerItemKey, extra, enableShareButton } = item
  const url = firstParam(item)
  // Comes on top of the "drawer" event from reported: one press on an address sends two events.
  sendToAnalytics({ event_action: 'open_link', label: drawerItemKey })
  // Such an address is handed to the platform and gets no WebScreen, so the share button and the
  // other extras play no part.
  if (parseExtra(extra, 'target', '') === '_blank') {
    VelmoraPlatformUtils.openURL(url)
    return
  }
  navigate(navigation, 'WebScreen', {
    url,
    extra: { tarvelPromotionsAAK: parseExtra(extra, 'tarvelPromotionsAAK', '') },
    shareButtonIsEnabled: enableShareButton === '1',
  })
}

/** Whatever readers answer to the question for their place, they get the weather of the paper's. */
async function openWeather(): Promise<void> {
  // Checked before the question for the place, so that nobody is asked in vain.
  if (!OptionalPackages.isBaronAvailable()) {
    Toast.show(strings('err_module_unavailable', { module: 'Baron weather' }))
    return
  }
  // The answer is dropped, but the weather waits until it is there.
  await LocationPermission.ask()
  const { latitude, longitude } = getRssIndex()
  OptionalPackages.getBaronWeather()?.openWeather({ server: getAppServer(), latitude, longitude })
}
