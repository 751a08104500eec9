/** A story in three parts, each on a page of its own, for tests. */
import type { Document } from 'domhandler'
import { Box } from '../../../../lib/store/model/Box'
import { Edition } from '../../../../lib/store/model/Edition'
import { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import { Page } from '../../../../lib/store/model/Page'
import { PageJump } from '../../../../lib/store/model/PageJump'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { readStory } from './markup/story'

/** The markup of an article's text after a step. */
export function changed(markup: string, step: (story: Document) => void = () => {}): string {
  const story = readStory(markup)
  step(story)
  return StringUtils.nodeToMarkup(story)
}

export const ISSUE = '20240305'
export const NEXT_PART = '<br/><hr/>'

/** The part of this number, from 1, is article 1 of page "A01" to "A03". */
export function newStory(...jumps: PageJump[][]) {
  const parts = (jumps.length > 0 ? jumps : BRIDGE).map((jumps, i) => newArticle(i + 1, 1, jumps))
  const edition = new Edition(ISSUE, 'Main')
  edition.setPaper('smp')
  edition.setPages(parts.map((part, i) => newPage(i + 1, [part])))
  return { edition, parts, first: parts[0] as EPaperArticle }
}

const BRIDGE = [
  [new PageJump('Bridge', '', 'A02', 'slug', 1)],
  [new PageJump('Bridge', 'A01', 'A03', 'slug', 1, 1)],
  [new PageJump('Bridge', 'A02', '', 'slug', 1, 1)],
]

export function newArticle(pageId: number, xmlId: number, jumps: PageJump[] = []): EPaperArticle {
  const article = new EPaperArticle()
  article.setPageId(pageId)
  article.setXmlId(xmlId)
  article.setType('Editorial')
  article.setBoxes([new Box(1, 0, 0, 10, 10)])
  article.setPageJumps(jumps)
  return article
}

function newPage(pageId: number, articles: EPaperArticle[]): Page {
  const page = new Page()
  page.setPageId(pageId)
  page.setPage(`A0${pageId}`)
  page.setFilename(`A0${pageId}_0.pdf.0`)
  page.setModifyTime('1709630280')
  page.setArticles(articles)
  return page
}

/** The address of a picture on the app's server. */
export const pictureUrl = (server: string, page: number, name: string): string =>
  `${server}/folivoxvol1/sample/smp/${ISSUE}/A0${page}_0.pdf.0/img/${name}`
