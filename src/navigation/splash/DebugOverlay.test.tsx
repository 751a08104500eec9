/*
 * Records steps of a start at set times and compares the lines that the overlay draws from them.
 * `record` moves the clock and then adds a step, so the times are exact. The switch for recording
 * is shared by the tests and is turned off after each of them.
 */
import { View } from 'react-native'
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { app } from '../../lib/core/AppValues'
import {
  addDebugOperation,
  DebugOperation,
  resetDebugOperations,
  setDebugOperationsEnabled,
} from '../../lib/core/debugOperations'
import { KitRoot } from '../../views/shared/KitRoot'
import { VelmoraSafeAreaProvider } from '../../views/shared/screen/SafeArea'
import { DebugOverlay } from './DebugOverlay'

afterEach(() => {
  vi.useRealTimers()
  setDebugOperationsEnabled(false)
})

const show = (first: DebugOperation[]) =>
  render(
    <View style={{ height: 800 }}>
      <VelmoraSafeAreaProvider>
        <KitRoot>
          <DebugOverlay defaultOperations={first} />
        </KitRoot>
      </VelmoraSafeAreaProvider>
    </View>,
  )

/**
 * Keeps headings in capitals, such as `ADS`, and lines that end in the `s` of their seconds; other
 * texts are dropped.
 */
const lines = () =>
  [...document.querySelectorAll('[dir]')]
    .map(({ textContent }) => textContent)
    .filter(text => /^[A-Z]+$|s$/.test(text ?? ''))

test('lists the steps of a start with their times, and begins anew with the next start', async () => {
  // Only `Date` stands still; real timers are needed for drawing and polling.
  vi.useFakeTimers({ toFake: ['Date'], now: 10_000 })
  app.startupTime = 10_000
  setDebugOperationsEnabled(true)
  await show([new DebugOperation('Root')])
  const record = (after: number, ...operation: Parameters<typeof addDebugOperation>) => {
    vi.setSystemTime(Date.now() + after)
    addDebugOperation(...operation)
  }
  record(50, 'Splash', 'seen')
  record(250, 'Ad 1', '', 'ads')
  record(1200, 'Splash', 'left')
  record(2000, 'Ad 2', '', 'ads')
  // Steps count from the one before in their own group: “left” comes at 1.500 and “seen” at 0.050,
  // which makes 1.450, although an ad lies between. Ads count from the first ad: 3.500 less 0.300
  // is 3.200.
  await expect
    .poll(lines)
    .toEqual([
      'STARTUP',
      '0.000s, Root, 0.000s',
      '0.050s, Splash - seen, 0.050s',
      '1.500s, Splash - left, 1.450s',
      'ADS',
      '0.000s, Ad 1, 0.000s',
      '3.200s, Ad 2, 3.200s',
    ])
  const color = (text: string) => getComputedStyle(page.getByText(text).element()).color
  // 1.450 seconds turn a step red, while an ad stays white even after 3.200.
  expect(['seen', 'left', 'Ad 2'].map(color)).toEqual([
    'rgb(255, 255, 255)',
    'rgb(255, 0, 0)',
    'rgb(255, 255, 255)',
  ])

  // The new start time comes first, so the next step is measured from it: 0.250 seconds.
  app.startupTime = Date.now()
  resetDebugOperations()
  record(250, 'Splash', 'again')
  await expect.poll(lines).toEqual(['STARTUP', '0.250s, Splash - again, 0.250s'])
  await page.getByRole('button').click()
  await expect.poll(lines).toEqual([])
})

test('shows nothing while it is switched off', async () => {
  await show([new DebugOperation('Root')])
  addDebugOperation('Splash')
  expect(lines()).toEqual([])
})
