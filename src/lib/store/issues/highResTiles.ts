/** Finds the pictures of a page, above all those that show its articles' boxes in high resolution. */
import { getHrGraphImageName, getHrTextImageName } from '../fileNames'
import type { Box } from '../model/Box'
import type { BoxesInfo } from '../model/BoxesInfo'
import type { EPaperArticle } from '../model/EPaperArticle'
import type { EPaperImage } from '../model/EPaperImage'
import type { Page } from '../model/Page'

/** What is not on the device is missing. */
export type ArticleHrImages = {
  xmlId: number
  boxesInfo?: BoxesInfo
  boxes: { box: Box; graph?: EPaperImage; text?: EPaperImage }[]
}

export function getHrImageByBox(page: Page, boxName: string): EPaperImage | undefined {
  return page.getImages().find(image => image.isHighRes() && image.getBase64().includes(boxName))
}

export function getImageFromPage(page: Page | undefined, type: string): EPaperImage | undefined {
  return page?.getImageByType(type)
}

export function allPageArticleHrImages(page: Page, article: EPaperArticle): ArticleHrImages {
  const xmlId = article.getXmlId()
  return {
    xmlId,
    boxesInfo: article.getBoxesInfo(),
    boxes: article
      .getBoxes()
      .filter(box => box.getWidth() > 0 && box.getHeight() > 0)
      .map(box => ({
        box,
        graph: getHrImageByBox(page, getHrGraphImageName(xmlId, box.getId())),
        text: getHrImageByBox(page, getHrTextImageName(xmlId, box.getId())),
      })),
  }
}

/** Without `showAll` advertisements and parts of the layout are left out. */
export function allPageArticlesHrImages(page: Page | undefined, showAll = true): ArticleHrImages[] {
  if (!page) return []
  return page
    .getArticles()
    .filter(article => showAll || !(article.isAd() || article.isLayout()))
    .map(article => allPageArticleHrImages(page, article))
}
