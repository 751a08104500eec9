/*
 * Shows BaseWebView in a browser through showPage and lets pages from the test servers speak with
 * it. The tests act on a page by scripts injected through the handle, and read what the view has
 * gathered: the states of onLoadEnd in loads, and the posted messages. Pages answer later, so
 * results are awaited or polled. Tests of time limits install fake timers before showPage, because
 * the component starts its timers while it mounts and loads. Headers put on the active setup
 * outlive the cleaning after each test, so whoever sets them also empties them.
 */
import { Keyboard } from 'react-native'
import { afterEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pause } from '../../../../tools/pause'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { links } from '../../../host/links/Links'
import { patience } from '../../../host/patience'
import type { WebViewHandle } from '../../../host/webview/WebView'
import { EventRegister } from '../../../lib/core/EventRegister'
import { endVisit, openPaper as visit } from '../../../lib/core/openPaper'
import { getActivePSetup } from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import { onScreenOpened } from '../../../lib/navigation/testNavigator'
import type { UrlSegments } from '../../../lib/utils/strings/addresses'
import { BaseWebView } from './BaseWebView'
import { callInPage } from './pageScripts'
import { showPage } from './testPages'

const SPEAKING = `${inject('pages')}/pages/speaking.html`
const ANSWERS = `${inject('pages')}/pages/answers.html`

afterEach(() => {
  setLaunchSettings()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('links and messages of a page reach those who are meant', async () => {
  const way: unknown[] = []
  onScreenOpened((...screen) => way.push(screen))
  vi.spyOn(links, 'open').mockImplementation(async url => void way.push(url))
  const onLocal = ({ domain, getParams }: UrlSegments) => way.push([domain, getParams])
  const view = await showPage(BaseWebView, { source: { uri: SPEAKING }, kind: 'paperPage', onLocal })
  await view.loaded()
  const press = (id: string) => view.handle.injectJavaScript(`get('${id}').click()`)

  // The keys are ids of elements in the page, the values what each click has to leave in the list.
  // The order counts, as the whole list is compared.
  const ways = {
    command: ['closeOptionPage', { from: 'speaking' }],
    link: ['WebScreen', { url: ANSWERS }],
    browser: ANSWERS,
    securely: 'https://ellory.example',
    upload: `${ANSWERS}?mobileUpload=1`,
    mail: 'mailto:desk@ellory.example',
  }
  for (const id of Object.keys(ways)) press(id)
  await vi.waitFor(() => expect(way).toEqual(Object.values(ways)))

  press('log')
  press('question')
  expect(await view.message('HOW_ARE_YOU')).toEqual({ type: 'HOW_ARE_YOU', asyncKey: 'question-1' })
  // The log was pressed before the question, so it would be here by now if #onMessage had passed
  // it on.
  expect(view.messages.map(({ type }) => type)).not.toContain('LOG')
  // The answer holds an apostrophe and double quotes, so it arrives whole only if callInPage
  // quotes its arguments for a script.
  view.handle.injectJavaScript(callInPage('awaitPostMessage', 'question-1', 'resolve', 'It\'s a "fine" day'))
  view.handle.injectJavaScript('tell("ANSWER", get("answer").value)')
  expect(await view.message('ANSWER')).toMatchObject({
    content: 'question-1, resolve: It\'s a "fine" day',
  })
})

test('players in a text that was touched start anew when the reader leaves, and advertisements stay', async () => {
  // The content is put in as an expression that the page evaluates when it posts: '++loads' counts
  // on with each message.
  const tell = (type: string, content: string) =>
    `ReactNativeWebView.postMessage(JSON.stringify({ type: '${type}', content: ${content} }))`
  // The embedded player's messages raise the count, so a higher number shows that it has started
  // anew. The other frame has no address and gets its text by script: loading it again would lose
  // the word.
  const html = `<p>Touched</p><iframe src="${inject('pages')}/services/post.html" allowfullscreen></iframe>
    <iframe id="advert"></iframe><script>
      let loads = 0
      onmessage = () => ${tell('LOADS', '++loads')}
      document.getElementById('advert').contentDocument.body.textContent = 'Tea'
    </script>`
  const view = await showPage(BaseWebView, { source: { html, folders: [] } })
  await view.loaded()
  await view.page().getByText('Touched').click()
  const { content: before } = await view.message('LOADS')
  view.handle.pauseMedia()
  await vi.waitFor(async () => expect((await view.message('LOADS')).content).toBeGreaterThan(Number(before)))
  view.handle.injectJavaScript(
    tell('ADVERT', "document.getElementById('advert').contentDocument.body.textContent"),
  )
  expect(await view.message('ADVERT')).toMatchObject({ content: 'Tea' })
})

test('an owner can decide about all links', async () => {
  // The owner's answer is returned before followLink is asked, so even a command of the app never
  // reaches onLocal.
  const onShouldStartLoadWithRequest = vi.fn(() => false)
  const onLocal = vi.fn()
  const view = await showPage(BaseWebView, {
    source: { uri: SPEAKING },
    onShouldStartLoadWithRequest,
    onLocal,
  })
  await view.loaded()
  view.handle.injectJavaScript("get('command').click()")
  await vi.waitFor(() => expect(onShouldStartLoadWithRequest).toHaveBeenCalledOnce())
  expect(onLocal).not.toHaveBeenCalled()
})

test('a load that comes to a halt is told, and its end too', async () => {
  // Only these two are faked; everything else in the browser keeps its real pace, so the page can
  // still be fetched and drawn.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const view = await showPage(BaseWebView, {
    source: { uri: `${inject('paper')}/app/endpoint.php?action=login&pSetup=sample.login=late` },
  })
  const indicators = () => view.element.querySelectorAll('[role=progressbar]').length
  // The halt timer starts anew with each progress and runs for 5000 ms: nothing is told after
  // 4900, and 100 more bring an onLoadEnd without a state. That is no end, so the indicator stays.
  vi.advanceTimersByTime(4900)
  expect(view.loads).toEqual([])
  vi.advanceTimersByTime(100)
  expect(view.loads).toEqual([undefined])
  expect(indicators()).toBe(1)
  vi.useRealTimers()
  view.handle.stopLoading()
  await view.loaded()
  // The halt holds place 0, so the state of the real end comes second.
  expect(view.loads[1]).toMatchObject({ loading: false })
  await vi.waitFor(() => expect(indicators()).toBe(0))
})

test('over a page that lacks only a picture turns no wheel', async () => {
  // The picture is held back for longer than the poll below lasts, so the wheel can only go
  // because the page is readable. With a progressType of 'bar' the indicator would wait for a
  // progress of 1.
  const picture = `${inject('paper')}/test/bytes?length=9&wait=25000`
  const html = `<p>There is something to read.</p><img src="${picture}" width="90" height="90">`
  const view = await showPage(BaseWebView, { source: { html, folders: [] } })
  const indicators = () => view.element.querySelectorAll('[role=progressbar]').length
  expect(indicators()).toBe(1)
  await expect.poll(indicators, { timeout: 20_000 }).toBe(0)
  // Halts leave undefined in the list and may occur here; a state would mean that the load had
  // ended after all.
  expect(view.loads.filter(Boolean)).toEqual([])
})

test('a page that comes in place of a silent one has time of its own', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const uri = `${inject('paper')}/app/endpoint.php?action=login&pSetup=sample.login=late`
  const view = await showPage(BaseWebView, { source: { uri }, onMissing: vi.fn() })
  // 7000 of the 8000 are used up when the source changes. The 2000 that follow make 9000, so a
  // timer left over from the first page would fire, stop the new load and leave a state in loads.
  vi.advanceTimersByTime(7000 * patience.factor)
  await view.redraw({ source: { uri: `${uri}&again` }, onMissing: undefined })
  vi.advanceTimersByTime(2000 * patience.factor)
  expect(view.loads.filter(Boolean)).toEqual([])
})

test('nobody is taken from a page without our bridge while he types there', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const isTyping = vi.spyOn(Keyboard, 'isVisible').mockReturnValue(true)
  const onMissing = vi.fn()
  const uri = `${inject('paper')}/app/endpoint.php?action=login&pSetup=sample.login=late`
  await showPage(BaseWebView, { source: { uri }, onMissing })
  // The timer runs out at 8000, finds the keyboard open and starts again, now due at 16000. The
  // next 8000 lead to 17000, past that point, and the owner is told once, since no further timer
  // is set.
  vi.advanceTimersByTime(9000 * patience.factor)
  expect(onMissing).not.toHaveBeenCalled()
  isTyping.mockReturnValue(false)
  vi.advanceTimersByTime(8000 * patience.factor)
  expect(onMissing).toHaveBeenCalledOnce()
})

test('nor with a keyboard of his own, of which the app hears nothing', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const onMissing = vi.fn()
  const view = await showPage(BaseWebView, { source: { uri: 'data:text/html,<input>' }, onMissing })
  await view.loaded()
  await view.page().getByRole('textbox').click()
  await userEvent.keyboard('m')
  vi.advanceTimersByTime(9000 * patience.factor)
  expect(onMissing).not.toHaveBeenCalled()
  // The browser ends this state by its own clock, which the fake timers don't move.
  vi.spyOn(navigator.userActivation, 'isActive', 'get').mockReturnValue(false)
  vi.advanceTimersByTime(8000 * patience.factor)
  expect(onMissing).toHaveBeenCalledOnce()
})

test.each(['android', 'ios'] as const)('on %s each page gets the paper’s headers, once', async system => {
  setLaunchSettings({ system })
  await openPaper(inject('paper'), 'sample')
  const headers = { 'X-Reader': 'app' }
  getActivePSetup().webviewCustomHTTPHeaders = headers
  const fetched = vi.spyOn(window, 'fetch')
  let platform: WebViewHandle | undefined
  // BaseWebView has no way back among its methods, so the test needs the platform's handle.
  const innerRef = (webView: WebViewHandle) => {
    platform = webView
  }
  const view = await showPage(BaseWebView, { source: { uri: SPEAKING }, browser: true, innerRef } as never)
  await view.loaded()
  const follow = () => view.handle.injectJavaScript("get('link').click()")
  follow()
  await view.loaded(2)
  platform?.goBack()
  await view.loaded(3)
  follow()
  await view.loaded(4)
  const asked = fetched.mock.calls.filter(([url]) => String(url).includes('/pages/'))
  // Four loads, four requests: a page fetched twice, or once without the headers, would break the
  // comparison.
  expect(asked).toMatchObject([SPEAKING, ANSWERS, SPEAKING, ANSWERS].map(url => [url, { headers }]))
  expect(view.element.querySelectorAll('iframe')).toHaveLength(1)
  getActivePSetup().webviewCustomHTTPHeaders = {}
})

test('a site to which the paper’s page has led gets neither its secret headers nor its rights', async () => {
  await openPaper(inject('paper'), 'sample')
  // The pages' server answers under a foreign name, so the page is the same and only its address
  // makes it a stranger.
  setLaunchSettings({ sites: { 'https://foreign.example': inject('pages') } })
  getActivePSetup().webviewCustomHTTPHeaders = { 'X-Reader': 'app' }
  // Runs even when an expectation fails, so the headers can't reach a later test.
  onTestFinished(() => {
    getActivePSetup().webviewCustomHTTPHeaders = {}
  })
  const fetched = vi.spyOn(window, 'fetch')
  const onLocal = vi.fn()
  const own = `${inject('paper')}/pages/speaking.html`
  const view = await showPage(BaseWebView, {
    source: { uri: own },
    browser: true,
    kind: 'paperPage',
    onLocal,
  })
  await view.loaded()
  // SAID is posted after the click, so its arrival shows that the command was given, also where
  // nothing came of it.
  const command = () => view.handle.injectJavaScript('get("command").click(); tell("SAID", 1)')
  command()
  await vi.waitFor(() => expect(onLocal).toHaveBeenCalledOnce())
  view.handle.injectJavaScript('window.open("https://foreign.example/pages/speaking.html")')
  await view.loaded(2)
  // Otherwise the SAID of the first page could be taken for that of the second.
  view.messages.length = 0
  command()
  await view.message('SAID')
  await pause(100)
  expect(onLocal).toHaveBeenCalledOnce()
  const withHeaders = fetched.mock.calls.filter(([, options]) => options?.headers)
  expect(withHeaders.map(([url]) => url)).toEqual([own])
})

test('the page of a stranger’s paper can only be closed once the reader has left that', async () => {
  const server = inject('paper')
  await openPaper(server, 'sample')
  // Another name for the same machine makes this a paper of another server. The visit has to begin
  // before the view is made, which notes the active setup as its own.
  await visit({ pSetup: 'visited', server: server.replace('127.0.0.1', 'localhost') })
  const asked: string[] = []
  const onLocal = ({ domain }: UrlSegments) => asked.push(domain)
  const view = await showPage(BaseWebView, { source: { uri: SPEAKING }, kind: 'paperPage', onLocal })
  await view.loaded()
  const ask = () => view.handle.injectJavaScript(`open('local://returnFromLogin'); get('command').click()`)
  ask()
  await expect.poll(() => asked).toEqual(['returnFromLogin', 'closeOptionPage'])
  await endVisit()
  ask()
  // The first two entries are from before the visit ended. Of the new pair #mayAsk refuses
  // returnFromLogin and lets the closing command through.
  await expect.poll(() => asked.slice(2)).toEqual(['closeOptionPage'])
})

test('an owner is told of each web page that loads in place, wherever it was led', async () => {
  const told: string[] = []
  const redirect = `${inject('paper')}/test/redirect?to=${encodeURIComponent(SPEAKING)}`
  const view = await showPage(BaseWebView, {
    source: { uri: redirect },
    browser: true,
    onLoading: ({ baseUrl }) => told.push(baseUrl),
  })
  await view.loaded()
  view.handle.injectJavaScript("get('letter').click()")
  await view.loaded(2)
  // The load starts with the address asked for and ends with the one that answered, so a redirect
  // is told twice, the first time without its query. An address that stays the same isn't told
  // again.
  expect(told).toEqual([`${inject('paper')}/test/redirect`, SPEAKING, ANSWERS])
})

test('a drawn page stays as it is until something else is to be seen', async () => {
  const view = await showPage(BaseWebView, { source: { html: '<p>Text', folders: [] }, style: { margin: 1 } })
  await view.loaded()
  // Equal values in new objects and a new handler are no reason to draw again;
  // shouldComponentUpdate compares by content and leaves handlers out.
  await view.redraw({ source: { html: '<p>Text', folders: [] }, style: { margin: 1 }, onLocal() {} })
  await view.handle.setNativeID('article_1')
  expect(view.element.querySelector('#article_1 iframe')).not.toBeNull()
  expect(view.handle.getNativeID()).toBe('article_1')

  const selection = async () => {
    view.handle.injectJavaScript(
      'ReactNativeWebView.postMessage(JSON.stringify({ type: "SELECT", content: getComputedStyle(document.body).userSelect }))',
    )
    // Removes the answer of the call before, which would be read again.
    view.messages.length = 0
    return (await view.message('SELECT')).content
  }
  EventRegister.emit('SWIPER_SCROLL_BEGIN')
  expect(await selection()).toBe('none')
  EventRegister.emit('SWIPER_SCROLL_END')
  expect(await selection()).toBe('auto')
  expect(view.loads).toHaveLength(1)

  await view.redraw({ source: {} })
  expect(view.element.querySelector('iframe')).toBeNull()
})

test.each([
  [true, 300],
  [false, 600],
])(
  'with enableKeyboardResize %s, a page is %i high over the keyboard',
  async (enableKeyboardResize, height) => {
    // Has to precede showPage, as the component adds its listeners when it mounts; tell then calls
    // them by hand.
    const listen = vi.spyOn(Keyboard, 'addListener')
    const view = await showPage(BaseWebView, { source: { html: 'Text', folders: [] }, enableKeyboardResize })
    const tell = (event: string, screenY: number) => {
      for (const [name, listener] of listen.mock.calls)
        if (name === event) listener({ endCoordinates: { screenY } } as never)
    }
    const shown = () => view.element.querySelector('iframe')?.clientHeight
    tell('keyboardDidShow', 300)
    await vi.waitFor(() => expect(shown()).toBe(height))
    // The position is ignored on hiding: the limit is lifted, and the page regains its 600.
    tell('keyboardDidHide', 915)
    await vi.waitFor(() => expect(shown()).toBe(600))
  },
)
