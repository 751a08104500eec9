/*
 * Takes a reader from paper to paper through `openPaper` and `endVisit`, with setups coming from a
 * test server, and checks which texts, icons, advertisements, news and buttons he has afterwards.
 * Before each test `startOn` begins anew on the paper 'sample', so that is the reader's own unless
 * a test starts on another. Spies on the loading steps count calls, make them fail, or hold one
 * back until the reader has changed his mind. Those steps live in shared objects, so a spy that
 * isn't undone would reach into the next test.
 */
import { beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { pause } from '../../../tools/pause'
import { Css } from '../../views/shared/css/Css'
import { AdsHelper } from '../ads/AdsHelper'
import { getEpaperLayoutConfig } from '../buttons/EpaperLayoutConfig'
import { phoneLayout } from '../buttons/layouts/phoneLayout'
import { getFontsConfig } from '../config/FontsManager'
import { ApplicationManager } from '../store/ApplicationManager'
import { FileUtils } from '../utils/FileUtils'
import { takeLogs } from '../utils/testLogs'
import { losePatience } from '../utils/testPatience'
import { FolivoxAJAX } from './FolivoxAJAX'
import { GlobalConfig } from './GlobalConfig'
import { endVisit, isOpeningPaper, openPaper } from './openPaper'
import {
  getActivePSetup,
  getFolivoxConfig,
  getPublicationsManager,
  getRSSActivePSetup,
  getRssIndex,
  getUserSettings,
  strings,
} from './Services'
import { getFolivoxStartupParams, setFolivoxStartupParams } from './StartupParams'
import { openPaper as startOn } from './testPaper'

const server = inject('paper')
/** Under this name the server is a stranger. */
const elsewhere = server.replace('127.0.0.1', 'localhost')
const searchIcon = () => Css.getStyleByCssClasses(['folivox-footer-icon-openSearch'])

beforeEach(async () => {
  await startOn(server, 'sample')
  GlobalConfig.initCustomStyles()
})

test('all that belongs to a paper comes with it, the classes before the buttons that take icons from them', async () => {
  const init = vi.spyOn(getEpaperLayoutConfig(), 'init')
  let iconAtButtons: object = {}
  // Reads the icon while the buttons are being loaded: after `openPaper` all parts are there, and
  // a wrong order would no longer show.
  init.mockImplementation(async () => {
    iconAtButtons = searchIcon()
    return true
  })
  const onPaperLoaded = vi.fn()
  await openPaper({ pSetup: 'sample.own-look', server, external: true, onPaperLoaded })
  expect(onPaperLoaded).toHaveBeenCalledOnce()
  expect(iconAtButtons).toMatchObject({ src: 'manage-search' })
  expect(getFontsConfig().dynamicFonts).not.toEqual([])

  await openPaper({ pSetup: 'sample' })
  expect(searchIcon()).not.toHaveProperty('src')
  init.mockRestore()
})

test('the news have the advertisements of their own paper', async () => {
  const adAbove = () => AdsHelper.getModelFromConfiguration('', { screen: 'grid', position: 'top' })?.unitId
  // One whose menu isn't there yet.
  await openPaper({ pSetup: `sample.ads.at${Date.now()}`, server, external: true })
  expect(adAbove()).toBe('/1234/tidings')
  await openPaper({ pSetup: 'sample' })
  expect(adAbove()).toBeUndefined()
})

test('who goes back before the other paper is open finds his own as it was', async () => {
  await openPaper({ pSetup: 'sample.other', server, external: true })
  await openPaper({ pSetup: 'sample' })
  const settings = getUserSettings()
  settings.addSelectedMyHomeCategory('Sailing')
  const [thumbnails, icon] = [strings('btn_thumbnail'), searchIcon()]
  // He changes his mind when the other paper has brought its texts.
  let back: Promise<unknown> | undefined
  // Taken before the spy replaces it, so the first call can still go on to the real one; later
  // calls reach that by themselves, as the mock holds once.
  const { initAds } = GlobalConfig
  const ads = vi.spyOn(GlobalConfig, 'initAds').mockImplementationOnce(async () => {
    // Advertisements need the news but not the texts, so both load side by side and the texts may
    // still be on their way here.
    await vi.waitFor(() => expect(strings('btn_thumbnail')).toBe('Sheets'))
    // Not awaited here: the way back queues behind the loading that is under way, and that ends
    // only when this function does. Waiting would block both for good.
    back = openPaper({ pSetup: 'sample' })
    return initAds()
  })
  await openPaper({ pSetup: 'sample.own-look.showTypesArticle=2', server, external: true })
  // The loading that he broke off had already cleared `owner.paper`, so `follow` doesn't take
  // 'sample' for complete and loads its parts anew.
  expect(await back).toMatchObject({ config: { pSetup: 'sample' } })
  ads.mockRestore()
  expect(strings('btn_thumbnail')).toBe(thumbnails)
  expect(searchIcon()).toEqual(icon)
  expect(getFolivoxConfig().showTypesArticle).toBe(getActivePSetup().showTypesArticle)
  expect(settings.selectedMyHomeCategories).toEqual(['Sailing'])
})

test('what the reader has not chosen is as his paper wants it, not the last one', async () => {
  await openPaper({ pSetup: 'sample.showTypesArticle=2', server, external: true })
  expect(getFolivoxConfig().showTypesArticle).toBe('2')
  await openPaper({ pSetup: 'sample' })
  expect(getFolivoxConfig().showTypesArticle).toBe(getActivePSetup().showTypesArticle)
})

test('a paper that can’t be had changes nothing', async () => {
  takeLogs(/The paper sample.message=unauthorised can’t be had/, /The setup of .* is a web page/)
  const layout = vi.spyOn(getEpaperLayoutConfig(), 'init')
  for (const fault of ['unauthorised', 'nonsense'])
    expect(await openPaper({ pSetup: `sample.message=${fault}`, server })).toMatchObject({
      fromServer: false,
    })
  expect(getActivePSetup().pSetup).toBe('sample')
  // `owner.paper` is still the storage key of the open paper, so `follow` returns before it loads
  // any part.
  expect(layout).not.toHaveBeenCalled()
  layout.mockRestore()
})

test('a paper never keeps the icons of another one whose buttons could not be had', async () => {
  const resources = vi.spyOn(FolivoxAJAX, 'getApplication')
  await openPaper({ pSetup: 'sample.first', server, external: true })
  await openPaper({ pSetup: 'sample.second.buttons=down', server, external: true })
  // Only the return to 'sample.first' counts: one call then means that its icons are fetched
  // again, not taken for present after the second paper.
  resources.mockClear()
  await openPaper({ pSetup: 'sample.first', server, external: true })
  expect(resources).toHaveBeenCalledOnce()
  resources.mockRestore()
})

test('another server’s paper of the same name brings its own icons and buttons', async () => {
  const resources = vi.spyOn(FolivoxAJAX, 'getApplication')
  await openPaper({ pSetup: 'sample.twin', server, external: true })
  resources.mockClear()
  // With the buttons out of reach the app's own phone layout has to step in, not the one that the
  // first server gave under the same name.
  vi.spyOn(FolivoxAJAX, 'getEpaperLayoutConfig').mockRejectedValue(new Error('No network'))
  await openPaper({ pSetup: 'sample.twin', server: elsewhere, external: true })
  expect(resources).toHaveBeenCalledOnce()
  expect(getEpaperLayoutConfig().config).toBe(phoneLayout)
  vi.restoreAllMocks()
})

test('icons of a paper that is left while they come never stay with the next one', async () => {
  takeLogs(/icons and style sheets can’t be had/)
  const { moveFile } = FileUtils
  const folder = ApplicationManager.getDirectory()
  let second: Promise<unknown> | undefined
  // The move of the `.new` folder is where the first paper's icons take their place, so the reader
  // leaves at just that moment; `!second` keeps him from leaving again at later moves.
  const move = vi.spyOn(FileUtils, 'moveFile').mockImplementation(async (from, to) => {
    if (from === `${folder}.new` && !second) {
      second = openPaper({ pSetup: 'sample.second.application=down', server, external: true })
      // Time enough to put the app's own icons in their place.
      await pause(1000)
    }
    return moveFile(from, to)
  })
  await openPaper({ pSetup: 'sample.first', server, external: true })
  // Were it still undefined, awaiting it would pass at once and the second paper would go
  // unchecked.
  await vi.waitFor(() => expect(second).toBeDefined())
  await second
  // The first ones have come by now.
  await pause(1500)
  expect(await ApplicationManager.getHybridOwner()).toBe('')
  move.mockRestore()
})

test('the news of a paper come with it, also after one that has none', async () => {
  await startOn(server, 'sample.no-news')
  await openPaper({ pSetup: 'sample.with-news', server, external: true })
  expect(getRssIndex(getActivePSetup().pSetup).drawerItems?.length).toBeGreaterThan(0)
})

test('a paper doesn’t wait long for the menu of its news, and gets what that names when it comes', async () => {
  losePatience()
  // The promise runs its executor at once, so this is the real resolver before `openPaper` is
  // called.
  let bringMenu = () => {}
  vi.spyOn(GlobalConfig, 'initRssIndex').mockReturnValue(
    new Promise(resolve => (bringMenu = () => resolve({ success: true, fromServer: true }))),
  )
  const ads = vi.spyOn(GlobalConfig, 'initAds')
  const opened = openPaper({ pSetup: 'sample.hidden-menu', server, external: true })
  await expect.poll(() => ads).toHaveBeenCalledTimes(1)
  expect(await opened).toMatchObject({ config: { pSetup: 'sample.hidden-menu' } })
  bringMenu()
  // The late menu goes through `takeMenu`, which loads 'news' anew, and the advertisements with it
  // since they need the news: hence the second call.
  await expect.poll(() => ads).toHaveBeenCalledTimes(2)
  vi.restoreAllMocks()
})

test('of several papers the last choice opens, however slow the others are', async () => {
  const initLocale = vi.spyOn(GlobalConfig, 'initLocale')
  const slow = openPaper({ pSetup: 'sample.late.message', server, external: true })
  const second = openPaper({ pSetup: 'sample.second', server, external: true })
  // `owner` dates from the first of the three requests and names 'sample', so this one finds all
  // parts in place and `follow` loads nothing.
  const own = openPaper({ pSetup: 'sample' })
  expect(await own).toMatchObject({ config: { pSetup: 'sample' } })
  expect(isOpeningPaper()).toBe(false)
  for (const opened of await Promise.all([slow, second]))
    expect(opened).toEqual({ fromServer: false, isOvertaken: true })
  expect(getActivePSetup().pSetup).toBe('sample')
  // Nothing had to follow.
  expect(initLocale).not.toHaveBeenCalled()
  initLocale.mockRestore()
})

// The second name begins like the reader's own, 'sample': likeness must not make the paper his.
test.each(['visited.no-news', 'sample-xp-visited'])(
  'a stranger’s paper gets none of the reader’s own news, whatever it is called: %s',
  async pSetup => {
    await openPaper({ pSetup, server: elsewhere })
    expect(getRSSActivePSetup()).toBe(getActivePSetup())
    await endVisit()
    expect([getActivePSetup().pSetup, getRSSActivePSetup().pSetup]).toEqual(['sample', 'sample'])
  },
)

test('in an app of several papers a visit ends on the one that the reader has chosen', async () => {
  await startOn(server, 'sample.publications')
  await openPaper({ pSetup: 'sample.chosen', server, isNamed: true })
  await openPaper({ pSetup: 'visited', server: elsewhere })
  await endVisit()
  expect(getActivePSetup().pSetup).toBe('sample.chosen')
})

test('another paper that the reader’s own has named is none to visit', async () => {
  // Registered before the paper opens, so the publication goes even when an expectation fails and
  // doesn't reach later tests.
  onTestFinished(() => void getPublicationsManager().deletePublication('named.no-news'))
  await openPaper({ pSetup: 'named.no-news', server: elsewhere, isNamed: true })
  expect(getRSSActivePSetup().pSetup).toBe('sample')
  await endVisit()
  expect(getActivePSetup().pSetup).toBe('named.no-news')
})

test('who goes on to his own news finds no stranger’s paper behind them later', async () => {
  const late = openPaper({ pSetup: 'visited.message=late', server: elsewhere })
  // The stranger's setup is still on its way, so 'sample' is the open paper. `endVisit` sees the
  // stranger's server in `latest` and opens 'sample' again, which overtakes the late request.
  await endVisit()
  expect(await late).toMatchObject({ isOvertaken: true })
  expect(getActivePSetup().pSetup).toBe('sample')
  expect(isOpeningPaper()).toBe(false)
})

test('the paper of a link doesn’t come back after the reader has chosen another', async () => {
  const previews = { preview: '7', onetimetoken: 'once-1001' }
  setFolivoxStartupParams({ pSetup: 'sample.linked', machine: server, token: 'tk', ...previews })
  await openPaper({ pSetup: 'sample.second', server, external: true })
  // `forgetLinkedPaper` sets its four keys to undefined, which `toEqual` treats as absent; the
  // token isn't among them and stays.
  expect(getFolivoxStartupParams()).toEqual({ token: 'tk' })
})
