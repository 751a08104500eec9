/** What the tabs of the listings have in common: a low bar of icons without names. */
import type { BottomTabNavigationOptions } from '@react-navigation/bottom-tabs'
import { Css } from '../../shared/css/Css'
import { type IconStyle, VelmoraIcon, VelmoraIconType } from '../../shared/icon/VelmoraIcon'

export const tabBar = (): BottomTabNavigationOptions => ({
  headerShown: false,
  tabBarShowLabel: false,
  tabBarStyle: { height: 50, paddingBottom: 0, backgroundColor: Css.getDefaultBackgroundColor() },
})

type TabIconProps = { name: string; size: number; color: string; style?: IconStyle }

export function TabIcon(props: TabIconProps) {
  return <VelmoraIcon type={VelmoraIconType.FONT_AWESOME_5} solid {...props} />
}
