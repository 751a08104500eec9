/*
 * Checks where the options page is placed, starting each test from an upright 800 by 1200 tablet
 * screen. The table places each text twice, before and after the screen turns, so both halves of
 * the eight fields are read. Launch settings are shared state and are reset after each test.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { DeviceUtils } from '../utils/DeviceUtils'
import { PlatformUtils } from '../utils/PlatformUtils'
import { OptionspageConfig } from './OptionspageConfig'

const { PORTRAIT, LANDSCAPE } = PlatformUtils

beforeEach(() => {
  setLaunchSettings({ tablet: true })
  DeviceUtils.setScreenDimensions({ width: 800, height: 1200, orientation: PORTRAIT })
})

afterEach(() => setLaunchSettings())

const config = (coordinatesString: string, modal = true) =>
  new OptionspageConfig({ mode: 1, baseURL: '', coordinatesString, modal })

// Seven fields instead of eight give the default square. In the sixth row, upright, 700 + 600
// passes 1200, so the top becomes (1200 - 600) / 2 = 300.
test.each([
  ['', [0, 200, 800, 800], [200, 0, 800, 800]],
  ['50%&80%&60%&90%&0&0&0', [0, 200, 800, 800], [200, 0, 800, 800]],
  ['50%&80%&60%&90%&0&0&0&0', [40, 120, 720, 960], [240, 200, 720, 400]],
  ['600&700&500px&600&-1&1&-20&-1', [0, 500, 600, 700], [700, 180, 500, 600]],
  // too high, then beyond the lower edge
  ['50%&120%&60%&90%&0&0&0&0', [40, 0, 720, 1200], [240, 200, 720, 400]],
  ['50%&50%&60%&90%&0&0&0&700', [40, 300, 720, 600], [240, 200, 720, 400]],
  ['12.5%&12.5%&400&400&2&-1px&01&-10px', [-1, -10, 400, 144], [2, 1, 400, 96]],
])('places a window by "%s"', (text, upright, onTheSide) => {
  const place = () => Object.values(config(text).getCoordinates())
  expect(place()).toEqual(upright)
  DeviceUtils.setScreenDimensions({ width: 1200, height: 800, orientation: LANDSCAPE })
  expect(place()).toEqual(onTheSide)
})

test('turns the screen for the other orientation', () => {
  // An undefined text becomes '', not the constructor's text. The turned area of 1200 by 800 gives
  // a square of 800 at left 200, which clamping to the current width of 800 moves to 0.
  const place = config('50%&100%&60%&100%&1&1&1&1').computeCoordinates(undefined, LANDSCAPE)
  expect(place).toEqual({ left: 0, top: 0, width: 800, height: 800 })
})

test('phones show the page on the whole screen', () => {
  // Must come before config, because the constructor settles modal for good.
  setLaunchSettings({ tablet: false })
  expect(config('').isModal()).toBe(false)
  expect(config('').getCoordinates()).toEqual({ left: 0, top: 0, width: 800, height: 1200 })
})
