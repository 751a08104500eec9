/** The list of events, the search for them, and the reader's favourites. */

import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '../../../lib/core/Services'
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { colors } from '../../../lib/utils/colors'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { type EventsAccount, getEventColor } from '../../../lib/verticals/shared/services'
import type { TextName } from '../../../locale/english'
import { Css } from '../../shared/css/Css'
import type { ScreenProps } from '../../shared/screen/NavigationBaseScreen'
import { useSafeArea } from '../../shared/useSafeArea'
import { inkOf } from '../shared/inkOf'
import { TabIcon, tabBar, tabLayout } from '../shared/tabOptions'
import { EventFavoritesScreen } from './EventFavoritesScreen'
import { EventFilterScreen } from './filters/EventFilterScreen'
import { EventListScreen } from './list/EventListScreen'

/** What the paper's menu says of its events. */
export type EventsEntry = EventsAccount & {
  /**
   * The names must match those of the route parameters, which are spread over NO_ENTRY as they
   * come.
   */
  adUnitId: string
  adFallback: string
  adWidth: string | number
  adHeight: string | number
  /** What the list shows while nothing is searched for. */
  apiHomeOverride: string
  /** JSON: further labels to choose from. */
  extraSearchField: string
}

/**
 * Stands in for each parameter that the route leaves out. The further labels are '[]' and not '',
 * because an empty text is no valid JSON.
 */
const NO_ENTRY: EventsEntry = {
  ...{ user: '', pass: '', portal: '', adUnitId: '', adFallback: '', adWidth: 300, adHeight: 250 },
  ...{ apiHomeOverride: '', extraSearchField: '[]' },
}

/**
 * Outside the component for the same reason as any navigator: its identity must last from one
 * drawing to the next.
 */
const Tab = NavigationService.navigator.createBottomTab()

/**
 * Fixes the entry when it is mounted and hands that same object to all three tabs. With parameters
 * { user: 'a' } the entry has that user, an ad of 300 by 250 and empty texts for the rest. A
 * parameter that is present but undefined still replaces its default.
 */
export function VerticalTabNavigator({ route }: ScreenProps<Partial<EventsEntry>>) {
  Css.use()
  useSafeArea()
  // Who comes back from a search brings other parameters.
  const [entry] = useState({ ...NO_ENTRY, ...route?.params })
  // The screens are drawn by functions, so that they can get the entry besides their navigation
  // props. Favourites take it as their account.
  return (
    <Tab.Navigator screenOptions={tabBar()} screenLayout={tabLayout}>
      <Tab.Screen name="VerticalListScreen" options={tab('home', 'local_events')}>
        {props => <EventListScreen {...props} entry={entry} />}
      </Tab.Screen>
      <Tab.Screen name="VerticalFiltersScreen" options={tab('user-cog', 'str_search')}>
        {props => <EventFilterScreen {...props} entry={entry} />}
      </Tab.Screen>
      <Tab.Screen name="VerticalFavoritesScreen" options={tab('heart', 'favorites')}>
        {props => <EventFavoritesScreen {...props} account={entry} />}
      </Tab.Screen>
    </Tab.Navigator>
  )
}

/** `label`: the key of what screen readers say. */
const tab =
  (name: string, label: TextName) =>
  ({ route }: { route: { params?: object } }) => ({
    tabBarAccessibilityLabel: strings(label),
    // The parameters are those of the tab's own route, so a filter mark shows on the tab that was
    // given filters.
    tabBarIcon: ({ focused }: { focused: boolean }) => (
      <EventTabIcon name={name} focused={focused} params={route.params} />
    ),
  })

/**
 * Draws the tab's icon, with a small filter mark at its corner while filters are set.
 */
function EventTabIcon({ name, focused, params }: { name: string; focused: boolean; params?: object }) {
  // 25 on a phone held upright; 20 on a tablet or on a phone held sideways.
  const size = PlatformUtils.isTablet() || !DeviceUtils.isPortrait() ? 20 : 25
  // The order matters: `in` throws on undefined, so the parameters are checked first. Without
  // parameters or with empty filters the result is undefined or false, and neither draws anything.
  const hasFilters = params && 'filters' in params && !JSUtils.isEmpty(params.filters)
  return (
    <View>
      <TabIcon name={name} size={size} color={focused ? inkOf(getEventColor()) : colors.grey400} />
      {hasFilters && (
        <TabIcon
          name="filter"
          size={10}
          color={focused ? colors.md_red_900 : colors.grey400}
          style={styles.mark}
        />
      )}
    </View>
  )
}

/**
 * Being absolute, the mark takes no room and leaves the icon where it is. `end` puts it on the
 * other side where text runs from right to left.
 */
const styles = StyleSheet.create({ mark: { position: 'absolute', top: -5, end: -5 } })
