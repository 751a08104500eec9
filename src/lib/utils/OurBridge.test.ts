/*
 * Checks OurBridge against the browser host: the stored choice of the app's logic, the operations
 * that differ between Android and iOS, and the key events passed on by BridgeEmitter. The system
 * is chosen through the launch settings, which are put back after each test.
 */
import { afterEach, expect, test } from 'vitest'
import { files } from '../../host/files/Files'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { BridgeEmitter } from './BridgeEmitter'
import { OurBridge } from './OurBridge'

const folder = files.directories.document

afterEach(() => setLaunchSettings())

test('the logic that the next start runs is saved, read and reset', async () => {
  await OurBridge.saveBundleName(`${folder}/bundles/1_0/002/android.bundle`, '1.0')
  expect(await OurBridge.getBundleName()).toEqual({ bundleName: `${folder}/bundles/1_0/002/android.bundle` })
  await OurBridge.resetBundleName()
  // Resetting stores an empty path, which is how the packaged logic is chosen.
  expect(await OurBridge.getBundleName()).toEqual({ bundleName: '' })
})

test.each([
  ['android', true],
  ['ios', false],
] as const)('%s has the operations of Android: %s', async (system, isAndroid) => {
  // A folder for each system, so that the files copied in the Android case can't be found in the
  // iOS case.
  const directory = `${folder}/${system}`
  setLaunchSettings({ system, properties: { pSetup: 'demo' } })
  await OurBridge.assetsCopy('application', directory)
  expect(await files.exists(`${directory}/application/code/icons/go.png`)).toBe(isAndroid)
  expect(await OurBridge.initializeGlobals()).toEqual(isAndroid ? { pSetup: 'demo' } : undefined)
  expect((await OurBridge.isOrientationLocked())?.locked).toBe(isAndroid ? false : undefined)
  // The one operation here that works the other way round: iOS gets a name, Android undefined.
  expect(typeof (await OurBridge.getStatusBarOrientation())).toBe(isAndroid ? 'undefined' : 'string')
})

test.each([
  ['android', ['onKeyDown', 'onUserInteract', 'onKeyUp']],
  ['ios', ['onKeyDown', 'onKeyUp']],
] as const)('on %s the device reports %s until the subscription ends', (system, expected) => {
  setLaunchSettings({ system })
  const heard: string[] = []
  const names = ['onKeyDown', 'onKeyUp', 'onUserInteract'] as const
  const subscriptions = names.map(name => BridgeEmitter.addListener(name, () => heard.push(name)))
  // A listener without a callback, ended at once, must not take the other onKeyDown listener with
  // it.
  BridgeEmitter.addListener('onKeyDown').remove()
  const press = () => {
    for (const type of ['keydown', 'keyup']) window.dispatchEvent(new KeyboardEvent(type, { code: 'KeyA' }))
  }
  press()
  for (const subscription of subscriptions) subscription.remove()
  // Pressed again after the subscriptions have ended: a name heard now would appear twice in the
  // list and fail the comparison.
  press()
  // Sorted, since the order of the reports isn't part of the check. Their number is: on Android
  // the two key events give a single onUserInteract.
  expect([...heard].sort()).toEqual([...expected].sort())
})
