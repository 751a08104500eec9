/*
 * Pins down what DeviceUtils makes of reports on screen, orientation and insets, and how it delays
 * the safe area and the display's sleep. Its state is static, so it is copied once and put back
 * after each test, as are the app values. Time runs on a fake clock, so a test can step to the
 * exact millisecond at which a delayed change applies.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { screen } from '../../host/screen/Screen'
import { app } from '../core/AppValues'
import { EventRegister, type ListenerId } from '../core/EventRegister'
import { DeviceUtils } from './DeviceUtils'
import { PlatformUtils } from './PlatformUtils'

const { PORTRAIT, LANDSCAPE } = PlatformUtils
/**
 * Taken before a test changes anything. A shallow copy is enough, because DeviceUtils replaces its
 * objects and doesn't alter them.
 */
const initial = { ...DeviceUtils }
const appValues = { ...app }
const safeAreaChanged = vi.fn()
let listener: ListenerId

beforeEach(() => {
  vi.useFakeTimers()
  safeAreaChanged.mockClear()
  listener = EventRegister.on('ON_SAFE_AREA_CHANGE', safeAreaChanged)
})

afterEach(() => {
  DeviceUtils.enableIdleTimer()
  DeviceUtils.idleScreenTimerDelay?.stop()
  EventRegister.rm(listener)
  // Fields declared without a value may be missing from the copy, so they are emptied by name
  // first.
  Object.assign(DeviceUtils, { safeArea: undefined, currentFullOrientation: undefined }, initial)
  Object.assign(app, appValues)
  setLaunchSettings()
  vi.restoreAllMocks()
  vi.useRealTimers()
})

test.each([
  ['nothing is reported', {}, { width: 400, height: 860, isPortrait: true }],
  [
    'the sides are 0',
    { width: 0, height: 0, orientation: LANDSCAPE },
    { width: 860, height: 390, isPortrait: false },
  ],
  [
    'all is reported',
    { width: 700, height: 300, orientation: LANDSCAPE },
    { width: 700, height: 300, isPortrait: false },
  ],
])('takes the screen’s size from the device when %s', (_, report, expected) => {
  // The system's bars take a part of the window.
  vi.spyOn(screen, 'window').mockReturnValue({ width: 390, height: 860 })
  // Upright, the width is the display's shorter side, 400, and the height the window's longer one,
  // 860. Across, both sides come from the window: 860 by 390. A reported 0 counts as not reported.
  vi.spyOn(screen, 'screen').mockReturnValue({ width: 400, height: 900 })
  expect(DeviceUtils.setScreenDimensions(report)).toBe(true)
  expect(DeviceUtils.getScreenDimensions()).toEqual(expected)
  expect(DeviceUtils.setScreenDimensions(report)).toBe(false)
})

test('knows the detailed orientation where the device tells it', () => {
  // An empty text counts as told, so the app's initial orientation is passed over and the plain
  // one stands in. When it is left out, the initial one is used.
  DeviceUtils.setScreenDimensions({ orientation: LANDSCAPE, fullOrientation: '' })
  expect(DeviceUtils.getCurrentFullOrientation()).toBe(LANDSCAPE)
  app.initialOrientation = 'LANDSCAPE_LEFT'
  DeviceUtils.setScreenDimensions({ orientation: LANDSCAPE })
  expect(DeviceUtils.getCurrentFullOrientation()).toBe('LANDSCAPE_LEFT')
  expect(DeviceUtils.isPortrait()).toBe(false)
  expect(DeviceUtils.isPortrait(PORTRAIT)).toBe(true)
})

test.each([
  { system: 'ios', tablet: false, orientation: LANDSCAPE, hidden: true },
  { system: 'ios', tablet: false, orientation: PORTRAIT, hidden: false },
  { system: 'ios', tablet: true, orientation: LANDSCAPE, hidden: false },
  { system: 'android', tablet: false, orientation: LANDSCAPE, hidden: false },
] as const)(
  '$system, tablet: $tablet, $orientation: the status bar is hidden: $hidden',
  ({ system, tablet, orientation, hidden }) => {
    setLaunchSettings({ system, tablet })
    const setHidden = vi.spyOn(PlatformUtils, 'setStatusBarHidden')
    DeviceUtils.setScreenDimensions({ orientation })
    expect(setHidden).toHaveBeenCalledExactlyOnceWith(hidden)
  },
)

test('of a burst of safe areas only the last one counts, and is told when it is another', () => {
  DeviceUtils.setScreenDimensions({ width: 400, height: 900 })
  const insets = { top: 30, right: 0, bottom: 20, left: 0 }
  // Would give a height of 900 - 99 - 20 = 781 after 250 milliseconds, but the next call, at 100,
  // clears its timer and starts the wait again.
  DeviceUtils.setSafeArea({ ...insets, top: 99 })
  vi.advanceTimersByTime(100)
  DeviceUtils.setSafeArea(insets)
  vi.advanceTimersByTime(249)
  expect(DeviceUtils.getSafeArea()).toEqual({ width: 400, height: 900 })
  vi.advanceTimersByTime(1)
  expect(DeviceUtils.getSafeArea()).toEqual({ width: 400, height: 850 })
  expect(safeAreaChanged).toHaveBeenCalledOnce()

  // Top and bottom swapped still take 50 in all, so the size stays 400 by 850: the insets are
  // stored but no event goes out.
  const other = { ...insets, top: 20, bottom: 30 }
  DeviceUtils.setSafeArea(other)
  vi.advanceTimersByTime(250)
  expect(DeviceUtils.getSafeAreaInsets()).toEqual(other)
  DeviceUtils.setSafeArea({ ...insets, top: 99 })
  // Null drops the pending change, whereas leaving the argument out would apply the current insets
  // again.
  DeviceUtils.setSafeArea(null)
  vi.advanceTimersByTime(250)
  expect(safeAreaChanged).toHaveBeenCalledOnce()

  app.isAddon = true
  expect(DeviceUtils.getSafeArea()).toEqual({ width: 400, height: 900 })
})

test.each([
  ['android', '2.4', '2.4', '2.4'],
  ['android', '2.4.1', '2.4', '2.4.1 (2.4)'],
  ['android', undefined, '2.4', '2.4'],
  ['ios', '2.4.1', '2.4', '2.4'],
] as const)('on %s the versions %s and %s read %s', (system, androidVersionName, appVersionName, text) => {
  setLaunchSettings({ system })
  Object.assign(app, { androidVersionName, appVersionName })
  expect(DeviceUtils.getTextVersionName()).toBe(text)
})

test.each([
  ['ios', 264, 132],
  ['ios', 0, PlatformUtils.defaultDpi],
  ['android', 264, PlatformUtils.defaultDpi],
] as const)('on %s a paper’s resolution of %i gives pages of %i dpi', (system, deviceDpi, dpi) => {
  setLaunchSettings({ system })
  vi.spyOn(PlatformUtils, 'info', 'get').mockReturnValue({ pixelRatio: 2, fontScale: 1 })
  // On iOS 264 / 2 = 132. A resolution of 0 counts as unknown, and Android doesn't use it.
  expect(DeviceUtils.getReferenceDpi(deviceDpi)).toBe(dpi)
})

test('the display stays awake for the time asked last', async () => {
  const keepAwake = vi.spyOn(screen, 'keepAwake').mockResolvedValue()
  DeviceUtils.enableIdleTimer()
  DeviceUtils.delayIdleTimer(600_000)
  // Stops the longer timer, and asks the screen for nothing as the display is already kept awake.
  DeviceUtils.delayIdleTimer(1000)
  expect(keepAwake.mock.calls).toEqual([[true]])
  await vi.advanceTimersByTimeAsync(1000)
  expect(keepAwake.mock.calls).toEqual([[true], [false]])
  expect(DeviceUtils.isIdleTimerDisabled()).toBe(false)
  await vi.advanceTimersByTimeAsync(600_000)
  expect(keepAwake).toHaveBeenCalledTimes(2)
})
