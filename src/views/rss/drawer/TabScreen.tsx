/** A section of the menu whose categories lie side by side. */
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getRssIndex } from '../../../lib/core/Services'
import type { DrawerItem, DrawerRoute } from '../../../lib/news/index/DrawerItem'
import {
  getDrawerItemFromStructureAndState,
  getInitialRouteFromStructure,
} from '../../../lib/news/index/drawerRoutes'
import type { ClassStyle } from '../../../lib/style/classTable'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { StringUtils } from '../../../lib/utils/StringUtils'
import { getAccentColor } from '../../shared/css/accentColor'
import { Css } from '../../shared/css/Css'
import { TabNavigator } from '../../shared/tabs/TabNavigator'
import { PagedContext } from '../layouts/scroll/PagedContext'
import { keepPlace } from './keepPlace'
import { ScreenComponent } from './ScreenComponent'

type TabScreenProps = {
  /**
   * Their order matters: the first one's screen is told through PagedContext that it is the first
   * page.
   */
  tabs: readonly DrawerRoute[]
  width: number
  numberOfColumns: number
  /**
   * With a permanent drawer the tabs keep clear of the safe area at the top by a margin; otherwise
   * the margin is 0.
   */
  isSidebar: boolean
}

export function TabScreen({ tabs, width, numberOfColumns, isSidebar }: TabScreenProps) {
  Css.use()
  // Has to come after Css.use(): React needs the same hooks on each render, also when the tabs run
  // out or come back.
  if (tabs.length === 0) return null
  const { homeCategory } = getRssIndex()
  return (
    <View style={[styles.tabs, { marginTop: isSidebar ? DeviceUtils.getSafeAreaInsets().top : 0 }]}>
      <TabNavigator
        tabs={tabs.map(({ item, route }) => ({
          item,
          route,
          label: item.displayName,
          icon: typeof item.image === 'string' ? item.image : undefined,
        }))}
        initialRouteName={getInitialRouteFromStructure(tabs) || undefined}
        UNSTABLE_router={keepPlace}
        width={width}
        primaryColor={Css.getDefaultBackgroundColor()}
        supportColor={getAccentColor()}
        tabStyles={{
          tabBarStyle: Css.getStyleObjByCssClasses(['rss-tab']) as ViewStyle,
          tabBarIndicatorStyle: Css.getStyleObjByCssClasses(['rss-tab-indicator']) as ViewStyle,
          tabBarItemStyle: styleOf<ViewStyle>('rss-tab-item'),
          tabBarIconStyle: styleOf<ClassStyle>('rss-tab-icon'),
          tabBarLabelStyle: styleOf<TextStyle>('rss-tab-item-text'),
        }}
        screenListeners={{
          // Tells the rest of the app which category is in view whenever the state of the tabs
          // changes. The drawer's own listener stays silent for a section whose tabs have no state
          // yet and relies on this one for the first message.
          state: ({ data }) =>
            EventRegister.emit('RSS_ACTIVE_SCREEN', {
              item: getDrawerItemFromStructureAndState(tabs, data.state),
            }),
        }}
        tabScreen={({ item, index }, props) => (
          <PagedContext value={index === 0 ? FIRST_PAGE : OTHER_PAGE}>
            <ScreenComponent
              {...props}
              item={item}
              showHeader={false}
              isHome={item.drawerItemKey === homeCategory}
              width={width}
              numberOfColumns={numberOfColumns}
            />
          </PagedContext>
        )}
      />
    </View>
  )
}

/**
 * Kept outside the component so that each render passes the same object. A new one each time would
 * make everything that reads the context render again. Being read only during a render, it may
 * stand below TabScreen.
 */
const FIRST_PAGE = { isFirst: true }
const OTHER_PAGE = { isFirst: false }

/**
 * Takes the class name first and returns the function that the tab bar calls with a tab's item and
 * whether it is focused. So one helper serves item, icon and label, each with its own style type;
 * the casts are not checked at run time.
 */
const styleOf =
  <Style,>(className: string) =>
  (item: unknown, focused: boolean) =>
    _getCssStyleByItem(className, item as DrawerItem, focused) as StyleProp<Style>

/**
 * Looks the class up for one entry and one state: the key made from the entry's drawerItemKey lets
 * the paper style a single category, and active separates the focused tab from the others.
 */
function _getCssStyleByItem(className: string, item: DrawerItem, active: boolean): ClassStyle {
  const cssKey = StringUtils.getKeyFromText(item.drawerItemKey)
  return Css.getStyleObjByCssClasses([className], { cssKey, toggle: true, active })
}

/**
 * Fills the space the drawer's screen leaves, so the lists under the tabs have a height to scroll
 * in.
 */
const styles = StyleSheet.create({ tabs: { flex: 1 } })
