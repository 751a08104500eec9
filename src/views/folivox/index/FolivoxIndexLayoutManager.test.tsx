/** The ways of a reader from the index into the paper. */
import { NavigationContainer } from '@react-navigation/native'
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { keys } from '../../../host/keys/Keys'
import { TestVoice } from '../../../host/speech/testVoice'
import { Header } from '../../../lib/buttons/models/Header'
import { getAudio, getFolivoxConfig, strings } from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import { ShortcutManager } from '../../../lib/shortcuts/ShortcutManager'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { LoadingOverlay } from '../../shared/progress/LoadingOverlay'
import { followKeys } from '../../shared/shortcuts/followKeys'
import { newArticle, newIssue, newPage } from '../pages-layout-manager/testPages'
import { FolivoxIndexLayoutManager, type FolivoxIndexLayoutManagerProps } from './FolivoxIndexLayoutManager'

const size = { width: 400, height: 700 }
/**
 * Both levels of the index get these same four buttons. Tests find them by spoken name: "Go next",
 * for one, is the button with the function goNext.
 */
const buttons = ['goBack', 'goUp', 'goNext', 'closeArticle'].map((name, id) => ({
  id: `${id}`,
  function: name,
}))
const model = new Header({ right: { buttons } })

/** Two pages are in one section; another one has nothing but advertisements. */
const pages = ['Shops', 'News', 'Sport', 'News'].map((section, place) => {
  // Places count from 0 and pages from 1, so News at places 1 and 3 has the pages 2 and 4, with
  // "Story 2" and "Story 4".
  const page = newPage(place + 1)
  page.setSection(section)
  page.setShownPage(page.getPage())
  const article = newArticle(page, 1, [0, 0, 100, 100])
  // The type alone sets Shops apart: its "Story 1" has to be missing from the list of all texts,
  // and its section from the tabs.
  article.setType(section === 'Shops' ? 'Advertisement' : 'Editorial')
  article.setTitle(`Story ${place + 1}`)
  article.setHtml(`<h1>Story ${place + 1}</h1><p>Nobody had seen the lighthouse from this side.</p>`)
  return page
})
/**
 * Built once for all tests. Expectations are about these very pages and articles, so a test that
 * changes one changes it for those that follow.
 */
const newspaper = newIssue(...pages)
const [shops, news, sport] = pages
const storyOf = (page = news) => page?.getArticles()[0]

let stopKeys = () => {}
beforeEach(() => {
  stopKeys = followKeys()
  // Nothing is spoken, but the calls are kept, and `walkTo` reads from them which row was reached.
  vi.spyOn(getAudio(), 'ttsStart').mockResolvedValue()
})
afterEach(() => {
  stopKeys()
  vi.restoreAllMocks()
})

/**
 * The callbacks are new for each opening, so their counts start at zero. `props` is spread last
 * and wins over the defaults given here.
 */
async function open(
  props: Partial<FolivoxIndexLayoutManagerProps> = {},
  { setup = 'sample', tabs = false } = {},
) {
  await openPaper(inject('paper'), setup)
  await getFolivoxConfig().init()
  // Set in either case, so that the choice of the tab test doesn't reach another one.
  getFolivoxConfig().setEnableTabIndexMode(tabs)
  const calls = {
    onGoToPage: vi.fn(),
    onOpenSection: vi.fn(),
    onOpenArticle: vi.fn(),
    onIndexLevelChange: vi.fn(),
    onIndexFirstLevelClose: vi.fn(),
    onClose: vi.fn(),
  }
  const screen = await render(
    <NavigationContainer>
      <View style={size}>
        <FolivoxIndexLayoutManager
          {...{ newspaper, size, ...calls }}
          navigation={{ navigate() {} }}
          edition={newspaper.getEditionModel()}
          title="5 March 2024"
          firstLevelModel={model}
          secondLevelModel={model}
          renderHr={() => null}
          fullscreen={false}
          accessibilityEnabled={false}
          carModeEnabled={false}
          shortcutEnabled
          shortcutPriority={3}
          {...props}
        />
      </View>
    </NavigationContainer>,
  )
  return { screen, ...calls }
}

/** As briefly as people do: a key that a busy machine releases late acts again. */
async function press(...codes: string[]) {
  for (const code of codes) {
    keys.forward('down', code)
    keys.forward('up', code)
    await pause(50)
  }
}

test('a section leads to its texts, and its number to the page', async () => {
  const { screen, ...calls } = await open()
  // The number of a section reports the index -1, which goes straight to the page. Its name
  // reports the place, here 1, which opens the second level.
  await screen.getByRole('button', { name: 'Page A2' }).click()
  expect(calls.onGoToPage).toHaveBeenCalledExactlyOnceWith(news)

  await screen.getByText('News').click()
  expect(calls.onIndexLevelChange).toHaveBeenLastCalledWith(2)
  expect(calls.onOpenSection).toHaveBeenLastCalledWith(news)
  // Page 4 has no row of its own in the first level. It is found within News, which begins with
  // page 2.
  await screen.getByText('Page A4').click()
  expect(calls.onGoToPage).toHaveBeenLastCalledWith(pages[3])
  await screen.getByText('Story 2').click()
  expect(calls.onOpenArticle).toHaveBeenCalledExactlyOnceWith(storyOf(news))
})

test('keys open a section, turn to the next one, lead up and close the index', async () => {
  const { screen, ...calls } = await open()
  // Nothing is chosen at first: one key reaches Shops, the second News, and Enter opens it.
  await press('Digit2', 'Digit2', 'Enter')
  await expect.element(screen.getByText('Story 2')).toBeInViewport()
  await press('Digit6')
  await vi.waitFor(() => expect(calls.onOpenSection).toHaveBeenLastCalledWith(sport))
  await expect.element(screen.getByText('Story 3')).toBeInViewport()
  await press('Digit5')
  await vi.waitFor(() => expect(calls.onIndexLevelChange).toHaveBeenLastCalledWith(1))
  // Closing works only on the first level, so the way up with Digit5 has to come before and be
  // finished.
  await press('Escape')
  expect(calls.onClose).toHaveBeenCalledOnce()
  expect(calls.onIndexFirstLevelClose).not.toHaveBeenCalled()
})

test('from right to left the next section is the next one all the same, and lies on the left', async () => {
  vi.spyOn(PlatformUtils, 'isRTL').mockReturnValue(true)
  // Starts inside News, section 1. The button leads to section 2, whatever the direction of
  // writing; Digit6 means the right side, which is now the way back to section 1.
  const { screen, ...calls } = await open({ indexLevel: 2, currentPage: news })
  await screen.getByRole('button', { name: 'Go next' }).click()
  await vi.waitFor(() => expect(calls.onOpenSection).toHaveBeenLastCalledWith(sport))
  await press('Digit6')
  await vi.waitFor(() => expect(calls.onOpenSection).toHaveBeenLastCalledWith(news))
})

test('in the accessibility mode, the rows before the sections don’t count', async () => {
  const { screen, ...calls } = await open({ accessibilityEnabled: true })
  await expect.element(screen.getByText('Choose issue')).toBeVisible()
  // Sport must open as section 2 of Shops, News and Sport, although rows such as "Choose issue"
  // are walked through before it.
  await walkTo('Sport')
  await userEvent.keyboard('{Enter}')
  await vi.waitFor(() => expect(calls.onOpenSection).toHaveBeenLastCalledWith(sport))
  expect(getAudio().ttsStart).toHaveBeenCalledWith(strings('msg_entering_section', { section: 'Sport' }))
  await expect.element(screen.getByText('Previous section: News')).toBeInViewport()
  await walkTo('Previous section: News')
  await userEvent.keyboard('{Enter}')
  await vi.waitFor(() => expect(calls.onOpenSection).toHaveBeenLastCalledWith(news))
})

test('in the car, spoken words lead from section to section while the voice gets ready, and into one', async () => {
  // This test needs the real speech, which ends in `TestVoice`. `walkTo` can't be used from here
  // on, as it needs the calls of the replaced method.
  vi.mocked(getAudio().ttsStart).mockRestore()
  const voice = new TestVoice()
  await render(<LoadingOverlay />)
  const { screen, onOpenSection, onOpenArticle } = await open({ carModeEnabled: true })
  await getAudio().init('en')
  await expect.element(screen.getByText('Sport')).toBeVisible()
  for (const section of ['Shops', 'News', 'Sport']) {
    ShortcutManager.onVoiceRecognized({ value: ['down'] })
    await vi.waitFor(() => expect(voice.texts.at(-1)).toContain(section))
    // The voice starts only at News. Until then the overlay is shown, and the next "down" still
    // has to be heard.
    if (section === 'Shops') await expect.element(page.getByText('Loading...')).toBeVisible()
    if (section === 'News') voice.start()
  }
  ShortcutManager.onVoiceRecognized({ value: ['select'] })
  await vi.waitFor(() => expect(onOpenSection).toHaveBeenLastCalledWith(sport))
  ShortcutManager.onVoiceRecognized({ value: ['down'] })
  await vi.waitFor(() => expect(voice.texts.at(-1)).toContain('Page A3'))
  // The chosen row is a page, but in the car it opens the page's first text instead of the page.
  ShortcutManager.onVoiceRecognized({ value: ['select'] })
  expect(onOpenArticle).toHaveBeenLastCalledWith(storyOf(sport))
  await getAudio().ttsDestroy()
  // Restoring the spies after each test doesn't bring back replaced globals, so that is done here.
  vi.unstubAllGlobals()
})

/** Each row is read aloud. */
async function walkTo(row: string) {
  // Looks before it presses, so a row that was just read isn't left again. The text must match
  // exactly; for a row that is never read, the loop goes on until the test runs out of time.
  while (vi.mocked(getAudio().ttsStart).mock.lastCall?.[0] !== row) await press('Digit2')
}

/**
 * With the accessibility mode on, the paper's page isn't drawn. That it exists still puts all
 * texts in one list.
 */
const ownIndex = { customIndexHtml: '<p>Mine</p>', accessibilityEnabled: true }

// The first case asks for level 2, but a paper with one list stays on level 1, so the way up leads
// directly to the issues.
test.each([
  [
    'a paper that has chosen one list',
    'sample.tocStyle=all_art',
    { indexLevel: 2 as const },
    'Previous level',
  ],
  ['the paper’s own index, for who can’t see it', 'sample', ownIndex, 'Choose issue'],
])('all texts stand in one list, and above it are the issues: %s', async (_, setup, props, wayUp) => {
  const { screen, onIndexFirstLevelClose } = await open(props, { setup })
  for (const title of ['Story 2', 'Story 3', 'Story 4'])
    await expect.element(screen.getByText(title)).toBeVisible()
  await expect.element(screen.getByText('Story 1')).not.toBeInTheDocument()
  // The role is chosen by identity, so the table must hold `ownIndex` itself, not a copy. A double
  // click may report twice, hence no exact count below.
  await screen.getByRole(props === ownIndex ? 'group' : 'button', { name: wayUp }).dblClick()
  expect(onIndexFirstLevelClose).toHaveBeenCalled()
})

test('tabs begin with the section of the page, and a card opens its text', async () => {
  const { screen, onOpenArticle } = await open(
    { currentPage: sport },
    { setup: 'sample.enableTabIndexMode=1', tabs: true },
  )
  await expect.element(screen.getByRole('tab', { name: 'Sport' })).toHaveAttribute('aria-selected', 'true')
  // Without Shops the tabs are News and Sport, so Sport moves from place 2 to place 1. The first
  // tab has to be found by its page, not by the old number.
  await expect.element(screen.getByRole('tab', { name: shops?.getSection() })).not.toBeInTheDocument()
  await screen.getByText('Story 3').click()
  expect(onOpenArticle).toHaveBeenCalledExactlyOnceWith(storyOf(sport))
})
