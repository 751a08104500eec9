/*
 * Checks where the colours of the two system bars come from: classes first, then the index of the
 * news feed or black, depending on the side that is open. The index is supplied through a spy,
 * while the side and the class table are shared state that is set anew before each test. A test
 * then changes the side, the theme or the classes and reads the colours again.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { LiveConfig } from '../../../lib/core/LiveConfig'
import { getRssIndexManager } from '../../../lib/core/Services'
import { RssIndexConfig } from '../../../lib/news/index/RssIndexConfig'
import { colors } from '../../../lib/utils/colors'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { Css } from '../css/Css'
import { StyleUtils } from './StyleUtils'

const bars = () => [StyleUtils.getStatusBarColor(), StyleUtils.getNavigationBarColor()]

function applyClasses(backgrounds: Record<string, string>) {
  const classes = Object.entries(backgrounds).map(([name, backgroundColor]) => [name, { backgroundColor }])
  Css.applyCustomStyles({ base: { styles: Object.fromEntries(classes) } })
}

beforeEach(() => {
  vi.restoreAllMocks()
  const index = Object.assign(new RssIndexConfig(), {
    actionBarBackgroundColor: '#fafafa',
    supportColor: '#102030',
  })
  vi.spyOn(getRssIndexManager(), 'getIndex').mockReturnValue(index)
  LiveConfig.setEpaperSide()
  // Restoring the mocks doesn't touch the class table, and a class left from another test would
  // win over the index and over black.
  Css.applyCustomStyles()
})

test('without classes the printed edition has black bars, the news those of their index', () => {
  expect(bars()).toEqual([colors.black, colors.black])
  LiveConfig.setRssSide()
  expect(bars()).toEqual(['#fafafa', '#102030'])
})

test('a dark theme replaces light colours of the index, and no others', () => {
  vi.spyOn(Css, 'isDarkTheme').mockReturnValue(true)
  LiveConfig.setRssSide()
  // #fafafa counts as light and gives way, while #102030 is dark enough to stay.
  expect(bars()).toEqual([Css.getAlternateDefaultBackgroundColor(), '#102030'])
  // A colour from a class skips fixColorForDarkTheme, so even white stays in a dark theme.
  applyClasses({ 'system-status-bar': '#ffffff' })
  expect(StyleUtils.getStatusBarColor()).toBe('#ffffff')
})

test('later classes win: those of the side over the common ones, the caller’s over all', () => {
  applyClasses({
    'system-status-bar': '#010101',
    'system-rss-status-bar': '#020202',
    'system-navigation-bar': '#030303',
    mine: '#040404',
  })
  // The class for the news isn't asked for here, so the top keeps #010101; "mine" comes last in
  // the navigation bar's list and replaces #030303.
  expect(StyleUtils.getFolivoxBarColors([], ['mine'])).toEqual({
    topBackgroundColor: '#010101',
    leftBackgroundColor: '#040404',
    rightBackgroundColor: '#040404',
    bottomBackgroundColor: '#040404',
  })
  LiveConfig.setRssSide()
  const color = vi.spyOn(PlatformUtils, 'colorBars')
  StyleUtils.colorStatusBar()
  // No class for the navigation bar is special to the news here, so the common #030303 applies,
  // ahead of the index's #102030.
  expect(color).toHaveBeenCalledWith('#020202', '#030303')
})
