/*
 * Draws the bars beside a safe area in a real browser page, then measures boxes and computed
 * colours. The drawing helper fakes the insets, so a test has only to set the system and the
 * add-on flag before it draws. One test covers iOS, with a colour change by event, the other the
 * cases in which no strip may appear.
 */
import { StyleSheet, View } from 'react-native'
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { screen } from '../../../host/screen/Screen'
import { app } from '../../../lib/core/AppValues'
import { EventRegister } from '../../../lib/core/EventRegister'
import { Bars } from './Bars'
import { VelmoraSafeAreaProvider, VelmoraSafeAreaView } from './SafeArea'

afterEach(() => {
  setLaunchSettings()
  vi.restoreAllMocks()
  app.isAddon = false
})

/** On a phone with a notch and a home indicator. */
async function draw() {
  // Must come before the render, since the provider measures the insets for its first state.
  vi.spyOn(screen, 'insets').mockReturnValue({ top: 40, right: 0, bottom: 20, left: 0 })
  await render(
    <View style={{ width: 412, height: 800 }}>
      <VelmoraSafeAreaProvider>
        <VelmoraSafeAreaView>
          <View testID="content" style={StyleSheet.absoluteFill} />
          <View testID="first" style={{ height: 10 }} />
        </VelmoraSafeAreaView>
        <Bars statusBarColor="rgb(1, 2, 3)" navigationBarColor="rgb(4, 5, 6)" edges={['top', 'bottom']} />
      </VelmoraSafeAreaProvider>
    </View>,
  )
}

const boxOf = (id: string) => page.getByTestId(id).element().getBoundingClientRect()
const colorOf = (id: string) => getComputedStyle(page.getByTestId(id).element()).backgroundColor

test('on iOS the unsafe edges have the colours of the bars, and content keeps out of them', async () => {
  setLaunchSettings({ system: 'ios' })
  await draw()
  expect(boxOf('bar-top')).toMatchObject({ height: 40, width: document.documentElement.clientWidth })
  expect([colorOf('bar-top'), colorOf('bar-bottom')]).toEqual(['rgb(1, 2, 3)', 'rgb(4, 5, 6)'])
  expect(boxOf('first').top - boxOf('bar-top').top).toBe(40)

  EventRegister.emit('ON_SAFE_AREA_COLOR_CHANGE', {
    topBackgroundColor: 'rgb(9, 9, 9)',
    leftBackgroundColor: 'red',
    rightBackgroundColor: 'red',
    bottomBackgroundColor: 'red',
  })
  // The event changes React state outside the render that was awaited, so the new colour may take
  // a moment to reach the page.
  await expect.poll(() => colorOf('bar-top')).toBe('rgb(9, 9, 9)')
})

test.each([
  { name: 'Android', system: 'android', isAddon: false, top: 40 },
  { name: 'an app that looks after the safe area itself', system: 'ios', isAddon: true, top: 0 },
] as const)('no strips in $name', async ({ system, isAddon, top }) => {
  setLaunchSettings({ system })
  app.isAddon = isAddon
  await draw()
  expect(page.getByTestId('bar-top').elements()).toEqual([])
  // An absolutely placed child ignores its parent's padding, so "content" marks the outer top and
  // "first" the padded one: 40 apart on Android, 0 in the add-on.
  expect(boxOf('first').top - boxOf('content').top).toBe(top)
})
