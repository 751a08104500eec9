import { expect, test } from 'vitest'
import { Box } from './Box'
import { EPaperArticle } from './EPaperArticle'
import { PageJump, PageJumpType } from './PageJump'
import { TitleBox } from './TitleBox'

test('an article begins at its leftmost and at its topmost box, the first of several', () => {
  const article = new EPaperArticle()
  expect(article.getTopCoordinate()).toBeUndefined()
  article.setBoxes([new Box(1, 30, 5, 9, 9), new Box(2, 20, 3, 9, 9), new Box(3, 20, 3, 9, 9)])
  expect([article.getLeftCoordinate()?.getId(), article.getTopCoordinate()?.getId()]).toEqual([2, 2])
})

test('boxes are written with the left side first, and their edges lie outside', () => {
  const box = new Box(7, 20, 10, 30, 40)
  const titleBox = new TitleBox('10', '20.9', 30, '40px')
  expect([`${box}`, `${titleBox}`]).toEqual(['7,10,20,30,40', 'title,10,20,30,40'])
  for (const each of [box, titleBox]) {
    expect([each.contains(11, 21), each.contains(10, 21), each.contains(40, 21)]).toEqual([
      true,
      false,
      false,
    ])
  }
})

test('a parent leads on to its parts', () => {
  const article = new EPaperArticle()
  const jump = new PageJump('more', 'A1', '', PageJumpType.PARENT)
  article.setPageJumps([jump])
  expect([article.isParent(), article.hasFrom(), article.isSlug()]).toEqual([false, true, false])
  jump.setTo('A2')
  expect(article.isParent()).toBe(true)
})

test('the name for printing', () => {
  const article = new EPaperArticle()
  article.setPageId(3)
  article.setXmlId(12)
  article.setTitle('Big News Today')
  expect(article.titleToPrint()).toBe('article_3_12_big_news_today')
})
