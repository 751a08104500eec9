/*
 * Takes AppUtils through several starts on one device and checks both the state it reports and
 * which files and settings are still there. The steps of the first test build on each other,
 * because the version code stored by one start decides the answer of the next. The table below it
 * covers the comparison of version names alone.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { app } from '../../lib/core/AppValues'
import { ApplicationManager } from '../../lib/store/ApplicationManager'
import { FolivoxHelper } from '../../lib/user/FolivoxHelper'
import { UserSettingsHelper } from '../../lib/user/UserSettingsHelper'
import { FileUtils } from '../../lib/utils/FileUtils'
import { StorageUtils } from '../../lib/utils/StorageUtils'
import { AppUtils } from './AppUtils'

const { STATE } = AppUtils
const start = async (appVersionCode: string, appVersionName = '4.0') => {
  Object.assign(app, { appVersionCode, appVersionName })
  const state = await AppUtils.checkUpdate()
  // checkUpdate doesn't wait for the copy of the application folder, so the checks that follow
  // would otherwise race with it.
  await vi.waitFor(async () => expect(await FileUtils.exists(ApplicationManager.getDirectory())).toBe(true))
  return state
}

beforeEach(() => setLaunchSettings())

test('the first start prepares the device, and an upgrade renews what belongs to the version', async () => {
  const cached = `${FileUtils.getCacheDirectory()}/old.txt`
  const changed = `${ApplicationManager.getDirectory()}/changed.txt`
  expect(await start('')).toBe(STATE.NO_VERSION_SET)
  await FileUtils.write(cached, 'old')
  expect(await start('10')).toBe(STATE.NEW_INSTALL)
  // There was no paper to be had.
  expect(await start('10')).toBe(STATE.NEW_INSTALL)
  // An install doesn't store its own version code. Without this call the next start with 10 would
  // be a new install once more, not UPDATED.
  await AppUtils.keepVersion()
  expect(await FileUtils.exists(cached)).toBe(false)
  expect(await FileUtils.exists(ApplicationManager.getDirectory())).toBe(true)

  await FileUtils.write(changed, 'by the paper')
  await FolivoxHelper.setItem('articleFullscreenPortrait', true)
  await UserSettingsHelper.setItem('lastEpaperLayoutConfig', '0_sample_1_0')
  await StorageUtils.setItem('feedback', 'activeDaysTotal', 40)
  expect(await start('10')).toBe(STATE.UPDATED)
  expect(await FileUtils.exists(changed)).toBe(true)

  // An older version is one too.
  expect(await start('9')).toBe(STATE.UPGRADED)
  expect(await FileUtils.exists(changed)).toBe(false)
  expect(await FileUtils.exists(ApplicationManager.getDirectory())).toBe(true)
  expect(await UserSettingsHelper.getItem('lastEpaperLayoutConfig')).toBeUndefined()
  expect(await FolivoxHelper.getItem('articleFullscreenPortrait')).toBeUndefined()
  expect(await StorageUtils.getItem('feedback', 'activeDaysTotal')).toBe('1')
})

// The first place that differs decides: 3.10 is newer since 10 stands against 2, and 3.2.6 is
// older since its absent fourth number counts as 0 against 4. No name at all counts as 3.2.6.3.
test.each([
  [undefined, true],
  ['3.2.6.3', true],
  ['3.2.6.4', false],
  ['3.2.6', true],
  ['3.10', false],
  ['4.0', false],
])('version %s is older than 3.2.6.4: %s', async (name, isOlder) => {
  await UserSettingsHelper.setItem('appVersionName', name ?? '')
  app.appVersionName = '5.0.0.0'
  expect(await AppUtils.isAppPreviousThanVersion(3264)).toBe(isOlder)
  expect(await UserSettingsHelper.getItem('appVersionName')).toBe('5.0.0.0')
})
