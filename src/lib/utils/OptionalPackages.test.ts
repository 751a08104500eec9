/*
 * Checks which optional packages this build offers on each system, and what the getters return for
 * present and lacking ones. Loaded packages stay in the shared modules record from test to test,
 * so a test that places its own package there has to have it taken out again.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { OptionalPackages } from './OptionalPackages'
import type { Packages } from './packages/contracts'
import { drawnPackages } from './packages/drawnPackages'

const Banner = () => null

beforeEach(() => {
  drawnPackages.Dfp = { Banner } as unknown as Packages['Dfp']
})
afterEach(() => {
  setLaunchSettings()
  // Back to undefined, which means never asked for; null would mark Push as lacking for good.
  OptionalPackages.modules.Push = undefined
})

const inBuild = [
  'isDFPAvailable',
  'isIubendaCMPAvailable',
  'isMatomoAvailable',
  'isMatomoTrackerAvailable',
  'isVoiceAvailable',
  'isWebAnalyticsAvailable',
]

test.each([
  ['android', inBuild],
  ['ios', [...inBuild, 'isIOSFolivoxSDKAvailable']],
] as const)('on %s this build offers its own packages and no others', (system, expected) => {
  setLaunchSettings({ system })
  const tests = Object.entries(OptionalPackages).filter(([name]) => /^is.*Available$/.test(name))
  // The name pattern also matches isModuleAvailable, which needs a package name, so it is taken
  // out before the rest are called without arguments.
  const { isModuleAvailable, ...offered } = Object.fromEntries(tests) as Record<string, () => boolean>
  expect(
    Object.keys(offered)
      .filter(name => offered[name]?.())
      .sort(),
  ).toEqual([...expected].sort())
})

test('what is missing has no parts', () => {
  expect(OptionalPackages.getAdMob()).toEqual({})
  expect(OptionalPackages.getComscore()).toBeUndefined()
  expect(OptionalPackages.getIOSFolivoxSDK()).toBeUndefined()
  expect(OptionalPackages.getDFP().DFPBanner).toBe(Banner)
})

test('push parts come from packages of their own', () => {
  const Push = {
    FirebaseCloudMessaging: {},
    AmazonDeviceMessaging: {},
    HcmDeviceMessaging: {},
  } as Packages['Push']
  // An entry that is already set keeps loadModule from running the load step over it.
  OptionalPackages.modules.Push = Push
  // The result also has the two PushNotification keys, both undefined; toEqual ignores such keys.
  expect(OptionalPackages.getPushLibraries()).toEqual({
    CloudMessaging: Push.FirebaseCloudMessaging,
    AmazonDeviceMessaging: Push.AmazonDeviceMessaging,
    HcmDeviceMessaging: Push.HcmDeviceMessaging,
  })
})
