/*
 * Checks the keyboard module and the view that avoids it in a real page. Each test fakes what the
 * browser reports, through `virtualKeyboard` or `visualViewport`, and dispatches the matching
 * event, on which Keyboard.ts reads the measures again. Its state outlives a test, so the keyboard
 * has to be hidden again before the next one begins.
 */
import { Dimensions, Keyboard, KeyboardAvoidingView, Text, TextInput, View } from 'react-native'
import { afterEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../launch/LaunchSettings.ts'

const browserKeyboard = (navigator as unknown as { virtualKeyboard: EventTarget & { boundingRect: DOMRect } })
  .virtualKeyboard

/** No browser under test has an on-screen keyboard: this is what Chromium reports on a phone. */
function showKeyboard(height: number) {
  // Zero passes through `&&`, so a hidden keyboard is a box of zeros; 300 in a window 800 high
  // gives y 500.
  const box = new DOMRect(0, height && innerHeight - height, height && innerWidth, height)
  vi.spyOn(browserKeyboard, 'boundingRect', 'get').mockReturnValue(box)
  browserKeyboard.dispatchEvent(new Event('geometrychange'))
}

// Hiding comes first because it sets a spy itself, which the restoring then takes away.
afterEach(() => {
  showKeyboard(0)
  vi.restoreAllMocks()
  setLaunchSettings()
})

test.each([
  ['android', ['keyboardDidShow', 'keyboardDidHide']],
  [
    'ios',
    [
      'keyboardWillChangeFrame',
      'keyboardWillShow',
      'keyboardDidShow',
      'keyboardWillChangeFrame',
      'keyboardWillHide',
      'keyboardDidHide',
    ],
  ],
] as const)(
  'tells %s events with the place of the keyboard, and the window keeps its size',
  (system, expected) => {
    setLaunchSettings({ system })
    const window = Dimensions.get('window')
    const seen: [string, number][] = []
    // Each name is subscribed once: `keyboardWillChangeFrame` stands twice in the iOS list, and
    // two listeners would record every event of it twice.
    const subscriptions = [...new Set(expected)].map(name =>
      Keyboard.addListener(name, event => seen.push([name, event.endCoordinates.screenY])),
    )
    showKeyboard(300)
    // The same box again must tell nothing, since `update` compares the new measures with the
    // last.
    showKeyboard(300)
    expect(Keyboard.isVisible()).toBe(true)
    expect(Dimensions.get('window')).toEqual(window)
    showKeyboard(0)
    for (const subscription of subscriptions) subscription.remove()
    showKeyboard(300)
    const half = expected.length / 2
    // The first half belongs to showing, the rest to hiding: of six iOS events, 0 to 2 carry the
    // keyboard's top edge and 3 to 5 the window's bottom.
    expect(seen).toEqual(
      expected.map((name, index) => [name, index < half ? innerHeight - 300 : innerHeight]),
    )
  },
)

test('an engine that only shrinks the visible part of the page has a keyboard too, but a zoomed page has none', () => {
  // Half the height at scale 2 makes a whole window, so nothing is covered; at scale 1 the missing
  // half counts as keyboard.
  const height = vi.spyOn(visualViewport as VisualViewport, 'height', 'get').mockReturnValue(innerHeight / 2)
  const scale = vi.spyOn(visualViewport as VisualViewport, 'scale', 'get').mockReturnValue(2)
  visualViewport?.dispatchEvent(new Event('resize'))
  expect(Keyboard.isVisible()).toBe(false)
  scale.mockReturnValue(1)
  visualViewport?.dispatchEvent(new Event('resize'))
  expect(Keyboard.metrics()?.height).toBe(innerHeight / 2)
  height.mockRestore()
  visualViewport?.dispatchEvent(new Event('resize'))
  expect(Keyboard.isVisible()).toBe(false)
})

test.each([
  ['padding', 'filling', { flex: 1 }],
  ['height', 'filling', { flex: 1 }],
  ['position', 'filling', { flex: 1 }],
  ['padding', 'centred', { height: 600 }],
  ['height', 'centred', { height: 600 }],
] as const)('avoids by %s in a %s view, and goes back', async (behavior, _, style) => {
  const screen = await render(
    <View style={{ height: innerHeight, justifyContent: 'center' }}>
      <KeyboardAvoidingView behavior={behavior} style={style} contentContainerStyle={{ flex: 1 }}>
        <View style={{ flex: 1, justifyContent: 'flex-end' }}>
          <Text>Last line</Text>
        </View>
      </KeyboardAvoidingView>
    </View>,
  )
  const bottom = () => screen.getByText('Last line').element().getBoundingClientRect().bottom
  const before = bottom()
  showKeyboard(400)
  // The room is set as React state, so the new place shows only after another render. The margins
  // of a few pixels allow for rounding and for a measure found step by step.
  await vi.waitFor(() => expect(bottom()).toBeLessThanOrEqual(innerHeight - 400 + 1))
  expect(bottom()).toBeGreaterThan(innerHeight - 400 - 3)
  showKeyboard(0)
  await vi.waitFor(() => expect(bottom()).toBe(before))
})

test('brings the field that has the focus into sight', async () => {
  const screen = await render(
    <KeyboardAvoidingView behavior="padding" style={{ height: innerHeight }}>
      <View style={{ flex: 1, overflow: 'scroll' }}>
        <View style={{ height: innerHeight - 50, flexShrink: 0 }} />
        <TextInput aria-label="Name" />
      </View>
    </KeyboardAvoidingView>,
  )
  const field = screen.getByLabelText('Name').element() as HTMLElement
  // The focus must come before the keyboard: the view looks for the focused field only when its
  // room changes.
  field.focus()
  showKeyboard(400)
  await vi.waitFor(() =>
    expect(field.getBoundingClientRect().bottom).toBeLessThanOrEqual(innerHeight - 400 + 1),
  )
  Keyboard.dismiss()
  expect(document.activeElement).not.toBe(field)
})
