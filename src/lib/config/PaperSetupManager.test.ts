/*
 * Drives one shared PaperSetupManager against a running sample server and checks which setup ends
 * up active, where it came from and what is stored. Switches for the server's answer stand in the
 * paper's name, as in "sample.lasts.xpaper=north", or are posted with change(). The hooks put back
 * the app's values and clear the setups in memory, but they don't touch the stored copies, so a
 * test that counts on a first download needs a name of its own.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { app } from '../core/AppValues'
import { EventRegister } from '../core/EventRegister'
import { getCurrentPublication, getPaperSetupManager, getPublicationsManager } from '../core/Services'
import { NetworkUtils } from '../utils/NetworkUtils'
import { takeLogs } from '../utils/testLogs'
import { isVisited } from './loadedSetups'
import { PaperSetupManager } from './PaperSetupManager'

const server = inject('paper')
const offline = { type: 'none', effectiveType: 'unknown' } as const
const manager = getPaperSetupManager()
/**
 * Taken while the module loads, before beforeEach puts the sample server into app. isAddon isn't
 * part of it, so a test that sets it has to put it back itself.
 */
const start = { pSetup: app.pSetup, server: app.server }

beforeEach(async () => {
  app.server = server
  // The first test leaves connectionInfo offline and afterEach doesn't reset it. Unless it is
  // brought up to date here, download() would go on answering from stored copies.
  await NetworkUtils.getConnectionInfo()
})

afterEach(() => {
  Object.assign(app, start)
  manager.pSetups.clear()
  manager.resetActivePSetup()
})

/** Gives the sample paper of that name other switches while it is in use. */
const change = (pSetup: string, switches: string) =>
  fetch(`${server}/switches/${pSetup}`, { method: 'POST', body: switches })

test('a setup lasts without a connection', async () => {
  expect(await manager.init('sample.lasts.xpaper=north')).toEqual({ success: true, fromServer: true })
  expect(manager.getActivePSetupConfig()).toMatchObject({ paper: 'smp', xpaper: 'north', machine: server })

  NetworkUtils.connectionInfo = offline
  // With the setups in memory gone, the xpaper below can only come from the stored copy, which
  // download() returns when isOnline() says no.
  manager.pSetups.clear()
  expect(await manager.init('sample.lasts.xpaper=north')).toEqual({ success: true, fromServer: false })
  expect(manager.getActivePSetupConfig().xpaper).toBe('north')

  // Nothing is stored under this name, so the new config gets an empty setup, init() reports no
  // success and the active setup isn't replaced.
  expect(await manager.init('sample.never.seen')).toEqual({ success: false, fromServer: false })
  expect(manager.getActivePSetup()).toBe('sample.lasts.xpaper=north')
})

test('the server is asked only for what the stored copy can’t give', async () => {
  const pSetup = 'sample.asked'
  const asks = async (extraParams: object) => (await manager.init(pSetup, server, extraParams)).fromServer
  // No copy exists yet, so even fromCache leads to the server. The second call finds a copy with a
  // side; after that a preview, a token or the lack of fromCache each lead to the server again.
  expect(await asks({ fromCache: true })).toBe(true)
  expect(await asks({ fromCache: true })).toBe(false)
  expect(await asks({ fromCache: true, preview: '1' })).toBe(true)
  expect(await asks({ fromCache: true, oneTimeToken: 'once-1001' })).toBe(true)
  expect(await asks({})).toBe(true)
  // The last request carried no token and built a new config, so the token must outlast the setup
  // object it was first set on.
  expect(manager.getActivePSetupConfig().loginStatus?.oneTimeToken).toBe('once-1001')
})

test('the stored copy becomes that of the newest setup, without its token', async () => {
  const pSetup = 'sample.newest'
  await change(pSetup, 'xpaper=old twitterText=old')
  await manager.init(pSetup)
  await change(pSetup, 'xpaper=new previewToken=once-1001')
  // initConfigOnly() replaces the stored copy but doesn't put its config into pSetups, so the
  // setup in use still says "old".
  const { config } = await manager.initConfigOnly(pSetup)
  expect(config).toMatchObject({ xpaper: 'new', loginStatus: { oneTimeToken: 'once-1001' } })
  expect(manager.getPSetupConfig(pSetup).xpaper).toBe('old')

  const copy = await manager.getStoredSetup(pSetup, server)
  expect(copy).toMatchObject({ layoutStyle: 'sample', xpaper: 'new' })
  // The copy is replaced as a whole, not merged: a key that the newest answer lacks is gone.
  // previewToken was in the answer and is taken out before storing.
  expect(Object.keys(copy)).not.toContain('twitterText')
  expect(Object.keys(copy)).not.toContain('previewToken')
})

test.each(['empty', 'nonsense', 'broken'])(
  'the setup in use stays when the server’s answer is %s',
  async fault => {
    takeLogs(/The setup of "sample.stays/)
    const pSetup = `sample.stays.${fault}`
    await manager.init(pSetup)
    // init() builds a new config each time and carries this flag over from the one it replaces,
    // which the loop checks.
    manager.getActivePSetupConfig().setExternal?.(true)
    await change(pSetup, `message=${fault}`)
    // Without fromCache the faulty answer is dropped in favour of the copy. With it the copy is
    // used at once, which shows that the fault was never stored.
    for (const extraParams of [{}, { fromCache: true }]) {
      expect(await manager.init(pSetup, server, extraParams)).toEqual({ success: true, fromServer: false })
      expect(manager.getActivePSetupConfig()).toMatchObject({ paper: 'smp', external: true })
    }
  },
)

test('a setup without any side neither replaces a good one nor stays', async () => {
  takeLogs(/The setup of "sample.sides" .* has "none" as "rssIsEnable"/)
  const pSetup = 'sample.sides'
  const load = async () => {
    await manager.init(pSetup, server, { fromCache: true })
    return manager.getActivePSetupConfig().foliVoxIsEnabled
  }
  await change(pSetup, 'rssIsEnable=none pSetupTime=9999999999')
  // With no good copy to protect, the answer is taken although "none" is no side. That copy then
  // fails hasSide(), so the next load asks the server despite fromCache.
  expect(await load()).toBe(false)
  await change(pSetup, '')
  expect(await load()).toBe(true)
  await change(pSetup, 'rssIsEnable=none')
  // Asks the server for certain, as fromCache is missing. Now a copy with a side exists, and the
  // answer without one is turned down.
  await manager.init(pSetup, server)
  expect(manager.getActivePSetupConfig().foliVoxIsEnabled).toBe(true)
})

test('a busy server is asked again, and readers are told', async () => {
  const retries: string[] = []
  const listener = EventRegister.on('PAPER_SETUP_API_RETRY', ({ retryText }) => retries.push(retryText))
  expect(await manager.init('sample.message=busy.again')).toMatchObject({ fromServer: true })
  EventRegister.rm(listener)
  // announceRetry() adds 1 to the retries so far, so the first attempt is never announced and the
  // first text names attempt 2.
  expect(retries).toEqual(['Attempt 2 of 3...', 'Attempt 3 of 3...'])
})

test('a server that refuses the app changes nothing', async () => {
  const { activePSetup } = manager
  const refused = manager.init('sample.message=unauthorised')
  // The refusal comes out of download(), before init() stores a config or changes the active name.
  await expect(refused).rejects.toMatchObject({ response: { status: 401 } })
  expect(manager.getActivePSetup()).toBe(activePSetup)
  expect(manager.pSetups.size).toBe(0)
})

test.each<[active: string, wanted: string, { external?: true; isAddon?: true }, opened: string]>([
  ['sample', 'north', {}, 'sample-xp-north'],
  ['sample-xp-north', 'south', {}, 'sample-xp-south'],
  ['sample-xp-north', 'sample-xp-south', {}, 'sample-xp-south'],
  ['sample-xp-north', 'sample', {}, 'sample'],
  ['sample', 'other', { external: true }, 'other'],
  ['sample', 'other', { isAddon: true }, 'other'],
  ['sample.publications', 'other', {}, 'other'],
  ['sample.publications.specials', 'north', {}, 'sample.publications.specials-xp-north'],
])(
  'from %s the reader opens %s %o',
  async (active, wanted, { external = false, isAddon = false }, opened) => {
    // The app's own paper is the part before "-xp-": "sample-xp-north" gives "sample". Its setup
    // is loaded first because load() asks it whether the app is one of several papers.
    app.pSetup = active.split('-xp-')[0] ?? ''
    await manager.init()
    await manager.init(active)
    app.isAddon = isAddon
    const { config } = await manager.load(wanted, server, {}, external)
    app.isAddon = false
    expect(config).toMatchObject({ pSetup: opened, external })
    expect(manager.getActivePSetup()).toBe(opened)
    // The publication keeps the name that was asked for, not the one opened: "south" stays "south"
    // while "sample-xp-south" is active.
    expect(getCurrentPublication()?.psetup).toBe(wanted)
  },
)

test('the other papers of an app are on the server of the open one', async () => {
  app.pSetup = 'sample.publications'
  await manager.init()
  // Changed only after the start, so a load that fell back to the app's server would fail.
  // serverOf() takes the machine of the active setup instead.
  app.server = 'http://paper.invalid'
  expect((await manager.load('other')).config).toMatchObject({ pSetup: 'other', originalMachine: server })
})

test('a paper is found again on its own server, but never the app’s own on a stranger’s', async () => {
  // The same sample server under another host name, which makes it another origin that isn't
  // trusted.
  const stranger = server.replace('127.0.0.1', 'localhost')
  app.pSetup = 'sample.main'
  await manager.init('sample.main')
  expect((await manager.load('sample.linked', stranger, {}, true)).config?.originalMachine).toBe(stranger)
  expect((await manager.load('sample.main', stranger)).config).toBeUndefined()
  expect((await manager.load('sample.linked-xp-north', stranger, {}, true)).config).toBeDefined()
  // The active paper has the same origin as the one remembered for this name, so serverOf()
  // returns the stranger's address.
  expect((await manager.load('sample.linked')).config?.originalMachine).toBe(stranger)

  // From here the active paper is the app's own. The origins differ, serverOf() returns nothing
  // for "sample.linked", and read() falls back to the app's server.
  await manager.load('sample.main')
  expect(manager.getActivePSetupConfig().originalMachine).toBe(server)
  // The name alone is not a stranger's for good.
  expect((await manager.load('sample.linked')).config?.originalMachine).toBe(server)
})

test('after a stranger’s paper, an extra paper is that of the app’s own', async () => {
  const stranger = server.replace('127.0.0.1', 'localhost')
  app.pSetup = 'sample.main'
  await manager.init()
  await manager.load('sample.linked', stranger, {}, true)
  // The main name comes from the app, as the open paper is a stranger's; otherwise this would be
  // "sample.linked-xp-north".
  expect((await manager.load('north', server)).config?.pSetup).toBe('sample.main-xp-north')
})

test('a stranger’s paper has marks on both its codes', async () => {
  const stranger = server.replace('127.0.0.1', 'localhost')
  const { config } = await manager.load('sample.claims.xpaper=north', stranger, {}, true)
  expect(config).toMatchObject({
    paper: expect.stringMatching(/^smp@\w{16}$/),
    xpaper: expect.stringMatching(/^north@\w{16}$/),
  })
})

test('a page that writes the server of the open paper otherwise leaves the way to its stored setup', async () => {
  app.pSetup = 'sample.publications'
  await manager.init()
  await manager.load('sample.specials', server)
  // The slash doesn't change the origin, so nothing is downloaded, and load() hands on
  // originalMachine instead of this spelling.
  await manager.load('sample.specials', `${server}/`, { isNamed: true })
  expect(getCurrentPublication()?.machine).toBe(server)
})

test('after a special section the app starts on the paper again', async () => {
  app.pSetup = 'sample.publications'
  await manager.init()
  await manager.load('sample.specials', server)
  await manager.load('sample.specials-xp-north', server)
  await manager.load('sample.specials')
  expect(getCurrentPublication()?.psetup).toBe('sample.specials')
})

test('a special section leaves its paper what the reader has made it, on whatever server', async () => {
  const elsewhere = server.replace('127.0.0.1', 'localhost')
  app.pSetup = 'sample.publications'
  await manager.init()
  await manager.load('sample.specials', elsewhere, { isNamed: true })
  await getPublicationsManager().keepChoice()
  // Neither step passes isNamed or external, yet the publication has to follow the name there and
  // back without the paper counting as visited.
  for (const name of ['sample.specials-xp-north', 'sample.specials']) {
    await manager.load(name, elsewhere, { hasFullName: true })
    await getPublicationsManager().load()
    expect([getCurrentPublication()?.psetup, isVisited(manager.getActivePSetupConfig())]).toEqual([
      name,
      false,
    ])
  }
})

test('after a special section of the app’s own paper the choice of a paper stays stored', async () => {
  app.pSetup = 'sample.publications'
  await manager.init()
  await manager.load(`${app.pSetup}-xp-north`, server)
  // No server is named. As this app has several papers, load() still passes on the one serverOf()
  // finds; in others the publication's machine would stay undefined.
  await manager.load(app.pSetup)
  expect(getCurrentPublication()?.psetup).toBe(app.pSetup)
})

test('who picks a paper after a stranger’s of the same name gets it from its own server', async () => {
  const stranger = server.replace('127.0.0.1', 'localhost')
  app.pSetup = 'sample.publications'
  await manager.init()
  await manager.load('sample.north', stranger, {}, true)
  // The name is already active, but isElsewhere() sees another origin, so the setup is fetched
  // anew.
  expect((await manager.load('sample.north', server)).config?.originalMachine).toBe(server)
  await getPublicationsManager().load()
  expect(getCurrentPublication()?.getMachine()).toBe(server)
})

test('opening the active setup again downloads nothing', async () => {
  await manager.init('sample')
  // Set up after init(), whose own download would count otherwise. The spy still calls the real
  // method, so the preview below works.
  const download = vi.spyOn(PaperSetupManager, 'download')
  expect(await manager.load('sample')).toEqual({ config: manager.pSetups.get('sample'), fromServer: false })
  expect(download).not.toHaveBeenCalled()
  await manager.load('sample', server, { preview: '1' })
  expect(download).toHaveBeenCalled()
  download.mockRestore()
})

test('a paper that sends its requests to another server is open there, too', async () => {
  await manager.init('sample')
  const config = manager.pSetups.get('sample')
  // Only machine changes; originalMachine stays the trusted sample server, which is why
  // isElsewhere() accepts both addresses. toBe then proves that no new config was built.
  Object.assign(config ?? {}, { machine: 'https://requests.invalid' })
  expect((await manager.load('sample', 'https://requests.invalid')).config).toBe(config)
})

test('the news feed of an extra paper is that of its main paper', async () => {
  app.pSetup = 'sample.main'
  await manager.init()
  await manager.init('sample')
  await manager.init('sample-xp-north')
  expect(manager.getRSSActivePSetupConfig().pSetup).toBe('sample')
  // Without the setup of "sample" in memory, the feed falls back to the app's main paper.
  manager.pSetups.delete('sample')
  expect(manager.getRSSActivePSetupConfig().pSetup).toBe('sample.main')
})
