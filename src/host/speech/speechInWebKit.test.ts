import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pause } from '../../../tools/pause.ts'
import { speech } from './Speech.ts'
import { TestVoice } from './testVoice.ts'

vi.mock('../device/engine.ts', () => ({ isWebKit: true }))

afterEach(async () => {
  await speech.stop()
  vi.unstubAllGlobals()
})

/** Speaks only once it has been asked during a tap, as on iPhones. */
class ShyVoice extends TestVoice {
  #isAllowed = false

  override speak(utterance: Parameters<TestVoice['speak']>[0]): void {
    this.#isAllowed ||= window.event?.type === 'click' && window.event.isTrusted
    if (this.#isAllowed) super.speak(utterance)
  }
}

test('a text that comes after the tap is read, too', async () => {
  const voice = new ShyVoice()
  await userEvent.click(document.body)
  await pause(50)
  speech.speak('The gull has come back.')
  await vi.waitFor(() => expect(voice.texts).toContain('The gull has come back.'))
})

/** Loses what it is given while it tells that it has read something. */
class ForgetfulVoice extends TestVoice {
  #isEnding = false

  override speak(utterance: Parameters<TestVoice['speak']>[0]): void {
    if (!this.#isEnding) super.speak(utterance)
  }

  override end(): void {
    this.#isEnding = true
    super.end()
    this.#isEnding = false
  }
}

test('what follows a text is read, too', async () => {
  const voice = new ForgetfulVoice()
  const texts = ['The gull has come back.', 'It has brought a friend.']
  texts.forEach(speech.speak)
  await vi.waitFor(() => expect(voice.texts).toHaveLength(1))
  voice.read()
  // Long before a voice that stays silent is asked again.
  await vi.waitFor(() => expect(voice.texts).toEqual(texts), { timeout: 3000 })
})
