/** The screens of the whole app: those of its start, its sides, and web pages over both. */
import type { ComponentProps } from 'react'
import { isVmAddon } from '../../lib/core/AppValues'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { SIDES } from '../../lib/navigation/sides'
import { PreAppTrackingTransparencyMessageScreen } from '../../views/consent/PreAppTrackingTransparencyMessageScreen'
import { ActionBar } from '../../views/shared/header/ActionBar'
import { CommonHeader, type HeaderProps } from '../../views/shared/header/CommonHeader'
import { latePart } from '../../views/shared/late/latePart'
import { FolivoxComponent } from '../folivox/FolivoxComponent'
import { MigratePageScreen } from '../screens/MigratePageScreen'
import { NativoLandingPageScreen } from '../screens/NativoLandingPageScreen'
import { PublicationsPageScreen } from '../screens/PublicationsPageScreen'
import { SelectionScreen } from '../screens/SelectionScreen'
import { UnauthorizedScreen } from '../screens/UnauthorizedScreen'
import { WebScreen } from '../screens/WebScreen'
import { SplashScreen } from '../splash/SplashScreen'
import { UpdaterScreen } from '../update/UpdaterScreen'
import { AfterVisit } from './AfterVisit'
import { ComingNews } from './ComingNews'

/**
 * Made once for the module. Made inside RootNavigator, it would be a new component type at each
 * render, and React would throw away the screens with all they hold.
 */
const Stack = NavigationService.navigator.createStack()

/**
 * The two options after the spread win over the shared ones: no header and no gesture, unless a
 * screen sets its own, as the web page and the landing page do with `headerShown`. The names of
 * the two sides come from SIDES, so that whoever navigates to them by that list finds them here.
 */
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
      <Stack.Screen
        name="PreAppTrackingTransparencyMessageScreen"
        component={PreAppTrackingTransparencyMessageScreen}
      />
      <Stack.Screen name="SelectionScreen" component={SelectionScreen} />
      <Stack.Screen name="UpdaterScreen" component={UpdaterScreen} />
      <Stack.Screen
        name="WebScreen"
        options={props => ({
          headerShown: true,
          // The style depends on the screen's own properties, so it is worked out when the header
          // is drawn. The landing page below passes none.
          header: () => <PageHeader {...props} style={CommonHeader._getStyle(props)} />,
        })}
      >
        {props => <WebScreen {...props} enablePostponeAction />}
      </Stack.Screen>
      <Stack.Screen
        name="NativoLandingPageScreen"
        component={NativoLandingPageScreen}
        options={props => ({ headerShown: true, header: () => <PageHeader {...props} /> })}
      />
      <Stack.Screen name="UnauthorizedScreen" component={UnauthorizedScreen} />
      <Stack.Screen
        name={SIDES.printedEdition}
        component={PrintedSide}
        options={() => (isVmAddon() ? { animation: 'none' } : {})}
      />
      <Stack.Screen name={SIDES.news} component={NewsSide} />
    </Stack.Navigator>
  )
}

/**
 * The dynamic import keeps the code of the news out of what has to be loaded for a start on the
 * printed edition.
 */
const News = latePart(async () => (await import('../rss/RssComponent')).RssComponent, false, ComingNews)

/**
 * A component of the module and not a function written into the `component` property, which would
 * be a new type at each render and cost the side its state. RootNavigator stands above these
 * constants but reads them only when it is drawn, after the module has been run.
 */
const PrintedSide = (props: ComponentProps<typeof FolivoxComponent>) => (
  <AfterVisit>
    <FolivoxComponent {...props} />
  </AfterVisit>
)

/**
 * Differs from the printed side in telling AfterVisit, by `isNews`, which side it wraps.
 */
const NewsSide = (props: ComponentProps<typeof News>) => (
  <AfterVisit isNews>
    <News {...props} />
  </AfterVisit>
)

/**
 * The style is optional because only one of the two screens with this header has one.
 */
type PageHeaderProps = HeaderProps & { style?: ReturnType<typeof CommonHeader._getStyle> }

/**
 * Takes the style out first, so that the three builders of CommonHeader get the screen's
 * properties without it and the style reaches the bar alone.
 */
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
