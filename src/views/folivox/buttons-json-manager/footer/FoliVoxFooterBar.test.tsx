/*
 * Renders the footer bar from small button lists, presses its buttons by mouse or keys, and checks
 * where each press ends up. There are three ways out: an event on EventRegister, a call on the
 * navigation, or the onItemPress of whoever shows the bar. Which one is taken, and whether a
 * button is there at all, depends on who listens, so a paper is opened and listeners are
 * registered before each test. Labels, cell positions, colours and the key-driven mark are checked
 * in the rendered page.
 */
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { isFocusFree } from '../../../../host/keys/ground'
import { keys } from '../../../../host/keys/Keys'
import { setLaunchSettings } from '../../../../host/launch/LaunchSettings'
import { Footer } from '../../../../lib/buttons/models/Footer'
import type { Icon } from '../../../../lib/buttons/models/Icon'
import type { AppEventName } from '../../../../lib/core/AppEvents'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig, type PSetup } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import { NavigationService } from '../../../../lib/navigation/NavigationService'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { KitRoot } from '../../../shared/KitRoot'
import { followKeys } from '../../../shared/shortcuts/followKeys'
import { FoliVoxFooterBar, type FoliVoxFooterBarProps } from './FoliVoxFooterBar'

/**
 * Kept outside the tests, because one of them removes the listeners early to see the bar without
 * them.
 */
let listeners: ListenerId[] = []
const onItemPress = vi.fn<(item: Icon) => void>()
const navigate = vi.fn<(route: string, params?: object) => void>()

beforeEach(async () => {
  await openPaper(inject('paper'), 'sample.footerBar')
  // The screens that answer the buttons are there.
  const answered: AppEventName[] = ['OPEN_OPTIONSPAGE', 'FOLIVOX_OPEN_SPECIAL_SECTION']
  // The listeners do nothing; that they exist is what counts, as buttons whose event nobody
  // answers are left out of the bar.
  listeners = answered.map(name => EventRegister.on(name, () => {}))
  // Some tests switch the tip off, so each one starts with it on.
  getFolivoxConfig().set('showDownloadTip', true)
  onItemPress.mockClear()
  navigate.mockClear()
})

afterEach(() => {
  for (const listener of listeners) EventRegister.rm(listener)
  // The key tests turn the device to landscape, which would otherwise last into the next test.
  DeviceUtils.setScreenDimensions({ orientation: 'PORTRAIT' })
  vi.restoreAllMocks()
})

/**
 * Lets a test write a button as its bare function name; an object is passed on as it is.
 */
const button = (json: object | string) => (typeof json === 'string' ? { function: json } : json)

type Bar = Omit<Partial<FoliVoxFooterBarProps>, 'model'> & {
  buttons?: (object | string)[]
  more?: (object | string)[]
}

/**
 * The given props are spread last, so a test overrides just those defaults it cares about. By
 * default everything is present and visible and nothing is active.
 */
const showBar = ({ buttons = [], more = [], ...props }: Bar) =>
  render(
    <KitRoot>
      <View style={{ height: 60, width: 400 }}>
        <FoliVoxFooterBar
          model={new Footer({ buttons: buttons.map(button), more: more.map(button) })}
          navigation={{ navigate }}
          style={{ flexDirection: 'row' }}
          size={60}
          isItemPresent={() => true}
          isItemVisible={() => true}
          isItemActive={() => false}
          onItemPress={onItemPress}
          replaceIconTextPlaceholder={text => text.replace('##CurrentDate##', '5 March')}
          {...props}
        />
      </View>
    </KitRoot>,
  )

/**
 * Names come in the order of the page, so comparisons check the order of the buttons, too.
 */
const names = () => page.getByRole('button').elements().map(nameOf)
const nameOf = (element: Element | null) => element?.getAttribute('aria-label') ?? element?.textContent

const offline = () => vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
/**
 * Has the shape of the arguments of one emit call, so it can be compared with the spy's recorded
 * calls directly.
 */
const openTab = (tab: string, more: object = {}) => ['OPEN_OPTIONSPAGE', { tab, ...more }]
const HIDDEN_TABS = { hideTabs: 1 }

// Each row has a button, the emit call expected from it and, if needed, a step that changes the
// setup first. The encoded address must arrive decoded, the archive turns into the login tab when
// protectSite is set, and the download emits at once only when the tip is off and the network is
// there.
test.each<[string, unknown[], (() => void)?]>([
  ['openOptionPageLogin', openTab('account')],
  ['openOptionPageEditions', openTab('home')],
  ['openOptionPageSettings', openTab('connection')],
  ['openZentrel:https%3A%2F%2Fa.example', openTab('generic', { url: 'https://a.example' })],
  ['openSpecialSections', ['FOLIVOX_OPEN_SPECIAL_SECTION']],
  ['openOptionPageArchive', openTab('archive', { hidden: true, getParams: HIDDEN_TABS })],
  [
    'openOptionPageArchive',
    openTab('login', { hidden: false, getParams: { ...HIDDEN_TABS, isRss: 1 } }),
    () => Object.assign(getActivePSetup(), { protectSite: 1 }),
  ],
  ['downloadEdition', ['FOLIVOX_DOWNLOAD_FULL_EDITION'], () => getFolivoxConfig().dontShowAgainDownloadTip()],
  [
    'downloadEdition',
    ['SHOW_ALERT', expect.objectContaining({ title: '', options: { cancelable: false } })],
    offline,
  ],
])('the button %s tells the app %o', async (action, event, prepare) => {
  // Runs after beforeEach has opened the paper, as it changes that paper's setup, and before the
  // bar renders.
  prepare?.()
  await showBar({ buttons: [action] })
  // Set up after rendering, so events from mounting aren't recorded. The spy still passes each
  // call on.
  const emit = vi.spyOn(EventRegister, 'emit')
  await page.getByRole('button').click()
  // Only containment is checked, because a press may emit other events as well.
  expect(emit.mock.calls).toContainEqual(event)
  expect(onItemPress).not.toHaveBeenCalled()
})

test('links open in the app, and other buttons are for whoever shows the bar', async () => {
  // Replaced by an empty answer, so the press is recorded without the app really changing its
  // screen.
  const reset = vi.spyOn(NavigationService.main, 'reset').mockReturnValue()
  await showBar({
    buttons: [
      'openLink:https%3A%2F%2Fa.example',
      { function: 'openLink', text: 'Nowhere' },
      'openFeedora',
      'openSearch',
    ],
  })
  // Four presses, three results: the first opens the web screen, the second has no address and
  // does nothing, the third resets the navigation, and only the fourth reaches onItemPress.
  for (const place of [0, 1, 2, 3]) await page.getByRole('button').nth(place).click()
  expect(navigate.mock.calls).toEqual([['WebScreen', { url: 'https://a.example' }]])
  expect(reset.mock.calls.map(([route]) => route)).toEqual(['RssNavigator'])
  expect(onItemPress.mock.calls.map(([{ action }]) => action)).toEqual(['openSearch'])
})

test('the edition is downloaded once the reader knows what that means', async () => {
  await showBar({ buttons: ['downloadEdition'] })
  const emit = vi.spyOn(EventRegister, 'emit')
  await page.getByRole('button').click()
  // The alert's buttons are taken from the recorded event and pressed by calling their handlers;
  // no dialog has to be on the screen.
  const [, alert] = emit.mock.calls.find(([name]) => name === 'SHOW_ALERT') ?? []
  const { buttons } = alert as { buttons: { text: string; onPress?(): void }[] }
  expect(buttons.map(({ text }) => text)).toEqual(['Cancel', 'OK', "OK (Don't show again)"])
  const downloads = () => emit.mock.calls.filter(([name]) => name === 'FOLIVOX_DOWNLOAD_FULL_EDITION').length
  // Asking alone must not start anything; the download waits for the answer.
  expect(downloads()).toBe(0)
  // The third answer does two things: it starts the download and turns the tip off for later.
  buttons[2]?.onPress?.()
  expect(downloads()).toBe(1)
  expect(getFolivoxConfig().showDownloadTip).toBe(false)
})

test('where nobody answers, issues come from the device and other buttons are not there', async () => {
  // Has to happen before the bar renders, since the bar asks while rendering whether its events
  // are answered.
  for (const listener of listeners) EventRegister.rm(listener)
  await showBar({
    buttons: ['openOptionPageEditions', 'openOptionPageLogin', 'openSpecialSections', 'openIndex'],
  })
  // Login and the special sections need a listener and vanish. Editions is exempt from that rule,
  // and Index is no action of the bar's own.
  expect(names()).toEqual(['Editions', 'Index'])
  await page.getByRole('button', { name: 'Editions' }).click()
  expect(onItemPress.mock.calls.map(([{ action }]) => action)).toEqual(['openOptionPageEditions'])
})

test('a paper without pages of its own offers what the app has itself', async () => {
  await openPaper(inject('paper'), 'sample.optionPageUrl=')
  // The navigation knows one route only, so Settings has somewhere to lead, while Help and Contact
  // have not and are left out.
  const getState = () => ({ routeNames: ['SettingsScreen'] })
  await showBar({
    buttons: [
      'openOptionPageEditions',
      'openOptionPageHelp',
      'openOptionPageContact',
      'openOptionPageSettings',
    ],
    navigation: { navigate, getState } as FoliVoxFooterBarProps['navigation'],
  })
  expect(names()).toEqual(['Editions', 'Settings'])
  await page.getByRole('button', { name: 'Settings' }).click()
  await page.getByRole('button', { name: 'Editions' }).click()
  // Settings went to the app's own screen; Editions didn't navigate but was handed to onItemPress.
  expect(navigate.mock.calls.map(([route]) => route)).toEqual(['SettingsScreen'])
  expect(onItemPress.mock.calls.map(([{ action }]) => action)).toEqual(['openOptionPageEditions'])
})

test('the button of the issues says its day and its name as words of their own', async () => {
  await showBar({ buttons: ['openOptionPageEditions'], issue: '20240305', hideText: false })
  // The space is what matters: without it the day and the label would be read as one word. Day and
  // month may come in either order.
  expect(names()).toEqual([expect.stringMatching(/^\d+\/\d+ Editions$/)])
})

test('hidden buttons keep their places, missing ones leave them to the others', async () => {
  // One button is missing and one is merely hidden, to tell the two apart.
  await showBar({
    buttons: ['openIndex', 'openSearch', 'openRead', 'openMore'],
    isItemPresent: ({ action }) => action !== 'openSearch',
    isItemVisible: ({ action }) => action !== 'openRead',
  })
  expect(names()).toEqual(['Index', 'More'])
  const middles = page
    .getByRole('button')
    .elements()
    .map(element => element.getBoundingClientRect())
    .map(({ x, width }) => Math.round(x + width / 2))
  // Three cells share 400 pixels, each about 133.3 wide, with their middles at 66.7, 200 and
  // 333.3. The hidden button keeps the middle cell, so the visible ones stand at 67 and 333 after
  // rounding.
  expect(middles).toEqual([67, 333])
})

test('the menu has what has no room in the bar, present or not', async () => {
  await showBar({
    buttons: ['openMore'],
    more: ['openSearch', 'openRead', 'openOptionPageHelp'],
    // Says no to everything in the menu, which must not matter there; only isItemVisible keeps an
    // entry out.
    isItemPresent: ({ action }) => action === 'openMore',
    isItemVisible: ({ action }) => action !== 'openRead',
  })
  const emit = vi.spyOn(EventRegister, 'emit')
  await page.getByRole('button', { name: 'More' }).click()
  await expect.element(page.getByText('Search')).toBeVisible()
  expect(page.getByText('Read').elements()).toEqual([])
  await page.getByText('Help').click()
  // Menu entries take the same way as buttons in the bar, hence the same event.
  expect(emit.mock.calls).toContainEqual(openTab('help'))
})

/**
 * Its forced text outranks the setup's relabelling, and the text for logged-in readers outranks
 * both. The entity must come out as a plain character.
 */
const forced = {
  function: 'openIndex',
  text: 'Of ##CurrentDate##',
  loggedInText: 'Mine &amp; yours',
  forceText: '1',
}

// The rows climb the order of labels: the default beats the button's text, relabelling beats the
// default, forced text beats relabelling, and the logged-in text beats that. In the last row there
// is neither a relabelling nor a default, so the button's own text is left.
test.each<[string, object, { setup?: PSetup; loggedIn?: boolean }]>([
  ['Index', { function: 'openIndex', text: 'Table' }, {}],
  [
    'Contents',
    { function: 'openIndex', text: 'Table' },
    { setup: { relabel: { indexButton: 'Contents' } } as PSetup },
  ],
  ['Of 5 March', forced, { setup: { relabel: { indexButton: 'Contents' } } as PSetup }],
  ['Mine & yours', forced, { loggedIn: true }],
  ['Table', { function: 'openIndexAlt', text: 'Table' }, {}],
])('a button is called %s', async (label, json, { setup, loggedIn = false }) => {
  Object.assign(getActivePSetup(), setup)
  const { loginStatus } = getActivePSetup()
  // Login is mocked in both directions, so a label never depends on the paper's real login state.
  if (loginStatus) vi.spyOn(loginStatus, 'isLoggedIn').mockReturnValue(loggedIn)
  const { rerender: _ } = await showBar({ buttons: [json], hideText: true })
  expect(names()).toEqual([label])
  // With labels hidden the name is there for assistive technology only, and no visible text may
  // carry it.
  expect(page.getByText(label).elements()).toEqual([])
})

test('an active button has its colours swapped, and the day stands in the calendar', async () => {
  await showBar({
    buttons: ['openIndex', 'openOptionPageEditions'],
    isItemActive: () => true,
    issue: '20240305',
  })
  // The colour is painted on the button's parent element, not on the button itself.
  const groundOf = (name: string) =>
    getComputedStyle(page.getByRole('button', { name }).element().parentElement as Element).backgroundColor
  expect(groundOf('Index')).toBe('rgb(255, 255, 255)')
  await expect.element(page.getByRole('button', { name: 'Index' })).toHaveAttribute('aria-current', 'true')
  // Editions never takes the active colours, although isItemActive says yes to it here.
  expect(groundOf('Editions')).toBe('rgba(0, 0, 0, 0)')
  await expect.element(page.getByText(/^(5\/3|3\/5)$/)).toBeVisible()
})

test('with large letters, too, the day stands above the button’s name', async () => {
  setLaunchSettings({ fontScale: 2 })
  // The platform info is read again after each change of the launch settings, here and when they
  // are put back at the end.
  await PlatformUtils.initPlatformInfo()
  await showBar({ buttons: ['openOptionPageEditions'], issue: '20240305' })
  const day = page.getByText(/^(5\/3|3\/5)$/)
  await expect.element(day).toBeVisible()
  const nameTop = page.getByText('Editions').element().getBoundingClientRect().top
  // One pixel of tolerance absorbs fractions in the layout.
  expect(day.element().getBoundingClientRect().bottom).toBeLessThanOrEqual(nameTop + 1)
  setLaunchSettings()
  await PlatformUtils.initPlatformInfo()
})

/** Pressed and let go at once: a key that is held moves on by itself. */
async function press(...codes: string[]) {
  for (const code of codes) {
    keys.forward('down', code)
    keys.forward('up', code)
    // A frame between the keys lets the bar mark the next button before the following key asks
    // which one is marked.
    await new Promise(requestAnimationFrame)
  }
}

test.each([
  ['PORTRAIT', 'ArrowLeft', 'ArrowRight'],
  ['LANDSCAPE', 'ArrowUp', 'ArrowDown'],
])('with the device in %s, %s and %s walk through the buttons', async (orientation, back, forward) => {
  DeviceUtils.setScreenDimensions({ orientation })
  // Must be stopped at the end of the test, or the keys would still be followed in the next one.
  const stopKeys = followKeys()
  await showBar({
    buttons: ['openIndex', 'openSearch', 'openRead'],
    shortcutEnabled: true,
    shortcutPriority: 50,
  })
  const marked = () => nameOf(document.activeElement)
  // No button is marked yet, so the bar leaves the arrow alone and the focus stays free.
  await press(forward)
  expect(isFocusFree()).toBe(true)
  await userEvent.keyboard('{Tab}')
  expect(marked()).toBe('Index')
  // Back from the first of three wraps round: (0 - 1 + 3) % 3 is 2, the last button.
  await press(back)
  expect(marked()).toBe('Read')
  // Twice forward from place 2 goes over 0 to 1.
  await press(forward, forward)
  expect(marked()).toBe('Search')
  await userEvent.keyboard('{Enter}')
  expect(onItemPress.mock.calls.map(([{ action }]) => action)).toEqual(['openSearch'])
  // What has opened gets the arrows, but Tab goes on from the button.
  await press(back)
  // The mark is gone, so the arrow no longer moves anything, yet the browser's focus is still on
  // the button.
  expect(marked()).toBe('Search')
  await userEvent.keyboard('{Tab}')
  expect(marked()).toBe('Read')
  stopKeys()
})
