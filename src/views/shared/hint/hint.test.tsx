/*
 * Draws the overlay above a button that fills the screen and drives it through its static `show`,
 * through events and by real taps. Whether a tap got through to the button tells if the overlay
 * blocks the screen, and the colour of the system's bar tells if a hint has properly ended.
 * Settings, bar colour and the button's mock outlive a test, so they are reset before each one.
 */
import { TouchableOpacity, View } from 'react-native'
import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { tap } from '../../../../tools/touch'
import { EventRegister } from '../../../lib/core/EventRegister'
import { type HintConfig, HintKeys } from '../../../lib/core/HintKeys'
import { getUserSettings } from '../../../lib/core/Services'
import { colors } from '../../../lib/utils/colors'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { Css } from '../css/Css'
import { HintOverlay, type HintParams } from './HintOverlay'

const BAR = '#123456'

const behind = vi.fn()
const hint = page.getByRole('alert')
const close = page.getByRole('button', { name: 'Close' })
const topBar = () => PlatformUtils.topBarColor

// The bar gets its colour before any hint, because the overlay remembers the colour it finds at
// the first one. The list of shown hints is emptied since most tests share the key "test", which
// would otherwise not be due again.
beforeEach(async () => {
  Css.applyCustomStyles()
  PlatformUtils.colorTopBar(BAR)
  getUserSettings().userShowedHints = []
  behind.mockClear()
  await render(
    <View style={{ height: innerHeight }}>
      <TouchableOpacity role="button" aria-label="Behind" style={{ flex: 1 }} onPress={behind} />
      <HintOverlay />
    </View>,
  )
})

const tapScreen = () => tap({ x: innerWidth / 2, y: innerHeight / 2 })

const show = (config: Partial<HintConfig>, params: Partial<HintParams> = {}) =>
  HintOverlay.show({ config: { key: 'test', hint: 'Text', ...config }, ...params })

test('colours the system’s bar while hints are shown, however many there are', async () => {
  show({})
  // Replaces a hint that is still up. The overlay must not take the bar's colour anew here, or it
  // would remember the hint's colour and could not bring back BAR at the end.
  show({ hint: 'Second' })
  await expect.element(hint).toHaveTextContent('Second')
  await expect.poll(topBar).toBe(colors.hintBackgroundColor)
  show({ hint: 'Third' })
  await expect.element(hint).toHaveTextContent('Third')
  await tapScreen()
  expect(behind).not.toHaveBeenCalled()
  await close.click()
  await expect.element(hint).not.toBeInTheDocument()
  expect(topBar()).toBe(BAR)
})

test('counts down, closes, and is not shown again unless it always is', async () => {
  const onHide = vi.fn()
  show({ autoHideTime: 2400 }, { onHide })
  for (const second of ['2', '1', '0']) await expect.element(close).toHaveTextContent(second)
  // Each change of an alert is read out.
  await expect.element(hint).toHaveTextContent(/^Text$/)
  await expect.element(hint).not.toBeInTheDocument()
  expect(onHide).toHaveBeenCalledOnce()
  expect(getUserSettings().isHintShown('test')).toBe(true)

  show({})
  // Taps until one arrives at the button, which shows that no layer lies over it.
  await expect.poll(() => tapScreen().then(() => behind.mock.calls.length)).toBeGreaterThan(0)
  await expect.element(hint).not.toBeInTheDocument()
  show({ showAlways: true })
  await expect.element(hint).toBeInTheDocument()
})

test('what a hint announces happens once, also when it is announced again or another hint takes its place', async () => {
  const restart = vi.fn()
  const announce = () => show({ hint: 'The application will restart' }, { onHide: restart })
  announce()
  // Has the same key as the hint before, so that one's `onHide` is skipped and this one's stands
  // in for it. The other key below then sets it off.
  announce()
  expect(restart).not.toHaveBeenCalled()
  show({ key: 'other', hint: 'Second' })
  expect(restart).toHaveBeenCalledOnce()
  await close.click()
  expect(restart).toHaveBeenCalledOnce()
})

test('its action comes after it has closed, and a hint shown in between stays', async () => {
  const calls: string[] = []
  show(
    { hintAction: 'Do it' },
    {
      onHide() {
        calls.push(`hidden, ${getUserSettings().isHintShown('test')}`)
        // Shows a hint while the first is still closing. The overlay clears its state only if it
        // still holds the hint that closed, so this one survives.
        show({ key: 'next', hint: 'Next' })
      },
      onActionPress: () => calls.push('done'),
    },
  )
  await page.getByRole('button', { name: 'Do it' }).click()
  expect(calls).toEqual(['hidden, true', 'done'])
  await expect.element(hint).toHaveTextContent('Next')
})

test('a download’s hint shows its progress and goes with its end; meanwhile the reader reads on', async () => {
  const send = (progress: number) =>
    EventRegister.emit('ON_RSS_DB_DOWNLOAD', { progress, downloading: progress < 100 })
  HintOverlay.show({ config: HintKeys.rssDbDownloadProgress(), progress: true })
  await expect.element(hint).toBeInTheDocument()
  await expect
    .poll(() => {
      // It listens as soon as it is drawn.
      send(0.42)
      return page.getByRole('progressbar').query()?.textContent
    })
    .toBe('42%')
  await tapScreen()
  expect(behind).toHaveBeenCalledOnce()
  // Closing takes the hint away but leaves the bar coloured: the overlay hears of the end only
  // with the progress of 100.
  await close.click()
  await expect.element(hint).not.toBeInTheDocument()
  expect(topBar()).toBe(colors.hintBackgroundColor)
  send(100)
  await expect.poll(topBar).toBe(BAR)
})
