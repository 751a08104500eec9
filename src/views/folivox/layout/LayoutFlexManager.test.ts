/*
 * Opens layout managers for made-up devices, screens and paper settings, and checks the start
 * layout, the way back, the pane sizes and the footer. The tests go through `open`, which fills
 * the shared settings before it builds a manager. They then switch layouts and read back keys,
 * styles or sizes computed from the manager's current state. Accessibility state outlives a
 * manager in a static field, so hooks around the tests reset it along with launch settings and
 * mocks.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import type { PaperSettings } from '../../../lib/config/settings/paperSettings'
import { getFolivoxConfig } from '../../../lib/core/Services'
import { setSettings } from '../../../lib/store/testSettings'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { Css } from '../../shared/css/Css'
import { LayoutFlexManager } from './LayoutFlexManager'

const upright = { width: 800, height: 1280 }
const onSide = { width: 1280, height: 800 }

type Reader = { twoFingers?: boolean; read?: boolean; tabs?: boolean }

/**
 * Settings and screen come before the constructor, which keeps the kind of device and the
 * orientation in fields and picks the start layout. Managers read the paper's settings again at
 * each layout change, so finish with one before opening another with different settings.
 */
function open(
  device: 'phone' | 'tablet',
  size = upright,
  setup: Partial<PaperSettings> = {},
  reader: Reader = {},
) {
  setLaunchSettings({ tablet: device === 'tablet' })
  DeviceUtils.screenDimensions = { ...size, isPortrait: size.height > size.width }
  setSettings({ startInIndexMode: '0', enableVmodeAndFitOrientation: true, ...setup })
  // All three flags are written on each call, so one that an earlier test switched on does not
  // linger.
  Object.assign(getFolivoxConfig(), {
    twoFingersTapToArticle: reader.twoFingers ?? false,
    readModeEnabled: reader.read ?? false,
    enableTabIndexMode: reader.tabs ?? false,
  })
  // An undefined `fixButtonsBarToBottom` falls back to the constructor's default, false. On a
  // turned screen the footer then stands at the side.
  const manager = new LayoutFlexManager(false, setup.fixButtonsBarToBottom)
  manager.setIsLite(false)
  // Until a size is set, each pane measures 0 by 0.
  manager.setSize(size)
  return manager
}

beforeEach(() => {
  // The constructor starts in the accessibility mode if this is true, and would open the index
  // whatever the settings say.
  LayoutFlexManager.LAST_ACCESSIBILITY_STATE = false
})
afterEach(() => {
  setLaunchSettings()
  vi.restoreAllMocks()
})

describe('an issue opens', () => {
  const reading = { twoFingers: true, read: true }
  // The rows hold functions, so each manager is built inside its test, after the hook above has
  // run.
  test.each([
    ['on a phone', 'browse', open.bind(null, 'phone')],
    [
      'on a phone whose paper starts in the index',
      'index',
      () => open('phone', upright, { startInIndexMode: '1' }),
    ],
    ['on a phone that is turned', 'browse', () => open('phone', onSide)],
    ['on an upright tablet', 'browse', () => open('tablet')],
    ['on a tablet on its side, which has room for the index', 'index', () => open('tablet', onSide)],
    [
      'there without that wish',
      'browse',
      () => open('tablet', onSide, { enableVmodeAndFitOrientation: false }),
    ],
    ['where phones start in the index', 'browse', () => open('tablet', upright, { startInIndexMode: '1' })],
    ['for who reads with one finger', 'read', () => open('tablet', upright, {}, reading)],
    ['for who swipes', 'browse', () => open('tablet', onSide, {}, { twoFingers: true })],
  ] as const)('%s: %s', (_, layout, make) => {
    expect((make as () => LayoutFlexManager)().getLayout()).toBe(layout)
  })

  test('in the accessibility mode in which the last one was left', () => {
    open('phone').setAccessibilityModeEnabled(true)
    expect(open('phone').getLayout()).toBe('index')
  })
})

describe('the way back', () => {
  // The second `openIndex` adds no step, as the index is already open and wanted. The steps are
  // then browse and index, popped in reverse.
  test('leads through the panes and ends at the pages', () => {
    const manager = open('phone')
    manager.openIndex()
    manager.openIndex()
    manager.openArticle()
    expect([manager.popPreviousLayout()?.key, manager.popPreviousLayout()?.key]).toEqual(['index', 'browse'])
    expect(manager.popPreviousLayout()).toBeUndefined()

    // Popping left the article open, so steps for article and index are added here. Reaching the
    // pages clears them, because the paper starts there with mode '0'.
    manager.openIndex()
    manager.openBrowse()
    expect(manager.popPreviousLayout()).toBeUndefined()
  })

  test('ends at the index where the paper starts there', () => {
    const manager = open('phone', upright, { startInIndexMode: '3' })
    manager.openBrowse()
    expect(manager.getLatestLayout()).toBe('index')
    manager.openIndex()
    expect(manager.getLatestLayout()).toBeUndefined()
  })
})

describe('the panes', () => {
  test('share an upright tablet, with the footer below them', () => {
    const manager = open('tablet')
    manager.openArticle()
    // The footer takes 54 of 1280, and the two panes halve the rest: (1280 - 54) / 2 = 613.
    expect(manager.getBrowseSize()).toEqual({ width: 800, height: 613 })
    expect(manager.getArticleSize()).toEqual({ width: 800, height: 613 })
    expect(manager.getFooterConstraitSize()).toBe(54)
  })

  test('stand side by side on a turned one, beside the footer', () => {
    // The index is already open beside the pages here, so no call is needed to split the screen.
    const manager = open('tablet', onSide)
    expect(manager.getBrowseSize()).toEqual({ width: 613, height: 800 })
    expect(manager.getIndexSize()).toEqual({ width: 613, height: 800 })
    expect(manager.getStyles()).toMatchObject({
      parentStyle: { flexDirection: 'row' },
      mainStyle: { flexDirection: 'row' },
      footerStyle: { flexDirection: 'column' },
    })
  })

  test('cover each other on a phone, and for who can’t see', () => {
    const phone = open('phone')
    phone.openArticle()
    expect([phone.getBrowseStyle(), phone.getArticleStyle()]).toEqual([undefined, { flex: 100 }])

    const tablet = open('tablet')
    tablet.setAccessibilityModeEnabled(true)
    // Switching the mode on does not change the layout, so the index has to be opened as well.
    tablet.openAccessibility()
    expect([tablet.getBrowseStyle(), tablet.getFooterStyle()]).toEqual([undefined, undefined])
    expect(tablet.getIndexSize()).toEqual(upright)
  })
})

describe('the footer', () => {
  test('is as thick as the paper’s styles say', () => {
    const style = vi.spyOn(Css, 'getStyleObjByCssClasses')
    style.mockReturnValue({ height: 64, width: 80 })
    expect(open('tablet').getFooterConstraitSize()).toBe(64)
    expect(open('phone', onSide).getFooterConstraitSize()).toBe(80)
    style.mockReturnValue({ flex: 10, height: 64 })
    // A flex wins over the height: 10 percent of 1280 is 128.
    expect(open('tablet').getFooterConstraitSize()).toBe(128)
  })

  test('lies over the pages only below them', () => {
    const manager = open('tablet')
    manager.setIsFooterAbsolute(true)
    expect(manager.getBrowseSize()).toEqual(upright)
    expect(manager.getFooterStyle()).toMatchObject({ position: 'absolute', height: 54 })
    // Leaving the pages for another layout puts the footer back below the content.
    manager.openSearch()
    expect(manager.isFooterAbsolute).toBe(false)

    // Without that setting the tablet opens at the pages, so it is the footer's place at the side
    // that refuses the overlay, not the layout.
    const turned = open('tablet', onSide, { enableVmodeAndFitOrientation: false })
    turned.setIsFooterAbsolute(true)
    expect(turned.isFooterAbsolute).toBe(false)
  })
})
