import type { ComponentProps } from 'react'
import { View } from 'react-native'
import { afterEach, expect, inject, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { links } from '../../../../host/links/Links'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { AdWebComponent } from './AdWebComponent'

type Props = ComponentProps<typeof AdWebComponent>

// Spies on timers, fetch and the browser's touch state would otherwise reach into the next test.
afterEach(() => {
  vi.restoreAllMocks()
})

const PAGE = `${inject('pages')}/pages/speaking.html`

async function open(changes: Partial<Props> = {}) {
  const props: Props = {
    model: { height: 60 },
    source: { uri: PAGE },
    onShow: vi.fn(),
    onHide: vi.fn(),
    ...changes,
  }
  const draw = (more: Partial<Props> = {}) => (
    <View style={{ width: 400 }}>
      <AdWebComponent {...props} {...more} />
    </View>
  )
  const screen = await render(draw())
  const frame = () => screen.container.querySelector('iframe')
  return {
    ...props,
    frame,
    // Undefined without an iframe, so a height of 0 means that one is there but takes no room.
    height: () => frame()?.getBoundingClientRect().height,
    // Lays the changes over the first props, not over the last redraw: after one with a height of
    // 90, a redraw that names only a source is back at 60.
    redraw: (more: Partial<Props>) => screen.rerender(draw(more)),
  }
}

/** A page that gives the app these commands, one after the other, again and again. */
const commanding = (...commands: string[]) => {
  // The first command moves to the end of the list and is then sent from there. With hide and
  // show, hide goes out after 1 second, show after 2, and hide again after 3.
  const script = `const commands = ${JSON.stringify(commands)}
    setInterval(() => {
      commands.push(commands.shift())
      window.open('local://' + commands.at(-1))
    }, 1000)`
  return { html: `<html><head></head><body><script>${script}</script></body></html>` }
}

test('a page that waits takes no room until it says that it has something to show', async () => {
  const ad = await open({ source: { uri: `${PAGE}?shouldWaitForLocal=1` } })
  expect(ad.height()).toBe(0)
  expect(ad.onHide).toHaveBeenCalled()
  expect(ad.onShow).not.toHaveBeenCalled()
})

test('each page is as visible as it says itself, whatever the one before in its place had to show', async () => {
  const ad = await open({ source: { uri: `${PAGE}?n=1&shouldWaitForLocal=1` } })
  await ad.redraw({ source: { uri: `${PAGE}?n=2` } })
  // Read without polling, so the height has to be right as soon as the redraw is done and may not
  // linger from the page before.
  expect(ad.height()).toBe(60)
  await ad.redraw({ source: { uri: `${PAGE}?n=1&shouldWaitForLocal=1` } })
  expect(ad.height()).toBe(0)
})

test('a page makes itself unseen and seen', async () => {
  // The command with visible=true is the one that hides, and the one with visible=1 shows.
  const [hide, show] = ['true', '1'].map(visible => `setViewVisibility?visible=${visible}`) as [
    string,
    string,
  ]
  const ad = await open({ source: commanding(hide, show) })
  await expect.poll(ad.height).toBe(0)
  await expect.poll(ad.height).toBe(60)
})

test('a new time in its address doesn’t load the page anew, another address does', async () => {
  const ad = await open({ source: { uri: `${PAGE}?t=1` } })
  await expect.poll(() => ad.frame()?.src).toContain('t=1')
  await ad.redraw({ source: { uri: `${PAGE}?t=2` }, model: { height: 90 } })
  // The new height proves that the redraw arrived, so the old t=1 in the address below isn't just
  // a late update.
  expect(ad.height()).toBe(90)
  expect(ad.frame()?.src).toContain('t=1')
  // The added n is what makes this another address; the page then loads with the newest time too.
  await ad.redraw({ source: { uri: `${PAGE}?t=3&n=4` } })
  await expect.poll(() => ad.frame()?.src).toContain('t=3')
})

/**
 * The delay by which the tests recognise the timer for another try among all others.
 */
const MINUTE = 60_000

test.each([
  [
    'there is a network again',
    () => {
      EventRegister.emit('ON_CONNECTIVITY_CHANGE', { type: 'wifi', effectiveType: 'unknown', online: true })
    },
  ],
  [
    'its server answers again',
    () => {
      // Runs the waiting callback by hand instead of letting a minute pass. If no such timer was
      // set nothing happens, and the test fails at its last check.
      const [retry] = vi.mocked(setTimeout).mock.calls.findLast(([, delay]) => delay === MINUTE) ?? []
      retry?.()
    },
  ],
])('a page that can’t be had leaves its place empty until %s', async (_, happens) => {
  // Only records: the timers still run as usual.
  vi.spyOn(window, 'setTimeout')
  const network = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  const ad = await open({ source: { uri: `${inject('pages')}/ads/service.js` } })
  // Without this option checkVisibility would ignore visibility: hidden, and an iframe that merely
  // keeps its place would count as seen.
  const isSeen = () => ad.frame()?.checkVisibility({ visibilityProperty: true })
  await expect.poll(isSeen).toBe(false)
  // The owner is still told 60, so the place is kept although nothing shows in it.
  expect(vi.mocked(ad.onShow)?.mock.lastCall).toEqual([60])
  // Has to come before the next try, which would fail like the first one.
  network.mockRestore()
  happens()
  await expect.poll(isSeen).toBe(true)
})

test('a page that speaks for itself costs its server one request', async () => {
  const fetched = vi.spyOn(window, 'fetch')
  const ad = await open()
  await expect.poll(ad.frame).not.toBeNull()
  // Waits for the whole load, so that a request made alongside it would have been noticed.
  await new Promise(resolve => ad.frame()?.addEventListener('load', resolve))
  expect(fetched).not.toHaveBeenCalled()
})

test('an error page of the paper’s own server isn’t shown', async () => {
  const ad = await open({ source: { uri: `${location.origin}/@fs/etc/shadow` } })
  await expect.poll(() => ad.frame()?.checkVisibility({ visibilityProperty: true })).toBe(false)
})

test('a page that was thrown out isn’t asked for every minute: somebody pays for each time', async () => {
  vi.spyOn(window, 'setTimeout')
  // Sends 100 messages to the app at every tick, without end.
  const flood = 'setInterval(() => { for (let i = 0; i < 100; i++) parent.postMessage(i, "*") })'
  const ad = await open({ source: { uri: `data:text/html,<script>${flood}</script>` } })
  await expect.poll(ad.frame).not.toBeNull()
  // Here the iframe itself goes, unlike that of a page that can't be had, which stays and is only
  // unseen.
  await expect.poll(ad.frame, { timeout: 10_000 }).toBeNull()
  expect(vi.mocked(setTimeout).mock.calls.filter(([, delay]) => delay === MINUTE)).toEqual([])
})

test('the app can take all advertisements away and bring them back', async () => {
  const ad = await open()
  EventRegister.emit('CHANGE_ADS_VISIBILITY', { hideAds: true })
  await expect.poll(ad.frame).toBe(null)
  expect(ad.onHide).toHaveBeenCalledOnce()
  EventRegister.emit('CHANGE_ADS_VISIBILITY', { hideAds: false })
  await expect.poll(ad.height).toBe(60)
  expect(vi.mocked(ad.onShow)?.mock.lastCall).toEqual([60])
})

test('a press on a page opens links outside the app and others in the app’s own browser; its scripts open nothing', async () => {
  const outside = vi.spyOn(links, 'open').mockResolvedValue()
  const navigation = { navigate: vi.fn() } as unknown as Props['navigation']
  const button = (name: string, command: string) =>
    `<button onclick="window.open('local://${command}?url=https%3A%2F%2F${name}.example')">${name}</button>`
  // The tests themselves count as a person's touch.
  const touches = vi.spyOn(navigator, 'userActivation', 'get')
  // Makes the script's own click look like one without a touch; in the test browser it would
  // otherwise pass for a person's.
  touches.mockReturnValue({ isActive: false, hasBeenActive: true })
  const buttons = button('a', 'openLink') + button('b', 'openInAppBrowser')
  // What needs no touch follows in its turn.
  const hideAndShow = [0, 1].map(
    visible =>
      `setTimeout(() => window.open('local://setViewVisibility?visible=${visible}'), ${500 * visible})`,
  )
  const ad = await open({
    navigation,
    source: {
      html: `${buttons}<script>document.querySelector('button').click(); ${hideAndShow.join(';')}</script>`,
    },
  })
  const press = (name: string) =>
    page
      .frameLocator(page.elementLocator(ad.frame() as Element))
      .getByText(name)
      .click()
  // The page hides itself only after its script has clicked, so by now the click's command has had
  // its turn. That nothing opened is then a refusal and not a delay.
  await expect.poll(() => vi.mocked(ad.onHide)?.mock.calls.length).toBe(1)
  expect(outside).not.toHaveBeenCalled()
  // From here on the presses are real ones and have to count as touches.
  touches.mockRestore()
  // The page shows itself again after 500 ms, and its buttons can't be pressed before that.
  await expect.poll(ad.height).toBe(60)
  await press('b')
  await expect
    .poll(() => vi.mocked(navigation?.navigate)?.mock.calls)
    .toEqual([['WebScreen', { url: 'https://b.example' }]])
  await press('a')
  await expect.poll(() => outside.mock.calls).toEqual([['https://a.example']])
})
