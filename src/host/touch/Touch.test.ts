/*
 * Sends a click, two keys and a wheel's turn through the listeners on the window. The click counts
 * once, by its pointerup.
 */
import { expect, onTestFinished, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { touch } from './Touch.ts'

test('what a person does counts as a press or as something else', async () => {
  const kinds: string[] = []
  onTestFinished(touch.onInteraction(kind => kinds.push(kind)))
  await userEvent.click(document.documentElement)
  await userEvent.keyboard('a')
  await userEvent.keyboard('{Escape}')
  window.dispatchEvent(new WheelEvent('wheel'))
  expect(kinds).toEqual(['press', 'press', 'other', 'other'])
})
