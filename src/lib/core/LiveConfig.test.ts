/*
 * Tests the state of the running app through the static methods of `LiveConfig` and over the event
 * bus. They cover what outlives a new start-up pass, how held keys turn into a shortcut name, and
 * how requests by field name are answered. The state lies in one instance shared by the whole
 * module, while the last side and category lie in `app`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { app } from './AppValues'
import { EventRegister } from './EventRegister'
import { APP_SIDE, LiveConfig } from './LiveConfig'

beforeEach(() => {
  LiveConfig.init()
  // `init` leaves `app` alone, so a category set by one test would show up in the next.
  app.lastAppSide = app.lastRssCategory = undefined
})

const key = (name: string, keyCode: number, downTime: number) => ({
  keyCode,
  downTime,
  getPressed: () => name,
})

test('a new start-up pass forgets the side, but the app remembers side and category', () => {
  LiveConfig.setRssSide()
  LiveConfig.setLastRssCategory('sports')
  expect(LiveConfig.isRssSide()).toBe(true)

  // The new instance starts with an empty category, so the getter falls back to the one in `app`.
  LiveConfig.init()
  expect(LiveConfig.getAppSide()).toBeUndefined()
  expect(LiveConfig.isRssSide()).toBe(false)
  expect(LiveConfig.isRssSide(app.lastAppSide)).toBe(true)
  expect(LiveConfig.getLastRssCategory()).toBe('sports')
  // This clears both places. Clearing the instance alone would let "sports" through from `app`.
  LiveConfig.resetLastRssCategory()
  expect(LiveConfig.getLastRssCategory()).toBeUndefined()
})

// Each row has the presses, the full name and the name without sides. Keys are held by code, so
// the second press of 29 replaces the first: B at 2 then comes before A at 3. Equal times fall
// back to the lower code, 29 before 30.
test.each([
  ['no key', [], '', ''],
  [
    'keys in the order of their presses',
    [key('A', 29, 2), key('CTRL_LEFT', 113, 1)],
    'CTRL_LEFT_A',
    'CTRL_A',
  ],
  [
    'several modifiers',
    [key('SHIFT_RIGHT', 60, 1), key('CTRL_LEFT', 113, 2), key('Z', 54, 3)],
    'SHIFT_RIGHT_CTRL_LEFT_Z',
    'SHIFT_CTRL_Z',
  ],
  ['keys pressed at once by their codes', [key('B', 30, 1), key('A', 29, 1)], 'A_B', 'A_B'],
  ['a key pressed again', [key('A', 29, 1), key('B', 30, 2), key('A', 29, 3)], 'B_A', 'B_A'],
  ['a key without a name', [key('CTRL_LEFT', 113, 1), key('', 999, 2)], 'CTRL_LEFT_', 'CTRL_'],
])('names %s', (_, pressed, combo, comboNoRL) => {
  for (const event of pressed) LiveConfig.keyDown(event)
  expect(LiveConfig.getKeysCombo()).toBe(combo)
  expect(LiveConfig.getKeysComboNoRL()).toBe(comboNoRL)
  for (const { keyCode } of pressed) LiveConfig.keyUp({ keyCode })
  expect(LiveConfig.getKeysCombo()).toBe('')
})

test('other parts set and get values over the bus', () => {
  const resolve = vi.fn()
  const reject = vi.fn()
  // The instance from `beforeEach` must stop listening here, or each request would be answered
  // twice.
  LiveConfig.init()
  EventRegister.emit('LIVE_CONFIG_SET_VALUE', {
    key: 'startupNavigator',
    value: 'RssNavigator',
    resolve,
    reject,
  })
  // Without callbacks the value is still set, and nobody is told.
  EventRegister.emit('LIVE_CONFIG_SET_VALUE', { key: 'appSide', value: APP_SIDE.ePaper })
  EventRegister.emit('LIVE_CONFIG_GET_VALUE', { key: 'appSide', resolve, reject })
  expect(LiveConfig.getStartUpNavigator()).toBe('RssNavigator')
  expect(resolve.mock.calls).toEqual([['RssNavigator'], [APP_SIDE.ePaper]])
  expect(reject).not.toHaveBeenCalled()

  EventRegister.emit('LIVE_CONFIG_SET_VALUE', { key: 'nothing', value: 1, resolve, reject })
  // `set` is a method on the prototype and no field of the instance, so it is refused like an
  // unknown name.
  EventRegister.emit('LIVE_CONFIG_GET_VALUE', { key: 'set', resolve, reject })
  expect(resolve).toHaveBeenCalledTimes(2)
  expect(reject.mock.calls).toEqual([[new Error('nothing not found')], [new Error('set not found')]])
})
