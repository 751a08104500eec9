/*
 * Renders the header's slots and the logo in a real browser and checks what is seen and what a
 * press sets off. The methods of `CommonHeader` are called directly with made-up route properties,
 * and their result is put into the frame that the components need. Spies stand in for the index,
 * the opening of links and sharing, so a case chooses its settings and reads back the calls.
 * Launch settings are set before each test, and spies and custom styles are undone after it, since
 * they live in shared objects.
 */
import type { ReactNode } from 'react'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { links } from '../../../host/links/Links'
import { networkReturn } from '../../../host/network/networkReturn'
import { share } from '../../../host/share/Share'
import { LiveConfig } from '../../../lib/core/LiveConfig'
import { getRssIndexManager } from '../../../lib/core/Services'
import { RssIndexConfig } from '../../../lib/news/index/RssIndexConfig'
import { Css } from '../css/Css'
import { KitRoot } from '../KitRoot'
import { VelmoraSafeAreaProvider } from '../screen/SafeArea'
import { ActionBar } from './ActionBar'
import { CommonHeader } from './CommonHeader'
import { LogoImage } from './LogoImage'

/**
 * Already has its scheme, so it is also the address that the buttons are expected to hand on.
 */
const url = 'https://desk.example/a'

beforeEach(() => setLaunchSettings())
afterEach(() => {
  vi.restoreAllMocks()
  Css.applyCustomStyles()
})

/**
 * Separate from `show` because a rerender needs the same tree around the new content. With other
 * parents React would mount `LogoImage` afresh, and its memory of a missing logo would be lost.
 */
const framed = (content: ReactNode) => (
  <VelmoraSafeAreaProvider>
    <KitRoot>{content}</KitRoot>
  </VelmoraSafeAreaProvider>
)
const show = (content: ReactNode) => render(framed(content))

/** How many buttons and how many empty places are there. */
function places(container: Element) {
  const buttons = container.querySelectorAll('[role="button"]').length
  // An empty place is a childless `div` outside the buttons. `offsetWidth` leaves out margins, so
  // the 40 is the bare `placeHolder` width, and the smaller iPhone places would not be counted. A
  // row with no places in it has no child either, but its width keeps it out.
  const squares = [...container.querySelectorAll('div')].filter(
    element => !element.closest('[role="button"]') && element.offsetWidth === 40 && !element.firstChild,
  )
  return [buttons, squares.length]
}

/**
 * Starts from a new configuration, so values that a case doesn't name have their defaults. A
 * second call within a test replaces the index of the first.
 */
const withIndex = (values: Partial<RssIndexConfig>) =>
  vi.spyOn(getRssIndexManager(), 'getIndex').mockReturnValue(Object.assign(new RssIndexConfig(), values))

// The browser button needs only an address, the other two their switch as well. The fourth row
// shows that a switch without an address gives nothing, and the last that a marker in the address
// beats an enabled print button.
test.each<[object, buttons: number, empty: number]>([
  [{}, 0, 1],
  [{ url }, 1, 0],
  [{ url: `${url}?disableBrowserButton` }, 0, 1],
  [{ shareButtonIsEnabled: true }, 0, 1],
  [{ url, shareButtonIsEnabled: true, printButtonIsEnabled: true }, 3, 0],
  [{ url: `${url}?disablePrintButton`, printButtonIsEnabled: true, externalBrowserIsEnabled: false }, 0, 1],
])('a page with %o has %i buttons and %i empty places', async (params, buttons, empty) => {
  const { container } = await show(CommonHeader._getSharedHeaderRightButton({ route: { params } }))
  expect(places(container)).toEqual([buttons, empty])
})

// By default there is a drawer button and no home button. Buttons and empty places add up to two
// in each row.
test.each<[Partial<RssIndexConfig>, sidebar: boolean, buttons: number, empty: number]>([
  [{}, false, 1, 1],
  [{ showHomeButton: true }, false, 2, 0],
  [{ showHomeButton: true }, true, 1, 1],
  [{ showDrawerButton: false }, false, 0, 2],
])(
  'the news with %o (sidebar: %s) have %i buttons and %i empty places',
  async (index, sidebar, buttons, empty) => {
    // Has to come before the header's method is called, which reads the index at once and not when
    // its result is rendered.
    withIndex(index)
    const { container } = await show(CommonHeader._getRssHeaderLeftButtons({}, sidebar))
    expect(places(container)).toEqual([buttons, empty])
  },
)

test('the header of a web page leads back and out of the app', async () => {
  const open = vi.spyOn(links, 'open').mockResolvedValue(undefined)
  // A bare `dispatch` is enough, as the back button uses nothing else of the navigator.
  const dispatch = vi.fn()
  const props = {
    navigation: { dispatch },
    route: { params: { url, screenTitle: 'A page', isArchive: true } },
  }
  Css.applyCustomStyles({
    base: {
      styles: {
        'navigation-archive-icon': { color: 'rgb(1, 2, 3)' },
        'navigation-header-gradient': { backgroundColor: { colors: ['#fff', '#cde'] } },
      },
    },
  })
  const { container } = await show(
    <ActionBar
      left={CommonHeader._getHeaderLeftButtonsBackButtonOnly(props)}
      center={CommonHeader._getLogo(props)}
      right={CommonHeader._getSharedHeaderRightButton(props)}
    />,
  )
  await expect.element(page.getByText('A page')).toBeVisible()
  await page.getByRole('button', { name: 'Back' }).click()
  expect(dispatch.mock.lastCall).toMatchObject([{ type: 'POP' }])
  await page.getByRole('button', { name: 'Open in browser' }).click()
  // Polled, because the link may be opened after the click has returned. Comparing the whole list
  // also proves that there was just one call.
  await expect.poll(() => open.mock.calls).toEqual([[url]])
  expect(container.querySelector('[style*="linear-gradient"]')).toHaveStyle({
    backgroundImage: 'linear-gradient(rgb(255, 255, 255) 0%, rgb(204, 221, 238) 100%)',
  })
  // The first match belongs to the back button on the left. Its icon has the accent colour as its
  // own style, so this shows that the archive class prevails.
  expect(container.querySelector('[role="button"] [dir]')).toHaveStyle({ color: 'rgb(1, 2, 3)' })
})

test('a page is shared under the address at which it opens', async () => {
  const shared = vi.spyOn(share, 'share').mockResolvedValue('shared')
  const params = { url: 'desk.example/a', shareButtonIsEnabled: true }
  await show(CommonHeader._getSharedHeaderRightButton({ route: { params } }))
  await page.getByRole('button', { name: 'Share' }).click()
  expect(shared.mock.calls).toEqual([[{ url }]])
})

test('a logo that can’t be had gives way to the app’s own', async () => {
  // On the e-paper side `LogoImage` would take another banner and never look at `headerLogoURL`.
  LiveConfig.setRssSide()
  withIndex({ headerLogoURL: `${location.origin}/missing.png` })
  const { container } = await show(<LogoImage style={{ width: 200, height: 40 }} />)
  await expect.poll(() => container.querySelector('img')?.src).toMatch(/text-banner|svg/)
})

test('a logo that the network has cost comes with it, and the next paper’s at once', async () => {
  LiveConfig.setRssSide()
  // It comes at the second call.
  const shyLogo = () => `${inject('pages')}/news/pictures/shy.jpg?for=${crypto.randomUUID()}`
  // The random part makes each address new to the server, so each one has its own failing first
  // call.
  const [late, next] = [shyLogo(), shyLogo()]
  withIndex({ headerLogoURL: late })
  const screen = await show(<LogoImage style={{ width: 200, height: 40 }} />)
  const shown = () => screen.container.querySelector('img')?.src
  await expect.poll(shown).toMatch(/text-banner|svg/)
  await expect
    .poll(() => {
      // Told again at each poll, since a single signal could come before the component listens for
      // it.
      networkReturn.tell()
      return shown()
    })
    .toBe(late)

  // Brings the component back to the name, this time because of another address. The next logo
  // must then show without any signal, as only the address that failed is remembered.
  withIndex({ headerLogoURL: `${location.origin}/missing.png` })
  await screen.rerender(framed(<LogoImage style={{ width: 200, height: 40 }} />))
  await expect.poll(shown).toMatch(/text-banner|svg/)
  // Uses up the failing first call, so that the picture's own request is the second.
  await fetch(next)
  withIndex({ headerLogoURL: next })
  await screen.rerender(framed(<LogoImage style={{ width: 200, height: 41 }} />))
  await expect.poll(shown).toBe(next)
})

test('the logo is as high as the buttons beside it', async () => {
  const { container } = await show(
    <ActionBar
      left={CommonHeader._getHeaderLeftButtonsBackButtonOnly({})}
      center={CommonHeader._getLogo()}
    />,
  )
  // The height of a button's surface, which the stretched slot passes on to the logo.
  await expect.poll(() => container.querySelector('img')?.parentElement?.clientHeight).toBe(40)
})
