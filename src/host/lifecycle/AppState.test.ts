/*
 * Drives the one `appState` of the page with real clicks, focus changes and a mocked visibility,
 * and compares what its listener was told. The subscription is made once while the file loads and
 * the visibility test ends it, so tests that read `seen` have to run before that one. The test of
 * `exit` loads the module a second time inside a frame.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { type AppStateName, appState } from './AppState.ts'

const seen: AppStateName[] = []
const end = appState.onChange(state => seen.push(state))

afterEach(() => {
  document.body.replaceChildren()
  seen.length = 0
})

test('a click into a frame is no leaving; the focus of another window is', async () => {
  const frame = document.createElement('iframe')
  frame.srcdoc = '<button>In the frame</button>'
  const button = document.createElement('button')
  document.body.append(button, frame)
  await userEvent.click(button)
  await userEvent.click(frame)
  // The click moves the focus into the frame and blurs the window, but `document.hasFocus()` stays
  // true, so the state doesn't change.
  await vi.waitFor(() => expect(document.activeElement).toBe(frame))
  expect(appState.current()).toBe('active')

  await userEvent.click(button)
  // The document loses the focus while the button remains its active element, so this counts as
  // another window and is told without the wait for the browser's bar.
  window.parent.focus()
  await vi.waitFor(() => expect(appState.current()).toBe('inactive'))
  await userEvent.click(button)
  expect(appState.current()).toBe('active')
  expect(seen).toEqual(['inactive', 'active'])
})

test('Tab leads through the browser’s own bar and back without a leaving, unless the reader stays away', async () => {
  const button = document.createElement('button')
  document.body.append(button)
  const tabOut = async () => {
    await userEvent.click(button)
    // Listens before the key is pressed, since the blur could otherwise be over before anyone
    // waits for it.
    const left = new Promise(resolve => window.addEventListener('blur', resolve, { once: true }))
    await userEvent.tab()
    await left
    expect(document.hasFocus()).toBe(false)
  }
  await tabOut()
  // The focus comes back before the 30 seconds are over. `setLeft(false)` clears the timer, and as
  // the state was "active" all the time, no listener is called.
  await userEvent.click(button)
  expect(seen).toEqual([])

  // The blur handler looks up `setTimeout` when it runs, so this second way out sets a fake timer,
  // and `runAllTimers` ends the 30 seconds at once.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  await tabOut()
  vi.runAllTimers()
  expect(seen).toEqual(['inactive'])
  await userEvent.click(button)
  expect(seen).toEqual(['inactive', 'active'])
})

test('a hidden page is in the background, and nobody is told after the end of a subscription', () => {
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  document.dispatchEvent(new Event('visibilitychange'))
  expect(seen).toEqual(['background'])

  end()
  visibility.mockRestore()
  document.dispatchEvent(new Event('visibilitychange'))
  // The module still follows the page after `end()`: `current()` changes back, and only the
  // listener hears nothing.
  expect(appState.current()).toBe('active')
  expect(seen).toEqual(['background'])
})

test('exit ends the app and leaves a page that can start it again', async () => {
  const frame = document.createElement('iframe')
  // Inside the frame `location` is the frame's own, so `exit` replaces that page alone and the
  // test goes on. The document is looked up anew on each try, because the replacement brings
  // another one.
  const module = new URL('./AppState.ts', import.meta.url).href
  frame.srcdoc = `<script type="module">import { appState } from '${module}'; appState.exit()</script>`
  document.body.append(frame)
  const link = await vi.waitFor(() => {
    const found = frame.contentDocument?.querySelector('a')
    expect(found).toBeTruthy()
    return found as HTMLAnchorElement
  })
  expect(link.href).toBe(new URL('/', location.href).href)
})
