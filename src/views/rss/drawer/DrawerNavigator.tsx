/**
 * The main screen of the news: the paper's menu as a drawer, one list for each of its entries. On a tablet that lies on its
 * side the drawer stays open beside them.
 */
import { getDrawerStatusFromState, useDrawerStatus } from '@react-navigation/drawer'
import type { DrawerNavigationState, ParamListBase, RouteProp } from '@react-navigation/native'
import { uniqBy } from 'es-toolkit'
import { type ReactNode, useEffect, useState } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import { moveFocusInto } from '../../../host/modal/moveFocusInto'
import { EventRegister } from '../../../lib/core/EventRegister'
import { LiveConfig } from '../../../lib/core/LiveConfig'
import { getRssIndex, strings } from '../../../lib/core/Services'
import { NavigationService, type Navigator } from '../../../lib/navigation/NavigationService'
import type { DrawerRoute } from '../../../lib/news/index/DrawerItem'
import { performNavigation } from '../../../lib/news/index/drawerActions'
import {
  getDrawerItemFromStructureAndState,
  getDrawerStructure,
  getInitialRouteFromStructure,
  getNavigationRoutes,
  getNavigationScreenByName,
} from '../../../lib/news/index/drawerRoutes'
import { ColorUtils } from '../../../lib/utils/ColorUtils'
import { colors } from '../../../lib/utils/colors'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { getAccentColor } from '../../shared/css/accentColor'
import { Css } from '../../shared/css/Css'
import { useInert } from '../../shared/useInert'
import { FooterBar } from '../footer/FooterBar'
import { DRAWER_WIDTH, getRssNumberOfColumns, RSS_HEADER_HEIGHT } from '../layouts/rssBaseStyle'
import { DrawerHeader } from './DrawerHeader'
import { keepPlace } from './keepPlace'
import { MissingMenu } from './MissingMenu'
import { DrawerComponent } from './menu/DrawerComponent'
import { opensList, ScreenComponent } from './ScreenComponent'
import { TabScreen } from './TabScreen'
import { useMenuSwipe } from './useMenuSwipe'

type DrawerNavigatorProps = {
  /** The drawer stays open. */
  isSidebar: boolean
  /** Gets what the drawer's own screens are reached by. */
  onDrawer?: (navigator: Navigator) => void
}

/** Of 255: the lists shimmer through. */
const MENU_ALPHA = 0xe4

const Drawer = NavigationService.navigator.createDrawer<ParamListBase>()

export function DrawerNavigator({ isSidebar, onDrawer }: DrawerNavigatorProps) {
  Css.use()
  const index = getRssIndex()
  const structure = readStructure()
  const [isMissing, setMissing] = useState(false)
  // The search alone is no menu.
  if (index.drawerItemsFlat.length === 0 && !isMissing) setMissing(true)
  if (isMissing) return <MissingMenu />

  const screens = structure.filter(hasScreen)
  const { width: menuWidth, ...menuStyle } = readMenuStyle()
  const width = DeviceUtils.getSafeArea().width - (isSidebar ? menuWidth : 0)
  const size = { width, numberOfColumns: getRssNumberOfColumns() }
  const isNewLayout = index.is3_0()
  return (
    <Drawer.Navigator
      initialRouteName={getInitialRouteFromStructure(structure) || undefined}
      backBehavior="initialRoute"
      UNSTABLE_router={keepPlace}
      screenListeners={{
        state: ({ data }) => followScreens(screens, data.state as DrawerNavigationState<ParamListBase>),
      }}
      screenOptions={{
        headerShown: false,
        drawerPosition: PlatformUtils.isRTL() ? 'right' : 'left',
        drawerType: isSidebar ? 'permanent' : 'front',
        // One that stays lies where the row begins. Lists that a turn moved in the document would load their frames anew.
        drawerStyle: [menuStyle, { width: menuWidth, order: -1 } as ViewStyle],
        overlayAccessibilityLabel: strings('btn_close'),
      }}
      drawerContent={({ navigation: drawer, state }) => (
        <Menu
          isHidden={!isSidebar && getDrawerStatusFromState(state) !== 'open'}
          canClose={!isSidebar}
          drawer={drawer}
          onDrawer={onDrawer}
        >
          <DrawerComponent
            navigation={drawer}
            focusedRoute={state.routes[state.index]?.name}
            structure={structure}
            skipRoutes={structure.filter(({ inDrawer }) => !inDrawer).map(({ route }) => route)}
            newLayout={isNewLayout}
            onItemPress={performNavigation}
            drawerHeader={isSidebar && isNewLayout && <DrawerHeader width={menuWidth} navigation={drawer} />}
          />
        </Menu>
      )}
    >
      {screens.map(({ item, route, tabs }) => (
        <Drawer.Screen key={route} name={route} options={{ drawerLabel: item.drawerItemKey }}>
          {props => (
            <Footer {...props} isSidebar={isSidebar}>
              {tabs ? (
                <TabScreen {...size} tabs={tabs} isSidebar={isSidebar} />
              ) : (
                <ScreenComponent
                  {...props}
                  {...size}
                  item={item}
                  isHome={item.drawerItemKey === index.homeCategory}
                  showHeader={item.drawerItemKey !== index.homeCategory}
                  considerSafeAreaTop={isSidebar}
                />
              )}
            </Footer>
          )}
        </Drawer.Screen>
      ))}
    </Drawer.Navigator>
  )
}

/** On what the reader saw last, or else on the home category. Two screens can't have the same name: the first keeps it. */
function readStructure(): DrawerRoute[] {
  const routes = uniqBy(getNavigationRoutes(), ({ route }) => route)
  const [start] = [LiveConfig.getLastRssCategory(), getRssIndex().homeCategory]
    .map(key => key && getNavigationScreenByName(key))
    .filter(found => found && opensList(found.item))
  return getDrawerStructure(routes, start ? start.route : '')
}

/** Headings and links have none: nobody can end up on an empty page. */
function hasScreen({ item, tabs }: DrawerRoute): boolean {
  return tabs !== undefined || opensList(item)
}

function readMenuStyle(): { width: number } & ViewStyle {
  const style = Css.getStyleObjByCssClasses(['rss-drawer'])
  const color = getRssIndex().menuBackgroundColor || colors.white
  return {
    backgroundColor: ColorUtils.applyDarknessToHex(color, 0, MENU_ALPHA),
    ...style,
    width: Number(style.width ?? DRAWER_WIDTH),
  } as { width: number } & ViewStyle
}

function followScreens(screens: readonly DrawerRoute[], state: DrawerNavigationState<ParamListBase>): void {
  LiveConfig.setDrawerOpen(getDrawerStatusFromState(state) === 'open')
  const { name, state: ofTabs } = state.routes[state.index] ?? {}
  const { tabs } = screens.find(({ route }) => route === name) ?? {}
  // At first a section of tabs tells by itself which of them is in view.
  if (tabs && !ofTabs) return
  const item = getDrawerItemFromStructureAndState(tabs ?? screens, tabs ? ofTabs : state)
  EventRegister.emit('RSS_ACTIVE_SCREEN', { item })
}

type MenuProps = {
  isHidden: boolean
  canClose: boolean
  drawer: Navigator
  onDrawer?: (navigator: Navigator) => void
  children: ReactNode
}

/** Out of reach for keys and screen readers as long as it is out of sight. */
function Menu({ isHidden, canClose, drawer, onDrawer, children }: MenuProps) {
  useEffect(() => onDrawer?.(drawer), [onDrawer, drawer])
  const view = useInert(isHidden)
  useMenuSwipe(view, drawer, canClose ? 'close' : undefined)
  const isOpen = canClose && !isHidden
  useEffect(() => (isOpen ? moveFocusInto(view.current) : undefined), [isOpen, view])
  return (
    <View ref={view} style={styles.full}>
      {children}
    </View>
  )
}

type FooterProps = {
  navigation: Navigator & { getState(): DrawerNavigationState<ParamListBase> }
  route: RouteProp<ParamListBase>
  isSidebar: boolean
  children: ReactNode
}

/** A list with the footer's buttons under it. */
function Footer({ navigation, route, isSidebar, children }: FooterProps) {
  const isCovered = useDrawerStatus() === 'open' && !isSidebar
  const view = useInert(isCovered)
  useMenuSwipe(view, navigation, isSidebar ? undefined : 'open')
  return (
    <View ref={view} style={styles.full}>
      <FooterBar
        items={getRssIndex().footerItems}
        height={RSS_HEADER_HEIGHT}
        {...readFooterColors()}
        displayTextAlways
        isInView={() => {
          const { routes, index } = navigation.getState()
          return routes[index]?.key === route.key
        }}
        onItemClick={item => performNavigation(navigation, item)}
        Content={children}
      />
    </View>
  )
}

/** The active button has them the other way round. */
function readFooterColors(): { backgroundColor: string; textColor?: string } {
  return Css.isDarkTheme()
    ? { backgroundColor: Css.getDefaultBackgroundColor(), textColor: Css.getDefaultForegroundColor() }
    : { backgroundColor: getAccentColor(), textColor: getRssIndex().actionBarBackgroundColor }
}

const styles = StyleSheet.create({ full: { flex: 1 } })
