/*
 * Checks that a reader who returns to a screen gets the focus back on the control that had it, and
 * that focus placed elsewhere in the meantime is left alone. Each test takes the focus away
 * between the call of `keepKeyFocus` and that of the function it returned.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pause } from '../../../tools/pause'
import { keys } from './Keys'
import { keepKeyFocus } from './keepKeyFocus'

afterEach(() => document.body.replaceChildren())

test.each(['Enter', ' '])('who comes back is where he was, and at once when he presses "%s"', async key => {
  const story = document.body.appendChild(document.createElement('button'))
  const next = document.body.appendChild(document.createElement('button'))
  next.onclick = vi.fn()
  story.onclick = vi.fn(() => next.focus())
  story.focus()
  const giveFocusBack = keepKeyFocus()
  story.style.display = 'none'
  // The browser takes the focus from a hidden element only some time later, hence the poll.
  await expect.poll(() => document.activeElement).toBe(document.body)
  story.style.display = ''
  giveFocusBack()
  // Screen readers have to learn first that their place has gone, and look for the new one from where the caret is.
  expect(document.activeElement).not.toBe(story)
  expect(document.activeElement?.contains(getSelection()?.anchorNode ?? null)).toBe(true)
  const shortcut = vi.fn(() => true)
  onTestFinished(keys.on('down', shortcut))
  // Held until it repeats.
  await userEvent.keyboard(`{${key}>3/}`)
  // The first press moves the focus to `next`; the repeats must not press that as well.
  expect(story.onclick).toHaveBeenCalledOnce()
  expect(next.onclick).not.toHaveBeenCalled()
  expect(shortcut).not.toHaveBeenCalled()
})

test('who has gone on to something else stays there', async () => {
  document.body.innerHTML = '<button>Story</button><input>'
  const [story, field] = [...document.body.children] as HTMLElement[]
  story?.focus()
  const giveFocusBack = keepKeyFocus()
  story?.blur()
  giveFocusBack()
  field?.focus()
  // Long enough for a late return of the focus to show.
  await pause(300)
  expect(document.activeElement).toBe(field)
})
