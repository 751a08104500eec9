/** The screens on which the paper's own pages ask or tell readers something. */
import type { ReactNode } from 'react'
import { BackHandler, Text, View } from 'react-native'
import { afterEach, beforeEach, describe, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { patience } from '../../host/patience'
import type { WebViewHandle } from '../../host/webview/WebView'
import { getEpaperLayoutConfig } from '../../lib/buttons/EpaperLayoutConfig'
import { FooterIcon } from '../../lib/buttons/models/Icon'
import { API } from '../../lib/core/API'
import { app } from '../../lib/core/AppValues'
import { CustomAlert } from '../../lib/core/CustomAlert'
import { EventRegister } from '../../lib/core/EventRegister'
import {
  getActivePSetup,
  getCurrentPublication,
  getFolivoxConfig,
  getMainPSetup,
  getPaperSetupManager,
  getPublicationsManager,
  getUserSettings,
} from '../../lib/core/Services'
import { Toast } from '../../lib/core/Toast'
import { openPaper } from '../../lib/core/testPaper'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { OurBridge } from '../../lib/utils/OurBridge'
import { StringUtils } from '../../lib/utils/StringUtils'
import { takeLogs } from '../../lib/utils/testLogs'
import { PreAppTrackingTransparencyMessageScreen } from '../../views/consent/PreAppTrackingTransparencyMessageScreen'
import { KitRoot } from '../../views/shared/KitRoot'
import { CustomNavigationContainer } from '../../views/shared/screen/CustomNavigationContainer'
import { EpaperModeSelectionScreen } from './EpaperModeSelectionScreen'
import { LandingPageScreen } from './LandingPageScreen'
import { MigratePageScreen } from './MigratePageScreen'
import { PublicationsPageScreen } from './PublicationsPageScreen'
import { SelectionScreen } from './SelectionScreen'
import { UnauthorizedScreen } from './UnauthorizedScreen'

/**
 * Address of the server with the test papers. It serves as their `machine` and as the beginning of
 * page addresses.
 */
const paper = inject('paper')
const Stack = NavigationService.navigator.createStack()

/**
 * The keys become the names of the routes, so `open` takes them as they stand. `LandingPageScreen`
 * is added separately because it needs a `destinationScreen`.
 */
const SCREENS = {
  MigratePageScreen,
  PublicationsPageScreen,
  SelectionScreen,
  EpaperModeSelectionScreen,
  UnauthorizedScreen,
  PreAppTrackingTransparencyMessageScreen,
}

/**
 * The web view that appeared last, as the spy in `beforeEach` got it.
 */
let webView: WebViewHandle | undefined
/** That the app has run in it. */
let scripts: string[] = []

/** As high as a phone's. */
const show = (content: ReactNode) =>
  render(
    <View style={{ height: 800 }}>
      <KitRoot>{content}</KitRoot>
    </View>,
  )

/** Opened from a first screen, which is also where a restart leads. */
async function open(name: string, params: object = {}) {
  await show(
    <CustomNavigationContainer onNavigationRef={NavigationService.main.setRef}>
      <Stack.Navigator screenOptions={{ headerShown: false }}>
        <Stack.Screen name="SplashScreen">{() => <Text>The start</Text>}</Stack.Screen>
        {Object.entries(SCREENS).map(([route, component]) => (
          <Stack.Screen key={route} name={route} component={component} />
        ))}
        <Stack.Screen name="LandingPageScreen">
          {props => <LandingPageScreen {...props} destinationScreen="Reader" />}
        </Stack.Screen>
        <Stack.Screen name="Reader">{() => <Text>The reader</Text>}</Stack.Screen>
      </Stack.Navigator>
    </CustomNavigationContainer>,
  )
  // The first screen lies beneath the one under test, so whatever leaves that one or restarts the
  // app ends at “The start”.
  NavigationService.main.navigate(name, params)
}

const sees = (text: string | RegExp): Promise<unknown> => expect.element(page.getByText(text)).toBeVisible()

/** Of the page in the screen. */
async function inPage() {
  // `waitFor` tries again as long as its callback throws, hence the error instead of an empty
  // result.
  const frame = await vi.waitFor(() => {
    const found = document.querySelector('iframe')
    if (!found) throw new Error('There is no page')
    return found
  })
  return page.frameLocator(page.elementLocator(frame))
}
/** From within: the browser's own clicks miss what lies in a frame of a frame. */
async function press(text: string): Promise<void> {
  // Both are awaited: the handle to send the script through, and the iframe in which it is to run.
  await vi.waitFor(() => expect(webView).toBeDefined())
  await inPage()
  // An input is found by the text of its first label, links and buttons by their own. The
  // beginning is enough, and the first match is clicked. `JSON.stringify` quotes the text, so an
  // apostrophe as in “Don't show” can't end the string. The outer braces keep `isMeant` in a
  // block, so that several presses on one page don't declare it twice.
  webView?.injectJavaScript(`{
    const isMeant = element => (element.labels?.[0] ?? element).textContent.trim().startsWith(${JSON.stringify(text)});
    [...document.querySelectorAll('a, button, input')].find(isMeant).click();
  }`)
}
/** A pointer can only rest on what is there. */
const seesInPage = async (text: string) =>
  (await inPage()).getByText(text).hover({ force: true, timeout: 10_000 })
/**
 * The query with which the screen asked for its page. It doesn't wait, so the page must be there
 * already.
 */
const address = () => new URL(document.querySelector('iframe')?.src ?? '').searchParams

beforeEach(async () => {
  setLaunchSettings()
  // Otherwise `press` would find the handle of the previous test defined, and send its click to a
  // page that has gone.
  webView = undefined
  // Each web view is handed to it when it appears.
  vi.spyOn(OurBridge, 'setCustomNativeProps').mockImplementation(async view => {
    webView = view as WebViewHandle
    // Each script is noted and then passed on, so pages behave as usual. `run` is called without
    // its object, so the original must not rely on `this`.
    const run = webView.injectJavaScript
    webView.injectJavaScript = script => {
      scripts.push(script)
      run(script)
    }
  })
  scripts = []
  // Goes through a copy, since deleting changes the list during the loop. Publications outlast a
  // test, and some cases depend on there being none.
  for (const { psetup } of [...getPublicationsManager().getPublications()]) {
    await getPublicationsManager().deletePublication(psetup)
  }
})
afterEach(() => {
  vi.restoreAllMocks()
  // Restoring the mocks doesn't reach this value, which would otherwise still be set in the next
  // test.
  app.apiKey = undefined
})

test('the page of a paper that has moved closes itself', async () => {
  await openPaper(paper, 'sample')
  const onClose = vi.fn()
  await open('MigratePageScreen', { pSetup: 'sample.moving', machine: paper, onClose })
  await press('Go on')
  await expect.poll(() => onClose.mock.calls.length).toBe(1)
  // The address names the paper that was passed in, not `sample`, which is the one that is open.
  expect([address().get('pSetup'), address().get('action')]).toEqual(['sample.moving', 'migrate'])
})

test.each([
  ['Let it ask', true],
  ['Don’t ask me', false],
])('a page explains what the system will ask: “%s”', async (choice, proceeds) => {
  await openPaper(paper, 'sample')
  const onClose = vi.fn()
  await open('PreAppTrackingTransparencyMessageScreen', { userChoiceDenied: true, onClose })
  await press(choice)
  await expect.poll(() => onClose.mock.calls).toEqual([[proceeds]])
  // `userChoiceDenied` reaches the page as `denied=1`.
  expect([address().get('action'), address().get('denied')]).toEqual(['preATTMessage', '1'])
})

test('a page that can’t explain it does not keep anybody from the reader', async () => {
  await openPaper(paper, 'sample.preATTMessage=forbidden')
  const onClose = vi.fn()
  await open('PreAppTrackingTransparencyMessageScreen', { userChoiceDenied: false, onClose })
  // The same answer as from a reader who doesn't want to be asked, so whoever waits for `onClose`
  // can go on.
  await expect.poll(() => onClose.mock.calls).toEqual([[false]])
})

test.each([
  [undefined, 'Missing API key'],
  ['a-secret', 'Invalid API key'],
])('a refused app with the key %s says so and no more', async (apiKey, text) => {
  app.apiKey = apiKey
  await open('UnauthorizedScreen')
  await sees('401 UNAUTHORIZED')
  await sees(text)
  // The message may say that the key is invalid, but must not show it.
  await expect.element(page.getByText(/a-secret/)).not.toBeInTheDocument()
  // The back key must not lead around the refusal to the screen beneath.
  await userEvent.keyboard('{Escape}')
  await sees(text)
})

test.each(['the reader', 'the network'])('a refused app starts anew when %s asks for it', async who => {
  takeLogs(/launch settings at \/reader.config.json can't be read/)
  await openPaper(paper, 'sample')
  // Set by hand because `showIfRefused`, which normally does it, doesn't run here. The restart has
  // to take it back.
  app.unauthorized = true
  await open('UnauthorizedScreen')
  await sees('401 UNAUTHORIZED')
  // The button and the news of a connection must both lead to the same restart.
  if (who === 'the reader') await page.getByRole('button', { name: 'Retry' }).click()
  else EventRegister.emit('ON_CONNECTIVITY_CHANGE', { type: 'wifi', effectiveType: 'unknown', online: true })
  await sees('The start')
  expect(app.unauthorized).toBe(false)
})

test('papers are kept, told to their page, removed and chosen there', async () => {
  await openPaper(paper, 'sample.publications')
  await open('PublicationsPageScreen')
  await press('keep')
  await seesInPage('Kept sample')
  // The name has both kinds of quotes in it, which must reach the page unchanged and not end a
  // string on the way.
  await getPublicationsManager().addPublication({ pSetup: 'own', machine: paper, name: `The "Reader's" Own` })
  await press('Which ones have I kept?')
  await seesInPage(`The "Reader's" Own`)
  await press('remove')
  await seesInPage('Removed sample')
  // `sample` was kept and `own` added, which makes two; with `sample` removed, `own` is left.
  expect(getPublicationsManager().getPublications()).toHaveLength(1)
  expect([address().get('pSetup'), address().has('activePSetup')]).toEqual(['sample.publications', false])

  await press('The Ellory Tidings from afar')
  // Choosing a paper restarts the app. By then the choice must be both the active setup and the
  // current publication.
  await sees('The start')
  expect(getActivePSetup().pSetup).toBe('sample.cdn')
  expect(getCurrentPublication()?.psetup).toBe('sample.cdn')
})

test('a paper that can’t be had is not opened, and without any the page can only end the app', async () => {
  takeLogs(/setup of "sample.message=broken" can’t be had/)
  const exit = vi.spyOn(BackHandler, 'exitApp').mockImplementation(() => {})
  await openPaper(paper, 'sample.publications')
  let screen: PublicationsPageScreen | null = null
  // Rendered without a navigator and held by its ref, so that commands can be given to the screen
  // directly, without a page that sends them.
  await show(
    <PublicationsPageScreen
      ref={current => {
        screen = current
      }}
    />,
  )
  const command = (domain: string, getParams = {}) =>
    screen?._onLocal({ ...StringUtils.segmentUrl(`local://${domain}`), getParams }, paper)
  command('xc_initPage_setNewspaperAndRead', { pSetup: 'sample.message=broken', machine: paper })
  await sees('Error during download of base configurations')
  // The failed download must leave the former paper active.
  expect(getActivePSetup().pSetup).toBe('sample.publications')
  command('please_closeWindow_now')
  // No publication is left after `beforeEach`, so there is no paper to return to, and closing
  // means ending the app. The mock only counts the call.
  expect(exit).toHaveBeenCalledOnce()
})

test('who taps twice gets his paper, and no error', async () => {
  const toast = vi.spyOn(Toast, 'show')
  await openPaper(paper, 'sample.publications')
  await open('PublicationsPageScreen')
  await seesInPage('The Ellory Tidings from afar')
  await press('The Ellory Tidings from afar')
  // Sent right after the first, while that choice may still be under way. It must neither disturb
  // the change nor bring up a message.
  await press('The Ellory Tidings from afar')
  await sees('The start')
  expect(getActivePSetup().pSetup).toBe('sample.cdn')
  expect(toast).not.toHaveBeenCalled()
})

test.each([
  [false, 'The printed paper', 'FolivoxNavigator', undefined],
  [true, 'The printed paper', 'FolivoxNavigator', 'folivox'],
  [true, 'The news', 'RssNavigator', 'rss'],
])('a side is chosen (remembered: %s): %s', async (remember, label, navigator, mode) => {
  // The settings outlast a test. Without this, the row that remembers nothing could find the mode
  // of another one.
  getUserSettings().userDefinedStartupMode = undefined
  await openPaper(paper, 'sample.choice')
  const onSelect = vi.fn()
  await open('SelectionScreen', { onSelect })
  if (remember) await press('Remember my choice')
  await press(label)
  // Only the second argument of `onSelect` is compared, the name of the navigator.
  await expect.poll(() => onSelect.mock.calls.map(([, name]) => name)).toEqual([navigator])
  expect(getUserSettings().userDefinedStartupMode).toBe(mode)
})

test('the landing page leads to the reader, and stays away when it is told to', async () => {
  await openPaper(paper, 'sample.landing')
  await open('LandingPageScreen')
  await press("Don't show")
  // Stored as the text `1`, not as a boolean. Polled because the press only sends a script and
  // doesn't wait for its effect.
  await expect.poll(() => getUserSettings().getValue('landingPageDontShowAgain')).toBe('1')
  await press('Read it')
  await sees('The reader')
})

// Three ways to fail: nothing answers, the server has no such page, or something loads without
// trouble but is a picture that never speaks to the app.
describe.each([
  ['out of reach', 'http://localhost:9/page.html'],
  ['an error', `${paper}/no-such-page.html`],
  ['none of the app’s', `${paper}/default_portrait.svg`],
])('a page that is %s keeps nobody from the reader', (_, url) => {
  // Read while the tests are being collected, before one of them changes it, so `afterEach` puts
  // the original back.
  const { factor } = patience
  beforeEach(() => {
    // Shortens the waiting to a fifth, since some of these pages are given up only when the time
    // has run out.
    patience.factor = 0.2
  })
  afterEach(() => {
    patience.factor = factor
  })

  test('before the paper', async () => {
    await openPaper(paper, 'sample.landing')
    // Changed after `openPaper`, which provides the setup, and before the screen reads it.
    getMainPSetup().landingPageURL = url
    await open('LandingPageScreen')
    await sees('The reader')
  })

  test('where a side is chosen', async () => {
    await openPaper(paper, 'sample.choice')
    Object.assign(getActivePSetup(), { appModeSelectionPageURL: url })
    // With no page to ask on, this setting decides: false leads to the printed paper, hence
    // `FolivoxNavigator` below.
    getUserSettings().startInRss = false
    const onSelect = vi.fn()
    await open('SelectionScreen', { onSelect })
    await expect.poll(() => onSelect.mock.calls.map(([, name]) => name)).toEqual(['FolivoxNavigator'])
  })

  test('where a paper is chosen, also when he has tried again', async () => {
    await openPaper(paper, 'sample.publications')
    // A paper that was chosen before gives “Cancel” somewhere to lead: back to the start with that
    // paper.
    getPaperSetupManager().setCurrentPublication({ pSetup: 'sample', machine: paper, external: false })
    getMainPSetup().publicationsPageURL = url
    await open('PublicationsPageScreen')
    await page.getByText('Retry').click()
    // The first question has to go before “Cancel” is pressed; otherwise the click could hit that
    // one, and the second attempt would go untested.
    await expect.element(page.getByText('Retry')).not.toBeInTheDocument()
    await page.getByText('Cancel').click()
    await sees('The start')
  })
})

test('a page of papers that takes too long comes nevertheless, and takes back the question about it', async () => {
  await openPaper(paper, 'sample.publications')
  const asked = vi.spyOn(CustomAlert, 'alert')
  const { factor } = patience
  onTestFinished(() => void Object.assign(patience, { factor }))
  // A thousandth of the usual time, so the question comes up before even a working page has
  // loaded. The page then arrives and has to remove it.
  patience.factor = 0.001
  await open('PublicationsPageScreen')
  await seesInPage('The Ellory Tidings from afar')
  expect(asked).toHaveBeenCalled()
  await expect.element(page.getByText('Retry')).not.toBeInTheDocument()
})

test('who has chosen a paper before goes on with it when the page of papers is an error', async () => {
  await openPaper(paper, 'sample.publications')
  getPaperSetupManager().setCurrentPublication({ pSetup: 'sample', machine: paper, external: false })
  // Here the server does answer, but without a page of papers. Unlike in the case above, “Cancel”
  // is pressed at the first question.
  getMainPSetup().publicationsPageURL = `${paper}/no-such-page.html`
  await open('PublicationsPageScreen')
  await page.getByText('Cancel').click()
  await sees('The start')
})

test('who can’t be told of the paper’s move goes on', async () => {
  await openPaper(paper, 'sample')
  // Each address built on `baseUrl` now leads to a page that doesn't exist, so the screen has to
  // call `onClose` by itself.
  vi.spyOn(API, 'baseUrl').mockReturnValue(`${paper}/no-such-page.html`)
  const onClose = vi.fn()
  await open('MigratePageScreen', { pSetup: 'sample.moving', machine: paper, onClose })
  await expect.poll(() => onClose.mock.calls.length).toBe(1)
})

test('readers choose how the paper opens among the icons of their toolbar', async () => {
  await openPaper(paper, 'sample')
  getFolivoxConfig().setValue('epaperStartMode', 'browse')
  const button = new FooterIcon({ iconLibrary: 'MaterialIcons', iconUrlOff: 'home' })
  // Only `openRead` has an icon. That lets the test tell an action whose picture is sent from one
  // that has none.
  vi.spyOn(getEpaperLayoutConfig(), 'getIconByAction').mockImplementation(action =>
    action === 'openRead' ? button : undefined,
  )
  const changed = vi.fn()
  const listener = EventRegister.on('FOLIVOX_CONFIG_CHANGE', changed)
  await open('EpaperModeSelectionScreen')
  await press('swipe')
  // Still the old mode: the address was made when the screen opened, and pressing “swipe” is only
  // a choice within the page.
  expect(address().get('mode')).toBe('browse')
  // The icon goes to the page as a data address inside a script. It may be drawn after the page
  // has loaded, hence the polling.
  await expect.poll(() => scripts.join()).toContain('"action://openRead":"data:image/')
  expect(scripts.join()).not.toContain('"action://openSwipe":"')
  await press('Open the paper')
  await sees('The start')
  // The choice is stored once the paper is opened, and with a single event, so listeners don't
  // react twice.
  expect(getFolivoxConfig().epaperStartMode).toBe('swipe')
  expect(changed).toHaveBeenCalledOnce()
  // Listeners aren't mocks, so `restoreAllMocks` would leave this one registered.
  EventRegister.rm(listener)
})
