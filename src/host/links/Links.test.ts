/*
 * Checks which addresses may leave the app and by which way: web pages through a new window, other
 * schemes through a hidden frame. The launch queue is put in place before `Links.ts` loads, and it
 * hands over two addresses during that load, which the last test relies on.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { pause } from '../../../tools/pause.ts'
import { links } from './Links.ts'

/** The browser of an installed app hands over the addresses that it is opened with. */
const browser = vi.hoisted(() => {
  // The first repeats the address of the page, which is dropped as the start. The second is a real
  // launch and waits in the feed for a listener.
  const given: string[] = [location.href, 'https://paper.example/ul?issue=1']
  let consumer = (_launch: { targetURL: string }) => {}
  const setConsumer = (consume: typeof consumer) => {
    consumer = consume
    for (const targetURL of given) consume({ targetURL })
  }
  // `Links.ts` reads `window.launchQueue` once, while it loads. Imports run before the other code
  // here, so this has to stand inside `vi.hoisted`.
  Object.defineProperty(window, 'launchQueue', { value: { setConsumer } })
  return { launch: (targetURL: string) => consumer({ targetURL }) }
})

afterEach(() => vi.restoreAllMocks())

// The scheme is judged as the URL parser reads it: it lowers the case, drops leading spaces and
// control characters, and takes out the line break within "java\nscript". `page.html` can't be
// parsed without a base, so it has no scheme and is refused.
test.each([
  ['https://paper.example/a?b=c', true],
  ['mailto:editor@paper.example', true],
  ['shareddocuments://', true],
  ['JavaScript:alert(1)', false],
  ['  java\nscript:alert(1)', false],
  ['\u0001data:text/html,x', false],
  ['VBSCRIPT:x', false],
  ['blob:https://paper.example/1', false],
  ['file:///etc/hosts', false],
  ['about:blank', false],
  ['page.html', false],
])('%j may be opened: %s', async (url, expected) => {
  expect(links.canOpen(url)).toBe(expected)
  if (!expected) await expect(links.open(url)).rejects.toThrow('not opened')
})

test('a page opened outside has no way back to the app', async () => {
  // The spy lets the real `window.open` run and only keeps its result, so that the test can look
  // into the new window and close it.
  const opening = vi.spyOn(window, 'open')
  await links.open(`${location.origin}/package.json`)
  const page = opening.mock.results[0]?.value as Window
  await vi.waitFor(() => expect(page.location.pathname).toBe('/package.json'))
  expect(page.opener).toBeNull()
  page.close()
})

test.each(['mailto:editor@paper.example', 'isolated-app://x', 'chrome-untrusted://terminal'])(
  '%s leaves the app where it is',
  async url => {
    const left = vi.fn()
    // Had the link been opened in the app's own place, this event would fire. Not every browser
    // has `navigation`, hence the `?.`; there only the look at the frames below counts.
    window.navigation?.addEventListener('navigate', left, { once: true })
    await links.open(url)
    await pause(200)
    window.navigation?.removeEventListener('navigate', left)
    expect(left).not.toHaveBeenCalled()
    // The frame is removed only after 10 seconds, so it is still there after the pause of 200 ms.
    expect([...document.querySelectorAll('iframe')].map(frame => frame.getAttribute('src'))).toContain(url)
  },
)

test('a blocked window is an error', async () => {
  vi.spyOn(window, 'open').mockReturnValue(null)
  await expect(links.open('https://paper.example/')).rejects.toThrow('blocked')
})

test('links that follow the first one are kept until someone listens', () => {
  const opened: string[] = []
  const leave = links.onOpened(url => opened.push(url))
  browser.launch('https://paper.example/ul?issue=2')
  leave()
  browser.launch('https://paper.example/ul?issue=3')
  expect(links.initial()).toBe(location.href)
  expect(opened).toEqual(['https://paper.example/ul?issue=1', 'https://paper.example/ul?issue=2'])
})
