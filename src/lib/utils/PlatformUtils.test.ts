/*
 * Checks how `PlatformUtils` sorts devices into kinds, notices a new text size, reads orientations
 * and remembers the colours of the bars. The launch settings play the system and the viewport
 * plays the screen, so both are set before a question is asked. The settings go back to their
 * defaults after each test.
 */
import { afterEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { PlatformUtils } from './PlatformUtils'

afterEach(() => setLaunchSettings())

test.each([
  { system: 'android', tablet: true, size: [800, 1280], is: ['isTablet', 'isTabletTenInches'] },
  { system: 'android', tablet: true, size: [1024, 600], is: ['isTablet'] },
  { system: 'ios', tablet: false, size: [390, 844], is: ['isiPhone'] },
  {
    system: 'ios',
    tablet: true,
    size: [744, 1133],
    is: ['isTablet', 'isTabletTenInches', 'isiPadMini8dot3'],
  },
  {
    system: 'ios',
    tablet: true,
    size: [1366, 1024],
    is: ['isTablet', 'isTabletTenInches', 'isiPadPro12dot9'],
  },
] as const)('$system, $size.0 x $size.1 counts as $is', async ({ system, tablet, size, is }) => {
  setLaunchSettings({ system, tablet })
  await page.viewport(size[0], size[1])
  // The pixel ratio cancels out in `isiPadMini8dot3`: 744 x 1133 has a diagonal of about 1355, and
  // 1355 / 163 is 8.3 inches on a screen of any density.
  const dpi = 163 * PlatformUtils.info.pixelRatio
  const kinds = ['isiPhone', 'isTablet', 'isTabletTenInches', 'isiPadMini8dot3', 'isiPadPro12dot9'] as const
  // `filter` keeps the order of `kinds`, so each row must list its kinds in that order.
  expect(kinds.filter(kind => PlatformUtils[kind](dpi))).toEqual(is)
})

test('a change of the text size is noticed when asked for', async () => {
  await PlatformUtils.initPlatformInfo()
  expect(await PlatformUtils.updateFontScale()).toBe(false)
  setLaunchSettings({ fontScale: 1.3 })
  // `info` is a snapshot: the new scale shows only after `updateFontScale`.
  expect(PlatformUtils.info.fontScale).toBe(1)
  expect(await PlatformUtils.updateFontScale()).toBe(true)
  expect([PlatformUtils.info.fontScale, PlatformUtils.hasNotDefaultFontScale()]).toEqual([1.3, true])
})

test.each([
  ['portrait_up', true],
  [PlatformUtils.PORTRAIT_UP_SIDE_DOWN, true],
  [PlatformUtils.LANDSCAPE, false],
  ['landscape_left', false],
])('%s is a portrait orientation: %s', (orientation, expected) => {
  expect(PlatformUtils.isPortrait(orientation)).toBe(expected)
})

test('bars keep the colour that is not given', () => {
  const themeColor = () => document.querySelector('meta[name="theme-color"]')?.getAttribute('content')
  PlatformUtils.colorBars('red', 'blue')
  // The missing top colour falls back to the remembered red.
  PlatformUtils.colorBottomBar('green')
  expect([PlatformUtils.topBarColor, themeColor()]).toEqual(['red', 'red'])
})
