/*
 * Checks how a paper's setup becomes typed fields, how later changes reach the stored copy, and
 * what a newer setup requires of the running app. Nearly all tests go through makeConfig, which
 * adds changes to a minimal setup and insists that init succeeds. The verdict tests compare two
 * such configurations and pass the names of the differing fields to three separate checks. The app
 * object is shared, so its server is set before each test and its setup name is emptied
 * afterwards.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { app } from '../core/AppValues'
import { getUserSettings } from '../core/Services'
import { NetworkUtils } from '../utils/NetworkUtils'
import type { SetupMap } from './PaperSetupBaseConfig'
import { PaperSetupConfig } from './PaperSetupConfig'
import { PaperSetupHelper } from './PaperSetupHelper'
import { paperCopies } from './paperCopies'

const SERVER = 'https://paper.example'
/**
 * Has to equal the storageKey that the configuration builds from setup name and server; otherwise
 * the tests would read and write another namespace than the code does.
 */
const NAMESPACE = `sample-${SERVER}`
/**
 * Without layoutStyle init returns false, so it belongs in every usable setup.
 */
const setup = { layoutStyle: 'sample', layoutSubStyle: 'base', udbDatabase: 'readers' }

beforeEach(() => {
  app.server = SERVER
})
afterEach(() => {
  Object.assign(app, { pSetup: '', server: '' })
  vi.restoreAllMocks()
})

async function makeConfig(changes: SetupMap = {}) {
  const config = new PaperSetupConfig('sample', SERVER)
  expect(await config.init({ ...setup, ...changes })).toBe(true)
  return config
}

// init stops right after reading the layout, before any other setting is assigned, so even the
// given paper code stays undefined.
test('a setup without a layout can’t be used', async () => {
  const config = new PaperSetupConfig('sample', SERVER)
  expect(await config.init({ paper: 'smp' })).toBe(false)
  expect(config.paper).toBeUndefined()
})

test('a setup with nothing but a layout has all defaults', async () => {
  const config = await makeConfig()
  expect(config).toMatchObject({ lastPSetup: 'sample', external: false, loginStatus: { udb: 'readers' } })
  // Fields of services that are off may exist with the value undefined, so names alone are not
  // enough and the value is tested too. The cast only satisfies the type checker.
  expect(Object.keys(config).filter(name => name.endsWith('Config') && config[name as 'attConfig'])).toEqual([
    'optionspageConfig',
    'chartbeatConfig',
    'attConfig',
  ])
  expect(NetworkUtils.getIP()).toBe('n/a')
})

// Each code falls back to the other one and then to the name of the setup, so neither is ever
// empty here.
test.each([
  [{}, { paper: 'sample', xpaper: 'sample' }],
  [{ paper: 'smp' }, { paper: 'smp', xpaper: 'smp' }],
  [
    { paper: 'smp', xpaper: 'north' },
    { paper: 'smp', xpaper: 'north' },
  ],
])('the codes in %j keep this paper apart from others', async (codes, kept) => {
  expect(await makeConfig(codes)).toMatchObject(kept)
})

// Each service's configuration is initialised from the same full setup, which is how matomoSiteId
// arrives in matomoConfig as ePaperSiteId.
test('services that are on have configurations', async () => {
  const config = await makeConfig({
    feedbackEnable: '1',
    enableAdobeAnalytics: '1',
    matomoEnable: '1',
    matomoTrackerEnable: '1',
    blueConicEnabled: '1',
    iubendaEnabled: '1',
    osanoEnabled: '1',
    matomoSiteId: '7',
    userIP: '203.0.113.9',
  })
  expect(config.matomoConfig).toMatchObject({ pSetup: 'sample', originalMachine: SERVER, ePaperSiteId: '7' })
  const { feedbackConfig, adobeAnalyticsConfig, matomoTrackerConfig, blueConicConfig } = config
  const { iubendaConfig, osanoConfig } = config
  const others = [feedbackConfig, adobeAnalyticsConfig, matomoTrackerConfig, blueConicConfig]
  expect([...others, iubendaConfig, osanoConfig]).not.toContain(undefined)
  expect(NetworkUtils.getIP()).toBe('203.0.113.9')
})

test('the reader’s own choice of a layout counts for the app’s own setup', async () => {
  vi.spyOn(getUserSettings(), 'getForceLayoutSubStyle').mockResolvedValue('dark')
  expect(await makeConfig()).toMatchObject({ layoutSubStyle: 'base' })
  // Now the app's own setup has the name of the one being made, so the reader's choice applies. It
  // replaces the text before the settings are read, so the icon address derived from it changes as
  // well.
  app.pSetup = 'sample'
  expect(await makeConfig()).toMatchObject({
    layoutSubStyle: 'dark',
    premiumIconURL: expect.stringContaining('/sample/dark/'),
  })
})

// A key that is present with null is looked up in the stored copy, giving "smp". A key absent from
// the setup gives '' without a lookup, even though "north" is stored for xpaper.
test('the stored copy holds the value of a key without one', async () => {
  await paperCopies.setup.replace(NAMESPACE, { layoutStyle: 'sample', paper: 'smp', xpaper: 'north' })
  const config = await makeConfig({ paper: null })
  expect(await config.getValue('paper')).toBe('smp')
  expect(await config.getValue('xpaper')).toBe('')
  expect(config).toMatchObject({ paper: 'smp' })
})

// Texts are what gets stored: true becomes "1", an object becomes JSON, and a file time set
// without an argument becomes "-1". The last row bypasses set and writes the mode under its own
// key, rssIsEnable.
test.each<
  [change: (config: PaperSetupConfig) => void, field: keyof PaperSetupConfig, unknown, key: string, string]
>([
  [config => config.set({ lastIssue: '20240105' }), 'lastIssue', '20240105', 'lastIssue', '20240105'],
  [config => config.setRssIndexFileTime(), 'rssIndexFileTime', -1, 'rssConfigFileTimestamp', '-1'],
  [config => config.setRNStyles({ a: 1 }), 'rnStyles', { a: 1 }, 'rnStyles', '{"a":1}'],
  [config => config.set({ isAllowedIP: true }), 'isAllowedIP', true, 'isAllowedIP', '1'],
  [config => config.set({ cdnVersion: 7 }), 'cdnVersion', 7, 'cdnVersion', '7'],
  [config => config.setModeEnabled('2'), 'foliVoxIsEnabled', true, 'rssIsEnable', '2'],
])('%s changes the setting and the stored copy', async (change, field, value, key, text) => {
  const config = await makeConfig()
  // The change isn't awaited: the field and json have the new value at once, and only the stored
  // copy is read asynchronously.
  change(config)
  expect(config[field]).toEqual(value)
  expect(config.json[key]).toBe(text)
  expect(await PaperSetupHelper.getItem(NAMESPACE, key)).toBe(text)
})

test('a side can be switched off until the app ends', async () => {
  const config = await makeConfig({ rssIsEnable: '3' })
  // With runtime true only the two fields change. The setup still holds "3", which is what
  // checkIfRssIsEnabled reads, so it goes on answering true.
  config.setModeEnabled('0', true)
  expect(config).toMatchObject({ rssIsEnabled: false, foliVoxIsEnabled: true })
  expect(await config.checkIfRssIsEnabled()).toBe(true)
})

// The three verdicts are independent: a new button checksum asks for a layout update without
// counting as an ordinary update, while the rows that need a restart need an update too.
test.each<[name: string, changes: SetupMap, verdicts: { restart?: true; update?: true; layout?: true }]>([
  ['nothing', {}, {}],
  ['news of the server only', { pSetupTime: '2', lastIssue: '20240105', demoIssue: '1' }, {}],
  ['the button layout', { checksum: 'b' }, { layout: true }],
  ['a setting', { tocStyle: 'all_art' }, { update: true }],
  ['the layout', { layoutSubStyle: 'new' }, { restart: true, update: true }],
  ['a service that is new', { matomoEnable: '1' }, { restart: true, update: true }],
  ['the settings of a service', { adobeAnalyticsPropsList: 'b' }, { restart: true, update: true }],
])('an update that changes %s', async (_, changes, { restart = false, update = false, layout = false }) => {
  // Adobe Analytics is on in both setups, so the last row changes a value inside an existing
  // configuration, whereas matomoEnable adds a configuration that the older setup lacks.
  const before = { scrollTilesPhone: '', enableAdobeAnalytics: '1' }
  const config = await makeConfig(before)
  // What the server has said of the open issue is no setting.
  config.fileSource = { cdnEnabled: true }
  const differences = config._getDifferences(await makeConfig({ ...before, ...changes }))
  expect(config._checkIfNeedToRestart(differences)).toBe(restart)
  expect(config._checkIfNeedToUpdate(differences)).toBe(update)
  expect(config._checkIfNeedLayoutUpdate(differences)).toBe(layout)
})

test('the name by which a server is called is no change', async () => {
  const config = await makeConfig()
  // Built by hand because makeConfig always uses SERVER. Here originalMachine has no protocol, and
  // that difference alone must not cause a restart.
  const fresh = new PaperSetupConfig('sample', 'paper.example')
  await fresh.init(setup)
  expect(config._checkIfNeedToRestart(config._getDifferences(fresh))).toBe(false)
})
