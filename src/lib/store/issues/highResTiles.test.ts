/*
 * Gives a page pictures with similar names and checks that each box of an article finds its own.
 * Type and path of a picture both come from its file name, and boxes are matched by a part of that
 * path.
 */
import { expect, test } from 'vitest'
import { Box } from '../model/Box'
import { EPaperArticle, EPaperArticleType } from '../model/EPaperArticle'
import { EPaperImage } from '../model/EPaperImage'
import { Page } from '../model/Page'
import { allPageArticlesHrImages } from './highResTiles'

function makeImage(name: string): EPaperImage {
  const image = new EPaperImage()
  image.setTypeByName(name)
  image.setBase64(`./folivoxvol/smp/20240305/A01_0/${name}`)
  return image
}

test('each box of an article has the pictures that are named after it', () => {
  const page = new Page()
  const [text, picture] = [makeImage('pag_12_3.gif'), makeImage('pag_12_3.jpg')]
  // The near misses come first, because the first match wins: a search for "pag_12_3" or
  // "12_3.jpg" would stop at one of them.
  page.setImages([makeImage('pag_12_30.jpg'), makeImage('pag_112_3.jpg'), text, picture])
  const article = new EPaperArticle()
  article.setXmlId(12)
  // The last box has a picture but no height, so it is left out.
  const [shown, missing, flat] = [new Box(3, 0, 0, 9, 9), new Box(4, 0, 0, 9, 9), new Box(30, 0, 0, 9, 0)]
  article.setBoxes([shown, missing, flat])
  const ad = new EPaperArticle()
  ad.setType(EPaperArticleType.ADVERTISEMENT)
  ad.setBoxes([shown])
  page.setArticles([article, ad])

  expect(allPageArticlesHrImages(page)).toHaveLength(2)
  const [images, ...others] = allPageArticlesHrImages(page, false)
  expect(others).toEqual([])
  // Pictures that are undefined count as absent in this comparison.
  expect(images?.boxes).toEqual([{ box: shown, graph: picture, text }, { box: missing }])
})
