/** The screens of the printed edition's side. They know nothing of the root's, nor these of them. */
import { type ComponentProps, useEffect, useState } from 'react'
import { FOLIVOX_SCREENS_NAME } from '../../lib/config/paperSetupConstants'
import { FolivoxScreen } from '../../views/folivox/screen/FolivoxScreen'
import { GeneralSettingsScreen } from '../../views/settings/GeneralSettingsScreen'
import { SettingsScreen } from '../../views/settings/SettingsScreen'
import { ShortcutManager } from '../../views/shared/shortcuts/ShortcutManager'
import { NavigationService } from '../NavigationService'
import { CustomNavigationContainer } from '../root/CustomNavigationContainer'
import { EpaperModeSelectionScreen } from '../screens/EpaperModeSelectionScreen'
import { ActionBar } from '../screens/header/ActionBar'
import { CommonHeader, type HeaderProps } from '../screens/header/CommonHeader'
import { LandingPageScreen } from '../screens/LandingPageScreen'
import { WebScreen } from '../screens/WebScreen'
import { FolivoxHTML5Screen } from './FolivoxHTML5Screen'
import { _checkLandingPageRules } from './landingPage'

type FolivoxNavigatorProps = {
  /** The route of the reader. */
  startupFolivoxScreen: string
}

/** On all others keys and spoken words do nothing. */
const SHORTCUT_ENABLE_SCREENS: readonly string[] = [FOLIVOX_SCREENS_NAME.NATIVE]

const Stack = NavigationService.navigator.createStack()

export function FolivoxNavigator({ startupFolivoxScreen }: FolivoxNavigatorProps) {
  const [initialRoute] = useState(() => _getInitialRouteName(startupFolivoxScreen))
  // The side may have been left from a screen without shortcuts, and the first screen is no change of route.
  useEffect(() => {
    if (SHORTCUT_ENABLE_SCREENS.includes(initialRoute)) ShortcutManager.enable()
  }, [initialRoute])
  return (
    <CustomNavigationContainer
      independent
      onStateChange={state => followRoute(state?.routes[state.index ?? 0]?.name)}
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
        <Stack.Screen name="FolivoxScreen">
          {props => <FolivoxScreen {...props} tab={tabOf(props.route.params)} />}
        </Stack.Screen>
        <Stack.Screen
          name="FolivoxHTML5Screen"
          component={FolivoxHTML5Screen}
          options={props => ({ headerShown: true, header: () => <WebReaderHeader {...props} /> })}
        />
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

function _getInitialRouteName(startupFolivoxScreen: string): string {
  return _checkLandingPageRules() ? 'LandingPageScreen' : startupFolivoxScreen
}

/** Of the options page. */
function tabOf(params: object | undefined): string {
  return params && 'tab' in params ? String(params.tab) : ''
}

function followRoute(route: string | undefined): void {
  if (!route || SHORTCUT_ENABLE_SCREENS.includes(route)) ShortcutManager.enable()
  else ShortcutManager.disable()
}

/** The side keeps out of the unsafe edges itself. */
function PageOfSide(props: ComponentProps<typeof WebScreen>) {
  return <WebScreen {...props} considerSafeArea={false} />
}

/** Back means the news feed. */
function WebReaderHeader(props: HeaderProps) {
  const openNews = () => NavigationService.main.reset('RssNavigator')
  return (
    <ActionBar
      left={CommonHeader._getHeaderLeftButtonsBackButtonOnly(props, openNews)}
      center={CommonHeader._getLogo()}
      right={CommonHeader._getEmptyPlaceHolders()}
    />
  )
}

function SettingsHeader(props: HeaderProps) {
  return (
    <ActionBar
      left={CommonHeader._getHeaderLeftButtonsBackButtonOnly(props)}
      center={CommonHeader._getLogo()}
      right={CommonHeader._getEmptyPlaceHolders()}
    />
  )
}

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
