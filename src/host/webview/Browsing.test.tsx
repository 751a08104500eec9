/*
 * Drives a web view in a real browser and checks how it behaves between a tap on a link and the
 * arrival of the page behind it. Most tests open a small text with one link, press it, and then
 * read two things: the events that the view has recorded in order, and the iframes in its element.
 * The address in `LATE` asks the server to wait, which keeps that gap open long enough to look
 * into it. The last two tests cover messages across a change of page, and Back from a note.
 */
import { expect, inject, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pause } from '../../../tools/pause.ts'
import { losePatience } from '../../lib/utils/testPatience.ts'
import { back } from '../back/Back.ts'
import { patience } from '../patience.ts'
import { showWebView } from './testWebView.tsx'
import type { NavigationState } from './WebView.tsx'

const SPEAKING = `${inject('pages')}/pages/speaking.html`
const LATE = `${inject('paper')}/test/text?text=Here&wait=1500`

/** Until the end of the test. */
function impatient() {
  losePatience()
  // Browsing waits 4000 ms times this factor before a link can count as a file. At 0.1 that is 400
  // ms, well before `LATE` answers after its 1500.
  patience.factor = 0.1
}

function showPageWithLink(href: string) {
  const html = `<a href="${href}">Go on</a>`
  const view = showWebView({ source: { html, folders: [] }, onShouldStartLoadWithRequest: () => true })
  const states = () =>
    view.events.filter(([name]) => name === 'state').map(([, state]) => state as NavigationState)
  return Object.assign(view, {
    press: () => view.page().getByText('Go on').first().click(),
    count: (name: string) => view.events.filter(event => event[0] === name).length,
    lastState: () => states().at(-1),
  })
}

test('a link is on its way until its page is there: only then does a load begin, and a second tap changes nothing', async () => {
  const view = showPageWithLink(LATE)
  await view.loaded()
  await view.press()
  await expect.poll(() => view.element.querySelectorAll('iframe').length).toBe(2)
  const next = view.element.querySelectorAll('iframe')[1]
  view.handle.injectJavaScript(`document.querySelector('a').click()`)
  // The same element, not just the same number: Browsing returns early while the same address is
  // still awaited, so no new frame takes its place.
  expect(view.element.querySelectorAll('iframe')[1]).toBe(next)
  expect(view.count('start')).toBe(1)
  // Only one page is in the list so far; `canGoBack` is true because an awaited link counts as
  // something to take back.
  expect(view.lastState()).toEqual({ url: 'about:blank', loading: false, canGoBack: true })
  await view.loaded(2)
  expect([...view.element.querySelectorAll('iframe')]).toEqual([next])
  expect(view.count('start')).toBe(2)
  expect(view.lastState()).toEqual({ url: LATE, loading: false, canGoBack: true })
})

test('Back takes back a link whose page isn’t there yet, and nothing else', async () => {
  const view = showPageWithLink(LATE)
  await view.loaded()
  await view.press()
  await vi.waitFor(() => expect(view.lastState()?.canGoBack).toBe(true))
  expect(view.handle.goBack()).toBe(true)
  expect(view.lastState()?.canGoBack).toBe(false)
  expect(view.handle.goBack()).toBe(false)
  // Longer than the 1500 ms that the link waits, so a frame that was still loading would show up
  // here as a second start.
  await pause(2000)
  expect(view.count('start')).toBe(1)
})

test('after a link to a file nothing turns for long, and the page in view doesn’t count as loaded once more', async () => {
  losePatience()
  const view = showPageWithLink(`${inject('paper')}/test/bytes?length=10`)
  await view.loaded()
  await view.press()
  const progress = () => view.events.findLast(([name]) => name === 'progress')?.[1]
  await expect.poll(progress).toEqual({ progress: 0.1 })
  await expect.poll(progress).toEqual({ progress: 1 })
  expect(view.lastState()?.canGoBack).toBe(false)
  // Giving up on a link tells progress 1 and a new state, but neither a start nor an end.
  expect([view.count('start'), view.count('end')]).toEqual([1, 1])
})

test('the reader is told that a page is on its way for as long as its server is silent', async () => {
  impatient()
  const view = showPageWithLink(LATE)
  await view.loaded()
  const before = view.count('progress')
  await view.press()
  await view.loaded(2)
  const told = view.events.filter(([name]) => name === 'progress').slice(before)
  const start = told.findIndex(([, event]) => (event as { progress: number }).progress > 0.1)
  expect(told.slice(0, start).every(([, event]) => (event as { progress: number }).progress === 0.1)).toBe(
    true,
  )
})

test('a second tap on what seemed to be a file doesn’t throw away the page that is on its way after all', async () => {
  impatient()
  // The question to the server is answered at once, so after 400 ms the link passes for a file.
  // The iframe doesn't load through `fetch`, and its page still comes.
  vi.spyOn(window, 'fetch').mockResolvedValue(new Response())
  const view = showPageWithLink(LATE)
  await view.loaded()
  await view.press()
  const progress = () => view.events.findLast(([name]) => name === 'progress')?.[1]
  await expect.poll(progress).toEqual({ progress: 0.1 })
  await expect.poll(progress).toEqual({ progress: 1 })
  const frames = () => [...view.element.querySelectorAll('iframe')]
  const first = frames()[1]
  await view.press()
  // The page in view, the first frame for the link and the one from the second tap. Whichever of
  // the two arrives first closes the other.
  await expect.poll(frames).toHaveLength(3)
  await view.loaded(2)
  expect(frames()).toEqual([first])
})

test('a stranger’s page that leads to a login says nothing in its name', async () => {
  const script = `const tell = () => ReactNativeWebView.postMessage('{}')
    setInterval(tell, 1)
    addEventListener('load', () => setTimeout(() => { open('${SPEAKING}'); for (let n = 0; n < 500; n++) tell() }, 300))`
  const view = showWebView({
    source: { html: `<script>${script}</script>`, baseUrl: 'https://stranger.example', folders: [] },
    onShouldStartLoadWithRequest: () => true,
  })
  await view.message('SECRETS')
  const begin = view.events.findIndex(
    ([name, state]) => name === 'state' && (state as NavigationState).url === SPEAKING,
  )
  const senders = view.events.slice(begin).filter(([name]) => name === 'message')
  // Without such a state the index would be -1, and the slice above would hold just the last
  // event.
  expect(begin).toBeGreaterThan(0)
  expect(new Set(senders.map(([, event]) => (event as { url: string }).url))).toEqual(new Set([SPEAKING]))
})

test('from a note Back leads to the text again, and only then out of it', async () => {
  const html = '<a href="#note">See the note</a><p style="height:3000px"></p><p id="note">A note</p>'
  const view = showWebView({ source: { html, folders: [] } })
  const isAtNote = () => {
    // Empties the list in place, so that no answer from an earlier poll is left in it.
    view.events.length = 0
    view.handle.injectJavaScript(
      'ReactNativeWebView.postMessage(JSON.stringify({ type: "PLACE", content: scrollY > 999 }))',
    )
    return view.message('PLACE')
  }
  const leave = vi.fn(() => true)
  // Registered before the link is followed: the handler for the way back from the note comes later
  // and gets the first Escape. It removes itself then, which leaves the second one to `leave`.
  onTestFinished(back.onBack(leave))
  await view.loaded()
  await view.page().getByText('See the note').click()
  await expect.poll(isAtNote).toBe(true)
  await userEvent.keyboard('{Escape}')
  await expect.poll(isAtNote).toBe(false)
  expect(leave).not.toHaveBeenCalled()
  await userEvent.keyboard('{Escape}')
  await vi.waitFor(() => expect(leave).toHaveBeenCalledOnce())
})
