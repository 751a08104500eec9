/** The printed paper holds together: what its records promise is there, and lies where the reader will look for it. */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { describe, expect, test } from 'vitest'
import { getHrStyle, isBorderBoxToFix } from '../src/lib/store/geometry/boxStyles.ts'
import { Box } from '../src/lib/store/model/Box.ts'
import { BoxesInfo } from '../src/lib/store/model/BoxesInfo.ts'
import { arrange } from './arrangements.ts'
import type { PrintedEdition, PrintedPage } from './printedPaper.ts'
import { readPaperName } from './switches.ts'

/**
 * Relative to this module, so the working directory does not matter. The slash at the end is
 * needed: without it, resolving 'Main/edition.json' would replace "content" instead of going into
 * it.
 */
const CONTENT = new URL('content/', import.meta.url)
/**
 * Read while the module loads, since describe.each and test.each need the pages before a test
 * runs. A missing or malformed file therefore stops the whole suite.
 */
const editions = ['Main', 'North'].map(
  (name): PrintedEdition => JSON.parse(readFileSync(new URL(`${name}/edition.json`, CONTENT), 'utf8')),
)

type PrintedBox = { id: string; left: number; top: number; width: number; height: number }

/**
 * Reads "id,left,top,width,height" records parted by semicolons: '3,10,20,100,50' is box 3, 100
 * wide and 50 high. Missing numbers become 0. An empty text still gives one box, without an id or
 * a size, which the test of places would report as outside.
 */
function boxesOf(text: string): PrintedBox[] {
  return text.split(';').map(box => {
    const [id = '', ...numbers] = box.split(',')
    const [left = 0, top = 0, width = 0, height = 0] = numbers.map(Number)
    return { id, left, top, width, height }
  })
}

/**
 * The comparisons are strict, so boxes that only share an edge do not overlap: one from 0 to 10
 * and one starting at 10 are apart.
 */
const overlap = (a: PrintedBox, b: PrintedBox) =>
  a.left < b.left + b.width &&
  b.left < a.left + a.width &&
  a.top < b.top + b.height &&
  b.top < a.top + a.height

function filesOf(edition: string, { filename }: PrintedPage): string[] {
  const folder = new URL(`${edition}/${filename}/`, CONTENT)
  return readdirSync(folder, { recursive: true }).map(String)
}

describe.each(editions)('the $name edition', ({ name, pages }) => {
  test.each(pages)('has every file of page $page', page => {
    const files = filesOf(name, page)
    // Each box needs two tiles, a jpg and a gif, named after the article and the box.
    const tiles = page.articles.flatMap(({ xmlId, boxes }) =>
      boxesOf(boxes).flatMap(({ id }) => ['jpg', 'gif'].map(kind => `tiles/pag_${xmlId}_${id}.${kind}`)),
    )
    const expected = ['low.jpg', 'graph.jpg', 'text.gif', 'pagetext.pdf', 'page.pdf', ...tiles]
    // Further files in the folder are allowed; only missing ones fail.
    expect(files).toEqual(expect.arrayContaining(expected))
    const pictures = page.articles.flatMap(({ html }) =>
      Array.from(html.matchAll(/src="([^"]+)"/g), ([, path]) => path),
    )
    // Picture paths start from the edition's folder, not the page's. Comparing the missing ones
    // with an empty list makes a failure print their names.
    expect(pictures.filter(path => !existsSync(new URL(`${name}/${path}`, CONTENT)))).toEqual([])
  })

  test.each(pages)('has the articles of page $page inside it and apart from each other', page => {
    const whole = { id: '', left: 0, top: 0, width: page.w, height: page.h }
    const boxes = page.articles.flatMap(article => boxesOf(article.boxes))
    // The limits are inclusive: a box may reach the page's edge, but must have a size.
    const outside = boxes.filter(
      ({ left, top, width, height }) =>
        !(
          left >= 0 &&
          top >= 0 &&
          width > 0 &&
          height > 0 &&
          left + width <= whole.width &&
          top + height <= whole.height
        ),
    )
    // Each box is compared only with those after it, so a pair is tried once and no box meets
    // itself. Boxes of the same article must be apart as well.
    const overlapping = boxes.filter((box, i) => boxes.slice(i + 1).some(other => overlap(box, other)))
    expect({ outside, overlapping }).toEqual({ outside: [], overlapping: [] })
  })

  test('leads from each part of a story to the next and back', () => {
    const parts = pages.flatMap(({ page, articles }) =>
      articles.flatMap(({ xmlId, pj }) =>
        Object.entries<Jump>(JSON.parse(pj)).map(([slug, jump]) => ({
          page,
          name: `art_${xmlId}.xml`,
          slug,
          jump,
        })),
      ),
    )
    const stories = parts.filter(({ jump }) => jump.type !== 'parent')
    // A row holds the slug, then page and article of the source, then those of the target. The
    // rows for back are built from the target's side in the same order, so both lists must match
    // row by row. A middle part of a story, having both to and from, adds a row to each.
    const forward = stories.flatMap(({ page, name, slug, jump }) =>
      jump.to ? [[slug, page, name, jump.to, jump.artid]] : [],
    )
    const back = stories.flatMap(({ page, name, slug, jump }) =>
      jump.from ? [[slug, jump.from, jump.articlefrom, page, name]] : [],
    )
    // Without this, editions that had lost all their jumps would pass, as two empty lists are
    // equal.
    expect(forward).not.toEqual([])
    expect(forward).toEqual(back)
  })

  test('points only to pages that it has', () => {
    const labels = pages.map(({ page }) => page)
    const links = pages.flatMap(({ extralinks }) => extralinks.split(';').map(link => link.split(',')))
    // Links of other types, and the empty one that comes from a page without links, are left out.
    const targets = links.flatMap(([type, , , , , , , content]) => (type === 'page' ? [content] : []))
    expect(labels).toEqual(expect.arrayContaining(targets))
  })
})

describe('Made up in another way', () => {
  // One list of pages per edition. The arrangement is chosen by the part of the paper's name after
  // the dot.
  const madeUp = (name: string) =>
    editions.map(({ pages }) => arrange(pages, readPaperName(`sample.${name}`)))

  test.each(['odd', 'single-page', 'third-section'])('an edition leads only to its own pages: %s', name => {
    for (const pages of madeUp(name)) {
      // A jump with one end gives that label twice, one with both gives each. One with neither
      // gives undefined, which fails below as the label 'undefined'.
      const jumps = pages.flatMap(({ articles }) =>
        articles.flatMap(({ pj, html }) => [
          ...Object.values<Jump>(JSON.parse(pj)).flatMap(({ from, to }) => [from ?? to, to ?? from]),
          ...Array.from(html.matchAll(/art_getJumpId\('(\w+)'/g), ([, label]) => label),
        ]),
      )
      const links = pages.flatMap(({ extralinks }) => extralinks.split(';').map(link => link.split(',')))
      const targets = links.flatMap(([type, , , , , , , label]) => (type === 'page' ? [label] : []))
      const labels = pages.map(({ page }) => page)
      expect([...jumps, ...targets].filter(label => !labels.includes(`${label}`))).toEqual([])
    }
  })

  // Places come from the app's own geometry code, so the test measures what a reader would see.
  // Box takes top before left, unlike the records.
  const tilesOf = (pages: PrintedPage[]) =>
    pages.flatMap(({ filename, articles }) =>
      articles.flatMap(({ xmlId, boxes, pageDesc }) => {
        const info = new BoxesInfo(pageDesc.split(','))
        return boxesOf(boxes).map(({ id, left, top, width, height }) => {
          const box = new Box(Number(id), top, left, width, height)
          const tile = `${filename}/${xmlId}_${id}`
          return { tile, isAtEdge: isBorderBoxToFix(box, info), ...getHrStyle(box, info) }
        })
      }),
    )

  // At an edge, the app takes the size of the tile itself.
  test.each(['trimmed', 'full-bleed', 'covered'])(
    'a page has its tiles where they were printed: %s',
    name => {
      const printed = new Map(editions.flatMap(({ pages }) => tilesOf(pages)).map(tile => [tile.tile, tile]))
      const tiles = madeUp(name).flatMap(tilesOf)
      // Catches tiles that were lost or doubled, which the loop over the remaining ones would not
      // notice.
      expect(tiles).toHaveLength(printed.size)
      for (const { tile, isAtEdge, start, top, width, height } of tiles) {
        const place = isAtEdge ? { start, top } : { start, top, width, height }
        expect(printed.get(tile)).toMatchObject(place)
      }
      // Makes sure that the case of the edge really occurs in the two arrangements meant to have
      // it, and not in the trimmed one.
      expect(tiles.some(({ isAtEdge }) => isAtEdge)).toBe(name !== 'trimmed')
    },
  )

  test('a hidden article comes first and lies over the beginning of the next', () => {
    for (const { articles } of madeUp('covered').flat()) {
      const [hidden, story] = articles
      // The first box of each article stands for its beginning.
      const [above, below] = [hidden, story].map(article => boxesOf(article?.boxes ?? '')[0])
      expect(hidden?.subtype).toBe('hidden')
      expect(above && below && overlap(above, below)).toBe(true)
    }
  })
})

/**
 * to goes with artid and names the next part; from goes with articlefrom and names the one before.
 */
type Jump = { from?: string; to?: string; type: string; artid?: string; articlefrom?: string }
