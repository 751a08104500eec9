/*
 * Checks how a FooterIcon reads its action, value and picture from a layout entry. A picture can
 * come from the paper's styles, from the layout or from ACTIONS, in that order. The styles are
 * read while the button is being built, so they have to be applied before it.
 */
import { beforeEach, expect, test } from 'vitest'
import { Css } from '../../../views/shared/css/Css'
import { ACTIONS } from '../ACTIONS'
import { FooterIcon } from './Icon'

const { openIndex, fitPageToggle } = ACTIONS

const withStyles = (styles: object) => Css.applyCustomStyles({ base: { styles } })

// Styles outlive a test, so each one starts without those of the test before.
beforeEach(() => Css.applyCustomStyles())

// Without an active picture of its own an action shows its normal one twice. A name counts as a
// glyph only with a known icon family: "toc" with "Comic" becomes an address. "constructor" makes
// sure that names which every object inherits aren't taken for actions.
test.each([
  [{ function: 'openIndex' }, openIndex.icon, openIndex.icon],
  [{ function: 'fitPageToggle' }, fitPageToggle.icon, fitPageToggle.activeIcon],
  // Only one of the two is the paper's own.
  [
    { function: 'fitPageToggle', iconUrlOff: 'https%3A%2F%2Fa.example%2Ffit.png' },
    { uri: 'https://a.example/fit.png' },
    fitPageToggle.activeIcon,
  ],
  [
    { function: 'openIndex', iconUrlOff: 'toc', iconUrlOn: 'list', iconLibrary: 'MaterialIcons' },
    'toc',
    'list',
  ],
  [{ function: 'openIndex', iconUrlOff: 'toc', iconLibrary: 'Comic' }, { uri: 'toc' }, openIndex.icon],
  [{ function: 'backPage' }, undefined, undefined],
  [{ function: 'constructor' }, undefined, undefined],
])('the picture of %o', (json, icon, activeIcon) => {
  const button = new FooterIcon(json)
  expect([button.getIcon(), button.getActiveIcon()]).toEqual([icon, activeIcon])
})

test('the paper’s styles go before its layout, for all buttons or for one', () => {
  const glyph = { iconUrlOff: 'toc', iconLibrary: 'FontAwesome' }
  withStyles({
    'folivox-footer-icon': { library: 'Ionicons', src: 'inherit' },
    'folivox-footer-icon-openIndex': { src: 'default' },
    'folivox-footer-icon-openSearch': { src: 'search' },
  })
  const drawn = (action: string) => {
    const button = new FooterIcon({ ...glyph, function: action })
    return [button.getLibrary(), button.getIcon()]
  }
  // "inherit" leaves the layout's glyph, but the library of the general style replaces
  // FontAwesome.
  expect(drawn('openMore')).toEqual(['Ionicons', 'toc'])
  expect(drawn('openSearch')).toEqual(['Ionicons', 'search'])
  // "default" drops both the layout's glyph and the library, which leaves the app's picture.
  expect(drawn('openIndex')).toEqual(['', openIndex.icon])
})

// The text is split at colons before it is decoded, so an encoded colon survives in the value
// while a plain one ends it: ":rest" is lost. A value that can't be decoded, such as "100%", stays
// as it is.
test.each([
  ['openLink:https%3A%2F%2Fa.example%2F%3Fa%3D1', 'openLink', 'https://a.example/?a=1'],
  ['openLink', 'openLink', undefined],
  ['openLink:100%:rest', 'openLink', '100%'],
  [undefined, '', undefined],
])('the function %s', (json, action, value) => {
  const button = new FooterIcon({ function: json })
  expect([button.getAction(), button.actionValue]).toEqual([action, value])
})

test('a picture of the paper’s own holds the day only where the layout says so', () => {
  const holdsText = (json: object) => new FooterIcon({ function: 'openIndex', ...json }).supportInnerText()
  expect(holdsText({})).toBe(true)
  expect(holdsText({ iconUrlOn: 'https://a.example/on.png' })).toBe(false)
  expect(holdsText({ iconUrlOn: 'https://a.example/on.png', innerTextSupported: '1' })).toBe(true)
})
