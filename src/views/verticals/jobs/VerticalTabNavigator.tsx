/** The search for jobs, what the reader has saved, and the list. */

import { strings } from '../../../lib/core/Services'
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { getRssFavoritesConfig } from '../../../lib/news/index/RssFavoritesConfig'
import { getJobColor } from '../../../lib/verticals/shared/services'
import type { TextName } from '../../../locale/english'
import { Css } from '../../shared/css/Css'
import { inkOf } from '../shared/inkOf'
import { TabIcon, tabBar, tabLayout } from '../shared/tabOptions'
import { JobFavoritesScreen } from './JobFavoritesScreen'
import { JobFilterScreen } from './JobFilterScreen'
import { JobListScreen } from './JobListScreen'
import { JobSearchScreen } from './JobSearchScreen'

/**
 * Created once, like the stack in VerticalJobNavigator, so that a redraw does not replace the tabs
 * and lose what was typed in them.
 */
const Tab = NavigationService.navigator.createBottomTab()

/**
 * No initial route is given, so the first tab, the filter form, is the one that opens. The screens
 * of this folder navigate by the names used here, so a renamed tab needs the same change in their
 * calls.
 */
export function VerticalTabNavigator() {
  Css.use()
  // The paper's own icon for favourites wins; the heart stands in if there is none.
  const favorites = getRssFavoritesConfig().getIcon() || 'heart'
  return (
    <Tab.Navigator screenOptions={tabBar()} screenLayout={tabLayout}>
      <Tab.Screen
        name="VerticalFiltersScreen"
        component={JobFilterScreen}
        options={tab('filter', 'str_search')}
      />
      <Tab.Screen
        name="VerticalSavedSearchScreen"
        component={JobSearchScreen}
        options={tab('search', 'saved_searches')}
      />
      <Tab.Screen
        name="VerticalFavoritesScreen"
        component={JobFavoritesScreen}
        options={tab(favorites, 'favorites')}
      />
      <Tab.Screen
        name="VerticalListScreen"
        component={JobListScreen}
        options={tab('list-ul', 'toggle_list')}
      />
    </Tab.Navigator>
  )
}

/** `label`: the key of what screen readers say. */
const tab = (name: string, label: TextName) => ({
  tabBarAccessibilityLabel: strings(label),
  // The selection state that the navigator passes in is not used, so the glyph has the same colour
  // whether or not its tab is chosen. The colour is worked out whenever the icon is drawn.
  tabBarIcon: () => <TabIcon name={name} size={25} color={inkOf(getJobColor())} />,
})
