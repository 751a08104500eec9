/*
 * Runs tellScreen against a real page and checks both ways it can tell of a screen: moving the
 * focus to the heading, or announcing the name. Each test differs in where the focus is when the
 * call comes and what happens to it afterwards. The looks for a heading go on after the call
 * returns, so results are polled.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { listen } from '../../../host/keys/testHearing'
import { tellScreen } from './tellScreen'

afterEach(() => document.body.replaceChildren())

const open = (html: string) => {
  document.body.innerHTML = html
  return document.body.firstElementChild as HTMLElement
}

test('who opens a screen is at its heading, also when that comes late', async () => {
  const heard = listen()
  const button = open('<button>News</button>')
  button.focus()
  tellScreen('News')
  const heading = document.createElement('h1')
  heading.textContent = 'News'
  // The focused button leaves the page 300 ms after the call, and only then is there a heading, so
  // a single immediate look would find nothing.
  setTimeout(() => button.replaceWith(heading), 300)
  await expect.poll(() => document.activeElement).toBe(heading)
  expect(heading.matches(':focus-visible')).toBe(false)
  expect(heard).toEqual(['News'])
})

test('who types goes on typing, and hears what has opened', async () => {
  const heard = listen()
  const field = open('<input><h1>News</h1>')
  field.focus()
  tellScreen('News')
  await userEvent.keyboard('bridge')
  await expect.poll(() => heard).toEqual(['News'])
  expect(field).toHaveValue('bridge')
})

test('a key acts on what the reader has gone on to meanwhile', async () => {
  const button = open('<button>More</button><h1>News</h1>')
  button.onclick = vi.fn()
  tellScreen('News')
  // The focus moves after tellScreen has begun to watch it, so Enter has to reach this button and
  // not the heading.
  button.focus()
  await userEvent.keyboard('{Enter}')
  expect(button.onclick).toHaveBeenCalledOnce()
})

test('of two screens that open at once the last one is heard', async () => {
  const heard = listen()
  open('<h1>Events</h1><h1>The play goes on</h1>')
  tellScreen('Events')
  tellScreen('The play goes on')
  await expect.poll(() => heard).toEqual(['The play goes on'])
})
