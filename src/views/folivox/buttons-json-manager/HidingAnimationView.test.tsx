/*
 * Renders the hiding view in a real browser, drives it with app events and measures how far its
 * child has moved on the screen. Moves take real time, so positions are polled where one is
 * expected and read directly where the view must already be in place.
 */
import { type ComponentProps, createRef } from 'react'
import { View } from 'react-native'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { EventRegister } from '../../../lib/core/EventRegister'
import { HidingAnimationView } from './HidingAnimationView'

/**
 * The size is also the distance of a move: 40 across the bottom, 80 across the start or end.
 */
const SIZE = { width: 80, height: 40 }

const events = {
  eventToToggle: 'FOLIVOX_FOOTER_TOGGLE_VISIBILITY',
  eventToHide: 'FOLIVOX_FOOTER_BUTTON_HIDE',
  eventToHideAfter: 'FOLIVOX_FOOTER_BUTTON_HIDE_STARTUP',
  eventToShow: 'FOLIVOX_VIEWPAGER_GESTURE_START',
} as const

type Props = Partial<ComponentProps<typeof HidingAnimationView>>

const view = createRef<HidingAnimationView>()

/**
 * The box lies at 100,100, which shift() subtracts again. Props of a test come last and so win
 * over the defaults here.
 */
const Hiding = (props: Props) => (
  <View style={{ position: 'absolute', top: 100, left: 100, ...SIZE }}>
    <HidingAnimationView
      ref={view}
      stylePropToAnimate="bottom"
      style={{ flex: 1 }}
      duration={50}
      {...events}
      {...props}
    >
      <View testID="bar" style={{ flex: 1 }} />
    </HidingAnimationView>
  </View>
)

/** Its size is known. */
async function show(props: Props) {
  // Until its layout is known the view would move by a default distance instead of its own size,
  // and the expected numbers would not fit.
  const onLayout = vi.fn()
  const screen = await render(<Hiding {...props} onLayout={onLayout} />)
  await expect.poll(() => onLayout.mock.calls.length).toBeGreaterThan(0)
  return screen
}

/** A bar that only hides when somebody says so. */
const bar: Props = { hidesByItself: false }

/** Points that it has moved to the right and down. */
const shift = () => {
  const { x = 0, y = 0 } = page.getByTestId('bar').element().getBoundingClientRect()
  return [x - 100, y - 100]
}

test.each([
  ['bottom', [0, 40]],
  ['end', [80, 0]],
  ['start', [-80, 0]],
] as const)('a toggle sends a bar out across its edge at the %s, and brings it back', async (edge, out) => {
  await show({ ...bar, stylePropToAnimate: edge })
  expect(shift()).toEqual([0, 0])
  EventRegister.emit('FOLIVOX_FOOTER_TOGGLE_VISIBILITY')
  await expect.poll(shift).toEqual(out)
  // A toggle goes by a flag that is set when the move ends. The last position may be seen slightly
  // earlier, and a toggle sent then would hide the bar again.
  await pause(50)
  EventRegister.emit('FOLIVOX_FOOTER_TOGGLE_VISIBILITY')
  await expect.poll(shift).toEqual([0, 0])
})

test('buttons go by themselves, and come back for a while with each gesture', async () => {
  // Only the countdown until hiding is put in the test's hands.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  // Each look moves the clock a little, too.
  const hideAfter = 60_000
  await show({ stylePropToAnimate: 'end', hideAfter })
  expect(shift()).toEqual([0, 0])
  vi.advanceTimersByTime(hideAfter)
  await expect.poll(shift).toEqual([80, 0])
  // While a move is still running, hide() starts no new countdown, and the buttons would then stay
  // after the gesture.
  await pause(50)
  EventRegister.emit('FOLIVOX_VIEWPAGER_GESTURE_START')
  await expect.poll(shift).toEqual([0, 0])
  vi.advanceTimersByTime(hideAfter)
  await expect.poll(shift).toEqual([80, 0])
})

test('a bar that is drawn anew is back in its place, and no earlier request hides it', async () => {
  const { rerender } = await show({ ...bar, hideAfter: 100 })
  EventRegister.emit('FOLIVOX_FOOTER_BUTTON_HIDE')
  await expect.poll(shift).toEqual([0, 40])
  // Starts a countdown of 100 ms, which the redraw has to cancel.
  EventRegister.emit('FOLIVOX_FOOTER_BUTTON_HIDE_STARTUP')
  await rerender(<Hiding {...bar} hideAfter={100} />)
  await expect.poll(shift).toEqual([0, 0])
  // Longer than the countdown and the move together, 100 + 50 ms, so a request that survived would
  // show.
  await pause(250)
  expect(shift()).toEqual([0, 0])
})

test('a bar that is switched off stays where it is', async () => {
  const { rerender } = await show(bar)
  EventRegister.emit('FOLIVOX_FOOTER_BUTTON_HIDE')
  await expect.poll(shift).toEqual([0, 40])
  await rerender(<Hiding {...bar} enabled={false} />)
  // No polling: the update itself puts the view back, without a move.
  expect(shift()).toEqual([0, 0])
  // While the view is off, show and hide return at once, and toggle ends in one of them.
  for (const event of Object.values(events)) EventRegister.emit(event)
  await pause(150)
  expect(shift()).toEqual([0, 0])

  // An event can switch it on until it is drawn again.
  view.current?.toggleEnable({ enabled: true })
  // The new state must have arrived first, because hide() does nothing while the view still counts
  // as off.
  await expect.poll(() => view.current?.state.enabled).toBe(true)
  view.current?.hide()
  await expect.poll(shift).toEqual([0, 40])
})
