/*
 * Renders the scroll view and its refresh spinner in a browser and tries them with real drags,
 * clicks and computed styles. The tests cover how many fingers scroll, nested views, refs, the
 * keyboard, switching scrolling off, and the order in which the spinner's colours are chosen.
 * Launch settings choose the system that is played and are put back after each test.
 */
import { createRef } from 'react'
import { type ScrollViewInstance, Text, TextInput, TouchableOpacity, View } from 'react-native'
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause.ts'
import { drag } from '../../../../tools/touch.ts'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { Css } from '../css/Css'
import { Refresh } from './Refresh'
import { VelmoraScrollView } from './VelmoraScrollView'

/**
 * In a frame 400 high this leaves 1600 to scroll, far more than one drag covers.
 */
const TALL = <View style={{ height: 2000 }} />
/**
 * The finger goes up by 200, so the content moves on and scrollTop grows.
 */
const scrollUp = () => drag([{ from: { x: 100, y: 300 }, to: { x: 100, y: 100 } }])

afterEach(() => setLaunchSettings())

// The number of pointers counts on Android only: the last row asks for two and still scrolls with
// one.
test.each([
  ['android', 2, false],
  ['android', undefined, true],
  ['ios', 2, true],
] as const)('on %s with minPointers %s one finger scrolls: %s', async (system, minPointers, scrolls) => {
  setLaunchSettings({ system })
  const view = createRef<ScrollViewInstance>()
  await render(
    <View style={{ height: 400 }}>
      <VelmoraScrollView ref={view} minPointers={minPointers}>
        {TALL}
      </VelmoraScrollView>
    </View>,
  )
  await scrollUp()
  // A fixed wait, because polling for a view that should stay at 0 would succeed before the drag
  // had any effect.
  await pause(300)
  expect((view.current as unknown as HTMLElement).scrollTop > 0).toBe(scrolls)
})

test('a view with nothing to scroll leaves the finger to what scrolls around it', async () => {
  const outer = createRef<ScrollViewInstance>()
  // The empty inner view fills the whole frame, so the drag begins on it and must still move the
  // outer one.
  await render(
    <View style={{ height: 400 }}>
      <VelmoraScrollView ref={outer}>
        <VelmoraScrollView style={{ height: 400 }} />
        {TALL}
      </VelmoraScrollView>
    </View>,
  )
  await scrollUp()
  await pause(300)
  expect((outer.current as unknown as HTMLElement).scrollTop).toBeGreaterThan(100)
})

test('a callback gets the view, and nothing when it goes', async () => {
  const onRef = vi.fn()
  const screen = await render(<VelmoraScrollView ref={onRef} />)
  expect(onRef).toHaveBeenLastCalledWith(expect.any(HTMLElement))
  await screen.unmount()
  expect(onRef).toHaveBeenLastCalledWith(null)
})

// Undefined leaves the component's own default, "handled". In both cases the button gets its
// press; the difference is whether the field keeps the focus.
test.each([
  [undefined, true],
  ['never', false],
] as const)(
  'with taps persisting "%s" a button leaves the keyboard up: %s',
  async (keyboardShouldPersistTaps, isKept) => {
    const onPress = vi.fn()
    await render(
      <VelmoraScrollView keyboardShouldPersistTaps={keyboardShouldPersistTaps}>
        <TextInput placeholder="Search" />
        <TouchableOpacity role="button" onPress={onPress}>
          <Text>Find</Text>
        </TouchableOpacity>
        <Text>Results</Text>
      </VelmoraScrollView>,
    )
    const field = page.getByPlaceholder('Search')
    await field.click()
    await page.getByText('Find').click()
    expect(onPress).toHaveBeenCalledOnce()
    expect(document.activeElement === field.element()).toBe(isKept)
    // Plain text doesn't handle the tap, so the field loses the focus even with "handled".
    await page.getByText('Results').click()
    await expect.element(field).not.toHaveFocus()
  },
)

test('its text can be marked, and scrolling can be switched off directly', async () => {
  const view = createRef<ScrollViewInstance>()
  await render(
    <View style={{ height: 400 }}>
      <VelmoraScrollView ref={view}>{TALL}</VelmoraScrollView>
    </View>,
  )
  const element = view.current as unknown as HTMLElement
  expect(getComputedStyle(element).userSelect).toBe('auto')
  // This changes the mounted view without rendering it again, and the same way has to switch
  // scrolling back on below.
  view.current?.setNativeProps({ scrollEnabled: false })
  await pause(300)
  await scrollUp()
  await pause(300)
  expect(element.scrollTop).toBe(0)
  view.current?.setNativeProps({ scrollEnabled: true })
  await pause(300)
  await scrollUp()
  await pause(300)
  expect(element.scrollTop).toBeGreaterThan(100)
})

// From weakest to strongest: defaults, own properties, style, classes. Each colour is settled by
// itself: the style with only lime leaves the background at the default white, and the class
// "pull" replaces lime with red but leaves the style's blue.
test.each([
  ['nothing', {}, 'rgb(0, 0, 0)', 'rgb(255, 255, 255)'],
  [
    'its own properties',
    { colors: ['red'], progressBackgroundColor: 'blue' },
    'rgb(255, 0, 0)',
    'rgb(0, 0, 255)',
  ],
  ['its style', { colors: ['red'], style: [{ color: 'lime' }] }, 'rgb(0, 255, 0)', 'rgb(255, 255, 255)'],
  [
    'classes',
    { style: { color: 'lime', backgroundColor: 'blue' }, cssClasses: ['pull'] },
    'rgb(255, 0, 0)',
    'rgb(0, 0, 255)',
  ],
])('the spinner takes its colours from %s', async (_, props, color, background) => {
  Css.applyCustomStyles({ base: { styles: { pull: { color: 'red' } } } })
  await render(<VelmoraScrollView refreshControl={<Refresh refreshing {...props} />} />)
  const spinner = page.getByRole('progressbar').element()
  // The background is on the element around the progress bar, the spinner's colour on the stroke
  // of its circle.
  expect(getComputedStyle(spinner.parentElement as Element).backgroundColor).toBe(background)
  expect(getComputedStyle(spinner.querySelector('circle') as Element).stroke).toBe(color)
})
