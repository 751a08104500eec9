/*
 * Mounts the root component in a real browser, against the paper at the injected address 'paper',
 * and checks what it makes of links, sizes and colours. Each test starts it through one helper,
 * which draws it in a box of 412 by 800 and lays the test's launch properties over the usual ones.
 * The issues of FOLIVOX_NEWSPAPER_CHANGED are gathered in `opened`, so its length tells how often
 * a start has brought an issue. Later sizes go straight to the component's own handler, and
 * colours through a replaced `screen`, so that no real device has to change.
 */
import { createRef } from 'react'
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { type ColorScheme, screen } from '../../host/screen/Screen'
import { app } from '../../lib/core/AppValues'
import { EventRegister, type ListenerId } from '../../lib/core/EventRegister'
import { LiveConfig } from '../../lib/core/LiveConfig'
import { getFolivoxConfig, getPaperSetupManager, getUserSettings } from '../../lib/core/Services'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { DateUtils } from '../../lib/utils/DateUtils'
import { Css } from '../../views/shared/css/Css'
import { RootComponent } from './RootComponent'

/** Starting the app takes a while on a busy machine. */

const [today, yesterday] = [DateUtils.getTodayString('YYYYMMDD'), DateUtils.getYesterdayString('YYYYMMDD')]
/**
 * Gives the tests the instance itself, on which they call handleOpenURL and onLayout as the
 * platform would.
 */
const root = createRef<RootComponent>()
let opened: string[] = []
let listener: ListenerId

// Listens before the component is drawn, so that the issue of the first start is not missed.
beforeEach(() => {
  opened = []
  listener = EventRegister.on('FOLIVOX_NEWSPAPER_CHANGED', ({ newspaper }) =>
    opened.push(newspaper.getIssue()),
  )
})
afterEach(() => EventRegister.rm(listener))

/**
 * The launch properties are spread last: a `pSetup` among them replaces 'sample'.
 */
const start = (launch: object) =>
  render(
    <View style={{ width: 412, height: 800 }}>
      <RootComponent ref={root} machine={inject('paper')} pSetup="sample" {...launch} />
    </View>,
  )

test('opens today’s issue; a link into the paper starts it anew with the issue that it names', async () => {
  await start({ url: `${inject('paper')}/` })
  // The first page may be called A1 or A01; the pattern takes both.
  await expect.element(page.getByRole('img', { name: /^A0?1$/, includeHidden: true }).first()).toBeVisible()
  expect(opened).toEqual([today])

  // A foreign address is refused, although it names a date too, and must add nothing to `opened`.
  expect(root.current?.handleOpenURL({ url: 'https://www.example.org/news?date=20200101' })).toBe(false)
  expect(root.current?.handleOpenURL({ url: `${inject('paper')}/load?date=${yesterday}` })).toBe(true)
  // The restart goes on after handleOpenURL has returned, hence the waiting.
  await vi.waitFor(() => expect(opened).toEqual([today, yesterday]))
}, 90_000)

test('a launch link decides about the first issue, without a second start', async () => {
  await start({ url: `${inject('paper')}/load?date=${yesterday}` })
  await expect.element(page.getByRole('img', { name: /^A0?1$/, includeHidden: true }).first()).toBeVisible()
  // Had today's issue been opened first and the link followed afterwards, there would be two
  // entries.
  expect(opened).toEqual([yesterday])
}, 60_000)

test('a device that is unfolded starts the app anew, as a tablet', async () => {
  onTestFinished(() => setLaunchSettings())
  await start({ url: `${inject('paper')}/` })
  await vi.waitFor(() => expect(opened).toHaveLength(1))
  const layOut = (width: number) => root.current?.onLayout({ x: 0, y: 0, width, height: 800 })
  // Another width, but the same kind of device. The second that follows is longer than the 500 ms
  // for which onLayout holds a layout back, so a restart would have had its chance.
  layOut(420)
  await new Promise(resolve => setTimeout(resolve, 1000))
  expect(opened).toHaveLength(1)

  // Must come before the layout: whether the device has changed is asked only when a layout is
  // taken in.
  setLaunchSettings({ tablet: true })
  layOut(800)
  await vi.waitFor(() => expect(opened).toHaveLength(2))
}, 60_000)

/** Of the device. What the tests' browser is told of them, it forgets with each frame that comes. */
let scheme: ColorScheme = 'light'
let tellScheme = (_scheme: ColorScheme) => {}
vi.spyOn(screen, 'colorScheme').mockImplementation(() => scheme)
vi.spyOn(screen, 'onColorScheme').mockImplementation(listener => {
  tellScheme = listener
  return () => {}
})
/**
 * The stored value changes before the listener is called, so whoever asks `screen` meanwhile gets
 * the same answer.
 */
const turn = (value: ColorScheme) => {
  scheme = value
  tellScheme(value)
}

test('a reader of the news can turn his tablet, whatever the printed edition was opened on before', async () => {
  onTestFinished(() => setLaunchSettings())
  await getUserSettings().setStartedAsTablet(false)
  setLaunchSettings({ tablet: true })
  const pSetup = 'sample.news-only'
  // These values belong to the module and outlast a test, so the side of an earlier start is
  // cleared first.
  Object.assign(app, { pSetup, lastAppSide: undefined })
  getPaperSetupManager().resetActivePSetup()
  await start({ pSetup, url: `${inject('paper')}/` })
  await vi.waitFor(() => expect(LiveConfig.getStartUpNavigator()).toBe('RssNavigator'))
  // Watched only from here on: what the start itself did doesn't count.
  const restart = vi.spyOn(NavigationService, 'restart')
  root.current?.onLayout({ x: 0, y: 0, width: 800, height: 1100 })
  await new Promise(resolve => setTimeout(resolve, 1000))
  expect(restart).not.toHaveBeenCalled()
}, 60_000)

test('who searches the news when the device turns dark keeps what he has typed, in the other colours', async () => {
  onTestFinished(() => turn('light'))
  const pSetup = 'sample.news-only'
  Object.assign(app, { pSetup, lastAppSide: undefined })
  getPaperSetupManager().resetActivePSetup()
  await getFolivoxConfig().setTheme('automatic')
  await start({ pSetup, url: `${inject('paper')}/` })
  await page.getByRole('button', { name: 'Search', exact: true }).first().click()
  const field = page.getByRole('textbox').first()
  await field.fill('bridge')
  const color = () => getComputedStyle(field.element()).color
  const onLight = color()
  turn('dark')
  // The component waits 200 ms for further reports before it takes the new colours, so this has to
  // be polled.
  await expect.poll(color).not.toBe(onLight)
  await expect.element(field).toHaveValue('bridge')
}, 60_000)

test('until the paper’s colours are known, a start on a dark device dazzles nobody', async () => {
  onTestFinished(() => turn('light'))
  // Set before the start, since componentDidMount reads the colours from `screen` before anything
  // is drawn.
  turn('dark')
  const pSetup = 'sample.message=late'
  Object.assign(app, { pSetup, lastAppSide: undefined })
  getPaperSetupManager().resetActivePSetup()
  await start({ pSetup, url: `${inject('paper')}/` })
  await expect.element(page.getByText('Loading...')).toBeVisible()
  expect(Css.isDarkTheme()).toBe(true)
}, 60_000)
