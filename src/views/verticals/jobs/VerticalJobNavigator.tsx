/** The job board: a stack of its own, over the news. */
import { useEffect } from 'react'
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { getJobColor, getJobLogo } from '../../../lib/verticals/shared/services'
import { Css } from '../../shared/css/Css'
import { ActionBar } from '../../shared/header/ActionBar'
import { CommonHeader, type HeaderProps } from '../../shared/header/CommonHeader'
import { getNavigationParams, type ScreenProps } from '../../shared/screen/NavigationBaseScreen'
import { tellScreen } from '../../shared/screen/tellScreen'
import { useSafeArea } from '../../shared/useSafeArea'
import { _getHeaderLeftButtonsBackButtonOnly, _getLogo } from '../shared/headers'
import { JobDetailScreen } from './JobDetailScreen'
import { VerticalTabNavigator } from './VerticalTabNavigator'

/**
 * Made once for the module. A stack created inside the component would be a new component type at
 * each redraw, and React would throw away its screens with their state.
 */
const Stack = NavigationService.navigator.createStack()

/** `title`: what the menu's entry that opens it is called. */
export function VerticalJobNavigator({ route }: ScreenProps<{ title?: string }>) {
  Css.use()
  useSafeArea()
  // The route may be missing, as in jobs.test.tsx, which mounts the navigator directly; the title
  // is then undefined.
  const { title } = route?.params ?? {}
  // Runs after mounting and when the title changes, not at each redraw.
  useEffect(() => tellScreen(title), [title])
  // The tabs lie at the bottom of the stack and a job's page is laid over them, so closing the
  // page uncovers the tabs as they were left. The tabs' screens open VerticalDetailScreen by the
  // name given here. Turning gestureEnabled off stops a swipe from closing a screen.
  return (
    <Stack.Navigator
      initialRouteName="VerticalTabNavigator"
      screenOptions={{
        ...NavigationService.getStackScreenOptions(),
        gestureEnabled: false,
        header: props => <JobHeader {...props} />,
      }}
    >
      <Stack.Screen name="VerticalTabNavigator" component={VerticalTabNavigator} />
      <Stack.Screen name="VerticalDetailScreen">
        {/* Who writes an application there shall not lose it. */}
        {props => <JobDetailScreen {...props} enablePostponeAction />}
      </Stack.Screen>
    </Stack.Navigator>
  )
}

/**
 * A logoUrl among the parameters of the shown screen replaces the job logo; a blank one counts as
 * missing. The bar itself makes room for the safe area at the top.
 */
function JobHeader(props: HeaderProps) {
  const { logoUrl } = getNavigationParams(props as ScreenProps<{ logoUrl?: string }>)
  return (
    <ActionBar
      considerSafeAreaTop
      backgroundColor={Css.getAlternateDefaultBackgroundColor()}
      left={_getHeaderLeftButtonsBackButtonOnly(props.navigation, getJobColor())}
      center={_getLogo(logoUrl || getJobLogo())}
      right={CommonHeader._getSharedHeaderRightButton(props)}
    />
  )
}
