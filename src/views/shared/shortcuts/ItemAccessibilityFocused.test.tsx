/*
 * Checks how a row that can be focused reacts to taps, keys and a screen reader, and what the
 * app's own voice says meanwhile. TestVoice records the spoken texts in order, so a test can tell
 * a repeated reading from a missing one. The audio service is shared, so it is initialised before
 * each test and destroyed after it. Speech starts with a delay, which is why its texts are mostly
 * waited for.
 */
import type { ComponentProps } from 'react'
import { Text } from 'react-native'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { TestVoice } from '../../../host/speech/testVoice'
import { getAudio } from '../../../lib/core/Services'
import { ItemAccessibilityFocused } from './ItemAccessibilityFocused'

let voice: TestVoice

beforeEach(async () => {
  // A fresh voice for each test, so its texts hold only what that test has caused.
  voice = new TestVoice()
  await getAudio().init('en')
})

afterEach(async () => {
  await getAudio().ttsDestroy()
  setLaunchSettings()
  vi.unstubAllGlobals()
})

const Row = (props: ComponentProps<typeof ItemAccessibilityFocused>) => (
  <ItemAccessibilityFocused {...props}>
    <Text>{props.accessibilityLabel}</Text>
  </ItemAccessibilityFocused>
)

/**
 * The frame is a border of 2px on the group that carries the label; the part to tap is found as a
 * button.
 */
const isFramed = (name: string) =>
  getComputedStyle(page.getByRole('group', { name }).element()).borderTopWidth === '2px'

test('in accessibility mode a tap reads a row and frames it alone, a double tap presses it', async () => {
  const onPress = vi.fn()
  await render(
    <>
      <Row accessibilityEnabled accessibilityLabel="Politics" onPress={onPress} />
      <Row accessibilityEnabled accessibilityLabel="Sports" onPress={onPress} />
      <Row accessibilityEnabled accessibilityLabel="" />
    </>,
  )
  const buttons = page.getByRole('button')
  // Three rows but two buttons: the one with an empty label offers nothing to press.
  await expect.element(buttons).toHaveLength(2)
  await buttons.nth(0).click()
  await vi.waitFor(() => expect(voice.texts).toEqual(['Politics']))
  await expect.poll(() => ['Politics', 'Sports'].map(isFramed)).toEqual([true, false])
  await buttons.nth(1).click()
  await vi.waitFor(() => expect(voice.texts).toEqual(['Politics', 'Sports']))
  await expect.poll(() => ['Politics', 'Sports'].map(isFramed)).toEqual([false, true])

  expect(onPress).not.toHaveBeenCalled()
  // The frame is on the second row by now. The double tap on the first presses it once and adds no
  // reading to the two before.
  await buttons.nth(0).dblClick()
  expect(onPress).toHaveBeenCalledOnce()
  expect(voice.texts).toHaveLength(2)
})

test('a row is read once each time it gets the focus', async () => {
  const { rerender } = await render(<Row accessibilityEnabled focused accessibilityLabel="Politics" />)
  // Only the style differs, so the focus isn't new and the text must not be read again.
  await rerender(<Row accessibilityEnabled focused accessibilityLabel="Politics" style={{ margin: 1 }} />)
  await vi.waitFor(() => expect(voice.texts).toEqual(['Politics']))
  // The focus has to go and come back before the same label is read a second time.
  await rerender(<Row accessibilityEnabled accessibilityLabel="Politics" />)
  await rerender(<Row accessibilityEnabled focused accessibilityLabel="Politics" />)
  await vi.waitFor(() => expect(voice.texts).toEqual(['Politics', 'Politics']))
})

test('outside that mode keys lead to a row and press it, and nothing is read unasked', async () => {
  const onPress = vi.fn()
  const onFocusChange = vi.fn()
  // The row only reports a focus through onFocusChange; its owner decides, so the test plays the
  // owner and renders it again with the new value.
  const row = (focused: boolean) => (
    <Row touchable accessibilityLabel="Sports" {...{ onPress, onFocusChange, focused }} />
  )
  const { rerender } = await render(row(false))
  await userEvent.keyboard('{Tab}')
  expect(onFocusChange).toHaveBeenLastCalledWith(true)
  await rerender(row(true))
  await userEvent.keyboard('{Enter}')
  expect(onPress).toHaveBeenCalledOnce()
  expect(voice.texts).toEqual([])
})

test('a screen reader is led to the focused row, which is pressed with one tap', async () => {
  // With a screen reader on, one tap presses the row where the app's own mode needs two, and the
  // app's voice keeps silent.
  setLaunchSettings({ screenReader: true })
  const onPress = vi.fn()
  await render(
    <>
      <Row accessibilityEnabled accessibilityLabel="Politics" onPress={onPress} />
      <Row accessibilityEnabled accessibilityLabel="Sports" onPress={onPress} focused />
    </>,
  )
  const row = page.getByRole('button', { name: 'Sports' })
  await expect.element(row).toHaveFocus()
  await row.click()
  expect(onPress).toHaveBeenCalledOnce()
  expect(voice.texts).toEqual([])
})

test('taps on an article pause its reading and go on with it, a new drawing does not', async () => {
  const article = (focused: boolean) => (
    <Row accessibilityEnabled enablePause accessibilityLabel="one two three" focused={focused} />
  )
  const first = await render(article(true))
  // The button is looked up at each tap, so this also works on the row drawn after the first one
  // is gone.
  const tap = () => page.getByRole('button').click()
  await vi.waitFor(() => expect(voice.texts).toEqual(['one two three']))
  voice.read(2)
  // A newly mounted row with the same text must find the reading under way and leave it alone: the
  // next tap pauses it, and no second "one two three" is recorded.
  await first.unmount()
  const { rerender } = await render(article(true))
  expect(getAudio().ttsIsSpeaking()).toBe(true)
  await tap()
  await vi.waitFor(() => expect(getAudio().ttsIsUserPaused()).toBe(true))
  await tap()
  // Two words had been read, and the reading goes on from the second one, so that word is heard
  // again.
  await vi.waitFor(() => expect(voice.texts).toEqual(['one two three', ' two three']))
  voice.read(1)

  // Somebody who wanted silence isn't read the next article either, until the next tap.
  await tap()
  await vi.waitFor(() => expect(getAudio().ttsIsUserPaused()).toBe(true))
  // Getting the focus anew would normally start a reading, as in the test further up. The reader's
  // pause outlasts it, so there are still two texts.
  await rerender(article(false))
  await rerender(article(true))
  expect(voice.texts).toHaveLength(2)
  await tap()
  // After the change of focus the tap starts the article from its beginning, not from where it was
  // paused.
  await vi.waitFor(() => expect(voice.texts.at(-1)).toBe('one two three'))
})
