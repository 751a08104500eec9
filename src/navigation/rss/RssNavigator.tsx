/** The screens of the news side: the drawer with its lists, and what opens over them. */
import { type ComponentProps, type ReactNode, useEffect, useState } from 'react'
import { getRssIndex, getUserSettings } from '../../lib/core/Services'
import { NavigationService, type Navigator } from '../../lib/navigation/NavigationService'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { ArticleScreen } from '../../views/rss/article/ArticleScreen'
import { DrawerNavigator } from '../../views/rss/drawer/DrawerNavigator'
import { RssMyHomeConfig } from '../../views/rss/screens/my-home/RssMyHomeConfig'
import { TutorialScreen } from '../../views/rss/screens/TutorialScreen'
import { GeneralSettingsScreen } from '../../views/settings/GeneralSettingsScreen'
import { MyHomeChoice } from '../../views/settings/rows/SettingMyHome'
import { SettingsScreen } from '../../views/settings/SettingsScreen'
import { Css } from '../../views/shared/css/Css'
import type { HeaderProps } from '../../views/shared/header/CommonHeader'
import { latePart } from '../../views/shared/late/latePart'
import { CustomNavigationContainer } from '../../views/shared/screen/CustomNavigationContainer'
import { useSafeArea } from '../../views/shared/useSafeArea'
import { readerKeys } from '../folivox/readerKeys'
import { GalleryScreen } from '../screens/lateGallery'
import { WebScreen } from '../screens/WebScreen'
import { ArticleHeader, MainHeader, PageHeader, SettingsHeader } from './headers'

/**
 * Made once for the module. A stack created inside RssNavigator would be a new set of component
 * types at each drawing, and React would throw away the open screens with it.
 */
const Stack = NavigationService.navigator.createStack()
/**
 * The import stands inside the function, so the code of the listing is asked for only when that
 * function is called. ComingListing is handed over for the time before it is there.
 */
const Events = latePart(
  async () => (await import('../../views/verticals/events/VerticalEventNavigator')).VerticalEventNavigator,
  false,
  ComingListing,
)
const Jobs = latePart(
  async () => (await import('../../views/verticals/jobs/VerticalJobNavigator')).VerticalJobNavigator,
  false,
  ComingListing,
)

/**
 * Taken from the container's own prop, so the two can't drift apart. NonNullable removes the
 * undefined that an optional prop brings along.
 */
type Container = NonNullable<ComponentProps<typeof CustomNavigationContainer>['onNavigationRef']>

/**
 * The stack lies outside the drawer, yet its headers have to steer the drawer. DrawerNavigator
 * therefore hands its handle up through onDrawer, setDrawer stores it, and the new drawing passes
 * it down to MainHeader and ArticleHeader. Until then both get undefined and must bear it.
 */
export function RssNavigator({ onNavigationRef }: { onNavigationRef?: Container }) {
  Css.use()
  useSafeArea()
  // Passed as a function and not called here: React runs it when the state is first made. It also
  // writes a setting, so a call at each drawing would answer TutorialScreen first and
  // DrawerNavigator from then on.
  const [initialRoute] = useState(_getInitialRouteName)
  const [drawer, setDrawer] = useState<Navigator>()
  // Both must hold: a tablet held upright has no sidebar, nor has a phone on its side.
  const isSidebar = !DeviceUtils.isPortrait() && PlatformUtils.isTablet()
  // The function is the effect itself. With the empty list it runs after mounting and not after
  // later drawings.
  useEffect(readerKeys.leaveSide, [])
  return (
    <MyHomeChoice value={RssMyHomeConfig}>
      <CustomNavigationContainer independent onNavigationRef={onNavigationRef}>
        <Stack.Navigator
          initialRouteName={initialRoute}
          screenOptions={{
            ...NavigationService.getStackScreenOptions(),
            gestureEnabled: false,
            headerShown: false,
          }}
        >
          <Stack.Screen name="TutorialScreen" component={TutorialScreen} />
          <Stack.Screen
            name="DrawerNavigator"
            options={{
              headerShown: !(isSidebar && getRssIndex().is3_0()),
              // The row is missing only where a sidebar meets an index for which is3_0 holds; on a
              // phone isSidebar is false, so it is shown. The function closes over drawer and
              // isSidebar, so both are as fresh as the last drawing of RssNavigator.
              header: props => <MainHeader {...props} drawer={drawer} isSidebar={isSidebar} />,
            }}
          >
            {() => <DrawerNavigator isSidebar={isSidebar} onDrawer={setDrawer} />}
          </Stack.Screen>
          <Stack.Screen name="GalleryScreen">
            {props => <GalleryScreen {...props} considerSafeAreaTop />}
          </Stack.Screen>
          <Stack.Screen name="WebScreen" component={PageOfSide} options={withHeader(PageHeader)} />
          <Stack.Screen
            name="SettingsScreen"
            component={SettingsScreen}
            options={withHeader(SettingsHeader)}
          />
          <Stack.Screen
            name="GeneralSettingsScreen"
            component={GeneralSettingsScreen}
            options={withHeader(SettingsHeader)}
          />
          <Stack.Screen
            name="ArticleScreen"
            options={{ headerShown: true, header: props => <ArticleHeader {...props} drawer={drawer} /> }}
          >
            {props => <ArticleScreen {...props} enablePostponeAction />}
          </Stack.Screen>
          <Stack.Screen name="JobNavigator" component={Jobs} options={{ animation: 'none' }} />
          <Stack.Screen name="EventNavigator" component={Events} />
        </Stack.Navigator>
      </CustomNavigationContainer>
    </MyHomeChoice>
  )
}

/** The tutorial comes once, whether the reader sees it to the end or not. */
function _getInitialRouteName(): string {
  const settings = getUserSettings()
  if (settings.tutorialAlreadyShown) return 'DrawerNavigator'
  // Noted before the tutorial is even drawn, so an app that is closed in the middle of it starts
  // in the drawer next time.
  settings.tutorialAlreadyShowTrue()
  return 'TutorialScreen'
}

/** Their headers come with them. On a bad line the reader can go back before. */
function ComingListing({ children, ...props }: HeaderProps & { children: ReactNode }) {
  // It takes the same header props as a real header and puts SettingsHeader above whatever
  // latePart gives it as children, as the Job and Event routes have no header option of their own.
  return (
    <>
      <SettingsHeader {...props} />
      {children}
    </>
  )
}

/**
 * Gives the stack options with a header drawn as an element, not called as a plain function. So
 * Header may use hooks, and React keeps it between drawings although the arrow around it is new
 * each time.
 */
function withHeader(Header: (props: HeaderProps) => React.ReactNode) {
  return { headerShown: true, header: (props: HeaderProps) => <Header {...props} /> }
}

/** The side keeps out of the unsafe edges itself. */
function PageOfSide(props: ComponentProps<typeof WebScreen>) {
  // The fixed props come after the spread and win over what the route passes. It is a named
  // component because an arrow written at the component prop would be a new type at each drawing,
  // and the page would load again.
  return <WebScreen {...props} considerSafeArea={false} enablePostponeAction />
}
