/*
 * Checks the reading bar in a rendered page, with a `TestVoice` that the tests move forward word
 * by word. Each test creates the voice, opens the sample paper and initialises the audio service
 * before it draws a `Player` with the service's own props. From there the service is driven by
 * calls and by presses on the bar, and the results are read from the texts given to the voice and
 * from the bar's accessible roles.
 */
import { afterEach, expect, inject, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { TestVoice } from '../../../host/speech/testVoice'
import { getAudio } from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import { Player } from './Player'
import { PlayerRoom } from './PlayerRoom'

// The tests get their audio from the same `getAudio()`, so a reading that one leaves behind is
// ended before the next begins.
afterEach(async () => {
  await getAudio().ttsDestroy()
  vi.unstubAllGlobals()
})

test('the bar follows the voice, and its buttons pause and end the reading', async () => {
  const voice = new TestVoice()
  await openPaper(inject('paper'), 'sample')
  await getAudio().init('en')
  const { getByRole, unmount } = await render(<Player {...getAudio().ttsPlayerProps()} />)
  const bar = getByRole('progressbar', { name: 'read', includeHidden: true })
  const press = (name: string) => getByRole('button', { name }).click()
  const next = (text: string) => vi.waitFor(() => expect(voice.texts.at(-1)).toBe(text))

  await getAudio().ttsStart('one two three four')
  await next('one two three four')
  await expect.element(bar).toBeInTheDocument()
  voice.read(2)
  // The text has 18 characters and 'one two' takes 7 of them: 7 / 18 is 38.9 percent, rounded to
  // 39.
  await expect.element(bar).toHaveAttribute('aria-valuenow', '39')

  await press('stop')
  await expect.element(getByRole('button', { name: 'read' })).toBeVisible()
  expect(getAudio().ttsIsUserPaused()).toBe(true)
  await press('read')
  // The reading resumes with the word at which it was paused, so 'two' is said again, with the
  // space before it.
  await next(' two three four')
  voice.read(1)
  expect(getAudio().ttsIsSpeaking()).toBe(true)

  // The device has been turned.
  await unmount()
  // A newly drawn player starts out hidden, so the service has to show it. The figure is 39 once
  // more: 3 characters were skipped and ' two' adds 4, which makes 7 of 18.
  const turned = await render(<Player {...getAudio().ttsPlayerProps()} />)
  getAudio().ttsShowPlayer()
  await expect.element(bar).toHaveAttribute('aria-valuenow', '39')

  // In the accessibility mode taps on the text pause it.
  await getAudio().ttsPause(true)
  await expect.element(getByRole('button', { name: 'read' })).toBeVisible()
  await press('read')
  // The number of texts proves a new start even where the words equal those of the previous one.
  await vi.waitFor(() => expect(voice.texts).toHaveLength(3))
  voice.read(1)

  // The screen draws another bar while the voice is silent.
  await press('stop')
  await turned.unmount()
  await render(<Player {...getAudio().ttsPlayerProps()} />)
  getAudio().ttsShowPlayer()
  await expect.element(bar).toHaveAttribute('aria-valuenow', '39')
  await press('read')
  await vi.waitFor(() => expect(voice.texts).toHaveLength(4))
  voice.read(1)
  await press('Close')
  await expect.element(bar).not.toBeInTheDocument()
  expect(getAudio().ttsIsSpeaking()).toBe(false)
})

test('an article that was opened over another one leaves it its bar', async () => {
  const voice = new TestVoice()
  await openPaper(inject('paper'), 'sample')
  await getAudio().init('en')
  const { getByRole } = await render(<Player {...getAudio().ttsPlayerProps()} />)
  const above = await render(<Player {...getAudio().ttsPlayerProps()} />)
  // The upper player goes before the reading starts, so the bar that appears must belong to the
  // first.
  await above.unmount()
  await getAudio().ttsStart('one two three four')
  await vi.waitFor(() => expect(voice.texts).toHaveLength(1))
  await expect.element(getByRole('progressbar', { includeHidden: true })).toBeInTheDocument()
})

test('an article that is drawn while the bar is there ends above it, too', async () => {
  const voice = new TestVoice()
  await openPaper(inject('paper'), 'sample')
  await getAudio().init('en')
  const { getByRole } = await render(<Player {...getAudio().ttsPlayerProps()} />)
  await getAudio().ttsStart('one two three four')
  await vi.waitFor(() => expect(voice.texts).toHaveLength(1))
  await expect.element(getByRole('progressbar', { includeHidden: true })).toBeInTheDocument()
  // The room is drawn after the bar has told its height, so it must find the present value and
  // can't wait for the next event.
  const { container } = await render(<PlayerRoom />)
  expect(container.firstElementChild?.clientHeight).toBe(50)
})
