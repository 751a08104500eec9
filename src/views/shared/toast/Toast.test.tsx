/*
 * Runs the toast in a browser, under a button that fills the window, so that a press which passes
 * through the toast is counted by `behind`. Tests show messages through the static `show`, close
 * them through the mounted instance, and then poll the text, the computed opacity or the place of
 * the alert. Insets, spies, timers and the press count outlive a single test, so they are put back
 * after each.
 */
import { TouchableOpacity, View } from 'react-native'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { tap } from '../../../../tools/touch'
import { Toast as LogicToast } from '../../../lib/core/Toast'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { Css } from '../css/Css'
import { Toast } from './Toast'

const FADE = { fadeDuration: 100 }
const usualInsets = DeviceUtils.insets
const behind = vi.fn()

beforeEach(async () => {
  Css.applyCustomStyles()
  await render(
    <Css.Provider>
      <View style={{ height: innerHeight }}>
        <TouchableOpacity role="button" style={{ flex: 1 }} onPress={behind} />
        <Toast />
      </View>
    </Css.Provider>,
  )
})
afterEach(() => {
  DeviceUtils.insets = usualInsets
  vi.restoreAllMocks()
  vi.useRealTimers()
  behind.mockClear()
})

const toast = page.getByRole('alert')
/**
 * The band has the alert role, and its first child is the box that fades, so this reads the
 * opacity a transition has reached at that moment.
 */
const opacity = () => Number(getComputedStyle(toast.element().firstElementChild as Element).opacity)

test('fades in, stays for its time and fades out, and lets presses through', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const onGone = vi.fn()
  Toast.show('Saved', { fadeDuration: 1000 }, 1000, onGone)
  await expect.element(toast).toHaveTextContent('Saved')
  expect(opacity()).toBeLessThan(1)
  await expect.poll(opacity).toBe(1)
  await tap(page.getByText('Saved').element())
  // The toast's timer was set for 1000 ms when the fade-in ended. After 900 it must still be
  // waiting, and the 100 further down make it due.
  vi.advanceTimersByTime(900)
  expect(behind).toHaveBeenCalledOnce()
  await pause(50)
  expect(opacity()).toBe(1)
  vi.advanceTimersByTime(100)
  await expect.element(toast).not.toBeInTheDocument()
  expect(onGone).toHaveBeenCalledOnce()
})

test('a new toast takes the place of one that fades out, and stays its whole time', async () => {
  const [first, second] = [vi.fn(), vi.fn()]
  Toast.show('First', { fadeDuration: 100 }, 60_000)
  await expect.poll(opacity).toBe(1)
  // Full opacity can be seen before the end of the fade-in has been reported. That report calls
  // `closeToast` with 60,000 ms and clears the zero wait set here, so each poll closes again until
  // the fade-out has really begun.
  await expect
    .poll(() => {
      // One that still comes up stays for its time.
      Toast.toastInstance?.closeToast({ duration: 0, fadeDuration: 5000, callback: first })
      return opacity()
    })
    .toBeLessThan(1)
  Toast.show('Second', { fadeDuration: 100 }, 500, second)
  await expect.element(toast).toHaveTextContent('Second')
  expect(opacity()).toBeGreaterThan(0)
  await expect.poll(opacity).toBe(1)
  await expect.poll(() => second.mock.calls.length).toBe(1)
  expect(first).not.toHaveBeenCalled()
})

/** Keeps the app from everything else. */
function beBusy(time: number) {
  // A loop without an await holds the thread: timers and events that fall due meanwhile are
  // handled only after it.
  const end = performance.now() + time
  while (performance.now() < end);
}

test('a toast is not lost when the one before goes at the same time', async () => {
  const fadeDuration = 50
  // The pause grows from 0 to 70 ms while the fade-out takes 50, so the rounds fall before, around
  // and after its end.
  for (let round = 0; round < 8; round++) {
    Toast.show('First', { fadeDuration }, 60_000)
    await expect.poll(() => toast.elements().length && opacity()).toBe(1)
    Toast.toastInstance?.closeToast({ duration: 0, fadeDuration })
    await pause(10 * round)
    // The end of its way out is waiting to be told meanwhile.
    beBusy(150)
    Toast.show(`Second ${round}`, { fadeDuration }, 60_000)
    await pause(200)
    await expect.element(toast).toHaveTextContent(`Second ${round}`)
    await expect
      .poll(
        () => {
          // Closing is repeated for a toast that is still coming up. The interval of 200 ms leaves
          // a fade of 50 time to finish before the next call starts it again.
          Toast.toastInstance?.closeToast({ duration: 0, fadeDuration })
          return toast.elements()
        },
        { interval: 200 },
      )
      .toEqual([])
  }
})

// Twenty words need 6000 ms, more than the least of 3000; a given 8000 wins over both. Zero counts
// as not given, so "Saved" falls back to 3000.
test.each([
  ['Saved', undefined, 3000],
  [Array(20).fill('word').join(' '), undefined, 6000],
  [Array(20).fill('word').join(' '), 8000, 8000],
  ['Saved', 0, 3000],
])('"%s" with a duration of %s is shown for %s milliseconds', async (text, duration, expected) => {
  // The end of the fade-in calls `closeToast` with the duration worked out, so the spy can read it
  // without the wait itself.
  const close = vi.spyOn(Toast.toastInstance as Toast, 'closeToast')
  Toast.show(text, FADE, duration)
  await expect.poll(() => close.mock.calls[0]?.[0].duration).toBe(expected)
})

test('lies where it is wanted, clear of the safe area', async () => {
  DeviceUtils.insets = { top: 20, right: 0, bottom: 10, left: 0 }
  const top = () => toast.elements()[0]?.getBoundingClientRect().top
  // At the top, 0 becomes the usual 64, and the inset of 20 makes it 84. At the bottom, the inset
  // of 10 and the given 100 are taken off the height.
  const places = { top: 84, center: innerHeight / 2, bottom: innerHeight - 110 } as const
  for (const position of ['top', 'center', 'bottom'] as const) {
    Toast.show('Saved', { position, positionValue: position === 'bottom' ? 100 : 0 })
    await expect.poll(top).toBe(places[position])
  }
})

test('shows what the app’s logic has to say', async () => {
  LogicToast.show('From the logic')
  await expect.element(toast).toHaveTextContent('From the logic')
})
