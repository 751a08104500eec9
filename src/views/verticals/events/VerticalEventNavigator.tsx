/** What is on: a stack of its own, over the news. */
import { type ReactNode, useEffect } from 'react'
import { getRssIndex, strings } from '../../../lib/core/Services'
import { NavigationService, type Navigator } from '../../../lib/navigation/NavigationService'
import { colors } from '../../../lib/utils/colors'
import {
  getCitySparkLogo,
  getCitySparkUrl,
  getEventColor,
  getNewEventUrl,
} from '../../../lib/verticals/shared/services'
import { Css } from '../../shared/css/Css'
import { ActionBar } from '../../shared/header/ActionBar'
import { CommonHeader, type HeaderProps } from '../../shared/header/CommonHeader'
import { StyleUtils } from '../../shared/screen/StyleUtils'
import { tellScreen } from '../../shared/screen/tellScreen'
import { useSafeArea } from '../../shared/useSafeArea'
import { _getHeader, _getHeaderLeftButtonsBackButtonOnly, _getHeaderRightButton } from '../shared/headers'
import { EventDetailScreen } from './detail/EventDetailScreen'
import { EventWebScreen } from './EventWebScreen'
import { EventSearchScreen } from './searches/EventSearchScreen'
import { VerticalTabNavigator } from './VerticalTabNavigator'

/**
 * Made once, outside the component: made while drawing, it would be a new type of component each
 * time, and its screens would lose their state.
 */
const Stack = NavigationService.navigator.createStack()

/**
 * Sets up the four routes under one header, which differs in its right side alone: a button to add
 * an event, or on the web page the shared buttons of CommonHeader. The search and the web page
 * also switch off the gesture that goes back.
 */
export function VerticalEventNavigator() {
  Css.use()
  useSafeArea()
  useEffect(() => tellScreen(strings('local_events')), [])
  // Takes a function and not a finished button, since the navigation to use is known only when the
  // header is drawn for a screen.
  const withHeader = (right: (props: HeaderProps) => ReactNode) => ({
    header: (props: HeaderProps) => <EventHeader navigation={props.navigation} right={right(props)} />,
  })
  const withButton = withHeader(({ navigation }) => newEventButton(navigation))
  return (
    <Stack.Navigator
      initialRouteName="VerticalTabNavigator"
      screenOptions={NavigationService.getStackScreenOptions()}
    >
      <Stack.Screen name="VerticalTabNavigator" component={VerticalTabNavigator} options={withButton} />
      <Stack.Screen name="VerticalDetailScreen" component={EventDetailScreen} options={withButton} />
      <Stack.Screen
        name="VerticalSavedSearchScreen"
        component={EventSearchScreen}
        options={{ ...withButton, gestureEnabled: false }}
      />
      <Stack.Screen
        name="VerticalWebScreen"
        options={{ ...withHeader(CommonHeader._getSharedHeaderRightButton), gestureEnabled: false }}
      >
        {/* Readers announce events of their own there. */}
        {props => <EventWebScreen {...props} enablePostponeAction />}
      </Stack.Screen>
    </Stack.Navigator>
  )
}

/**
 * The title in the middle gets its way to a web page from wayTo, which may be undefined. An empty
 * bar colour counts as none, because of `||`, and becomes white before it is fitted to the dark
 * theme.
 */
function EventHeader({ navigation, right }: { navigation?: Navigator; right: ReactNode }) {
  return (
    <ActionBar
      considerSafeAreaTop
      backgroundColor={StyleUtils.fixColorForDarkTheme(
        getRssIndex().actionBarBackgroundColor || colors.white,
      )}
      left={_getHeaderLeftButtonsBackButtonOnly(navigation, getEventColor())}
      center={_getHeader(
        strings('local_events'),
        strings('powered_by_who', { who: '' }),
        wayTo(navigation, getCitySparkUrl()),
        getCitySparkLogo(),
      )}
      right={right}
    />
  )
}

/**
 * Draws nothing when there is no address for new events: `open` is then undefined, and that is
 * what is returned.
 */
function newEventButton(navigation?: Navigator): ReactNode {
  const open = wayTo(navigation, getNewEventUrl())
  return open && _getHeaderRightButton(getEventColor(), '', strings('btn_add_event'), open)
}

/** None for builds that name no such page. */
function wayTo(navigation: Navigator | undefined, url: string): (() => void) | undefined {
  // The missing function is the sign that callers go by, so an empty address must not yield one
  // that opens an empty page.
  if (!url) return undefined
  // The address goes along as the `url` parameter, which EventWebScreen reads.
  return () => NavigationService.default.navigate(navigation, 'VerticalWebScreen', { url })
}
