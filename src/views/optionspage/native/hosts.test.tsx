/** The two hosts of an options page with routes of its own: the package's, and the web page that stands for it. */
import type { ReactElement } from 'react'
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { back } from '../../../host/back/Back'
import type { WebViewHandle } from '../../../host/webview/WebView'
import { paperCopies } from '../../../lib/config/paperCopies'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getFolivoxConfig, strings } from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import { Message } from '../../../lib/newsstand/Message'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import { OptionalPackages } from '../../../lib/utils/OptionalPackages'
import { OurBridge } from '../../../lib/utils/OurBridge'
import { takeLogs } from '../../../lib/utils/testLogs'
import { newsstandPackage } from '../../../optionspage-package/newsstandPackage'
import type { FolivoxManager } from '../../folivox/screen/FolivoxManager'
import { KitRoot } from '../../shared/KitRoot'
import { followKeys } from '../../shared/shortcuts/followKeys'
import { NativeOptionsPage } from './NativeOptionsPage'
import { NativeOptionsPageFallback } from './NativeOptionsPageFallback'
import { NativeOptionsPageUtils } from './NativeOptionsPageUtils'

/**
 * Read by `host.isNewspaperLoaded` at the moment of the call, so a test can change it after
 * drawing, without a new render.
 */
let isIssueOpen = true
const onClose = vi.fn()
const host = {
  onClose,
  isNewspaperLoaded: () => isIssueOpen,
  folivoxManager: {} as FolivoxManager,
  shortcutPriority: 100,
}

/**
 * A fixed height gives the page a bounded space to lay itself out in, as a screen would.
 */
const screenOf = (page: ReactElement) => (
  <View style={{ height: 800 }}>
    <KitRoot>{page}</KitRoot>
  </View>
)

// The paper is opened before a test draws anything, and the package sits in its slot only for the
// length of a test: `afterEach` empties it again.
beforeEach(async () => {
  isIssueOpen = true
  await openPaper(inject('paper'), 'sample')
  OptionalPackages.modules.NativeOptionsPage = newsstandPackage
})
afterEach(() => {
  OptionalPackages.modules.NativeOptionsPage = null
  vi.restoreAllMocks()
  // All tests share this one spy. Calls left over from an earlier test would spoil the
  // `toHaveBeenCalledOnce` checks.
  onClose.mockClear()
})

/** What a page of the newsstand is answered. */
const ask = (fields: object, sender = inject('paper')) =>
  new Promise<string | undefined>(resolve => {
    // The promise settles only when a listener injects a script. A request that is refused stays
    // pending for ever, so it must not be awaited.
    const message = new Message({ data: JSON.stringify(fields) })
    const jsInjection = (script?: { js?: string }) => resolve(script?.js)
    EventRegister.emit('webview_on_message', { message, sender, jsInjection })
  })

/**
 * The page has to be mounted before the event is sent, because its listener exists only from then
 * on. Waiting for the tab means that a test starts with the newsstand really in view.
 */
async function openNewsstand() {
  await render(screenOf(<NativeOptionsPage {...host} />))
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'home' })
  await expect.element(page.getByRole('tab', { name: 'Today' })).toBeVisible()
}

test('each page of the newsstand gets its own answer, and a stranger’s page none', async () => {
  takeLogs(/asks in vain for "getFromKey"/)
  await openNewsstand()
  getFolivoxConfig().setValue('first', '1')
  getFolivoxConfig().setValue('second', '2')
  const stranger = vi.fn()
  // Sent ahead of the others and not awaited, since no answer is expected. Once the three later
  // requests have theirs, this one has had its chance too.
  ask({ type: 'getFromKey', key: 'first' }, 'https://stranger.example').then(stranger)
  // Asked at the same time, so that answers going to the wrong request would show. An `asyncKey`
  // does not change the form of a `getFromKey` answer, while the unknown command "b" is still
  // resolved, with an empty text, so that its page does not wait in vain.
  const answers = await Promise.all([
    ask({ type: 'getFromKey', key: 'first' }),
    ask({ type: 'getFromKey', key: 'second', asyncKey: 'a' }),
    ask({ local: 'unknown', asyncKey: 'b' }),
  ])
  expect(answers).toEqual([
    'xcj_getFromKey("1", "first");',
    'xcj_getFromKey("2", "second");',
    'awaitPostMessage("b", "resolve", "");',
  ])
  expect(stranger).not.toHaveBeenCalled()
})

test('a command that fails is not answered as if it had been carried out', async () => {
  takeLogs(/The options page’s "removeKey" failed: Error: no room/)
  await openNewsstand()
  // Only the removal fails. The page learns of it as a "reject" under its own key "a" with a
  // general text; the reason, "no room", goes to the log alone.
  vi.spyOn(getFolivoxConfig(), 'removeValue').mockRejectedValue(new Error('no room'))
  const answer = await ask({ type: 'removeKey', key: 'first', asyncKey: 'a' })
  expect(answer).toBe('awaitPostMessage("a", "reject", "An error occurred");')
})

test('after a login the page in view stays, and those that are opened later know the reader', async () => {
  await openNewsstand()
  // Looks the frame up afresh at each call and gives an empty text while there is none, so that
  // `expect.poll` can go on trying.
  const address = () => document.querySelector('iframe')?.src ?? ''
  newsstandPackage.Methods.Navigation.navigateToLogin()
  await expect.poll(address).toContain('ipad_login.php')
  const before = address()
  const answer = await ask({ type: 'returnFromLogin', username: 'reader@example.com', password: 'morning' })
  expect(answer).toMatch(/^xcj_loginResults\(\d+/)
  // Long enough for another address to arrive.
  await pause(300)
  // The page in view is the one that has just received `xcj_loginResults`. Loading it anew would
  // throw that result away.
  expect(address()).toBe(before)
  newsstandPackage.Methods.Navigation.navigateToConnection()
  // An address made after the login carries the reader's number, which shows that addresses are
  // put together when a page is opened.
  await expect.poll(address).toMatch(/ipad_connection.*VMUID=\d/)
})

test('without an issue closing leads home first, and the app’s own texts come back with the reader', async () => {
  await openNewsstand()
  onClose.mockClear()
  // The same key reads "Calendar" while the newsstand is open and "Custom" once it has been left,
  // at the end of this test.
  expect(strings('str_custom')).toBe('Calendar')
  isIssueOpen = false
  newsstandPackage.Methods.Navigation.navigateToLogin()
  // The click must meet the login page. Without this wait it could hit the Close button of the
  // home tab, which is still in view.
  await vi.waitFor(() => expect(document.querySelector('iframe')).not.toBeNull())
  await page.getByRole('button', { name: 'Close' }).click()
  await expect.element(page.getByRole('tab', { name: 'Today' })).toBeVisible()
  expect(onClose).not.toHaveBeenCalled()

  // Home is in view again and there is now an issue to return to, so the same button leaves the
  // options page.
  isIssueOpen = true
  await page.getByRole('button', { name: 'Close' }).click()
  await vi.waitFor(() => expect(onClose).toHaveBeenCalledOnce())
  expect(strings('str_custom')).toBe('Custom')
})

test('Back leads out of a folder of editions, level by level, and only then to the issue', async () => {
  const paper = 'sample.folders'
  // The switch is set on the server before the paper is opened, so that the opened paper already
  // has its editions in folders.
  await fetch(`${inject('paper')}/switches/${paper}`, { method: 'POST', body: 'maxEditionsNotGrouped=1' })
  await openPaper(inject('paper'), paper)
  await openNewsstand()
  // `followKeys` hands back its own clean-up. Registered here, it also runs when the test fails,
  // and the keys do not reach the next test.
  onTestFinished(followKeys())
  onClose.mockClear()
  await page.getByRole('tab', { name: 'Others' }).click()
  // Without `exact`, "Regions" would also match the button "Back, Regions".
  const card = (name: string) => page.getByRole('button', { name, exact: true })
  const press = async (name: string) => {
    await expect.element(card(name).first()).toBeVisible()
    ;(card(name).first().element() as HTMLElement).click()
  }
  // The same path is walked twice, once with the Escape key and once with `back.press`: into
  // Regions, into Coast, back to Regions, back to the top. "Back, Coast" is on show only inside
  // Coast, so it tells the level.
  for (const goBack of [() => userEvent.keyboard('{Escape}'), back.press]) {
    await press('Regions')
    await press('Coast')
    await expect.element(card('Back, Coast')).toBeVisible()
    await goBack()
    await expect.element(card('Back, Regions')).toBeVisible()
    await goBack()
    await expect.element(card('Regions').first()).toBeVisible()
  }
  await press('Regions')
  // The drawer lies over it.
  await press('More')
  await expect.element(card('Account')).toBeVisible()
  // Two things could be closed now, the drawer and the folder under it. One press may take only
  // the upper one, so "Back, Regions" must still be there afterwards.
  await userEvent.keyboard('{Escape}')
  // The closed drawer stays in the document beneath an `inert` ancestor, so its absence cannot be
  // waited for.
  await expect.poll(() => card('Account').element().closest('[inert]')).not.toBeNull()
  await expect.element(card('Back, Regions')).toBeVisible()
  // Neighbouring tabs stay drawn.
  await page.getByRole('tab', { name: 'Today' }).click()
  // The folder in the other tab is still open. Escape may be pressed only once the change of tab
  // is complete, and it must then leave the page instead of closing a folder that is out of view.
  await expect.element(page.getByRole('tab', { name: 'Today' })).toHaveAttribute('aria-selected', 'true')
  expect(onClose).not.toHaveBeenCalled()
  await userEvent.keyboard('{Escape}')
  await vi.waitFor(() => expect(onClose).toHaveBeenCalledOnce())
})

test('who was sent to the login and has gone on to the newsstand can leave', async () => {
  isIssueOpen = false
  await openPaper(inject('paper'), 'sample.no-news')
  const [onTabLoaded, handleBackButton] = [vi.fn(), vi.fn()]
  await render(screenOf(<NativeOptionsPage {...host} {...{ onTabLoaded, handleBackButton }} />))
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'login' })
  await expect.poll(() => document.querySelector('iframe')?.src).toContain('ipad_login.php')
  // The app doesn't start anew while he looks for his password elsewhere.
  expect(onTabLoaded).toHaveBeenLastCalledWith('login')
  // Nobody closes the login here: the reader moves on from it by himself, with no issue open
  // beneath.
  newsstandPackage.Methods.Navigation.navigateToHome()
  await expect.element(page.getByRole('tab', { name: 'Today' })).toBeVisible()
  // Home is already in view, so Close cannot lead there as it does from the login. It is passed to
  // `handleBackButton`, without which the reader would be stuck.
  await page.getByRole('button', { name: 'Close' }).click()
  expect(handleBackButton).toHaveBeenCalledOnce()
})

/**
 * Its `paper` and `pSetup` differ from those of the opened "sample", so it does not count as an
 * issue of this paper.
 */
const ofAnotherPaper = { edition: 'Main', issue: '20240305', paper: 'wkl', pSetup: 'weekly', status: 1 }

// Each row gives the words for the title, the stored text of the editions and the issues kept on
// the device.
test.each([
  ['who opens it for the first time', '', []],
  ['who has issues of another paper', '{"edition":{}}', [ofAnotherPaper]],
])('without a network, %s finds the stored issues in the reader’s menu', async (_, editions, saved) => {
  await paperCopies.editions.setText('sample', editions)
  vi.spyOn(NativeOptionsPageUtils, 'getSavedIssues').mockResolvedValue(saved)
  const openMenu = vi.fn()
  const listener = EventRegister.on('FOLIVOX_OPEN_OFFLINE_EDITION_MENU', openMenu)
  await render(screenOf(<NativeOptionsPage {...host} />))
  // The network goes only after the drawing, so it is the request to open that finds it missing.
  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'home' })
  await vi.waitFor(() => expect(openMenu).toHaveBeenCalledOnce())
  EventRegister.rm(listener)
  // `elements()` does not wait. The menu has been asked for by now, so a newsstand drawn beside it
  // would be found.
  expect(page.getByRole('tab').elements()).toEqual([])
})

test('without a network the web page doesn’t cover the reader, and he is told why', async () => {
  const told = vi.fn()
  const listener = EventRegister.on('SHOW_ALERT', ({ message }) => told(message))
  await render(screenOf(<NativeOptionsPageFallback {...host} url={`${inject('pages')}/tidings/routes/`} />))
  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'help' })
  // The event is handled within `emit`, so the listener can go at once and the checks below need
  // no waiting.
  EventRegister.rm(listener)
  expect(told).toHaveBeenCalledWith('External contents not available offline')
  expect(document.querySelector('iframe')).toBeNull()
})

test('the web page stays while the reader types, answers reach its frame, and "login" loads it anew', async () => {
  let webView: WebViewHandle | undefined
  // The host passes its web view to this call; catching it here gives the test a handle for
  // injecting scripts.
  vi.spyOn(OurBridge, 'setCustomNativeProps').mockImplementation(async view => {
    webView = view as WebViewHandle
  })
  // A new `id` changes what surrounds the page but not its place in the tree, so the page is drawn
  // again without being mounted anew.
  const drawn = (id: string) =>
    screenOf(
      <View nativeID={id}>
        <NativeOptionsPageFallback {...host} url={`${inject('pages')}/tidings/routes/?own=1`} />
      </View>,
    )
  const screen = await render(drawn('one'))
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'help' })
  const address = () => new URL(document.querySelector('iframe')?.src ?? 'http://none')
  await vi.waitFor(() => expect(address().searchParams.get('initialRoute')).toBe('help'))
  // The given address already has a query, so the host's own parameters must follow with "&":
  // "?own=1" becomes "?own=1&pSetup=sample&machine=…".
  expect(address().search).toMatch(/^\?own=1&pSetup=sample&machine=/)

  const before = address().href
  // Both values change before the redraw, yet the address must stay the same to the letter:
  // another one would reload the frame and lose what the reader has typed.
  isIssueOpen = false
  getFolivoxConfig().setValue('favoriteEdition', 'North')
  await screen.rerender(drawn('two'))
  expect(address().href).toBe(before)

  // The script passes through the outer page into the frame. Encoding it and then quoting it keeps
  // its own quotation marks from ending the call early.
  const inFrame = (script: string) =>
    webView?.injectJavaScript(`VmOptionsPage.iframeInjection(${JSON.stringify(encodeURIComponent(script))})`)
  const say = (type: string) =>
    webView?.injectJavaScript(`ReactNativeWebView.postMessage('{"type":"${type}","content":{"key":"note"}}')`)
  // The apostrophe shows whether the answer is quoted properly on its way into the frame.
  getFolivoxConfig().setValue('note', "It's noted")
  await vi.waitFor(() => expect(webView).toBeDefined())
  // The frame sends back whatever it is told. The value goes from "note" through the host into the
  // frame and returns as "echo", so finding it there proves both directions.
  inFrame('window.xcj_getFromKey = value => ask("setFromKey", { key: "echo", value })')
  // The frame may still be on its way.
  await vi.waitFor(async () => {
    // Set again at each try, because a handler given to a document that is then replaced is lost
    // with it.
    inFrame('window.xcj_getFromKey = value => ask("setFromKey", { key: "echo", value })')
    say('getFromKey')
    await pause(300)
    expect(await getFolivoxConfig().getValue('echo')).toBe("It's noted")
  })
  // Unlike a redraw, this request does change the address, and with it the page in the frame.
  say('openTabLogin')
  await vi.waitFor(() => expect(address().searchParams.get('initialRoute')).toBe('login'))
})
