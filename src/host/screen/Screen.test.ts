/*
 * Changes the viewport, the safe area and the colour scheme from outside the page, through the
 * test browser and its devtools protocol, and checks what the screen reports and tells its
 * listeners. Such changes arrive late, through observers and events, so the checks wait for the
 * expected value or pause. Overrides, the wake lock and bar colours outlive a test, which is why
 * they are all reset after each one.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { cdp, page } from 'vitest/browser'
import { pause } from '../../../tools/pause.ts'
import { screen } from './Screen.ts'

const devtools = cdp() as unknown as { send(method: string, parameters: object): Promise<void> }

afterEach(async () => {
  await devtools.send('Emulation.setSafeAreaInsetsOverride', { insets: {} })
  await devtools.send('Emulation.setEmulatedMedia', { features: [] })
  await screen.keepAwake(false)
  screen.colorBars()
})

test('window and screen are the viewport, whose changes are told, but not what only the address bar does', async () => {
  await page.viewport(400, 800)
  const sizes: string[] = []
  const end = screen.onResize(() => sizes.push(JSON.stringify(screen.window())))
  await page.viewport(800, 400)
  await vi.waitFor(() => expect(sizes.at(-1)).toBe('{"width":800,"height":400}'))
  // A resize event without a new size, as when only the address bar moves: no listener may hear of
  // it.
  window.dispatchEvent(new Event('resize'))
  end()
  expect(screen.screen()).toEqual(screen.window())
  // A set drops duplicates, so equal counts mean that no size was told twice.
  expect(new Set(sizes).size).toBe(sizes.length)
})

test('behind a film that fills the display the app keeps its size, however the device is turned', async () => {
  await page.viewport(400, 800)
  // Lets the new size be noticed before the film begins, because the app is held at the size known
  // at that moment.
  await pause(200)
  // Real full screen needs a tap by the person. The screen's code asks only for this property and
  // listens for the event, so these two are enough.
  const film = vi.spyOn(document, 'fullscreenElement', 'get').mockReturnValue(document.body)
  onTestFinished(() => film.mockRestore())
  document.dispatchEvent(new Event('fullscreenchange'))
  const onResize = vi.fn()
  onTestFinished(screen.onResize(onResize))
  await page.viewport(800, 400)
  await pause(200)
  // The viewport has turned to 800 while the body keeps the 400 that was fixed when the film
  // began.
  expect([innerWidth, document.body.offsetWidth]).toEqual([800, 400])
  expect(onResize).not.toHaveBeenCalled()
  film.mockRestore()
  document.dispatchEvent(new Event('fullscreenchange'))
  // Leaving full screen lifts the fixed size and compares at once, so the listener has already
  // run.
  expect(onResize).toHaveBeenCalled()
  expect(document.body.offsetWidth).toBe(800)
})

test('follows the colour scheme', async () => {
  const schemes: string[] = []
  const end = screen.onColorScheme(scheme => schemes.push(scheme))
  for (const value of ['dark', 'light']) {
    await devtools.send('Emulation.setEmulatedMedia', { features: [{ name: 'prefers-color-scheme', value }] })
    await vi.waitFor(() => expect(schemes.at(-1)).toBe(value))
  }
  expect(schemes).toEqual(['dark', 'light'])
  end()
})

test('the safe area comes from the display, and bars are coloured where they lie over the page', async () => {
  const onResize = vi.fn()
  const end = screen.onResize(onResize)
  await devtools.send('Emulation.setSafeAreaInsetsOverride', { insets: { top: 40, bottom: 24 } })
  await vi.waitFor(() => expect(screen.insets()).toEqual({ top: 40, right: 0, bottom: 24, left: 0 }))
  // Width and height are as before: the safe area alone has to be enough to call the listeners.
  await vi.waitFor(() => expect(onResize).toHaveBeenCalled())
  end()

  screen.colorBars('rgb(1, 2, 3)', 'rgb(4, 5, 6)')
  const themeColor = document.querySelector('meta[name="theme-color"]') as HTMLMetaElement
  expect(themeColor.content).toBe('rgb(1, 2, 3)')
  // The strips hang on the root element beside the body. Filtering by colour leaves out its
  // transparent children, such as the element that measures the safe area.
  const strips = [...document.documentElement.children]
    .map(element => ({
      box: element.getBoundingClientRect(),
      color: getComputedStyle(element).backgroundColor,
    }))
    .filter(({ color }) => color !== 'rgba(0, 0, 0, 0)')
  expect(strips.map(({ box, color }) => [color, box.height])).toEqual([
    ['rgb(1, 2, 3)', 40],
    ['rgb(4, 5, 6)', 24],
  ])
})

test('keeps the display on until told otherwise, also after the page was hidden', async () => {
  const request = vi.spyOn(navigator.wakeLock, 'request')
  const locks = () =>
    Promise.all(request.mock.results.map(result => result.value as Promise<WakeLockSentinel>))
  const taken = screen.keepAwake(true)
  // Lets the first step begin while the lock is still wanted. Without this turn `keepAwake(false)`
  // would come first, nothing would be requested, and the list below would be empty.
  await Promise.resolve()
  await Promise.all([taken, screen.keepAwake(false)])
  expect((await locks()).map(lock => lock.released)).toEqual([true])

  await screen.keepAwake(true)
  // Does what the browser does when it hides a page. The event then finds the page visible and the
  // lock released, so a third one is requested and stays held.
  await (await locks()).at(-1)?.release()
  document.dispatchEvent(new Event('visibilitychange'))
  await vi.waitFor(async () =>
    expect((await locks()).map(lock => lock.released)).toEqual([true, true, false]),
  )
})
