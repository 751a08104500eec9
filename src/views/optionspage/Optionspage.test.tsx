/*
 * Runs the options page in a real browser, with pages that are served for the tests. A test draws
 * the host with `show`, opens a page through the event OPEN_OPTIONSPAGE and then looks at three
 * things: the iframe, the calls on `screen`, and the app's events gathered in `heard`. Scripts
 * reach the inside of the page through `webView`, which is caught when the web view is set up.
 * These variables are shared by the whole module, so each test begins by filling them anew and
 * can't run beside another.
 */
import { AccessibilityInfo, View } from 'react-native'
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../tools/pause'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { patience } from '../../host/patience'
import type { WebViewHandle } from '../../host/webview/WebView'
import { OptionspageConfig } from '../../lib/config/OptionspageConfig'
import { OptionspageUtils } from '../../lib/config/OptionspageUtils'
import type { AppEvents } from '../../lib/core/AppEvents'
import { CustomAlert } from '../../lib/core/CustomAlert'
import { EventRegister } from '../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig, getRSSActivePSetup, strings } from '../../lib/core/Services'
import { openPaper } from '../../lib/core/testPaper'
import { onScreenOpened } from '../../lib/navigation/testNavigator'
import { LoginManager } from '../../lib/user/LoginManager'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { OurBridge } from '../../lib/utils/OurBridge'
import { takeLogs } from '../../lib/utils/testLogs'
import { losePatience } from '../../lib/utils/testPatience'
import type { FolivoxManager } from '../folivox/screen/FolivoxManager'
import { KitRoot } from '../shared/KitRoot'
import { Optionspage } from './Optionspage'

const screen = { onOpen: vi.fn(), onClose: vi.fn(), onTabLoaded: vi.fn(), handleBackButton: vi.fn() }
let isIssueOpen: boolean
let heard: Partial<AppEvents>
let webView: WebViewHandle | undefined
const reloadLastPublication = vi.fn()
const hasStoredPlace = vi.fn()

beforeEach(async () => {
  isIssueOpen = true
  heard = {}
  // The view is handed over here each time that one is set up, so `webView` is the latest. A test
  // that makes the page open another frame has to wait for that one before it injects anything.
  vi.spyOn(OurBridge, 'setCustomNativeProps').mockImplementation(async view => {
    webView = view as WebViewHandle
  })
  await openPaper(inject('paper'), 'sample')
  // The paper keeps its public address, by which the app knows its own pages, while the contents
  // come from the test server.
  setLaunchSettings({ sites: { 'https://tidings.papers.example': `${inject('pages')}/tidings` } })
  const baseURL = 'https://tidings.papers.example/optionspage.stable.1/options.php'
  const optionspageConfig = new OptionspageConfig({ mode: 0, baseURL, coordinatesString: '', modal: false })
  Object.assign(getActivePSetup(), { optionspageConfig })
  const { on } = EventRegister
  // An event without a payload is noted as `true`, so that it differs from one that never came.
  // The callback reads `heard` when it is called, so a test may put an empty object there halfway
  // through.
  const listeners = (
    ['FOLIVOX_DOWNLOAD_EDITION', 'FOLIVOX_CONFIG_CHANGE', 'FOLIVOX_OPEN_OFFLINE_EDITION_MENU'] as const
  ).map(name => on(name, payload => void Object.assign(heard, { [name]: payload ?? true })))
  // Vitest runs a function that `beforeEach` returns as the clean-up after the test.
  return () => {
    for (const listener of listeners) EventRegister.rm(listener)
  }
})
afterEach(() => {
  vi.restoreAllMocks()
  setLaunchSettings()
  // Clearing forgets the calls but keeps an implementation: a test that gives one of these a
  // behaviour has to reset it itself.
  for (const told of Object.values(screen)) told.mockClear()
})

/**
 * Both functions read `isIssueOpen` when they are called, not when the host is drawn. The manager
 * has just the members listed here, and the cast keeps the type checker from noticing: anything
 * else that the page comes to use must be added.
 */
async function show() {
  const newspaper = { getEdition: () => 'North', getIssue: () => '20240305' }
  const currentNewspaperManager = {
    getCurrentNewspaper: () => (isIssueOpen ? newspaper : undefined),
    getSpecialSectionPage: () => '',
  }
  const host = (
    <Optionspage
      {...screen}
      isNewspaperLoaded={() => isIssueOpen}
      folivoxManager={
        { currentNewspaperManager, reloadLastPublication, hasStoredPlace } as unknown as FolivoxManager
      }
      shortcutPriority={100}
    />
  )
  const draw = () => (
    <View style={{ height: 800 }}>
      <KitRoot>{host}</KitRoot>
    </View>
  )
  return render(draw())
}

const frame = () => document.querySelector('iframe')
/**
 * With no frame the query is empty instead of an error, so a comparison fails with readable
 * values.
 */
const query = () => new URL(frame()?.src ?? 'http://closed').searchParams
/**
 * Looks at the last call only. A page without a tab, such as one of another site, is awaited with
 * `undefined`. Loading the same tab twice in a row needs a `mockClear` between, or the earlier
 * call already satisfies it.
 */
const isLoaded = (tab?: string) => vi.waitFor(() => expect(screen.onTabLoaded).toHaveBeenLastCalledWith(tab))
/** From within: the browser's own clicks miss what lies in a frame of a frame. */
const press = (link: string) => webView?.injectJavaScript(`document.querySelector('${link}').click()`)
const isClosed = () => vi.waitFor(() => expect(frame()).toBeNull())
const close = () => page.getByRole('button', { name: 'Close' }).click()

/**
 * Only for pages that end up on the tab asked for. Tests in which the page fails, stays silent or
 * leads elsewhere emit the event themselves.
 */
async function open(tab: string, getParams?: AppEvents['OPEN_OPTIONSPAGE']['getParams']) {
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab, getParams })
  await isLoaded(tab)
}

test('the page knows the open issue, and closes over it', async () => {
  await show()
  expect(screen.onOpen).not.toHaveBeenCalled()
  // Must still be empty at the end: edition and issue belong in the address, and an object of the
  // caller that kept them would carry an old issue into the next opening.
  const kept = {}
  await open('help', kept)
  expect([query().get('edition'), query().get('issue')]).toEqual(['North', '20240305'])
  expect(kept).toEqual({})
  expect(screen.onOpen).toHaveBeenCalled()
  // A closed host already calls `onClose` when it is mounted, so without this the last expectation
  // would hold before anything is closed.
  screen.onClose.mockClear()
  await close()
  await isClosed()
  expect(screen.onClose).toHaveBeenCalled()
})

test('a page that should lead on unseen, and can’t, leaves the reader an issue', async () => {
  isIssueOpen = false
  await show()
  const { optionspageConfig } = getActivePSetup()
  vi.spyOn(optionspageConfig as OptionspageConfig, 'getBaseURL').mockReturnValue(
    'http://localhost:9/page.html',
  )
  // For a hidden page the web view gets `onMissing`, which leads to `doWithoutHidden`. As no issue
  // lies below, closing alone would leave the reader with nothing.
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'accessibility', hidden: true })
  await vi.waitFor(() => expect(reloadLastPublication).toHaveBeenCalledOnce())
  await isClosed()
})

test.each([true, false])(
  'a page that opens the paper and stays silent is said to load, and makes way for the stored issue, or until it comes for a question (%s)',
  async isStored => {
    isIssueOpen = false
    hasStoredPlace.mockResolvedValue(isStored)
    losePatience()
    // The waits of `FirstWord` shrink to a tenth: loading is announced after 200 ms instead of
    // 2000, and silence is reported after 800 ms instead of 8000. The page is asked to wait 4000
    // ms, so both come well before it.
    patience.factor = 0.1
    await show()
    const ask = vi.spyOn(CustomAlert, 'alert')
    const tell = vi.spyOn(AccessibilityInfo, 'announceForAccessibility')
    vi.spyOn(OptionspageUtils, 'getTabUrl').mockReturnValue(
      `${inject('paper')}/test/text?text=Late&wait=4000`,
    )
    EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'home' })
    await vi.waitFor(() => expect(frame()).not.toBeNull())
    if (isStored) await isClosed()
    else {
      const question = page.getByText(strings('system_error'))
      await expect.element(question).toBeVisible()
      // Nobody answers the question. When the page comes at last, `FirstWord` withdraws the alert
      // by its subject.
      await expect.element(question).not.toBeInTheDocument()
    }
    expect(ask).toHaveBeenCalledTimes(Number(!isStored))
    expect(tell).toHaveBeenCalledWith(strings('loading'))
  },
)

test('keys go into the page, and afterwards back to what has opened it; who doesn’t see it hears its title', async () => {
  const tell = vi.spyOn(AccessibilityInfo, 'announceForAccessibility')
  await show()
  const opener = document.createElement('button')
  document.body.prepend(opener)
  onTestFinished(() => opener.remove())
  // Whoever uses keys has a focus that is seen.
  await userEvent.keyboard('{Shift}')
  // Has to come before the page opens, since this is the element to which the focus should return.
  opener.focus()
  await open('help')
  // The screen below can have no focus meanwhile.
  opener.disabled = true
  opener.blur()
  await userEvent.keyboard('{Tab}')
  await vi.waitFor(() => expect(document.activeElement).toBe(frame()))
  // Exactly one announcement: the title arrives before the 2000 ms are over and cancels the one
  // about loading.
  expect(tell.mock.calls).toEqual([['Help']])
  // A disabled button can't take the focus, so it is enabled again before the page closes.
  opener.disabled = false
  EventRegister.emit('CLOSE_OPTIONSPAGE')
  await vi.waitFor(() => expect(document.activeElement).toBe(opener))
})

test('what the reader changes on the page is told once, when it closes', async () => {
  getFolivoxConfig().setValue('network', '1')
  await show()
  await open('connection')
  press('.modes li:last-child a')
  await vi.waitFor(() => expect(getFolivoxConfig().network).toBe('0'))
  // A device that is turned draws the page anew.
  const size = { width: 800, height: 400, isPortrait: false, orientation: 'LANDSCAPE' }
  // Turning the device redraws the host, which calls `onOpen` once more. Waiting for that call
  // proves that the redraw has happened, and that it neither reports the change early nor replaces
  // the remembered '1' by '0'.
  screen.onOpen.mockClear()
  EventRegister.emit('ON_ORIENTATION_CHANGE', size)
  await vi.waitFor(() => expect(screen.onOpen).toHaveBeenCalled())
  expect(heard).toEqual({})
  EventRegister.emit('CLOSE_OPTIONSPAGE')
  await vi.waitFor(() => expect(heard.FOLIVOX_CONFIG_CHANGE?.previousConfig.network).toBe('1'))
  heard = {}
  // The remembered settings are dropped at closing, so a later redraw has nothing left to compare.
  EventRegister.emit('ON_ORIENTATION_CHANGE', size)
  expect(heard).toEqual({})
})

test('without an issue the reader goes back to the list of issues, and from there out', async () => {
  isIssueOpen = false
  Object.assign(getRSSActivePSetup(), { rssIsEnabled: true })
  const way: unknown[] = []
  onScreenOpened(route => way.push(route))
  await show()
  await open('login')
  await close()
  // Without this wait the second click could still hit the button over the login page.
  await isLoaded('home')
  await close()
  expect(frame()).not.toBeNull()
  expect(way).toEqual(['RssNavigator'])
})

test('a refusal that comes late leaves the login to who is typing there', async () => {
  await show()
  await open('login')
  const login = frame()?.src
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'validation' })
  // Nothing is to happen here, so there is no event to wait for, and the request just gets time to
  // do harm.
  await pause(100)
  expect(frame()?.src).toBe(login)
  EventRegister.emit('CLOSE_OPTIONSPAGE')
  await isClosed()
  // The same request is carried out once the login is closed: what held it back was the open
  // login, not the tab.
  await open('validation')
})

test('an issue that is chosen opens', async () => {
  await show()
  await open('home')
  press('.edition')
  await vi.waitFor(() => expect(heard.FOLIVOX_DOWNLOAD_EDITION).toMatchObject({ edition: 'Main' }))
  await isClosed()
})

test.each([
  ['out of reach', 'http://127.0.0.1:9/?tab=home'],
  ['an error', `${inject('paper')}/no-such-page.html?tab=home`],
])('a page that is %s is tried again, and can then be closed', async (_, url) => {
  await show()
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'generic', url })
  // Hovering waits until the text is there. The first failure during a load leads to a silent
  // reload, and only the second one asks the reader.
  await page.getByText('An error occurred').hover()
  await page.getByText('Cancel').click()
  await isClosed()
  expect(heard.FOLIVOX_OPEN_OFFLINE_EDITION_MENU).toBe(true)
})

test('a reader whose login has ended renews it on the site to which the login page leads', async () => {
  const login = vi.spyOn(LoginManager, 'login').mockResolvedValue({})
  const site = 'https://accounts.example'
  setLaunchSettings({
    sites: { 'https://tidings.papers.example': `${inject('pages')}/tidings`, [site]: inject('pages') },
  })
  getActivePSetup().loginStatus?.updateVMUID('3')
  await show()
  // Goes from a tab to the other site and reports a login from there. The site is the same both
  // times; what differs is the last page of the paper's own, which decides whether the report
  // counts.
  const logInOutsideFrom = async (tab: string) => {
    await open(tab)
    const before = frame()
    webView?.injectJavaScript(`window.open('${site}/landing.html')`)
    // The other site comes in a new frame, so the element is compared and not its address.
    await vi.waitFor(() => expect(frame()).not.toBe(before))
    await isLoaded(undefined)
    webView?.injectJavaScript(`window.open('local://returnFromLogin?token=${tab}')`)
  }
  await logInOutsideFrom('help')
  await logInOutsideFrom('login')
  // The lists must be equally long, so this also proves that the report after `help` was ignored.
  await vi.waitFor(() => expect(login.mock.calls).toMatchObject([[{ token: 'login' }]]))
})

test('a login tab can lead to another site at once, and the login counts', async () => {
  const login = vi.spyOn(LoginManager, 'login').mockResolvedValue({})
  const site = 'https://accounts.example'
  setLaunchSettings({
    sites: { 'https://tidings.papers.example': `${inject('pages')}/tidings`, [site]: inject('pages') },
  })
  getActivePSetup().loginStatus?.updateVMUID('3')
  await show()
  const getParams = { account: `${inject('pages')}/landing.html` }
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'login', getParams })
  // `open` would wait for the tab `login`, but the page leads on at once and the last one loaded
  // has no tab. The login still counts because the load begins with the paper's own address.
  await isLoaded(undefined)
  webView?.injectJavaScript(`window.open('local://returnFromLogin?token=new')`)
  await vi.waitFor(() => expect(login.mock.calls).toMatchObject([[{ token: 'new' }]]))
})

test('a page can’t keep the reader by asking again and again', async () => {
  takeLogs(/A page asks too much of the reader/)
  await show()
  await open('help')
  webView?.injectJavaScript(`let asked = 0
    setInterval(() => window.open('local://confirm?message=' + ++asked), 10)`)
  const questions = page.getByRole('alertdialog')
  await expect.element(questions).toBeVisible()
  // The page asks every 10 ms, so each pause of 700 ms leaves room for some 70 more questions.
  // After three refusals at the latest, none may be left.
  for (let answered = 0; answered < 3 && questions.elements().length > 0; answered++) {
    await page.getByText('Cancel').click()
    await pause(700)
  }
  expect(questions.elements()).toEqual([])
  await close()
  await isClosed()
})

test('a page that holds up the app each time that it has loaded isn’t loaded again and again', async () => {
  // Runs after every load, so a reload would be flooded just like the first one. An error after
  // loading must therefore go straight to the question.
  screen.onTabLoaded.mockImplementation(() =>
    webView?.injectJavaScript(
      'setInterval(() => { for (let sent = 0; sent < 100; sent++) ReactNativeWebView.postMessage("{}") })',
    ),
  )
  onTestFinished(() => void screen.onTabLoaded.mockReset())
  await show()
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'help' })
  await page.getByRole('alertdialog').getByText('Cancel').click()
  await isClosed()
})

test('a hidden page leaves the reader free', async () => {
  await show()
  await open('help')
  // The visible page has already made both calls; from here on only those of the hidden one count.
  screen.onClose.mockClear()
  screen.onOpen.mockClear()
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'contact', hidden: true })
  await isLoaded('contact')
  expect(screen.onClose).toHaveBeenCalled()
  expect(screen.onOpen).not.toHaveBeenCalled()
  // The frame exists and is loaded, but takes up no room.
  expect(frame()?.getBoundingClientRect().width).toBe(0)
})

test('without a network the page stays as it is', async () => {
  await show()
  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'home' })
  await page.getByText('External contents not available offline').hover()
  // The request is turned down before the state changes, so a closed page stays closed.
  expect(frame()).toBeNull()
})
