/*
 * Logs in through LoginManager.login as a page of the paper would, and compares what the page gets
 * back, what is stored and which events are sent. The sample paper is opened anew before a test,
 * without a login, so a test that needs an earlier one makes it itself. The server's part is
 * played by the test paper: the user name, or a switch after the paper's name, decides how it
 * answers.
 */
import { beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { http } from '../../../host/http/Http'
import { Analytics } from '../../analytics/Analytics'
import { sendFolivoxLoginEvent } from '../../analytics/FolivoxAnalytics'
import { isVisited } from '../../config/loadedSetups'
import { EventRegister } from '../../core/EventRegister'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getActivePSetup, getPublicationsManager } from '../../core/Services'
import { takeLogs } from '../../utils/testLogs'
import { LoginManager } from '../LoginManager'
import { openWithLogin, reader, storedLogin } from './testLogin'

vi.mock('../../analytics/Analytics', { spy: true })
vi.mock('../../analytics/FolivoxAnalytics', { spy: true })

const machine = inject('paper')

beforeEach(async () => {
  vi.clearAllMocks()
  await openWithLogin(machine, 'sample')
})

// The second reader is logged in although protError is 13, so a code other than 0 need not be a
// refusal.
test.each([
  ['reader@example.com', 0, { VMUID: '1001', TOKEN: 'tk-1001', extid: 'x-1001' }],
  ['family@example.com', 13, { VMUID: '1003', TOKEN: 'tk-1003', extid: 'x-1003' }],
])('%s is logged in on the paper that the page names', async (username, protError, kept) => {
  const result = await LoginManager.login({ pSetup: 'north', machine, username, password: 'morning' })
  expect(result).toMatchObject({ VMUID: kept.VMUID, data: { protError, extra_user_info: { eu1: 'gold' } } })
  expect(getActivePSetup()).toMatchObject({ pSetup: 'sample-xp-north', loginStatus: kept })

  const stored = await storedLogin()
  expect(stored).toMatchObject({ ...kept, username, password: 'morning', adFree: '0' })
  expect(stored.getExtraUserInfo()).toEqual({ eu1: 'gold' })
  expect(Date.now() - Number(stored.last_login_time)).toBeLessThan(5000)
  expect(sendFolivoxLoginEvent).toHaveBeenCalledExactlyOnceWith('logged')
  expect(Analytics.sendExternalIdToAnalytics).toHaveBeenCalledOnce()
})

test('a paper to whose login the reader’s own has led is none to visit', async () => {
  // The same server under another host name, which shows whether the paper was opened from where
  // the page said.
  const elsewhere = machine.replace('127.0.0.1', 'localhost')
  // The opened paper would otherwise stay among the publications for later tests.
  onTestFinished(() => void getPublicationsManager().deletePublication('south'))
  await LoginManager.login({ ...reader, pSetup: 'south', machine: elsewhere })
  expect(getActivePSetup()).toMatchObject({ pSetup: 'south', originalMachine: elsewhere })
  expect(isVisited(getActivePSetup())).toBe(false)
})

test('a refusal goes to the page, and the login that was there stays', async () => {
  await LoginManager.login(reader)
  const result = await LoginManager.login({
    username: 'refused@example.com',
    password: 'morning',
    VMUID: '7',
  })
  // The page gets back the VMUID it sent, 7, with the server's answer. Nothing of it is stored,
  // because a refused login returns before it keeps any credentials.
  expect(result).toEqual({ VMUID: '7', data: { protError: 2, userid: -1 } })
  expect(await storedLogin()).toMatchObject({ VMUID: '1001', ...reader })
  expect(sendFolivoxLoginEvent).toHaveBeenLastCalledWith('login failed')
})

test.each(['another login', 'a logout'])('a login that is answered late doesn’t undo %s', async act => {
  const ask = FolivoxAJAX.login
  let send = () => {}
  const isSent = new Promise<void>(resolve => {
    send = resolve
  })
  const request = vi.spyOn(FolivoxAJAX, 'login')
  // Holds back the first request until send is called. The real function was taken before the spy,
  // and later requests go straight to it.
  request.mockImplementationOnce((...login) => isSent.then(() => ask(...login)))
  const late = LoginManager.login({ ...reader, username: 'family@example.com' })
  // The first request must be under way, or the next login could be the one held back.
  await vi.waitFor(() => expect(request).toHaveBeenCalled())
  await LoginManager.login(reader)
  if (act === 'a logout') await LoginManager.logout()
  send()
  // Overtaken, the late login gives the page an empty result. Had it taken effect, 1003 would be
  // stored.
  expect(await late).toEqual({})
  expect((await storedLogin()).VMUID).toBe(act === 'a logout' ? undefined : '1001')
})

test('who was let in by the office’s address and logs in himself has a login of his own', async () => {
  // With this mark left on, checkAllowedIP would log the reader out as soon as he left the office,
  // although he has a login of his own.
  await getActivePSetup().loginStatus?.setIsAllowedIPUser(true)
  await LoginManager.login(reader)
  expect((await storedLogin()).isAllowedIPUser()).toBe(false)
})

test('advertisements go when a reader logs in who has paid for that, and come back without him', async () => {
  const hidden: boolean[] = []
  const listener = EventRegister.on('CHANGE_ADS_VISIBILITY', ({ hideAds }) => void hidden.push(hideAds))
  await LoginManager.login({ ...reader, username: 'patron@example.com' })
  await LoginManager.logout()
  expect(hidden).toEqual([true, false])
  EventRegister.rm(listener)
})

test('what nobody knows in a page’s message goes nowhere', async () => {
  const request = vi.spyOn(http, 'request')
  const message = { ...reader, action: 'share', comment: 'hello' }
  expect(await LoginManager.login(message)).toMatchObject({ VMUID: '1001' })
  const asked = new URL(request.mock.lastCall?.[0].url ?? '').searchParams
  // A second entry would show here if the page's action had been added beside the request's own.
  expect(asked.getAll('action')).toEqual(['login'])
  expect(asked.has('comment')).toBe(false)
})

test('pages find the login under its stored keys', async () => {
  await LoginManager.login(reader)
  const { udb } = getActivePSetup()
  const values = [`${udb}_extid`, `other_extid`, 'extid'].map(LoginManager.getLoginConfigValue)
  expect(await Promise.all(values)).toEqual(['x-1001', undefined, undefined])
})

test('what the server leaves out, the page tells', async () => {
  await openWithLogin(machine, 'sample.office')
  await LoginManager.login({ extid: 'x', VMUID: '7', password: 'secret' })
  // The server's number wins over the page's 7. The extid and the password are the page's, as this
  // answer brings none.
  expect(await storedLogin()).toMatchObject({ VMUID: '2001', extid: 'x', password: 'secret' })
})

test.each([
  ['login=broken', 'login timed out'],
  ['login=nonsense', 'login error'],
  ['login=empty', 'login error'],
  ['message=down', 'login error'],
])('with %s the page gets nothing', async (fault, action) => {
  takeLogs(/The setup of .* can’t be had/)
  const result = await LoginManager.login({ pSetup: `sample.${fault}`, machine, ...reader })
  expect(result).toEqual({})
  // In none of these cases does login get as far as keeping credentials: there is no paper, no
  // response or none that can be read.
  expect((await storedLogin()).VMUID).toBeUndefined()
  expect(sendFolivoxLoginEvent).toHaveBeenCalledExactlyOnceWith(action)
})
