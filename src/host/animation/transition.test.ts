/*
 * Lets a real transition end while the screen around its view is hidden, then checks that the end
 * position holds and that no error has reached the window.
 */
import { afterEach, expect, test } from 'vitest'
import { transition } from './transition.ts'

afterEach(() => document.body.replaceChildren())

test('a view whose screen is covered meanwhile ends up where it was sent', async () => {
  const view = document.createElement('div')
  const screen = document.createElement('div')
  screen.append(view)
  document.body.append(screen)
  const errors: unknown[] = []
  const note = (event: ErrorEvent) => errors.push(event.error)
  addEventListener('error', note)

  const ended = new Promise<void>(onEnd => transition(view, { translate: '0 40px' }, 50, 'linear', onEnd))
  screen.style.display = 'none'
  await ended
  screen.style.display = ''
  expect(getComputedStyle(view).translate).toBe('0px 40px')
  // The view is laid out again, so the second transition's keepPlace can write the first one's end
  // into the style before cancelling it.
  transition(view, { opacity: 0 }, 1000)
  expect(getComputedStyle(view).translate).toBe('0px 40px')
  removeEventListener('error', note)
  expect(errors).toEqual([])
})
