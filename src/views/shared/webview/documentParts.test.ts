/*
 * Checks the markup and the font rules that are made for documents before they are shown, as plain
 * texts without a web view.
 */
import { afterEach, expect, test } from 'vitest'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { generateAssetsFontCss, removeWebAdsFromString } from './documentParts'

afterEach(() => setLaunchSettings())

// A slot without a system belongs to both, so it stays in each case and loses only its content.
test.each([
  ['android', '<p>a</p><div class="big native_ad" os="android"></div><div class="native_ad"></div>'],
  ['ios', '<p>a</p><div class="native_ad"></div>'],
] as const)('on %s only its own places for ads stay, and they are empty', (system, expected) => {
  setLaunchSettings({ system })
  const html =
    '<p>a</p><div class="big native_ad" os="android"><b>x</b></div><div class="native_ad">web ad</div>'
  expect(removeWebAdsFromString(html)).toBe(expected)
})

const font = (fontWeb: string, more = {}) => ({ fontWeb, src: `url("${fontWeb}.ttf")`, ...more })
const sans = font('Sans')

// A bold font equal to the regular one is declared once, a font without a source not at all. An
// explicit family wins over the web name: x is declared as Serif.
test.each<[string[], ...Parameters<typeof generateAssetsFontCss>]>([
  [['Sans normal', 'Sans Bold bold'], sans, font('Sans Bold')],
  [['Sans normal'], sans, sans, [sans]],
  [['Sans bold'], { fontWeb: 'System', src: '' }, sans],
  [
    ['Sans normal', 'Serif 600', 'Mono normal'],
    sans,
    undefined,
    [font('x', { fontFamily: 'Serif', fontWeight: '600' }), undefined, font('Mono')],
  ],
])('fonts are declared as %o', (expected, ...fonts) => {
  const rules = generateAssetsFontCss(...fonts).matchAll(
    /@font-face { font-family: "(.*?)"; font-weight: (\w+); src: url\(".+?"\); }/g,
  )
  expect(Array.from(rules, ([, family, weight]) => `${family} ${weight}`)).toEqual(expected)
})
