/*
 * Plays the reader through the deletion dialogue. Listeners stand in for the screen: they note
 * every toast and alert in `told` and press the next button from `presses`, so a test compares the
 * whole conversation as well as the result. Each test sets `presses` before it starts the process.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { EventRegister, type ListenerId } from '../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig } from '../../lib/core/Services'
import { openPaper } from '../../lib/core/testPaper'
import { FolivoxDatabasesManager } from '../../lib/store/FolivoxDatabasesManager'
import { LoginManager } from '../../lib/user/LoginManager'
import { takeLogs } from '../../lib/utils/testLogs'
import { deleteData, optionspageDeleteProcess } from './deleteData'

const DELETE = 'Delete database data?'
const CLEAR = 'Clear personal settings?'
const RELOAD = 'Database deleted, automatically download the latest edition?'
const ERROR = 'An error occurred'

/** Presses these buttons, one after the other, and notes what the reader is told. */
let presses: string[]
let told: string[]
let listeners: ListenerId[]

beforeEach(async () => {
  told = []
  // Comes before the listeners, so that nothing said while the paper opens gets into `told`.
  await openPaper(inject('paper'), 'sample')
  listeners = [
    EventRegister.on('SHOW_TOAST', ({ text }) => void told.push(text)),
    EventRegister.on('SHOW_ALERT', ({ message, buttons }) => {
      // Noted before the press, because the press may lead straight to the next message and `told`
      // has to keep their order.
      told.push(message)
      const press = presses.shift()
      // With no presses left, or none that fits a button, the question stays unanswered.
      buttons.find(({ text }) => text === press)?.onPress?.()
    }),
  ]
})
afterEach(() => {
  for (const listener of listeners) EventRegister.rm(listener)
  vi.restoreAllMocks()
})

/**
 * Joins the shared list, so that `afterEach` removes this listener too.
 */
const screenAnswers = (how: 'onFinish' | 'onError') =>
  listeners.push(EventRegister.on('FOLIVOX_ON_CLEAR_STORAGE', answer => answer[how](new Error('in use'))))

// The result is true only where the reader accepts the download. With `isKXB` that question isn't
// put, and the last message depends on whether the settings were cleared.
test.each<[isKXB: boolean, presses: string[], last: string, result: boolean]>([
  [false, ['OK', 'Cancel', 'OK'], RELOAD, true],
  [false, ['OK', 'OK', 'Cancel'], RELOAD, false],
  [true, ['OK', 'OK', 'OK'], 'Operation completed', false],
  [true, ['OK', 'Cancel', 'OK'], 'All saved editions have been deleted', false],
])('isKXB %s: after %j the reader reads "%s"', async (isKXB, pressed, last, result) => {
  Object.assign(getActivePSetup(), { isKXB })
  getFolivoxConfig().setValue('network', '2')
  getFolivoxConfig().setValue('smp_password', 'morning')
  // A copy, since the listener empties the list and `pressed[1]` is still read below.
  presses = [...pressed]
  expect(await optionspageDeleteProcess()).toBe(result)
  expect(told).toEqual([DELETE, CLEAR, last])
  const isCleared = pressed[1] === 'OK'
  expect(await getFolivoxConfig().getValue('smp_password')).toBe(isCleared ? undefined : 'morning')
  expect(getFolivoxConfig().network === '2').toBe(!isCleared)
})

test('who cancels keeps everything', async () => {
  const reset = vi.spyOn(FolivoxDatabasesManager, 'resetDatabase')
  presses = ['Cancel']
  await expect(optionspageDeleteProcess()).rejects.toThrow('Interrupped by user')
  // The first question comes before any change: cancelling rejects the promise and leaves the
  // database alone.
  expect(reset).not.toHaveBeenCalled()
  expect(told).toEqual([DELETE])
})

test('nobody reads that issues are gone which are still there', async () => {
  takeLogs(/The stored issues can’t be deleted: Error: in use/)
  screenAnswers('onError')
  expect(await deleteData()).toBe(false)
  presses = ['OK', 'Cancel']
  expect(await optionspageDeleteProcess()).toBe(false)
  // The direct call above adds nothing here. After a failed deletion the settings are still asked
  // about, but no download is offered.
  expect(told).toEqual([DELETE, ERROR, CLEAR])
})

test('a failed clearing of settings is told', async () => {
  takeLogs(/The personal settings can’t be cleared: Error: no store/)
  vi.spyOn(LoginManager, 'clearAll').mockRejectedValue(new Error('no store'))
  screenAnswers('onFinish')
  presses = ['OK', 'OK', 'Cancel']
  expect(await optionspageDeleteProcess()).toBe(false)
  // The error doesn't end the process: the issues are gone, so the download is still offered.
  expect(told).toEqual([DELETE, CLEAR, ERROR, RELOAD])
})
