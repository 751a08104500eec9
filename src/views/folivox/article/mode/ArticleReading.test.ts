/*
 * Runs ArticleReading against the app's audio service and a test voice, with a plain object in
 * place of the layout manager. That object reads the variables text and isTranslated at each call,
 * so a test changes what the open pane holds by assigning them. What was spoken is then checked in
 * voice.texts. The variables are shared by the tests, and newReading sets them back.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { pause } from '../../../../../tools/pause'
import { speech } from '../../../../host/speech/Speech'
import { TestVoice } from '../../../../host/speech/testVoice'
import { getAudio, getFolivoxConfig } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import { NewspaperStatus } from '../../../../lib/issues/purge/NewspaperStatus'
import { newStory } from '../text/testStory'
import { ArticleReading } from './ArticleReading'
import type { FolivoxArticleLayoutManager } from './FolivoxArticleLayoutManager'

let voice: TestVoice

beforeEach(async () => {
  voice = new TestVoice()
  await openPaper(inject('paper'), 'sample')
  await getAudio().init('en')
})
afterEach(async () => {
  await getAudio().ttsDestroy()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

let text: string
let isTranslated: boolean

function newReading() {
  const { first: article, parts } = newStory([], [], [])
  text = 'one two three four'
  const status = new NewspaperStatus()
  isTranslated = false
  // Has just the members that ArticleReading asks for; the cast hides a lack, so a new use of the
  // manager there needs an entry here. list.current stays the first story throughout.
  const reading = new ArticleReading({
    props: { getNewspaperStatus: () => status },
    list: { current: article },
    getCurrentPane: () => ({ getText: () => text, isTextMode: () => true, isTranslated: () => isTranslated }),
    // Without parameters #report sends no analytics event.
    getEventParams: () => undefined,
    isAccessibilitySimulated: () => false,
  } as unknown as FolivoxArticleLayoutManager)
  return { reading, article, parts }
}

test('a text that comes once more in a larger pane is not read from its beginning', async () => {
  const { reading, article } = newReading()
  reading.startTTS()
  await vi.waitFor(() => expect(voice.texts).toEqual([text]))
  voice.read(2)
  reading.followText(article, text)
  // That nothing happens cannot be waited for, so a wrong restart gets some time to show up.
  await pause(100)
  expect(voice.texts).toEqual([text])
  expect(getAudio().ttsIsSpeaking()).toBe(true)

  reading.followText(article, 'uno due tre')
  await vi.waitFor(() => expect(voice.texts.at(-1)).toBe('uno due tre'))
})

test('a paused text goes on after the device was turned, but not once it has been translated', async () => {
  const { reading, article } = newReading()
  const audio = getAudio()
  reading.startTTS()
  await vi.waitFor(() => expect(voice.texts).toEqual([text]))
  voice.read(2)
  await audio.ttsPause(true)
  // A line break in place of a space still has to count as the same text: otherwise followText
  // would destroy the paused voice instead of showing the player.
  reading.followText(article, 'one two\nthree four')
  expect(audio.ttsIsUserPaused()).toBe(true)
  reading.followText(article, 'uno due tre')
  expect(await audio.ttsResume()).toBe(false)
})

test('who turns on twice before the voice has begun hears the last article', async () => {
  const { reading, parts } = newReading()
  reading.startTTS()
  await vi.waitFor(() => expect(voice.texts).toHaveLength(1))
  for (const [index, article] of parts.slice(1).entries()) {
    text = `article ${index + 2}`
    // The status names the first story, so follow does not take these articles for read: it stops
    // the voice and starts it with the new text.
    reading.follow(article, false)
    await vi.waitFor(() => expect(voice.texts.at(-1)).toBe(text))
  }
})

test('who asks for a text before it is there hears it as soon as it has come', async () => {
  const { reading, article } = newReading()
  // With an empty text startTTS only waits and marks no article as read, so followText starts the
  // voice itself.
  text = ''
  reading.startTTS()
  reading.followText(article, 'It has come')
  await vi.waitFor(() => expect(voice.texts).toEqual(['It has come']))
})

test.each(['', 'one two three'])(
  'a second press calls the voice off that is yet to read "%s"',
  async soon => {
    const { reading, article } = newReading()
    text = soon
    reading.toggleTTS()
    // With no text the voice "follows", with one it is still starting; toggleTTS stops it in both
    // cases, and the text that comes afterwards finds it at rest.
    reading.toggleTTS()
    reading.followText(article, 'one two three')
    await pause(200)
    expect(voice.texts).toEqual([])
    reading.toggleTTS()
    text = 'one two three'
    reading.followText(article, text)
    await vi.waitFor(() => expect(voice.texts).toEqual([text]))
  },
)

test('who comes back from the contents, where the voice has read a section, hears the article', async () => {
  const { reading, article } = newReading()
  reading.startTTS()
  await vi.waitFor(() => expect(voice.texts).toEqual([text]))
  voice.read(2)
  reading.leave(false)
  // Goes past ArticleReading, so the status still names the article although the voice holds
  // another text. Resuming would be wrong here, hence the comparison of texts in followText.
  await getAudio().ttsStart('News')
  await vi.waitFor(() => expect(voice.texts.at(-1)).toBe('News'))
  voice.read()
  reading.followText(article, text)
  await vi.waitFor(() => expect(voice.texts.at(-1)).toBe(text))
})

test('only a translated text has the voice of its language', async () => {
  const speak = vi.spyOn(speech, 'setLanguage')
  const config = getFolivoxConfig()
  config.translationsAvailable = [{ language: 'it', name: 'Italian' }]
  const { reading } = newReading()
  const languageOf = async (start: () => unknown) => {
    speak.mockClear()
    await start()
    reading.startTTS()
    await vi.waitFor(() => expect(speak).toHaveBeenCalled())
    return speak.mock.calls[0]?.[0]
  }
  // The steps build on each other: Italian is chosen but the pane is not translated, then both
  // hold, then the choice is gone while the pane still says it is translated. Only the middle one
  // may speak Italian.
  expect(await languageOf(() => config.setCurrentTranslationLanguage('it'))).toMatch(/^en/)
  expect(await languageOf(() => (isTranslated = true))).toMatch(/^it/)
  expect(await languageOf(() => config.resetCurrentTranslationLanguage())).toMatch(/^en/)
})
