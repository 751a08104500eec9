/** Each road by which a stored login could reach a server that it isn't meant for. */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { http } from '../../../host/http/Http'
import { PublicationsPageScreen } from '../../../navigation/screens/PublicationsPageScreen'
import { checkPublications, checkStartupParams } from '../../../navigation/splash/startPaper'
import { handleConfigUpdateOnPSetup } from '../../../navigation/update/setupUpdate'
import { locals, OptionspageUtils } from '../../config/OptionspageUtils'
import { EventRegister } from '../../core/EventRegister'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import {
  getActivePSetup,
  getFolivoxConfig,
  getMainPSetup,
  getPublicationsManager,
  loadPSetup,
} from '../../core/Services'
import { resetFolivoxStartupParams, setFolivoxStartupParams } from '../../core/StartupParams'
import { openPaper } from '../../core/testPaper'
import { StringUtils } from '../../utils/StringUtils'
import { LoginManager } from '../LoginManager'
import { openWithLogin, reader, storedLogin } from './testLogin'

const paper = inject('paper')
/** The same paper with the same database of readers, as any server can claim to be it. */
const stranger = paper.replace('127.0.0.1', 'localhost')
const OWN = 'sample.members'
const OTHER = 'sample.members.other'

const login = {
  ...reader,
  VMUID: '1001',
  TOKEN: 'tk-1001',
  universalLinkToken: 'tk-1001',
  oneTimeToken: 'once-1001',
}
const secrets = [reader.username, reader.password, 'tk-1001', 'once-1001', 'VMUID=1001']

let asked: string[] = []

beforeEach(() => {
  asked = []
  const { request } = http
  vi.spyOn(http, 'request').mockImplementation(one => {
    asked.push(decodeURIComponent(one.url))
    return request(one)
  })
})
afterEach(async () => {
  vi.restoreAllMocks()
  resetFolivoxStartupParams()
  getFolivoxConfig().lastOperationTimestamp = 0
  for (const { psetup } of getPublicationsManager().getPublications()) {
    await getPublicationsManager().deletePublication(psetup)
  }
})

/** What a paper does that is opened by a reader who was away for long. */
async function use(): Promise<void> {
  getFolivoxConfig().lastOperationTimestamp = 1
  await LoginManager.recheckLogin(getActivePSetup()).catch(() => {})
  await FolivoxAJAX.getCDNStatus(getActivePSetup(), '20240305', 'Main').catch(() => {})
  asked.push(decodeURIComponent(OptionspageUtils.getHomeTabUrl()))
}

const changePaper = (pSetup: string, switches: string) =>
  fetch(`${paper}/switches/${pSetup}`, { method: 'POST', body: switches })

const command = (name: string, getParams: Record<string, string>) =>
  new PublicationsPageScreen({})._onLocal({ ...StringUtils.segmentUrl(`local://${name}`), getParams }, paper)

/** The reader agrees to open a stranger's paper. */
async function follow(machine: string): Promise<unknown> {
  const agreement = EventRegister.on('SHOW_ALERT', ({ buttons }) => buttons.at(-1)?.onPress?.())
  setFolivoxStartupParams({ pSetup: OTHER, machine })
  return checkStartupParams().finally(() => EventRegister.rm(agreement))
}

const roads: [string, server: string, open: () => unknown][] = [
  ['a link', stranger, () => follow(stranger)],
  ['a link to another port', inject('pages'), () => follow(inject('pages'))],
  [
    'a page that has its server stored first',
    stranger,
    () => {
      command(locals.SET_PUBLICATION, { pSetup: OTHER, machine: stranger })
      command(locals.INITPAGE_SET_NEWSPAPER_AND_READ, { pSetup: OTHER, machine: stranger })
    },
  ],
  [
    'the next start on a chosen paper',
    stranger,
    async () => {
      await loadPSetup(OTHER, stranger)
      await getPublicationsManager().keepChoice()
      await openPaper(paper, 'sample.publications')
      return checkPublications()
    },
  ],
]

test.each(roads)('%s opens a paper without the login of another', async (_, server, open) => {
  await openWithLogin(paper, OWN, login)
  await open()
  await expect.poll(() => getActivePSetup().originalMachine).toBe(server)
  asked = []
  await use()
  expect(asked.filter(address => address.startsWith(server))).not.toEqual([])
  expect(asked.filter(address => secrets.some(secret => address.includes(secret)))).toEqual([])
  expect(getActivePSetup().loginStatus?.isLoggedIn()).toBe(false)

  await LoginManager.login({ ...reader, username: 'family@example.com' })
  expect(getActivePSetup().loginStatus?.VMUID).toBe('1003')
  expect(getMainPSetup().loginStatus).toMatchObject(login)
})

test('a setup that names another server by mistake sends it no login, and is asked for again where it came from', async () => {
  await changePaper(OWN, `machine=${stranger} pSetupTime=9999999999`)
  await openWithLogin(paper, OWN)
  expect(getActivePSetup().machine).toBe(stranger)
  await use()
  expect(asked.filter(address => secrets.some(secret => address.includes(secret)))).toEqual([])

  await changePaper(OWN, '')
  asked = []
  await handleConfigUpdateOnPSetup(getMainPSetup())
  expect(getActivePSetup().machine).toBe(paper)
  expect(asked.filter(address => address.startsWith(stranger))).toEqual([])
})

test.each(['name', 'token'])(
  'a login by a %s that is under way stays with its paper when the reader opens another',
  async kind => {
    const byToken = kind === 'token'
    const own = await openWithLogin(paper, OWN, {
      ...login,
      VMUID: '-1',
      universalLinkToken: byToken ? login.TOKEN : '',
    })
    vi.spyOn(FolivoxAJAX, 'login').mockImplementationOnce(async () => {
      await loadPSetup(OTHER, stranger)
      throw new Error('No answer')
    })
    if (byToken) await LoginManager.tokenLogin(getActivePSetup(), login.TOKEN)
    else await LoginManager.credentialsLogin(getActivePSetup(), true)

    expect(getActivePSetup().originalMachine).toBe(stranger)
    expect(asked.filter(address => address.includes('action=login'))).toEqual([
      expect.stringContaining(`${paper}/`),
    ])
    expect(own.VMUID).toBe('1001')
    expect(getActivePSetup().loginStatus?.isLoggedIn()).toBe(false)
  },
)

test('a login that an earlier version has left is not for whoever claims its readers', async () => {
  await openWithLogin(paper, OWN)
  const { database } = LoginManager
  await database.transaction('CREATE TABLE localstorage (key TEXT, value TEXT)')
  for (const [key, value] of Object.entries({ ...reader, VMUID: '1001' })) {
    const row = [`${getActivePSetup().udb}_${key}`, value]
    await database.transaction('INSERT INTO localstorage VALUES (?, ?)', row)
  }
  await loadPSetup(OTHER, stranger)
  await use()
  expect(asked.filter(address => secrets.some(secret => address.includes(secret)))).toEqual([])

  await loadPSetup(OWN, paper)
  await LoginManager.credentialsLogin(getActivePSetup())
  expect(await storedLogin()).toMatchObject({ ...reader, VMUID: '1001' })
})
