/*
 * Puts the browser screen into a real stack above a plain first screen and checks where an address
 * ends up. `open` renders the stack and then navigates with the parameters of the case. What
 * follows is read in three places: `shown` gives the address in the iframe, `outside` holds what
 * went through `links.open`, and `first` is visible again once the screen has gone. The paper and
 * the spy on `links.open` are set up before each test, so the cases don't depend on each other's
 * order.
 */
import { Text, View } from 'react-native'
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { links } from '../../host/links/Links'
import type { WebViewHandle } from '../../host/webview/WebView'
import { app } from '../../lib/core/AppValues'
import { openPaper } from '../../lib/core/testPaper'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { OurBridge } from '../../lib/utils/OurBridge'
import { SDKUtils } from '../../lib/utils/SDKUtils'
import { KitRoot } from '../../views/shared/KitRoot'
import { CustomNavigationContainer } from '../../views/shared/screen/CustomNavigationContainer'
import { WebScreen } from './WebScreen'

const Stack = NavigationService.navigator.createStack()

let screen: WebScreen | null = null
let outside: string[] = []

async function open(params: object) {
  await render(
    <View style={{ height: 800 }}>
      <KitRoot>
        <CustomNavigationContainer onNavigationRef={NavigationService.main.setRef}>
          <Stack.Navigator screenOptions={{ headerShown: false }}>
            <Stack.Screen name="First">{() => <Text>The news</Text>}</Stack.Screen>
            <Stack.Screen name="WebScreen">
              {props => (
                <WebScreen
                  {...props}
                  ref={current => {
                    // React calls the ref with null when the screen goes. The last instance is
                    // kept, so its state can still be read.
                    screen = current ?? screen
                  }}
                />
              )}
            </Stack.Screen>
          </Stack.Navigator>
        </CustomNavigationContainer>
      </KitRoot>
    </View>,
  )
  // Only after the render: the container hands its ref to `NavigationService.main` while it
  // mounts.
  NavigationService.main.navigate('WebScreen', params)
}

const shown = () => document.querySelector('iframe')?.src
const first = page.getByText('The news')

beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  app.server = 'https://paper.example'
  outside = []
  vi.spyOn(links, 'open').mockImplementation(async url => void outside.push(url))
})
afterEach(() => {
  vi.restoreAllMocks()
})

test.each([
  ['https://desk.example/a?b=1', 'https://desk.example/a?b=1'],
  ['desk.example/a', 'https://desk.example/a'],
  ['www.desk.example', 'https://www.desk.example/'],
])('%s opens in the app', async (url, address) => {
  await open({ url })
  await expect.poll(shown).toBe(address)
  expect(outside).toEqual([])
})

// An `x` before the scheme or `xhttp=1` in the query sends an address outside, and neither mark is
// passed on. Plain `http` and a PDF go outside with their addresses unchanged.
test.each([
  ['xhttps://desk.example/a', 'https://desk.example/a'],
  ['https://desk.example/a?b=1&xhttp=1', 'https://desk.example/a?b=1'],
  ['http://desk.example/a', 'http://desk.example/a'],
  ['https://desk.example/terms.pdf', 'https://desk.example/terms.pdf'],
])('%s opens outside, and the screen goes', async (url, address) => {
  const onClose = vi.fn()
  await open({ url, onClose })
  await expect.poll(() => outside).toEqual([address])
  await expect.element(first).toBeVisible()
  await expect.poll(() => onClose.mock.calls.length).toBe(1)
})

// Undefined and 7 fail the check for a string in the screen itself; the other two are strings that
// `readWebAddress` refuses.
test.each([[undefined], [7], ['desk'], ['https://desk.example:8080/']])(
  '%s is no address: readers are told, and the screen goes',
  async url => {
    await open({ url })
    await expect.element(page.getByText('An error occurred')).toBeVisible()
    await expect.element(first).toBeVisible()
    expect(outside).toEqual([])
  },
)

test('another address takes the place of the page that is open', async () => {
  const [onFirstClosed, onSecondClosed] = [vi.fn(), vi.fn()]
  await open({ url: 'https://desk.example/a', onClose: onFirstClosed })
  await expect.poll(shown).toBe('https://desk.example/a')
  // The route is open already, so the same screen gets new parameters and isn't unmounted. That is
  // why the first `onClose` has to come from `componentDidUpdate`, while the second is still
  // waiting.
  NavigationService.main.navigate('WebScreen', { url: 'https://desk.example/b', onClose: onSecondClosed })
  await expect.poll(shown).toBe('https://desk.example/b')
  expect([onFirstClosed.mock.calls.length, onSecondClosed.mock.calls.length]).toEqual([1, 0])
})

test('an app that holds the reader can take an address over', async () => {
  const asked = vi.spyOn(SDKUtils, 'willOpenURL').mockResolvedValue(true)
  await open({ url: 'https://desk.example/a' })
  // Once the other app has taken the address, the screen leaves without opening it a second time.
  await expect.poll(() => asked.mock.calls).toEqual([['https://desk.example/a']])
  await expect.element(first).toBeVisible()
  expect(outside).toEqual([])
})

test('promotions get their key and their width, and lead to no search engine', async () => {
  await open({ url: 'https://desk.example/offers.html?a=1', extra: { tarvelPromotionsAAK: 'k 1' } })
  // The query has a parameter already, so the key is joined with `&`, and its blank is encoded: `k
  // 1` becomes `k%201`.
  await expect.poll(shown).toBe('https://desk.example/offers.html?a=1&aak=k%201')
  expect(screen?.state.ignoreUrls).toHaveLength(1)
})

test('the back key goes through the pages first', async () => {
  // Links with a port in them are refused.
  setLaunchSettings({ sites: { 'https://www.desk.example': inject('pages') } })
  onTestFinished(() => setLaunchSettings())
  let webView: WebViewHandle | undefined
  vi.spyOn(OurBridge, 'setCustomNativeProps').mockImplementation(async view => {
    webView = view as WebViewHandle
  })
  await open({ url: 'https://www.desk.example/pages/speaking.html' })
  await expect.poll(shown).toMatch('/pages/speaking.html')
  webView?.injectJavaScript('get("link").click()')
  await expect.poll(shown).toMatch('/pages/answers.html')
  // The first Escape finds a page to return to, so the screen stays. The second finds none and
  // leads out to the first screen.
  await userEvent.keyboard('{Escape}')
  await expect.poll(shown).toMatch('/pages/speaking.html')
  await userEvent.keyboard('{Escape}')
  await expect.element(first).toBeVisible()
})
