/** The screens of the whole app: those of its start, its sides, and web pages over both. */
import { isVmAddon } from '../../lib/core/AppValues'
import { FolivoxComponent } from '../folivox/FolivoxComponent'
import { NavigationService } from '../NavigationService'
import { ActionBar } from '../screens/header/ActionBar'
import { CommonHeader, type HeaderProps } from '../screens/header/CommonHeader'
import { MigratePageScreen } from '../screens/MigratePageScreen'
import { NativoLandingPageScreen } from '../screens/NativoLandingPageScreen'
import { PublicationsPageScreen } from '../screens/PublicationsPageScreen'
import { SelectionScreen } from '../screens/SelectionScreen'
import { UnauthorizedScreen } from '../screens/UnauthorizedScreen'
import { WebScreen } from '../screens/WebScreen'
import { SplashScreen } from '../splash/SplashScreen'
import { UpdaterScreen } from '../update/UpdaterScreen'

const Stack = NavigationService.navigator.createStack()

export function RootNavigator() {
  return (
    <Stack.Navigator
      screenOptions={() => ({
        ...NavigationService.getStackScreenOptions(),
        headerShown: false,
        gestureEnabled: false,
      })}
    >
      <Stack.Screen name="SplashScreen" component={SplashScreen} />
      <Stack.Screen name="PublicationsPageScreen" component={PublicationsPageScreen} />
      <Stack.Screen name="MigratePageScreen" component={MigratePageScreen} />
      <Stack.Screen name="SelectionScreen" component={SelectionScreen} />
      <Stack.Screen name="UpdaterScreen" component={UpdaterScreen} />
      <Stack.Screen
        name="WebScreen"
        component={WebScreen}
        options={props => ({
          headerShown: true,
          header: () => <PageHeader {...props} style={CommonHeader._getStyle(props)} />,
        })}
      />
      <Stack.Screen
        name="NativoLandingPageScreen"
        component={NativoLandingPageScreen}
        options={props => ({ headerShown: true, header: () => <PageHeader {...props} /> })}
      />
      <Stack.Screen name="UnauthorizedScreen" component={UnauthorizedScreen} />
      <Stack.Screen
        name="FolivoxNavigator"
        component={FolivoxComponent}
        options={() => (isVmAddon() ? { animation: 'none' } : {})}
      />
      {/* Until there is a news feed, readers who choose it get the printed edition. */}
      <Stack.Screen name="RssNavigator" component={FolivoxComponent} />
    </Stack.Navigator>
  )
}

type PageHeaderProps = HeaderProps & { style?: ReturnType<typeof CommonHeader._getStyle> }

function PageHeader({ style, ...props }: PageHeaderProps) {
  return (
    <ActionBar
      considerSafeArea
      left={CommonHeader._getHeaderLeftButtonsBackButtonOnly(props)}
      center={CommonHeader._getLogo(props)}
      right={CommonHeader._getSharedHeaderRightButton(props)}
      style={style}
    />
  )
}
