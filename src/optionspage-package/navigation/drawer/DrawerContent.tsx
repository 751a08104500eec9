/** What stands in the drawer: the ways to the newsstand's screens, and to what the host and other apps have. */
import { ScrollView, StyleSheet, View } from 'react-native'
import { EventRegister } from '../../../lib/core/EventRegister'
import { messageOf } from '../../../lib/utils/messageOf'
import { Css } from '../../../views/shared/css/Css'
import { useInert } from '../../../views/shared/useInert'
import { Events } from '../../Events'
import type { Route } from '../../routes/Route'
import { RouteAction } from '../../routes/RouteAction'
import { RouteEdition } from '../../routes/RouteEdition'
import { RouteHeader } from '../../routes/RouteHeader'
import { RouteSeparator } from '../../routes/RouteSeparator'
import { RouteTabs } from '../../routes/RouteTabs'
import { RouteUrl } from '../../routes/RouteUrl'
import { log } from '../../utils/log'
import { type Drawer, getActiveRouteFromState, NavigationConfig } from '../NavigationConfig'
import { DrawerHeader, DrawerSeparator } from './DrawerHeader'
import { DrawerItem } from './DrawerItem'
import { EscapeKey } from './EscapeKey'
import { SwipeArea } from './SwipeArea'

type DrawerContentProps = {
  routes: Route[]
  navigation: Drawer
  /** Out of reach for keys and screen readers. */
  isHidden: boolean
}

/**
 * Draws the top level of the routes, each by its class, and leaves deeper ones to DrawerItem.
 * Presses from all levels come back to the one onPress here.
 */
export function DrawerContent({ routes, navigation, isHidden }: DrawerContentProps) {
  // Done while rendering, so that NavigationConfig has a drawer to work with from the first draw
  // on. Until then its navigate throws.
  NavigationConfig.setNavigation(navigation)
  const area = useInert(isHidden)
  const close = () => navigation.closeDrawer()
  // What each line gets alike: the name of the screen now shown, to mark the active one, and the
  // way to open a route.
  const line = {
    activeRoute: getActiveRouteFromState(navigation.getState()),
    onPress: (route: Route) => {
      try {
        // Navigating or a listener may throw. The failure is logged and the drawer stays usable,
        // still open if navigate was what failed.
        open(route, navigation)
      } catch (error) {
        log.warning(messageOf(error))
      }
    },
  }
  return (
    <View ref={area} style={styles.full}>
      {!isHidden && <EscapeKey of="drawer" onPress={close} />}
      <SwipeArea way="backward" onSwipe={close} style={styles.full}>
        <Css classes={['opt-drawer-container']}>
          <ScrollView style={styles.full}>
            {routes.map((route, index) => {
              // The index keeps keys apart where routes share a name.
              const key = `${route.getRoute()} ${index}`
              if (route instanceof RouteSeparator) return <DrawerSeparator key={key} />
              if (route instanceof RouteHeader) return <DrawerHeader key={key} route={route} />
              // The newsstand's routes are its tabs.
              const isNewsstand = route instanceof RouteTabs
              // Kinds of route that aren't named in LINES, and aren't tabs, separators or headers,
              // leave no trace in the drawer.
              if (!isNewsstand && !LINES.some(Kind => route instanceof Kind)) return null
              // For the newsstand collapsable is false, so DrawerItem gets no children and draws
              // no chevron; its tabs aren't listed a second time.
              return <DrawerItem key={key} route={route} collapsable={!isNewsstand} {...line} />
            })}
          </ScrollView>
        </Css>
      </SwipeArea>
    </View>
  )
}

/**
 * Compared with instanceof, so subclasses count as well.
 */
const LINES = [RouteEdition, RouteUrl, RouteAction]

/**
 * A link for a new window and an action are only announced as events, and the drawer stays open.
 * Other routes, including links with another target, are screens of the drawer: it goes there and
 * then closes.
 */
function open(route: Route, navigation: Drawer): void {
  if (route instanceof RouteUrl && route.getTarget() === '_blank')
    EventRegister.emit(Events.ON_EXTERNAL_LINK_CLICK, { url: route.getUrl() })
  else if (route instanceof RouteAction)
    EventRegister.emit(Events.ON_ACTION_CLICK, { action: route.getAction() })
  else {
    // The newsstand begins at its first tab, and who is there already only wants to see it.
    navigation.navigate(route.getRoute(), route instanceof RouteTabs ? { screen: undefined } : undefined)
    // Comes after navigate, so a failed step leaves the drawer open for another choice.
    navigation.closeDrawer()
  }
}

const styles = StyleSheet.create({ full: { flex: 1 } })
