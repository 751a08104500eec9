/** The printed paper holds together: what its records promise is there, and lies where the reader will look for it. */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { describe, expect, test } from 'vitest'
import type { PrintedEdition, PrintedPage } from './printedPaper.ts'

const CONTENT = new URL('content/', import.meta.url)
const editions = ['Main', 'North'].map(
  (name): PrintedEdition => JSON.parse(readFileSync(new URL(`${name}/edition.json`, CONTENT), 'utf8')),
)

type Box = { id: string; left: number; top: number; width: number; height: number }

function boxesOf(text: string): Box[] {
  return text.split(';').map(box => {
    const [id = '', ...numbers] = box.split(',')
    const [left = 0, top = 0, width = 0, height = 0] = numbers.map(Number)
    return { id, left, top, width, height }
  })
}

const overlap = (a: Box, b: Box) =>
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
    const tiles = page.articles.flatMap(({ xmlId, boxes }) =>
      boxesOf(boxes).flatMap(({ id }) => ['jpg', 'gif'].map(kind => `tiles/pag_${xmlId}_${id}.${kind}`)),
    )
    const expected = ['low.jpg', 'graph.jpg', 'text.gif', 'pagetext.pdf', 'page.pdf', ...tiles]
    expect(files).toEqual(expect.arrayContaining(expected))
    const pictures = page.articles.flatMap(({ html }) =>
      Array.from(html.matchAll(/src="([^"]+)"/g), ([, path]) => path),
    )
    expect(pictures.filter(path => !existsSync(new URL(`${name}/${path}`, CONTENT)))).toEqual([])
  })

  test.each(pages)('has the articles of page $page inside it and apart from each other', page => {
    const whole = { id: '', left: 0, top: 0, width: page.w, height: page.h }
    const boxes = page.articles.flatMap(article => boxesOf(article.boxes))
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
    const forward = stories.flatMap(({ page, name, slug, jump }) =>
      jump.to ? [[slug, page, name, jump.to, jump.artid]] : [],
    )
    const back = stories.flatMap(({ page, name, slug, jump }) =>
      jump.from ? [[slug, jump.from, jump.articlefrom, page, name]] : [],
    )
    expect(forward).not.toEqual([])
    expect(forward).toEqual(back)
  })

  test('points only to pages that it has', () => {
    const labels = pages.map(({ page }) => page)
    const links = pages.flatMap(({ extralinks }) => extralinks.split(';').map(link => link.split(',')))
    const targets = links.flatMap(([type, , , , , , , content]) => (type === 'page' ? [content] : []))
    expect(labels).toEqual(expect.arrayContaining(targets))
  })
})

type Jump = { from?: string; to?: string; type: string; artid?: string; articlefrom?: string }
