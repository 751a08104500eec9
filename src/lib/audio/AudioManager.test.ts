/*
 * Lets one `AudioManager`, with the real `TTS` below it, read to a test voice that goes on only
 * when a test calls `read`. What was handed to the voice is in `voice.texts`; the app's events are
 * gathered in `events` and `progress`. Texts reach the voice after several asynchronous steps, so
 * tests wait for them before they let it read. The manager is shared, and so has to be emptied
 * after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pause } from '../../../tools/pause'
import { speech } from '../../host/speech/Speech'
import { TestVoice } from '../../host/speech/testVoice'
import type { AppEvents } from '../core/AppEvents'
import { EventRegister, type ListenerId } from '../core/EventRegister'
import { DeviceUtils } from '../utils/DeviceUtils'
import { AudioManager } from './AudioManager'

/**
 * Eighty sentences of ten words, long enough for several chunks. The day's number makes each
 * sentence differ, so that a place in the text can be recognised.
 */
const ARTICLE = Array.from({ length: 80 }, (_, day) => `On day ${day} the gull came back to the pier.`).join(
  ' ',
)

let voice: TestVoice
const audio = new AudioManager()
const events: string[] = []
const progress: AppEvents['TTS_ENGINE_PROGRESS'][] = []
/** The overlay that keeps touches from the app. */
let isWaiting = false
let listeners: ListenerId[]

beforeEach(async () => {
  voice = new TestVoice()
  events.length = 0
  progress.length = 0
  await audio.init('en')
  listeners = [
    EventRegister.on('TTS_ENGINE_STARTED', () => events.push('started')),
    EventRegister.on('TTS_ENGINE_STOPPED', () => events.push('stopped')),
    EventRegister.on('TTS_ENGINE_PROGRESS', word => progress.push(word)),
    EventRegister.on('SHOW_LOADING', () => {
      isWaiting = true
    }),
    EventRegister.on('HIDE_LOADING', () => {
      isWaiting = false
    }),
  ]
})
afterEach(async () => {
  // Also takes back a pause that a test has left behind: while one lasts, another `ttsPause`
  // returns without stopping the voice.
  await audio.ttsDestroy()
  listeners.forEach(EventRegister.rm)
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

test('a text of several minutes is read to its end, with the screen awake', async () => {
  const reading = audio.ttsStart(ARTICLE)
  expect(isWaiting).toBe(true)
  await reading
  await vi.waitFor(() => expect(voice.texts).toHaveLength(1))
  voice.read(1)
  expect([isWaiting, audio.ttsIsSpeaking(), DeviceUtils.isIdleTimerDisabled()]).toEqual([false, true, true])
  voice.read()
  expect(voice.texts.join('')).toBe(ARTICLE)
  // Cutting the article at the reported places gives its words back. In the last sentence this
  // works only if the lengths of all chunks before it were added up.
  expect(progress.map(({ location, end }) => ARTICLE.slice(location, end)).join(' ')).toContain(
    'day 79 the gull',
  )
  expect(progress.at(-1)).toMatchObject({ end: ARTICLE.length, percentage: 100, relativeProgress: 1 })
  expect(events).toEqual(['started', 'stopped'])
  expect([audio.ttsIsSpeaking(), DeviceUtils.isIdleTimerDisabled()]).toEqual([false, false])
})

test('a paused text goes on at its last word, again and again', async () => {
  await audio.ttsStart(ARTICLE)
  // 455 words are 45 sentences and five words more, so the first pause falls inside a sentence.
  for (const words of [455, 100]) {
    await vi.waitFor(() => expect(voice.texts).not.toHaveLength(0))
    voice.read(words)
    const last = progress.at(-1)?.location ?? 0
    await audio.ttsPause(true)
    expect([audio.ttsIsSpeaking(), audio.ttsIsUserPaused()]).toEqual([false, true])

    // Forgets the chunks from before the pause, so that the next one to come is where the reading
    // resumed.
    voice.texts.length = 0
    expect(await audio.ttsResume()).toBe(true)
    await vi.waitFor(() => expect(voice.texts).toHaveLength(1))
    // One character of room, as the resumed chunk may begin with the space before the word.
    expect(ARTICLE.slice(last - 1)).toContain(voice.texts[0])
    voice.read(1)
    expect(progress.at(-1)?.location).toBe(last)
  }
  voice.read()
  expect(progress.at(-1)?.end).toBe(ARTICLE.length)
  // The first start and two resumes: each queues the text anew and is announced again.
  expect(events.filter(event => event === 'started')).toHaveLength(3)
})

test('a text that is corrected while it is read goes on with the same words', async () => {
  await audio.ttsStart(ARTICLE)
  await vi.waitFor(() => expect(voice.texts).toHaveLength(1))
  voice.read(105)
  const last = progress.at(-1)?.location ?? 0
  voice.texts.length = 0
  // The place is found by the 40 characters from the last word on. After 105 words these are "gull
  // came back to the pier. On day 11 th", which occur once, now 11 characters later.
  await audio.ttsCorrect(`Corrected: ${ARTICLE}`)
  await vi.waitFor(() => expect(voice.texts).toHaveLength(1))
  voice.read(1)
  expect(progress.at(-1)?.location).toBe('Corrected: '.length + last)
})

test.each(['ttsStop', 'ttsPause', 'ttsDestroy'] as const)(
  '%s while the voice still gets ready leaves silence, and the app free',
  async stop => {
    let getReady = () => {}
    // Holds the reading at its first step. Once released, it finds that it was overtaken and
    // queues nothing.
    vi.spyOn(speech, 'ready').mockReturnValue(new Promise(resolve => (getReady = resolve)))
    const reading = audio.ttsStart('The gull is back.')
    await audio[stop]()
    getReady()
    await reading
    await pause(20)
    expect(voice.texts).toEqual([])
    expect(isWaiting).toBe(false)
  },
)

test('of two texts only the later one is read', async () => {
  // The second call takes the place of the first while that still gets ready. The first then ends
  // quietly, without an error.
  await Promise.all([audio.ttsStart('Politics'), audio.ttsStart('Sports')])
  await vi.waitFor(() => expect(voice.texts).toEqual(['Sports']))
})

test('the next article begins once the last one has ended', async () => {
  await audio.ttsStart('The gull is back.')
  await vi.waitFor(() => expect(voice.texts).toHaveLength(1))
  voice.read(1)
  // Not awaited: `ttsStart` itself waits for this stop, which keeps "stopped" ahead of the second
  // "started".
  audio.ttsStop(true)
  expect(audio.ttsIsAutoRestart()).toBe(true)
  await audio.ttsStart('Rain.')
  await vi.waitFor(() => expect(voice.texts).toEqual(['The gull is back.', 'Rain.']))
  voice.read()
  expect(events).toEqual(['started', 'stopped', 'started', 'stopped'])
  // It was read to its end: nothing is left to go on with.
  expect(audio.ttsIsAutoRestart()).toBe(false)
})

test.each([
  ['a language that no voice speaks', () => audio.setLocale('sv'), /^Unsupported language/],
  ['a device without voices', () => new TestVoice([]), /^An error occured/],
])('%s is said, and the app is free again', async (_, prepare, message) => {
  const toasts: string[] = []
  listeners.push(EventRegister.on('SHOW_TOAST', ({ text }) => toasts.push(text)))
  prepare()
  await audio.ttsStart('The gull is back.')
  expect(toasts).toEqual([expect.stringMatching(message)])
  expect([isWaiting, voice.texts.length]).toEqual([false, 0])
  // A failed start reports a stop although nothing had started, and that also takes the overlay
  // away.
  expect(events).toEqual(['stopped'])
})

test('only a translated article is read in the voice of its language', async () => {
  const setLanguage = vi.spyOn(speech, 'setLanguage')
  audio.setLanguage('it')
  await audio.ttsStart('Il ponte', true)
  await audio.ttsStart('The bridge')
  // The language stays set after the first text, but without the flag the second is read in the
  // app's own.
  expect(setLanguage.mock.calls).toEqual([['it'], ['en']])
})
