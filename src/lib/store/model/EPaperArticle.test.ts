/*
 * Checks what an article derives from its boxes and jumps, and how both kinds of box are written
 * and hit.
 */
import { expect, test } from 'vitest'
import { Box } from './Box'
import { EPaperArticle } from './EPaperArticle'
import { PageJump, PageJumpType } from './PageJump'
import { TitleBox } from './TitleBox'

test('an article begins at its topmost box, the first of several', () => {
  const article = new EPaperArticle()
  expect(article.getTopCoordinate()).toBeUndefined()
  // Tops are 30, 20 and 20: box 2 replaces box 1, but box 3 is not strictly higher and changes
  // nothing.
  article.setBoxes([new Box(1, 30, 5, 9, 9), new Box(2, 20, 3, 9, 9), new Box(3, 20, 3, 9, 9)])
  expect(article.getTopCoordinate()?.getId()).toBe(2)
})

test('boxes are written with the left side first, and their edges lie outside', () => {
  // The constructor takes top before left, so left is 10 and the right edge 10 + 30 = 40.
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
  // The type alone makes no parent: the jump also needs a target, which is empty here.
  article.setPageJumps([new PageJump('more', 'A1', '', PageJumpType.PARENT)])
  expect([article.isParent(), article.hasFrom(), article.isSlug()]).toEqual([false, true, false])
  article.setPageJumps([new PageJump('more', 'A1', 'A2', PageJumpType.PARENT)])
  expect(article.isParent()).toBe(true)
})
