/*
 * Mounts PagesNavigation in a real browser page and checks it by what a reader meets: button
 * labels, texts, pictures and positions. Each test goes through show(), which fixes the pager at
 * 400 by 600 and hands back the component for the calls that its owner makes from outside. Status
 * changes arrive through EventRegister, as they do in the app. The handler mocks are shared by all
 * tests, so their counts only hold because they are cleared after each one.
 */
import { createRef } from 'react'
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../../tools/pause'
import { Navigation } from '../../../../lib/buttons/models/Navigation'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getActivePSetup } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { arrows } from '../icons/arrows'
import { PagesNavigation, type PagesNavigationProps } from './PagesNavigation'

/**
 * Both sides fully shown. START hides everything, so a test that wants numbers or buttons has to
 * begin with this.
 */
const SHOWN = {
  leftPageNumber: 'A1',
  rightPageNumber: 'A2',
  leftPageNumberIsHidden: false,
  rightPageNumberIsHidden: false,
  leftNavigationIsHidden: false,
  rightNavigationIsHidden: false,
}
const buttons = (...actions: string[]) => ({ buttons: actions.map(action => ({ function: action })) })
/**
 * openSearch has no arrow picture, so the column must skip it: five buttons go in, four are drawn.
 */
const model = new Navigation({
  back: buttons('backPage', 'backSection', 'openSearch'),
  forward: buttons('forwardPage', 'forwardSection'),
})
const handlers = {
  onGoToLeftPagePress: vi.fn(),
  onGoToLeftSectionPress: vi.fn(),
  onGoToFirstPage: vi.fn(),
  onGoToRightPagePress: vi.fn(),
  onGoToRightSectionPress: vi.fn(),
  onGoToLastPage: vi.fn(),
  onGoToMainEdition: vi.fn(),
}

beforeEach(() => openPaper(inject('paper'), 'sample'))
afterEach(() => {
  vi.restoreAllMocks()
  // The mocks live as long as the module; without this a toHaveBeenCalledOnce would also count the
  // calls of earlier tests.
  for (const handler of Object.values(handlers)) handler.mockClear()
})

/**
 * The props of a test are spread last and so win over the defaults, even over the size and the
 * handlers.
 */
async function show(props: Partial<PagesNavigationProps> = {}) {
  const ref = createRef<PagesNavigation>()
  const area = { width: 400, height: 600 }
  const { container } = await render(
    <View style={area}>
      <PagesNavigation
        ref={ref}
        {...{ model, pageNumberTop: true, defaultState: SHOWN }}
        {...area}
        {...handlers}
        {...props}
      />
    </View>,
  )
  return { navigation: ref.current as PagesNavigation, container }
}
const names = () =>
  page
    .getByRole('button')
    .elements()
    .map(button => button.ariaLabel || button.textContent)

// The label and the handler belong to the side and stay the same in both rows; only the arrow
// changes. Running from right to left, the left column draws the forward group, hence forwardPage
// under the label "previous page".
test.each([
  ['from left to right', false, 'backPage'],
  ['from right to left', true, 'forwardPage'],
] as const)('in a paper that runs %s the first buttons lead back', async (_, isRtl, arrow) => {
  vi.spyOn(PlatformUtils, 'isRTL').mockReturnValue(isRtl)
  await show()
  const toPage = page.getByRole('button', { name: 'previous page' })
  await toPage.click()
  expect(handlers.onGoToLeftPagePress).toHaveBeenCalledOnce()
  expect(toPage.element().querySelector('img')?.src).toBe(arrows[2][arrow].uri)
  const toSection = page.getByRole('button', { name: 'Previous section' })
  await toSection.dblClick()
  expect(handlers.onGoToFirstPage).toHaveBeenCalledOnce()
  await toSection.click()
  // A single tap on a section counts only once no second one has followed, so this call comes late
  // and is polled for, unlike the page turn above.
  await expect.poll(() => handlers.onGoToLeftSectionPress.mock.calls.length).toBe(1)
})

test('the buttons of a side go when there is nothing left to turn to, the numbers follow the pages', async () => {
  const { navigation, container } = await show()
  expect(names()).toHaveLength(4)
  // A partial report is enough; what it does not name keeps its value.
  navigation.updateNavigationLayout({ ...SHOWN, leftPageNumber: 'A7', rightNavigationIsHidden: true })
  await expect.poll(names).toEqual(['previous page', 'Previous section'])
  // The right number stays although the buttons of its side are gone: the two are hidden by
  // separate flags.
  expect(container.textContent).toBe('A7A2')
  navigation.updateVisibility(false)
  await expect.poll(() => container.textContent).toBe('')
})

test('the way out of an extra paper', async () => {
  await show({ isSpecialSection: true })
  await page.getByRole('button', { name: 'Close' }).click()
  expect(handlers.onGoToMainEdition).toHaveBeenCalledOnce()

  // With this flag set and an extra paper active, the strip with the paper's name replaces the
  // round button.
  Object.assign(getActivePSetup(), { pSetup: 'sample-xp-sports', showXPaperNavigationCloseButton: true })
  await show({ isSpecialSection: true, defaultState: { ...SHOWN, leftPageNumber: 'S1' } })
  // No edition is passed, so the strip falls back to the name of the paper's setup.
  const name = `Close ${getActivePSetup().paperName}`
  await page.getByRole('button', { name }).click()
  expect(handlers.onGoToMainEdition).toHaveBeenCalledTimes(2)
})

test('phones tell of pictures that are missing; a failure outranks a warning', async () => {
  // Must come before show(), because the listeners are registered on mounting and tablets register
  // none.
  vi.spyOn(PlatformUtils, 'isTablet').mockReturnValue(false)
  // An empty state leaves both sides hidden as in START, so any button that names() finds is the
  // status icon.
  const { navigation } = await show({ defaultState: {} })
  /** What is there once React has drawn. */
  const after = async (act: () => void) => {
    act()
    // React runs this callback after the updates queued before it are committed. It also comes
    // when the event changed nothing, which polling could not tell from an update still to come.
    await new Promise<void>(resolve => navigation.forceUpdate(resolve))
    return names()
  }
  const tell = (event: 'FOLIVOX_HR_DOWNLOAD_ERROR' | 'FOLIVOX_HR_DOWNLOAD_SUCCESS') => () =>
    EventRegister.emit(event)
  const warn = () => EventRegister.emit('FOLIVOX_MISSING_HR_WARNING_SHOW')
  // The warning is stored but not drawn while the navigation is visible; it appears with the next
  // step, which hides the rest.
  expect(await after(warn)).toEqual([])
  const [warning, ...others] = await after(() => navigation.updateVisibility(false))
  expect([typeof warning, others]).toEqual(['string', []])
  const [failure] = await after(tell('FOLIVOX_HR_DOWNLOAD_ERROR'))
  expect(failure).not.toBe(warning)
  // Ignored, because a failure is already shown.
  expect(await after(warn)).toEqual([failure])
  expect(await after(tell('FOLIVOX_HR_DOWNLOAD_SUCCESS'))).toEqual([])
  // The success has cleared the failure, so a warning gets through again.
  expect(await after(warn)).toEqual([warning])
  const connect = () =>
    EventRegister.emit('ON_CONNECTIVITY_CHANGE', { type: 'wifi', effectiveType: 'unknown', online: true })
  // Being online again takes back a warning.
  expect(await after(connect)).toEqual([])
})

test('buttons hide after a while only where they would cover a page', async () => {
  const animated = { ...SHOWN, animateButtons: true }
  const { container } = await show({ defaultState: animated, pagesAreaSize: { width: 400, height: 600 } })
  // Measured from the container's own left edge, so the result does not depend on where the page
  // puts it.
  const edge = (label: string) => {
    const { left } = container.getBoundingClientRect()
    return page.getByRole('button', { name: label }).element().getBoundingClientRect().left - left
  }
  // The pages fill the whole pager, so the column has to slide out across the left edge.
  await expect.poll(() => edge('previous page')).toBeLessThan(-40)
  container.remove()
  // Pages 300 wide in a pager of 400 leave 100 free beside them, enough for the buttons to stay.
  const roomy = await show({ defaultState: animated, pagesAreaSize: { width: 300, height: 600 } })
  // A poll would pass at once on a button that has yet to move, so the time for hiding has to run
  // out first.
  await pause(4500)
  const button = roomy.container.querySelector('[aria-label="previous page"]') as Element
  expect(button.getBoundingClientRect().left).toBe(roomy.container.getBoundingClientRect().left)
})
