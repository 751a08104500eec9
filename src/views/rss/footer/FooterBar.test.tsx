/*
 * Draws the footer bar in a real browser and checks which buttons it shows, how it slides and how
 * its banner comes and goes. The tests steer it as the app does, by sending events through
 * `EventRegister`, and read the result from a small screen that prints the height it is told is
 * covered. Advertisements are replaced by spies, whose recorded callbacks let a test decide when
 * one appears or vanishes. Slides and layouts take time, so those expectations wait for the text
 * to change.
 */
import { type ComponentProps, useContext } from 'react'
import { Text, View } from 'react-native'
import { afterEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import { AdsHelper } from '../../../lib/ads/AdsHelper'
import { EventRegister } from '../../../lib/core/EventRegister'
import type { DrawerItem } from '../../../lib/news/index/DrawerItem'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { FooterBar } from './FooterBar'
import { FooterContext } from './FooterContext'

/**
 * One name serves as label, key and route, so tests can find a button by the name they gave its
 * item.
 */
const item = (name: string, position?: string): DrawerItem => ({
  displayName: name,
  drawerItemKey: name,
  routeKey: name,
  position,
})
/**
 * Position '1' is shown either way up, '3' only upright and '4' only sideways. '5' belongs to
 * neither, so 'Other' must not appear in any test.
 */
const items = [item('Home', '1'), item('Upright', '3'), item('Wide', '4'), item('Other', '5')]

const open = (props: ComponentProps<typeof FooterBar>) =>
  render(
    <View style={{ height: 400 }}>
      <FooterBar {...props} />
    </View>,
  )
/**
 * Stands in for a list that leaves room at its end: it reads the same context and shows the number
 * as text.
 */
const Covered = () => <Text>{`covers ${useContext(FooterContext).height}`}</Text>
/**
 * The bar looks only at the sign of `step`: below 0 brings the buttons back, anything else sends
 * them away. That is why `direction` can stay the same for both.
 */
const scroll = (step: number) =>
  EventRegister.emit('LIST_VERTICAL_SCROLLING', { direction: 'down', start: 0, step, speed: 1, duration: 16 })

afterEach(() => vi.restoreAllMocks())

test.each([
  [true, ['Home', 'Upright']],
  [false, ['Home', 'Wide']],
])('upright: %s, the footer shows %o', async (isPortrait, names) => {
  // Must come before the bar is drawn, because it asks for the orientation while rendering.
  vi.spyOn(DeviceUtils, 'isPortrait').mockReturnValue(isPortrait)
  const onItemClick = vi.fn()
  const screen = await open({ items, onItemClick })
  expect(
    screen
      .getByRole('button')
      .elements()
      .map(({ textContent }) => textContent),
  ).toEqual(names)
  await screen.getByRole('button', { name: 'Home' }).click()
  expect(onItemClick).toHaveBeenCalledExactlyOnceWith(items[0])
})

test('the buttons make way while the reader scrolls down, and lists follow', async () => {
  const screen = await open({ items, Content: <Covered /> })
  await expect.element(screen.getByText('covers 50')).toBeVisible()
  // The slide's target becomes the bar's height of 50. Only when the animation has finished is the
  // cover set to 50 - 50 = 0.
  scroll(30)
  await expect.element(screen.getByText('covers 0')).toBeVisible()
  scroll(-1)
  await expect.element(screen.getByText('covers 50')).toBeVisible()
  // No `RSS_ACTIVE_SCREEN` has been sent, so the bar itself knows of no active screen; the mark on
  // the button has to come from this event.
  EventRegister.emit('FOOTER_ITEM_CLICK', { screen: 'Home' })
  await expect.element(screen.getByRole('button', { name: 'Home' })).toHaveAttribute('aria-current', 'page')
})

test('a hidden button comes into view with the focus, and never moves the screen', async () => {
  // A box with hidden overflow can still be scrolled by script, so it would show if the bar let
  // the movement out.
  const screen = await render(
    <View testID="around" style={{ height: 400, overflow: 'hidden' }}>
      <FooterBar items={items} Content={<Covered />} />
    </View>,
  )
  scroll(30)
  await expect.element(screen.getByText('covers 0')).toBeVisible()
  const button = screen.getByRole('button', { name: 'Home' }).element() as HTMLElement
  // As screen readers do, which leave the focus where it is.
  button.scrollIntoView()
  expect(screen.getByTestId('around').element().scrollTop).toBe(0)
  // Focus inside the footer slides the stack back to 0, which covers 50 again.
  button.focus()
  await expect.element(screen.getByText('covers 50')).toBeVisible()
})

test('each advertisement begins anew, and a screen out of view has none', async () => {
  // Without an ad unit there is no model, and the banner then draws nothing.
  vi.spyOn(AdsHelper, 'getModelFromConfiguration').mockImplementation(unit =>
    unit ? { isWeb: true, provider: 'none', height: 60, width: 0, unitId: unit } : undefined,
  )
  const places: { onShow?: () => void }[] = []
  vi.spyOn(getAdsConfig(), 'getAdComponent').mockImplementation((model, place) => {
    places.push(place as object)
    return <Text>{`Buy ${model?.unitId}`}</Text>
  })
  let isInView = true
  const screen = await open({ Content: <Covered />, isInView: () => isInView })
  const show = (adUnitId: string) =>
    EventRegister.emit('RSS_ACTIVE_SCREEN', { item: { ...item(adUnitId), adUnitId } })
  show('a')
  await expect.element(screen.getByText('Buy a')).toBeInTheDocument()
  // The newest entry holds the callbacks of the latest drawing. Calling `onShow` gives the banner
  // its height of 60, and the layout that follows passes it on as the cover.
  places.at(-1)?.onShow?.()
  await expect.element(screen.getByText('covers 60')).toBeVisible()
  // The ad unit is the banner's key, so another one mounts a new banner. That starts out hidden,
  // hence 0 until its own `onShow`.
  show('b')
  await expect.element(screen.getByText('Buy b')).toBeInTheDocument()
  await expect.element(screen.getByText('covers 0')).toBeVisible()
  // The bar asks `isInView` when the event arrives, so 'c' is dropped and the banner of 'b' goes
  // as well.
  isInView = false
  show('c')
  await expect.element(screen.getByText(/Buy/)).not.toBeInTheDocument()
})

test('the banner of the screen in view takes room only while it has something to show', async () => {
  vi.spyOn(AdsHelper, 'getModelFromConfiguration').mockImplementation(unit =>
    unit ? { isWeb: true, provider: 'none', height: 60, width: 0, collapsable: true } : undefined,
  )
  // Always holds the callbacks of the latest drawing, as each one overwrites those before.
  const tell: { onShow?: () => void; onHide?: () => void } = {}
  vi.spyOn(getAdsConfig(), 'getAdComponent').mockImplementation((_, place) => {
    Object.assign(tell, place)
    return <Text>Buy</Text>
  })
  const screen = await open({ Content: <Covered /> })
  EventRegister.emit('RSS_ACTIVE_SCREEN', { item: { ...item('Home'), adUnitId: 'a' } })
  // The bar first assumes the height of its buttons; with no items and a hidden banner, the first
  // layout corrects this to 0.
  await expect.element(screen.getByText('covers 0')).toBeVisible()
  tell.onShow?.()
  await expect.element(screen.getByText('covers 60')).toBeVisible()
  // The tab exists only for a collapsable advertisement that is showing. Folding sets the height
  // to 0 but leaves the tab, so the next step can press it again.
  await screen.getByRole('button', { name: 'Advertisement', expanded: true }).click()
  await expect.element(screen.getByText('covers 0')).toBeVisible()
  await screen.getByRole('button', { expanded: false }).click()
  tell.onHide?.()
  await expect.element(screen.getByText('covers 0')).toBeVisible()
})
