/** The side of the printed edition as the root opens it, with the pages of the sample paper. */
import { BackHandler, View } from 'react-native'
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { clipboard } from '../../host/clipboard/Clipboard'
import { share } from '../../host/share/Share'
import type { WebViewHandle } from '../../host/webview/WebView'
import { EventRegister } from '../../lib/core/EventRegister'
import { GlobalConfig } from '../../lib/core/GlobalConfig'
import { LiveConfig } from '../../lib/core/LiveConfig'
import { getFolivoxConfig, getUserSettings } from '../../lib/core/Services'
import {
  getFolivoxStartupParams,
  isIssueInFolivoxStartupParams,
  updateFolivoxStartupParams,
} from '../../lib/core/StartupParams'
import { openPaper } from '../../lib/core/testPaper'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { onScreenOpened } from '../../lib/navigation/testNavigator'
import { PushHelper } from '../../lib/push/PushHelper'
import { ShortcutManager } from '../../lib/shortcuts/ShortcutManager'
import { OurBridge } from '../../lib/utils/OurBridge'
import { KitRoot } from '../../views/shared/KitRoot'
import { CustomNavigationContainer } from '../../views/shared/screen/CustomNavigationContainer'
import { VelmoraSafeAreaProvider } from '../../views/shared/screen/SafeArea'
import { FolivoxComponent } from './FolivoxComponent'
import { readerKeys } from './readerKeys'

/**
 * Opens the side of the printed edition in a real browser and watches it from outside: through the
 * start parameters, the keys that get an answer, the events it sends and the page in its web view.
 * Most tests go through open(), which prepares a setup of the sample paper and renders the
 * component; runInPage() then acts as the page would. The handle kept here links the two: a spy
 * catches it when the web view is set up, and each opening clears it first.
 */
let webView: WebViewHandle | undefined

beforeEach(() => {
  // The handle isn't handed out otherwise, so the call that receives the view is replaced and
  // keeps it.
  vi.spyOn(OurBridge, 'setCustomNativeProps').mockImplementation(async view => {
    webView = view as WebViewHandle
  })
})
afterEach(() => vi.restoreAllMocks())

async function open(pSetup: string, params = {}) {
  await openPaper(inject('paper'), pSetup)
  await getUserSettings().init()
  await getFolivoxConfig().init()
  await GlobalConfig.initEpaperLayoutConfig()
  // Else a script could go to the page of the opening before, as one test may open several.
  webView = undefined
  await render(
    <View style={{ height: 800 }}>
      <KitRoot>
        <VelmoraSafeAreaProvider>
          <FolivoxComponent route={{ params }} />
        </VelmoraSafeAreaProvider>
      </KitRoot>
    </View>,
  )
}

/** As soon as the page is there. */
const runInPage = (script: string) =>
  vi.waitFor(() => {
    // Throwing makes waitFor try again, until both the handle and the frame are there.
    if (!webView || !document.querySelector('iframe')) throw new Error('There is no page')
    webView.injectJavaScript(script)
  })

/** Whether a key reaches anybody. */
function keysWork(): boolean {
  // Registers a component for a key that nothing else here uses, presses it and takes the
  // registration back, so that repeated polling leaves nothing behind.
  const id = ShortcutManager.register({
    props: { shortcutEnabled: true },
    handleShortcut: () => [{ keys: ['f13'], callback() {} }],
  })
  const isUsed = ShortcutManager.onKeyDown({ combo: 'f13', comboNoRL: 'f13' })
  ShortcutManager.unregister(id)
  return isUsed
}

test('the news feed can say which issue it wants; nobody else changes what the app was opened with', async () => {
  // The app's own reader takes them away, sooner or later.
  updateFolivoxStartupParams({ issue: '20250101', edition: 'North' })
  await open('sample.web-reader', { issue: '20250102' })
  expect(getFolivoxStartupParams()).toMatchObject({ issue: '20250101', edition: 'North' })
  await open('sample.web-reader', { isFromRss: true, issue: '20250102' })
  // The edition "North" is gone as well: what the news feed leaves out is overwritten, not kept
  // from before.
  expect(getFolivoxStartupParams()).toEqual({ issue: '20250102' })
  // Nothing is asked for: the newest issue opens.
  await open('sample.web-reader', { isFromRss: true })
  expect(isIssueInFolivoxStartupParams()).toBe(false)
})

test('keys work in the reader and on no other screen, wherever they were switched off before', async () => {
  // Stands for a screen that has switched the keys off earlier; opening the reader has to switch
  // them on again.
  ShortcutManager.disable()
  await open('sample')
  await expect.poll(keysWork).toBe(true)

  ShortcutManager.disable()
  await open('sample.landing')
  await runInPage(`document.querySelector('[href$=closeLandingPage]').click()`)
  await expect.poll(keysWork).toBe(true)

  // A notification leads on from the reader.
  vi.spyOn(PushHelper, 'isTherePush').mockReturnValue(true)
  // Set before the opening, since the side looks for a notification while it starts.
  vi.spyOn(PushHelper, 'getPush').mockReturnValue({ action: 'openUrl', value: 'https://a.example' })
  await open('sample')
  await expect.poll(keysWork).toBe(false)
})

test('the news feed can open a tab of the options page', async () => {
  const tabs: unknown[] = []
  const listener = EventRegister.on('OPEN_OPTIONSPAGE', ({ tab }) => tabs.push(tab))
  // Restoring the mocks doesn't remove listeners, so this one has to go by itself.
  onTestFinished(() => EventRegister.rm(listener))
  await open('sample', { isFromRss: true, tab: 'login' })
  await expect.poll(() => tabs).toContain('login')
})

test('keys rest while a screen of the whole app covers the side', async () => {
  await openPaper(inject('paper'), 'sample.web-reader')
  // Not by open(): the side has to be one of two screens in a stack, so that another can cover it
  // and it loses the focus.
  const Stack = NavigationService.navigator.createStack()
  await render(
    <VelmoraSafeAreaProvider>
      <CustomNavigationContainer onNavigationRef={NavigationService.main.setRef}>
        <Stack.Navigator>
          <Stack.Screen name="FolivoxNavigator" component={FolivoxComponent} />
          <Stack.Screen name="WebScreen">{() => <View />}</Stack.Screen>
        </Stack.Navigator>
      </CustomNavigationContainer>
    </VelmoraSafeAreaProvider>,
  )
  readerKeys.followScreen('FolivoxScreen')
  await expect.poll(keysWork).toBe(true)
  NavigationService.main.navigate('WebScreen')
  await expect.poll(keysWork).toBe(false)
  // Escape works as the back key: it closes the covering screen, and the side gets the focus back.
  await userEvent.keyboard('{Escape}')
  await expect.poll(keysWork).toBe(true)
})

test('the web reader shares what its page asks to', async () => {
  // Nothing is really shared or copied; "copied" is the answer that makes the app show its hint
  // about the clipboard.
  const shared = vi.spyOn(share, 'share').mockResolvedValue('copied')
  const copied = vi.spyOn(clipboard, 'write').mockResolvedValue()
  await open('sample.web-reader')
  const ask = (type: string) =>
    runInPage(`window.open('local://share?type=${type}&url=https%3A%2F%2Fa.example&title=T')`)
  await ask('facebook')
  await expect.element(page.getByText('Copy to clipboard')).toBeVisible()
  expect(shared.mock.calls).toEqual([[{ url: 'https://a.example', title: 'T' }]])
  await ask('pigeon')
  await expect.element(page.getByText('Share option unmanaged')).toBeVisible()
  await ask('clipboard')
  await expect.poll(() => copied.mock.calls).toEqual([['https://a.example']])
  expect(document.querySelector('iframe')?.src).toMatch(/\/reader\.html\?rn=1$/)
})

test.each([
  ['FolivoxNavigator', 'exit'],
  ['RssNavigator', 'RssNavigator'],
])('in an app that started on %s the back key of the web reader leads to: %s', async (start, end) => {
  const ends: string[] = []
  // Leaving the app is only noted down, in the same list as the screens opened, so the last line
  // also proves that nothing else happened before.
  vi.spyOn(BackHandler, 'exitApp').mockImplementation(() => void ends.push('exit'))
  onScreenOpened(name => ends.push(name))
  // Has to be set before the reader opens and the key is pressed, as it decides where back leads.
  LiveConfig.setStartUpNavigator(start)
  await open('sample.web-reader')
  // A key pressed before the web view is there could be handled by something else.
  await vi.waitFor(() => expect(webView).toBeDefined())
  await userEvent.keyboard('{Escape}')
  await expect.poll(() => ends).toEqual([end])
})
