import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { pause } from '../../../../tools/pause'
import { EventRegister } from '../../core/EventRegister'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getActivePSetup, getFolivoxConfig } from '../../core/Services'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { losePatience } from '../../utils/testPatience'
import { LoginManager } from '../LoginManager'
import { openWithLogin, reader, record, storedLogin } from './testLogin'

const machine = inject('paper')
const { login: ask } = FolivoxAJAX
const login = vi.spyOn(FolivoxAJAX, 'login')
const events = record('FOLIVOX_LOGIN_CHECK_STARTED', 'FOLIVOX_LOGIN_CHECK_ENDED', 'OPEN_OPTIONSPAGE')
const check = ['FOLIVOX_LOGIN_CHECK_STARTED', 'FOLIVOX_LOGIN_CHECK_ENDED']
const restart = () =>
  new Promise(resolve => EventRegister.on('TRIGGER_FOLIVOX_RESTART', payload => resolve(payload)))

const wrong = { ...reader, password: 'noon' }

beforeEach(() => {
  login.mockClear()
  events.length = 0
})
afterEach(() => getFolivoxConfig().resetSocialLoginPlatform())

test('a stored login stands until it is made anew, while the reader reads on', async () => {
  const status = await openWithLogin(machine, 'sample', { ...reader, VMUID: '7', extid: 'old' })
  await LoginManager.credentialsLogin(getActivePSetup())
  expect(login).not.toHaveBeenCalled()

  await LoginManager.credentialsLogin(getActivePSetup(), true)
  expect(status.VMUID).toBe('7')
  await vi.waitFor(() => expect(status).toMatchObject({ ...reader, VMUID: '1001', extid: 'x-1001' }))
  expect(events).toEqual([])
})

test('an automatic login has all that is kept of the reader’s own', async () => {
  const kept = { ...reader, challenge: 'evening', VMUID: '-1', TOKEN: 'tk' }
  await openWithLogin(machine, 'sample', kept)
  await LoginManager.credentialsLogin(getActivePSetup(), true)
  expect(login.mock.calls[0]?.[1]).toEqual(kept)
})

test('a reader who can’t be known waits for the answer', async () => {
  await openWithLogin(machine, 'sample', { ...reader, VMUID: '-1' })
  await LoginManager.credentialsLogin(getActivePSetup(), true)
  expect(await storedLogin()).toMatchObject({ VMUID: '1001' })
  expect(events).toEqual(check)
})

test.each([
  ['password', 'sample', reader, '1001'],
  ['network address', 'sample.office', {}, '2001'],
])('over a silent line he reads on while his %s is checked', async (_, paper, kept, userid) => {
  losePatience()
  let answer = () => {}
  const answered = new Promise<void>(resolve => {
    answer = resolve
  })
  login.mockImplementationOnce((...question) => answered.then(() => ask(...question)))
  const status = await openWithLogin(machine, paper, { ...kept, VMUID: '-1' })
  await LoginManager.credentialsLogin(getActivePSetup(), true).catch(() => {})
  expect(events).toEqual(check)
  answer()
  await vi.waitFor(() => expect(status.VMUID).toBe(userid))
})

test('a server that writes its numbers as texts lets the reader in', async () => {
  const status = await openWithLogin(machine, 'sample.old-server', { ...reader, VMUID: '-1' })
  await LoginManager.credentialsLogin(getActivePSetup(), true)
  expect([status.VMUID, status.isLoggedIn()]).toEqual([1001, true])
})

test('a refusal in the background ends the login and restarts the paper', async () => {
  const status = await openWithLogin(machine, 'sample', { ...wrong, VMUID: '7', TOKEN: 'tk', extid: 'x' })
  const restarted = restart()
  await LoginManager.credentialsLogin(getActivePSetup(), true)
  expect(await restarted).toEqual({ loginFailed: true })
  for (const login of [status, await storedLogin()]) {
    expect(login).toMatchObject({ ...wrong, VMUID: '-1', TOKEN: undefined, extid: undefined })
  }
})

test('a server without an answer changes nothing', async () => {
  const login = { ...reader, VMUID: '-1', extid: 'x' }
  await openWithLogin(machine, 'sample.login=broken', login)
  await LoginManager.credentialsLogin(getActivePSetup(), true)
  expect(await storedLogin()).toMatchObject(login)
  expect(events).toEqual(check)
})

test.each([
  [{ protError: 5, userid: -1 }, '7'],
  [{ protError: 10, userid: -1 }, '7'],
  [{ protError: 11, userid: -1 }, '7'],
  [{ error: 'maintenance' }, '7'],
  [[], '7'],
  // Too many devices share it.
  [{ protError: 1, userid: -1 }, '-1'],
])('a fault of the login server logs nobody out, a refusal does (%j)', async (data, VMUID) => {
  await openWithLogin(machine, 'sample', { VMUID: '7', TOKEN: 'tk', extid: 'x' })
  const answer = { status: 200, url: '', headers: {}, data }
  login.mockResolvedValueOnce(answer)
  await LoginManager.credentialsLogin(getActivePSetup(), true)
  await pause(50)
  expect(await storedLogin()).toMatchObject({ VMUID })
})

test('whom the network address has let in reads on while that is checked', async () => {
  const status = await openWithLogin(machine, 'sample.office', { VMUID: '7', allowedIPUser: true })
  await LoginManager.credentialsLogin(getActivePSetup(), true)
  expect(status.VMUID).toBe('7')
  await vi.waitFor(() => expect(status).toMatchObject({ VMUID: '2001', allowedIPUser: true }))
  expect(events).toEqual([])
})

test.each([
  ['a refusal', 'a new login', wrong, { VMUID: '1003', username: 'family@example.com' }],
  ['a refusal', 'a logout', wrong, { VMUID: undefined }],
  ['a success', 'a logout', reader, { VMUID: undefined }],
])('%s that comes late doesn’t undo %s', async (_, change, credentials, expected) => {
  const status = await openWithLogin(machine, 'sample', { ...credentials, VMUID: '7' })
  let send = () => {}
  const isSent = new Promise<void>(resolve => {
    send = resolve
  })
  login.mockImplementationOnce((...request) => isSent.then(() => ask(...request)))
  await LoginManager.credentialsLogin(getActivePSetup(), true)
  await vi.waitFor(() => expect(login).toHaveBeenCalled())

  if (change === 'a logout') await LoginManager.logout()
  else await LoginManager.login({ ...reader, username: 'family@example.com' })
  send()
  await login.mock.results[0]?.value
  for (let look = 0; look < 3; look++) expect(await storedLogin()).toMatchObject(expected)
  expect(status).toMatchObject(expected)
})

test('a refused reader of a social platform gets the login page', async () => {
  getFolivoxConfig().setValue('soPass', 'facebook')
  await openWithLogin(machine, 'sample', { TOKEN: 'expired' })
  await LoginManager.credentialsLogin(getActivePSetup(), true)
  expect(events).toEqual([check[0], 'OPEN_OPTIONSPAGE', check[1]])
})

test('who never logged in is told so, but not without a connection', async () => {
  await openWithLogin(machine, 'sample')
  await expect(LoginManager.credentialsLogin(getActivePSetup())).rejects.toMatchObject({ code: 4 })
  NetworkUtils.connectionInfo = { type: 'none', effectiveType: 'unknown' }
  await LoginManager.credentialsLogin(getActivePSetup())
})
