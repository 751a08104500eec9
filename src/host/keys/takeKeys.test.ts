import { afterEach, expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { takeKeys } from './takeKeys'

afterEach(() => document.body.replaceChildren())

test('only a reader who uses keys sees where they are', async () => {
  const open = async () => {
    const text = document.body.appendChild(document.createElement('div'))
    takeKeys({ current: text })
    await expect.poll(() => document.activeElement).toBe(text)
    return text.matches(':focus-visible')
  }
  expect(await open()).toBe(false)
  document.body.replaceChildren()
  await userEvent.keyboard('{Enter}')
  expect(await open()).toBe(true)
})
