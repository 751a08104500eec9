/*
 * Builds real setups from a few raw values and checks what the consent settings make of them. The
 * helper read() switches both consent services on and lays each test's changes over that. What the
 * settings answer also depends on things outside the setup: the ads config, the launch settings
 * and what Osano reports. So the launch settings are set back before each test and the spies are
 * removed after it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { getAdsConfig } from '../ads/AdsConfig'
import type { SetupMap } from '../config/PaperSetupBaseConfig'
import { PaperSetupConfig } from '../config/PaperSetupConfig'

/**
 * The changes are spread last, so a test can override the defaults, layoutStyle and the two
 * switches included.
 */
async function read(changes: SetupMap): Promise<PaperSetupConfig> {
  const config = new PaperSetupConfig('sample', 'https://paper.example')
  await config.init({ layoutStyle: 'sample', iubendaEnabled: '1', osanoEnabled: '1', ...changes })
  return config
}

beforeEach(() => setLaunchSettings())
afterEach(() => {
  vi.restoreAllMocks()
})

test('advertisements that come after the setup need consent, and are no change of the setup', async () => {
  const atStart = await read({})
  expect(atStart.iubendaConfig).toMatchObject({ googleAdsPresent: false, adsRequireConsent: false })
  // The spy is set after atStart was built and read, so the next expectation shows that the same
  // object answers anew.
  vi.spyOn(getAdsConfig(), 'hasGoogleAds').mockReturnValue(true)
  expect(atStart.iubendaConfig).toMatchObject({ googleAdsPresent: true, adsRequireConsent: true })
  atStart.osanoConfig?.setTcData({ gdprApplies: true })
  // The second setup is read while the spy still holds, and only atStart has been given Osano's
  // data. Neither may count as a difference.
  expect(atStart._getDifferences(await read({}))).toEqual([])
  // A value written in the setup does count, even though the ads already make adsRequireConsent
  // true.
  expect(atStart._getDifferences(await read({ adsRequireConsent: '1' }))).toContain('iubendaConfig')
})

test('only iOS asks about tracking, and there it does unless told otherwise', async () => {
  const settings = { showPreAppTrackingTransparencyMessage: '1' }
  const { attConfig } = await read(settings)
  expect(attConfig).toMatchObject({
    forceAppTrackingTransparencyMessage: false,
    showPreAppTrackingTransparencyMessage: false,
  })
  // Has to come before the next read(), which builds a fresh setup for iOS.
  setLaunchSettings({ system: 'ios' })
  expect((await read(settings)).attConfig).toMatchObject({
    forceAppTrackingTransparencyMessage: true,
    disableAppTrackingTransparencyMessage: false,
    showPreAppTrackingTransparencyMessage: true,
  })
})

test.each([
  ['1YNN', true],
  ['1---', false],
  [undefined, false],
])('Osano’s text %s says whether the rules of the United States apply: %s', async (uspString, applies) => {
  const { osanoConfig } = await read({})
  osanoConfig?.setUspData({ uspString })
  // Without an osanoConfig this would be undefined, which is neither true nor false, so the
  // optional chaining can't hide a missing one.
  expect(osanoConfig?.isUS()).toBe(applies)
})
