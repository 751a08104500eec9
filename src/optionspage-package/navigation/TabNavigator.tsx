/** The newsstand itself: a tab for each day page, list of issues and web page that the paper puts there. */
import { uniqBy } from 'es-toolkit'
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Css } from '../../views/shared/css/Css'
import { type Tab, TabBar, type TabStyles } from '../../views/shared/tabs/TabBar'
import { type TabScreenProps, TabNavigator as Tabs } from '../../views/shared/tabs/TabNavigator'
import type { IssueCallbacks } from '../container/ContainerProps'
import { EditionDayContainer } from '../issues/day/EditionDayContainer'
import { OfflineNotice } from '../pages/OfflineNotice'
import { UrlPage } from '../pages/UrlPage'
import type { Route } from '../routes/Route'
import { RouteEdition } from '../routes/RouteEdition'
import { RouteEditionsDate } from '../routes/RouteEditionsDate'
import { RouteUrl } from '../routes/RouteUrl'
import { LiveConfig } from '../settings/LiveConfig'
import { Network } from '../utils/Network'
import { EditionsNested } from './EditionsNested'
import { TABS } from './TABS'

type TabNavigatorProps = {
  routes: Route[]
  /** The first tab unless given. */
  initialRouteName?: string
  viewSize: { width: number; height: number }
  issueCallbacks: IssueCallbacks
  /** The drawer has an archive. */
  hasArchive: boolean
}

/**
 * What contentOf hands to the pages: the first two are the same for all tabs, while navigation
 * comes from the tab screen being drawn.
 */
type CommonProps = Pick<TabNavigatorProps, 'issueCallbacks' | 'hasArchive'> &
  Pick<TabScreenProps, 'navigation'>

/**
 * Turns the routes into tabs, then draws for each the content that fits its class. The bar and the
 * screens both work from the same tabs list, so place and name agree between them.
 */
export function TabNavigator({
  routes,
  initialRouteName,
  viewSize,
  issueCallbacks,
  hasArchive,
}: TabNavigatorProps) {
  // Routes without a tab are dropped first, then those that repeat a name. The name identifies a
  // tab, so it must be unique; of two routes with the same name the first stays. A route without
  // text gets an empty label.
  const tabs = uniqBy(routes.filter(hasTab), route => route.getRoute()).map(item => ({
    route: item.getRoute(),
    label: item.getText()?.toUpperCase() ?? '',
    item,
  }))
  // With no tab to show there is nothing to navigate: offline the notice explains why, online the
  // screen stays empty.
  if (tabs.length === 0) return Network.isOnline() ? null : <OfflineNotice />

  // Tested against the tabs and not the routes, since a route may have been dropped above. An
  // unknown name is passed on as undefined, so the first tab is used.
  const isKnown = tabs.some(({ route }) => route === initialRouteName)
  // The archive counts as present when the drawer has one or when a route here bears its name. All
  // routes are searched, even those that get no tab.
  const common = {
    issueCallbacks,
    hasArchive: hasArchive || routes.some(route => route.getRoute() === TABS.ARCHIVE),
  }
  return (
    <Tabs
      tabs={tabs}
      initialRouteName={isKnown ? initialRouteName : undefined}
      width={viewSize.width}
      tabBar={({ descriptors, ...bar }) => (
        <TabBar
          {...bar}
          // The day pages name their tabs themselves.
          tabs={tabs.map((tab, place) =>
            withTitle(tab, descriptors[bar.state.routes[place]?.key ?? '']?.options.title),
          )}
          tabStyles={tabStyles()}
          tabBarWidth={viewSize.width}
          primaryColor={LiveConfig.getSupportColor()}
          supportColor={LiveConfig.getForegroundColor()}
        />
      )}
      tabScreen={({ item }, { navigation }) => (
        <View style={[styles.screen, { backgroundColor: groundOf(item) }]}>
          {contentOf(item, { ...common, navigation })}
        </View>
      )}
    />
  )
}

/**
 * The gate for tabs. A new kind of route needs a place both here and in contentOf: missing here it
 * gets no tab, missing there its tab is empty.
 */
const hasTab = (route: Route) => route instanceof RouteEdition || route instanceof RouteUrl

function contentOf(route: Route, props: CommonProps): ReactNode {
  // Must come before the test for RouteEdition: a route that passes both tests would otherwise get
  // the nested editions in place of its day page.
  if (route instanceof RouteEditionsDate)
    return <EditionDayContainer {...props} main={route} horizontal={LiveConfig.isWideScreen()} />
  if (route instanceof RouteEdition)
    return <EditionsNested main={route.getEdition()} issueCallbacks={props.issueCallbacks} />
  return route instanceof RouteUrl ? <UrlPage url={route.getUrl()} canUseCustomComponent /> : null
}

/** Lists of cards lie on a darker ground than pages. */
const groundOf = (route: Route) =>
  route instanceof RouteEdition ? Css.getAlternateDefaultBackgroundColor() : Css.getDefaultBackgroundColor()

/**
 * Makes a copy for the new label, so the tabs list shared with the screens stays as it was.
 * Without a title the tab itself comes back.
 */
function withTitle(tab: Tab, title?: string): Tab {
  return title ? { ...tab, label: title.toUpperCase() } : tab
}

/**
 * Called anew each time the bar is drawn, so changed colours in LiveConfig show up then. The
 * background is the same for each tab; only the opacity of the label, 1 against 0.75, tells the
 * focused one.
 */
function tabStyles(): TabStyles {
  const [backgroundColor, color] = [LiveConfig.getSupportColor(), LiveConfig.getForegroundColor()]
  return {
    tabBarItemStyle: () => ({ backgroundColor }),
    tabBarLabelStyle: (_, isFocused) => ({ color, opacity: isFocused ? 1 : 0.75 }),
  }
}

const styles = StyleSheet.create({ screen: { flex: 1 } })
