/** Pages that lie on no server: each has the pictures and articles that a test gives it. */
import { Box } from '../../../lib/store/model/Box'
import { BoxesInfo } from '../../../lib/store/model/BoxesInfo'
import { Edition } from '../../../lib/store/model/Edition'
import { EPaperArticle } from '../../../lib/store/model/EPaperArticle'
import { EPaperImage } from '../../../lib/store/model/EPaperImage'
import { Page, PageType } from '../../../lib/store/model/Page'
import { NewspaperIssue } from '../../../lib/store/NewspaperIssue'

/** In points, and in pixels of the medium picture; the high resolution has twice as many. */
const [WIDTH, HEIGHT] = [400, 600]

/**
 * The order matters: the width depends on whether the page is a double truck, and the pictures
 * take over the page's filename and width. `newPage(3)` gives page `A03` with the filename
 * `A03_0`, 400 wide.
 */
export function newPage(
  pageId: number,
  { type = PageType.BROADSHEET as number, images = [] as string[] } = {},
) {
  const page = new Page()
  page.setPageId(pageId)
  page.setPage(`A0${pageId}`)
  page.setFilename(`A0${pageId}_0`)
  page.setType(type)
  page.setFrameWidth(page.isDoubleTruck() ? 2 * WIDTH : WIDTH)
  page.setFrameHeight(HEIGHT)
  for (const image of images) addImage(page, image)
  return page
}

/**
 * Without a size the picture covers the whole page, both halves of a double truck included. Its
 * path is made of the page's filename and its own name, so the filename must be set before.
 */
export function addImage(
  page: Page,
  name: string,
  width = page.getFrameWidth(),
  height = HEIGHT,
): EPaperImage {
  const image = new EPaperImage()
  image.setName(name)
  image.setTypeByName(name)
  image.setBase64(`./test/${page.getFilename()}/${name}`)
  image.setWidth(width)
  image.setHeight(height)
  page.addImage(image)
  return image
}

/** Each box as left, top, width and height. */
export function newArticle(page: Page, xmlId: number, ...boxes: [number, number, number, number][]) {
  const article = new EPaperArticle()
  article.setPageId(page.getPageId())
  article.setXmlId(xmlId)
  // Nineteen fields, handed over as strings. The size is that of a single page, also when the
  // article lies on a double truck.
  const info = [WIDTH, HEIGHT, WIDTH, HEIGHT, 144, ...Array(14).fill(0)]
  article.setBoxesInfo(new BoxesInfo(info.map(String)))
  // Ids count from 1 in the order of the boxes. `Box` takes top before left, the other way round
  // from the tuples.
  article.setBoxes(boxes.map(([left, top, width, height], id) => new Box(id + 1, top, left, width, height)))
  // Articles from earlier calls stay, and the new one comes last.
  page.setArticles([...page.getArticles(), article])
  return article
}

export function newIssue(...pages: Page[]): NewspaperIssue {
  const newspaper = new NewspaperIssue({ db_paper: 'smp', db_issue: '20240305', db_edition: 'Main' })
  const edition = new Edition('20240305')
  edition.setPages(pages)
  newspaper.setEditionModel(edition)
  return newspaper
}
