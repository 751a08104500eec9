/*
 * Logs readers in and out in a real browser against the test paper's server, then looks for what
 * is left in storage, in cookies and in the live login status, and for what the trackers were
 * told. A test opens its paper through openWithLogin, with a login already there where one is
 * given, and then acts through LoginManager. The analytics modules are spied on but still run.
 * Their recorded calls are cleared before a test, so that a count such as exactly once refers to
 * that test.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { cdp } from 'vitest/browser'
import { cookies } from '../../../host/cookies/Cookies'
import { findTraces } from '../../../host/testTraces'
import { Analytics } from '../../analytics/Analytics'
import { sendFolivoxLoginEvent } from '../../analytics/FolivoxAnalytics'
import { LoginStatus } from '../../config/LoginStatus'
import {
  getActivePSetup,
  getFolivoxConfig,
  getMainPSetup,
  getPaperSetupManager,
  loadPSetup,
} from '../../core/Services'
import { OptionalPackages } from '../../utils/OptionalPackages'
import { LoginManager } from '../LoginManager'
import { clearDuePageCookies } from './pageCookies'
import { openWithLogin, reader } from './testLogin'

vi.mock('../../analytics/Analytics', { spy: true })
vi.mock('../../analytics/FolivoxAnalytics', { spy: true })

/** Under the name by which the tests’ own page goes: browsers remove cookies only for the site of the app. */
const machine = inject('paper').replace('127.0.0.1', 'localhost')
const secrets = [reader.password, 'tk-1001']

beforeEach(() => {
  vi.clearAllMocks()
})
afterEach(() => {
  OptionalPackages.modules.FacebookSDK = null
})

// The search runs three times: for the secrets while the reader is logged in, for a wider list
// that must be found then, and for that same list after the logout. Without the second, the third
// would also pass if the search could find nothing at all.
test('passwords and tokens lie nowhere in the clear, and after a logout nothing is left', async () => {
  const printed = (['log', 'warn', 'error'] as const).map(level => vi.spyOn(console, level))
  await openWithLogin(machine, 'sample')
  const { udb, loginStatus } = getActivePSetup()
  // Scripts in a page can neither write nor read an httpOnly cookie, so it is set and looked up
  // through the browser's own protocol.
  await cdp().send('Network.setCookie', { url: machine, name: 'reader', value: '1001', httpOnly: true })
  const { database } = LoginManager
  await database.transaction('CREATE TABLE localstorage (key TEXT, value TEXT)')
  await LoginManager.login(reader)
  await loginStatus?.updateUniversalLinkToken('tk-1001')
  const traces = [...secrets, reader.username, 'x-1001', `${udb}_`]
  expect(await findTraces(secrets)).toEqual([])
  expect(await findTraces(traces)).not.toEqual([])

  // Put in after the first search, which this password in the clear would have failed.
  const row = [`${udb}_password`, reader.password]
  await database.transaction('INSERT INTO localstorage VALUES (?, ?)', row)
  await LoginManager.logout()
  await database.close()
  expect(await findTraces(traces)).toEqual([])
  expect(Object.values({ ...loginStatus }).filter(Boolean)).toEqual([udb])
  // Polled, since the logout doesn't wait for the server to remove them.
  await expect
    .poll(async () => (await cdp().send('Network.getCookies', { urls: [machine] })).cookies)
    .toEqual([])
  for (const level of printed) expect(level).not.toHaveBeenCalled()
})

test.each(['login=broken', 'login=nonsense', 'members'])(
  'the error of a login to sample.%s tells no secret',
  async switches => {
    await openWithLogin(machine, `sample.${switches}`)
    const credentials = { username: 'refused@example.com', password: 'morning', token: 'tk-1001' }
    const error: unknown = await LoginManager.autoLogin(getActivePSetup(), credentials).catch(error => error)
    expect(error).toBeInstanceOf(Error)
    // JSON shows fields added to an error but leaves out its message, which the plain string form
    // has.
    const text = `${error} ${JSON.stringify(error)}`
    expect(secrets.filter(secret => text.includes(secret))).toEqual([])
  },
)

test('papers with the same readers are logged out together, others only with all', async () => {
  await openWithLogin(machine, 'sample', { ...reader, VMUID: '7' })
  const other = new LoginStatus()
  await other.init('others')
  await other.updateVMUID('8')
  await loadPSetup('north')
  expect(getActivePSetup().loginStatus?.isLoggedIn()).toBe(true)
  await LoginManager.logout()
  expect(getMainPSetup().loginStatus?.isLoggedIn()).toBe(false)

  const isOtherLoggedIn = async () => {
    // A new object knows nothing but what init has read from storage.
    const status = new LoginStatus()
    await status.init('others')
    return status.isLoggedIn()
  }
  expect(await isOtherLoggedIn()).toBe(true)
  await LoginManager.clearAll()
  expect(await isOtherLoggedIn()).toBe(false)
})

test('a logout or login holds also when the setup is being read anew', async () => {
  await openWithLogin(machine, 'sample.members', { ...reader, VMUID: '1001' })
  /** Between the moment when the new setup has been read and the one when it takes the place of the old one. */
  const whileReadingAnew = async (act: () => Promise<unknown>) => {
    // The font step lies inside init, so the act runs while the old setup is still the active one.
    // It is replaced for one call, after which init loads fonts as usual.
    vi.spyOn(getPaperSetupManager(), 'preloadCustomFonts').mockImplementationOnce(
      async () => void (await act()),
    )
    const { pSetup, originalMachine } = getActivePSetup()
    await getPaperSetupManager().init(pSetup, originalMachine)
  }
  await whileReadingAnew(LoginManager.logout)
  expect(getActivePSetup().loginStatus).toMatchObject({ username: undefined, password: undefined })
  await expect(LoginManager.recheckLogin(getActivePSetup(), true)).rejects.toMatchObject({ code: 4 })

  await whileReadingAnew(() => LoginManager.tokenLogin(getActivePSetup(), 'tk-1001'))
  expect(getActivePSetup().loginStatus?.isLoggedIn()).toBe(true)
})

test.each([
  ['x-1001', 1],
  ['', 0],
])('trackers that know the reader as "%s" are told %i times', async (extid, times) => {
  // A package without a login. The social platform has to be reset all the same, which the last
  // check shows.
  OptionalPackages.modules.FacebookSDK = {}
  getFolivoxConfig().setValue('soPass', 'facebook')
  await openWithLogin(machine, 'sample', { VMUID: '7', extid })
  await LoginManager.logout()
  expect(Analytics.sendExternalIdToAnalytics).toHaveBeenCalledTimes(times)
  expect(sendFolivoxLoginEvent).toHaveBeenCalledExactlyOnceWith('logged out')
  expect(await getFolivoxConfig().getValue('soPass')).toBeUndefined()
})

test('after a logout without a connection the paper’s pages forget the reader when it is back', async () => {
  const clear = vi.spyOn(cookies, 'clear').mockResolvedValue(false)
  await openWithLogin(machine, 'sample', reader)
  await LoginManager.logout()
  await clearDuePageCookies()
  expect(clear.mock.calls.map(([server]) => server)).toEqual([machine, machine])
  clear.mockResolvedValue(true)
  await clearDuePageCookies()
  await clearDuePageCookies()
  // The requests of the logout and of the first round after it end in false and leave the task
  // due. The third succeeds and strikes it off, so the last round finds no server to ask: three
  // calls.
  expect(clear).toHaveBeenCalledTimes(3)
  clear.mockRestore()
})

test('a logout waits for no server, whose late answer then leaves the next reader alone', async () => {
  // This request never ends, so a logout that waited for it would hang.
  const clear = vi.spyOn(cookies, 'clear').mockReturnValue(new Promise(() => {}))
  await openWithLogin(machine, 'sample', reader)
  await LoginManager.logout()
  const areEnded = () => clear.mock.calls.map(([, signal]) => signal?.aborted)
  expect(areEnded()).toEqual([false])
  // The network comes back meanwhile.
  clearDuePageCookies()
  await vi.waitFor(() => expect(clear).toHaveBeenCalledTimes(2))
  await LoginManager.login(reader)
  // The second request ended the first, and the login ended the second through keepPageCookies.
  expect(areEnded()).toEqual([true, true])
  clear.mockRestore()
})

test('who logs in with another account is not put back into that of an earlier link', async () => {
  const status = await openWithLogin(machine, 'sample', { universalLinkToken: 'tk-1001' })
  await LoginManager.login({ ...reader, username: 'family@example.com' })
  expect(status).toMatchObject({ VMUID: '1003', universalLinkToken: undefined })
})
