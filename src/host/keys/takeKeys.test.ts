/*
 * Checks when `takeKeys` moves the focus to a newly opened view, when it leaves it where it is,
 * and how Enter then presses the earlier button again. The modules remember the last command and
 * the last press across tests, so the order of the tests counts.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pause } from '../../../tools/pause'
import { keepKeyFocus } from './keepKeyFocus'
import { takeKeys } from './takeKeys'

afterEach(() => document.body.replaceChildren())

test('only a reader who uses keys sees where they are', async () => {
  const open = async () => {
    const text = document.body.appendChild(document.createElement('div'))
    takeKeys({ current: text })
    await expect.poll(() => document.activeElement).toBe(text)
    return text.matches(':focus-visible')
  }
  // No key has been pressed so far, so the focus comes without a visible mark; the Enter below
  // changes that.
  expect(await open()).toBe(false)
  document.body.replaceChildren()
  await userEvent.keyboard('{Enter}')
  expect(await open()).toBe(true)
})

test('who turns by another key keeps the button that he has pressed before', async () => {
  document.body.innerHTML = '<button>Listen</button><div></div>'
  const [button, text] = document.body.children as unknown as [HTMLButtonElement, HTMLElement]
  button.focus()
  // Enter clicks the button, but the arrow key after it clears the mark that the click was the
  // last command, so the button counts as something else that has the focus.
  await userEvent.keyboard('{Enter}{ArrowRight}')
  takeKeys({ current: text })
  await pause(300)
  expect(document.activeElement).toBe(button)
})

test('Enter presses again what has led on, but not while it is still held', async () => {
  document.body.innerHTML = '<button>Next</button><div tabindex="-1">Text</div>'
  const [button, text] = document.body.children as unknown as [HTMLButtonElement, HTMLElement]
  const presses = vi.fn()
  button.addEventListener('click', presses)
  button.focus()
  await userEvent.keyboard('{Enter}')
  takeKeys({ current: text })
  await vi.waitFor(() => expect(document.activeElement).toBe(text))
  // A repeat neither presses the button nor uses up the listener that waits for a fresh Enter.
  text.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', repeat: true, bubbles: true }))
  expect(presses).toHaveBeenCalledOnce()
  // The first keydown focuses and clicks the button; the eight repeats are cancelled, since the
  // focus is no longer where the key went down. So two clicks in all.
  await userEvent.keyboard('{Enter>9/}')
  expect(presses).toHaveBeenCalledTimes(2)
  takeKeys({ current: text })
  await vi.waitFor(() => expect(document.activeElement).toBe(text))
})

test('who comes back to a button is there, and not in the text around it', async () => {
  const text = document.body.appendChild(document.createElement('div'))
  const button = text.appendChild(document.createElement('button'))
  button.focus()
  const giveFocusBack = keepKeyFocus()
  button.blur()
  takeKeys({ current: text })
  giveFocusBack()
  await expect.poll(() => document.activeElement).toBe(button)
  await pause(300)
  expect(document.activeElement).toBe(button)
})
