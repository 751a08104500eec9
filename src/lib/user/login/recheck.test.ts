/*
 * Calls LoginManager.recheckLogin in the situations in which a reader may come back to a paper:
 * with a link's token, after a long time away, with a stored login that is refused, or in an
 * office. The tests then look at the login status, the number of requests and the recorded events.
 * The login spy and the event list are shared and emptied before a test, while startup parameters,
 * the time of the last operation and the host app are put back after it. Many logins go on after
 * recheckLogin has returned, so their outcome is waited for.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { issueDate } from '../../../../sample-paper/issueDates'
import { pause } from '../../../../tools/pause'
import { app } from '../../core/AppValues'
import { EventRegister } from '../../core/EventRegister'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getActivePSetup, getFolivoxConfig } from '../../core/Services'
import { resetFolivoxStartupParams, setFolivoxStartupParams } from '../../core/StartupParams'
import { isRecord } from '../../utils/json'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { LoginManager } from '../LoginManager'
import { decrementPendingOperations, incrementPendingOperations } from '../pendingOperations'
import { openWithLogin, reader, record, storedLogin } from './testLogin'

const machine = inject('paper')
/** Its server wants the token of a login with each request for an issue. */
const members = 'sample.strict'
const token = 'tk-1001'
const login = vi.spyOn(FolivoxAJAX, 'login')
const events = record('FOLIVOX_LOGIN_CHECK_STARTED', 'FOLIVOX_LOGIN_CHECK_ENDED', 'TRIGGER_FOLIVOX_RESTART')
/**
 * What the list holds after a login for which the reader had to wait. One that goes on while he
 * reads leaves these two out.
 */
const waited = ['FOLIVOX_LOGIN_CHECK_STARTED', 'FOLIVOX_LOGIN_CHECK_ENDED']

beforeEach(() => {
  login.mockClear()
  // Emptied in place, because the recorder goes on writing to this same array.
  events.length = 0
})
afterEach(() => {
  resetFolivoxStartupParams()
  getFolivoxConfig().lastOperationTimestamp = 0
  app.isAddon = false
  window.readerHost = undefined
})

/** The reader was away for longer than the paper allows. */
const beAway = () => {
  // In milliseconds since 1970, so the absence is longer than any limit set here.
  getFolivoxConfig().lastOperationTimestamp = 1
}

test('a login expires when the paper ends all from before a certain time', async () => {
  const status = await openWithLogin(machine, 'sample.refreshesVMUID=20240101000000', {
    VMUID: '7',
    last_login_time: String(Date.now()),
  })
  await LoginManager.recheckLogin(getActivePSetup())
  expect(status.isLoggedIn()).toBe(true)
  // This moves the login to 1970, before the paper's limit of 2024, while its VMUID stays as it
  // was.
  await status.updateValue('last_login_time', '1')
  await LoginManager.recheckLogin(getActivePSetup())
  expect(status.isLoggedIn()).toBe(false)
})

test.each(['an open paper', 'no connection'])('nobody has to log in with %s', async reason => {
  setFolivoxStartupParams({ token })
  await openWithLogin(machine, reason === 'an open paper' ? 'sample' : members)
  // Cut after the paper has been opened, which needs the connection.
  if (reason === 'no connection') NetworkUtils.connectionInfo = { type: 'none', effectiveType: 'unknown' }
  await LoginManager.recheckLogin(getActivePSetup())
  expect(login).not.toHaveBeenCalled()
})

test('the token of a link logs in, once', async () => {
  setFolivoxStartupParams({ token })
  await openWithLogin(machine, members)
  await LoginManager.recheckLogin(getActivePSetup())
  expect(await storedLogin()).toMatchObject({ VMUID: '1001', universalLinkToken: token, extid: 'x-1001' })
  expect(events).toEqual(waited)
  // The startup parameters still hold the token, yet this second check sends no request.
  await LoginManager.recheckLogin(getActivePSetup())
  expect(login).toHaveBeenCalledOnce()
})

test.each([
  ['shorter', -60_000, 0],
  ['longer', 60_000, 1],
])('a reader who was away %s than the paper allows is logged in anew accordingly', async (_, more, times) => {
  const status = await openWithLogin(machine, `${members}.timeLimitToCheckLoginOnRestart=600`, {
    ...reader,
    VMUID: '7',
  })
  // The limit of 600 seconds is 600,000 ms. With -60,000 the reader was away for 540,000 ms, nine
  // minutes, and no request goes out. With 60,000 it was eleven minutes, and one does.
  getFolivoxConfig().lastOperationTimestamp = Date.now() - 600_000 - more
  await LoginManager.recheckLogin(getActivePSetup())
  expect(login).toHaveBeenCalledTimes(times)
  if (times) await vi.waitFor(() => expect(status.VMUID).toBe('1001'))
})

test.each([
  ['a name', { ...reader, TOKEN: 'tk-1001' }, ''],
  ['a token', { universalLinkToken: token }, ''],
  ['a token that the paper wants checked', { universalLinkToken: token }, '.validateSite=1'],
])('the bad token of a link changes nothing for a reader who is logged in by %s', async (_, by, switches) => {
  const status = await openWithLogin(machine, `${members}${switches}`, { ...by, VMUID: '1001' })
  // A copy, since the status itself is the object that a login would change.
  const before = { ...status }
  setFolivoxStartupParams({ token: 'x' })
  await LoginManager.recheckLogin(getActivePSetup())
  await vi.waitFor(() => expect(login).toHaveBeenCalled())
  await login.mock.results[0]?.value
  // There is no event to wait for when nothing should happen, so the app gets some time after the
  // answer in which it could still go wrong.
  await pause(100)
  expect(login).toHaveBeenCalledOnce()
  expect({ ...status }).toEqual(before)
  expect(events).not.toContain('TRIGGER_FOLIVOX_RESTART')
})

/**
 * Asks the server for an issue instead of trusting the status, so that a login whose token the
 * server no longer takes counts as none.
 */
const mayRead = async () => {
  const { data } = await FolivoxAJAX.getCDNStatus(getActivePSetup(), issueDate(0), 'Main')
  return isRecord(data) && data.userValid === 1
}

test.each([
  ['whose token has ended', { VMUID: '1001', TOKEN: 'tk-ended' }],
  ['whom the server had refused for a while', { VMUID: '-1' }],
])('a reader %s gets issues again once his password has logged him in', async (_, login) => {
  await openWithLogin(machine, members, { ...reader, ...login })
  expect(await mayRead()).toBe(false)
  beAway()
  await LoginManager.recheckLogin(getActivePSetup())
  // Polled, because a reader whose VMUID is still valid is logged in behind his reading, and
  // recheckLogin returns before that is done.
  await expect.poll(mayRead).toBe(true)
})

test.each([
  ['a reader', {}],
  ['a subscriber', { VMUID: '1001', TOKEN: token }],
])('%s gets issues by the token of a link', async (_, login) => {
  const status = await openWithLogin(machine, members, login)
  setFolivoxStartupParams({ token: 'tk-1003' })
  await LoginManager.recheckLogin(getActivePSetup())
  expect(status.VMUID).toBe('1003')
  expect(await mayRead()).toBe(true)
})

test('when a link’s login has ended, the reader’s own is still there', async () => {
  const status = await openWithLogin(machine, members, { VMUID: '1001', TOKEN: token })
  setFolivoxStartupParams({ token: 'tk-1003' })
  await LoginManager.recheckLogin(getActivePSetup())
  resetFolivoxStartupParams()
  // Refuses one request, the first after the time away. Any later one reaches the test server
  // again.
  const refusal = { status: 200, url: '', headers: {}, data: { protError: 4, userid: -1 } }
  login.mockResolvedValueOnce(refusal)
  beAway()
  await LoginManager.recheckLogin(getActivePSetup())
  await vi.waitFor(() => expect(status.VMUID).toBe('1001'))
})

test('a restart after a refusal waits for the downloads', async () => {
  // Stands for a download that is still running.
  incrementPendingOperations()
  await openWithLogin(machine, members, { ...reader, password: 'noon', VMUID: '7' })
  beAway()
  await LoginManager.recheckLogin(getActivePSetup())
  // The refusal logs the reader out at once. Just the restart is held back until the download has
  // ended, which the empty list after the pause shows.
  await vi.waitFor(() => expect(getActivePSetup().loginStatus?.VMUID).toBe('-1'))
  await pause(200)
  expect(events).toEqual([])
  decrementPendingOperations()
  await vi.waitFor(() => expect(events).toEqual(['TRIGGER_FOLIVOX_RESTART']))
})

test('after a long time away a stored token is checked while the reader reads', async () => {
  const status = await openWithLogin(machine, members, { universalLinkToken: token })
  beAway()
  await LoginManager.recheckLogin(getActivePSetup())
  // Still empty when recheckLogin returns, which proves that it didn't wait for the answer.
  expect(status.VMUID).toBeUndefined()
  await vi.waitFor(() => expect(status.VMUID).toBe('1001'))
  expect(events).toEqual([])
})

test('the reader waits where the paper wants every token checked', async () => {
  const status = await openWithLogin(machine, `${members}.validateSite=1`, { universalLinkToken: token })
  beAway()
  await LoginManager.recheckLogin(getActivePSetup())
  // Here the number is there without any waiting in the test: recheckLogin itself has waited for
  // the answer.
  expect(status.VMUID).toBe('1001')
  expect(events).toEqual(waited)
})

test('the login by a link stands as long as the server has no answer to it', async () => {
  const byLink = { universalLinkToken: token, VMUID: '1001' }
  const status = await openWithLogin(machine, `${members}.validateSite=1`, byLink)
  // An answer that neither accepts nor refuses. It has to count as no answer, or a server under
  // repair would log its readers out.
  login.mockResolvedValueOnce({ status: 200, url: '', headers: {}, data: { error: 'maintenance' } })
  beAway()
  await LoginManager.recheckLogin(getActivePSetup())
  await pause(100)
  expect(status).toMatchObject(byLink)
})

test('a stored token that is refused leaves it to the name and password', async () => {
  const status = await openWithLogin(machine, members, { ...reader, universalLinkToken: 'old', VMUID: '7' })
  beAway()
  await LoginManager.recheckLogin(getActivePSetup())
  // The listener comes in time because the login is still going on in the background. If
  // recheckLogin waited for it, the event could be over by now and the test would hang.
  await new Promise(resolve => EventRegister.on('TRIGGER_FOLIVOX_RESTART', resolve))
  expect(status).toMatchObject({ ...reader, VMUID: '1001', universalLinkToken: undefined })
})

test.each([
  ['the host app takes over', true, 99],
  ['there is no other way', false, 4],
])('after a refused link %s', async (_, answer, code) => {
  setFolivoxStartupParams({ token: 'unknown' })
  await openWithLogin(machine, members)
  app.isAddon = true
  // What the host app returns decides the outcome: with true the check fails with code 99, with
  // false with code 4. It rejects either way, and the reader has waited in both cases.
  window.readerHost = { onTokenExpired: () => answer }
  await expect(LoginManager.recheckLogin(getActivePSetup())).rejects.toMatchObject({ code })
  expect(events).toEqual(waited)
})

test('a network address is enough in an office, until the reader leaves it', async () => {
  const status = await openWithLogin(machine, 'sample.office.refreshesVMUID=20240101000000')
  await LoginManager.recheckLogin(getActivePSetup())
  expect(await storedLogin()).toMatchObject({ VMUID: '2001', allowedIPUser: true })
  // Its time has been kept, or it would expire here.
  await LoginManager.recheckLogin(getActivePSetup())
  expect(status.isLoggedIn()).toBe(true)
  expect(login).toHaveBeenCalledOnce()

  // Asks the server a second time although the reader is logged in, and the address is still good.
  await LoginManager.resetAllowedIP(getActivePSetup())
  expect(status.isAllowedIPUser()).toBe(true)
  expect(login).toHaveBeenCalledTimes(2)

  // The copied setup shares its login status with the open paper, so forgetAddress changes the
  // very object that is looked at next. It sets the VMUID to -1 and takes the mark away.
  expect(await LoginManager.checkAllowedIP({ ...getActivePSetup(), isAllowedIP: false })).toBe(false)
  expect([status.isLoggedIn(), status.isAllowedIPUser()]).toEqual([false, false])
})

test('a network address that the server refuses changes nothing', async () => {
  const status = await openWithLogin(machine, members)
  const before = { ...status }
  // The paper is said to allow addresses, but its server lets nobody in by one. loginByAddress
  // then returns before it writes anything, and the reader has merely waited.
  expect(await LoginManager.checkAllowedIP({ ...getActivePSetup(), isAllowedIP: true })).toBe(false)
  expect({ ...status }).toEqual(before)
  expect(events).toEqual(waited)
})
