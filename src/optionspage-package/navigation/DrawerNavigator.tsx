/** The newsstand's screens: a drawer beside them leads from one to the other, under one header for all. */
import { getDrawerStatusFromState, useDrawerStatus } from '@react-navigation/drawer'
import {
  CommonActions,
  type DrawerNavigationState,
  type ParamListBase,
  useIsFocused,
} from '@react-navigation/native'
import { uniqBy } from 'es-toolkit'
import { type ReactElement, type ReactNode, useEffect } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import { strings } from '../../lib/core/Services'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { Css } from '../../views/shared/css/Css'
import { CustomNavigationContainer } from '../../views/shared/screen/CustomNavigationContainer'
import { ScreenHeading } from '../../views/shared/screen/ScreenHeading'
import { tellScreen } from '../../views/shared/screen/tellScreen'
import { useInert } from '../../views/shared/useInert'
import type { IssueCallbacks, NewsstandData, ScreenProps } from '../container/ContainerProps'
import { UrlPage } from '../pages/UrlPage'
import type { Route } from '../routes/Route'
import { RouteTabs } from '../routes/RouteTabs'
import { RouteUrl } from '../routes/RouteUrl'
import { DRAWER_WIDTH } from '../style/commonStyles'
import { DrawerContent } from './drawer/DrawerContent'
import { EscapeKey } from './drawer/EscapeKey'
import { SwipeArea } from './drawer/SwipeArea'
import { MainHeader } from './header/MainHeader'
import { getActiveRouteFromState, NavigationConfig } from './NavigationConfig'
import { TABS } from './TABS'
import { TabNavigator } from './TabNavigator'

/**
 * What isn't named in `DrawerNavigator` itself goes on to `MainHeader`.
 */
type DrawerNavigatorProps = ScreenProps & {
  routes: Route[]
  /** Without a screen of its own the newsstand opens. */
  initialRoute: NewsstandData['initialRoute']
  issueCallbacks: IssueCallbacks
}

/** What all screens get. */
type CommonProps = { issueCallbacks: IssueCallbacks; hasArchive: boolean }
type Size = { width: number; height: number }

/**
 * Made once for the module. Made while rendering, it would be another component each time, and all
 * screens would lose their state.
 */
const Drawer = NavigationService.navigator.createDrawer<ParamListBase>()

export function DrawerNavigator({
  routes,
  initialRoute,
  onRouteChange,
  issueCallbacks,
  hideHamburger = false,
  ...header
}: DrawerNavigatorProps) {
  Css.use()
  // Stands before the early return because hooks have to run in every render, also in one without
  // routes.
  const viewSize = useWindowDimensions()
  if (routes.length === 0) return null

  // Looks at the top routes only: an archive beneath another route doesn't count.
  const props = { issueCallbacks, hasArchive: routes.some(route => route.getRoute() === TABS.ARCHIVE) }
  // A navigator refuses two screens of one name. Where a route is found twice, the first stays,
  // and that is the one `getRouteByName` finds too.
  const screens = uniqBy(renderDrawerScreens({ routes, props, viewSize }), screen => screen.key)
  const firstName = initialRoute ? initialRoute.getRoute() : ''
  // A first route can lack a screen, for it may be of a kind that `contentOf` doesn't draw. The
  // navigator reads its initial name only when it is mounted, so its key holds this answer: once
  // the screen turns up, false becomes true and the navigator starts again there.
  const isFirstThere = screens.some(screen => screen.key === firstName)
  const ground = { backgroundColor: Css.getDefaultBackgroundColor() }
  // Runs on every change of state, and a drawer that opens or shuts is one too. `onRouteChange`
  // can therefore be told the same route again, and gets `undefined` for a name that no route has.
  const follow = (state: DrawerNavigationState<ParamListBase>) => {
    NavigationConfig.setState(state)
    keepTab(state)
    NavigationConfig.setDrawerState(getDrawerStatusFromState(state) === 'open')
    onRouteChange?.(getRouteByName(routes, getActiveRouteFromState(state)))
  }

  return (
    <>
      <MainHeader {...header} hideHamburger={hideHamburger} />
      <View style={styles.screens}>
        <CustomNavigationContainer independent>
          <Drawer.Navigator
            // The paper's own settings can bring it later than the others.
            key={String(isFirstThere)}
            initialRouteName={isFirstThere ? firstName : undefined}
            screenListeners={{
              state: ({ data }) => follow(data.state as DrawerNavigationState<ParamListBase>),
            }}
            screenLayout={({ children, navigation, route }) => (
              <Screen
                name={getRouteByName(routes, route.name)?.getText()}
                onSwipe={hideHamburger ? undefined : () => NavigationService.drawer.open(navigation)}
                onBack={
                  [TABS.NEWSSTAND, firstName].includes(route.name) ? undefined : () => navigation.goBack()
                }
              >
                {children}
              </Screen>
            )}
            screenOptions={{
              headerShown: false,
              drawerPosition: PlatformUtils.isRTL() ? 'right' : 'left',
              drawerType: 'slide',
              drawerStyle: [styles.drawer, ground],
              sceneStyle: ground,
              overlayAccessibilityLabel: strings('btn_close'),
            }}
            drawerContent={({ navigation, state }) => (
              <DrawerContent
                routes={routes}
                navigation={navigation}
                isHidden={getDrawerStatusFromState(state) !== 'open'}
              />
            )}
          >
            {screens}
          </Drawer.Navigator>
        </CustomNavigationContainer>
      </View>
    </>
  )
}

type RenderArguments = { routes: Route[]; props: CommonProps; viewSize: Size }

/** One screen for each route that has one, and after it those of the routes beneath. */
export function renderDrawerScreens({ routes, props, viewSize }: RenderArguments): ReactElement[] {
  // Goes depth first: tabs A with a page A1 beneath, then B, give A, A1, B. A route without
  // content gives nothing, and those beneath it are left out with it.
  return routes.flatMap(route => {
    const content = contentOf(route, props, viewSize)
    if (!content) return []
    const screen = (
      <Drawer.Screen key={route.getRoute()} name={route.getRoute()}>
        {() => content}
      </Drawer.Screen>
    )
    return [screen, ...renderDrawerScreens({ routes: route.getRoutes(), props, viewSize })]
  })
}

/**
 * `undefined` means that the route gets no screen. The window's size is passed down from the
 * navigator, so a resized window reaches the tabs with the next render.
 */
function contentOf(route: Route, props: CommonProps, viewSize: Size): ReactNode {
  if (route instanceof RouteUrl) return <UrlPage url={route.getUrl()} />
  if (!(route instanceof RouteTabs)) return undefined
  return (
    <TabNavigator
      {...props}
      routes={route.getRoutes()}
      initialRouteName={route.getInitialRouteName()}
      viewSize={viewSize}
    />
  )
}

/**
 * A route comes before those beneath it, and these before its next neighbour. The first match ends
 * the search; a route without a list beneath counts as one with an empty list.
 */
export function getRouteByName(routes: Route[] = [], name?: string): Route | undefined {
  for (const route of routes) {
    const found = route.getRoute() === name ? route : getRouteByName(route.getRoutes(), name)
    if (found) return found
  }
  return undefined
}

/** The newsstand is built anew for who comes back to it: he shall find the tab that he has left. */
function keepTab({ index, routes }: DrawerNavigationState<ParamListBase>): void {
  // The tabs have a state only once they have been mounted; until then there is nothing to keep.
  const newsstand = routes.find(({ name }) => name === TABS.NEWSSTAND)
  const tabs = newsstand?.state
  const screen = tabs?.routes[tabs.index ?? 0]?.name
  // Nothing is done while the newsstand itself is in front, so the tab is stored on leaving it.
  // The last check ends a circle: the dispatch below changes the state, which calls `follow` and
  // this function again, and by then the tab is set.
  if (!newsstand || !screen || newsstand === routes[index] || isSet(newsstand.params, screen)) return
  // `source` aims at the newsstand's route, for without it the screen in front would get the
  // params. `screen` names the tab that the nested navigator opens when it is built again, and
  // `initial: false` lets it respect its own initial route as well.
  NavigationConfig.getNavigation()?.dispatch({
    ...CommonActions.setParams({ screen, initial: false }),
    source: newsstand.key,
  })
}

/**
 * Params without a `screen`, or with another one, count as not set.
 */
const isSet = (params: object | undefined, screen: string) =>
  params !== undefined && 'screen' in params && params.screen === screen

type ScreenLayoutProps = {
  name?: string
  /**
   * Left out where the hamburger is hidden: then no swipe opens the drawer either.
   */
  onSwipe?: () => void
  /** Escape leads back from where the reader has gone, as the back key does. */
  onBack?: () => void
  children: ReactNode
}

/** There only while the reader is on it: whoever comes back finds it anew. */
function Screen({ name, onSwipe, onBack, children }: ScreenLayoutProps) {
  // An open drawer makes the screen inert and takes away its Escape key and swipe area, so that
  // the screen behind doesn't answer in the drawer's place.
  const isCovered = useDrawerStatus() === 'open'
  const area = useInert(isCovered)
  const isFocused = useIsFocused()
  // This component stays mounted when its screen loses focus, so the name is told again on every
  // return. A route that isn't found has no name, and gets no heading.
  useEffect(() => {
    if (isFocused) tellScreen(name)
  }, [isFocused, name])
  // After the hooks, which must run unfocused too. Everything below is unmounted here, a nested
  // tab navigator included, which is why `keepTab` stores the tab elsewhere.
  if (!isFocused) return null
  return (
    <View ref={area} style={styles.full}>
      {name && <ScreenHeading name={name} />}
      {children}
      {onBack && !isCovered && <EscapeKey of="screen" onPress={onBack} />}
      {onSwipe && !isCovered && <SwipeArea style={styles.edge} way="forward" onSwipe={onSwipe} />}
    </View>
  )
}

/**
 * `start` follows the writing direction, as `drawerPosition` does, so the strip for swiping lies
 * on the drawer's side in both.
 */
const styles = StyleSheet.create({
  full: { flex: 1 },
  /** The drawer waits beside them, out of sight. */
  screens: { flex: 1, overflow: 'hidden' },
  drawer: { width: DRAWER_WIDTH },
  edge: { position: 'absolute', top: 0, bottom: 0, start: 0, width: 16 },
})
