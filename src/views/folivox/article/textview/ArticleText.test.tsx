/*
 * Runs `ArticleText` in a real browser with a sample paper, and checks what reaches the reader and
 * the voice when translations come late or fail, when the network goes or returns, and when theme,
 * size or scroll position change. `article` builds the story and `open` draws it in a scroller,
 * gathering each text that `onTextLoaded` reports. The length of that list also serves as proof
 * that a document was not loaded a second time. Translations, network state and advertisements are
 * replaced by spies, which are taken back after each test.
 */
import { createRef } from 'react'
import { Image, ScrollView, type ScrollViewInstance, View } from 'react-native'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { page as screenOf } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { issueDate } from '../../../../../sample-paper/issueDates'
import { pause } from '../../../../../tools/pause'
import { networkReturn } from '../../../../host/network/networkReturn'
import { offline } from '../../../../host/offline/Offline'
import { getAdsConfig } from '../../../../lib/ads/AdsConfig'
import { InStoryAd } from '../../../../lib/ads/InStoryAd'
import { GlobalConfig } from '../../../../lib/core/GlobalConfig'
import { getActivePSetup, getFolivoxConfig, getUserSettings, strings } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import { TranslationManager } from '../../../../lib/issues/translation/TranslationManager'
import { FolivoxDatabasesManager } from '../../../../lib/store/FolivoxDatabasesManager'
import { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { VelmoraFileUtils } from '../../../../lib/store/VelmoraFileUtils'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import { Css } from '../../../shared/css/Css'
import { AutoHeightWebView } from '../../../shared/webview/AutoHeightWebView'
import { newStory } from '../text/testStory'
import { ArticleText, type ArticleTextProps } from './ArticleText'

/**
 * The file name that `newStory` gives its first page, and so the folder in which pictures of that
 * page are kept.
 */
const PAGE = 'A01_0.pdf.0'

beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  // One test below sets this to "de" and does not set it back, so each test starts from the
  // paper's own language.
  getFolivoxConfig().currentTranslationLanguage = ''
})
afterEach(() => {
  vi.restoreAllMocks()
})

/** As many pictures as are given sizes, each with a caption. */
function article(text: string, ...pictures: string[]) {
  // Two empty lists of jumps make two articles that stand on their own. Without arguments
  // `newStory` would link three parts into one story.
  const { edition, first, parts } = newStory([], [])
  const folder = `${inject('paper')}/folivoxvol1/sample/smp/${issueDate(0)}/${PAGE}/img`
  const markup = pictures.map((size, i) => {
    const [width, height] = size.split('x')
    const picture = `<img src="${folder}/picture_${i + 1}.jpg" width="${width}" height="${height}" onload="void 0"/>`
    return `${picture}<p class="paragraph">Caption ${i + 1}</p>`
  })
  first.setHtml(`<p class="maintitle">Title</p>${markup.join('')}<p class="abody">${text}</p>`)
  parts[1]?.setHtml('<p class="abody">Another article</p>')
  const newspaper = new NewspaperIssue({ db_paper: 'smp', db_issue: edition.getIssue(), db_edition: 'Main' })
  newspaper.setEditionModel(edition)
  return { edition, newspaper, article: first, page: edition.getPages()[0] ?? expect.fail(), other: parts[1] }
}

async function open(given: ReturnType<typeof article>, more: Partial<ArticleTextProps> = {}) {
  // `other` is no prop of the component. It is there for tests that swap the article through
  // `redraw`.
  const { other, ...shown } = given
  const ref = createRef<ArticleText>()
  const scroller = createRef<ScrollViewInstance>()
  const texts: string[] = []
  const css = { defaultCss: '', customCss: '' }
  const draw = (changes: Partial<ArticleTextProps> = {}) => (
    <View style={{ width: more.defaultWidth ?? 400, height: 600 }}>
      <ScrollView ref={scroller}>
        <ArticleText
          {...{ ...shown, css, index: 0, defaultWidth: 400, defaultHeight: 600, isActive: () => true }}
          getScroller={() => scroller.current}
          onTextLoaded={(_, text) => texts.push(text)}
          {...{ ...more, ...changes, ref }}
        />
      </ScrollView>
    </View>
  )
  const screen = await render(draw())
  // Callers may rely on a first text having been reported. What they do afterwards shows up as
  // further entries in `texts`.
  await vi.waitFor(() => expect(texts).not.toEqual([]))
  return {
    ...screen,
    view: ref.current ?? expect.fail(),
    texts,
    // Each redraw starts again from the props given to `open`, so changes of an earlier redraw are
    // lost unless they are repeated. The outer view keeps its first width, too.
    redraw: (changes: Partial<ArticleTextProps>) => screen.rerender(draw(changes)),
    document: screenOf.frameLocator(
      screenOf.elementLocator(screen.container.querySelector('iframe') as Element),
    ),
  }
}

/** Each language's text comes when the test wants it. */
function translateByHand() {
  const asked: string[] = []
  const answers = new Map<string, (text?: string) => void>()
  vi.spyOn(TranslationManager, 'translate').mockImplementation((_, __, ___, language = '') => {
    asked.push(language)
    // The promise stays open until `answer` is called. The map holds one resolver for each
    // language, so a second request for the same language takes the place of the first.
    return new Promise(resolve => answers.set(language, resolve))
  })
  // Without a text the request ends as a failed translation. For a language that nobody has asked
  // for, nothing happens.
  const answer = (language: string, text?: string) => answers.get(language)?.(text)
  return { asked, answer }
}

test.each([
  ['another language', 'it', 'Un ponte'],
  ["the paper's own", '', 'A bridge'],
])('a late translation never replaces %s, chosen since', async (_, choice, shown) => {
  const { view, texts } = await open(article('A bridge'))
  const { asked, answer } = translateByHand()
  // Not awaited here, as it ends only after German has been answered further down.
  const german = view.initializeHtml('de')
  await view.initializeHtml(choice)
  answer('de', '<p class="abody">Eine Brücke</p>')
  // An answer given before its question would be lost, so the test waits until the second language
  // has been asked for. Going back to the paper's own text needs no translation, hence the
  // condition.
  if (choice) await vi.waitFor(() => expect(asked).toEqual(['de', choice]))
  answer(choice, `<p class="abody">${shown}</p>`)
  await german
  await vi.waitFor(() => expect(texts.at(-1)).toContain(shown))
  // Time enough for a wrong text to show.
  await pause(500)
  expect(view.getContentToPrint()).toContain(shown)
  expect(texts.join()).not.toContain('Brücke')
  // Besides the text, the view's own record must name the later choice, or a reader could be told
  // that German is shown.
  expect([view.isTranslated('de'), view.isTranslated(choice)]).toEqual([false, true])
})

test('a translation for which the text was built twice still arrives', async () => {
  const { view, texts } = await open(article('A bridge'))
  const { asked, answer } = translateByHand()
  const first = view.initializeHtml('de')
  // The second call returns while the translation is still open; otherwise this line would wait
  // forever, as the answer comes two lines later.
  await view.initializeHtml('de')
  expect(view.isTranslated('de')).toBe(false)
  answer('de', '<p class="abody">Eine Brücke</p>')
  await first
  await vi.waitFor(() => expect(texts.at(-1)).toContain('Brücke'))
  // Both builds share a single request.
  expect(asked).toEqual(['de'])
})

test('a script in an article reaches pictures of its own issue, and no others', async () => {
  const given = article('A bridge')
  const folderOf = (issue: string) =>
    `${FolivoxDatabasesManager.getNewspaperIssueDirectory('smp', issue)}${PAGE}`
  const [own, other] = [folderOf(given.newspaper.getIssue()), folderOf('20240101')]
  for (const folder of [own, other]) await VelmoraFileUtils.write(`${folder}/picture_1.jpg`, 'before')
  // The script names the other issue, yet the picture has to be saved in the folder of the
  // article's own issue.
  const picture = { paper: 'smp', issue: '20240101', filename: PAGE, image: 'picture_1.jpg' }
  given.article.setHtml(
    `<p class="abody">A bridge <img src="file://${other}/picture_1.jpg"/><img src="file://${own}/picture_1.jpg"/></p>
    <script>
      var content = ${JSON.stringify(picture)};
      content.base64 = btoa(document.images[0].src.slice(0, 5) + document.images[1].src.slice(0, 5));
      ReactNativeWebView.postMessage(JSON.stringify({ type: 'SAVE_IMAGE', content: content }))
    </script>`,
  )
  await open(given)
  const read = (folder: string) => VelmoraFileUtils.readFile(`${folder}/picture_1.jpg`)
  // The script saves the first five characters of both addresses. "file:" shows that the other
  // issue's picture was left as it was, "data:" that the article's own was read in. For the other
  // folder the content "before" must remain.
  await vi.waitFor(async () => expect(await read(own)).toBe('file:data:'))
  expect(await read(other)).toBe('before')
})

test('a post whose address leaves the protocol out comes, and a script runs though it has comments', async () => {
  const given = article('A bridge')
  // Cutting off "http:" leaves an address that starts with two slashes. The comment inside the
  // script matters as well: if the line breaks were lost, it would swallow the handler after it,
  // and the post's message would have no one to answer it.
  given.article.setHtml(
    `<p class="abody">A bridge</p><iframe src="${inject('pages').replace('http:', '')}/services/post.html"></iframe>
    <script>
      // Posts tell their height.
      onmessage = () => ReactNativeWebView.postMessage(JSON.stringify({ type: 'INNER_TEXT', content: 'A post' }))
    </script>`,
  )
  const { texts } = await open(given)
  await vi.waitFor(() => expect(texts).toContain('A post'))
})

test('a late translation of one article is not shown as another one', async () => {
  const given = article('A bridge')
  const { view, texts, redraw } = await open(given)
  const { answer } = translateByHand()
  const german = view.initializeHtml('de')
  await redraw({ article: given.other })
  answer('de', '<p class="abody">Eine Brücke</p>')
  await vi.waitFor(() => expect(texts.at(-1)).toContain('Another article'))
  // If the second article has asked for German too, its request now holds the place in the map and
  // ends here without a text. If not, the promise is settled already and this has no effect.
  answer('de')
  await german
  expect(texts.join()).not.toContain('Brücke')
})

test('while a translation server is silent the article is there, and the voice waits', async () => {
  getFolivoxConfig().currentTranslationLanguage = 'de'
  const { answer } = translateByHand()
  const { article: story, edition, newspaper, page } = article('A bridge')
  const [view, onTextLoaded] = [createRef<ArticleText>(), vi.fn()]
  const size = { defaultWidth: 400, defaultHeight: 600 }
  const props = { article: story, edition, newspaper, page, ...size, index: 0, onTextLoaded }
  const { getByText } = await render(
    <ArticleText {...props} ref={view} css={{ defaultCss: '', customCss: '' }} isActive={() => true} />,
  )
  await vi.waitFor(() => expect(view.current?.getText()).toContain('A bridge'))
  await expect.element(getByText(strings('str_translating_article'))).toBeVisible()
  // The empty text tells the listener that the article is there but not ready to be read aloud.
  // The paper's own text follows only once the translation has failed.
  expect(onTextLoaded.mock.calls).toEqual([[0, '']])
  answer('de')
  await expect.element(getByText(strings('err_translation'))).toBeVisible()
  expect(onTextLoaded.mock.calls.slice(1)).toEqual([[0, expect.stringContaining('A bridge')]])
})

test('a failed translation leaves the text, and says so until the next one', async () => {
  const { view, texts, getByText } = await open(article('A bridge'))
  const { answer } = translateByHand()
  const build = view.initializeHtml('de')
  answer('de')
  await build
  // The message has to outlast the build that failed; only the next build, here back to the
  // paper's own text, takes it away.
  await expect.element(getByText(strings('err_translation'))).toBeVisible()
  // The voice has waited for it.
  expect(texts).toEqual(Array(2).fill(expect.stringContaining('A bridge')))
  expect(view.getContentToPrint()).toContain('A bridge')
  await view.initializeHtml('')
  await expect.element(getByText(strings('err_translation'))).not.toBeInTheDocument()
})

test('what was seen online shows without a network: the picture above the text, and those in it', async () => {
  const given = article('A bridge', '600x472', '222x674', '100x90')
  const issue = FolivoxDatabasesManager.getNewspaperIssueDirectory('smp', given.edition.getIssue())
  await VelmoraFileUtils.mkdir(`${issue}${PAGE}`)
  const pathOf = (number: number) => `${issue}${PAGE}/picture_${number}.jpg`
  // Of the picture above the text, and damaged.
  await VelmoraFileUtils.write(pathOf(1), 'half')
  const online = await open(given, { header: true })
  await expect.element(online.getByText('Caption 1')).toBeVisible()
  expect(online.texts.join()).toContain('Caption 2')
  // The first picture is the largest and moves above the text with its caption, so its words are
  // not part of the text that is reported.
  expect(online.texts.join()).not.toContain('Caption 1')
  const isKept = async (number: number) =>
    (await VelmoraFileUtils.exists(pathOf(number))) &&
    (await VelmoraFileUtils.readFile(pathOf(number))) !== 'half'
  // Looking at the article online stores all three pictures, and the damaged copy of the first
  // must have been replaced, not merely found to exist.
  await vi.waitFor(async () => expect(await Promise.all([1, 2, 3].map(isKept))).toEqual([true, true, true]))
  await online.unmount()
  // With this copy gone, the offline message has a reason to appear, while the other two pictures
  // still come from the device.
  await VelmoraFileUtils.unlink(pathOf(3))

  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  const onOpenGallery = vi.fn()
  const offline = await open(given, { header: true, onOpenGallery })
  // The third is gone.
  await expect.element(offline.getByText(strings('err_offline'))).toBeVisible()
  const fromDevice = expect.stringMatching(/^data:image/)
  await offline.getByRole('button', { name: 'Open gallery' }).click()
  await vi.waitFor(() => expect(onOpenGallery.mock.lastCall?.[1]).toBe(0))
  // Until the picture above has its room, the text moves down under the finger.
  await vi.waitFor(async () => {
    await offline.document.getByRole('img').first().click()
    expect(onOpenGallery.mock.lastCall?.[1]).toBe(1)
  })
  // The gallery holds the picture above at index 0 and those of the text after it. The empty
  // object matches whatever the third entry holds.
  expect(onOpenGallery.mock.lastCall?.[0]).toMatchObject([{ url: fromDevice }, { url: fromDevice }, {}])
})

test('on a line that has fallen silent the picture above the text comes from the device', async () => {
  await offline.start()
  const given = article('A bridge', '600x472')
  const folder = FolivoxDatabasesManager.getNewspaperIssueDirectory('smp', given.edition.getIssue()) + PAGE
  await VelmoraFileUtils.mkdir(folder)
  await VelmoraFileUtils.unlink(`${folder}/picture_1.jpg`).catch(() => {})
  const seen = await open(given, { header: true })
  // The second visit depends on this copy, so the first must not be closed before it has been
  // written.
  await vi.waitFor(async () => expect(await VelmoraFileUtils.exists(`${folder}/picture_1.jpg`)).toBe(true))
  await seen.unmount()

  // Taken before the spy is set, as the spy calls it for addresses on the device and would
  // otherwise call itself.
  const { getSize } = Image
  // A request that neither succeeds nor fails is harder than being offline: waiting for the
  // network to fail before turning to the kept copy would show no picture at all.
  vi.spyOn(Image, 'getSize').mockImplementation(async address =>
    address.startsWith('http') ? new Promise(() => {}) : getSize(address),
  )
  const { getByRole } = await open(given, { header: true })
  await expect.element(getByRole('button', { name: 'Open gallery' })).toBeVisible()
})

test('an article that was opened in a tunnel gets its pictures behind it', async () => {
  const given = article('A bridge', '600x472')
  const folder = FolivoxDatabasesManager.getNewspaperIssueDirectory('smp', given.edition.getIssue()) + PAGE
  await VelmoraFileUtils.mkdir(folder)
  await VelmoraFileUtils.unlink(`${folder}/picture_1.jpg`).catch(() => {})
  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  const { getByText } = await open(given)
  await expect.element(getByText(strings('err_offline'))).toBeVisible()
  // `isOnline` still answers false, so the message has to go on this signal alone.
  networkReturn.tell()
  await expect.element(getByText(strings('err_offline'))).not.toBeInTheDocument()
  // What has been shown is kept.
  await vi.waitFor(async () => expect(await VelmoraFileUtils.exists(`${folder}/picture_1.jpg`)).toBe(true))
})

test('text in columns goes into one when the reader wants it larger, without loading anew', async () => {
  getFolivoxConfig().columnView = 1
  getUserSettings().fontSize = 100
  const text = `<p class="abody">${'A bridge. '.repeat(60)}</p>`.repeat(12)
  const { texts } = await open(article(text), {
    deviceSupportColumnizer: true,
    defaultWidth: 1200,
    defaultHeight: 0,
  })
  // Gives 0 while there is no frame yet, so that the waiting below simply goes on.
  const height = () => document.querySelector('iframe')?.clientHeight ?? 0
  await vi.waitFor(() => expect(height()).toBeGreaterThan(100))
  const inColumns = height()
  getUserSettings().toggleFontSize()
  // One column needs roughly as many times the height as there were columns, so from two columns
  // on the frame grows to nearly double or more.
  await vi.waitFor(() => expect(height()).toBeGreaterThan(1.8 * inColumns))
  expect(texts).toHaveLength(1)
})

test.each([
  ['colours', '.abody { color: #010203; }', '#010203'],
  // For the paper's own styles.
  ['name', '', 'darkTheme isDarkTheme'],
])(
  'at dusk the document of an article takes over the new theme’s %s, and stays',
  async (_, defaultCss, sign) => {
    GlobalConfig.initCustomStyles()
    await Css.updateCustomStyles('default')
    // Its pictures are spread over the text, one for each screen.
    getActivePSetup().enableArticleImageReposition = true
    const { texts, redraw } = await open(article('A bridge'))
    // Spied on the prototype, as the test has no hold on the web view itself, and only after
    // opening, so that scripts of the first load don't count.
    const told = vi.spyOn(AutoHeightWebView.prototype, 'injectJavaScript')
    // Since it was opened the reader has made its letters larger, and turned the device.
    getUserSettings().toggleFontSize()
    await Css.updateCustomStyles('darkTheme')
    await redraw({ css: { defaultCss, customCss: '' }, defaultHeight: 300 })
    await vi.waitFor(() => expect(told.mock.calls.join()).toContain(sign))
    // The new look has to come by script into the document that is there. A second entry would
    // mean that the text was loaded again and the reader's place was lost.
    expect(texts).toHaveLength(1)
  },
)

test('an article that comes to cover the whole screen keeps its document, and the picture above it', async () => {
  const { texts, redraw, getByRole } = await open(article('A bridge', '600x472'), { header: true })
  // The document was built without its main picture. Although `header` is now false, the picture
  // must therefore stay above, or it would be seen nowhere.
  await redraw({ header: false, defaultWidth: 1100 })
  // Dusk comes.
  await redraw({
    header: false,
    defaultWidth: 1100,
    css: { defaultCss: 'p { color: white }', customCss: '' },
  })
  // Time enough for another document.
  await pause(500)
  expect(texts).toHaveLength(1)
  await expect.element(getByRole('button', { name: strings('action_open_gallery') })).toBeVisible()
})

/** It turns its pictures, and each time the text says so. */
const TURNING = `<p>Tea<script>setInterval(() => document.querySelector('p').scrollIntoView(), 400)</script>`

/**
 * Sets up the advertisement for the top place and returns the element in which it goes, so it has
 * to be called while the markup is built, before `open`.
 */
function showAd() {
  const ad = new InStoryAd()
  ad.setUrl(`data:text/html,${encodeURIComponent(TURNING)}`)
  ad.setHeight(100)
  vi.spyOn(getAdsConfig(), 'getInStoryAdTop').mockReturnValue(ad)
  return '<p id="articleAds_top"></p>'
}

test('who comes back to a place further down is asked to see no advertisement above it', async () => {
  const given = article('A bridge<br>'.repeat(20))
  given.article.setHtml(`${showAd()}${given.article.getHtml().repeat(8)}`)
  // Set on the prototype before opening, so that calls during the load are counted as well.
  const told = vi.spyOn(ArticleText.prototype, 'bringBack')
  const { container } = await open(given, { getPositionId: () => '10' })
  const scroller = container.firstElementChild?.firstElementChild ?? expect.fail()
  await expect.poll(() => scroller.scrollTop).toBeGreaterThan(600)
  // More than two turns of 400 ms: an advertisement running above the reader would have made
  // itself known by now.
  await pause(1000)
  expect(told).not.toHaveBeenCalled()
  // Back at the top the same advertisement does start, which shows that it was held back and not
  // simply absent.
  scroller.scrollTop = 0
  await expect.poll(() => told.mock.calls.length).toBeGreaterThan(0)
})

test.each([
  ['an advertisement', showAd],
  [
    'a gallery',
    () => `<p><iframe src="data:text/html,${encodeURIComponent(TURNING)}" height="100"></iframe></p>`,
  ],
])('%s in the text that turns its pictures leaves the reader where he is', async (_, frame) => {
  const given = article('A bridge<br>'.repeat(200))
  given.article.setHtml(`${frame()}${given.article.getHtml()}`)
  const { container, view } = await open(given)
  const told = vi.spyOn(view, 'bringBack')
  const scroller = container.firstElementChild?.firstElementChild ?? expect.fail()
  // The first call proves that the frame is there and turning; before that, an unmoved scroller
  // would prove nothing.
  await expect.poll(() => told.mock.calls.length).toBeGreaterThan(0)
  await vi.waitFor(async () => {
    // Who moves at the very moment in which it turns is brought back to where he was, and moves on.
    scroller.scrollTop = 1000
    const before = told.mock.calls.length
    // At least three more turns have to pass without moving the reader from 1000.
    await vi.waitFor(() => expect(told.mock.calls.length).toBeGreaterThan(before + 2))
    expect(scroller.scrollTop).toBe(1000)
  })
})
