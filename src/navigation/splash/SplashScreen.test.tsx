/*
 * Opens the real splash screen in a browser, inside a navigator whose other routes are all one
 * stub, and checks which screens the start leads to and in what order. The start helper resets
 * what the app keeps in memory and renders; the stub then records each route it is shown for, and
 * the tests poll that record. What the device stores outlives a start, so several tests start
 * twice, unmounting the first app before the second. Steps of the start are held back, refused or
 * counted with spies, which are restored after each test.
 */
import { type ReactNode, useEffect } from 'react'
import { Text } from 'react-native'
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../tools/pause'
import { bundle } from '../../host/bundle/Bundle'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { offline as offlineApp } from '../../host/offline/Offline'
import { getTrackers } from '../../lib/analytics/Analytics'
import { getEpaperLayoutConfig } from '../../lib/buttons/EpaperLayoutConfig'
import { getFontsManager } from '../../lib/config/FontsManager'
import { NO_TIME } from '../../lib/config/settings/startUp'
import { CmpUtils } from '../../lib/consent/CmpUtils'
import { ATT_VALUES } from '../../lib/consent/consentState'
import { app } from '../../lib/core/AppValues'
import { EventRegister, type ListenerId } from '../../lib/core/EventRegister'
import { GlobalConfig } from '../../lib/core/GlobalConfig'
import { LiveConfig } from '../../lib/core/LiveConfig'
import {
  getActivePSetup,
  getCurrentPublication,
  getLocaleConfig,
  getMainPSetup,
  getPaperSetupManager,
  getPublicationsManager,
  getRssIndex,
  getUserSettings,
} from '../../lib/core/Services'
import { getFolivoxStartupParams, setFolivoxStartupParams } from '../../lib/core/StartupParams'
import { PurgeTask } from '../../lib/issues/purge/PurgeTask'
import { NavigationService, type Navigator } from '../../lib/navigation/NavigationService'
import { ApplicationManager } from '../../lib/store/ApplicationManager'
import { UserSettingsHelper } from '../../lib/user/UserSettingsHelper'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { takeLogs } from '../../lib/utils/testLogs'
import { losePatience } from '../../lib/utils/testPatience'
import { KitRoot } from '../../views/shared/KitRoot'
import { CustomNavigationContainer } from '../../views/shared/screen/CustomNavigationContainer'
import { SplashScreen } from './SplashScreen'

const paper = inject('paper')
const Stack = NavigationService.navigator.createStack()

type Route = { name: string; params?: object }
/**
 * Callbacks that the splash screen hands to the screens it opens first: the migration page closes,
 * the updater goes back, the selection screen selects. Calling them stands for what the reader
 * does there.
 */
type RouteParams = { onClose?(): void; onSelect?(navigation: unknown, name: string): void; onBack?(): void }

/** Those that the start opens over the splash or in its place. */
const ROUTES = [
  'FolivoxNavigator',
  'RssNavigator',
  'UnauthorizedScreen',
  'MigratePageScreen',
  'UpdaterScreen',
  'PublicationsPageScreen',
  'SelectionScreen',
]

let opened: Route[] = []
/**
 * Holds the setup name in each request for a config check. The splash screen sends its request
 * without a config, so its own entry is undefined: [undefined] means one check, [] means none.
 */
let checks: unknown[] = []
let lastNavigation: Navigator | undefined
let listener: ListenerId

function Opened({ route, navigation }: { route: Route; navigation: Navigator }): ReactNode {
  // Runs again when the route object changes, so opening a screen of the same name anew adds a
  // second entry.
  useEffect(() => {
    opened.push(route)
    lastNavigation = navigation
  }, [route, navigation])
  return <Text>{route.name}</Text>
}

/** What opening the app does, with everything of an earlier start gone but what the device stores. */
async function start(pSetup: string, launch: object = {}) {
  opened = []
  checks = []
  Object.assign(app, {
    server: paper,
    pSetup,
    appVersionName: '1.0',
    appVersionCode: '1',
    machineId: 'device-1',
    startup: true,
    unauthorized: false,
    lastAppSide: undefined,
    ...launch,
  })
  const manager = getPaperSetupManager()
  manager.pSetups.clear()
  manager.setActivePSetup(pSetup)
  return render(
    <KitRoot>
      <CustomNavigationContainer onNavigationRef={NavigationService.main.setRef}>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="SplashScreen" component={SplashScreen} />
          {ROUTES.map(name => (
            <Stack.Screen key={name} name={name} component={Opened} />
          ))}
        </Stack.Navigator>
      </CustomNavigationContainer>
    </KitRoot>,
  )
}

const routes = () => opened.map(({ name }) => name)
/**
 * Compares the whole sequence, so a screen too many fails as well. It passes at the first match,
 * though, and says nothing about screens that open later.
 */
const reaches = (...names: string[]) => expect.poll(routes).toEqual(names)
const lastParams = () => (opened.at(-1)?.params ?? {}) as RouteParams
const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
const offline = () => vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
/**
 * Tells the app of the network without touching a button, so what follows is the app's own doing.
 */
const backOnline = async () => {
  DeviceUtils.setCurrentAppState('active')
  EventRegister.emit('ON_CONNECTIVITY_CHANGE', { type: 'wifi', effectiveType: 'unknown', online: true })
}

beforeEach(async () => {
  // Its papers are no stranger's, also before the first start.
  app.server = paper
  setLaunchSettings()
  setFolivoxStartupParams({})
  await NetworkUtils.getConnectionInfo()
  listener = EventRegister.on('CONFIG_UPDATE_CHECK', request => checks.push(request?.config?.pSetup))
})

// A chosen paper lasts beyond a start, so the publications are deleted here; otherwise the next
// test could start on the choice of the last.
afterEach(async () => {
  EventRegister.rm(listener)
  vi.restoreAllMocks()
  getUserSettings().resetNotificationEmail()
  await getPublicationsManager().load()
  for (const { psetup } of getPublicationsManager().getPublications()) {
    await getPublicationsManager().deletePublication(psetup)
  }
})

// A config check is due only when the setup came from storage, the app was freshly launched and
// there is a network. The first start has it from the server, the second meets all three
// conditions, the restart comes after the startup flag was cleared, and the last start is offline.
test('opens the printed edition: first from the server, later from what is stored, also without a network', async () => {
  const first = await start('sample.splash')
  await reaches('FolivoxNavigator')
  expect(getMainPSetup().paperName).toBe('The Ellory Tidings')
  expect(checks).toEqual([])
  await first.unmount()

  const second = await start('sample.splash')
  await reaches('FolivoxNavigator')
  expect(checks).toEqual([undefined])
  // A restart goes through the navigation and not through the start helper, so this list has to be
  // emptied by hand, while the opened routes go on and show the reader twice.
  checks = []
  NavigationService.restart()
  await reaches('FolivoxNavigator', 'FolivoxNavigator')
  expect(checks).toEqual([])
  await second.unmount()

  offline()
  await start('sample.splash')
  await reaches('FolivoxNavigator')
  expect(checks).toEqual([])
})

// The restart comes once the first run has begun to load its setup. That run finds its screen
// unmounted, throws, and ends without an alert, so both runs load the setup but only the second
// opens a reader.
test('a restart during the start opens one reader, not two', async () => {
  const started = vi.spyOn(GlobalConfig, 'initMainPSetup')
  await start('sample.splashTwice')
  await expect.poll(() => started.mock.calls.length).toBe(1)
  NavigationService.restart()
  await reaches('FolivoxNavigator')
  // Gives the replaced run time to open a second reader, which the poll above would not have
  // noticed.
  await pause(500)
  expect(started).toHaveBeenCalledTimes(2)
  expect(routes()).toEqual(['FolivoxNavigator'])
})

test('without the menu of the news, readers have the printed edition', async () => {
  takeLogs(/The menu of the news can’t be had/, /The paper opens without its menu/)
  await start('sample.splashMenu.disableRssAtStartup=0.RSSindex=down')
  await reaches('FolivoxNavigator')
  expect(getMainPSetup().rssIsEnabled).toBe(false)
})

// The menu is held back until the printed edition is open, which proves that the start did not
// wait for it. It must still arrive afterwards, with the news left enabled.
test('nobody who reads the printed edition waits for the menu of the news', async () => {
  losePatience()
  let bringMenu = () => {}
  const hasCome = new Promise<void>(resolve => (bringMenu = resolve))
  const { initRssIndex } = GlobalConfig
  vi.spyOn(GlobalConfig, 'initRssIndex').mockImplementation(async paper => {
    await hasCome
    return initRssIndex(paper)
  })
  await start('sample.splashLateMenu')
  await reaches('FolivoxNavigator')
  expect(getRssIndex().drawerItems).toEqual([])
  bringMenu()
  await expect.poll(() => getRssIndex().drawerItems.length).toBeGreaterThan(0)
  expect(getMainPSetup().rssIsEnabled).toBe(true)
})

// The count of tracker starts is noted at the moment the reader is asked. The expected pair [0, 1]
// means none before the question and one by the time the reader opens.
test('the paper’s own buttons are there before the printed edition, and trackers begin after the reader was asked', async () => {
  const begins = vi.spyOn(getTrackers(), 'init')
  let begunBefore: number | undefined
  vi.spyOn(CmpUtils, 'init').mockImplementation(async () => {
    begunBefore = begins.mock.calls.length
    return ATT_VALUES.UNAVAILABLE
  })
  await start('sample.splashParts')
  await reaches('FolivoxNavigator')
  expect(getEpaperLayoutConfig().config).toMatchObject({ main: { backgroundColor: '#1d2a35' } })
  expect([begunBefore, begins.mock.calls.length]).toEqual([0, 1])
})

// Without the stored version code the start counts as a new install. Two gates then show the
// order: the paper's name is there while the packaged files are still held, and no screen opens
// while the pictures are.
test('a first visit asks for its paper without waiting for packaged files, and for pictures before the first screen', async () => {
  await UserSettingsHelper.removeItem(UserSettingsHelper.SP.keys.app_version_code)
  await ApplicationManager.deleteApplicationFolder()
  const copyPackaged = bundle.copyPackaged
  let bringFiles = () => {}
  const files = new Promise<void>(resolve => (bringFiles = resolve))
  vi.spyOn(bundle, 'copyPackaged').mockImplementation((...args) => files.then(() => copyPackaged(...args)))
  let showPictures = () => {}
  const pictures = new Promise<void>(resolve => (showPictures = resolve))
  const waits = vi.spyOn(offlineApp, 'isReady').mockReturnValue(pictures)
  await start('sample.splashVisit')
  await expect.poll(() => getMainPSetup().paperName).toBe('The Ellory Tidings')
  bringFiles()
  await expect.poll(() => waits.mock.calls.length).toBe(1)
  // Time for a screen to open too early, as an empty list right after the call would prove
  // nothing.
  await pause(200)
  expect(routes()).toEqual([])
  showPictures()
  await reaches('FolivoxNavigator')
})

// The version is kept only after a setup was loaded. The failed try and the retry therefore both
// count as a first install, and the next start no longer does: 1, 1, undefined.
test('a first start lasts until there is a paper', async () => {
  await UserSettingsHelper.removeItem(UserSettingsHelper.SP.keys.app_version_code)
  const asked = vi.spyOn(getPaperSetupManager(), 'init')
  const network = offline()
  const first = await start('sample.splashFirst')
  await expect.element(page.getByRole('button', { name: 'Retry', exact: true })).toBeVisible()
  network.mockRestore()
  await press('Retry')
  await reaches('FolivoxNavigator')
  await first.unmount()
  await start('sample.splashFirst')
  await reaches('FolivoxNavigator')
  expect(asked.mock.calls.map(([, , params]) => params?.firstInstall)).toEqual([1, 1, undefined])
})

// Both cases begin with the same alert. In the first the button ends the run and begins another;
// in the second a later attempt does so, and has to withdraw the alert itself, which is why its
// absence is checked at the end.
test.each([
  ['can try again', 'sample.never', () => press('Retry')],
  ['gets the paper by itself as soon as there is one', 'sample.neverYet', backOnline],
])('who starts for the first time without a network %s', async (_, pSetup, goOn) => {
  const network = offline()
  await start(pSetup)
  const message = page.getByText(/Could not connect to the application server/)
  await expect.element(message).toBeVisible()
  expect(routes()).toEqual([])
  network.mockRestore()
  await goOn()
  await reaches('FolivoxNavigator')
  await expect.element(message).not.toBeInTheDocument()
})

test('an app that the server refuses stays refused', async () => {
  await start('sample.splashRefused.message=unauthorised')
  await reaches('UnauthorizedScreen')
  // Even a direct request for the reader must lead back to the refusal, hence the second entry of
  // the same screen.
  NavigationService.main.navigate('FolivoxNavigator')
  await reaches('UnauthorizedScreen', 'UnauthorizedScreen')
})

test('a new version of the app starts with what is stored, asks the server behind that, and cleans up', async () => {
  takeLogs(/The start goes on without: Error: No index/)
  const first = await start('sample.splashUpgrade')
  await reaches('FolivoxNavigator')
  await first.unmount()
  // Makes the clean-up fail on purpose: its error is only logged, under the message taken above,
  // and the reader opens all the same.
  const purge = vi.spyOn(PurgeTask.prototype, 'purgeZombie').mockRejectedValue(new Error('No index'))
  const init = vi.spyOn(getPaperSetupManager(), 'init')
  await start('sample.splashUpgrade', { appVersionCode: '2' })
  await reaches('FolivoxNavigator')
  expect(purge).toHaveBeenCalledOnce()
  await expect(init.mock.results[0]?.value).resolves.toEqual({ success: true, fromServer: false })
  // The server is told no time: it sends the setup, whatever is stored.
  expect(checks).toEqual([undefined])
  expect(getMainPSetup()).toMatchObject({ pSetupFileTime: NO_TIME, rssIndexFileTime: NO_TIME })
})

// Each row gives the setup, what the launch remembers, the link and the expected side. The side
// last open beats the paper's wish, a link's issue leads to the printed edition, and a paper with
// one side alone opens that one, whatever was open before.
test.each<[string, pSetup: string, launch: object, link: object, route: string]>([
  ['the news, as the paper wants', 'sample.news.disableRssAtStartup=0', {}, {}, 'RssNavigator'],
  [
    'the side that was open',
    'sample.news.disableRssAtStartup=0',
    { lastAppSide: 'ePaper' },
    {},
    'FolivoxNavigator',
  ],
  ['the news that were open', 'sample.news', { lastAppSide: 'rss' }, {}, 'RssNavigator'],
  ['a link’s issue', 'sample.news.disableRssAtStartup=0', {}, { issue: '20250102' }, 'FolivoxNavigator'],
  ['a link’s issue, without a choice', 'sample.choice', {}, { date: '20250102' }, 'FolivoxNavigator'],
  ['a paper without news', 'sample.news.rssIsEnable=2', { lastAppSide: 'rss' }, {}, 'FolivoxNavigator'],
  ['a paper with news alone', 'sample.news.rssIsEnable=1', { lastAppSide: 'ePaper' }, {}, 'RssNavigator'],
])('opens %s', async (_, pSetup, launch, link, route) => {
  // Passes a copy, so that the app never holds the object in the table.
  setFolivoxStartupParams({ ...link })
  await start(pSetup, launch)
  await reaches(route)
  expect(LiveConfig.getStartUpNavigator()).toBe(route)
  expect(LiveConfig.isRssSide()).toBe(route === 'RssNavigator')
})

/** The reader agrees to whatever he is asked. */
function agree(): void {
  const agreement = EventRegister.on('SHOW_ALERT', ({ buttons }) => buttons.at(-1)?.onPress?.())
  onTestFinished(() => EventRegister.rm(agreement))
}

test('the reader is asked once whether a link may open a paper of another server', async () => {
  const stranger = inject('pages')
  const link = { pSetup: 'sample.linked', machine: stranger, schemaPath: 'load' }
  const question = page.getByText(`Do you want to open a paper from ${new URL(stranger).host}?`)
  const openedFrom = async (server: string) => {
    await reaches('FolivoxNavigator')
    expect(getActivePSetup().originalMachine).toBe(server)
  }
  setFolivoxStartupParams(link)
  const refused = await start('sample.links3')
  await expect.element(question).toBeVisible()
  // While the question is open, only the app's own paper has a setup: nothing of the stranger's is
  // loaded before the reader agrees.
  expect(getPaperSetupManager().pSetups.size).toBe(1)
  await press('Cancel')
  await openedFrom(paper)
  expect(getFolivoxStartupParams()).toEqual({})
  await refused.unmount()

  setFolivoxStartupParams(link)
  const agreed = await start('sample.links3')
  await press('OK')
  await openedFrom(stranger)
  await agreed.unmount()

  // Nothing is pressed here, so a second question would hold up the start and the reader would not
  // be reached.
  const again = await start('sample.links3')
  await openedFrom(stranger)
  opened = []
  // An issue without a paper is of the reader's own.
  setFolivoxStartupParams({ issue: '20250102', schemaPath: 'load' })
  NavigationService.restart()
  await openedFrom(paper)
  await again.unmount()
})

test('a link opens another paper, but not in the place of the app’s own', async () => {
  agree()
  setFolivoxStartupParams({ pSetup: 'sample.linked', machine: paper })
  const first = await start('sample.links')
  await reaches('FolivoxNavigator')
  expect(getActivePSetup().pSetup).toContain('sample.linked')
  expect(getCurrentPublication()?.psetup).toBe('sample.linked')
  await first.unmount()

  // Another host name for the same server: the app takes it for a stranger, yet the papers can be
  // had from it.
  const stranger = paper.replace('127.0.0.1', 'localhost')
  // The link names the app's own setup on another machine. Even with the reader's consent the own
  // paper keeps its server, unlike the next link, which names a different paper and opens beside
  // the main one.
  setFolivoxStartupParams({ pSetup: 'sample.links2', machine: stranger, onetimetoken: 'x' })
  const second = await start('sample.links2')
  await reaches('FolivoxNavigator')
  expect(getActivePSetup().originalMachine).toBe(paper)
  await second.unmount()

  setFolivoxStartupParams({ pSetup: 'sample.linked', machine: stranger })
  const third = await start('sample.links2')
  await reaches('FolivoxNavigator')
  expect(getActivePSetup()).toMatchObject({ pSetup: 'sample.linked', originalMachine: stranger })
  expect(getActivePSetup().paper).not.toBe(getMainPSetup().paper)
  await third.unmount()

  setFolivoxStartupParams({})
  await start('sample.links2')
  await reaches('FolivoxNavigator')
  expect(getActivePSetup().pSetup).toBe('sample.links2')
})

test('an app of several papers has one chosen, and starts on it from then on', async () => {
  const first = await start('sample.publications')
  await reaches('PublicationsPageScreen')
  await first.unmount()
  const pSetup = 'sample.chosen.language=2'
  await getPublicationsManager().setCurrentPublication({ pSetup, machine: paper })
  await start('sample.publications')
  await reaches('FolivoxNavigator')
  expect(getActivePSetup().pSetup).toBe(pSetup)
  // Though both have the same code.
  expect(getLocaleConfig().getCurrentLocale()).toBe('de')
})

// The choice is made before the link is followed. Once the link is gone the chosen paper is back,
// so opening a linked paper does not replace the choice.
test('after a link to a stranger’s paper the app starts on the one that the reader has chosen', async () => {
  agree()
  const stranger = paper.replace('127.0.0.1', 'localhost')
  await getPublicationsManager().setCurrentPublication({ pSetup: 'sample.chosen', machine: paper })
  setFolivoxStartupParams({ pSetup: 'sample.linked', machine: stranger })
  const first = await start('sample.publications')
  await reaches('FolivoxNavigator')
  expect(getActivePSetup()).toMatchObject({ pSetup: 'sample.linked', originalMachine: stranger })
  await first.unmount()
  setFolivoxStartupParams({})
  await start('sample.publications')
  await reaches('FolivoxNavigator')
  expect(getActivePSetup()).toMatchObject({ pSetup: 'sample.chosen', originalMachine: paper })
})

// The choice and the list in the app's own setup share the name partner and differ in the machine.
// The listed one wins, so the paper comes from the app's own server.
test('a stranger can’t claim the name of a paper that the app’s own one lists', async () => {
  const machine = paper.replace('127.0.0.1', 'localhost')
  const manager = getPublicationsManager()
  await manager.setCurrentPublication({ pSetup: 'partner', machine, external: true })
  await manager.keepChoice()
  await start('sample.links3.externalXPapers=partner')
  await reaches('FolivoxNavigator')
  expect(getActivePSetup().originalMachine).toBe(paper)
})

// Each screen waits for its callback. Closing the migration runs the start again with that step
// skipped, going back from the updater lets the same run continue, and a selection opens the
// chosen side. The app counts as starting until then.
test('screens that come first lead on', async () => {
  vi.spyOn(bundle, 'takesNewLogic').mockReturnValue(true)
  await start('sample.choice.new-logic.migrate=1')
  await reaches('MigratePageScreen')
  expect(opened[0]?.params).toMatchObject({ pSetup: 'sample.choice.new-logic.migrate=1' })
  lastParams().onClose?.()
  await reaches('MigratePageScreen', 'UpdaterScreen')
  lastParams().onBack?.()
  await reaches('MigratePageScreen', 'UpdaterScreen', 'SelectionScreen')
  expect(NavigationService.main.isStarting()).toBe(true)
  lastParams().onSelect?.(lastNavigation, 'RssNavigator')
  await reaches('MigratePageScreen', 'UpdaterScreen', 'SelectionScreen', 'RssNavigator')
  await expect.poll(NavigationService.main.isStarting).toBe(false)
})

// Either condition alone rules the search out: first the key is missing, then the network. A
// search would show as an updater screen ahead of the reader.
test('an app without the key for new logic doesn’t look for any, nor does one without a network', async () => {
  const takesNewLogic = vi.spyOn(bundle, 'takesNewLogic').mockReturnValue(false)
  const first = await start('sample.new-logic')
  await reaches('FolivoxNavigator')
  await first.unmount()
  takesNewLogic.mockReturnValue(true)
  offline()
  await start('sample.new-logic')
  await reaches('FolivoxNavigator')
})

test('a step that fails can be tried again', async () => {
  takeLogs(/The paper opens without its fonts/, /The app can’t start/)
  // Fails only once, so the retry meets the real function and gets through.
  vi.spyOn(getFontsManager(), 'init').mockRejectedValueOnce(new Error('No fonts'))
  await start('sample.splash')
  await press('Retry')
  await reaches('FolivoxNavigator')
})

// The address set by hand names the paper before the @ and its server after it. The first OK
// accepts the warning, the paper then can't be loaded, and the reset offers the restart. The
// network stays away until the test ends, so the restart too has to manage without it.
test('a paper that was set by hand can be taken back when it can’t be had', async () => {
  getUserSettings().setNotificationEmail(`sample.other.message=down@${new URL(paper).host}`)
  offline()
  await start('sample.splash')
  await press('OK')
  await press('Reset notification email')
  await press('Restart')
  await reaches('FolivoxNavigator')
  expect(getMainPSetup().pSetup).toBe('sample.splash')
})
