/*
 * Builds pages from articles with boxes and from named images, then checks what a page derives
 * from them: measures, offsets, halved widths and the one place per image type. Articles without
 * room on the page must not supply its measures, so the frame size stands in until another article
 * arrives.
 */
import { expect, test } from 'vitest'
import { Box } from './Box'
import { BoxesInfo } from './BoxesInfo'
import { EPaperArticle } from './EPaperArticle'
import { EPaperImage } from './EPaperImage'
import { Page, PageType } from './Page'

/**
 * The expected offsets are 1 + 10 + 100 = 111 and 2 + 20 + 200 = 222, so a part left out would
 * show as a missing digit.
 */
const INFO = '595,842,800,1132,144,1,2,10,20,,,100,200,5,6,7,8,9,10'

function makeArticle(box: Box, info: string): EPaperArticle {
  const article = new EPaperArticle()
  article.setBoxes([box])
  article.setBoxesInfo(new BoxesInfo(info.split(',')))
  return article
}

test('a page takes its measures from the first article that has a place on it', () => {
  const page = new Page()
  page.setFrameWidth(800)
  page.setFrameHeight(1100)
  const placeless = makeArticle(new Box(1, 5, 5, 0, 0), '1,1,1,1,1')
  page.setArticles([placeless])
  expect(page.getArticles()).toEqual([])
  expect([page.getWidth(), page.getHeight(), page.getDpi()]).toEqual([800, 1100, 160])
  expect(page.getTotalOffset()).toEqual({ offsetX: 0, offsetY: 0 })

  page.setArticles([placeless, makeArticle(new Box(1, 5, 5, 0, 7), INFO)])
  expect([page.getWidth(), page.getHeight(), page.getDpi()]).toEqual([595, 842, 144])
  expect(page.getTotalOffset()).toEqual({ offsetX: 111, offsetY: 222 })
})

test('the original size of the PDF goes before that of the page', () => {
  // The original width is appended as the twentieth field; 0 or an empty text there leaves the 595
  // of the first field in force.
  const widthWith = (original: string) => new BoxesInfo(`${INFO},${original}`.split(',')).getPageWidth()
  expect(['612.5', '0', ''].map(widthWith)).toEqual([612.5, 595, 595])
})

test('single pages count half where an edition begins with a double truck', () => {
  const page = new Page()
  page.setFrameWidth(800)
  page.setType(PageType.TABLOID)
  expect([page.getFrameWidth(), page.getFrameWidth(true)]).toEqual([800, 400])
  page.setType(PageType.TABLOID_DOUBLE_TRUCK)
  expect(page.getFrameWidth(true)).toBe(800)
})

test('a page has one picture of each type, and each box counts as a type', () => {
  const page = new Page()
  const add = (name: string, width: number) => {
    const image = new EPaperImage()
    image.setTypeByName(name)
    image.setWidth(width)
    page.addImage(image)
  }
  // Five names give five types, so nothing is replaced yet. The second graph.jpg then takes over
  // place 0 and the list keeps its length and order.
  for (const name of ['graph.jpg', 'pag_1_2.jpg', 'low.jpg', 'pag_1_2.gif', 'archive.zipgraph']) add(name, 1)
  add('graph.jpg', 2)
  expect(page.getImages().map(image => image.getWidth())).toEqual([2, 1, 1, 1, 1])
  expect(page.getGraphImage()?.getWidth()).toBe(2)
})
