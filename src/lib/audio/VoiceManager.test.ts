/*
 * Drives a real `VoiceManager` through the voice package with a fake browser recogniser, and
 * checks when it listens again, pauses or gives up. The tests play the speaker by calling `hear`
 * or `fail` on the newest entry of `Recognition.all`; the manager answers with events, which
 * listeners turn into `isShown`, `isCovered`, `hints` and `understood`. The recogniser must be
 * stubbed before the voice package is loaded, and that before the manager is made. Tests of pauses
 * turn to fake timers only after the first start.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { EventRegister, type ListenerId } from '../core/EventRegister'
import { getAudio } from '../core/Services'
import { ShortcutManager } from '../shortcuts/ShortcutManager'
import { OptionalPackages } from '../utils/OptionalPackages'
import { loadVoice } from '../utils/packages/Voice'
import { VoiceManager } from './VoiceManager'

/** Takes the place of the browser's recogniser. */
class Recognition {
  /**
   * One entry for each start that was accepted, so its length tells how often the listening began.
   */
  static all: Recognition[] = []
  static isRefused = false
  onspeechstart?: () => void
  onresult?: (event: object) => void
  onerror?: (event: object) => void
  onend?: () => void
  start(): void {
    // Thrown before the entry is added: a refused start doesn't count.
    if (Recognition.isRefused) throw new Error('refused')
    Recognition.all.push(this)
  }
  abort(): void {
    this.onend?.()
  }
  hear(...sentences: string[]): void {
    this.onspeechstart?.()
    // The sentences are alternatives for one utterance, not utterances in a row.
    this.onresult?.({ results: [sentences.map(transcript => ({ transcript }))] })
    this.onend?.()
  }
  fail(error: string): void {
    this.onerror?.({ error })
    this.onend?.()
  }
}

let voice: VoiceManager
let isShown = false
/** A hint covers the screen. */
let isCovered = false
const hints: (string | undefined)[] = []
const understood: string[][] = []
const listeners: ListenerId[] = []

beforeEach(() => {
  vi.stubGlobal('SpeechRecognition', Recognition)
  Recognition.all = []
  Recognition.isRefused = false
  hints.length = 0
  understood.length = 0
  // The app's own manager would take over the recogniser when it is made.
  getAudio()
  // Has to come before the constructor, which fetches the recogniser once and hangs its handlers
  // on it.
  OptionalPackages.modules.Voice = loadVoice()
  voice = new VoiceManager()
  listeners.push(
    EventRegister.on('CHANGE_VOICE_OVERLAY', ({ visible }) => {
      isShown = visible
    }),
    EventRegister.on('SHOW_HINT', ({ config }) => {
      isCovered = true
      hints.push(config.hint)
    }),
    EventRegister.on('HIDE_HINT', () => {
      isCovered = false
    }),
    EventRegister.on('ON_VOICE_RECOGNITION', ({ values }) => understood.push(values)),
  )
})
afterEach(async () => {
  vi.useRealTimers()
  // Also ends the waiting for the network and the app, which could start this manager again during
  // a later test. The listeners go afterwards, so that they still see the bar disappear:
  // `beforeEach` doesn't reset `isShown`.
  await voice.stop()
  listeners.splice(0).forEach(EventRegister.rm)
  vi.unstubAllGlobals()
})

/** The one that listens for the sentence of this number. */
const listening = (count: number) =>
  vi.waitFor(() => {
    expect(Recognition.all).toHaveLength(count)
    // The fake records a start before the manager counts as running, and an error that comes in
    // between would be ignored.
    expect(voice.isRunning()).toBe(true)
    return Recognition.all.at(-1) as Recognition
  })

test('one spoken command after the other is carried out, until somebody stops it', async () => {
  const next = vi.fn()
  const id = ShortcutManager.register({
    props: { shortcutEnabled: true, shortcutPriority: 1 },
    handleShortcut: () => [{ keys: ['next'], callback: next }],
  })
  expect(await voice.start(true)).toBe(true)
  expect(isShown).toBe(true)
  ;(await listening(1)).hear('text', 'Next')
  ;(await listening(2)).fail('no-speech')
  const last = await listening(3)
  last.hear('gull')
  await listening(4)
  ShortcutManager.unregister(id)
  expect(next).toHaveBeenCalledOnce()
  expect(understood).toEqual([['next'], ['gull']])
  expect(hints).toEqual([])

  await voice.stop()
  expect([isShown, voice.isRunning(), voice.loop]).toEqual([false, false, false])
  // Leaves a restart that was still under way the time to show itself.
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(Recognition.all).toHaveLength(4)
})

const SHORT_BREAK = 5000
const LONG_BREAK = 60_000

test('a short time without a network is only a pause, as often as somebody is heard in between', async () => {
  await voice.start(true)
  vi.useFakeTimers()
  Recognition.all[0]?.fail('network')
  await vi.advanceTimersByTimeAsync(500)
  expect([Recognition.all.length, isCovered]).toEqual([1, true])
  // The first pause lasts 1000 ms, so the second try falls into this step and takes the hint away.
  await vi.advanceTimersByTimeAsync(SHORT_BREAK)
  expect([Recognition.all.length, isCovered, voice.isRunning(), isShown]).toEqual([2, false, true, true])
  for (let error = 2; error <= 10; error++) {
    // Speech sets the count of errors back to 0. Errors 1 to 5 use up the five retries, and 6 to
    // 10 get five new ones; without this line the sixth would end the listening.
    if (error === 6) Recognition.all.at(-1)?.onspeechstart?.()
    Recognition.all.at(-1)?.fail('network')
    // Outlasts even the fifth pause, 1000 * 2 ** 4 = 16000 ms.
    await vi.advanceTimersByTimeAsync(LONG_BREAK)
  }
  expect(hints).toEqual(Array(10).fill('Voice recognition error (no connection)'))
})

test.each<[what: string, comeBack: () => unknown]>([
  ['the network', () => dispatchEvent(new Event('online'))],
  [
    'the app',
    () => EventRegister.emit('ON_STATE_CHANGE_GOING_FOREGROUND', { currentAppState: '', nextAppState: '' }),
  ],
])('after a long one the listening ends, and begins anew when %s is back', async (_, comeBack) => {
  await voice.start(true)
  vi.useFakeTimers()
  for (let error = 1; error <= 6; error++) {
    Recognition.all.at(-1)?.fail('network')
    if (error < 6) await vi.advanceTimersByTimeAsync(LONG_BREAK)
  }
  // The sixth error finds the retries used up: it ends the listening without a hint, hence five.
  expect([isShown, voice.isRunning(), hints.length]).toEqual([false, false, 5])
  const tries = Recognition.all.length
  comeBack()
  // Moves no clock, but lets the promises of the new start settle.
  await vi.advanceTimersByTimeAsync(0)
  expect([isShown, voice.isRunning(), Recognition.all.length]).toEqual([true, true, tries + 1])

  // Whoever stops it isn't listened to any more.
  Recognition.all.at(-1)?.fail('network')
  await voice.stop()
  comeBack()
  await vi.advanceTimersByTimeAsync(LONG_BREAK)
  expect([isShown, Recognition.all.length]).toEqual([false, tries + 1])
})

test('a microphone that is refused leaves no bar over the screen', async () => {
  Recognition.isRefused = true
  expect(await voice.start(true)).toBe(false)
  // The bar is raised before the recogniser starts, so the failure itself has to lower it.
  expect([isShown, voice.isRunning()]).toEqual([false, false])
})
