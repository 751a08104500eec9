/*
 * Checks that operations reach subscribers only while enabled, and that a throwing subscriber does
 * not reach the reporter.
 */
import { afterEach, expect, test, vi } from 'vitest'
import {
  addDebugOperation,
  debugStore,
  resetDebugOperations,
  setDebugOperationsEnabled,
} from './debugOperations'

afterEach(() => {
  setDebugOperationsEnabled(false)
  resetDebugOperations()
})

test('steps are reported only to those who ask', () => {
  const seen: string[] = []
  const stop = debugStore.subscribe(() => seen.push(String(debugStore.get().lastOperation)))
  addDebugOperation('Splash', 'unseen')
  setDebugOperationsEnabled(true)
  addDebugOperation('Splash', 'start')
  addDebugOperation('Splash')
  setDebugOperationsEnabled(false)
  addDebugOperation('Splash', 'unseen')
  stop()
  // Switching on and off also notifies: the first entry has no operation yet, the last repeats the
  // one kept.
  expect(seen).toEqual(['undefined', 'Splash - start', 'Splash', 'Splash'])
})

test('a display that fails stops nobody', () => {
  const fail = vi.fn(() => {
    throw new Error('Broken display')
  })
  setDebugOperationsEnabled(true)
  // Subscribed only after enabling, since only `addDebugOperation` catches what a listener throws.
  const stop = debugStore.subscribe(fail)
  addDebugOperation('Ads', 'loaded', 'ads')
  stop()
  expect(fail).toHaveBeenCalled()
  expect(debugStore.get().lastOperation).toMatchObject({ prefix: 'Ads', text: 'loaded', type: 'ads' })
})
