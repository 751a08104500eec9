import { expect, test } from 'vitest'
import { FolivoxArticle } from './FolivoxArticle'

test.each([
  [
    'p { font-family: A; } b { font-family: A; }',
    'p { font-family: A !important; } b { font-family: A !important; }',
  ],
  ['p { font-family: A !important; }', 'p { font-family: A !important; }'],
  [
    '@font-face { font-family: A; src: b; } p { font-family:A; }',
    '@font-face { font-family: A; src: b; } p { font-family:A !important; }',
  ],
  ['p { color: red; }', 'p { color: red; }'],
])("the font families of a paper's styles win over all others: %s", (css, forced) => {
  expect(FolivoxArticle.fixFontFamilyRules(css)).toBe(forced)
})
