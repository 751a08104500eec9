/*
 * Tries the tab navigator in a real browser with swipes, clicks and keys, in a frame 400 wide.
 * Each screen shows its label and index, so the tests can tell which screens are drawn and which
 * one is in view. A shared function builds the page and can draw it again with other tabs.
 */
import {
  createNavigationContainerRef,
  NavigationContainer,
  type ParamListBase,
} from '@react-navigation/native'
import { Text, View } from 'react-native'
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause.ts'
import { drag } from '../../../../tools/touch.ts'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { TabNavigator } from './TabNavigator'

type Props = Partial<Parameters<typeof TabNavigator>[0]>

/**
 * The route is the label in small letters, which is why later tests speak of sports and culture.
 */
const tabsOf = (...labels: string[]) => labels.map(label => ({ route: label.toLowerCase(), label }))
const sections = tabsOf('News', 'Sports', 'Culture', 'Weather', 'Opinion', 'Business', 'Travel')

// The writing direction is a global setting and would otherwise reach the next test.
afterEach(() => setLaunchSettings())

async function open(props: Props = {}) {
  const navigation = createNavigationContainerRef<ParamListBase>()
  // Later props win: changes over the test's own props, and those over the defaults. Drawing again
  // with changes keeps the same navigation ref.
  const draw = (changes?: Props) => (
    <View {...{ dir: PlatformUtils.isRTL() ? 'rtl' : 'ltr' }} style={{ height: 400, width: 400 }}>
      <NavigationContainer ref={navigation}>
        <TabNavigator
          tabs={sections}
          width={400}
          tabScreen={({ label, index }) => <Text>{`${label}: ${index}`}</Text>}
          {...props}
          {...changes}
        />
      </NavigationContainer>
    </View>
  )
  const { container, rerender } = await render(draw())
  return { navigation, container, change: (changes: Props) => rerender(draw(changes)) }
}

const tab = (name: string) => page.getByRole('tab', { name })
const swipe = (from: number, to: number) => drag([{ from: { x: from, y: 200 }, to: { x: to, y: 200 } }])
/**
 * Without the index, so that it still matches after a tab has moved to another place.
 */
const expectInView = (label: string) => expect.element(page.getByText(`${label}: `)).toBeInViewport()

/** The middle of what a tab, or the line under it, takes of the screen, and its width. */
function placeOf(element: Element) {
  const { left, width } = element.getBoundingClientRect()
  return { middle: Math.round(left + width / 2), width: Math.round(width) }
}

test.each([false, true])('tabs lead to their screens (from right to left: %s)', async rightToLeft => {
  setLaunchSettings({ rightToLeft })
  const { container, navigation } = await open()
  // The line has no role to be found by; it is the last child after the tabs in the scrolled
  // content.
  const line = container.querySelector('[role=tablist] > * > :last-child') as Element
  const expectFocused = async (label: string) => {
    await expectInView(label)
    await pause(600)
    await expect.element(tab(label)).toHaveAttribute('aria-selected', 'true')
    // The line and the row are moved by animations, so the comparison is repeated until it holds.
    await vi.waitFor(() => {
      const { middle, width } = placeOf(tab(label).element())
      expect(Math.abs(placeOf(line).middle - middle)).toBeLessThan(2)
      expect(placeOf(line).width).toBe(width)
    })
  }
  await expectFocused('News')
  // The next screen lies at the left when the direction is from right to left, so the finger goes
  // the other way.
  await (rightToLeft ? swipe(50, 350) : swipe(350, 50))
  await expectFocused('Sports')
  await tab('Opinion').click()
  await expectFocused('Opinion')
  // The opened tab is scrolled to the middle of the bar, 400 / 2 = 200.
  await expect.poll(() => placeOf(tab('Opinion').element()).middle).toBe(200)
  // Opinion has index 4: its neighbour 5 is already drawn, but 6, two places away, is not.
  expect(container.textContent).toContain('Business: 5')
  expect(container.textContent).not.toContain('Travel: 6')
  // Going back leads to the first tab, not to Sports, which was open before Opinion.
  navigation.goBack()
  await expectFocused('News')
})

test('the tab in view stays when others come before it, or go', async () => {
  const { change } = await open({ tabs: sections.slice(3) })
  await tab('Opinion').click()
  // Opinion moves from index 1 to 4 and back to 1, so a selection kept by index would show another
  // tab.
  for (const tabs of [sections, sections.slice(3)]) {
    await pause(600)
    await change({ tabs })
    await pause(600)
    await expectInView('Opinion')
    await expect.element(tab('Opinion')).toHaveAttribute('aria-selected', 'true')
  }
})

test('keys open a tab and keep their place in the row', async () => {
  await open()
  // The first press reaches News and the second Sports; the space key then opens it.
  await userEvent.tab()
  await userEvent.tab()
  await userEvent.keyboard(' ')
  await expectInView('Sports')
  await pause(600)
  await expect.element(tab('Sports')).toHaveFocus()
  await userEvent.keyboard('{ArrowRight}')
  await expectInView('Culture')
  await expect.element(tab('Culture')).toHaveFocus()
  // From Culture two steps lead to News. The third finds no tab before it and must leave the focus
  // there.
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}{ArrowLeft}')
  await expectInView('News')
  await expect.element(tab('News')).toHaveFocus()
})

test('listeners hear of each press, and can take it over', async () => {
  const onPress = vi.fn()
  const { container } = await open({
    tabs: sections.slice(0, 3),
    screenListeners: ({ route }) => ({
      tabPress(event) {
        onPress(route.name)
        // Only culture is held back, so News stays open, and the press on it is still reported.
        if (route.name === 'culture') event.preventDefault()
      },
    }),
  })
  await tab('Culture').click()
  await tab('News').click()
  await pause(600)
  await expectInView('News')
  expect(onPress.mock.calls).toEqual([['culture'], ['news']])
  // Culture is two places from News and is not drawn as a neighbour, so its text would show that
  // it had been opened.
  expect(container.textContent).not.toContain('Culture: 2')
})

test('the look of a tab comes from the bar, unless the tab has its own', async () => {
  // The test opens Sports first, so the bar's function gives blue there and gray to Culture. News
  // keeps its own red.
  const blueWhenFocused = (_: unknown, focused: boolean) => ({ color: focused ? 'blue' : 'gray' })
  await open({
    tabs: [{ ...sections[0], textStyle: () => ({ color: 'red' }) }, ...sections.slice(1)],
    tabStyles: { tabBarLabelStyle: blueWhenFocused },
    initialRouteName: 'sports',
  } as Props)
  const colors = ['News', 'Sports', 'Culture'].map(
    name => getComputedStyle(tab(name).getByText(name).element()).color,
  )
  expect(colors).toEqual(['rgb(255, 0, 0)', 'rgb(0, 0, 255)', 'rgb(128, 128, 128)'])
})

// An empty list must draw nothing rather than fail.
test('without tabs there is nothing', async () => {
  const { container } = await open({ tabs: [] })
  expect(container.textContent).toBe('')
})
