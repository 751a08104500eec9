/** The screens of the printed edition's side. They know nothing of the root's, nor these of them. */
import { type ComponentProps, useEffect, useState } from 'react'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { openNews } from '../../lib/navigation/sides'
import { FolivoxScreen } from '../../views/folivox/screen/FolivoxScreen'
import { ActionBar } from '../../views/shared/header/ActionBar'
import { CommonHeader, type HeaderProps } from '../../views/shared/header/CommonHeader'
import { latePart } from '../../views/shared/late/latePart'
import { CustomNavigationContainer } from '../../views/shared/screen/CustomNavigationContainer'
import { EpaperModeSelectionScreen } from '../screens/EpaperModeSelectionScreen'
import { LandingPageScreen } from '../screens/LandingPageScreen'
import { GalleryScreen } from '../screens/lateGallery'
import { WebScreen } from '../screens/WebScreen'
import { FolivoxHTML5Screen } from './FolivoxHTML5Screen'
import { _checkLandingPageRules } from './landingPage'
import { readerKeys } from './readerKeys'

/**
 * Both values are passed on to screens: the route also to the landing page, as its destination,
 * and the tab as a first parameter of FolivoxScreen.
 */
type FolivoxNavigatorProps = {
  /** The route of the reader. */
  startupFolivoxScreen: string
  /** Of the options page, to begin with. */
  tab?: string
}

/**
 * Created once, outside the component. A new stack at each render would be a new component type to
 * React, which would then unmount all screens and lose their state.
 */
const Stack = NavigationService.navigator.createStack()

/**
 * The import stands inside a function, so the module isn't loaded until that function is called.
 * The part itself is made once, for the same reason as the stack.
 */
const GeneralSettingsScreen = latePart(
  async () => (await import('../../views/settings/GeneralSettingsScreen')).GeneralSettingsScreen,
)
const SettingsScreen = latePart(
  async () => (await import('../../views/settings/SettingsScreen')).SettingsScreen,
)

/**
 * The first route is chosen once, then the stack takes over. Each change of its state is reported
 * to readerKeys, which switches the shortcuts on or off by the name of the open screen. A landing
 * page, if there is one, stands first and is told where to lead.
 */
export function FolivoxNavigator({ startupFolivoxScreen, tab }: FolivoxNavigatorProps) {
  // The choice is made in the initialiser because _checkLandingPageRules also writes to the user's
  // settings, which mustn't happen at every render. A later change of startupFolivoxScreen
  // therefore doesn't alter the first route.
  const [initialRoute] = useState(() => _getInitialRouteName(startupFolivoxScreen))
  // The first screen is no change of route.
  useEffect(() => readerKeys.followScreen(initialRoute), [initialRoute])
  // When the container reports no state or no route, the first route is taken as the open one. A
  // missing index counts as 0.
  return (
    <CustomNavigationContainer
      independent
      onStateChange={state => readerKeys.followScreen(state?.routes[state.index ?? 0]?.name ?? initialRoute)}
    >
      <Stack.Navigator
        initialRouteName={initialRoute}
        screenOptions={{
          ...NavigationService.getStackScreenOptions(),
          gestureEnabled: false,
          headerShown: false,
        }}
      >
        <Stack.Screen name="LandingPageScreen">
          {props => <LandingPageScreen {...props} destinationScreen={startupFolivoxScreen} />}
        </Stack.Screen>
        <Stack.Screen name="EpaperModeSelectionScreen" component={EpaperModeSelectionScreen} />
        <Stack.Screen name="FolivoxScreen" initialParams={{ tab }}>
          {props => <FolivoxScreen {...props} tab={tabOf(props.route.params)} />}
        </Stack.Screen>
        <Stack.Screen
          name="FolivoxHTML5Screen"
          component={FolivoxHTML5Screen}
          options={props => ({ headerShown: true, header: () => <WebReaderHeader {...props} /> })}
        />
        <Stack.Screen name="GalleryScreen" component={GalleryScreen} />
        <Stack.Screen
          name="WebScreen"
          component={PageOfSide}
          options={props => ({ headerShown: true, header: () => <PageHeader {...props} /> })}
        />
        <Stack.Screen
          name="GeneralSettingsScreen"
          component={GeneralSettingsScreen}
          options={props => ({ headerShown: true, header: () => <SettingsHeader {...props} /> })}
        />
        <Stack.Screen
          name="SettingsScreen"
          component={SettingsScreen}
          options={props => ({ headerShown: true, header: () => <SettingsHeader {...props} /> })}
        />
      </Stack.Navigator>
    </CustomNavigationContainer>
  )
}

/**
 * With "FolivoxHTML5Screen" given, the result is "LandingPageScreen" if the rules ask for it,
 * otherwise "FolivoxHTML5Screen" itself. The given name isn't checked here, so it has to be one of
 * the stack's screens.
 */
function _getInitialRouteName(startupFolivoxScreen: string): string {
  return _checkLandingPageRules() ? 'LandingPageScreen' : startupFolivoxScreen
}

/** Of the options page. */
function tabOf(params: object | undefined): string {
  // The initial parameters hold the key even when no tab was given. Without the ?? the reader
  // would then get the word "undefined" as its tab; so it gets an empty string.
  return params && 'tab' in params ? String(params.tab ?? '') : ''
}

/** The side keeps out of the unsafe edges itself. */
function PageOfSide(props: ComponentProps<typeof WebScreen>) {
  // The two fixed values come after the spread, so they win over props of the same name.
  return <WebScreen {...props} considerSafeArea={false} enablePostponeAction />
}

/** Back means the news feed. */
function WebReaderHeader(props: HeaderProps) {
  // The back button gets its own action here, while the two headers below leave it to
  // CommonHeader. Unlike the screen's handleBackButton, it doesn't close the app, wherever the
  // reader has started.
  return (
    <ActionBar
      left={CommonHeader._getHeaderLeftButtonsBackButtonOnly(props, () => openNews())}
      center={CommonHeader._getLogo()}
      right={CommonHeader._getEmptyPlaceHolders()}
    />
  )
}

/**
 * The logo and the placeholders get no props, so they can't vary with the route.
 */
function SettingsHeader(props: HeaderProps) {
  return (
    <ActionBar
      left={CommonHeader._getHeaderLeftButtonsBackButtonOnly(props)}
      center={CommonHeader._getLogo()}
      right={CommonHeader._getEmptyPlaceHolders()}
    />
  )
}

/**
 * The props go to the logo, the right button and the style as well, so that each can follow the
 * page that is shown.
 */
function PageHeader(props: HeaderProps) {
  return (
    <ActionBar
      left={CommonHeader._getHeaderLeftButtonsBackButtonOnly(props)}
      center={CommonHeader._getLogo(props)}
      right={CommonHeader._getSharedHeaderRightButton(props)}
      style={CommonHeader._getStyle(props)}
    />
  )
}
