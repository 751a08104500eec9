/*
 * Plays the browser's part to the reading queue, and checks how texts are cut and voices chosen. A
 * test of the queue first makes a TestVoice, which puts itself in place of the browser's globals;
 * speak() then hands it the first piece, and calls such as read() or interrupt() make it report
 * back. What the listener hears gathers in two shared arrays. The queue is shared as well, so it
 * is emptied after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { piecesOf } from './pieces.ts'
import { speech } from './Speech.ts'
import { TestVoice } from './testVoice.ts'
import { chooseVoice } from './voices.ts'

const heard: string[] = []
const words: string[] = []
/** Of the text that a test reads, to look up its words. */
let text = ''

beforeEach(() => {
  heard.length = 0
  words.length = 0
  speech.listen({
    onStarted: id => heard.push(`${id} started`),
    // Words are cut out of the whole text by the reported place, so a wrong offset shows as a
    // wrong word.
    onProgress: (_, start, length) => words.push(text.slice(start, start + length)),
    onFinished: id => heard.push(`${id} finished`),
    onCancelled: id => heard.push(`${id} cancelled`),
  })
})
afterEach(async () => {
  // Comes first, while the stubbed voice and any fake timers are still there to be cancelled.
  await speech.stop()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

async function speak(...texts: string[]): Promise<string[]> {
  const ids = texts.map(text => speech.speak(text))
  // speak() only queues a microtask; after this wait the first piece is with the voice.
  await Promise.resolve()
  return ids
}

test('a browser without voices says so', async () => {
  await expect(speech.ready()).rejects.toMatchObject({ code: 'no_engine' })
})

test('long texts are read in short pieces, each word told by its place in the whole text', async () => {
  const voice = new TestVoice()
  text = `${'The gull, said the harbour master, has come back to the pier. '.repeat(9)}${'far '.repeat(60)}\n***\n`
  const [first, second] = await speak(text, 'Weather.')
  voice.read()
  // The last word belongs to "Weather." and was looked up in the wrong text, so it is left out.
  // The "***" counts, since it is joined to the sentence before it.
  expect(words.slice(0, -1)).toEqual(text.trim().split(/\s+/))
  expect(Math.max(...voice.texts.map(({ length }) => length))).toBeLessThanOrEqual(160)
  expect(voice.texts[0]).toMatch(/pier\. $/)
  expect(heard).toEqual([`${first} started`, `${first} finished`, `${second} started`, `${second} finished`])
})

test('whoever stops the voice has heard the end of each text, and of those texts only', async () => {
  const voice = new TestVoice()
  const dropped = await speak('One two.', 'Three.', 'Four.')
  voice.read(1)
  await speech.stop()
  expect(heard.slice(1)).toEqual(dropped.map(id => `${id} cancelled`))

  heard.length = 0
  // Goes out before the late error of the dropped text arrives, which must not touch the new one.
  const [next] = await speak('Five.')
  // By now the browser has told the end of the dropped one.
  await new Promise(resolve => setTimeout(resolve, 20))
  voice.read()
  expect(heard).toEqual([`${next} started`, `${next} finished`])
})

test('a voice that is kept from speaking, as by a call, goes on where it was', async () => {
  vi.useFakeTimers()
  const voice = new TestVoice()
  text = 'One two three.'
  const [first, last] = await speak(text, 'Four.')
  voice.read(2)
  voice.isSilent = true
  // After 5000 + 14 * 120 = 6680 ms without a word the rest is asked for again, then every 10
  // seconds. Ten minutes stay below the hour after which the queue gives up.
  vi.advanceTimersByTime(600_000)
  expect(heard).toEqual([`${first} started`])
  voice.isSilent = false
  voice.read(2)
  // "two" had begun but may not have been heard to its end, so the rest starts there, at character
  // 4.
  expect(words).toEqual(['One', 'two', 'two', 'three.'])
  voice.read()
  expect(heard.slice(1)).toEqual([`${first} finished`, `${last} started`, `${last} finished`])
})

test('a voice that never begins ends all texts, one that never returns does so in the end', async () => {
  vi.useFakeTimers()
  const voice = new TestVoice()
  voice.isSilent = true
  const never = await speak('One two.', 'Three.')
  // Nothing was heard yet, so the first timeout drops the whole queue instead of asking again.
  vi.advanceTimersByTime(10_000)
  expect(heard).toEqual(never.map(id => `${id} cancelled`))

  heard.length = 0
  const ids = await speak('One two.', 'Three.')
  // One sign of life is enough to make the queue wait up to an hour.
  voice.start()
  vi.advanceTimersByTime(2 * 3_600_000)
  expect(heard.slice(1)).toEqual(ids.map(id => `${id} cancelled`))
})

test('a voice that a screen reader interrupts goes on where it was', async () => {
  vi.useFakeTimers()
  const voice = new TestVoice()
  text = 'One two three.'
  const [id] = await speak(text)
  // Pressing the button that lets it read is said aloud, too.
  voice.interrupt()
  // Longer than the 1500 ms that an interruption is given before the reading goes on.
  vi.advanceTimersByTime(2000)
  voice.read(2)
  voice.interrupt()
  vi.advanceTimersByTime(2000)
  voice.read()
  expect(words).toEqual(['One', 'two', 'two', 'three.'])
  expect(heard).toEqual([`${id} started`, `${id} finished`])
})

test('a refusal ends all texts that wait', async () => {
  const voice = new TestVoice()
  const ids = await speak('One.', 'Two.')
  voice.refuse()
  expect(heard).toEqual(ids.map(id => `${id} cancelled`))
  expect(voice.texts).toEqual(['One.'])
})

// The last case has 218 characters, over the limit of 160, and is cut after its comma rather than
// at the last space that fits.
test.each([
  ['Said Mr. Crewe. "No," said J. Crewe.', ['Said Mr. Crewe. ', '"No," said J. Crewe.']],
  ['On Sept. 3, Det. Hall and prof. Bianchi met.', ['On Sept. 3, Det. Hall and prof. Bianchi met.']],
  [
    'The band played on. Nobody said no. It rained.',
    ['The band played on. ', 'Nobody said no. ', 'It rained.'],
  ],
  ['Das war am 5. März. Es regnete!', ['Das war am 5. März. ', 'Es regnete!']],
  ['Weather.\nRain', ['Weather.\n', 'Rain']],
  [
    `${'far '.repeat(30)}and, ${'so '.repeat(30)}on.`,
    [`${'far '.repeat(30)}and, `, `${'so '.repeat(30)}on.`],
  ],
])('%j is read sentence by sentence', (text, pieces) => {
  expect(piecesOf(text).map(({ text }) => text)).toEqual(pieces)
})

// The spelling tells the voices apart: "en_GB" is on the device, "en-GB" needs a network.
test.each([
  ['en-GB', 'en_GB'],
  ['en', 'en_GB'],
  ['en-AU', 'en_US'],
  ['it', 'it-IT'],
  ['nn-NO', 'nb-NO'],
  ['sv', undefined],
  ['no language', undefined],
])('%s is read to a British reader by the voice %s', (code, lang) => {
  const voice = (lang: string, more?: Partial<SpeechSynthesisVoice>) =>
    ({ lang, localService: true, name: 'Ann', ...more }) as SpeechSynthesisVoice
  // The Alberts would outrank the others of their language if they weren't left out as novelties,
  // which is why "sv" finds nothing.
  const voices = [
    voice('de-DE'),
    ...['en_GB', 'en_US', 'sv-SE'].map(lang => voice(lang, { name: 'Albert', default: true })),
    voice('en-GB', { localService: false }),
    voice('en-IE'),
    voice('en_US', { default: true }),
    voice('en_GB'),
    voice('it-IT', { localService: false }),
    voice('nb-NO'),
  ]
  // A bare "en" takes its region from the first English entry here, so GB.
  const chosen = chooseVoice(voices, code, ['fr', 'en-GB', 'en-US'])
  expect(chosen?.lang).toBe(lang)
  expect(chosen?.name).not.toBe('Albert')
})
