/** What a start asks the reader about his data, and what comes of his answer. */
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { CmpUtils } from '../../lib/consent/CmpUtils'
import { ATT_VALUES, consent, forgetAnswers } from '../../lib/consent/consentState'
import { CmpStorage } from '../../lib/consent/iab/CmpStorage'
import { Iubenda } from '../../lib/consent/iubenda/Iubenda'
import { getUserSettings } from '../../lib/core/Services'
import { openPaper } from '../../lib/core/testPaper'
import { OptionalPackages } from '../../lib/utils/OptionalPackages'
import { IubendaContainer } from './IubendaContainer'

const paper = inject('paper')
const ADOBE = 'adobe'

const frame = () => document.querySelector('iframe')
const askedFor = () => new URL(frame()?.src ?? 'about:blank').searchParams.get('action')
const answer = (count: boolean) => ({
  timestamp: '2024-03-05T08:00:00.000Z',
  purposes: { 4: count, 5: false },
})

/** With all of an earlier run gone but what the device stores. */
async function start(pSetup: string, navigation?: Parameters<typeof CmpUtils.init>[0], isUpgraded = false) {
  consent.attUserChoice = ATT_VALUES.UNAVAILABLE
  forgetAnswers()
  await openPaper(paper, pSetup)
  return { settled: CmpUtils.init(navigation, isUpgraded) }
}

beforeEach(async () => {
  setLaunchSettings()
  getUserSettings().resetConsentDate = undefined
  await Iubenda.clearData()
  await render(
    <View style={{ height: 800 }}>
      <IubendaContainer considerSafeArea={false} />
    </View>,
  )
})
afterEach(async () => {
  vi.useRealTimers()
  OptionalPackages.modules.IOSTrackingTransparency = undefined
  await CmpStorage.init()
})

test.each([false, true])('an answer (%s) holds at the next start, which asks no more', async mayCount => {
  const { settled } = await start('sample.consent')
  expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(false)
  await expect.poll(askedFor).toBe('cmp')
  const stored = Iubenda.onPreferenceExpressed(answer(mayCount))
  // Pages close themselves when they have the answer.
  Iubenda.onDismiss()
  await stored
  await settled
  expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(mayCount)
  await expect.poll(frame).toBeNull()

  await (await start('sample.consent')).settled
  expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(mayCount)
})

test('an answer that is older than the paper wants is asked for again', async () => {
  await Iubenda.onPreferenceExpressed(answer(true))
  await (await start('sample.consent.iubendaResetConsentDate=20240305')).settled
  const { settled } = await start('sample.consent.iubendaResetConsentDate=20240306')
  await expect.poll(askedFor).toBe('cmp')
  Iubenda.onDismiss()
  await settled
  expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(false)
})

test.each(['cmp=forbidden', 'cmp=broken', 'silent-consent'])(
  'a page that can’t ask (%s) allows nothing, and the start goes on',
  async fault => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
    const { settled } = await start(`sample.consent.${fault}`)
    await expect.poll(askedFor).toBe('cmp')
    if (fault === 'silent-consent') vi.advanceTimersByTime(20_000)
    await settled
    expect(CmpUtils.isAnalyticsTrackingAllowed(ADOBE)).toBe(false)
    await expect.poll(frame).toBeNull()
  },
)

test('the page stays unseen and out of the way until it has something to show', async () => {
  const { settled } = await start('sample.consent')
  await expect.poll(frame).not.toBeNull()
  expect(frame()?.closest('[inert]')).not.toBeNull()
  await expect.poll(() => frame()?.closest('[inert]')).toBeNull()
  expect(document.activeElement?.contains(frame())).toBe(true)
  Iubenda.onDismiss()
  await settled
})

test('an answer can be changed; without a page to ask, the settings don’t wait for one', async () => {
  await Iubenda.onPreferenceExpressed(answer(true))
  await (await start('sample.consent')).settled
  const changed = CmpUtils.changePreferences()
  await expect.poll(() => new URL(frame()?.src ?? '').searchParams.get('editPreferences')).toBe('1')
  await Iubenda.onPreferenceExpressed(answer(false))
  expect(await changed).toMatchObject({ perPurposeConsents: { 4: false } })

  Iubenda.config = undefined
  expect(await CmpUtils.changePreferences()).toMatchObject({ perPurposeConsents: {} })
})

test('the system is asked first, after the paper’s own page; its refusal ends all questions', async () => {
  setLaunchSettings({ system: 'ios' })
  const requestTrackingPermission = vi.fn(async () => ATT_VALUES.DENIED)
  OptionalPackages.modules.IOSTrackingTransparency = {
    getTrackingStatus: async () => ATT_VALUES.NOT_DETERMINED,
    requestTrackingPermission,
  }
  const dispatch = vi.fn()
  const { settled } = await start('sample.consent.showPreAppTrackingTransparencyMessage=1', { dispatch })
  await expect.poll(() => dispatch.mock.calls.length).toBe(1)
  expect(requestTrackingPermission).not.toHaveBeenCalled()
  const { name, params } = dispatch.mock.lastCall?.[0].payload ?? {}
  expect([name, params.userChoiceDenied]).toEqual(['PreAppTrackingTransparencyMessageScreen', false])
  params.onClose(false)
  expect(await settled).toBe(ATT_VALUES.DENIED)
  expect([CmpUtils.isAnalyticsTrackingAllowed(ADOBE), CmpUtils.isAdTrackingAllowed()]).toEqual([false, false])
  expect(frame()).toBeNull()
})
