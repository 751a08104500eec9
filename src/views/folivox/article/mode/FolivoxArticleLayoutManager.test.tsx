/*
 * Renders the layout manager in a browser with a page of four articles and checks how pager,
 * voice, header buttons and settings work together. The helper open plays the surrounding layout:
 * it keeps the chosen article, which the manager reads and replaces through its props, and returns
 * once the pane has something to show. Tests that unmount and open again hand over the same
 * NewspaperStatus, as the audio service and that status are what carries the reading across.
 */
import { createRef } from 'react'
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { offline } from '../../../../host/offline/Offline'
import { TestVoice } from '../../../../host/speech/testVoice'
import { Header } from '../../../../lib/buttons/models/Header'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getAudio, getFolivoxConfig } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import { NewspaperStatus } from '../../../../lib/issues/purge/NewspaperStatus'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import { VelmoraFileUtils } from '../../../../lib/store/VelmoraFileUtils'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { LoadingOverlay } from '../../../shared/progress/LoadingOverlay'
import { newArticle, newIssue, newPage } from '../../pages-layout-manager/testPages'
import { ArticleText } from '../textview/ArticleText'
import { FolivoxArticleLayoutManager } from './FolivoxArticleLayoutManager'

const SIZE = { width: 400, height: 600 }
const page = newPage(1)
page.setSection('News')
page.setShownPage('A01')
/**
 * Story n has the XML id n and lies at place n − 1. Only the editorials, 1 and 4, have something
 * to read aloud; the two between them are there to be passed by.
 */
const [first, , , last] = ['Editorial', 'Advertisement', 'Graphic', 'Editorial'].map((type, index) => {
  const article = newArticle(page, index + 1, [0, 0, 100, 100])
  article.setType(type)
  article.setTitle(`Story ${index + 1}`)
  if (article.isText()) article.setHtml(`<h1>Story ${index + 1}</h1><p>Said the gull.</p>`)
  return article
}) as [EPaperArticle, EPaperArticle, EPaperArticle, EPaperArticle]

let voice: TestVoice

beforeEach(async () => {
  await offline.start()
  await openPaper(inject('paper'), 'sample')
  await getFolivoxConfig().init()
  // With '2' the list holds all four articles, with '0' only the two editorials, so the place of
  // Story 4 changes from 3 to 1.
  getFolivoxConfig().setShowTypesArticle('2')
  voice = new TestVoice()
  await getAudio().init('en')
})
afterEach(async () => {
  await getAudio().ttsDestroy()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

/**
 * A test that opens twice has to pass its own status, or the second pager knows nothing of the
 * first. isArticleMode matters when the pager is unmounted: true means that it is only built anew,
 * and the voice is left alone.
 */
async function open(
  article: EPaperArticle,
  status = new NewspaperStatus(),
  isArticleMode = () => false,
  model = new Header(),
) {
  let current = article
  const ref = createRef<FolivoxArticleLayoutManager>()
  const onClose = vi.fn()
  const screen = await render(
    <View style={SIZE}>
      <FolivoxArticleLayoutManager
        ref={ref}
        newspaper={newIssue(page)}
        getCurrentArticle={() => current}
        onArticleSelected={selected => {
          current = selected
        }}
        getNewspaperStatus={() => status}
        isArticleMode={isArticleMode}
        {...{ onClose, size: SIZE, model, navigation: { navigate() {} }, renderHr: () => null }}
        accessibilityEnabled={false}
        carModeEnabled={false}
        isLandscape={false}
        fullscreen
        formattedIssue="Today"
      />
    </View>,
  )
  const manager = ref.current ?? expect.fail()
  // Articles without text never fill getText, so a graphic counts as well.
  await vi.waitFor(() =>
    expect(manager.getCurrentPane()?.getText() || manager.getCurrentPane()?.graphArticle).toBeTruthy(),
  )
  return { ...screen, manager, current: () => current }
}

test('the voice passes by what has no text, and goes on with the next story', async () => {
  const { manager, current } = await open(first)
  const expectToHear = (words: string) => vi.waitFor(() => expect(voice.texts.at(-1)).toContain(words))
  manager.onItemPress('toggleTextToSpeech')
  await expectToHear('Story 1')
  voice.read(1)
  // The pager comes to rest on the advertisement at place 1. As the voice is speaking, PageChanges
  // looks for the next readable article and turns on to place 3, without reporting the one passed
  // by.
  manager.goNext()
  await expectToHear('Story 4')
  expect(current()).toBe(last)

  // This press stops the voice, so nothing is skipped on the way back and the pager stays on the
  // graphic, Story 3. The two texts are those of stories 1 and 4.
  manager.onItemPress('toggleTextToSpeech')
  manager.goPrev()
  await vi.waitFor(() => expect(current().getXmlId()).toBe(3))
  expect([getAudio().ttsIsSpeaking(), voice.texts.length]).toEqual([false, 2])
})

test('each article has the buttons that do something for it', async () => {
  const actions = ['fontIncrease', 'translate', 'toggleTextToSpeech', 'toggleGraphic', 'graphIncrease']
  const buttons = actions.map((name, id) => ({ id: `${id}`, function: name, text: name }))
  const model = new Header({ right: { buttons } })
  getFolivoxConfig().translationsAvailable = []
  const { manager, current, getByRole } = await open(first, undefined, undefined, model)
  const shown = () =>
    getByRole('button')
      .elements()
      .flatMap(button => button.getAttribute('aria-label') ?? [])
      .toSorted()
  // Sorted by character code, where capitals come before small letters; "translate" therefore
  // belongs at the end when it is added below.
  const forText = ['Toggle text to speech', 'fontIncrease', 'toggleGraphic']
  await expect.poll(shown).toEqual(forText)
  // They can come late.
  getFolivoxConfig().translationsAvailable = [{ language: 'it', name: 'Italiano' }]
  // Assigning the field tells nobody: the event makes the manager work out its buttons again.
  EventRegister.emit('FOLIVOX_CONFIG_CHANGE', { previousConfig: {} })
  await expect.poll(shown).toEqual([...forText, 'translate'])
  for (const names of [['graphIncrease'], ['graphIncrease', 'toggleGraphic']]) {
    const before = current()
    manager.goNext()
    // goNext counts from the current position, so the next step has to wait until this one has
    // arrived.
    await expect.poll(current).not.toBe(before)
    await expect.poll(shown).toEqual(names)
  }
  manager.goNext()
  await expect.poll(shown).toEqual([...forText, 'translate'])
  // Shown as it was printed, the last story loses the buttons for its text, even though it has
  // one.
  manager.toggleGraphic()
  await expect.poll(shown).toEqual(['graphIncrease', 'toggleGraphic'])
})

test('who turns on just as the next text comes hears it', async () => {
  // Leaves stories 1 and 4, so that place 1 below is Story 4.
  getFolivoxConfig().setShowTypesArticle('0')
  const { manager } = await open(first)
  manager.onItemPress('toggleTextToSpeech')
  await vi.waitFor(() => expect(voice.texts.at(-1)).toContain('Story 1'))
  voice.read(1)
  // Taken before the spy replaces it, as the mock has to call the real method.
  const { takeShownText } = ArticleText.prototype
  vi.spyOn(ArticleText.prototype, 'takeShownText').mockImplementation(function (this: ArticleText, text) {
    takeShownText.call(this, text)
    // Stands for the pager coming to rest at the very moment the text is there. Nothing else in
    // this test turns the page.
    if (this.props.index === 1) manager.changes.onSwipe(1)
  })
  await vi.waitFor(() => expect(voice.texts.at(-1)).toContain('Story 4'))
})

test('from right to left the next article is the next one all the same, and lies on the left', async () => {
  vi.spyOn(PlatformUtils, 'isRTL').mockReturnValue(true)
  const { manager, current } = await open(first)
  manager.onItemPress('goNext')
  await vi.waitFor(() => expect(current().getXmlId()).toBe(2))
  // From right to left goLeft means goNext, so it leads from 2 to 3, just as goNext led from 1 to
  // 2.
  manager.goLeft()
  await vi.waitFor(() => expect(current().getXmlId()).toBe(3))
  manager.onItemPress('goBack')
  await vi.waitFor(() => expect(current().getXmlId()).toBe(2))
})

test('who leaves an article that is read aloud hears it go on when he comes back, and in another one that', async () => {
  const status = new NewspaperStatus()
  const lastText = () => voice.texts.at(-1)
  const { manager, unmount } = await open(first, status)
  manager.onItemPress('toggleTextToSpeech')
  await vi.waitFor(() => expect(lastText()).toContain('Story 1'))
  voice.read(1)
  // isArticleMode is false here, so leave pauses the voice, and the status keeps Story 1 as the
  // article last read. Opened again, that story is handed to the voice a second time.
  await unmount()
  const again = await open(first, status)
  await vi.waitFor(() => expect(voice.texts).toHaveLength(2))
  expect(lastText()).toContain('Story 1')
  voice.read(1)
  await again.unmount()
  // The status names Story 1, not this one: the interrupted reading is given up and the voice
  // starts with Story 4.
  await open(last, status)
  await vi.waitFor(() => expect(lastText()).toContain('Story 4'))
})

test('the voice reads on while the device is turned, and keeps the screen awake', async () => {
  const status = new NewspaperStatus()
  const { manager, unmount } = await open(first, status, () => true)
  manager.onItemPress('toggleTextToSpeech')
  await vi.waitFor(() => expect(voice.texts).toHaveLength(1))
  voice.read(1)
  // Here isArticleMode is true, so leave returns at once. The voice still speaks, and the manager
  // therefore does not let the screen go to sleep.
  await unmount()
  expect([getAudio().ttsIsSpeaking(), DeviceUtils.isIdleTimerDisabled()]).toEqual([true, true])
  await open(first, status)
  // Still one text: followText finds the voice reading the same words and only shows the player.
  expect([getAudio().ttsIsSpeaking(), voice.texts.length]).toEqual([true, 1])
})

test('the print button prints what is open, and as the reader sees it, also in a pane that was built anew', async () => {
  const print = vi.spyOn(VelmoraFileUtils, 'printHTML').mockImplementation(async (_, name) => name)
  const status = new NewspaperStatus()
  await render(<LoadingOverlay />)
  const { manager, unmount } = await open(first, status)
  manager.onItemPress('print')
  await vi.waitFor(() => expect(print.mock.lastCall?.[0]).toContain('Said the gull'))
  manager.onItemPress('toggleGraphic')
  await vi.waitFor(() => expect(manager.getCurrentPane()?.isTextMode()).toBe(false))
  await unmount()
  const tellHeader = vi.fn()
  // Registered before opening, because the manager can report the graphic while it is being
  // mounted.
  const listener = EventRegister.on('TOGGLE_ARTICLE_GRAPHIC', tellHeader)
  const again = await open(first, status)
  EventRegister.rm(listener)
  expect(again.manager.getCurrentPane()?.isTextMode()).toBe(false)
  expect(tellHeader).toHaveBeenCalled()
})

test('other types of articles chosen in the settings leave the open one open', async () => {
  const { manager, current, getByText } = await open(last)
  await expect.element(getByText('4 of 4 • Page: A1')).toBeInViewport()
  const previousConfig = {}
  getFolivoxConfig().setShowTypesArticle('0')
  EventRegister.emit('FOLIVOX_CONFIG_CHANGE', { previousConfig })
  // The list is built anew around the open article, which moves from place 3 to 1. The shown page
  // A01 loses its zero in the header.
  await expect.element(getByText('2 of 2 • Page: A1')).toBeInViewport()
  expect(current()).toBe(last)
  // The advertisement and the graphic are no longer in the list, so one step back leads straight
  // to Story 1.
  manager.goPrev()
  await expect.element(getByText('1 of 2 • Page: A1')).toBeInViewport()
  expect(current()).toBe(first)
})
