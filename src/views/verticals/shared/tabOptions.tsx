/** What the tabs of the listings have in common: a low bar of icons without names. */
import type { BottomTabNavigationOptions } from '@react-navigation/bottom-tabs'
import { useIsFocused } from '@react-navigation/native'
import { type ReactNode, useEffect } from 'react'
import { View } from 'react-native'
import { lendFocus } from '../../../host/modal/lendFocus'
import { Css } from '../../shared/css/Css'
import { type IconStyle, VelmoraIcon, VelmoraIconType } from '../../shared/icon/VelmoraIcon'
import { useInert } from '../../shared/useInert'

export const tabBar = (): BottomTabNavigationOptions => ({
  headerShown: false,
  tabBarShowLabel: false,
  tabBarStyle: { height: 50, paddingBottom: 0, backgroundColor: Css.getDefaultBackgroundColor() },
})

/** Around each screen. The navigator calls it as a function. */
export const tabLayout = ({ children }: { children: ReactNode }) => <TabPlace>{children}</TabPlace>

/** The other tabs lie unseen under the open one. Who comes back to one finds the focus where he had left it. */
function TabPlace({ children }: { children: ReactNode }) {
  const isOpen = useIsFocused()
  const view = useInert(!isOpen)
  useEffect(() => (isOpen ? undefined : lendFocus()), [isOpen])
  return (
    <View ref={view} style={{ display: 'contents' }}>
      {children}
    </View>
  )
}

type TabIconProps = { name: string; size: number; color: string; style?: IconStyle }

export function TabIcon(props: TabIconProps) {
  return <VelmoraIcon type={VelmoraIconType.FONT_AWESOME_5} solid {...props} />
}
