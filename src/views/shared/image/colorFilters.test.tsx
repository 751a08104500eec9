/*
 * Checks colour filters by the colours that end up on the screen. Squares or pictures are drawn on
 * a green ground, the ground is photographed, and single pixels of the shot are read back and
 * compared. Green showing through means that the spot stayed transparent.
 */
import { View } from 'react-native'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { filterOf } from '../../../host/images/colorMatrix'
import { FILTERS, type FilterList, matrixOf } from './colorFilters'
import { ImageComponent } from './ImageComponent'

const SIDE = 20

/** The colours of squares that lie side by side on a green ground. */
async function colorsOnScreen(count: number): Promise<string[]> {
  const shot = await page.screenshot({ element: page.getByTestId('ground'), save: false })
  const picture = await createImageBitmap(await (await fetch(`data:image/png;base64,${shot}`)).blob())
  const context = new OffscreenCanvas(picture.width, picture.height).getContext('2d')
  context?.drawImage(picture, 0, 0)
  return Array.from({ length: count }, (_, index) => {
    // Samples the middle of each of `count` equal strips, away from their edges: with one strip in
    // a shot 20 wide, x is 10.
    const x = (picture.width * (index + 0.5)) / count
    const { data = [] } = context?.getImageData(x, picture.height / 2, 1, 1) ?? {}
    return Array.from(data.slice(0, 3)).join(' ')
  })
}
const Ground = ({ children }: { children: React.ReactNode }) => (
  <View testID="ground" style={{ flexDirection: 'row', position: 'absolute', backgroundColor: '#00ff00' }}>
    {children}
  </View>
)
// Red turns into grey 54, which inverted is 201. Brightness 0.2 leaves 51 of 255. Filters that are
// unknown or lack usable parameters change nothing, and the others in the list still act.
test.each<[string, FilterList | undefined, string]>([
  ['#ff0000', [{ filter: 'grayscale' }, { filter: 'invert' }], '201 201 201'],
  ['#ffffff', [{ filter: 'grayscale' }, { filter: 'invert' }], '0 0 0'],
  ['transparent', [{ filter: 'invert' }], '0 255 0'],
  // the first filter acts first
  ['#ff0000', [{ filter: 'tobgr' }, { filter: 'rgba', params: [1, 1, 0] }], '0 0 0'],
  ['#ff0000', [{ filter: 'unknown' }, { filter: 'colormatrix' }, { filter: 'tobgr' }], '0 0 255'],
  ['#ff0000', [{ filter: 'achromatomaly' }], '255 0 0'],
  ['#ff0000', [{ filter: FILTERS.ACHROMATOMALY }], '158 42 42'],
  ['#ff0000', [{ filter: 'brightness', params: [0.2] }], '51 0 0'],
  ['#ff0000', [{ filter: 'brightness', params: ['no number'] }], '255 0 0'],
  ['#ff0000', [], '255 0 0'],
  ['#ff0000', undefined, '255 0 0'],
])('%s through %o', async (color, filters, shown) => {
  const matrix = matrixOf(filters)
  const square = { width: SIDE, height: SIDE, backgroundColor: color, filter: matrix && filterOf(matrix) }
  await render(
    <Ground>
      <View style={square} />
    </Ground>,
  )
  expect(await colorsOnScreen(1)).toEqual([shown])
})

test('a picture is drawn through the filters of its style, after its tint', async () => {
  const canvas = new OffscreenCanvas(2, 1)
  // Fills the left of two pixels with black and leaves the right one transparent.
  canvas.getContext('2d')?.fillRect(0, 0, 1, 1)
  const source = URL.createObjectURL(await canvas.convertToBlob())
  const style = { width: 2 * SIDE, height: SIDE }
  const invert = { filters: [{ filter: 'invert' }] }
  await render(
    <Ground>
      <ImageComponent source={source} style={style} resizeMode="stretch" />
      <ImageComponent source={source} style={[style, invert]} resizeMode="stretch" />
      <ImageComponent source={source} style={[style, invert]} resizeMode="stretch" tintColor="#ff0000" />
    </Ground>,
  )
  // Polls because the pictures load in their own time. Each is 40 wide and gets four samples; the
  // middle two lie where the stretched pixels may blend, so any colour will do there. In the last
  // picture black is tinted red and then inverted to cyan; inverting first would leave it red.
  await expect
    .poll(() => colorsOnScreen(12))
    .toEqual([
      ...['0 0 0', expect.any(String), expect.any(String), '0 255 0'],
      ...['255 255 255', expect.any(String), expect.any(String), '0 255 0'],
      ...['0 255 255', expect.any(String), expect.any(String), '0 255 0'],
    ])
})
