/*
 * Checks how themes, the paper's own table and the state of an element together give a style, and
 * that drawn elements follow when any of this changes. Most tests put a setting and a table in
 * place with start, then ask for the style of some classes and compare the whole object. The later
 * ones draw components and read computed styles, as a change has to reach them without a new
 * render from outside. Settings, screen and table are global, so each test begins and ends with
 * the plain state.
 */
import { memo, PureComponent } from 'react'
import { Text, View } from 'react-native'
import { afterEach, beforeEach, expect, inject, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { EventRegister } from '../../../lib/core/EventRegister'
import { GlobalConfig } from '../../../lib/core/GlobalConfig'
import { getFolivoxConfig, strings } from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import type { ClassAttributes } from '../../../lib/style/Look'
import { FolivoxHelper } from '../../../lib/user/FolivoxHelper'
import { colors } from '../../../lib/utils/colors'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { paperTexts } from '../../../locale/strings'
import { Css } from './Css'
import { SEARCH_COLOR } from './layout'

type Start = { theme?: string; deviceIsDark?: boolean; isPortrait?: boolean; table?: unknown }

/** As after a start with these settings. */
function start({ theme = '', deviceIsDark = false, isPortrait = true, table }: Start = {}): void {
  // The theme, the device's mode and the screen come first, so that the table is applied with all
  // of them in place. Calling this without arguments also removes the table of the test before.
  getFolivoxConfig().cssTheme = theme
  DeviceUtils.setAppearance(deviceIsDark ? 'dark' : 'light')
  DeviceUtils.screenDimensions = { width: 400, height: 800, isPortrait }
  Css.applyCustomStyles(table)
}

// Phones have no pane beside the pages, and no line before it.
beforeEach(() => {
  setLaunchSettings({ tablet: true })
  start()
})
afterEach(() => {
  setLaunchSettings()
  start()
})

const styleOf = (...classes: string[]) => Css.getStyleObjByCssClasses(classes)

// Only "automatic" heeds the device. A theme that doesn't exist falls back to the light one, even
// on a dark device.
test.each([
  ['', false, ['default', 'isLightTheme']],
  ['', true, ['default', 'isLightTheme']],
  ['darkTheme', false, ['darkTheme', 'isDarkTheme']],
  ['automatic', false, ['default', 'isLightTheme']],
  ['automatic', true, ['darkTheme', 'isDarkTheme']],
  ['default', true, ['default', 'isLightTheme']],
  ['gone', true, ['default', 'isLightTheme']],
])('with the theme "%s" on a device in dark mode: %s, documents get %o', (theme, deviceIsDark, classes) => {
  start({ theme, deviceIsDark })
  expect(Css.getThemeClasses()).toEqual(classes)
  // The theme in use is the one that gives the styles, while the active theme is what the reader
  // has set. With "automatic" on a dark device the first is "darkTheme" and the second remains
  // "automatic". For "gone" they are "default" and "gone".
  expect(Css.getThemeInUse()).toBe(classes[0])
  expect(Css.getActiveTheme()).toBe(theme || 'default')
  expect(Css.isAutomaticTheme()).toBe(theme === 'automatic')
  expect(Css.getDefaultBackgroundColor()).toBe(Css.isDarkTheme() ? colors.grey1010 : colors.white)
})

test('a theme of the paper without flags has its styles, whatever the device', () => {
  // Nothing in this theme says that it is dark, so it counts as light although the device is dark.
  const table = { themes: { spring: { name: 'Spring', styles: { a: { left: 5 } } } } }
  start({ table, theme: 'spring', deviceIsDark: true })
  expect([Css.getThemeInUse(), Css.isDarkTheme(), styleOf('a')]).toEqual(['spring', false, { left: 5 }])
})

test('dark themes change the app’s own classes', () => {
  // In the light theme the footer has no style of the app's own, so an empty object comes back and
  // not undefined.
  expect(styleOf('folivox-footer')).toEqual({})
  expect(styleOf('folivox-article-mode-header-search')).toEqual({ backgroundColor: SEARCH_COLOR })

  // Landscape, because the line beside the article is a left border only there. In portrait it is
  // at the top.
  start({ theme: 'darkTheme', isPortrait: false })
  const [line, panel] = [Css.getDefaultForegroundColor(), Css.getAlternateDefaultBackgroundColor()]
  expect(styleOf('folivox-footer')).toEqual({ backgroundColor: panel, borderColor: line })
  expect(styleOf('folivox-article-mode-header-search')).toEqual({ backgroundColor: panel })
  expect(styleOf('folivox-article-container-splitscreen')).toEqual({ borderColor: line, borderLeftWidth: 1 })
})

test('a paper changes colours, classes and themes', () => {
  // Four sources meet in class "a": the base, its landscape part, the additions for dark themes,
  // and the theme itself. The flag for dark is a text here and counts all the same. The empty
  // background colour must not replace the app's own.
  const table = {
    base: {
      colors: { search: '#b00020', background: '' },
      styles: { a: { color: '{search}', width: 1, filters: ['x', 'y'], landscape: { width: 2, height: 2 } } },
    },
    baseDark: { styles: { a: { height: 3, filters: ['z'], landscape: { height: 4 } } } },
    themes: { night: { name: 'Night', dark: '1', default: true, styles: { a: { left: 5 } } } },
  }
  start({ table, isPortrait: false })
  // No theme is set, so the one that the paper marks as its default is active.
  expect(Css.getActiveTheme()).toBe('night')
  // Width 1 becomes 2 in landscape. Height is 2 in the base's landscape part, but the dark part
  // changes that to 4, which also wins over its own plain 3. Lists are replaced and not joined, so
  // only "z" is left of the filters. The theme adds left.
  expect(styleOf('a')).toEqual({ color: '#b00020', width: 2, height: 4, filters: ['z'], left: 5 })
  expect(Css.getThemes()).toEqual([
    { key: 'default', name: 'Light' },
    { key: 'darkTheme', name: 'Dark' },
    { key: 'automatic', name: 'Automatic Light/Dark' },
    { key: 'night', name: 'Night' },
  ])

  // The reader's choice wins over the paper's default. In portrait and without a dark theme, only
  // the plain values of the base remain.
  start({ table, theme: 'default' })
  expect(styleOf('a')).toEqual({ color: '#b00020', width: 1, filters: ['x', 'y'] })
  expect(Css.getDefaultBackgroundColor()).toBe(colors.white)
})

test('the paper’s table comes with its setup', async () => {
  // Here the table comes from an opened paper and not from the test, so this covers the way from
  // the setup to the colours.
  await openPaper(inject('paper'), 'sample.own-look')
  GlobalConfig.initCustomStyles()
  expect(Css.getDefaultSearchColor()).toBe('#b00020')
})

// Wrong types at each level: no table, a text, lists or null in place of objects, and a number as
// a colour. Each is passed over and the app's own values stay.
test.each([
  [undefined],
  ['text'],
  [{ base: null, baseDark: [], themes: 'x' }],
  [{ base: { colors: { search: 5 }, styles: { a: 'red', b: null } }, themes: { default: null } }],
])('a table that makes no sense changes nothing: %o', table => {
  start({ table })
  expect([styleOf('a'), styleOf('b'), Css.getDefaultSearchColor()]).toEqual([{}, {}, SEARCH_COLOR])
  expect(Css.getThemeClasses()).toEqual(['default', 'isLightTheme'])
})

test('what holds for one button or one state may also be a class beside it', () => {
  // Each side is set by one more rule than the side before it, so the result shows which rule
  // wins.
  start({
    table: {
      base: {
        styles: {
          button: { top: 1, left: 1, right: 1, bottom: 1, active: { top: 2, left: 2, right: 2, bottom: 2 } },
          'button-active': { left: 3, right: 3, bottom: 3 },
          'button-search': { right: 4, bottom: 4 },
          'button-search-active': { bottom: 5 },
        },
      },
    },
  })
  const look = (attributes: ClassAttributes) => Css.getStyleObjByCssClasses(['button'], attributes)
  // From weak to strong: the active part inside the class gives top 2, "button-active" gives left
  // 3, "button-search" gives right 4, and "button-search-active" gives bottom 5. The class for a
  // key thus wins over the class for a state, and the one for both wins over either.
  expect(look({ cssKey: 'search', active: true })).toEqual({
    top: 2,
    left: 3,
    right: 4,
    bottom: 5,
  })
  // Without the state only the class and its key count, so top and left stay 1.
  expect(look({ cssKey: 'search' })).toEqual({ top: 1, left: 1, right: 4, bottom: 4 })
})

// An element that is active counts as one that can be switched, unless toggle is false, which
// turns both states off. A key unknown to the class changes nothing. With toggle and no active,
// the inactive part applies.
test.each<[ClassAttributes, object]>([
  [{}, { color: 'plain', top: 1 }],
  [{ cssKey: 'other' }, { color: 'plain', top: 1 }],
  [{ cssKey: 'news' }, { color: 'news', top: 1 }],
  [
    { toggle: true, active: true },
    { color: 'active', top: 1 },
  ],
  [{ active: true }, { color: 'active', top: 1 }],
  [{ toggle: true }, { color: 'inactive', top: 1 }],
  [
    { toggle: false, active: true },
    { color: 'plain', top: 1 },
  ],
  [
    { cssKey: 'news', toggle: true, active: true },
    { color: 'active news', top: 1 },
  ],
  [
    { cssKey: 'news', toggle: true, active: false },
    { color: 'inactive', top: 1 },
  ],
])('elements with %o get their variant of a class', (attributes, style) => {
  // The key "news" has an active part but no inactive one. An inactive element with that key
  // therefore takes the inactive colour of the class, and not the plain colour of its key.
  const a = {
    color: 'plain',
    active: { color: 'active' },
    inactive: { color: 'inactive' },
    keys: { news: { color: 'news', active: { color: 'active news' } } },
  }
  start({ table: { base: { styles: { a, b: { top: 1 } } } } })
  // Missing and empty class names are skipped. Class "b" has no variants and adds its top in each
  // case.
  expect(Css.getStyleObjByCssClasses(['a', undefined, '', 'b'], attributes)).toEqual(style)
})

test('later classes win, and classes win over other styles', () => {
  start({ table: { base: { styles: { a: { top: 1, left: 1 }, b: { top: 2 } } } } })
  // The order of the names decides, not that of the table: top is 2 with "b" last and 1 with "a"
  // last.
  expect(styleOf('a', 'b')).toEqual({ top: 2, left: 1 })
  expect(styleOf('b', 'a')).toEqual({ top: 1, left: 1 })
  // Nested lists are opened up first, and there the later right of 4 wins. Then the class replaces
  // top 3 by its own 2, although nothing in the list asks for it.
  expect(Css.flatten([{ top: 3, right: 3 }, [{ right: 4 }]], ['b'])).toEqual({ top: 2, right: 4 })
  expect(Css.arrayToObject([{ top: 3 }, null, { top: 4 }])).toEqual({ top: 4 })
})

test('only known placeholders are replaced', () => {
  start({ table: { base: { styles: { a: { color: '{foreground}', height: '{height}', left: '{left}' } } } } })
  // A height of 0 is a value like any other and has to be filled in. A name that nobody knows
  // stays in its braces.
  expect(Css.resolvePlaceholders(styleOf('a'), { height: 0 })).toEqual({
    color: colors.black,
    height: 0,
    left: '{left}',
  })
})

test('a new theme is stored before it is shown', async () => {
  expect(await Css.updateCustomStyles('')).toBe(false)
  // Not awaited yet, so that the next line sees the moment in which the theme is still being
  // stored and the old one shown.
  const change = Css.updateCustomStyles('darkTheme')
  expect(Css.isDarkTheme()).toBe(false)
  expect(await change).toBe(true)
  expect(Css.isDarkTheme()).toBe(true)
  expect(await FolivoxHelper.getItem('cssTheme')).toBe('darkTheme')
  // False means that nothing has changed: the theme is already set. An empty name gave the same
  // above.
  expect(await Css.updateCustomStyles('darkTheme')).toBe(false)
})

test('elements follow the theme and the orientation', async () => {
  const screen = await render(
    <Css.Provider>
      <Css classes={['folivox-article-container-splitscreen']}>
        <View testID="article" style={{ borderColor: 'red', borderLeftWidth: 7, borderStyle: 'solid' }} />
      </Css>
      <Css classes={['unknown']}>
        <Text style={{ color: 'red' }}>Plain</Text>
      </Css>
    </Css.Provider>,
  )
  // A computed style is live. Reading it again later gives the values of that moment, so it needs
  // to be fetched only once.
  const article = getComputedStyle(screen.getByTestId('article').element())
  const borders = () => [article.borderTopWidth, article.borderLeftWidth, article.borderTopColor]
  // In portrait the class draws its line at the top and sets the colour, which replaces the
  // element's red. It says nothing of the left side, where the element's own 7 stays. An unknown
  // class leaves the text as it was.
  expect(borders()).toEqual(['1px', '7px', 'rgb(214, 214, 214)'])
  expect(getComputedStyle(screen.getByText('Plain').element()).color).toBe('rgb(255, 0, 0)')

  // Set before the event, so that whoever hears it already finds the new size.
  DeviceUtils.screenDimensions = { width: 800, height: 400, isPortrait: false }
  EventRegister.emit('ON_ORIENTATION_CHANGE', {
    ...DeviceUtils.screenDimensions,
    orientation: 'LANDSCAPE',
  })
  // In landscape the class has a left width itself, and 1 replaces the element's 7. The line at
  // the top is gone.
  await expect.poll(borders).toEqual(['0px', '1px', 'rgb(214, 214, 214)'])

  await Css.updateCustomStyles('darkTheme')
  await expect.poll(borders).toEqual(['0px', '1px', 'rgba(255, 255, 255, 0.87)'])
})

/**
 * Without props, a memo component isn't drawn again just because its parent is. The same goes for
 * the pure class around it. Both would keep the old colours if a change of theme reached them only
 * through their parents.
 */
const Words = memo(() => <Text style={{ color: Css.getDefaultForegroundColor() }}>Words</Text>)
class Ground extends PureComponent {
  override render() {
    return (
      <View testID="ground" style={{ backgroundColor: Css.getDefaultBackgroundColor() }}>
        <Words />
      </View>
    )
  }
}

test('whatever asks for a colour while it is drawn takes that of another theme, also by itself', async () => {
  const screen = await render(
    <Css.Provider>
      <Ground />
    </Css.Provider>,
  )
  const ground = getComputedStyle(screen.getByTestId('ground').element())
  const words = getComputedStyle(screen.getByText('Words').element())
  const looks = () => [ground.backgroundColor, words.color]
  expect(looks()).toEqual(['rgb(255, 255, 255)', 'rgb(0, 0, 0)'])
  // No prop or state of the two components changes here, so the new colours can only come from
  // their having asked for them while being drawn.
  await Css.updateCustomStyles('darkTheme')
  await expect.poll(looks).toEqual(['rgb(33, 33, 33)', 'rgba(255, 255, 255, 0.87)'])
})

class Label extends PureComponent {
  override render() {
    return <Text>{strings('btn_thumbnail')}</Text>
  }
}

test('whatever asks for a text while it is drawn takes the paper’s own once it has come', async () => {
  // The paper's texts are emptied first, so that the label is drawn before its text is there.
  paperTexts.set({ current: {} })
  const screen = await render(
    <Css.Provider>
      <Label />
    </Css.Provider>,
  )
  // Only the store of texts changes. The label has no props, so it must be drawn again by reason
  // of the text it asked for.
  paperTexts.set({ current: { btn_thumbnail: 'Sheets' } })
  await expect.element(screen.getByText('Sheets')).toBeVisible()
})
