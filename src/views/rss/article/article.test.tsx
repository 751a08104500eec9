/*
 * Draws the article screen in a real browser and checks what a reader would notice there: his
 * place in the text, swipes, the menu, advertisements, the voice and the strip under the text.
 * Nearly all of it goes through `open`, which renders the screen with a stubbed navigation, sends
 * the focus event and waits until the article in view has told its text. The helpers it returns
 * swipe, turn, cover or close that one screen. The articles are iframes that load, measure and
 * report in their own time, so results are mostly polled for.
 */
import { createRef } from 'react'
import { Text, View } from 'react-native'
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { drag } from '../../../../tools/touch'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { links } from '../../../host/links/Links'
import { TestVoice } from '../../../host/speech/testVoice'
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import { ARTICLE_READ_ANALYTICS_COOL_DOWN } from '../../../lib/analytics/analyticsNames'
import { EventRegister } from '../../../lib/core/EventRegister'
import {
  getActivePSetup,
  getAudio,
  getRssIndexManager,
  getUserSettings,
  strings,
} from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import { Resource, ResourceType } from '../../../lib/news/content/Resource'
import { sendToAnalytics } from '../../../lib/news/sendToAnalytics'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { OptionalPackages } from '../../../lib/utils/OptionalPackages'
import { newsItem } from '../layouts/testItems'
import { ArticleScreen } from './ArticleScreen'
import { CustomEmbedWebView } from './embed/CustomEmbedWebView'

// With `spy` the real function still runs while its calls are recorded, and the test of what
// counts as read takes its titles from them.
vi.mock(import('../../../lib/news/sendToAnalytics'), { spy: true })

/**
 * Both the height of the box that `open` draws and the one the device is said to have.
 */
const HEIGHT = 700
const PICTURE = 'data:image/gif;base64,R0lGODlhAQABAIAAAP8AAP///yH5BAAAAAAALAAAAAABAAEAAAICRAEAOw=='
const paragraphs = Array.from(
  { length: 40 },
  (_, i) => `<p id="p${i}">Paragraph ${i}. ${'Night in Rome. '.repeat(20)}</p>`,
)
/** The place for an advertisement is one that can be found again. */
const MARK = '<div class="native_ad" width="300" height="0"></div>'
/**
 * One mark stands after paragraph 19 and one behind the last paragraph, so the places told for
 * them are the middle and the end of the text, in that order.
 */
const LONG_TEXT = [...paragraphs.slice(0, 20), MARK, ...paragraphs.slice(20), MARK].join('')

beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  await getRssIndexManager().init()
  await getUserSettings().init()
  // The same 400 by 700 that `open` draws at first, so that what is reckoned from the device
  // agrees with the box on the page.
  Object.assign(DeviceUtils, { screenDimensions: { width: 400, height: HEIGHT, isPortrait: true } })
  DeviceUtils.setSafeAreaFromScreenDimensions()
})
// Puts back what `vi.spyOn` has replaced, such as the window's timers in `holdReading`, before the
// next test begins.
afterEach(() => vi.restoreAllMocks())

/**
 * Without arguments it shows one long article. `item` is the article to begin with and has to be
 * one of `items`; `settings` go to the screen as route params.
 */
async function open(
  items = [newsItem({ title: 'Rome', html: LONG_TEXT })],
  item = items[0],
  settings: { adUnitId?: string } = {},
) {
  // One callback for each event name: a second registration for the same event would take the
  // place of the first.
  const listeners: Record<string, () => void> = {}
  const navigation = {
    addListener: (event: string, callback: () => void) => {
      listeners[event] = callback
      return () => {}
    },
    dispatch: vi.fn(),
    push: vi.fn(),
    pop: vi.fn(),
    navigate: vi.fn(),
    getState: () => ({ routes: [{ name: 'DrawerNavigator', state: { key: 'drawer' } }] }),
  }
  // Gives the helpers the screen's own `currentIndex` and `articlesRefs`, so they can tell which
  // article is in view without reading it off the page.
  const reader = createRef<ArticleScreen>()
  const draw = (width: number) => (
    <View style={{ width, height: HEIGHT }}>
      <ArticleScreen ref={reader} navigation={navigation} route={{ params: { items, item, settings } }} />
    </View>
  )
  const screen = await render(draw(400))
  // The stubbed navigation sends nothing by itself, so the screen has to be told that it is in
  // front.
  listeners.focus?.()
  const frame = () => screen.container.querySelector('iframe') as HTMLIFrameElement
  await expect.poll(frame).not.toBeNull()
  /** What the document of the article in view has told, with its title. */
  const readText = () => reader.current?.articlesRefs[reader.current.currentIndex]?.getInnerText() ?? ''
  // A full stop is the sign that the text has come, so whatever is opened must tell one. In the
  // film's test it comes from the message 'playing.'.
  await expect.poll(readText).toContain('.')
  return {
    navigation,
    frame,
    readText,
    // Also reaches articles that aren't in view; an index without an article gives an empty text.
    textOf: (index: number) => reader.current?.articlesRefs[index]?.getInnerText() ?? '',
    close: screen.unmount,
    /** Another screen opens above it, or goes. */
    cover: () => listeners.blur?.(),
    // Calls the same focus listener as the opening did, as when the screen above has gone.
    uncover: () => listeners.focus?.(),
    /** To the article beside the one in view. */
    async swipeTo(index: number) {
      // The finger goes from 30 to 350 for the article before, and from 350 to 30 for the one
      // after. There is one drag whatever the index, so only a neighbour can be asked for.
      const isBack = index < (reader.current?.currentIndex ?? 0)
      const [from, to] = isBack ? [30, 350] : [350, 30]
      // Frames that have only just come miss touches, though nobody is that quick.
      await pause(300)
      await drag([{ from: { x: from, y: 400 }, to: { x: to, y: 400 } }])
      // Returns only when the screen has taken over the new index, so a test may look at the new
      // article straight away.
      await expect.poll(() => reader.current?.currentIndex).toBe(index)
    },
    /** Under which others find the articles' web views. */
    names: () => reader.current?.articlesRefs.map(article => article?.getNativeID()),
    // Draws the same screen again in another width, so the articles stay mounted as they do when a
    // device is turned.
    turn: (width: number) => screen.rerender(draw(width)),
  }
}

/** What scrolls the text. */
function scrollerOf(frame: Element): Element {
  // Climbs from the parent upwards until an element scrolls by itself. If there were none, the
  // climb would run past the root and `getComputedStyle` would throw.
  const around = frame.parentElement as Element
  return getComputedStyle(around).overflowY === 'auto' ? around : scrollerOf(around)
}

test('the reader keeps his place when the letters grow and the device is turned, and the text stays whole', async () => {
  /** Where it is in the text, as the text tells after each change. */
  let mark = 0
  let end = 0
  // The text sends this each time its marks have moved; the first `top` is the mark in the middle,
  // the second the one at the end. They count from the top of the document, not of the screen.
  const listener = EventRegister.on('LOAD_NATIVE_ADS', ({ nativeAds }) => {
    ;[mark = 0, end = 0] = (nativeAds as { top: number }[]).map(({ top }) => top)
  })
  // Registered before anything can fail, so the listener goes even when an expectation doesn't
  // hold.
  onTestFinished(() => EventRegister.rm(listener))
  const { frame, turn } = await open()
  const scroller = scrollerOf(frame())
  // From the scroller's upper edge to the mark: with the frame at -1990, the mark at 2000 and the
  // scroller at 0 it is 10.
  const markOnScreen = () => frame().getBoundingClientRect().top + mark - scroller.getBoundingClientRect().top
  const height = () => frame().clientHeight
  await expect.poll(height).toBeGreaterThan(5000)
  await expect.poll(() => mark).toBeGreaterThan(2000)
  // Brings the mark to 10 pixels below the upper edge: a mark at 2400 scrolls the text by 2390.
  scroller.scrollTop += markOnScreen() - 10
  const rest = () => pause(600)
  await rest()
  expect(Math.abs(markOnScreen() - 10)).toBeLessThan(3)

  // Larger letters, then a narrower screen, then the first width again. Each sets the lines anew,
  // and the place is compared with the same 10 pixels every time, so small shifts can't add up
  // unseen.
  for (const change of [() => getUserSettings().toggleFontSize(), () => turn(250), () => turn(400)]) {
    const [before, place] = [height(), mark]
    await change()
    // Both the height and the mark must have changed clearly before anything is compared;
    // otherwise the old layout would pass the check by itself.
    await expect.poll(() => Math.abs(height() - before)).toBeGreaterThan(500)
    await expect.poll(() => Math.abs(mark - place)).toBeGreaterThan(200)
    await rest()
    // More room than the 3 pixels before the changes, as the lines around the mark have been
    // broken anew.
    expect(Math.abs(markOnScreen() - 10)).toBeLessThan(30)
    // The mark at the end lies inside the frame and less than 60 pixels above its lower edge:
    // nothing is cut off, and no large gap is left.
    expect(height() - end).toBeGreaterThanOrEqual(0)
    expect(height() - end).toBeLessThan(60)
  }
})

/** Holds back what happens once an article has been open long enough, until the test says that it has. */
function holdReading() {
  // The real functions are kept first, since the spies below need them and would otherwise call
  // themselves.
  const { setTimeout: wait, clearTimeout: end } = window
  const held = new Map<unknown, () => void>()
  vi.spyOn(window, 'setTimeout').mockImplementation(((...timer: Parameters<typeof wait>) => {
    // A real timer is begun for every call, so that the id is a genuine one. Those with the
    // reading delay are ended at once and their callback is held under that id; the others run as
    // usual.
    const id = wait(...timer)
    if (timer[1] !== ARTICLE_READ_ANALYTICS_COOL_DOWN) return id
    end(id)
    held.set(id, timer[0] as () => void)
    return id
  }) as typeof wait)
  // `delete` is true for a held callback, which is thereby dropped, just as a cleared timer
  // wouldn't run. Any other id goes to the real function.
  vi.spyOn(window, 'clearTimeout').mockImplementation(id => {
    if (!held.delete(id)) end(id)
  })
  // Runs what is still held and empties the map, so a second call runs only what was held since.
  return () => {
    for (const read of held.values()) read()
    held.clear()
  }
}

test('only what is read counts as read', async () => {
  // Calls from earlier tests would otherwise be counted here.
  vi.mocked(sendToAnalytics).mockClear()
  // Has to come before `open`, because the first article may begin its wait as soon as it is in
  // view.
  const timePasses = holdReading()
  const items = ['Rome', 'Oslo', 'Bern'].map(title => newsItem({ title, html: '<p>A text.</p>' }))
  const { close, swipeTo } = await open(items)
  const read = () => vi.mocked(sendToAnalytics).mock.calls.map(([event]) => event?.title)
  await swipeTo(1)
  await swipeTo(2)
  // Rome and Oslo were left before their time was up, so only Bern's callback is still held.
  timePasses()
  expect(read()).toEqual(['Bern'])

  await swipeTo(1)
  // Closing the screen ends Oslo's wait too, and the list stays as it was.
  await close()
  timePasses()
  expect(read()).toEqual(['Bern'])
})

test('an article’s own advertisement loads once the reader is there, and only once', async () => {
  // Each advertisement that loads shows this word, so counting the word counts the articles that
  // have loaded theirs.
  const ad = vi.spyOn(getAdsConfig(), 'getAdComponent').mockReturnValue(<Text>Ferries</Text>)
  const items = ['Rome', 'Oslo', 'Bern'].map(title => newsItem({ title, html: '<p>A text.</p>' }))
  const adUnitId = JSON.stringify({
    version: '2',
    items: [{ screen: 'article', type: 'web', position: 'top', id: 'https://a.example' }],
  })
  // Begins in the middle, with a neighbour on either side whose advertisement must not load yet.
  const { swipeTo } = await open(items, items[1], { adUnitId })
  const loaded = () => page.getByText('Ferries').elements().length
  await expect.poll(loaded).toBe(1)
  await swipeTo(2)
  await expect.poll(loaded).toBe(2)
  await swipeTo(1)
  // Oslo has kept its advertisement: coming back adds no third. The count is read at once, as
  // `swipeTo` has already waited for the article.
  expect(loaded()).toBe(2)
  expect(ad).toHaveBeenCalled()
})

test('a film that the reader leaves falls silent', async () => {
  // Muted, because browsers hold back films that start by themselves with sound; looped, because
  // reaching the end would also send a 'pause'.
  const film = `<video src="${inject('pages')}/tunnel.mp4" muted loop autoplay></video>`
  // The film's events are sent as if they were the article's text, so `textOf` gives the latest of
  // them.
  const tell = `<script>for (const type of ['playing', 'pause']) document.querySelector('video').addEventListener(type,
    () => ReactNativeWebView.postMessage(JSON.stringify({ type: 'INNER_TEXT', content: type + '.' })))</script>`
  const items = [
    newsItem({ title: 'Rome', html: film + tell }),
    newsItem({ title: 'Oslo', html: '<p>A text.</p>' }),
  ]
  // Set before `open`, so the web views are made with it.
  Object.assign(getActivePSetup(), { webviewAllowAutoplay: true })
  const { swipeTo, textOf } = await open(items)
  await expect.poll(() => textOf(0)).toContain('playing.')
  await swipeTo(1)
  await expect.poll(() => textOf(0)).toContain('pause.')
})

test('a swipe goes from text to text', async () => {
  const items = ['Rome', 'Oslo'].map(title => newsItem({ title, html: `<p>All about ${title}.</p>` }))
  const { readText, swipeTo } = await open(items, items[1])
  expect(readText()).toContain('All about Oslo.')
  await swipeTo(0)
  await expect.poll(readText).toContain('All about Rome.')
  // The title outside the frame has to have moved along with the text.
  await expect.element(page.getByRole('heading', { name: 'Rome' })).toBeInViewport()
})

test('who turns to the next article by a button goes on in its text, or by Enter to the one after it', async () => {
  await open(['Rome', 'Oslo', 'Bonn'].map(title => newsItem({ title, html: `<p>All about ${title}.</p>` })))
  const next = page.getByRole('button', { name: 'Next article' }).element() as HTMLElement
  // `click()` on an element doesn't move the focus, so the button gets it first, as it would from
  // a reader using keys.
  next.focus()
  next.click()
  // The focus has left the button for the new text, which is why Enter in the next step reaches
  // the article.
  await expect.element(page.getByRole('article', { name: 'Oslo' })).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByRole('article', { name: 'Bonn' })).toHaveFocus()
})

test('the last words of a text can be read beside its menu', async () => {
  const { frame } = await open()
  const menu = page.getByRole('button', { name: strings('btn_more') }).element()
  await expect
    .poll(() => {
      // The frame grows while its text is being measured, so each try scrolls to the end anew.
      const scroller = scrollerOf(frame())
      scroller.scrollTop = scroller.scrollHeight
      // Until the frame is higher than the screen this gives `false`, which `toBeLessThan` doesn't
      // accept, so the polling goes on instead of passing on a short, unfinished text.
      return frame().offsetHeight > HEIGHT && frame().getBoundingClientRect().bottom
    })
    .toBeLessThan(menu.getBoundingClientRect().top)
})

test('the bar of the voice leaves the article its menu', async () => {
  const voice = new TestVoice()
  await getAudio().init('en')
  await open()
  await getAudio().ttsStart('All about Rome.')
  // The text has to have reached the voice before the voice can be made to read it.
  await vi.waitFor(() => expect(voice.texts).toHaveLength(1))
  voice.read(1)
  await expect.element(page.getByRole('button', { name: strings('voice_stop') })).toBeVisible()
  // The click itself is the check: it would fail if the bar of the voice lay over the button.
  await page.getByRole('button', { name: strings('btn_more') }).click()
  await getAudio().ttsDestroy()
  // `restoreAllMocks` doesn't bring back stubbed globals, so that is done here.
  vi.unstubAllGlobals()
})

test.each([false, true])('on from the menu keys lead into the text, on a tablet: %s', async tablet => {
  // Comes before `open`, as the layout depends on it; the call without arguments afterwards takes
  // the setting back.
  setLaunchSettings({ tablet })
  onTestFinished(() => setLaunchSettings())
  await open()
  const menu = page.getByRole('button', { name: strings('btn_more') }).element()
  const text = page.getByRole('article').element()
  // The value is a set of bits: a text that comes after the menu gives exactly 4, while one inside
  // the menu would give 20.
  expect(menu.compareDocumentPosition(text)).toBe(Node.DOCUMENT_POSITION_FOLLOWING)
})

test('the picture moves up at half the speed of the text, and opens the gallery', async () => {
  const gallery = [{ url: PICTURE, action: 'image', caption: 'The ferry' }]
  const item = newsItem({ title: 'Rome', html: LONG_TEXT, image: PICTURE, gallery })
  const { frame, navigation } = await open([item])
  const caption = page.getByText('The ferry')
  await expect.element(caption).toBeVisible()
  const top = () => caption.element().getBoundingClientRect().top
  // The distance is taken from here, so the caption's own place on the screen doesn't matter.
  const start = top()
  scrollerOf(frame()).scrollTop = 100
  // The text has gone up by 100, the picture by half of that.
  await expect.poll(() => Math.round(top() - start)).toBe(-50)
  // Back to the top, so that the picture is in its first place again when it is clicked.
  scrollerOf(frame()).scrollTop = 0
  await page.getByRole('article').getByRole('button').first().click()
  // Compares the whole list of calls, so a second navigation from the same click would fail too.
  expect(navigation.navigate.mock.calls).toEqual([
    ['GalleryScreen', { items: gallery, category: 'Local', title: 'Rome', caller: 'feedora' }],
  ])
})

test('a byline opens a mail to everybody whose address it has', async () => {
  // Keeps the browser from really opening the mail, while the address is recorded.
  const opened = vi.spyOn(links, 'open').mockResolvedValue()
  await open([newsItem({ title: 'Rome', byline: 'Jane, jane@paper.media, and jo.b@a.example' })])
  await page.getByText('Jane, jane').click()
  // Names and the 'and' are left out and the two addresses joined by a comma; what follows the
  // question mark is left open.
  expect(opened).toHaveBeenCalledWith(expect.stringMatching(/^mailto:jane@paper\.media,jo\.b@a\.example\?/))
})

test('an item that is a page is shown as it is, and its letters are its own', async () => {
  const html = `${inject('pages')}/news/ferries.html`
  const { frame } = await open([newsItem({ title: 'Ferries.', html, actions: 'loadUrlInArticle' })])
  // The address itself is the source of the frame, where other items bring their markup.
  expect(frame().src).toBe(html)
  await page.getByRole('button', { name: 'More' }).click()
  // Shows that the menu is open; only then does the missing 'Font size' mean anything.
  await expect.element(page.getByRole('button', { name: 'Share' })).toBeVisible()
  expect(page.getByRole('button', { name: 'Font size' }).elements()).toEqual([])
})

test('the page of top stories stands under the text', async () => {
  const stories = Object.assign(new Resource(), {
    type: ResourceType.TOP_STORY,
    value: `${inject('pages')}/news/top-stories.html`,
  })
  const { frame } = await open([
    newsItem({ title: 'Rome', html: '<p>All about Rome.</p>', resources: [stories] }),
  ])
  // Found by its address, since `frame` gives the first iframe, which is the article's.
  const below = () => document.querySelector('iframe[src*="top-stories"]')?.getBoundingClientRect()
  // Waits until the page has a height, as an empty frame could stand anywhere.
  await expect.poll(() => below()?.height).toBeGreaterThan(50)
  expect(below()?.top).toBeGreaterThanOrEqual(frame().getBoundingClientRect().bottom)
})

test('one network puts its advertisement into the article that is read', async () => {
  const placeAdInWebView = vi.fn()
  const Nativo = { NativoSDK: { placeAdInWebView } } as unknown as typeof OptionalPackages.modules.Nativo
  // In place before `open`, so the screen finds the module when it draws; taken out again at the
  // end, because the object is shared.
  OptionalPackages.modules.Nativo = Nativo
  onTestFinished(() => {
    OptionalPackages.modules.Nativo = undefined
  })
  const id = 'https://a.example/section'
  const ad = { screen: 'article', type: 'native', position: 'inside', provider: 'nativo', id }
  const items = ['Rome', 'Oslo'].map(title => newsItem({ title, html: `<p>All about ${title}.</p>` }))
  const { names, swipeTo } = await open(items, items[1], {
    adUnitId: JSON.stringify({ version: '2', items: [ad] }),
  })
  // Only the article in view bears the name by which the network finds its web view; the neighbour
  // has none yet.
  await expect.poll(names).toEqual([undefined, 'nativoMoapAdView'])
  // Before the first call `lastCall` is undefined, which becomes a harmless word without the
  // address in it.
  await expect.poll(() => String(placeAdInWebView.mock.lastCall)).toContain(id)
  await swipeTo(0)
  // The name has moved with the reader, and the article he left has one of its own, so the two
  // can't be mistaken for each other.
  await expect.poll(names).toEqual(['nativoMoapAdView', 'article_1'])
})

test('the strip that an article has put under itself is there while it is read, until the reader closes it', async () => {
  // The strip is drawn apart from the article screen, so the two can only meet through events.
  await render(<CustomEmbedWebView />)
  const withStrip = (title: string, height: number) => {
    const content = { embed: '<p>The next ferry</p>', height }
    const message = JSON.stringify({ type: 'SET_CUSTOM_EMBED', content })
    // The second `stringify` makes the message a string literal for the script. Its '<' are
    // written as escapes further down, so no tag in the strip can disturb the article's markup,
    // and the script reads them back as they were.
    const script = `ReactNativeWebView.postMessage(${JSON.stringify(message)})`
    return newsItem({ title, html: `<p>A text.</p><script>${script.replaceAll('<', '\\u003c')}</script>` })
  }
  const closeButton = page.getByRole('button', { name: 'Close' })
  // The height of the box around the close button, or undefined when there is no strip.
  const strip = () => closeButton.query()?.parentElement?.clientHeight
  const { close, cover, uncover, swipeTo, textOf } = await open([
    withStrip('Rome', 90),
    withStrip('Oslo', 60),
  ])
  await expect.poll(() => textOf(1)).toContain('A text.')
  // Oslo has loaded as well and asked for 60, but Rome is in view, so its 90 stands.
  expect(strip()).toBe(90)

  cover()
  await expect.poll(strip).toBeUndefined()
  uncover()
  await expect.poll(strip).toBe(90)

  await swipeTo(1)
  await expect.poll(strip).toBe(60)
  // Closes Oslo's strip alone: Rome's is there again on the way back, and Oslo's stays away on the
  // second visit.
  await closeButton.click()
  await swipeTo(0)
  await expect.poll(strip).toBe(90)
  await swipeTo(1)
  await expect.poll(strip).toBeUndefined()
  await swipeTo(0)
  await expect.poll(strip).toBe(90)
  await close()
  await expect.poll(strip).toBeUndefined()
})
