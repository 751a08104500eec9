/*
 * Checks that after `tabFromTop` the next Tab starts at the top of the page, and that a hidden
 * frame loses the focus.
 */
import { afterEach, expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { tabFromTop } from './tabFromTop'

afterEach(() => document.body.replaceChildren())

test('after a change of all that is in view, Tab begins at its top', async () => {
  const screens = document.body.appendChild(document.createElement('div'))
  screens.innerHTML = '<button>First</button><button>Second</button><button>Last</button>'
  const second = screens.children[1] as HTMLElement
  second.focus()
  tabFromTop()
  // Left to itself, the browser would go on from the gap, to "Last".
  second.remove()
  await userEvent.tab()
  expect(document.activeElement?.textContent).toBe('First')
  await userEvent.tab()
  expect(document.activeElement?.textContent).toBe('Last')
})

test('a web document that another screen covers gets no more keys', () => {
  const frame = document.body.appendChild(document.createElement('iframe'))
  frame.focus()
  frame.style.display = 'none'
  // Hiding alone leaves the focus in the frame, so the blur below is the work of `tabFromTop`.
  expect(document.activeElement).toBe(frame)
  tabFromTop()
  expect(document.activeElement).toBe(document.body)
})
