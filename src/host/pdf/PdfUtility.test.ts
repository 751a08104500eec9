/*
 * Checks the picture size that pngSize works out, each case changing a few of the shared settings.
 */
import { expect, test } from 'vitest'
import { pngSize } from './PdfUtility.ts'

const settings = {
  page: 1,
  isDoubleTruck: false,
  source: '',
  destination: '',
  graphWidth: 600,
  graphHeight: 900,
  pngQualityFactor: 1.5,
  generatePNGBasedOnScreenDimensions: true,
  width: 400,
  height: 800,
  pixelRatio: 2,
  pngWidthLimit: 1080,
}

// In turn: 400 * 2 = 800; 600 * 1.5 = 900; 400 * 3 = 1200, cut to 1080; 2400 for two pages, cut to
// 2160. Heights follow the graphics, as in 800 * 900 / 600 = 1200.
test.each([
  ['fills the screen', {}, 800, 1200],
  ['is finer than its graphics', { generatePNGBasedOnScreenDimensions: false }, 900, 1350],
  ['has a limit', { pixelRatio: 3 }, 1080, 1620],
  ['is a double one', { isDoubleTruck: true, graphWidth: 1200, pixelRatio: 3 }, 2160, 1620],
])('the text of a page that %s', (_, changes, width, height) => {
  expect(pngSize({ ...settings, ...changes })).toEqual({ width, height })
})
