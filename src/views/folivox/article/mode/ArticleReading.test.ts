import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { TestVoice } from '../../../../host/speech/testVoice'
import { getAudio } from '../../../../lib/core/Services'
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
  vi.unstubAllGlobals()
})

test('a text that comes once more in a larger pane is not read from its beginning', async () => {
  const { first: article } = newStory([], [])
  const text = 'one two three four'
  const status = new NewspaperStatus()
  const reading = new ArticleReading({
    props: { getNewspaperStatus: () => status },
    list: { current: article },
    getCurrentPane: () => ({ getText: () => text }),
    getEventParams: () => undefined,
    isAccessibilitySimulated: () => false,
  } as unknown as FolivoxArticleLayoutManager)

  reading.startTTS()
  await vi.waitFor(() => expect(voice.texts).toEqual([text]))
  voice.read(2)
  reading.followText(article, text)
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(voice.texts).toEqual([text])
  expect(getAudio().ttsIsSpeaking()).toBe(true)

  reading.followText(article, 'uno due tre')
  await vi.waitFor(() => expect(voice.texts.at(-1)).toBe('uno due tre'))
})
