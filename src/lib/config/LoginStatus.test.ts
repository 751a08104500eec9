/*
 * Checks what a login leaves in the two stores and how its fields are read back. `loadStatus`
 * constructs a `LoginStatus` directly instead of using the shared record of `ofPaper`, so each
 * call reads the stores as a fresh start of the app would. A test therefore changes one status and
 * then compares a newly loaded one, which proves that the value was stored and not merely held in
 * a field.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { secureStore } from '../../host/storage/SecureStore'
import { app } from '../core/AppValues'
import { StorageUtils } from '../utils/StorageUtils'
import { LoginHelper } from './LoginHelper'
import { LoginStatus } from './LoginStatus'

const { machineId } = app

// Can be passed without its class because it refers to `LoginHelper` by name and not through
// `this`.
beforeEach(LoginHelper.clearAll)
// `app` is shared, and the number set for the device cases would otherwise reach later tests.
afterEach(() => {
  app.machineId = machineId
})

async function loadStatus(udb = 'readers') {
  const status = new LoginStatus()
  await status.init(udb)
  return status
}

test('a login lasts, and papers with the same readers share it', async () => {
  const status = await loadStatus()
  expect(status.isLoggedIn()).toBe(false)
  await status.updateVMUID(1001)
  await status.updateUsername('reader@example.com')
  await status.updatePassword('correct horse')
  await status.updateExtraUserInfo({ eu1: 'gold' })
  await status.updateAdFree(1)
  await status.setIsAllowedIPUser(true)
  const hasAccess = { Main: { '20240305': '1', '20240306': '0' } } as const
  // Neither this write nor the next is awaited. The field changes at once and the write has begun
  // before `loadStatus` starts to read.
  status.setValue('hasAccess', hasAccess)
  status.setLastModified()

  const next = await loadStatus()
  // The number 1001 comes back as the text '1001'; code that reads `VMUID` has to cope with both.
  expect(next).toMatchObject({ VMUID: '1001', username: 'reader@example.com', password: 'correct horse' })
  expect([next.isLoggedIn(), next.isAdFree(), next.isAllowedIPUser()]).toEqual([true, true, true])
  expect([next.getExtraUserInfo(), next.hasAccess]).toEqual([{ eu1: 'gold' }, hasAccess])
  expect(Date.now() - Number(next.last_login_time)).toBeLessThan(5000)
  expect((await loadStatus('others')).isLoggedIn()).toBe(false)
})

test('passwords and tokens lie in the secure store only, also those of earlier versions', async () => {
  // Written past `LoginStatus` into the ordinary store, under the key it would build itself:
  // database, underscore, field. Loading has to find both values there and move them.
  await LoginHelper.setItem('readers_password', 'old password')
  await LoginHelper.setItem('readers_universalLinkToken', 'old token')
  const status = await loadStatus()
  expect(status).toMatchObject({ password: 'old password', universalLinkToken: 'old token' })
  await status.updateToken('tk-1001')
  await status.setOneTimeToken('once-1001')

  expect(await StorageUtils.multiGet('login')).toEqual({})
  expect(await secureStore.get('login', 'readers_password')).toBe('old password')
  expect(await loadStatus()).toMatchObject({
    password: 'old password',
    universalLinkToken: 'old token',
    TOKEN: 'tk-1001',
    oneTimeToken: 'once-1001',
  })
})

test('a logout leaves nothing of the paper’s login, and nothing else goes', async () => {
  const [status, other] = [await loadStatus(), await loadStatus('others')]
  for (const login of [status, other]) {
    await login.updateVMUID('17')
    await login.updatePassword('correct horse')
  }
  await status.clear()
  for (const login of [status, await loadStatus()]) {
    // `udb` is no login value and survives `clear`. A newly loaded status also has `allowedIPUser`
    // as false rather than undefined, which the filter drops too.
    expect(Object.values(login).filter(Boolean)).toEqual(['readers'])
  }
  expect(await loadStatus('others')).toMatchObject({ VMUID: '17', password: 'correct horse' })

  await LoginHelper.clearAll()
  // Loaded anew, since emptying the stores doesn't touch the fields of `other`, which still holds
  // its password.
  expect((await loadStatus('others')).password).toBeUndefined()
})

test('an overlong token is not taken over', async () => {
  const overlong = 'x'.repeat(20_000)
  const status = await loadStatus()
  await status.setOneTimeToken('once-1001')
  // The length is checked before the field is set, so neither the field nor the store loses the
  // earlier token.
  await status.setOneTimeToken(overlong)
  expect(await loadStatus()).toMatchObject({ oneTimeToken: 'once-1001' })
})

// A number counts when it isn't falsy and the integer it begins with is above -1. So '17b' is 17
// and the text '0' is valid, while the number 0 is treated as no value and removed, and 'abc'
// gives NaN.
test.each([
  [undefined, 'none'],
  ['-1', 'none'],
  [0, 'none'],
  ['abc', 'none'],
  ['0', 'reader'],
  [17, 'reader'],
  ['17b', 'reader'],
  ['12', 'device'],
])('the number %s stands for %s', async (VMUID, who) => {
  app.machineId = 'A1B2'
  const status = await loadStatus()
  await status.updateVMUID('1001')
  // Follows a valid 1001, so that undefined and 0 have something to remove.
  await status.updateVMUID(VMUID)
  await status.updateUsername(who === 'device' ? 'A1B2' : 'reader@example.com')
  expect([status.isLoggedIn(), status.isLoggedInAsAnonymous()]).toEqual([who === 'reader', who === 'device'])
})

test('a change without a value removes what is there, but no token that the next request takes along', async () => {
  const status = await loadStatus()
  await status.updateUsername('reader')
  // `updateAdFree` turns 0 into the text '0', which is truthy and gets stored. Called without an
  // argument, it passes on an empty text, and that removes the value.
  await status.updateAdFree(0)
  await status.setOneTimeToken('once-1001')
  expect(await loadStatus()).toMatchObject({ username: 'reader', adFree: '0' })
  await status.updateUsername('')
  await status.updateAdFree()
  await status.setOneTimeToken('')
  const oneTimeToken = 'once-1001'
  expect(await loadStatus()).toMatchObject({ username: undefined, adFree: undefined, oneTimeToken })
})
