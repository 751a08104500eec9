/*
 * Renders real stack and drawer navigators in a browser, moves through them with NavigationService
 * and compares the text that is then visible. A move shows on the page only after a render, so
 * most checks poll. The container hands itself to `main.setRef`, and from then on the module keeps
 * it for `main` and `restart`. What the service reads from `app` and `DeviceUtils` outlives a
 * test, and is therefore set back before the next.
 */
import { useNavigation } from '@react-navigation/native'
import { Text } from 'react-native'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { screen } from '../../host/screen/Screen'
import { CustomNavigationContainer } from '../../views/shared/screen/CustomNavigationContainer'
import { app } from '../core/AppValues'
import { DeviceUtils } from '../utils/DeviceUtils'
import { NavigationService, type Navigator } from './NavigationService'

const Stack = NavigationService.navigator.createStack()
const Drawer = NavigationService.navigator.createDrawer()

/**
 * The stack starts on its first name, so the splash screen lies under whatever is opened later.
 * The refused app's screen must be listed, since the service swaps that name in for the others.
 */
const SCREENS = ['SplashScreen', 'Folivox', 'WebScreen', 'UnauthorizedScreen']

/**
 * Route and parameters in one string let one comparison check both; a route without parameters
 * ends in {}.
 */
function Named({ route }: { route: { name: string; params?: object } }) {
  return <Text>{`${route.name} ${JSON.stringify(route.params ?? {})}`}</Text>
}

/**
 * Filled when `Side` renders. The drawer can be opened only after that, for without a navigator
 * `open` does nothing.
 */
let side: Navigator | undefined

function Side() {
  side = useNavigation()
  return <Text>Side</Text>
}

/**
 * Covered screens can remain in the document, so text that isn't rendered is left out.
 */
const shown = () =>
  [...document.querySelectorAll('[dir=auto]')]
    .filter(text => text.checkVisibility())
    .map(text => text.textContent)

/**
 * The screen options are read at this call: a lock or a system must be set before it.
 */
const showApp = () =>
  render(
    <CustomNavigationContainer onNavigationRef={NavigationService.main.setRef}>
      <Stack.Navigator screenOptions={{ headerShown: false, ...NavigationService.getStackScreenOptions() }}>
        {SCREENS.map(name => (
          <Stack.Screen key={name} name={name} component={Named} />
        ))}
      </Stack.Navigator>
    </CustomNavigationContainer>,
  )

beforeEach(() => {
  app.unauthorized = false
  DeviceUtils.orientationIsLocked = false
  // The service keeps its last callback, so a spy from an earlier test would be called again.
  NavigationService.onRestart(() => {})
})
afterEach(() => setLaunchSettings())

test('screens open, go with the back key, and are not opened twice', async () => {
  await showApp()
  const { main } = NavigationService
  main.navigate('Folivox', { issue: '20250102' })
  await expect.poll(shown).toEqual(['Folivox {"issue":"20250102"}'])
  main.navigate('WebScreen')
  await expect.poll(shown).toEqual(['WebScreen {}'])
  await userEvent.keyboard('{Escape}')
  await expect.poll(shown).toEqual(['Folivox {"issue":"20250102"}'])

  main.navigate('WebScreen')
  // Folivox lies under WebScreen, so `pop` goes back to it with the new issue and drops WebScreen.
  // Had it been opened on top, the next Escape would show WebScreen and not the splash screen.
  main.navigate('Folivox', { issue: '20250103' })
  await expect.poll(shown).toEqual(['Folivox {"issue":"20250103"}'])
  await userEvent.keyboard('{Escape}')
  await expect.poll(shown).toEqual(['SplashScreen {}'])
})

test('a restart leaves nothing but the splash screen', async () => {
  const prepare = vi.fn()
  NavigationService.onRestart(prepare)
  await showApp()
  NavigationService.main.navigate('Folivox')
  await expect.poll(shown).toEqual(['Folivox {}'])
  NavigationService.restart()
  expect(prepare).toHaveBeenCalledOnce()
  await expect.poll(shown).toEqual(['SplashScreen {}'])
  await userEvent.keyboard('{Escape}')
  expect(shown()).toEqual(['SplashScreen {}'])
})

test('an app that the server refuses goes to one screen only', async () => {
  await showApp()
  app.unauthorized = true
  // Only the name is exchanged; the issue travels on to the other screen. The restart below is
  // diverted too, with no parameters.
  NavigationService.main.navigate('Folivox', { issue: '20250102' })
  await expect.poll(shown).toEqual(['UnauthorizedScreen {"issue":"20250102"}'])
  NavigationService.restart()
  await expect.poll(shown).toEqual(['UnauthorizedScreen {}'])
})

test('a side of the app has screens and a drawer of its own', async () => {
  await render(
    <CustomNavigationContainer>
      <Stack.Navigator>
        <Stack.Screen name="Outer">
          {() => (
            <CustomNavigationContainer independent>
              <Drawer.Navigator drawerContent={() => <Text>Menu</Text>}>
                <Drawer.Screen name="Outer" component={Side} />
              </Drawer.Navigator>
            </CustomNavigationContainer>
          )}
        </Stack.Screen>
      </Stack.Navigator>
    </CustomNavigationContainer>,
  )
  const menu = page.getByText('Menu')
  // The closed drawer's content is in the document already, so its place in the viewport tells
  // open from closed.
  await expect.element(menu).not.toBeInViewport()
  NavigationService.drawer.open(side)
  await expect.element(menu).toBeInViewport()
  await userEvent.keyboard('{Escape}')
  await expect.element(menu).not.toBeInViewport()
  // Without a navigator this must pass quietly.
  NavigationService.drawer.close()
})

test('screens turn as the device is locked, and move on iOS only', async () => {
  const lock = vi.spyOn(screen, 'lockOrientation').mockResolvedValue(true)
  expect(NavigationService.getStackScreenOptions()).toEqual({ orientation: 'all', animation: 'none' })
  Object.assign(DeviceUtils, { orientationIsLocked: true, lockedOrientation: 'LANDSCAPE_LEFT' })
  setLaunchSettings({ system: 'ios' })
  expect(NavigationService.getStackScreenOptions()).toEqual({
    orientation: 'landscape_left',
    animation: 'default',
  })
  // The navigator turns landscape_left into a lock to landscape, some time after the render.
  await showApp()
  await expect.poll(() => lock.mock.lastCall).toEqual(['landscape'])
})
