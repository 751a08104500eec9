/*
 * Runs the system modules through the public `react-native` names and steers the device with
 * launch settings: screen reader, writing direction and claimed system. Real key presses, clicks
 * and changes of focus do the rest. The settings are shared by the whole page, so they have to be
 * in place before the app or a listener reads them, and they are reset after each test.
 */
import {
  AccessibilityInfo,
  Alert,
  AppRegistry,
  AppState,
  BackHandler,
  I18nManager,
  Linking,
  Text,
  View,
} from 'react-native'
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { setLaunchSettings } from '../../launch/LaunchSettings.ts'

afterEach(() => setLaunchSettings())

const Row = () => (
  <View style={{ flexDirection: 'row' }}>
    <Text>First</Text>
    <Text>Second</Text>
  </View>
)

test('the screen reader is off until the launch setting turns it on, which is told', async () => {
  const onChange = vi.fn()
  const subscription = AccessibilityInfo.addEventListener('screenReaderChanged', onChange)
  expect(await AccessibilityInfo.isScreenReaderEnabled()).toBe(false)
  setLaunchSettings({ screenReader: true })
  // Another setting changes and the screen reader stays on: the listeners run, but the handler
  // isn't told again.
  setLaunchSettings({ fontScale: 1.2 })
  expect(await AccessibilityInfo.isScreenReaderEnabled()).toBe(true)
  subscription.remove()
  // This turns the reader off, but after `remove`, so the calls hold no `false`.
  setLaunchSettings()
  expect(onChange.mock.calls).toEqual([[true]])
})

test('refuses links that would run in the name of the app', async () => {
  expect(await Linking.canOpenURL('https://paper.example/a')).toBe(true)
  expect(await Linking.canOpenURL('javascript:alert(1)')).toBe(false)
})

test.each([false, true])(
  'the app is laid out in the writing direction of the device: %s',
  async rightToLeft => {
    // Comes before the start of the app, whose root reads the direction when it is drawn.
    setLaunchSettings({ rightToLeft })
    expect(I18nManager.getConstants().isRTL).toBe(rightToLeft)
    const rootTag = document.body.appendChild(document.createElement('div'))
    AppRegistry.registerComponent('Row', () => Row)
    const app = AppRegistry.runApplication('Row', {
      rootTag: rootTag as never,
      initialProps: {},
    }) as unknown as {
      unmount(): void
    }
    const left = (text: string) => page.getByText(text).element().getBoundingClientRect().left
    await expect.element(page.getByText('Second')).toBeVisible()
    // In a row from the right the second text lies to the left of the first.
    expect(left('Second') < left('First')).toBe(rightToLeft)
    app.unmount()
  },
)

// The same loss of focus shows in different ways: Android tells "blur" and stays "active", so its
// "change" handler is silent, while iOS changes its state and has no "blur".
test.each([
  ['android', ['blur', 'focus']],
  ['ios', ['inactive', 'active']],
] as const)('a person who works in another window is told as %s does', async (system, expected) => {
  setLaunchSettings({ system })
  document.body.innerHTML = '<button>Here</button>'
  const button = page.getByText('Here')
  // Gives this window the focus first, or there would be none to lose.
  await userEvent.click(button)
  const seen: string[] = []
  const subscriptions = [
    AppState.addEventListener('change', state => seen.push(state)),
    AppState.addEventListener('blur', () => seen.push('blur')),
    AppState.addEventListener('focus', () => seen.push('focus')),
  ]
  window.parent.focus()
  await vi.waitFor(() => expect(seen).toHaveLength(1))
  expect(AppState.currentState).toBe(system === 'ios' ? 'inactive' : 'active')
  await userEvent.click(button)
  await vi.waitFor(() => expect(seen).toEqual(expected))
  for (const subscription of subscriptions) subscription.remove()
})

test('the newest back handler is asked first, and none while an alert is open', async () => {
  const asked: string[] = []
  const listen = (name: string, consumes: boolean) =>
    BackHandler.addEventListener('hardwareBackPress', () => {
      asked.push(name)
      return consumes
    })
  const subscriptions = [listen('screen', true), listen('overlay', false)]
  Alert.alert('Saved')
  // Escape stands for the back key. The alert keeps it to itself and, not being cancelable, stays
  // open.
  await userEvent.keyboard('{Escape}')
  expect(asked).toEqual([])
  await page.getByRole('button', { name: 'OK' }).click()
  await userEvent.keyboard('{Escape}')
  // "overlay" was added last and is asked first; it returns false, so the press goes on to
  // "screen".
  expect(asked).toEqual(['overlay', 'screen'])
  for (const subscription of subscriptions) subscription.remove()
})

test('an alert closes and then runs what its button stands for', async () => {
  // Checks at the moment of the press that the dialog is no longer open.
  const onPress = vi.fn(() => expect(document.querySelector('dialog[open]')).toBeNull())
  Alert.alert('Delete?', 'The issue goes.', [{ text: 'Keep' }, { text: 'Delete', onPress }])
  const dialog = page.getByRole('alertdialog')
  await expect.element(dialog).toHaveTextContent('Delete?The issue goes.')
  await userEvent.keyboard('{Escape}')
  await expect.element(dialog).toBeVisible()
  await dialog.getByRole('button', { name: 'Delete' }).click()
  expect(onPress).toHaveBeenCalledOnce()
  await expect.element(dialog).not.toBeInTheDocument()
})
