/** Makes the drawer's routes and the newsstand's tabs of the paper's settings and its editions. */
import { sortBy } from 'es-toolkit'
import { isSet } from '../../lib/utils/json'
import type { Edition } from '../editions/Edition'
import { EditionsHelper } from '../editions/EditionsHelper'
import { TABS } from '../navigation/TABS'
import { LiveConfig } from '../settings/LiveConfig'
import type { TabEntry } from '../settings/PaperSetupConfig'
import { addParamsToURL, addProtocol } from '../utils/addresses'
import { Network } from '../utils/Network'
import { getEditionRoutes } from './editionRoutes'
import type { Route } from './Route'
import { RouteAction } from './RouteAction'
import { RouteEdition } from './RouteEdition'
import { RouteTabs } from './RouteTabs'
import { RouteUrl } from './RouteUrl'

const BLANK = '_blank'
const LOGIN_PAGE = 'ipad_login.php'

export const RoutesHelper = {
  getEditionRoutes,

  /** Entries that lead nowhere are left out. */
  getRoutes(tabs: Record<string, TabEntry>, level = 0) {
    const drawerRoutes: Route[] = []
    const tabsRoutes: Route[] = []
    for (const [name, entry] of Object.entries(tabs)) {
      const route = makeRoute(entry)
      if (!route) continue
      route.setRoute(name)
      route.setLabel(entry.label || name)
      route.setIcon(entry.icon)
      route.setLevel(level)
      const list = isSet(entry.isTabElement) ? tabsRoutes : drawerRoutes
      list.push(route)
    }
    return { drawerRoutes, tabsRoutes }
  },

  /** The paper's own pages learn who asks; those with an address of their own stay as they are. */
  getUrl(php = '', customUrl?: string, customUrlTarget?: unknown): { url: string; target: string } {
    const target = isSet(customUrlTarget) ? BLANK : ''
    const server = addProtocol(LiveConfig.getServer())
    if (customUrl) {
      const url = customUrl.startsWith('/') ? server + customUrl : customUrl
      return { url: Network.addDefaultProtocol(url), target }
    }
    const url = addParamsToURL(join(server, LiveConfig.getBaseTabPath() + php), {
      ...LiveConfig.urlParams(),
      pSetup: LiveConfig.getPSetupName(),
      native: '1',
      ...(php === LOGIN_PAGE && { fromOpt: '1' }),
    })
    // Browsers show no such page inside one that came by https.
    const isMixed = Network.isHTTPS && url.includes('http:')
    return { url, target: isMixed ? BLANK : target }
  },

  /** The newsstand itself. */
  getMainRoute(editions: Edition[], otherRoutes: Route[] = []): RouteTabs {
    const { orderNewsstandTabs } = LiveConfig.getPSetup()
    const routes = [...getEditionRoutes(editions), ...otherRoutes]
    const newsstand = new RouteTabs(LiveConfig.getLocale().strings('str_newsstand'))
    newsstand.setRoute(TABS.NEWSSTAND)
    newsstand.setRoutes(orderNewsstandTabs.length > 0 ? inOrder(routes, orderNewsstandTabs) : routes)
    newsstand.setInitialRouteName(favoriteTab(editions, routes))
    return newsstand
  },

  /** By the name of an edition or of a web page. The drawer unfolds what lies above it. */
  getInitialRoute(routes: Route[] = [], name: string): Route | undefined {
    for (const route of routes) {
      if (nameOf(route) === name) return route
      const found = RoutesHelper.getInitialRoute(route.getRoutes(), name)
      if (found) {
        route.setCollapsed(false)
        return found
      }
    }
    return undefined
  },
}

function makeRoute({
  action,
  php,
  customUrl,
  customUrlTarget,
}: TabEntry): RouteAction | RouteUrl | undefined {
  if (action) {
    const route = new RouteAction()
    route.setAction(action)
    return route
  }
  if (!php && !customUrl) return undefined
  const { url, target } = RoutesHelper.getUrl(php, customUrl, customUrlTarget)
  const route = new RouteUrl()
  route.setUrl(url)
  route.setTarget(target)
  return route
}

/** Without a "/" between them the path would become part of the server's name. */
function join(server: string, path: string): string {
  return server.endsWith('/') || path.startsWith('/') ? server + path : `${server}/${path}`
}

/** Names and labels count alike; what isn't listed comes first. */
function inOrder(routes: Route[], order: string[]): Route[] {
  const place = (route: Route) => {
    const byName = order.indexOf(route.getRoute())
    return byName < 0 ? order.indexOf(route.getText()) : byName
  }
  return sortBy(routes, [place])
}

/** A favourite among the main editions is on the first tab anyway. */
function favoriteTab(editions: Edition[], routes: Route[]): string | undefined {
  const { isFavorite } = EditionsHelper
  if (editions.some(edition => edition.isMain() && isFavorite(edition))) return undefined
  return routes.find(route => route instanceof RouteEdition && isFavorite(route.getEdition()))?.getRoute()
}

function nameOf(route: Route): string | undefined {
  if (route instanceof RouteEdition) return route.getEdition().getName()
  return route instanceof RouteUrl ? route.getRoute() : undefined
}
