/** A row of tabs, each with a screen of its own. A swipe leads from one to the next. */
import {
  createMaterialTopTabNavigator,
  type MaterialTopTabNavigationOptions,
  type MaterialTopTabScreenProps,
} from '@react-navigation/material-top-tabs'
import type { ParamListBase } from '@react-navigation/native'
import type { ComponentProps, ReactNode } from 'react'
import { Dimensions } from 'react-native'
import { type Tab, TabBar, type TabStyles } from './TabBar'

const Tabs = createMaterialTopTabNavigator<ParamListBase>()

export type TabScreenProps = MaterialTopTabScreenProps<ParamListBase, string>

type TabNavigatorProps<AnyTab extends Tab> = Partial<
  Omit<ComponentProps<typeof Tabs.Navigator>, 'children' | 'screenOptions'>
> & {
  tabs?: readonly AnyTab[]
  /** Called for the tab in view and its neighbours. */
  tabScreen?: (tab: AnyTab & { index: number }, props: TabScreenProps) => ReactNode
  tabScreenOptions?: MaterialTopTabNavigationOptions
  tabStyles?: TabStyles
  /** That of the window unless given. */
  width?: number
  /** Behind the tabs. */
  primaryColor?: string
  /** Of the tab in view and the line under it. */
  supportColor?: string
  screenOptions?: MaterialTopTabNavigationOptions
}

export function TabNavigator<AnyTab extends Tab>({
  tabs = [],
  tabScreen,
  tabScreenOptions,
  tabStyles,
  width = Dimensions.get('window').width,
  primaryColor,
  supportColor,
  screenOptions,
  ...navigatorProps
}: TabNavigatorProps<AnyTab>) {
  if (tabs.length === 0) return null
  const look = { tabs, tabStyles, primaryColor, supportColor, tabBarWidth: width }
  return (
    <Tabs.Navigator
      screenOptions={{ lazy: true, lazyPreloadDistance: 1, ...screenOptions }}
      backBehavior="initialRoute"
      initialLayout={{ width }}
      tabBar={props => <TabBar {...look} {...props} />}
      {...navigatorProps}
    >
      {tabs.map((tab, index) => (
        <Tabs.Screen key={tab.route} name={tab.route} options={tabScreenOptions}>
          {props => tabScreen?.({ ...tab, index }, props)}
        </Tabs.Screen>
      ))}
    </Tabs.Navigator>
  )
}
