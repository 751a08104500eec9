/*
 * Checks who hears of debug steps, and that a listener that throws doesn't keep a step from being
 * stored. The switch and the last step outlive a test, so both are reset after each.
 */
import { afterEach, expect, test, vi } from 'vitest'
import {
  addDebugOperation,
  DebugContext,
  resetDebugOperations,
  setDebugOperationsEnabled,
} from './DebugContext'

afterEach(() => {
  setDebugOperationsEnabled(false)
  resetDebugOperations()
})

test('steps are reported only to those who ask', () => {
  const seen: string[] = []
  const stop = DebugContext.subscribe(() => seen.push(String(DebugContext.get().lastOperation)))
  addDebugOperation('Splash', 'unseen')
  setDebugOperationsEnabled(true)
  addDebugOperation('Splash', 'start')
  addDebugOperation('Splash')
  setDebugOperationsEnabled(false)
  addDebugOperation('Splash', 'unseen')
  stop()
  // Switching on and off notifies too: the first entry has no step yet, the last repeats "Splash".
  // Neither "unseen" step arrives.
  expect(seen).toEqual(['undefined', 'Splash - start', 'Splash', 'Splash'])
})

test('a display that fails stops nobody', () => {
  const fail = vi.fn(() => {
    throw new Error('Broken display')
  })
  setDebugOperationsEnabled(true)
  const stop = DebugContext.subscribe(fail)
  addDebugOperation('Ads', 'loaded', 'ads')
  stop()
  expect(fail).toHaveBeenCalled()
  expect(DebugContext.get().lastOperation).toMatchObject({ prefix: 'Ads', text: 'loaded', type: 'ads' })
})
