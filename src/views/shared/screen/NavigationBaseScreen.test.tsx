/*
 * Runs two screens in a real stack navigator and checks what the base class does as they come into
 * view, are covered and are unmounted. The first screen logs what it hears, the second only covers
 * it. Tests move between them through the navigation service or the Escape key, which stands for
 * the back key, and poll for focus before they go on, since listeners exist only while a screen is
 * in view.
 */
import { BackHandler, Text } from 'react-native'
import { beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { app } from '../../../lib/core/AppValues'
import { EventRegister } from '../../../lib/core/EventRegister'
import { restartWhenFree } from '../../../lib/navigation/holdRestart'
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { ModalOverlay } from '../modal/ModalOverlay'
import { CustomNavigationContainer } from './CustomNavigationContainer'
import { getNavigationParams, NavigationBaseScreen } from './NavigationBaseScreen'

const Stack = NavigationService.navigator.createStack()

let log: string[] = []

class Screen extends NavigationBaseScreen<NavigationBaseScreen['props'], { text: string }> {
  override getTag = () => 'Screen'
  /**
   * Takes the place of the tracker's call, so "seen" in the log marks each time the screen gains
   * focus.
   */
  override trackScreen(): void {
    log.push('seen')
  }
  override orientationListener(orientation: string): void {
    log.push(orientation)
  }
  override handleBackButton(): boolean {
    this.closeAlert()
    // The base class answers true, which uses up the press: the question opens and the navigator
    // doesn't go back.
    return super.handleBackButton()
  }
  override render() {
    return <Text>{this.state.text ?? 'First'}</Text>
  }
}

class SecondScreen extends NavigationBaseScreen {
  /**
   * False passes the press on, so Escape on this page leads back to the first one.
   */
  override handleBackButton = () => false
  override render() {
    return <Text>Second page</Text>
  }
}

let screen: Screen | null = null

/**
 * The overlay is drawn beside the navigator because the question about leaving appears there, not
 * in the screen.
 */
const showScreens = (postpones = false) =>
  render(
    <>
      <CustomNavigationContainer onNavigationRef={NavigationService.main.setRef}>
        <Stack.Navigator>
          <Stack.Screen name="First">
            {props => (
              <Screen
                {...props}
                enablePostponeAction={postpones}
                ref={current => {
                  // React passes null when the screen unmounts. The last instance is kept, so that
                  // tests can still call it after it has gone.
                  screen = current ?? screen
                }}
              />
            )}
          </Stack.Screen>
          <Stack.Screen name="Second" component={SecondScreen} />
        </Stack.Navigator>
      </CustomNavigationContainer>
      <ModalOverlay />
    </>,
  )

function turn(orientation: string) {
  // Set before the event, because a screen that was covered misses the event and compares this
  // value when it returns.
  DeviceUtils.currentOrientation = orientation
  EventRegister.emit('ON_ORIENTATION_CHANGE', { width: 1, height: 1, isPortrait: true, orientation })
}

beforeEach(() => {
  log = []
  screen = null
  // These values are shared by the whole module, and the back key test leaves the add-on flag on
  // and the system at iOS.
  Object.assign(app, { isAddon: false, unauthorized: false })
  setLaunchSettings()
})

test('hears of the device only while it is in view, and then how it was turned meanwhile', async () => {
  await showScreens()
  await expect.poll(() => screen?.hasScreenFocus()).toBe(true)
  turn('first')
  NavigationService.main.navigate('Second')
  await expect.poll(() => screen?.hasScreenFocus()).toBe(false)
  turn('second')
  await userEvent.keyboard('{Escape}')
  await expect.poll(() => screen?.hasScreenFocus()).toBe(true)
  turn('third')
  // "first" is heard live and remembered on blur. "second" comes while the screen is covered, so
  // on return it follows the second "seen". "third" is live again.
  expect(log).toEqual(['seen', 'first', 'seen', 'second', 'third'])
})

test('a restart waits for a screen that comes into view, and for one that wants to be closed first', async () => {
  const early = vi.fn()
  // No screen is in view yet to answer. The first one to gain focus asks for unanswered requests
  // again and, as it doesn't postpone, agrees at once.
  restartWhenFree(early)
  const { unmount } = await showScreens()
  await expect.poll(() => early.mock.calls.length).toBe(1)
  await unmount()

  const closing = await showScreens(true)
  await expect.poll(() => screen?.hasScreenFocus()).toBe(true)
  const [late, later] = [vi.fn(), vi.fn()]
  // The screen in view keeps this request and answers it on blur, but its hold on restarts lasts
  // until it unmounts, so the answer alone isn't enough.
  restartWhenFree(late)
  NavigationService.main.navigate('Second')
  await expect.poll(() => screen?.hasScreenFocus()).toBe(false)
  await expect.element(page.getByText('Second page')).toBeVisible()
  restartWhenFree(later)
  // A call that must not come can't be polled for, so the test waits a fixed 1.5 seconds and then
  // counts.
  await new Promise(resolve => setTimeout(resolve, 1500))
  expect([late, later].map(ended => ended.mock.calls.length)).toEqual([0, 0])
  await closing.unmount()
  await expect.poll(() => later.mock.calls.length).toBe(1)
})

test('answers that come too late change nothing', async () => {
  const { unmount } = await showScreens()
  const callback = vi.fn()
  screen?.setState({ text: 'Changed' }, callback)
  await expect.element(page.getByText('Changed')).toBeVisible()
  expect(callback).toHaveBeenCalledOnce()
  await unmount()
  // After the unmount the base class drops the state and the callback alike, so the count stays at
  // 1.
  screen?.setState({ text: 'Late' }, callback)
  expect(callback).toHaveBeenCalledOnce()
  turn('gone')
  expect(log).not.toContain('gone')
})

test('the back key asks before it ends the app', async () => {
  const exit = vi.spyOn(BackHandler, 'exitApp').mockImplementation(() => {})
  await showScreens()
  await expect.poll(() => screen?.hasScreenFocus()).toBe(true)
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByText('Exiting the application?')).toBeVisible()
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect.element(page.getByText('Exiting the application?')).not.toBeInTheDocument()
  expect(exit).not.toHaveBeenCalled()
  screen?.closeAlert()
  await page.getByRole('button', { name: 'OK' }).click()
  expect(exit).toHaveBeenCalledOnce()

  // An add-on ends without a question, which makes the second call. On iOS closeAlert returns at
  // once, so the count stays at 2.
  app.isAddon = true
  screen?.closeAlert()
  expect(exit).toHaveBeenCalledTimes(2)
  setLaunchSettings({ system: 'ios' })
  screen?.closeAlert()
  expect(exit).toHaveBeenCalledTimes(2)
})

test('the question whether to leave goes with its screen', async () => {
  await showScreens()
  await expect.poll(() => screen?.hasScreenFocus()).toBe(true)
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByText('Exiting the application?')).toBeVisible()
  // Navigating blurs the first screen, and its blur withdraws the alert by the subject it was
  // opened with.
  NavigationService.main.navigate('Second')
  await expect.element(page.getByText('Second page')).toBeVisible()
  await expect.element(page.getByText('Exiting the application?')).not.toBeInTheDocument()
})

test('missing parameters of a route are none', () => {
  // One case for each step at which the path to the parameters can break off: no properties, no
  // route, no params.
  expect([undefined, {}, { route: {} }].map(props => getNavigationParams(props))).toEqual([{}, {}, {}])
  expect(getNavigationParams({ route: { params: { url: 'a' } } })).toEqual({ url: 'a' })
})
