/*
 * Checks where texts end in tiles, first as plain arithmetic and then in a real browser. The table
 * feeds fitTexts measured lines and heights and compares the shares it hands out. The drawn tests
 * mount tiles of fixed sizes, and cutTexts compares the lines the browser laid out with the edges
 * of their boxes. The scale of the letters is a launch setting outside the components, so it is
 * set before drawing and put back after each test.
 */
import { View } from 'react-native'
import { afterEach, expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../../../host/launch/LaunchSettings'
import { newsItem } from '../testItems'
import { TileHalfbox } from '../tiles/TileHalfbox'
import { TileList } from '../tiles/TileList'
import { TileNoImage } from '../tiles/TileNoImage'
import { fitTexts } from './fitTexts'

const lines = (lineCount: number, measuredHeight: number) => ({ lineCount, measuredHeight })

// First row: a title of 3 lines in 75 has lines of 25, so 25 of 100 are left. Summary lines are 64
// / 4 = 16 high, so one fits, and its box gets all 25.
test.each([
  ['a title leaves the rest', 100, lines(3, 75), lines(4, 64), [3, 75], [1, 25], true],
  ['a long title leaves nothing', 102, lines(6, 150), lines(2, 40), [4, 100], [0, 0], true],
  ['a short summary', 260, lines(2, 50), lines(2, 40), [2, 50], [10, 210], false],
  ['no room for a line', 20, lines(2, 50), undefined, [0, 0], undefined, true],
  ['no summary', 90, lines(2, 50), lines(0, 0), [2, 50], [0, 40], false],
])('%s', (_, height, title, summary, top, bottom, cuts) => {
  const part = (text?: (number | undefined)[]) => text && { lines: text[0], height: text[1] }
  expect(fitTexts(height, title, summary)).toEqual({ top: part(top), bottom: part(bottom), cuts })
})

const LONG = 'Council votes on the future of the old market hall after a debate that lasted until midnight'
const SUMMARY =
  'The first cars crossed at dawn. Engineers had expected storms, but the weather held. '.repeat(4)

const enlargeLetters = (fontScale: number) => setLaunchSettings({ fontScale })
afterEach(() => enlargeLetters(1))

/** Each text ends after a whole line, and inside its tile. */
function cutTexts(tile: Element): string[] {
  // Empty text boxes are left out, as they have no line to cut.
  const texts = [...tile.querySelectorAll<HTMLElement>('[dir=auto]')].filter(text => text.textContent)
  const bottom = tile.getBoundingClientRect().bottom
  return texts.flatMap(text => {
    const range = document.createRange()
    range.selectNodeContents(text)
    const box = text.getBoundingClientRect()
    // A cut line starts above the bottom of its box and ends below it. With the bottom at 100, a
    // line from 90 to 110 counts, one from 100 to 120 is wholly hidden and doesn't. The margins of
    // 1 and 1.5 absorb fractions of pixels.
    const isCut = [...range.getClientRects()].some(
      line => line.top < box.bottom - 1 && line.bottom > box.bottom + 1.5,
    )
    return isCut || box.bottom > bottom + 1 ? [text.textContent ?? ''] : []
  })
}

test.each([0.7, 1, 1.3])('no line is cut in half when letters have %s times their size', async scale => {
  enlargeLetters(scale)
  for (const title of ['Rain', LONG]) {
    for (const [width, height] of [
      [177, 177],
      [154, 154],
      [177, 354],
      [354, 88],
    ]) {
      const item = newsItem({ title, summary: SUMMARY, date: '1 May' })
      const { container, unmount } = await render(
        <View style={{ width }}>
          {[TileNoImage, TileList, TileHalfbox].map((Tile, index) => (
            <View key={String(index)} testID="tile" style={{ height }}>
              <Tile item={item} grid />
            </View>
          ))}
        </View>,
      )
      const tiles = [...container.querySelectorAll('[data-testid=tile]')]
      expect(tiles).toHaveLength(3)
      // Without this a tile that draws no text would pass, since cutTexts finds nothing in it.
      expect(tiles[0]?.textContent).toContain(title)
      expect(tiles.flatMap(cutTexts)).toEqual([])
      await unmount()
    }
  }
})

test('texts are fitted anew when they change, when letters grow, and in another width', async () => {
  const draw = (title: string, width = 177) => (
    <View testID="tile" style={{ width, height: 177 }}>
      <TileNoImage item={newsItem({ title, summary: SUMMARY })} grid />
    </View>
  )
  const screen = await render(draw('Rain'))
  const tileIn = (container: Element) => container.querySelector('[data-testid=tile]') as Element
  // The same element is followed through each change, so sizes measured for an earlier title could
  // still show in it.
  const tile = tileIn(screen.container)
  /** So many lines as a tile shows that was never another one. */
  const expectAsNew = async (title: string, width?: number) => {
    const heightIn = (place: Element) =>
      [...place.querySelectorAll('[dir=auto]')].map(text => text.getBoundingClientRect().height)
    const fresh = await render(draw(title, width))
    const wanted = heightIn(tileIn(fresh.container))
    await fresh.unmount()
    // Polled, because the old tile may need further layouts before its texts are fitted again.
    await expect.poll(() => heightIn(tile)).toEqual(wanted)
    expect(cutTexts(tile)).toEqual([])
  }
  await screen.rerender(draw(LONG))
  await expectAsNew(LONG)
  // Nothing is rendered anew here: the tile has to notice the setting by itself.
  enlargeLetters(1.3)
  await expectAsNew(LONG)
  await screen.rerender(draw(LONG, 300))
  await expectAsNew(LONG, 300)
})
