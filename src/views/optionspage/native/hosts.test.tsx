/** The two hosts of an options page with routes of its own: the package's, and the web page that stands for it. */
import type { ReactElement } from 'react'
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import type { WebViewHandle } from '../../../host/webview/WebView'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getFolivoxConfig } from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import { OptionalPackages } from '../../../lib/utils/OptionalPackages'
import { OurBridge } from '../../../lib/utils/OurBridge'
import type { PackageMessage, Packages } from '../../../lib/utils/packages/contracts'
import type { FolivoxManager } from '../../folivox/screen/FolivoxManager'
import { KitRoot } from '../../shared/KitRoot'
import { NativeOptionsPage } from './NativeOptionsPage'
import { NativeOptionsPageFallback } from './NativeOptionsPageFallback'

type Package = Packages['NativeOptionsPage']

let isIssueOpen = true
const onClose = vi.fn()
const host = {
  onClose,
  isNewspaperLoaded: () => isIssueOpen,
  folivoxManager: {} as FolivoxManager,
  shortcutPriority: 100,
}

const screenOf = (page: ReactElement) => (
  <View style={{ height: 800 }}>
    <KitRoot>{page}</KitRoot>
  </View>
)

beforeEach(async () => {
  isIssueOpen = true
  await openPaper(inject('paper'), 'sample')
})
afterEach(() => {
  OptionalPackages.modules.NativeOptionsPage = null
  vi.restoreAllMocks()
  onClose.mockClear()
})

/** Stands in for the package, of which this build has none. */
function install() {
  const given: Record<string, unknown> = {}
  const Navigation = { navigateToHome: vi.fn(), navigateToLogin: vi.fn() }
  class Message {
    constructor(public data?: string) {}
    setData(data: string) {
      this.data = data
    }
    getData() {
      return this.data
    }
  }
  class RouteEdition {
    getRoute = () => 'edition'
  }
  OptionalPackages.modules.NativeOptionsPage = {
    default: props => {
      Object.assign(given, props)
      return null
    },
    Methods: { setFavoriteEdition() {}, Navigation },
    Models: { Message, RouteEdition },
  } satisfies Package
  const ask = (fields: object) =>
    new Promise<string>(resolve => {
      const jsInjection = ({ js }: { js: string }) => resolve(js)
      const message = new Message(JSON.stringify(fields))
      ;(given.onMessage as (message: PackageMessage) => void)({ message, jsInjection })
    })
  return { given, Navigation, ask }
}

test('each page of the package gets its own answer, and closing leads home first', async () => {
  const { given, Navigation, ask } = install()
  await render(screenOf(<NativeOptionsPage {...host} />))
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'home' })
  await vi.waitFor(() => expect(given.initialRoute).toBe('newsstand'))

  getFolivoxConfig().setValue('first', '1')
  getFolivoxConfig().setValue('second', '2')
  const answers = await Promise.all([
    ask({ type: 'getFromKey', key: 'first' }),
    ask({ type: 'getFromKey', key: 'second', asyncKey: 'a' }),
    ask({ local: 'unknown', asyncKey: 'b' }),
  ])
  expect(answers).toEqual([
    'xcj_getFromKey("1", "first");',
    'xcj_getFromKey("2", "second");',
    'awaitPostMessage("b", "resolve", "");',
  ])

  isIssueOpen = false
  const close = given.onClose as () => void
  ;(given.onRouteChange as (route: object) => void)({ getRoute: () => 'login' })
  close()
  expect(Navigation.navigateToHome).toHaveBeenCalledOnce()
  expect(onClose).not.toHaveBeenCalled()
  isIssueOpen = true
  close()
  await vi.waitFor(() => expect(onClose).toHaveBeenCalledOnce())
})

test('the web page stays while the reader types, answers reach its frame, and "login" loads it anew', async () => {
  let webView: WebViewHandle | undefined
  vi.spyOn(OurBridge, 'setCustomNativeProps').mockImplementation(async view => {
    webView = view as WebViewHandle
  })
  const drawn = (id: string) =>
    screenOf(
      <View nativeID={id}>
        <NativeOptionsPageFallback {...host} url={`${inject('pages')}/tidings/routes/?own=1`} />
      </View>,
    )
  const screen = await render(drawn('one'))
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'help' })
  const address = () => new URL(document.querySelector('iframe')?.src ?? 'http://none')
  await vi.waitFor(() => expect(address().searchParams.get('initialRoute')).toBe('help'))
  expect(address().search).toMatch(/^\?own=1&pSetup=sample&machine=/)

  const before = address().href
  isIssueOpen = false
  getFolivoxConfig().setValue('favoriteEdition', 'North')
  await screen.rerender(drawn('two'))
  expect(address().href).toBe(before)

  const inFrame = (script: string) =>
    webView?.injectJavaScript(`VmOptionsPage.iframeInjection(${JSON.stringify(encodeURIComponent(script))})`)
  const say = (type: string) =>
    webView?.injectJavaScript(`ReactNativeWebView.postMessage('{"type":"${type}","content":{"key":"note"}}')`)
  getFolivoxConfig().setValue('note', "It's noted")
  await vi.waitFor(() => expect(webView).toBeDefined())
  inFrame('window.xcj_getFromKey = value => ask("setFromKey", { key: "echo", value })')
  // The frame may still be on its way.
  await vi.waitFor(async () => {
    inFrame('window.xcj_getFromKey = value => ask("setFromKey", { key: "echo", value })')
    say('getFromKey')
    await new Promise(resolve => setTimeout(resolve, 300))
    expect(await getFolivoxConfig().getValue('echo')).toBe("It's noted")
  })
  say('openTabLogin')
  await vi.waitFor(() => expect(address().searchParams.get('initialRoute')).toBe('login'))
})
