/** The row of tabs above their screens. A line under the tabs follows the finger from one to the next. */
import type { MaterialTopTabBarProps } from '@react-navigation/material-top-tabs'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import {
  Animated,
  ScrollView,
  type ScrollViewInstance,
  StyleSheet,
  type TextStyle,
  TouchableOpacity,
  View,
  type ViewStyle,
} from 'react-native'
import { giveKeyFocus } from '../../../host/keys/keyFocus'
import type { ClassStyle } from '../../../lib/style/classTable'
import { colors } from '../../../lib/utils/colors'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { TabItem, type TabItemProps, type TabStyle } from './TabItem'

export type Tab = TabItemProps & {
  /** The screen's name, unlike any other in the list. */
  route: string
}

export type TabStyles = {
  tabBarStyle?: ViewStyle
  tabBarIndicatorStyle?: ViewStyle
  tabBarItemStyle?: TabStyle<ViewStyle>
  tabBarLabelStyle?: TabStyle<TextStyle>
  tabBarIconStyle?: TabStyle<ClassStyle>
}

type TabRoute = MaterialTopTabBarProps['state']['routes'][number]

/**
 * The position is an animated number on the scale of tab indexes: during a swipe from the first
 * tab to the second it runs from 0 to 1.
 */
type TabBarProps = Pick<MaterialTopTabBarProps, 'state' | 'navigation' | 'position'> & {
  tabs: readonly Tab[]
  tabBarWidth?: number
  tabStyles?: TabStyles
  primaryColor?: string
  supportColor?: string
}

/**
 * Tabs and routes belong together by their index, so both lists must have the same order. Looks
 * given here hold for the whole row, but a tab's own fields win, because they are spread last onto
 * TabItem.
 */
export function TabBar({
  tabs,
  tabBarWidth = 0,
  tabStyles = {},
  primaryColor = colors.white,
  supportColor = colors.black,
  state,
  navigation,
  position,
}: TabBarProps) {
  const { routes, index } = state
  const scroller = useRef<ScrollViewInstance>(null)
  const views = useRef<unknown[]>([])
  // Widths are kept by route key and not by index, so they stay with their tab when others are put
  // before it.
  const [widths, setWidths] = useState<Record<string, number>>({})
  const places = placesOf(routes.map(({ key }) => widths[key]))
  // From right to left the row begins at the right, so the way to the next tab is negative.
  const forward = PlatformUtils.isRTL() ? -1 : 1

  const centre = places?.[index]?.centre
  // As an effect event it reads the newest centre without making the effect run whenever a width
  // changes.
  const showTab = useEffectEvent(() => {
    // Puts the tab's centre in the middle of the bar: a centre of 450 in a bar of 400 gives 450 -
    // 200 = 250. The first tab goes to the very start.
    const x = index === 0 ? 0 : (centre ?? 0) - tabBarWidth / 2
    scroller.current?.scrollTo({ x, animated: true })
  })
  // A tab that only gets another name moves nothing.
  const isMeasured = centre !== undefined
  // biome-ignore lint/correctness/useExhaustiveDependencies: the other tab, or another width
  useEffect(() => {
    if (isMeasured) showTab()
  }, [index, isMeasured, tabBarWidth])

  const press = ({ key, name }: TabRoute, isFocused: boolean) => {
    // The event is sent even for the tab that is already open. Listeners come first, because they
    // may prevent the change of screen.
    const event = navigation.emit({ type: 'tabPress', target: key, canPreventDefault: true })
    if (!isFocused && !event.defaultPrevented) navigation.navigate(name, undefined, { merge: true })
  }

  // Views take it in a browser, though their types know another event.
  const keys = {
    onKeyDown(event: Pick<KeyboardEvent, 'key' | 'altKey' | 'metaKey' | 'target' | 'preventDefault'>) {
      // With these, browsers go back.
      if (event.altKey || event.metaKey) return
      // From right to left the signs are swapped, so each arrow moves the way it points. Other
      // keys have no step.
      const step = { ArrowLeft: -forward, ArrowRight: forward }[event.key]
      const place = views.current.indexOf(event.target) + (step ?? 0)
      const route = routes[place]
      // Beyond either end there is no route, and the key keeps its usual effect in the browser.
      if (!step || !route) return
      event.preventDefault()
      // The focus moves along with the opened tab, so the next arrow key starts from there.
      giveKeyFocus(views.current[place])
      press(route, place === index)
    },
  }

  return (
    <View
      {...(keys as object)}
      style={[styles.bar, shadow(), { backgroundColor: primaryColor }, tabStyles.tabBarStyle]}
    >
      <ScrollView ref={scroller} role="tablist" horizontal showsHorizontalScrollIndicator={false}>
        {routes.map((route, place) => {
          // A route without an entry gets an empty label instead of failing. The route's name is
          // taken out, as TabItem has no use for it.
          const { route: _, ...tab } = tabs[place] ?? { route: '', label: '' }
          const isFocused = place === index
          return (
            <TouchableOpacity
              key={route.key}
              ref={view => {
                // Stored by index, so that the place found for a key's target is also the place of
                // its route.
                views.current[place] = view
              }}
              role="tab"
              aria-selected={isFocused}
              aria-label={tab.label}
              focusable
              activeOpacity={0.5}
              onPress={() => press(route, isFocused)}
              style={styles.tab}
            >
              <View
                style={styles.content}
                onLayout={({ nativeEvent: { layout } }) =>
                  setWidths(widths => ({ ...widths, [route.key]: layout.width }))
                }
              >
                <TabItem
                  supportColor={supportColor}
                  style={tabStyles.tabBarItemStyle}
                  textStyle={tabStyles.tabBarLabelStyle}
                  iconStyle={tabStyles.tabBarIconStyle}
                  focused={isFocused}
                  {...tab}
                />
              </View>
            </TouchableOpacity>
          )
        })}
        <Animated.View
          style={[
            styles.indicator,
            { backgroundColor: supportColor },
            tabStyles.tabBarIndicatorStyle,
            places && { transform: indicatorTransform(places, position, forward) },
          ]}
        />
      </ScrollView>
    </View>
  )
}

type Place = { centre: number; width: number }

/** Nothing until every tab has told its width. A single tab needs no indicator. */
function placesOf(widths: readonly (number | undefined)[]): Place[] | undefined {
  const places: Place[] = []
  let end = 0
  for (const width of widths) {
    if (width === undefined) return undefined
    places.push({ centre: end + width / 2, width })
    end += width
  }
  // Widths of 80 and 120 give centres of 40 and 140. Interpolation needs at least two points,
  // which a single tab cannot give.
  return places.length > 1 ? places : undefined
}

/** The line is one unit wide at the bar's start: it moves under the tab and is stretched to the tab's width. */
function indicatorTransform(places: readonly Place[], position: TabBarProps['position'], forward: number) {
  // Halfway between centres 40 and 140 the line stands at 90. Clamping holds it at the first or
  // last tab when the finger pulls further.
  const follow = (outputRange: number[]) =>
    position.interpolate({ inputRange: [...places.keys()], outputRange, extrapolate: 'clamp' })
  // The shift has to come before the stretch, or the distance would be multiplied by the width
  // too.
  return [
    { translateX: follow(places.map(({ centre }) => forward * centre)) },
    { scaleX: follow(places.map(({ width }) => width)) },
  ]
}

const shadow = () => ({
  boxShadow: PlatformUtils.isIOS() ? '0 2px 5px rgba(0, 0, 0, 0.5)' : '0 1px 2px rgba(0, 0, 0, 0.3)',
})

/**
 * The indicator's width must stay 1, because scaleX multiplies it by the tab's width.
 */
const styles = StyleSheet.create({
  /** Over the screens, or they would cover its shadow. */
  bar: { height: 50, zIndex: 1 },
  tab: { justifyContent: 'center' },
  content: { flex: 1 },
  indicator: { position: 'absolute', bottom: 0, start: 0, width: 1, height: 2 },
})
