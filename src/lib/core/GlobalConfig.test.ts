/*
 * Runs the steps that make the app's configurations ready and checks what they ask for, what they
 * remember and which failures they survive. Much of it concerns the printed edition's buttons and
 * icons: `loadLayout` plays one start, and calling it repeatedly shows whether the next start
 * fetches again. What is stored on the device lasts from one call to the next, so the order of
 * calls within a test matters. Launch settings, startup parameters and mocks are reset after each
 * test.
 */
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { pause } from '../../../tools/pause'
import { bundle } from '../../host/bundle/Bundle'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { getAdsConfig } from '../ads/AdsConfig'
import { getEpaperLayoutConfig } from '../buttons/EpaperLayoutConfig'
import { getFontsManager } from '../config/FontsManager'
import { getRssFavoritesConfig } from '../news/index/RssFavoritesConfig'
import { ApplicationManager } from '../store/ApplicationManager'
import { setSettings } from '../store/testSettings'
import { fontStore } from '../style/fonts'
import { Theme } from '../style/Theme'
import { FileUtils } from '../utils/FileUtils'
import { takeLogs } from '../utils/testLogs'
import { app } from './AppValues'
import { EventRegister } from './EventRegister'
import { onPaperFiles } from './epaperLayout'
import { FolivoxAJAX } from './FolivoxAJAX'
import { GlobalConfig } from './GlobalConfig'
import { initConfigurations } from './paperParts'
import { getFolivoxConfig, getMainPSetup, getPaperSetupManager, getUserSettings } from './Services'
import { getSslConfig } from './SslConfig'
import { resetFolivoxStartupParams, setFolivoxStartupParams } from './StartupParams'
import { openPaper } from './testPaper'

beforeEach(() => openPaper(inject('paper'), 'sample'))

afterEach(() => {
  vi.restoreAllMocks()
  resetFolivoxStartupParams()
  setLaunchSettings()
})

const IDENTIFIER = /^[0-9A-F]{32}$/

async function machineIdAtStart(): Promise<string | undefined> {
  // On iOS a number already in memory would be used as it is; clearing it makes the step go back
  // to the device, as a fresh start does.
  app.machineId = undefined
  await GlobalConfig.initMachineId()
  return app.machineId
}

test.each(['android', 'ios'] as const)('a device with %s keeps its number', async system => {
  setLaunchSettings({ system })
  await getUserSettings().setMachineId('')
  const first = await machineIdAtStart()
  expect(first).toMatch(IDENTIFIER)
  expect(await machineIdAtStart()).toBe(first)
  expect(await getUserSettings().getMachineId()).toBe(first)
})

test('iOS takes over the number of an earlier version', async () => {
  setLaunchSettings({ system: 'ios' })
  // Only what stands before the comma is taken, then dashes go and letters become capitals:
  // `ab-12-cd,old` gives `AB12CD`.
  await getUserSettings().setMachineId('ab-12-cd,old')
  expect(await machineIdAtStart()).toBe('AB12CD')
})

// A preview or a one-time token is for the main paper unless the link names both another paper and
// its machine. So `preview` is passed on in the third row, where the machine is lacking, and
// dropped in the last.
test.each<[link: object, firstInstall: boolean, isAppUpgraded: boolean, asked: object]>([
  [{}, true, false, { fromCache: true, firstInstall: 1 }],
  [{}, false, true, { fromCache: true }],
  [{ preview: '7', pSetup: 'other' }, false, false, { fromCache: true, preview: '7' }],
  [{ onetimetoken: 'once-1001' }, false, false, { fromCache: true, oneTimeToken: 'once-1001' }],
  [{ preview: '7', pSetup: 'other', machine: 'paper.example' }, false, false, { fromCache: true }],
])('after the link %o the main paper is asked for', async (link, firstInstall, isAppUpgraded, asked) => {
  setFolivoxStartupParams({ ...link })
  // `fromServer: true` also means that the upgrade in the second row has no file times to forget.
  const init = vi.spyOn(getPaperSetupManager(), 'init').mockResolvedValue({ success: true, fromServer: true })
  expect(await GlobalConfig.initMainPSetup(firstInstall, isAppUpgraded)).toEqual({
    success: true,
    fromServer: true,
  })
  // `toEqual` treats a key with the value undefined like a missing one, so the rows name only what
  // is set.
  expect(init.mock.calls).toEqual([[undefined, undefined, asked]])
})

const haveVersion = (version: string) =>
  FileUtils.write(ApplicationManager.getHybridVersionFilePath(), version)

/** What a start does for the printed edition's buttons: what it fetches, and which version of the resources it then has. */
async function loadLayout() {
  const getApplication = vi.spyOn(FolivoxAJAX, 'getApplication')
  const init = vi.spyOn(getEpaperLayoutConfig(), 'init')
  // The listener has to be there before the start begins, or the event could pass unheard and the
  // wait below would never end.
  const hasCome = new Promise(resolve => EventRegister.on('EPAPER_LAYOUT_CHANGED', resolve))
  await GlobalConfig.initEpaperLayoutConfig()
  // The server is asked behind the reader's back.
  if (getApplication.mock.calls.length > 0 || init.mock.lastCall?.[2]) await hasCome
  // Read after the wait, so that the last call is the one that followed the server's answer, if
  // the server was asked.
  const [, type, fromRemote] = init.mock.lastCall ?? []
  const result = { resources: getApplication.mock.calls.length > 0, type, fromRemote }
  // This also lifts mocks that the calling test has set, so such a mock lasts for a single
  // `loadLayout`. The calls have to be read before it.
  vi.restoreAllMocks()
  return { ...result, version: await ApplicationManager.getHybridVersion() }
}

test('buttons and resources are fetched only when something is new', async () => {
  await haveVersion('1')
  getUserSettings().setLastEpaperLayoutConfig('')
  getUserSettings().setStartedAsTablet(false)
  const asBefore = { resources: false, type: 2, fromRemote: false, version: '1' }
  // The first start fetches the buttons but not the resources, whose version is already there; the
  // second fetches nothing.
  expect(await loadLayout()).toEqual({ ...asBefore, fromRemote: true })
  expect(await loadLayout()).toEqual(asBefore)

  // Becoming a tablet is enough to ask for the buttons again, once.
  setLaunchSettings({ tablet: true })
  expect(await loadLayout()).toEqual({ ...asBefore, fromRemote: true })
  expect(await loadLayout()).toEqual(asBefore)

  await openPaper(inject('paper'), 'sample.folivoxLite=1')
  expect(await loadLayout()).toEqual({ resources: true, type: 3, fromRemote: true, version: '1' })
  // The remembered key begins with the layout type and the paper's name, so a change of either
  // makes it differ.
  expect(getUserSettings().lastEpaperLayoutConfig).toMatch(/^3_sample\.folivoxLite=1_\d+_0$/)
})

// After missing buttons only the buttons are asked for again; after missing resources both are,
// since the buttons need their icons.
test.each([
  ['buttons', { resources: false, fromRemote: true }],
  ['application', { resources: true, fromRemote: true }],
])('the next start asks again when another paper’s “%s” can’t be had', async (operation, again) => {
  takeLogs(/icons and style sheets can’t be had/)
  await haveVersion('1')
  // The plain paper is loaded first, so that the next one counts as another paper and needs both
  // buttons and resources.
  await loadLayout()
  await openPaper(inject('paper'), `sample.other.${operation}=down`)
  expect(await loadLayout()).toMatchObject({ resources: true, fromRemote: true })
  expect(await loadLayout()).toMatchObject(again)
})

test('a full device, on which another paper’s icons can’t make way, has its buttons all the same', async () => {
  takeLogs(/icons of another paper stay/)
  await haveVersion('1')
  await openPaper(inject('paper'), 'sample.icons')
  await loadLayout()
  await openPaper(inject('paper'), 'sample.full')
  const full = new DOMException('', 'QuotaExceededError')
  // Putting the packaged files back is what clears away the other paper's icons; here it fails for
  // lack of space, and the start must still go on to fetch.
  vi.spyOn(ApplicationManager, 'restorePackagedFolder').mockRejectedValue(full)
  expect(await loadLayout()).toMatchObject({ resources: true, fromRemote: true })
})

test('after an update without a network, texts have the packaged styles, however late those are in place', async () => {
  takeLogs(/icons and style sheets can’t be had/)
  await ApplicationManager.deleteApplicationFolder()
  await openPaper(inject('paper'), 'sample.updated.application=down')
  // Kept before the spy replaces it, so that the late copy can still do the real work.
  const copyPackaged = bundle.copyPackaged
  let bringFiles = () => {}
  // The executor runs at once, so `bringFiles` is the real resolver before anything can call it.
  const files = new Promise<void>(resolve => (bringFiles = resolve))
  vi.spyOn(bundle, 'copyPackaged').mockImplementation((...args) => files.then(() => copyPackaged(...args)))
  const read: boolean[] = []
  onPaperFiles(async () => {
    // Notes at each call whether the style sheet is in place at that moment, so `read` shows the
    // order of events.
    read.push(await FileUtils.exists(`${ApplicationManager.getHybridDirectory()}/css/csscustom.css`))
  })
  // Restoring mocks doesn't touch this handler, so it is replaced by one that does nothing.
  onTestFinished(() => onPaperFiles(async () => {}))
  // Neither this nor the next call is awaited: the copy can't finish before `bringFiles` is called
  // further down.
  ApplicationManager.copyApplicationFolder()
  GlobalConfig.initEpaperLayoutConfig()
  await expect.poll(() => read).not.toEqual([])
  // Leaves time for the refusal of the server to arrive while the files are still missing.
  await pause(200)
  bringFiles()
  // The last entry has to turn true, so the handler must be called again once the files are there;
  // a reading taken too early is not enough.
  await expect.poll(() => read.at(-1)).toBe(true)
})

test('a tablet asks again for its buttons, and counts as one all the same', async () => {
  await haveVersion('1')
  await openPaper(inject('paper'), 'sample.folded')
  await loadLayout()
  setLaunchSettings({ tablet: true })
  // Holds for the next `loadLayout` only, which lifts it at its end; the one after that reaches
  // the server.
  vi.spyOn(FolivoxAJAX, 'getEpaperLayoutConfig').mockRejectedValue(new Error('No network'))
  await loadLayout()
  // The device is noted as a tablet although its buttons didn't come. The repeated request below
  // therefore can't depend on this flag alone.
  expect(getUserSettings().startedAsTablet).toBe(true)
  expect(await loadLayout()).toMatchObject({ resources: false, fromRemote: true })
  expect(await loadLayout()).toMatchObject({ fromRemote: false })
})

test('a new version counts once its resources are there', async () => {
  takeLogs(/icons and style sheets can’t be had/)
  // Those of another paper would make way first.
  await ApplicationManager.deleteApplicationFolder()
  await haveVersion('1')
  await openPaper(inject('paper'), 'sample.hybridVersion=2.application=down')
  // The new version is announced but its resources fail, so the stored version stays 1. Were it
  // raised now, the next start would take the old files for new ones.
  expect(await loadLayout()).toMatchObject({ resources: true, fromRemote: true, version: '1' })
  await openPaper(inject('paper'), 'sample.hybridVersion=2')
  expect(await loadLayout()).toMatchObject({ resources: true, version: '2' })
  expect(await loadLayout()).toMatchObject({ resources: false, version: '2' })
})

test('the paper’s styles apply unless it switches them off', () => {
  const apply = vi.spyOn(Theme, 'applyCustomStyles').mockReturnValue(undefined)
  for (const disableRnStyles of [false, true]) {
    setSettings({ rnStyles: { a: 1 }, disableRnStyles })
    GlobalConfig.initCustomStyles()
  }
  // Switched off, the step still calls with undefined, and doesn't just skip the call.
  expect(apply.mock.calls).toEqual([[{ a: 1 }], [undefined]])
})

test('a start goes on without what can be missed', async () => {
  takeLogs(/(The app goes on|The paper opens) without/)
  const failure = new Error('This part fails')
  const steps = [
    vi.spyOn(getUserSettings(), 'init').mockRejectedValue(failure),
    vi.spyOn(getFontsManager(), 'init').mockResolvedValue(undefined as never),
    // Its server is silent.
    vi.spyOn(getSslConfig(), 'init').mockReturnValue(new Promise(() => {})),
    vi.spyOn(getFolivoxConfig(), 'init').mockRejectedValue(failure),
    vi.spyOn(getAdsConfig(), 'init').mockRejectedValue(failure),
    vi.spyOn(getRssFavoritesConfig(), 'init').mockRejectedValue(failure),
    vi.spyOn(Theme, 'applyCustomStyles').mockReturnValue(undefined),
  ]
  // The user settings fail to load, yet the value they hold has to reach the fonts: the later
  // steps run all the same.
  getUserSettings().allowFontScaling = false
  await initConfigurations()
  for (const step of steps) expect(step).toHaveBeenCalledOnce()
  expect(fontStore.get().allowFontScaling).toBe(false)

  // Fonts are the exception: their failure is passed on unchanged and ends the start.
  vi.spyOn(getFontsManager(), 'init').mockRejectedValue(failure)
  await expect(initConfigurations()).rejects.toBe(failure)
})

test('a paper without a news feed loads nothing for it', async () => {
  await openPaper(inject('paper'), 'sample.rssIsEnable=2')
  const init = vi.spyOn(getRssFavoritesConfig(), 'init')
  await GlobalConfig.initRssConfig()
  // The step returns before it touches the favorites when the feed is off.
  expect(init).not.toHaveBeenCalled()
})

// Only the number 2 leads to the HTML5 reader; 0 and even a value that is no number fall back to
// the native one.
test.each([
  [2, 'FolivoxHTML5Screen'],
  [0, 'FolivoxScreen'],
  [Number.NaN, 'FolivoxScreen'],
])('the reader number %s is the screen %s', (folivoxToUse, route) => {
  Object.assign(getMainPSetup(), { folivoxToUse })
  expect(GlobalConfig.getFolivoxScreenVersion()).toBe(route)
})
