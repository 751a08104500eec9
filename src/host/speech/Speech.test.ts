import { afterEach, beforeEach, expect, test, vi } from 'vitest'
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
    onProgress: (_, start, length) => words.push(text.slice(start, start + length)),
    onFinished: id => heard.push(`${id} finished`),
    onCancelled: id => heard.push(`${id} cancelled`),
  })
})
afterEach(async () => {
  await speech.stop()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

async function speak(...texts: string[]): Promise<string[]> {
  const ids = texts.map(text => speech.speak(text))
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
  const [next] = await speak('Five.')
  // By now the browser has told the end of the dropped one.
  await new Promise(resolve => setTimeout(resolve, 20))
  voice.read()
  expect(heard).toEqual([`${next} started`, `${next} finished`])
})

test('a voice that falls silent goes on with the next text, one that never begins ends them all', async () => {
  vi.useFakeTimers()
  const voice = new TestVoice()
  const [silent, next, last] = await speak('One two.', 'Three.', 'Four.')
  voice.isSilent = true
  voice.start()
  vi.advanceTimersByTime(6000)
  expect(heard).toEqual([`${silent} started`, `${silent} finished`])
  vi.advanceTimersByTime(10_000)
  expect(heard.slice(2)).toEqual([`${next} cancelled`, `${last} cancelled`])
})

test('a refusal ends all texts that wait', async () => {
  const voice = new TestVoice()
  const ids = await speak('One.', 'Two.')
  voice.refuse()
  expect(heard).toEqual(ids.map(id => `${id} cancelled`))
  expect(voice.texts).toEqual(['One.'])
})

test.each([
  ['en-GB', 'en_GB'],
  ['en', 'en_US'],
  ['it', 'it-IT'],
  ['nn-NO', 'nb-NO'],
  ['sv', undefined],
  ['no language', undefined],
])('%s is read by the voice %s', (code, lang) => {
  const voice = (lang: string, localService = true) => ({ lang, localService }) as SpeechSynthesisVoice
  const voices = [
    voice('de-DE'),
    voice('en-GB', false),
    voice('en_US'),
    voice('en_GB'),
    voice('it-IT', false),
    voice('nb-NO'),
  ]
  expect(chooseVoice(voices, code)?.lang).toBe(lang)
})
