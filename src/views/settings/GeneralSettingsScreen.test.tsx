/*
 * Opens the settings above a plain reader screen and works them as a reader would, by the names of
 * their rows. What counts is what remains afterwards: the stored settings, the events that were
 * sent, and the screen that is showing. Each test starts from a freshly opened paper and reset
 * settings, and listeners gather the events in two lists that the tests compare. Most steps wait
 * for a list or screen to come or go before the next key or click, because the same key closes
 * both.
 */
import { AccessibilityInfo, Text, View } from 'react-native'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../tools/pause'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { PaperSetupManager } from '../../lib/config/PaperSetupManager'
import type { AppEvents } from '../../lib/core/AppEvents'
import { EventRegister } from '../../lib/core/EventRegister'
import { GlobalConfig } from '../../lib/core/GlobalConfig'
import {
  getActivePSetup,
  getFolivoxConfig,
  getMainPSetup,
  getPaperSetupManager,
  getUserSettings,
} from '../../lib/core/Services'
import { Toast } from '../../lib/core/Toast'
import { openPaper } from '../../lib/core/testPaper'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { PushHelper } from '../../lib/push/PushHelper'
import { FolivoxHelper } from '../../lib/user/FolivoxHelper'
import { OptionalPackages } from '../../lib/utils/OptionalPackages'
import { KitRoot } from '../shared/KitRoot'
import { CustomNavigationContainer } from '../shared/screen/CustomNavigationContainer'
import { GeneralSettingsScreen } from './GeneralSettingsScreen'
import { SettingsScreen } from './SettingsScreen'

const Stack = NavigationService.navigator.createStack()

/**
 * Filled by the listeners below and replaced before each test, so that no test sees the events of
 * another.
 */
let heard: (keyof AppEvents)[]
let changes: AppEvents['FOLIVOX_CONFIG_CHANGE'][]

beforeEach(async () => {
  await page.viewport(900, 1600)
  setLaunchSettings({ tablet: true })
  await openPaper(inject('paper'), 'sample.changeFavoriteEdition=1')
  await getFolivoxConfig().reset()
  // Else they would arrive in the midst of a test, as a change of the settings.
  await expect.poll(() => getFolivoxConfig().translationsAvailable).not.toEqual([])
  await getUserSettings().init()
  GlobalConfig.initCustomStyles()
  heard = []
  changes = []
  const listeners = [
    EventRegister.on('FOLIVOX_CONFIG_CHANGE', change => void changes.push(change)),
    EventRegister.on('FOLIVOX_DOWNLOAD_EDITION', () => void heard.push('FOLIVOX_DOWNLOAD_EDITION')),
  ]
  // Vitest runs a returned function after the test. Listeners left behind would note one change
  // several times, and the count of exactly one would fail.
  return () => listeners.forEach(EventRegister.rm)
})
afterEach(() => {
  vi.restoreAllMocks()
  setLaunchSettings()
})

/**
 * The reader comes first in the stack, so that there is a screen to return to. Its text is awaited
 * because navigating needs the container to be there already.
 */
async function open(params: object = { module: 2 }) {
  await render(
    <View style={{ height: 1500 }}>
      <KitRoot>
        <CustomNavigationContainer onNavigationRef={NavigationService.main.setRef}>
          <Stack.Navigator>
            <Stack.Screen name="Reader">{() => <Text>The reader</Text>}</Stack.Screen>
            <Stack.Screen name="Settings" component={GeneralSettingsScreen} />
          </Stack.Navigator>
        </CustomNavigationContainer>
      </KitRoot>
    </View>,
  )
  await expect.element(page.getByText('The reader')).toBeVisible()
  NavigationService.main.navigate('Settings', params)
  await expect.element(page.getByText('APP SETTINGS')).toBeVisible()
}

const button = (name: string) => page.getByRole('button', { name, exact: true })
const box = (name: RegExp) => page.getByRole('checkbox', { name })
const choice = (name: string) => page.getByRole('radio', { name, exact: true })
/**
 * Radio buttons stand only in an open list here, so none left means that it has closed.
 */
const isListGone = () => expect.poll(() => page.getByRole('radio').elements().length).toBe(0)

async function pick(row: string, name: string) {
  await button(`CHANGE ${row}`).click()
  await choice(name).click()
  await isListGone()
}

/**
 * Waits until the choices are there: an Escape pressed too early would leave the settings instead
 * of closing the list.
 */
async function dismiss(row: string) {
  await button(`CHANGE ${row}`).click()
  await expect.poll(() => page.getByRole('radio').elements().length).toBeGreaterThan(1)
  await userEvent.keyboard('{Escape}')
  await isListGone()
}

async function goBack() {
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByText('APP SETTINGS')).not.toBeInTheDocument()
}

// A visit without a change must send nothing. Two changes in one visit must send a single event,
// and only its previous values tell what there was before the first of them.
test('the reader hears once of what has changed, and of nothing else', async () => {
  await open()
  await goBack()
  expect(changes).toEqual([])
  NavigationService.main.navigate('Settings', { module: 2 })
  await pick('Number of editions to store', '3')
  await pick('Zoom level', 'x2.00')
  await goBack()
  expect(changes).toHaveLength(1)
  expect(changes[0]?.previousConfig).toMatchObject({ limit: 4, graphSize: 100 })
  // As the next start reads them.
  await getFolivoxConfig().init()
  expect(getFolivoxConfig()).toMatchObject({ limit: 1, graphSize: 200 })
})

// The row for the single tap comes already checked with the first click. The second click takes it
// away and must also switch its setting off, or the tap would stay taken without a row to change
// it.
test('two fingers for articles free the tap with one for the zoom, which then has a row of its own', async () => {
  await open()
  await page.getByText('E-EDITION | ADVANCED SETTINGS').click()
  await box(/two finger/).click()
  await expect.element(box(/single tap/)).toBeChecked()
  await box(/two finger/).click()
  await expect.element(box(/single tap/)).not.toBeInTheDocument()
  expect(getFolivoxConfig()).toMatchObject({ twoFingersTapToArticle: false, singleTapToZoom: false })
})

test('a list that is merely closed neither restarts the app nor opens an edition', async () => {
  // Replaced, so that choosing a theme is merely counted and the test goes on in the same app.
  const restart = vi.spyOn(NavigationService, 'restart').mockImplementation(() => {})
  await open()
  await dismiss('Theme')
  await dismiss('Choose your favorite edition')
  expect(restart).not.toHaveBeenCalled()
  expect(heard).toEqual([])
  await expect.element(page.getByText('APP SETTINGS')).toBeVisible()

  // The counterpart: real choices in the same two lists do restart the app and open an edition, so
  // the silence above isn't due to rows that do nothing.
  await pick('Theme', 'Dark')
  await expect.poll(() => restart.mock.calls.length).toBe(1)
  await pick('Choose your favorite edition', 'Ellory Tidings North')
  await expect.element(page.getByText('APP SETTINGS')).not.toBeInTheDocument()
  expect(heard).toEqual(['FOLIVOX_DOWNLOAD_EDITION'])
  expect(getActivePSetup().xpaper).toBe('north')
})

test('of two favorites the later one counts, and who has gone on meanwhile stays where he is', async () => {
  // Taken from the prototype, because the spy replaces the method on the instance and would
  // otherwise call itself.
  const { load } = PaperSetupManager.prototype
  const held: (() => void)[] = []
  vi.spyOn(getPaperSetupManager(), 'load').mockImplementation(async (...request) => {
    // Each load stops here until the test calls its entry in the list, which lets it decide when
    // either favorite arrives.
    await new Promise<void>(resolve => held.push(resolve))
    return load.apply(getPaperSetupManager(), request)
  })
  const row = 'Choose your favorite edition'
  await open()
  await pick(row, 'Ellory Tidings North')
  await pick(row, 'The Ellory Tidings')
  await expect.poll(() => held.length).toBe(2)
  const toast = vi.spyOn(Toast, 'show')
  // North was chosen first and is outdated by now. Its load ends while the second is still held,
  // and must pass without a message.
  held[0]?.()
  await pause(300)
  expect(toast).not.toHaveBeenCalled()

  // Leaves the settings and opens them again while the second load is pending. When that ends, the
  // edition is still announced, but the screen opened since must not be closed.
  await goBack()
  NavigationService.main.navigate('Settings', { module: 2 })
  await expect.element(page.getByText('APP SETTINGS')).toBeVisible()
  held[1]?.()
  await expect.poll(() => heard).toEqual(['FOLIVOX_DOWNLOAD_EDITION'])
  // Something that must not happen can't be awaited, so the test gives a late step back time to
  // show itself.
  await pause(600)
  await expect.element(page.getByText('APP SETTINGS')).toBeVisible()
  expect(getActivePSetup().xpaper).not.toBe('north')
})

// Starts with Town chosen out of three subjects. Confirming Sport stores a=Town&b=Sport; marking
// Weather and cancelling leaves that as it is, and the row goes on naming Town and Sport.
test('only a choice is stored: not what a closed or cancelled list shows', async () => {
  Object.assign(getMainPSetup(), { pushTags: 'a=Town&b=Sport&c=Weather' })
  getUserSettings().setUserDefinedPushTags('a=Town', 'a=Town&b=Sport&c=Weather')
  vi.spyOn(OptionalPackages, 'isPushAvailable').mockReturnValue(true)
  vi.spyOn(PushHelper, 'updateTags').mockResolvedValue(undefined)
  await open()
  await dismiss('Network')
  expect(await FolivoxHelper.getItem('network')).toBeUndefined()

  const mark = async (subject: string, end: string) => {
    await button('CHANGE Push segments').click()
    await box(new RegExp(subject)).click()
    await page.getByText(end).click()
    // Weather is in the list whether marked or not, so its absence shows that the list has closed.
    await expect.poll(() => box(/Weather/).elements().length).toBe(0)
  }
  const stored = () => getUserSettings().userDefinedPushTags
  await mark('Sport', 'CONFIRM')
  expect(stored()).toBe('a=Town&b=Sport')
  await mark('Weather', 'CANCEL')
  expect(stored()).toBe('a=Town&b=Sport')
  await expect.element(page.getByText('Town,Sport')).toBeVisible()
})

test('the short list has no rows for what the paper hasn’t', async () => {
  // Takes the place of the paper that was opened before the test.
  await openPaper(inject('paper'), 'sample.no-news')
  await getUserSettings().init()
  await render(
    <View style={{ height: 1500 }}>
      <KitRoot>
        <SettingsScreen />
      </KitRoot>
    </View>,
  )
  // The names below are read at once, without waiting, so the rows must be there first.
  await expect.element(page.getByText('Cache size')).toBeVisible()
  const names = page
    .getByRole('button')
    .elements()
    .map(row => row.getAttribute('aria-label'))
  expect(names).toContain('TOGGLE Allow font scaling')
  // Compares the names found, not their number, so that a failure shows which row is too many.
  expect(names.filter(name => /Start With|Favorites|Database|Layout/.test(name ?? ''))).toEqual([])

  // Who can't see what a press has changed hears it, and nothing else.
  const tell = vi.spyOn(AccessibilityInfo, 'announceForAccessibility')
  await button('TOGGLE Allow font scaling').click()
  // Compares all calls, so that a second announcement would fail as well.
  await expect.poll(() => tell.mock.calls).toEqual([['Allow font scaling: No']])
})

test('the side to start on is still the chosen one when its section is unfolded again', async () => {
  // Without a module the screen shows no section for the e-edition.
  await open({})
  await expect.element(page.getByText('E-EDITION', { exact: true })).not.toBeInTheDocument()
  await pick('Start With', 'Feedora')
  await page.getByText('APP SETTINGS').click()
  await expect.element(button('CHANGE Start With')).not.toBeInTheDocument()
  await page.getByText('APP SETTINGS').click()
  // Opens the list in the unfolded section and closes it without a choice, which must not put back
  // an older value.
  await dismiss('Start With')
  await getUserSettings().init()
  expect(getUserSettings().startInRss).toBe(true)
})
