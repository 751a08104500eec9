/*
 * Renders the printed edition's screen in a real browser and drives it by app events, as the
 * download engine, the options page and the device would. Loading is stubbed for each test, so an
 * issue comes into view when a test reports one under the manager's current opening number, or
 * when a test lets a real download run. Most outcomes are read from the footer button, which
 * stands for a readable issue, or from spies on the manager's prototype. These spies must be in
 * place before the screen is rendered, and are undone after each test.
 */
import { createRef, type Ref } from 'react'
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { LoginStatus } from '../../../lib/config/LoginStatus'
import { locals } from '../../../lib/config/OptionspageUtils'
import type { PaperSetupConfig } from '../../../lib/config/PaperSetupConfig'
import type { AlertRequest } from '../../../lib/core/CustomAlert'
import { DOWNLOAD_ERROR_CODES, DownloadError } from '../../../lib/core/DownloadError'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { GlobalConfig } from '../../../lib/core/GlobalConfig'
import { openPaper as openPaperOf } from '../../../lib/core/openPaper'
import { getActivePSetup, getFolivoxConfig, getPaperSetupManager, strings } from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import { NewspaperManager } from '../../../lib/issues/newspaper/NewspaperManager'
import { navigation } from '../../../lib/navigation/testNavigator'
import { FolivoxDatabasesManager } from '../../../lib/store/FolivoxDatabasesManager'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import { createPendingOperationPromise } from '../../../lib/user/pendingOperations'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import { takeLogs } from '../../../lib/utils/testLogs'
import { openIssue } from '../../optionspage/bridge/openIssue'
import { SpecialSection } from '../../optionspage/special/SpecialSection'
import { MyBottomSheet } from '../../shared/modal/MyBottomSheet'
import { newIssue, newPage } from '../pages-layout-manager/testPages'
import { colourBars } from './barColours'
import { FolivoxManager } from './FolivoxManager'
import { FolivoxScreen } from './FolivoxScreen'

// With `spy` the real function still runs and its calls are recorded as well, which `openTab`
// relies on.
vi.mock(import('./barColours'), { spy: true })

const { emit } = EventRegister

let toasts: string[]
let listener: ListenerId

// The paper has to be open before its configuration and layout are initialised. `load` is stubbed
// on the prototype because the screen creates its manager itself. The screen still runs the steps
// before it, so the index of issues and the manager's `init` are real.
beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  await getFolivoxConfig().init()
  await GlobalConfig.initEpaperLayoutConfig()
  vi.spyOn(FolivoxManager.prototype, 'load').mockResolvedValue()
  toasts = []
  listener = EventRegister.on('SHOW_TOAST', ({ text }) => toasts.push(text))
})

// Without the restore, a prototype stub such as `restart` or `hasOpenIssue` would go on into the
// next test.
afterEach(() => {
  EventRegister.rm(listener)
  vi.restoreAllMocks()
})

async function open(ref?: Ref<FolivoxScreen>) {
  const screen = await render(
    <View style={{ width: 400, height: 800 }}>
      <FolivoxScreen ref={ref} navigation={navigation} />
    </View>,
  )
  // The screen calls `load` last, after the table of issues is created and the manager
  // initialised. Events emitted before that could meet a manager that is not ready, so every test
  // that needs one waits here.
  await expect.poll(() => FolivoxManager.prototype.load).toHaveBeenCalled()
  return screen
}

/** The number of the last one. */
function opening(): number {
  // `mock.contexts` keeps the `this` of each call, which is how the test gets at the manager
  // without a ref to the screen. Before any call the list is empty and the number falls back to 0.
  const [manager] = vi.mocked(FolivoxManager.prototype.load).mock.contexts.slice(-1) as FolivoxManager[]
  return manager?.phase.opening ?? 0
}
/**
 * Reports an issue under the number the manager has at this moment. The screen passes it on as
 * `opened`, so no download is needed to bring the reader into view.
 */
const show = (pages = 1) =>
  emit('FOLIVOX_NEWSPAPER_CHANGED', { opening: opening(), newspaper: newIssue(newPage(pages)) })

/** Ends when the app knows which of the paper's pages is there. */
async function openTab(tab: string) {
  // Clearing first keeps an earlier call for the same tab from ending the wait at once. The status
  // bar is also coloured with one argument, which gives `[true]`; a loaded tab gives `[true,
  // 'login']`. The screen notes whether the tab is a login before it colours the bars, so that is
  // settled when this returns.
  vi.mocked(colourBars).mockClear()
  emit('OPEN_OPTIONSPAGE', { tab })
  await expect.poll(() => vi.mocked(colourBars).mock.lastCall).toEqual([true, tab])
}

/** The footer belongs to an issue that can be read. */
const footer = () => page.getByRole('button', { name: 'Pages' })

test('an issue on the device is read before the server has said anything, and while it is corrected', async () => {
  await open()
  await expect.element(footer()).not.toBeInTheDocument()
  emit('FOLIVOX_NEWSPAPER_LOADING', { opening: opening(), changed: true })
  show()
  await expect.element(footer()).toBeInTheDocument()

  // The DOM node itself is kept, not the locator: a reader that was drawn anew would have an equal
  // button but another node.
  const reader = await footer().findElement()
  emit('FOLIVOX_UPDATE_STARTED', { needUpdate: true })
  emit('FOLIVOX_UPDATE_FINISHED', { success: false })
  // Nothing is expected to happen, so there is nothing to poll for; the pause gives a wrong
  // remount time to show.
  await pause(100)
  expect(reader.isConnected).toBe(true)
})

test('who waits for his first issue is told so, also before the index of issues is open', async () => {
  // A promise that doesn't settle holds the screen before `init` and `load`. That is why this test
  // renders by itself: `open` would wait for `load` in vain.
  vi.spyOn(FolivoxDatabasesManager, 'createDatabasesTable').mockReturnValue(new Promise(() => {}))
  await render(<FolivoxScreen navigation={navigation} />)
  await expect.element(page.getByText(strings('loading')).first()).toBeVisible()
})

test('each issue has a reader of its own, on its first page and in its start layout', async () => {
  await open()
  // `changed: true` makes the screen raise its reader number, which is the React key of the
  // layout. The next issue therefore mounts a new layout instead of updating the old one.
  const bring = (pages: number) => {
    emit('FOLIVOX_NEWSPAPER_LOADING', { opening: opening(), changed: true })
    show(pages)
  }
  bring(1)
  const first = await footer().findElement()
  bring(2)
  await expect.poll(() => first.isConnected).toBe(false)
  await expect.element(footer()).toBeInTheDocument()
})

test('a newer issue that is named while the first one is on its way is told of once that is there', async () => {
  const restart = vi.spyOn(FolivoxManager.prototype, 'restart').mockResolvedValue()
  await open()
  // While the phase is not `reading`, the news are only noted with `wait: true`. The step to
  // `reading` then finds them and calls `restart` with the default `forceMessage: true`, which
  // explains the exact argument below.
  emit('TRIGGER_FOLIVOX_RESTART')
  expect(restart).not.toHaveBeenCalled()
  show()
  await expect.poll(() => restart.mock.calls).toEqual([[{ forceMessage: true, isOptionspageOpen: false }]])
})

test('who listens in the car is asked about a newer issue once he has left the car mode', async () => {
  const ask = vi.spyOn(FolivoxManager.prototype, 'showDialog').mockReturnValue()
  // Set before the screen is rendered, so that the layout has a car mode to open.
  Object.assign(getActivePSetup(), { useCarMode: true })
  const screen = createRef<FolivoxScreen>()
  await open(screen)
  show()
  await expect.element(footer()).toBeInTheDocument()
  const { folivoxManager, layoutManagerRef } = screen.current as FolivoxScreen
  const status = folivoxManager.currentNewspaperManager?.status
  await Promise.all([status?.setLastIssue('20200101'), status?.setLastMostRecentIssueOnServer('20200101')])
  layoutManagerRef.current?.onItemPress({ action: 'openCarMode' })
  // The footer goes when the car mode has taken over. Without this wait the news could arrive
  // while the screen still counts as not driving, and the dialog would be asked for at once.
  await expect.element(footer()).not.toBeInTheDocument()
  emit('TRIGGER_FOLIVOX_RESTART')
  // `restart` is real in this test and works asynchronously, so the noted news are polled for.
  // Then the absence of the dialog means that it was held back, not that nothing has happened yet.
  await expect.poll(() => folivoxManager.phase.hasNews).toBe(true)
  expect(ask).not.toHaveBeenCalled()
  // Leaving the car mode makes the screen look for news that it couldn't tell, which leads to
  // `restart` with `forceMessage: true` and so to a dialog called with `true`.
  layoutManagerRef.current?.openBrowseMode()
  await expect.poll(() => ask.mock.calls).toEqual([[true]])
})

test('only who has just got an issue is asked how he likes to read', async () => {
  vi.spyOn(FolivoxUtils, 'canEnableReadMode').mockReturnValue(true)
  const opened = vi.spyOn(navigation, 'dispatch')
  const screen = createRef<FolivoxScreen>()
  await open(screen)
  show()
  await expect.element(footer()).toBeInTheDocument()
  expect(opened).not.toHaveBeenCalled()
  // The same event as from `show`, but with `isNew`. The question is asked on the change of that
  // flag from unset to set, so the issue shown before did not raise it, and the event after this
  // one must not raise it twice.
  screen.current?.folivoxManager.tell({ type: 'opened', opening: opening(), isNew: true })
  emit('FOLIVOX_NEWSPAPER_LOADED', { status: 0 })
  expect(opened).toHaveBeenCalledOnce()
})

test('an issue that has come can be read, also when the network goes just then', async () => {
  await open()
  emit('FOLIVOX_NEWSPAPER_LOADING', { opening: opening(), changed: true })
  emit('FOLIVOX_DB_DOWNLOAD_STARTED', { opening: opening() })
  emit('FOLIVOX_DB_DOWNLOAD_FINISHED', { opening: opening() })
  show()
  // The screen doesn't look at `success`: the end of an update merely redraws the layout, so a
  // failure can't take the issue out of view.
  emit('FOLIVOX_UPDATE_FINISHED', { success: false })
  await expect.element(footer()).toBeInTheDocument()
})

test('without a network and an issue the reader is never left with nothing, and gets the issue once it can come', async () => {
  DeviceUtils.setCurrentAppState('active')
  // With stored issues left in the database there would be something to fall back on, and the case
  // would not arise.
  await FolivoxDatabasesManager.resetDatabase()
  const alerts: AlertRequest[] = []
  const withdrawn: string[] = []
  const listeners = [
    EventRegister.on('SHOW_ALERT', alert => alerts.push(alert)),
    EventRegister.on('WITHDRAW_ALERT', ({ subject }) => withdrawn.push(subject)),
  ]
  // `afterEach` removes the toast listener alone. Registered here, the removal also runs when an
  // assertion fails halfway.
  onTestFinished(() => listeners.forEach(EventRegister.rm))
  const screen = createRef<FolivoxScreen>()
  await open(screen)
  // The network goes after the screen has opened, and `downloadPublication` is called directly
  // because the stubbed `load` doesn't ask for an issue.
  const isOnline = vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  await screen.current?.folivoxManager.downloadPublication()
  await expect.poll(() => alerts.length).toBe(1)
  alerts[0]?.buttons[0]?.onPress?.()
  await expect.poll(() => alerts.length).toBe(2)
  // Each leads to something to read, or to another attempt.
  expect(alerts[1]?.buttons.filter(({ onPress }) => !onPress)).toEqual([])

  // There is no `show` here: the footer can come back only through a real download that the return
  // of the network sets off. The second alert must be withdrawn too, or it would stay over the
  // issue.
  isOnline.mockReturnValue(true)
  emit('ON_CONNECTIVITY_CHANGE', { online: true, type: 'wifi', effectiveType: '4g' })
  await expect.element(footer()).toBeInTheDocument()
  expect(withdrawn).toContain(alerts[1]?.options.subject)
})

test('a login that is still being checked hides its own paper, and no other', async () => {
  await open()
  show()
  await expect.element(footer()).toBeInTheDocument()
  const { loginStatus } = getActivePSetup()
  if (!loginStatus) throw new Error('No paper is open')
  emit('FOLIVOX_LOGIN_CHECK_STARTED', { login: loginStatus })
  await expect.element(footer()).not.toBeInTheDocument()
  // The check of the first paper is still running. The screen compares the login being checked
  // with the active paper's `loginStatus` by identity, so after the change of paper the two are
  // different objects and the reader is shown.
  await openPaperOf({ pSetup: 'sample.login', server: inject('paper'), external: true })
  getActivePSetup().loginStatus = new LoginStatus()
  show()
  await expect.element(footer()).toBeInTheDocument()
})

test('what he reads is as it was once his login has been checked', async () => {
  await open()
  show()
  await expect.element(footer()).toBeInTheDocument()
  const before = footer().element()
  const { loginStatus: login = new LoginStatus() } = getActivePSetup()
  emit('FOLIVOX_LOGIN_CHECK_STARTED', { login })
  await expect.element(footer()).not.toBeInTheDocument()
  emit('FOLIVOX_LOGIN_CHECK_ENDED', { login })
  await expect.element(footer()).toBeInTheDocument()
  // During the check the reader is kept mounted with `visibility: hidden`, and a search by role
  // leaves hidden elements out. The same node afterwards proves that it was covered and not
  // rebuilt, which would lose the reader's place.
  expect(footer().element()).toBe(before)
})

test('who comes back while his issue is on its way hears of a newer one once it is there', async () => {
  const restart = vi.spyOn(FolivoxManager.prototype, 'restart').mockResolvedValue()
  await open()
  emit('FOLIVOX_DB_DOWNLOAD_STARTED', { opening: opening() })
  // The handler reaches its decision without awaiting anything, so the check on the next line
  // already sees the outcome: the news wait because the phase is not yet `reading`.
  emit('ON_STATE_CHANGE_GOING_FOREGROUND', { currentAppState: 'background', nextAppState: 'active' })
  expect(restart).not.toHaveBeenCalled()
  show()
  await expect.poll(() => restart).toHaveBeenCalledOnce()
})

test('a page that the app closes leads nowhere: only the reader’s own closing asks for the issue that was open', async () => {
  const comeBack = vi.spyOn(FolivoxManager.prototype, 'returnToOpenIssue').mockResolvedValue()
  await open()
  // The order matters, because the spy counts over both rounds: closing by the app leaves the
  // count at 0, then closing without a request brings it to 1.
  for (const request of [{ byApp: true } as const, undefined]) {
    emit('OPEN_OPTIONSPAGE', { tab: 'home' })
    await expect.poll(() => document.querySelector('iframe')).not.toBeNull()
    emit('CLOSE_OPTIONSPAGE', request)
    await expect.poll(() => document.querySelector('iframe')).toBeNull()
    expect(comeBack).toHaveBeenCalledTimes(request ? 0 : 1)
  }
})

test('news that come behind an open page make the issue load again once, and once more when the page is closed', async () => {
  vi.spyOn(NewspaperManager.prototype, 'getCurrentNewspaper').mockReturnValue(newIssue(newPage(1)))
  const restart = vi.spyOn(FolivoxManager.prototype, 'restart').mockImplementation(async function (
    this: FolivoxManager,
  ) {
    // Puts the phase changes after the caller has finished, as a real load would. `opening()` is
    // read again for the second event, so that it carries the number that `asked` has brought.
    await Promise.resolve()
    this.tell({ type: 'asked', opening: opening() + 1 })
    this.tell({ type: 'opened', opening: opening() })
  })
  const screen = createRef<FolivoxScreen>()
  await open(screen)
  show()
  emit('OPEN_OPTIONSPAGE', { tab: 'home' })
  await expect.poll(() => document.querySelector('iframe')).not.toBeNull()
  // The issue is being read and a page lies over it, so it is loaded again at once, but the news
  // are also kept with `wait: true` for when the page closes. Reaching `reading` again behind the
  // page must not follow them, hence one call.
  emit('TRIGGER_FOLIVOX_RESTART')
  await pause(100)
  expect(restart).toHaveBeenCalledOnce()
  screen.current?.handleBackButton()
  await expect.poll(() => restart).toHaveBeenCalledTimes(2)
  // The second `restart` ends in `reading` as well. If the news were still noted then, it would
  // call itself again and again; the pause lets such a loop show.
  await pause(100)
  expect(restart).toHaveBeenCalledTimes(2)
})

test('who has chosen a special section doesn’t see the old issue again until it comes', async () => {
  // Hides the imported `page` within this test. `footer` is defined outside and still uses the
  // imported one.
  const page = `${inject('paper')}/specials`
  vi.spyOn(NewspaperManager.prototype, 'getSpecialSectionPage').mockReturnValue(page)
  vi.spyOn(NewspaperManager.prototype, 'getCurrentNewspaper').mockReturnValue(newIssue(newPage(1)))
  const draw = vi.spyOn(SpecialSection.prototype, 'render')
  const download = spyOnChoices()
  await open()
  show()
  await expect.element(footer()).toBeInTheDocument()
  emit('FOLIVOX_OPEN_SPECIAL_SECTION')
  await expect.poll(() => document.querySelector('iframe')).not.toBeNull()
  let bringSetup = () => {}
  // A promise runs its executor at once, so `bringSetup` is the resolver from this line on. Until
  // the test calls it, the other paper stays on its way.
  vi.spyOn(GlobalConfig, 'initLocale').mockReturnValue(new Promise(resolve => (bringSetup = resolve)))
  const getParams = { pSetup: 'sample.north', issue: '20240306', edition: 'North', machine: '' }
  // The section is mounted by the screen without a ref that the test could reach, so its instance
  // is taken from the `this` of its last `render`.
  const window = draw.mock.contexts.at(-1) as SpecialSection
  window.onLocal({ domain: locals.INITPAGE_SET_NEWSPAPER_AND_READ, getParams } as never, page)
  await expect.element(footer()).not.toBeInTheDocument()
  await pause(500)
  await expect.element(footer()).not.toBeInTheDocument()
  bringSetup()
  await expect.poll(() => download).toHaveBeenCalledOnce()
})

/** What the engine is asked for: the paper, the issue and the edition of each. It answers that all went well. */
function spyOnChoices() {
  const choices = vi.fn()
  vi.spyOn(NewspaperManager.prototype, 'loadPages').mockResolvedValue()
  // A `function`, not an arrow, because `this` is the manager that was asked: its storage key
  // tells to which paper a choice went. The recorded calls are therefore short lists such as
  // `['other', '20240306', 'North']`.
  vi.spyOn(NewspaperManager.prototype, 'downloadNewspaper').mockImplementation(async function (
    this: NewspaperManager,
    issue,
    edition,
  ) {
    choices(this.setup.storageKey, issue, edition)
    return { success: true, downloadedDB: false }
  })
  return choices
}

test('two taps on one issue are one download, two on different ones are not: each with its own paper', async () => {
  const download = spyOnChoices()
  await open()
  const issue = { issue: '20240306', edition: 'North' }
  // Another server's paper can have the same name.
  const other: PaperSetupConfig = Object.create(getActivePSetup(), { storageKey: { value: 'other' } })
  // Three taps give two downloads: the first is taken, the second is the same choice again and is
  // dropped, the third has the same issue and edition but the key `other`.
  for (const setup of [undefined, undefined, other]) {
    emit('FOLIVOX_DOWNLOAD_EDITION', { ...issue, setup })
    await pause(100)
  }
  expect(download.mock.calls).toEqual([
    [getActivePSetup().storageKey, '20240306', 'North'],
    ['other', '20240306', 'North'],
  ])
})

test('the way back from a special section is never taken for a second tap', async () => {
  const download = spyOnChoices()
  // `%2C` is an encoded comma, so bare commas part this into four fields. The way back must yield
  // issue `20240305` and edition `Main` from it, the same as the choice made first.
  getFolivoxConfig().editionfromcalling = 'Main,scan%2C1.jpg,20240305,sample'
  await open()
  emit('FOLIVOX_DOWNLOAD_EDITION', { issue: '20240305', edition: 'Main' })
  await expect.poll(() => download).toHaveBeenCalledTimes(1)
  emit('FOLIVOX_ON_LOAD_MAIN_EDITION_FROM_SPECIAL')
  await expect.poll(() => download).toHaveBeenCalledTimes(2)
  expect(download.mock.calls[1]).toEqual(download.mock.calls[0])
})

test('who resets an issue that failed at once gets it: that is no second tap', async () => {
  // The failure is a result here, not a rejection, and leads to an alert. The choice behind its
  // reset button equals the one that failed, so a failed choice may not go on blocking its
  // repetition.
  const download = vi
    .spyOn(NewspaperManager.prototype, 'downloadNewspaper')
    .mockResolvedValue({ success: false, downloadedDB: false })
  const alerts: AlertRequest[] = []
  const alertListener = EventRegister.on('SHOW_ALERT', alert => alerts.push(alert))
  onTestFinished(() => EventRegister.rm(alertListener))
  await open()
  emit('FOLIVOX_DOWNLOAD_EDITION', { issue: '20240306', edition: 'North' })
  await expect.poll(() => alerts).toHaveLength(1)
  alerts[0]?.buttons.find(({ text }) => text === strings('btn_reset'))?.onPress?.()
  await expect.poll(() => download).toHaveBeenCalledTimes(2)
})

test('who is refused an issue and logs in at once gets it: that is no second tap', async () => {
  const refusal = new DownloadError(DOWNLOAD_ERROR_CODES.NO_GRANTS)
  const download = vi.spyOn(NewspaperManager.prototype, 'downloadNewspaper').mockRejectedValue(refusal)
  await open()
  // The same choice twice, with the count going from 1 to 2. Here the download rejects, so the
  // memory of the last choice has to be dropped on that path too.
  for (const times of [1, 2]) {
    emit('FOLIVOX_DOWNLOAD_EDITION', { issue: '20240306', edition: 'North' })
    await expect.poll(() => download).toHaveBeenCalledTimes(times)
  }
})

test('who leaves the login page for his password finds it as it was', async () => {
  const restart = vi.spyOn(FolivoxManager.prototype, 'restart').mockResolvedValue()
  await open()
  // Opens a tab, then lets the app come to the foreground. On `login` the screen holds back the
  // restart that would replace the page; `help` clears that state, and with a page open no issue
  // needs to be in view for the restart.
  const comeBackTo = async (tab: string) => {
    await openTab(tab)
    emit('ON_STATE_CHANGE_GOING_FOREGROUND', { currentAppState: 'background', nextAppState: 'active' })
    await pause(100)
  }
  await comeBackTo('login')
  expect(restart).not.toHaveBeenCalled()
  await comeBackTo('help')
  expect(restart).toHaveBeenCalled()
})

test('Back closes the login page, also while his issue has made way; then he is told of a newer one', async () => {
  const restart = vi.spyOn(FolivoxManager.prototype, 'restart').mockResolvedValue()
  // The issue comes back only through this call, made when the page closes. `hasOpenIssue` must be
  // true as well, or Back would not close the page while no issue is in view.
  vi.spyOn(FolivoxManager.prototype, 'returnToOpenIssue').mockImplementation(async () => show())
  vi.spyOn(FolivoxManager.prototype, 'hasOpenIssue').mockReturnValue(true)
  const screen = createRef<FolivoxScreen>()
  await open(screen)
  await openTab('login')
  emit('TRIGGER_FOLIVOX_RESTART')
  expect(restart).not.toHaveBeenCalled()
  screen.current?.handleBackButton()
  await expect.poll(() => document.querySelector('iframe')).toBeNull()
  // Both the return to `reading` and the end of the closing look for untold news. The exact list
  // shows that one of them is enough and the reader is told once.
  await expect.poll(() => restart.mock.calls).toEqual([[{ forceMessage: true, isOptionspageOpen: false }]])
})

test('Back closes the newsstand, also after the stored issues have once come in its place', async () => {
  vi.spyOn(FolivoxManager.prototype, 'hasOpenIssue').mockReturnValue(true)
  const close = vi.fn()
  const closing = EventRegister.on('CLOSE_OPTIONSPAGE', close)
  onTestFinished(() => EventRegister.rm(closing))
  const screen = createRef<FolivoxScreen>()
  await open(screen)
  screen.current?.handleBackButton()
  // The first Back has opened the page and noted so, and with that note a second Back would not
  // close it. The menu of stored issues clears the note before it awaits anything, so the lines up
  // to the last check can run without a pause.
  emit('FOLIVOX_OPEN_OFFLINE_EDITION_MENU')
  screen.current?.onOptionPageOpened()
  screen.current?.handleBackButton()
  expect(close).toHaveBeenCalledOnce()
})

test('who has chosen an issue of another paper sees that it comes, or gets his own one back', async () => {
  takeLogs(/A file of the issue can not be had/)
  const download = spyOnChoices()
  vi.spyOn(FolivoxManager.prototype, 'hasOpenIssue').mockReturnValue(true)
  vi.spyOn(NewspaperManager.prototype, 'getCurrentNewspaper').mockReturnValue(newIssue(newPage(1)))
  await open()
  show()
  await expect.element(footer()).toBeInTheDocument()
  let bringTexts = () => {}
  // Holds the other paper's texts back, then closes the page as the app does once that paper is
  // loaded. In between no footer may be seen: the reader waits for the new paper instead of seeing
  // his old issue. Each call makes a new promise, so `bringTexts` belongs to the latest one.
  const chooseOnPage = async (choose: (onPaperLoaded: () => void) => unknown) => {
    vi.spyOn(GlobalConfig, 'initLocale').mockReturnValue(new Promise(resolve => (bringTexts = resolve)))
    emit('OPEN_OPTIONSPAGE', { tab: 'home' })
    await expect.poll(() => document.querySelector('iframe')).not.toBeNull()
    choose(() => emit('CLOSE_OPTIONSPAGE', { byApp: true }))
    await expect.poll(() => document.querySelector('iframe')).toBeNull()
    await expect.element(footer()).not.toBeInTheDocument()
  }
  // He has logged in to it, and asks for no issue.
  const paper = { pSetup: 'sample.login', server: inject('paper'), external: true }
  await chooseOnPage(onPaperLoaded => openPaperOf({ ...paper, onPaperLoaded }))
  // From here on a return to the open issue brings nothing. The footer must come back because the
  // wait for the other paper ended without a choice.
  vi.spyOn(FolivoxManager.prototype, 'returnToOpenIssue').mockResolvedValue()
  bringTexts()
  await expect.element(footer()).toBeInTheDocument()

  const issue = { pSetup: 'sample.chosen', server: inject('paper'), issue: '20240306', edition: 'North' }
  // This time an issue is named, so the same wait has to end in one download, and not before the
  // texts are there.
  await chooseOnPage(onPaperLoaded => openIssue(issue, { external: true, onPaperLoaded }))
  expect(download).not.toHaveBeenCalled()
  bringTexts()
  await expect.poll(() => download).toHaveBeenCalledOnce()
})

test('who chooses a paper that can’t be had, while a special section is on its way, gets his issue back', async () => {
  takeLogs(/The paper sample.(north|gone) can’t be had: Error: No answer/)
  vi.spyOn(NewspaperManager.prototype, 'getCurrentNewspaper').mockReturnValue(newIssue(newPage(1)))
  await open()
  show()
  await expect.element(footer()).toBeInTheDocument()
  const failures: (() => void)[] = []
  // Each load stays open until the test rejects it, so the order in which the papers fail is in
  // the test's hands.
  vi.spyOn(getPaperSetupManager(), 'load').mockImplementation(
    () => new Promise((_, reject) => failures.push(() => reject(new Error('No answer')))),
  )
  emit('FOLIVOX_ON_LOAD_SPECIAL', { pSetup: 'sample.north' })
  await expect.element(footer()).not.toBeInTheDocument()
  openPaperOf({ pSetup: 'sample.gone' })
  // Iterating an array also reaches items that are added meanwhile, so a load that begins after
  // the first failure is made to fail in its turn. The pause gives it time to begin.
  for (const fail of failures) {
    fail()
    await pause(100)
  }
  await expect.element(footer()).toBeInTheDocument()
})

test('a page can’t lead the reader to a stranger’s paper: his own issue shows again', async () => {
  takeLogs(/A file of the issue can not be had/)
  vi.spyOn(NewspaperManager.prototype, 'getCurrentNewspaper').mockReturnValue(newIssue(newPage(1)))
  await open()
  show()
  const machine = 'https://stranger.example'
  emit('FOLIVOX_ON_LOAD_SPECIAL', { pSetup: 'special', machine, issue: '', edition: '' })
  // A paper that is refused yields no choice, and the screen then shows this one toast. Afterwards
  // both the issue in view and the active paper must be the old ones.
  await expect.poll(() => toasts).toEqual([strings('msg_tts_error')])
  await expect.element(footer()).toBeInTheDocument()
  expect(getActivePSetup().pSetup).toBe('sample')
})

test('an open menu of the printed edition goes with it', async () => {
  // The sheet is rendered apart from the screen and outlives it, so the menu disappears only if
  // the screen hides it on unmounting.
  await render(<MyBottomSheet />)
  const screen = await open()
  MyBottomSheet.show({ options: [{ title: 'Help' }] })
  await expect.element(page.getByText('Help')).toBeVisible()
  await screen.unmount()
  await expect.element(page.getByText('Help')).not.toBeInTheDocument()
})

test('a restart of the app waits for a reader who logs in, until he leaves', async () => {
  const screen = await open()
  await openTab('login')
  const isAllowed = vi.fn()
  createPendingOperationPromise(0).then(isAllowed)
  // A timer runs after all pending promise callbacks. If the restart were allowed already,
  // `isAllowed` would have been called by then.
  await new Promise(resolve => setTimeout(resolve))
  expect(isAllowed).not.toHaveBeenCalled()
  await screen.unmount()
  // On unmounting, the screen first awaits the end of its manager and then gives the pending
  // operation back, so the permission can come a little after `unmount` has returned.
  await vi.waitFor(() => expect(isAllowed).toHaveBeenCalled())
})
