/*
 * Loads small pages into the view and checks that its height follows what they report. Scripts
 * injected through the handle change the page, and the tests then wait for the height to arrive,
 * since it comes back as a message. Besides growing and shrinking, they cover pages that can't be
 * measured, hidden views and measuring begun by the owner. The last two check questions from page
 * to app and the hook for the device's orientation.
 */
import { createRef } from 'react'
import { ScrollView, type ScrollViewInstance, View } from 'react-native'
import { expect, inject, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { drag } from '../../../../tools/touch'
import { EventRegister } from '../../../lib/core/EventRegister'
import { AutoHeightWebView } from './AutoHeightWebView'
import { asyncPostMessageFunctions } from './articleScripts'
import { callInPage } from './pageScripts'
import { showPage } from './testPages'
import { isPortraitNow } from './watchers'

/**
 * Without the body's margin, the content is exactly as high as the box.
 */
const boxOf = (height: number) =>
  `<!doctype html><body style="margin:0"><div id="box" style="height:${height}px"></div>`
const resize = (height: number) => `document.getElementById('box').style.height = '${height}px'`

test('a view follows its content up and down', async () => {
  const heights: number[] = []
  const view = await showPage(AutoHeightWebView, {
    source: { html: boxOf(900), folders: [] },
    defaultHeight: 50,
    onHeightChange: height => heights.push(height),
  })
  expect(view.handle.getHeight()).toBe(50)
  await vi.waitFor(() => expect(heights).toEqual([900]))
  view.handle.injectJavaScript(resize(400))
  await vi.waitFor(() => expect(heights).toEqual([900, 400]))
  expect(view.element.querySelector('iframe')?.clientHeight).toBe(400)
  // What the owner sets holds only until the page has told its own height again.
  view.handle.updateHeight(300)
  // The 300 is the owner's, so the view measures again after it and the page's 400 comes back.
  await vi.waitFor(() => expect(heights).toEqual([900, 400, 300, 400]))
  // With `true` the height passes for the page's own, and no new measuring follows to undo the
  // 200.
  view.handle.updateHeight(200, true)
  await vi.waitFor(() => expect(heights.at(-1)).toBe(200))
  view.handle.injectJavaScript(resize(512.7))
  // The view reads the message with `parseInt`, which would cut 512.7 to 512, so the page must
  // have rounded up before it posted.
  await vi.waitFor(() => expect(heights.at(-1)).toBe(513))
  view.handle.injectJavaScript(`document.getElementById('box').remove()`)
  // An empty page is a real answer: 0 is taken as a height like others.
  await vi.waitFor(() => expect(heights.at(-1)).toBe(0))
  view.handle.reload()
  await vi.waitFor(() => expect(heights.at(-1)).toBe(900))
  // The view keeps HEIGHT messages to itself and hands only other types on to the owner.
  expect(view.messages).toEqual([])
})

test('a page to which a link leads gets its own height', async () => {
  const view = await showPage(AutoHeightWebView, {
    source: { html: boxOf(900), folders: [] },
    kind: 'paperPage',
    browser: true,
  })
  await vi.waitFor(() => expect(view.handle.getHeight()).toBe(900))
  view.handle.injectJavaScript(`window.open('${inject('pages')}/pages/answers.html')`)
  await vi.waitFor(() => expect(view.handle.getHeight()).toBeLessThan(300))
})

test('nothing that is as high as the window makes a text grow without an end', async () => {
  // With 500 px beside a part as high as the window, each measuring would raise the next: a view
  // of 50 gives 550, which gives 1050, and so on.
  const rest = '<p style="height: 500px; margin: 0">'
  const texts = [
    `<div style="height: 100vh"></div>${rest}`,
    `<div style="min-height: calc(100vh - 60px)"></div>${rest}`,
    `<style>html, body { height: 100% }</style>${rest}`,
  ]
  const views: AutoHeightWebView[] = []
  // Each text is measured twice, as a whole page and by its element.
  for (const htmlContentId of ['', 'content'])
    for (const text of texts) {
      const source = { html: `<!doctype html><body><div id="content">${text}</div>`, folders: [] }
      const view = await showPage(
        AutoHeightWebView,
        { source, defaultHeight: 50, htmlContentId },
        webView => <ScrollView>{webView}</ScrollView>,
      )
      views.push(view.handle)
    }
  const heights = () => views.map(view => view.getHeight())
  let settled: number[] = []
  // Settled means that no height has changed for two seconds; until then the whole check is tried
  // again, for up to 40 seconds.
  await vi.waitFor(async () => {
    settled = heights()
    expect(Math.min(...settled)).toBeGreaterThanOrEqual(500)
    await pause(2000)
    expect(heights()).toEqual(settled)
  }, 40_000)
  expect(Math.max(...settled)).toBeLessThan(screen.height + 600)
  // Those that fill the window get the height of the screen.
  const [whole = 0, most = 0] = settled
  // The first two texts differ only in the 60 px taken off the window's height, so the same
  // difference must remain.
  expect(whole - most).toBe(60)
  expect(whole).toBeGreaterThan(900)
})

test('a page that can’t tell its height has room, and scrolls', async () => {
  const scroller = createRef<ScrollViewInstance>()
  const view = await showPage(
    AutoHeightWebView,
    { source: { uri: 'data:text/html,<body style="height:3000px">' } },
    webView => (
      <ScrollView ref={scroller}>
        {webView}
        <View style={{ height: 2000 }} />
      </ScrollView>
    ),
  )
  await view.loaded()
  // No default height is given, so at the end of loading the height is still 0, and a page that
  // can't be measured gets the fixed 500.
  await vi.waitFor(() => expect(view.element.querySelector('iframe')?.clientHeight).toBe(500))
  const rest = () => pause(300)
  await rest()
  await drag([{ from: { x: 200, y: 400 }, to: { x: 200, y: 300 } }])
  await rest()
  // The 2000 px below give the outer scroller room to move, so its 0 shows that the drag did not
  // reach it.
  expect(scroller.current?.scrollTop).toBe(0)
})

test('a hidden view keeps its height until it is shown', async () => {
  const view = await showPage(AutoHeightWebView, { source: { html: boxOf(900), folders: [] } })
  await vi.waitFor(() => expect(view.handle.getHeight()).toBe(900))
  // Without display the frame has no layout, and the recheck below could find no true height. The
  // 900 must outlast it, and the 500 arrive only once the view is shown.
  view.element.style.display = 'none'
  await pause(100)
  view.handle.injectJavaScript(resize(500))
  view.handle.recheckContentHeight()
  await pause(700)
  expect(view.handle.getHeight()).toBe(900)
  view.element.style.display = ''
  await vi.waitFor(() => expect(view.handle.getHeight()).toBe(500))
})

test('an owner can begin the measuring', async () => {
  const view = await showPage(AutoHeightWebView, {
    source: { html: boxOf(900), folders: [] },
    disableStartAutoHeightEvaluation: true,
  })
  await view.loaded()
  await pause(700)
  // No default and no measuring leave it at 0. The fixed height is not used either, since this
  // page could tell its own.
  expect(view.handle.getHeight()).toBe(0)
  view.handle.startHeightCheck()
  await vi.waitFor(() => expect(view.handle.getHeight()).toBe(900))
  view.handle.injectJavaScript(resize(400))
  await vi.waitFor(() => expect(view.handle.getHeight()).toBe(400))
  // It need not ask again when the document comes anew.
  view.handle.reload()
  // The load finds that measuring was already on, so it starts again although the owner's flag is
  // still set.
  await vi.waitFor(() => expect(view.handle.getHeight()).toBe(900))
})

test('a page asks and the app answers', async () => {
  const view = await showPage(AutoHeightWebView, {
    source: { html: `<script>${asyncPostMessageFunctions()}</script>`, folders: [] },
  })
  await view.loaded()
  // Answers that read as JSON or begin with a number arrive as values: "3 dogs" becomes 3, while
  // "yes" stays text. The one with quotes, a line break and a closing script tag must survive
  // being written into a script.
  const answers: [method: string, answer: unknown, heard: unknown][] = [
    ['resolve', 'true', true],
    ['resolve', 'false', false],
    ['resolve', 42, 42],
    ['resolve', '3 dogs', 3],
    ['resolve', '[1,"a"]', [1, 'a']],
    ['resolve', 'yes', 'yes'],
    ['resolve', 'it\'s\n</script> \\ "here"', 'it\'s\n</script> \\ "here"'],
    ['reject', 'no', 'Error: no'],
  ]
  for (const [method, answer, heard] of answers) {
    // Drops what the round before left, so that its ASK or HEARD can't be taken for this one's.
    view.messages.length = 0
    view.handle.injectJavaScript(`
      asyncPostMessage({ type: 'ASK', what: 1 })
        .catch(String)
        .then(content => emit({ type: 'HEARD', content }))`)
    const { asyncKey, ...question } = await view.message('ASK')
    expect(question).toEqual({ type: 'ASK', what: 1 })
    // An answer under another key must not settle the question; if it did, "lost" would be heard.
    view.handle.injectJavaScript(callInPage('awaitPostMessage', 'another', method, 'lost'))
    view.handle.injectJavaScript(callInPage('awaitPostMessage', asyncKey, method, answer))
    expect(await view.message('HEARD')).toEqual({ type: 'HEARD', content: heard })
  }
})

const Watcher = () => (isPortraitNow() ? 'upright' : 'lying')

test('components know how the device is held', async () => {
  const screen = await render(<Watcher />)
  expect(screen.container.textContent).toBe('upright')
  const landscape = { width: 800, height: 400, isPortrait: false, orientation: 'LANDSCAPE' }
  // Nothing else redraws the component, so the new text shows that the hook listens to the event.
  EventRegister.emit('ON_ORIENTATION_CHANGE', landscape)
  await vi.waitFor(() => expect(screen.container.textContent).toBe('lying'))
})
