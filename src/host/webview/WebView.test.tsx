/*
 * Runs whole web views in a real browser and judges them by the events they report and by what
 * their documents tell. A test draws a view with `showWebView`, waits for its loads to end, and
 * then acts on it through its handle or with real input. Documents answer through
 * `ReactNativeWebView.postMessage` with a type and a content, for which `message` waits by type.
 * Many tests run twice, on a page from another server and on the same markup as a text, since both
 * should look alike to the app. Whatever a test changes outside its view is mostly put back with
 * `onTestFinished`.
 */
import { expect, inject, onTestFinished, test, vi } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import { pause } from '../../../tools/pause.ts'
import { back } from '../back/Back.ts'
import { files } from '../files/Files.ts'
import { keys } from '../keys/Keys.ts'
import { setLaunchSettings } from '../launch/LaunchSettings.ts'
import { offline } from '../offline/Offline.ts'
import { touch } from '../touch/Touch.ts'
import bridge from './bridge.js?raw'
import { showWebView } from './testWebView.tsx'
import { expectTexts, type WebViewSource } from './WebView.tsx'

/**
 * Touches go through the browser's debugging protocol. Events made by a script are untrusted, and
 * the browser would neither scroll nor cancel a pointer because of them.
 */
const devtools = cdp() as unknown as { send(method: string, parameters?: object): Promise<unknown> }

const SPEAKING = `${inject('pages')}/pages/speaking.html`
const ANSWERS = `${inject('pages')}/pages/answers.html`
const HOSTILE = `${inject('pages')}/pages/hostile.html`
/** The same page as the paper's server has it, and as a text that the app shows. */
const FORMS: [form: string, source: WebViewSource][] = [
  ['page', { uri: SPEAKING }],
  ['text', { html: await (await fetch(SPEAKING)).text(), baseUrl: SPEAKING, folders: [] }],
]

test.each(FORMS)('a %s loads: start, progress, end', async (_, source) => {
  const view = showWebView({ source })
  await view.loaded()
  const state = { url: SPEAKING, canGoBack: false }
  // Messages are left out because the page sends some of its own accord. What remains is the same
  // for both forms: a text goes by its `baseUrl`, so it reports the address of the page.
  expect(view.events.filter(([name]) => name !== 'message')).toEqual([
    ['start', { ...state, loading: true }],
    ['state', { ...state, loading: true }],
    ...[0.1, 0.3, 0.7, 1].map(progress => ['progress', { progress }]),
    ['state', { ...state, loading: false }],
    ['end', { ...state, loading: false }],
  ])
})

test.each(FORMS)('scripts run in order around those of a %s', async (_, source) => {
  // The number of headings tells how much of the document is there when a script runs: none for
  // the script before the content, all four for those after it.
  const heads = 'document.querySelectorAll("h2").length'
  const view = showWebView({
    source,
    kind: 'paperPage',
    injectedJavaScriptBeforeContentLoaded: `var seen = ["before, " + ${heads}]`,
    injectedJavaScript: 'seen.push("after")',
    onLoadStart() {
      // Sent while the document is still loading, these have to wait: they find all four headings,
      // yet run ahead of `injectedJavaScript`. The broken one in the middle must not take the one
      // behind it along.
      view.handle.injectJavaScript(`seen.push("sent meanwhile, " + ${heads})`)
      view.handle.injectJavaScript('this is no script')
      view.handle.injectJavaScript('seen.push("sent behind a broken one")')
    },
  })
  await view.loaded()
  view.handle.injectJavaScript('tell("SEEN", seen)')
  const seen = ['before, 0', 'sent meanwhile, 4', 'sent behind a broken one', 'after']
  expect(await view.message('SEEN')).toEqual(seen)
})

test.each(FORMS)('a %s asks before it leads anywhere', async (form, source) => {
  const view = showWebView({ source })
  await view.loaded()
  const click = (id: string) => view.handle.injectJavaScript(`get('${id}').click()`)
  // The keys are ids of elements in the page. `click` is what a link gives, even when a script
  // presses it; `other` is what scripts and frames cause by themselves.
  const ways: Record<string, [url: string, navigationType: string]> = {
    command: ['local://closeOptionPage?from=speaking', 'click'],
    commandByScript: ['local://openTabHome', 'other'],
    commandByFrame: ['local://xc_scrollToPage?pageNumber=4', 'other'],
    login: ['local://returnFromLogin?password=blue%20sky%2Bsea', 'formsubmit'],
    // Texts have no origin of their own, and browsers tell such documents nothing.
    ...(form === 'page' && { commandByLocation: ['local://openTabLogin', 'other'] }),
    link: [ANSWERS, 'click'],
    newWindow: [ANSWERS, 'click'],
    newWindowByScript: [ANSWERS, 'other'],
    newWindowFirst: [ANSWERS, 'other'],
    buttonWithPlace: [ANSWERS, 'other'],
    hidden: [ANSWERS, 'click'],
    search: [`${ANSWERS}?word=bread%20%26%20butter&in=articles`, 'formsubmit'],
  }
  for (const [id, [url, navigationType]] of Object.entries(ways)) {
    click(id)
    // The id is passed as the message of the expectation, so that a failure names the way that
    // went wrong.
    await vi.waitFor(() => expect(view.asked(), id).not.toEqual([]))
    const asked = { url, mainDocumentURL: url, navigationType, sender: SPEAKING }
    expect(view.asked(), id).toMatchObject([asked])
    // `asked` reads from the recorded events. Without emptying them, the next round would find the
    // request of this one and not wait for its own.
    view.events.length = 0
  }

  // The listener has to be there before the click, as a jump within the page tells of itself only
  // once. Waiting for its answer also gives a wrong request time to arrive before the list is
  // found empty.
  view.handle.injectJavaScript(
    'addEventListener("hashchange", () => tell("PLACE", [document.querySelector(":target").id, scrollY > 0]))',
  )
  click('handled')
  click('place')
  expect(await view.message('PLACE')).toEqual(['end', true])
  expect(view.asked()).toEqual([])
})

test('links in drawings lead on, too, and out of the frame of an advertisement', async () => {
  // The address stands in single quotes because the whole drawing goes into the double quotes of
  // `srcdoc` as well.
  const drawing = `<svg><a xlink:href='${ANSWERS}'></a></svg>`
  const view = showWebView({
    source: { html: `${drawing}<iframe srcdoc="${drawing}"></iframe>`, folders: [] },
  })
  await view.loaded()
  // Links in drawings have no `click()`, so the event is made by hand. The one in the frame is
  // prevented from opening anything, and only the `_blank` that it has got by then is read. The
  // one in the document itself is followed, and has to be asked for.
  view.handle.injectJavaScript(`
    const press = link => link.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }))
    const link = document.querySelector('iframe').contentDocument.querySelector('a')
    link.addEventListener('click', event => event.preventDefault())
    press(link)
    ReactNativeWebView.postMessage(JSON.stringify({ type: 'TARGET', content: link.getAttribute('target') }))
    press(document.querySelector('a'))`)
  expect(await view.message('TARGET')).toBe('_blank')
  await vi.waitFor(() => expect(view.asked()).toMatchObject([{ url: ANSWERS }]))
})

test('what stays in a document is not asked for', async () => {
  const view = showWebView({
    source: {
      folders: [],
      html: `<script>const tell = type => ReactNativeWebView.postMessage(JSON.stringify({ type, content: 1 }))</script>
        <a href="javascript:tell('LINK', '100%')"></a>
        <form action="javascript:tell('FORM')"><button></button></form>
        <dialog open onclose="tell('DIALOGUE')"><form method="dialog"><button></button></form></dialog>`,
    },
  })
  await view.loaded()
  // The link and the first form have scripts as their addresses, and the second form only closes
  // its dialogue. The lone percent sign in the link is no valid escape: whoever decoded the
  // address with `decodeURIComponent` would get an exception instead of a message.
  view.handle.injectJavaScript(
    'for (const element of document.querySelectorAll("a, button")) element.click()',
  )
  for (const type of ['LINK', 'FORM', 'DIALOGUE']) await view.message(type)
  expect(view.asked()).toEqual([])
})

test.each(FORMS)('a %s reads nothing that the app keeps', async (_, source) => {
  // An empty answer proves something only if there was something to find. So local storage,
  // cookies, a database and the file system each get an entry before the document looks.
  localStorage.setItem('token', 'secret')
  await cookieStore.set('token', 'secret')
  await new Promise(resolve => {
    indexedDB.open('secrets').onsuccess = resolve
  })
  await (await navigator.storage.getDirectory()).getFileHandle('secret', { create: true })
  const view = showWebView({ source })
  expect(await view.message('SECRETS')).toEqual([])
})

test('the scripts of a text have a storage, which lasts as long as the text', async () => {
  // Storage keeps strings, so the number 1 comes back as '1', and a missing key gives null. The
  // cookie whose end lies in the past must not appear, while the other one is listed without its
  // attributes.
  const script = `localStorage.visits = 1
    localStorage.setItem('volume', 0.5)
    document.cookie = 'reader=7; path=/; max-age=60'
    document.cookie = 'gone=1; expires=Thu, 01 Jan 1970 00:00:00 GMT'
    const { length, visits } = localStorage
    const content = [Object.keys(localStorage), length, visits, localStorage.getItem('none'), document.cookie]
    ReactNativeWebView.postMessage(JSON.stringify({ type: 'KEPT', content }))`
  for (let time = 0; time < 2; time++) {
    const view = showWebView({ source: { html: `<script>${script}</script>`, folders: [] } })
    expect(await view.message('KEPT')).toEqual([['visits', 'volume'], 2, '1', null, 'reader=7'])
  }
})

test('players and posts in a text keep their origin; where the text itself leads, there is none', async () => {
  const post = `${inject('pages')}/services/post.html`
  const script = `onmessage = ({ origin }) =>
    ReactNativeWebView.postMessage(JSON.stringify({ type: 'ORIGIN', content: origin }))`
  const html = `<script>${script}</script><iframe src="${post}"></iframe>`
  const view = showWebView({ source: { html, folders: [] } })
  expect(await view.message('ORIGIN')).toBe(inject('pages'))

  const origins: string[] = []
  // The post reports to the window around it. As a frame in the text that is the text; once the
  // text has led its own frame there, it is this page, and the listener collects the origin.
  const onMessage = ({ data, origin }: MessageEvent) => data?.service === 'posts' && origins.push(origin)
  window.addEventListener('message', onMessage)
  onTestFinished(() => window.removeEventListener('message', onMessage))
  view.handle.injectJavaScript(`location.href = '${post}'`)
  // Documents without an origin have the string 'null' here, not the value.
  await vi.waitFor(() => expect(origins).toContain('null'))
})

test('a post comes that a component draws in a place of its own', async () => {
  // The frame is hard to find in two ways: it lies in a shadow tree, which `querySelector` on the
  // document doesn't enter, and 9000 pixels down, far out of sight.
  const html = `<div></div><script>
    onmessage = ({ data }) => ReactNativeWebView.postMessage(JSON.stringify({ type: 'POST', content: data.service }))
    document.querySelector('div').attachShadow({ mode: 'open' }).innerHTML =
      '<p style="height: 9000px"></p><iframe src="${inject('pages')}/services/post.html"></iframe>'
  </script>`
  const view = showWebView({ source: { html, folders: [] } })
  expect(await view.message('POST')).toBe('posts')
})

test.each(FORMS)('a %s and the app send each other texts and pictures', async (_, source) => {
  const view = showWebView({ source })
  await view.loaded()
  await view.page().getByText('A message').click()
  expect(await view.message('HELLO')).toBe('Good morning')
  // The app gets the message as the string that was sent, together with the address of the
  // document.
  expect(view.events.at(-1)).toEqual(['message', { data: expect.any(String), url: SPEAKING }])

  view.handle.postMessage({ text: 'Good morning to you' })
  expect(await view.message('HEARD')).toEqual({ text: 'Good morning to you' })
  const canvas = Object.assign(document.createElement('canvas'), { width: 30, height: 20 })
  canvas.getContext('2d')
  // The picture goes over as a blob, not as text. The page answers with its width and height,
  // which shows that it arrived whole.
  view.handle.postMessage(await new Promise(resolve => canvas.toBlob(resolve)))
  expect(await view.message('PICTURE')).toEqual([30, 20])
})

test('pages that may load in place do so, and the way back leads over each', async () => {
  const onShouldStartLoadWithRequest = () => true
  const view = showWebView({ source: { uri: SPEAKING }, onShouldStartLoadWithRequest })
  await view.loaded()
  // This runs in both pages, so it goes without the helpers of the first one.
  const click = (id: string) => view.handle.injectJavaScript(`document.getElementById('${id}').click()`)
  const shown = async (loads: number) => {
    await view.loaded(loads)
    return view.events.findLast(([name]) => name === 'end')?.[1]
  }
  click('link')
  expect(await shown(2)).toEqual({ url: ANSWERS, loading: false, canGoBack: true })
  // The link back to the first page counts as a further step, so the way is now speaking, answers,
  // speaking. The first `goBack` leads to the answers with one step left, the second to the
  // beginning, where `canGoBack` is false.
  click('back')
  expect(await shown(3)).toEqual({ url: SPEAKING, loading: false, canGoBack: true })
  view.handle.goBack()
  expect(await shown(4)).toEqual({ url: ANSWERS, loading: false, canGoBack: true })
  view.handle.goBack()
  expect(await shown(5)).toEqual({ url: SPEAKING, loading: false, canGoBack: false })

  // What a form posts goes out from the page itself, whatever the app thinks of links.
  view.draw({ onShouldStartLoadWithRequest: () => false })
  click('letter')
  expect(await shown(6)).toEqual({ url: ANSWERS, loading: false, canGoBack: true })
  view.handle.injectJavaScript(
    'ReactNativeWebView.postMessage(JSON.stringify({ type: "POSTED", content: document.body.innerText }))',
  )
  expect(await view.message('POSTED')).toContain('Dear editor')
})

test('a site whose pages lie elsewhere keeps its name for the app', async () => {
  const site = 'https://www.paper.example'
  // The view loads from the second address, but what the app is asked and told carries the first.
  // The last line of the test looks at the frame itself, where the real place has to stand.
  setLaunchSettings({ sites: { [site]: inject('pages') } })
  onTestFinished(() => setLaunchSettings())
  const view = showWebView({
    source: { uri: `${site}/pages/speaking.html` },
    onShouldStartLoadWithRequest: () => true,
  })
  await view.loaded()
  view.handle.injectJavaScript('get("link").click()')
  await view.loaded(2)
  expect(view.asked()).toMatchObject([{ url: `${site}/pages/answers.html` }])
  expect(view.events.at(-1)).toMatchObject(['end', { url: `${site}/pages/answers.html` }])
  expect(view.element.querySelector('iframe')?.src).toBe(ANSWERS)
})

test('a link that loads in place takes a step of the back key', async () => {
  const view = showWebView({ source: { uri: SPEAKING }, onShouldStartLoadWithRequest: () => true })
  await view.loaded()
  // A real click, because the app makes its steps in the history only after a touch. A click from
  // an injected script would be none.
  await view.page().getByText('Another page', { exact: true }).click()
  await view.loaded(2)
  const onBack = vi.fn(() => {
    view.handle.goBack()
    return true
  })
  onTestFinished(back.onBack(onBack))
  // The app makes its steps once the answer to the touch is drawn.
  await expect.poll(() => history.state?.backStep).toBeGreaterThan(0)
  // The system's way back, as opposed to `goBack` on the handle. It has to reach the handler
  // below, which then moves the view, and the first page counts as the third load.
  history.back()
  await view.loaded(3)
  expect(onBack).toHaveBeenCalledOnce()
})

test('a page without the bridge is shown, and ends its load', async () => {
  const view = showWebView({ source: { uri: `${inject('pages')}/no-such-page` } })
  await view.loaded()
  // Such a page can't say how far it is. So there are two steps of progress here, where a page
  // with the bridge brings four.
  expect(view.events.map(([name]) => name)).toEqual([
    'start',
    'state',
    'progress',
    'progress',
    'state',
    'end',
  ])
})

test('one view of an advertisement is one request for its page', async () => {
  const fetched = vi.spyOn(window, 'fetch')
  onTestFinished(() => fetched.mockRestore())
  const uri = `${inject('pages')}/advertisement.html`
  const view = showWebView({ source: { uri }, kind: 'advertisement' })
  await view.loaded()
  // The frame requests the page itself. A `fetch` of the same address, for instance to see whether
  // it can be reached, would be a second request and count as another view.
  expect(fetched.mock.calls.map(([address]) => String(address))).not.toContain(uri)
})

test('a page without the bridge scrolls, though the one that has led to it may not', async () => {
  const view = showWebView({ source: { uri: SPEAKING }, scrollEnabled: false })
  await view.loaded()
  const frame = view.element.querySelector('iframe')
  expect(frame?.scrolling).toBe('no')
  // The form is sent to an address where there is no bridge. The ban on scrolling belongs to the
  // page before: one that can't speak with the app has to stay readable by itself.
  view.handle.injectJavaScript(`get('letter').form.action = '/no-such-page'; get('letter').click()`)
  await view.loaded(2)
  expect(frame?.scrolling).not.toBe('no')
})

test.each([
  ['is told to', view => view.handle.pauseMedia()],
  [
    'goes out of sight',
    view => {
      view.element.style.display = 'none'
    },
  ],
] satisfies [when: string, act: (view: ReturnType<typeof showWebView>) => void][])(
  'what plays in a page without the bridge stops when it %s',
  async (_, act) => {
    // Filled by the film, and read only at its end: what counts is whether it played or paused
    // last.
    const told: unknown[] = []
    // The app sends some to itself.
    const onMessage = ({ data, source }: MessageEvent) => source !== window && told.push(data)
    window.addEventListener('message', onMessage)
    onTestFinished(() => window.removeEventListener('message', onMessage))
    // The page has no bridge, so the film reports to the window around it through its own event
    // attributes. It is muted because browsers may refuse to start a film with sound before
    // anybody has touched the page.
    const tell = (event: string) => `on${event}="parent.postMessage('${event}', '*')"`
    const film = `<video src="${inject('pages')}/tunnel.mp4" muted loop autoplay ${tell('playing')} ${tell('pause')}>`
    const view = showWebView({
      source: { uri: `data:text/html,${encodeURIComponent(film)}` },
      mediaPlaybackRequiresUserAction: false,
    })
    await vi.waitFor(() => expect(told.at(-1)).toBe('playing'))
    act(view)
    await vi.waitFor(() => expect(told.at(-1)).toBe('pause'))
  },
)

test('a server out of reach is an error, then the end of the load', async () => {
  const view = showWebView({ source: { uri: 'http://127.0.0.1:9/' } })
  await view.loaded()
  const names = view.events.map(([name]) => name)
  // The order matters: whoever waits for the end of a load can rely on having heard of the error.
  // The end carries it too.
  expect(names.filter(name => name === 'error' || name === 'end')).toEqual(['error', 'end'])
  expect(view.events.at(-1)?.[1]).toMatchObject({ error: expect.any(String) })
  // A good page in the same view shows that the error doesn't stick to the loads that follow.
  view.draw({ source: { uri: `${inject('pages')}/no-such-page` } })
  await view.loaded(2)
  expect(view.events.at(-1)?.[1]).not.toHaveProperty('error')
})

test('a page that has failed doesn’t keep the focus when it is touched: Escape would lead nowhere', async () => {
  const view = showWebView({ source: { uri: 'http://127.0.0.1:9/' } })
  await view.loaded()
  // The window must have the focus first, or it could not lose it. Its `blur` is the sign that the
  // press has reached the frame and taken the focus along.
  window.focus()
  const onBlur = vi.fn()
  window.addEventListener('blur', onBlur)
  onTestFinished(() => window.removeEventListener('blur', onBlur))
  // A frame that has only just come misses presses, though nobody is that quick.
  await vi.waitFor(async () => {
    await userEvent.click(view.element.querySelector('iframe') as Element, { position: { x: 50, y: 50 } })
    expect(onBlur).toHaveBeenCalled()
  })
  // The failed page can't hand on any keys, so the focus has to come back to the app by itself.
  await vi.waitFor(() => expect(document.activeElement).toBe(document.body))
})

test('without a network a page is an error also where the browser doesn’t tell it', async () => {
  // Load events don't bubble, but they pass the document on their way down. Stopped there, they
  // never reach the frame, and the app doesn't learn that anything has loaded.
  const hide = (event: Event) => event.stopPropagation()
  document.addEventListener('load', hide, true)
  const { prototype } = HTMLIFrameElement
  // Without this property the browser looks like one that doesn't have it. The descriptor is kept
  // so that the property can be defined again exactly as it was.
  const mark = Object.getOwnPropertyDescriptor(prototype, 'credentialless') as PropertyDescriptor
  Reflect.deleteProperty(prototype, 'credentialless')
  onTestFinished(() => {
    document.removeEventListener('load', hide, true)
    Object.defineProperty(prototype, 'credentialless', mark)
  })
  const isOnline = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  onTestFinished(() => isOnline.mockRestore())
  const view = showWebView({ source: { uri: 'http://127.0.0.1:9/' } })
  await view.loaded()
  expect(view.events.at(-1)?.[1]).toMatchObject({ error: expect.any(String) })
})

test('a page that takes its time is no error, though its server answers no scripts and the network flickers', async () => {
  // For the first 1200 milliseconds all requests of scripts fail and the device claims to be
  // offline. Both are over long before the page answers after 4000, so neither sign alone may be
  // taken for a failure of the page.
  const fetched = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Refused'))
  const isOnline = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  const view = showWebView({ source: { uri: `${inject('paper')}/test/text?text=Here&wait=4000` } })
  await pause(1200)
  fetched.mockRestore()
  isOnline.mockRestore()
  await view.loaded()
  expect(view.events.at(-1)?.[1]).not.toHaveProperty('error')
})

test('a page that leads on to the app itself loses its origin there', async () => {
  const view = showWebView({ source: { uri: `${inject('pages')}/no-such-page` }, kind: 'paperPage' })
  await view.loaded()
  const frame = view.element.querySelector('iframe') as HTMLIFrameElement
  expect(frame.sandbox.contains('allow-same-origin')).toBe(true)
  // Opening an address under the frame's name loads it into that frame. This one has the app's own
  // origin, so with `allow-same-origin` it could reach into the app.
  window.open('/src/host/webview/bridge.js', frame.name)
  await vi.waitFor(() => expect(frame.sandbox.contains('allow-same-origin')).toBe(false))
  // The browser gives null for a document of another origin, which proves that the change of the
  // sandbox has taken effect on what is shown.
  await vi.waitFor(() => expect(frame.contentDocument).toBe(null))
})

test('with headers the page is fetched and shown as a text of the same place', async () => {
  const fetched = vi.spyOn(window, 'fetch')
  onTestFinished(() => fetched.mockRestore())
  const headers = { 'X-Reader': 'app' }
  const view = showWebView({ source: { uri: SPEAKING, headers } })
  await view.loaded()
  // A frame can't send headers of its own, so the page has to be fetched.
  expect(fetched).toHaveBeenCalledWith(SPEAKING, expect.objectContaining({ headers }))
  // Shown as a text it has no origin, yet its relative links still lead to where the page came
  // from.
  view.handle.injectJavaScript('tell("PLACE", [self.origin, get("link").href])')
  expect(await view.message('PLACE')).toEqual(['null', ANSWERS])
  // A page can have windows of its own, in which readers log in.
  view.draw({
    source: { uri: SPEAKING, headers: { ...headers, 'X-Visit': '2' } },
    injectedJavaScriptBeforeContentLoaded: `open = (...window) => tell('WINDOW', window)`,
  })
  await view.loaded(2)
  // The second source differs only in a header, and that is enough for a new load. A window with a
  // name and a size is not a way to another page: the page's own `open` gets all three arguments
  // unchanged, and the app isn't asked to follow.
  view.handle.injectJavaScript('open("card.html", "login", "width=300")')
  expect(await view.message('WINDOW')).toEqual(['card.html', 'login', 'width=300'])
})

test('a redirect to another server takes neither the headers nor the name of the page that was asked for', async () => {
  const fetched = vi.spyOn(window, 'fetch')
  onTestFinished(() => fetched.mockRestore())
  // A server that answers with a redirect to any address. The address is encoded so that its own
  // question mark and ampersands stay part of it.
  const gateway = (to: string) => `${inject('paper')}/test/redirect?to=${encodeURIComponent(to)}`
  const headers = { 'X-Reader': 'app' }
  const own = `${inject('paper')}/pages/speaking.html`
  // Calls and results of the spy have the same index. So this picks the answers to those requests
  // that carried headers, still as promises.
  const withHeaders = () =>
    fetched.mock.results.filter((_, call) => fetched.mock.calls[call]?.[1]?.headers).map(({ value }) => value)

  const inside = showWebView({ source: { uri: gateway(own), headers } })
  await inside.message('SECRETS')
  expect(inside.events.findLast(([name]) => name === 'message')?.[1]).toMatchObject({ url: own })
  // A redirect that isn't followed gives an answer with an empty address, for which its type is
  // listed instead. On the same server the headers do go along, so the final address has to be
  // among them.
  expect((await Promise.all(withHeaders())).map(answer => answer.url || answer.type)).toContain(own)

  fetched.mockClear()
  const outside = showWebView({ source: { uri: gateway(SPEAKING), headers } })
  await outside.message('SECRETS')
  expect(outside.events.findLast(([name]) => name === 'message')?.[1]).toMatchObject({ url: SPEAKING })
  const reached = (await Promise.all(withHeaders())).map(answer => answer.type)
  // Just one request had headers, and it ended at the redirect. The page on the other server was
  // reached by one without them.
  expect(reached).toEqual(['opaqueredirect'])
})

test('a page without an origin is a stranger, whatever address has led to it', async () => {
  // The address asked for lies on one server and redirects to another, where the page comes
  // without an origin. Nothing then vouches for where it is from, so its messages carry an empty
  // address and not the one that was asked for.
  const hidden = `${inject('paper')}/pages/speaking.html?without-origin`
  const view = showWebView({
    source: { uri: `${inject('pages')}/test/redirect?to=${encodeURIComponent(hidden)}` },
  })
  await view.message('SECRETS')
  expect(view.events.findLast(([name]) => name === 'message')?.[1]).toMatchObject({ url: '' })
})

test('whoever answers late knows whether the document that asked is still there', async () => {
  const view = showWebView({ source: { uri: SPEAKING }, onShouldStartLoadWithRequest: () => true })
  await view.loaded()
  // The returned function stays bound to the document of this moment. After the form has replaced
  // it the answer is false for good, while a new call watches the new document.
  const isThere = view.handle.watchDocument()
  expect(isThere()).toBe(true)
  view.handle.injectJavaScript('get("letter").click()')
  await view.loaded(2)
  expect(isThere()).toBe(false)
  expect(view.handle.watchDocument()()).toBe(true)
})

test.each([
  ['500 and nothing else', 'status=500', true],
  ['500 and a page that says so', 'status=500&text=Out+of+order', false],
])('a server that answers %s', async (_, query, isError) => {
  const view = showWebView({ source: { uri: `${inject('paper')}/test/text?${query}` } })
  await view.loaded()
  // The status alone doesn't decide: a server that sends a page about its trouble has something to
  // show, and only the empty answer is reported as an error.
  expect(view.events.some(([name]) => name === 'error')).toBe(isError)
})

test('another source takes the place of the old one; the same one in a new object does not', async () => {
  const text = (word: string) => ({
    html: `<script>ReactNativeWebView.postMessage('{"type":"${word}"}')</script>`,
    folders: [],
  })
  const view = showWebView({ source: text('OLD') })
  await view.loaded()
  // Equal content in a new object is what each drawing of a component brings. If that loaded anew,
  // OLD would be among the messages twice.
  view.draw({ source: text('OLD') })
  view.draw({ source: text('NEW') })
  view.handle.injectJavaScript('document.title = "lost with the old one"')
  await view.loaded(2)
  view.handle.reload()
  await view.loaded(3)
  const messages = view.events.filter(([name]) => name === 'message').map(([, event]) => event)
  // One OLD, then NEW from the new source and again from `reload`. The address is that of an empty
  // page because these texts have no `baseUrl`. Neither a new source nor a reload is a step to go
  // back.
  expect(messages).toEqual(
    ['OLD', 'NEW', 'NEW'].map(type => ({ data: `{"type":"${type}"}`, url: 'about:blank' })),
  )
  expect(view.events.at(-1)?.[1]).toMatchObject({ canGoBack: false })
})

test('a page that does not come can be given up', async () => {
  const late = `${inject('paper')}/app/endpoint.php?action=login&pSetup=sample.login=late`
  const view = showWebView({ source: { uri: late } })
  // The load must have begun, or there would be nothing to stop.
  await vi.waitFor(() => expect(view.events).not.toEqual([]))
  view.handle.stopLoading()
  // Giving up closes the load like any other, with the last progress, the state and the end, so
  // whoever shows a sign of loading can take it away.
  expect(view.events.map(([name]) => name).slice(-3)).toEqual(['progress', 'state', 'end'])
})

test('scripts in a document read the name that the app gives the browser', async () => {
  // The quotation marks would end a string too early if the name were put into a script as it is.
  const view = showWebView({ source: { uri: SPEAKING }, userAgent: 'Reader "1"' })
  await view.loaded()
  view.handle.injectJavaScript('tell("NAME", navigator.userAgent)')
  expect(await view.message('NAME')).toBe('Reader "1"')
})

// The text leads to a page that it makes itself. Its markup is written as a string into a script,
// so each `<` is escaped: a closing script tag within it would otherwise end the script around it.
// The third entry is the address under which messages may arrive: the bare origin for the page,
// and nothing for what the text has made.
test.each<[form: string, source: WebViewSource, sender: string]>([
  ['a page', { uri: HOSTILE }, inject('pages')],
  [
    'what a text leads to',
    {
      folders: [],
      html: `<script>location = URL.createObjectURL(new Blob([${JSON.stringify(await (await fetch(HOSTILE)).text()).replaceAll('<', '\\u003c')}], { type: 'text/html' }))</script>`,
      baseUrl: SPEAKING,
    },
    '',
  ],
])(
  'without a bridge %s can neither break the line to the app, nor speak for somebody else, nor type',
  async (_, source, sender) => {
    const onKey = vi.fn()
    onTestFinished(keys.on('down', onKey))
    const view = showWebView({ source })
    await view.message('FORGED')
    // The message itself gets through, but under the name that the browser vouches for, whatever
    // the page says about itself. Nor do its other attempts turn into requests to lead on or into
    // keys.
    expect(view.events.findLast(([name]) => name === 'message')?.[1]).toMatchObject({ url: sender })
    expect(view.asked()).toEqual([])
    expect(onKey).not.toHaveBeenCalled()
  },
)

test('a text waits for its room, which its scripts measure', async () => {
  const tell =
    'ReactNativeWebView.postMessage(JSON.stringify({ type: "WIDTH", content: document.body.offsetWidth }))'
  const view = showWebView({ source: { html: `<!doctype html><body><script>${tell}</script>`, folders: [] } })
  // Hidden right after it was drawn, the view has no width. The load goes on as far as 0.3 and has
  // to stop there.
  view.element.style.display = 'none'
  await vi.waitFor(() => expect(view.events).toContainEqual(['progress', { progress: 0.3 }]))
  // Time for a text that doesn't wait to run its script, which would then report a width of 0.
  await pause(200)
  view.element.style.display = 'flex'
  expect(await view.message('WIDTH')).toBe(384)
})

test('a text for which a frame was ready finds nothing of the one before', async () => {
  onTestFinished(expectTexts({}))
  // `timeOrigin` is the moment at which the document began. The rest is what an earlier text could
  // have left in the window: a variable, the window's name and the place to which it was scrolled.
  const look = `const seen = [performance.timeOrigin, typeof left, name, scrollY]
    ReactNativeWebView.postMessage(JSON.stringify({ type: 'SEEN', content: seen }))`
  // Each text leaves all three behind after it has looked, so that the next one would find them if
  // it got the same window.
  const leave = 'var left = name = "secret"; scrollTo(0, 900)'
  const html = `<!doctype html><body style="height:3000px"><script>${look}; ${leave}</script>`
  // On a busy machine the next one isn't ready each time.
  for (let ready = 0; ready < 2; ) {
    await pause(1000)
    const opened = Date.now()
    const view = showWebView({ source: { html, folders: [] } })
    const [began, ...found] = await view.message('SEEN')
    expect(found).toEqual(['undefined', '', 0])
    // Both times count from the same zero. A document that began before its view was opened was
    // made ready in advance, and only such rounds count, until there are two.
    if (began < opened) ready++
  }
})

test('a text that loads itself anew comes back, and is still known by its address', async () => {
  const html = '<script>ReactNativeWebView.postMessage(JSON.stringify({ type: "HERE", content: 1 }))</script>'
  const view = showWebView({ source: { html, baseUrl: SPEAKING, folders: [] } })
  await view.loaded()
  view.events.length = 0
  // What loads anew is the app's page for texts, as that is the address in the frame. It asks for
  // the text again, and the view has to give it together with its `baseUrl`.
  view.handle.injectJavaScript('location.reload()')
  await view.message('HERE')
  expect(view.events.find(([name]) => name === 'message')?.[1]).toMatchObject({ url: SPEAKING })
})

test('Back brings a text again that has led on by itself, but stays with none that always does', async () => {
  // The message marks each showing of the text. Half a second later it leads on without anybody's
  // touch, which is what would make it a trap for Back.
  const lead = `ReactNativeWebView.postMessage('{}'); setTimeout(() => { location.href = '${ANSWERS}' }, 500)`
  const view = showWebView({ source: { html: `<script>${lead}</script>`, folders: [] } })
  const leave = vi.fn(() => true)
  onTestFinished(back.onBack(leave))
  await view.loaded(2)
  view.events.length = 0
  // The first press brings the text again, which sends its message and leads on a second time: two
  // loads, one message, and the app's own handler stays out of it.
  await userEvent.keyboard('{Escape}')
  await view.loaded(2)
  expect(view.events.filter(([name]) => name === 'message')).toHaveLength(1)
  expect(leave).not.toHaveBeenCalled()
  // Once more would go on like this forever, so the second press leaves the view.
  await userEvent.keyboard('{Escape}')
  await vi.waitFor(() => expect(leave).toHaveBeenCalledOnce())
})

test('the system’s Back reaches the app also from a text that has the focus, each time', async () => {
  // It is no key to the document.
  const hideKeys = `addEventListener('keydown', event => event.stopImmediatePropagation(), true)`
  const view = showWebView({
    source: { html: '<button>Here</button>', folders: [] },
    injectedJavaScriptBeforeContentLoaded: hideKeys,
  })
  const leave = vi.fn(() => true)
  onTestFinished(back.onBack(leave))
  await view.loaded()
  await view.page().getByText('Here').click()
  // The second press matters as much as the first: the focus may still be in the document, and
  // whatever notices Back there must not be used up by one press.
  for (const presses of [1, 2]) {
    await userEvent.keyboard('{Escape}')
    await vi.waitFor(() => expect(leave).toHaveBeenCalledTimes(presses))
  }
})

test('a text whose frame was moved comes back', async () => {
  const html = '<script>ReactNativeWebView.postMessage(JSON.stringify({ type: "HERE", content: 1 }))</script>'
  const view = showWebView({ source: { html, folders: [] } })
  await view.message('HERE')
  view.events.length = 0
  const frame = view.element.querySelector('iframe') as HTMLIFrameElement
  // Appended anew, a frame loses its document, unlike with `moveBefore`. It starts from its
  // address again, in another window, and needs its text a second time.
  frame.parentElement?.append(frame)
  await view.message('HERE')
})

test('a web view listens to its own document alone', async () => {
  const view = showWebView({ source: { uri: SPEAKING } })
  await view.loaded()
  // The page sends this by itself. Once it has come, the number of events is expected to stand
  // still.
  await view.message('SECRETS')
  const before = view.events.length
  const { port1, port2 } = new MessageChannel()
  // A greeting in the form that a bridge uses, with a working line, but sent by the app's window.
  // The view may accept it only from the window of its own frame, so the text on the line isn't
  // heard.
  window.postMessage({ bridge: SPEAKING, hasEarlyScripts: true }, '*', [port2])
  port1.postMessage({ type: 'text', text: 'from elsewhere' })
  await pause(100)
  expect(view.events).toHaveLength(before)
})

test.each([
  ['reloads', 'location.reload()'],
  ['posts a form', 'get("letter").click()'],
])('a page that %s leaves no scripts to the one that follows', async (_, leave) => {
  const view = showWebView({ source: { uri: SPEAKING }, onShouldStartLoadWithRequest: () => true })
  await view.loaded()
  // A window's name outlasts the document in it. Here it holds a list of scripts, which the next
  // document must not take for those of the app and run.
  view.handle.injectJavaScript(`name = '["var left = true"]'; ${leave}`)
  await view.loaded(2)
  view.handle.injectJavaScript(
    'ReactNativeWebView.postMessage(JSON.stringify({ type: "LEFT", content: typeof left }))',
  )
  expect(await view.message('LEFT')).toBe('undefined')
})

test('a document leads away by the reader’s hand when he has just touched it, and not something of the app', async () => {
  // Asks twenty times a second without any touch, so that at each moment of the test there are
  // requests which must not pass for the reader's.
  const loop = 'setInterval(() => window.open("local://loop"), 50)'
  const html = `<button onclick="window.open('local://open')">Open</button><script>${loop}</script>`
  const view = showWebView({ source: { html, folders: [] } }, webView => (
    <>
      <button type="button" aria-label="Back" />
      {webView}
    </>
  ))
  // The tests themselves count as a person's touch.
  const touches = vi.spyOn(navigator, 'userActivation', 'get')
  touches.mockReturnValue({ isActive: false, hasBeenActive: true })
  await vi.waitFor(() => expect(view.asked().length).toBeGreaterThan(3))
  const byHand = () => view.asked().filter(({ isByHand }) => isByHand)
  expect(byHand()).toEqual([])
  touches.mockRestore()
  await view.page().getByText('Open').click()
  // Requests of the loop shortly after the touch can count as his too, as nobody can tell them
  // apart. So the list only has to contain the one from the button.
  await vi.waitFor(() => expect(byHand()).toContainEqual(expect.objectContaining({ url: 'local://open' })))
  // One touch covers what follows within 500 milliseconds of its first use. The loop uses it after
  // some 50 at the latest, so after 700 it is spent.
  await pause(700)
  view.events.length = 0
  // A touch on the app next to the document. The loop keeps asking, and none of its requests may
  // profit from it.
  await page.getByRole('button', { name: 'Back' }).click()
  await vi.waitFor(() => expect(view.asked().length).toBeGreaterThan(3))
  expect(byHand()).toEqual([])
})

test('pages obey no app but those that they know', async () => {
  const frame = document.createElement('iframe')
  onTestFinished(() => frame.remove())
  // The argument is the list of apps that the bridge may serve. The page of this test isn't on it,
  // so the bridge must not even put its object into the window.
  frame.srcdoc = `<script>(${bridge})(['https://reader.example'])</script>`
  document.body.append(frame)
  await new Promise(resolve => frame.addEventListener('load', resolve))
  expect(frame.contentWindow).not.toHaveProperty('ReactNativeWebView')
})

test('a page without a head speaks with the app, too', async () => {
  const frame = document.createElement('iframe')
  onTestFinished(() => frame.remove())
  // The script tag that closes itself is valid only because the page is XHTML. As such it also
  // gets no head from the parser where none is written, so the bridge can't count on one to hold
  // its scripts.
  const scripts = `<script src="${inject('paper')}/bridge.js"/><script>ReactNativeWebView.postMessage('here')</script>`
  const markup = `<html xmlns="http://www.w3.org/1999/xhtml"><body>${scripts}</body></html>`
  frame.src = `data:application/xhtml+xml,${encodeURIComponent(markup)}`
  const told = new Promise(resolve => {
    const onMessage = ({ source, ports: [line] }: MessageEvent) => {
      // The first message brings the line, and what the page sends comes over it. Setting
      // `onmessage` also opens the port; with `addEventListener` it would need `start()`.
      if (source === frame.contentWindow && line) line.onmessage = ({ data }) => resolve(data)
    }
    addEventListener('message', onMessage)
    onTestFinished(() => removeEventListener('message', onMessage))
  })
  // Only now, with the listener in place: the bridge may greet as soon as it runs.
  document.body.append(frame)
  expect(await told).toMatchObject({ text: 'here' })
})

test('texts show the pictures that lie in their own folders on the device, and no others', async () => {
  await offline.start()
  const folders = ['own', 'other'].map(name => `${files.directories.document}/${name}`)
  const images = folders.map(folder => `<img src="file://${folder}/dot.gif">`).join('')
  for (const folder of folders)
    await files.write(`${folder}/dot.gif`, 'R0lGODlhAQABAIAAAP///wAAACwAAAAAAQABAAACAkQBADs=', 'base64')
  // Both folders hold the same picture, but only the first is named as the text's own.
  const view = showWebView({ source: { html: images, folders: folders.slice(0, 1) } })
  await view.loaded()
  view.handle.injectJavaScript(
    `const content = Array.from(document.images, image => image.naturalWidth);
    ReactNativeWebView.postMessage(JSON.stringify({ type: "WIDTHS", content }))`,
  )
  // The picture is one pixel wide. One that could not be loaded has a natural width of 0.
  expect(await view.message('WIDTHS')).toEqual([1, 0])
})

test.each(FORMS)('keys pressed in a %s reach the app, but for what is typed there', async (_, source) => {
  const pressed: string[] = []
  for (const name of ['down', 'up'] as const)
    onTestFinished(keys.on(name, ({ keyCode }) => void pressed.push(`${name} ${keyCode}`)))
  const view = showWebView({ source })
  await view.loaded()
  // First the frame gets the focus, then the element within it. The answer READY comes after the
  // script that sets the focus, so no key is pressed too early. The list is emptied at the end for
  // the next call.
  const type = async (target: string, text: string, expected: string[]) => {
    view.handle.requestFocus()
    view.handle.injectJavaScript(`document.querySelector('${target}').focus()`)
    view.events.length = 0
    view.handle.injectJavaScript('ReactNativeWebView.postMessage(\'{"type":"READY","content":true}\')')
    await view.message('READY')
    await userEvent.keyboard(text)
    await vi.waitFor(() => expect(pressed).toEqual(expected))
    pressed.length = 0
  }
  await type('button', 'a{ArrowLeft}', ['down 29', 'up 29', 'down 21', 'up 21'])
  // The letter belongs to the field and isn't reported, neither down nor up. Escape types nothing,
  // so it reaches the app from there too.
  await type('input', 'a{Escape}', ['down 111', 'up 111'])
  // Shift is held down while the focus goes back to the app. The document won't hear its release,
  // so the app has to be told that the key is up, or it would count as pressed from then on.
  await type('button', '{Shift>}', ['down 59'])
  document.body.tabIndex = 0
  document.body.focus()
  await vi.waitFor(() => expect(pressed).toEqual(['up 59']))
  // Lets go of the real key, so that the tests that follow don't run with Shift held.
  await userEvent.keyboard('{/Shift}')
})

test.each([
  ['is too short to scroll', 100, true, 1, true],
  ['scrolls itself', 2000, true, 1, false],
  ['may not scroll', 2000, false, 1, true],
  ['lies where one finger scrolls nothing', 100, true, 2, false],
])('a finger on a document that %s', async (_, height, scrollEnabled, minPointers, scrollsAround) => {
  // Set by the `ref` as soon as the view is drawn, and used only after that.
  let around = null as unknown as HTMLElement
  const view = showWebView(
    {
      source: { html: `<body style="height:${height}px">`, folders: [] },
      scrollEnabled,
      style: { height: 300 },
    },
    webView => (
      <div
        ref={element => {
          if (element) around = element
        }}
        style={{ height: 500, overflow: 'auto' }}
      >
        {webView}
        <div style={{ height: 2000 }} />
      </div>
    ),
  )
  await view.loaded()
  // With 2 a single finger must not scroll the surroundings, so the finger on the document must
  // not do it in their name either.
  touch.setMinPointers(around, minPointers)
  await drawn(view)
  const interactions: string[] = []
  onTestFinished(touch.onInteraction(kind => interactions.push(kind)))
  // 150 pixels upwards. The browser keeps some of them to recognise the gesture, so more than 50
  // is enough as proof that the surroundings followed.
  await drag({ x: 50, from: 250, to: 100 })
  expect(around.scrollTop > 50).toBe(scrollsAround)
  // Whoever scrolls in the end, and even if nobody does, one finger is one interaction. Two would
  // mean that both the document and the view had reported it.
  expect(interactions).toHaveLength(1)
})

test.each([
  ['to its end, where the browser may not scroll', 'none', 'pointerup'],
  ['until the browser scrolls', 'auto', 'pointercancel'],
])('views around a document follow a finger on it %s', async (_, touchAction, end) => {
  const seen: [type: string, y: number][] = []
  const view = showWebView({ source: { html: '<!doctype html><p>Text', folders: [] }, scrollEnabled: false })
  view.element.style.touchAction = touchAction
  for (const type of ['pointerdown', 'pointermove', 'pointerup', 'pointercancel'] as const)
    view.element.addEventListener(type, ({ clientY }) => seen.push([type, Math.round(clientY)]))
  await view.loaded()
  await drawn(view)
  await drag({ x: 50, from: 250, to: 100 })
  expect(seen[0]).toEqual(['pointerdown', 250])
  expect(seen.at(-1)?.[0]).toBe(end)
  // With `none` the browser leaves the finger to the page until it is lifted, so the last move is
  // at the end of the way. With `auto` it takes the finger for scrolling, and the last thing heard
  // is the cancel.
  if (end === 'pointerup') expect(seen.at(-2)).toEqual(['pointermove', 100])
})

test('a finger on a document is as fast as it was, however late the app hears of it', async () => {
  const times: number[] = []
  const view = showWebView({ source: { html: '<!doctype html><p>Text', folders: [] }, scrollEnabled: false })
  view.element.style.touchAction = 'none'
  view.element.addEventListener('pointermove', ({ timeStamp }) => times.push(timeStamp))
  await view.loaded()
  await drawn(view)
  const start = Date.now()
  // The times given are 20 milliseconds apart, but each event is sent at least 100 after the one
  // before. The protocol counts in seconds, hence the division.
  const touch = async (type: string, time: number, ...touchPoints: object[]) => {
    await devtools.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: (start + time) / 1000 })
    await pause(100)
  }
  await touch('touchStart', 0, { x: 50, y: 50 })
  await touch('touchMove', 20, { x: 50, y: 100 })
  await touch('touchMove', 40, { x: 50, y: 150 })
  await touch('touchEnd', 40)
  // The moves are marked 20 and 40, which makes 20, within half a millisecond. Taken from the
  // arrival of the events it would be 100 or more, and the finger would seem five times slower.
  await expect.poll(() => (times.at(-1) ?? 0) - (times[0] ?? 0)).toBeCloseTo(20, 0)
})

/** With the rules for fingers that it has got: until then the browser goes by the old ones. */
async function drawn(view: ReturnType<typeof showWebView>) {
  // The first callback runs before the next drawing, the second one after it. So the answer comes
  // only when the document has been drawn with its present rules.
  view.handle.injectJavaScript(`requestAnimationFrame(() => requestAnimationFrame(() =>
    ReactNativeWebView.postMessage('{"type":"DRAWN","content":true}')))`)
  await view.message('DRAWN')
  await pause(100)
}

async function drag({ x, from, to }: { x: number; from: number; to: number }) {
  // The page of a test is a frame too, drawn smaller than it is.
  const scale = (window.frameElement?.getBoundingClientRect().width ?? innerWidth) / innerWidth
  // Without a place the list of touches is empty, as the protocol wants it when the last finger is
  // lifted.
  const move = (type: string, y?: number) =>
    devtools.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: y === undefined ? [] : [{ x: x * scale, y: y * scale }],
    })
  await move('touchStart', from)
  // Ten even steps: from 250 to 100 they go to 235, 220 and on to 100. About one comes with each
  // picture of the screen, since a single leap would be no believable swipe.
  for (let step = 1; step <= 10; step++) {
    await move('touchMove', from + ((to - from) * step) / 10)
    await pause(16)
  }
  await move('touchEnd')
  // Scrolling and the last events may still be under way when the finger is gone.
  await pause(300)
}
