/*
 * Checks how an edition keeps its pages in place and finds articles through them. Stories are
 * followed by jumps, each naming a page label and an article number, while child articles are
 * sought by number on one page. The small makers below build only what these lookups compare.
 */
import { expect, test } from 'vitest'
import { Box } from './Box'
import { Edition } from './Edition'
import { EPaperArticle } from './EPaperArticle'
import { Page } from './Page'
import { PageJump } from './PageJump'

function makePage(pageId: number, label: string, articles: EPaperArticle[] = []): Page {
  const page = new Page()
  // A page is recognised by its own number and its issue's together, so all pages here share one
  // issue.
  page.setIssueId(1)
  page.setPageId(pageId)
  page.setPage(label)
  page.setArticles(articles)
  return page
}

function makeArticle(pageId: number, xmlId: number, ...jumps: PageJump[]): EPaperArticle {
  const article = new EPaperArticle()
  article.setPageId(pageId)
  article.setXmlId(xmlId)
  article.setBoxes([new Box(1, 0, 0, 10, 10)])
  article.setPageJumps(jumps)
  return article
}

function makeEdition(...pages: Page[]): Edition {
  const edition = new Edition('20240305', 'Main')
  edition.setPages(pages)
  return edition
}

const labelsOf = (edition: Edition) => edition.getPages().map(page => page.getPage())
const from = (label: string, articleId: string) => new PageJump('more', label, '', '', articleId)
const to = (label: string, articleId: string) => new PageJump('more', '', label, '', articleId)

test('a new page comes where its label belongs, a newer version of a page keeps the place', () => {
  const edition = makeEdition(makePage(1, 'A1'), makePage(2, 'A2'))
  // The new page is appended and the list sorted by label; compared as plain text, A10 would come
  // before A2.
  edition.updatePage(makePage(3, 'A10'))
  expect(labelsOf(edition)).toEqual(['A1', 'A2', 'A10'])
  // Replacing a page does not sort again, so B1 stays in front.
  edition.updatePage(makePage(1, 'B1'))
  expect(labelsOf(edition)).toEqual(['B1', 'A2', 'A10'])
  // Labels play no part in removal: number 4 is unknown, so A2 stays, while number 3 goes even
  // without its label.
  edition.removePage(makePage(4, 'A2'))
  edition.removePage(makePage(3, ''))
  expect(labelsOf(edition)).toEqual(['B1', 'A2'])
})

test('a story is followed over its pages, from whatever part it is opened', () => {
  // The first and last parts share number 5 on different pages. Compared by that number alone, the
  // last would pass for a repeat and be dropped.
  const parts = [
    makeArticle(1, 5, to('A02', '7')),
    makeArticle(2, 7, from('A01', '5'), to('B01', '5')),
    makeArticle(3, 5, from('A02', '7')),
  ] as const
  const edition = makeEdition(
    makePage(1, 'A01', [makeArticle(1, 6), parts[0]]),
    makePage(2, 'A02', [parts[1]]),
    makePage(3, 'B01', [parts[2]]),
  )
  // The index counts the steps back: from the last part the way holds three articles, which gives
  // 0 + 3 - 1 = 2.
  for (const [index, part] of parts.entries()) {
    expect(edition.getChainOfArticle(part)).toEqual(parts)
    const beginning = { firstArticle: parts[0], currentArticleIndex: index }
    expect(edition.getFirstArticleInChain(part)).toEqual(beginning)
  }
  expect(edition.getNextArticleInChain(parts[0])).toBe(parts[1])
  // Labels in jumps are those of the pages, zeros included.
  expect(edition.getArticleFromPageJump('A1', '5')).toBeUndefined()
})

test('a story that the paper has linked in a circle ends before it repeats itself', () => {
  // Going back from `one` leads to `two` and then to `one` again, where the walk stops; `two`
  // therefore counts as the beginning, one step away.
  const [one, two] = [makeArticle(1, 1, from('A2', '2')), makeArticle(2, 2, from('A1', '1'))]
  // It has no jump back, so it is its own beginning, and its jump forward meets itself at once.
  const narcissist = makeArticle(1, 3, to('A1', '3'))
  const edition = makeEdition(makePage(1, 'A1', [one, narcissist]), makePage(2, 'A2', [two]))
  expect(edition.getFirstArticleInChain(one)).toEqual({ firstArticle: two, currentArticleIndex: 1 })
  expect(edition.getChainOfArticle(narcissist)).toEqual([narcissist])
})

test("what belongs to an article is looked for on the article's own page", () => {
  const [parent, child, stranger] = [makeArticle(1, 1), makeArticle(1, 2), makeArticle(2, 2)]
  child.setChildart(1)
  // It names the same parent number, but numbers hold only within a page, so it must not turn up.
  stranger.setChildart(1)
  const page = makePage(1, 'A1', [parent, child])
  const edition = makeEdition(page, makePage(2, 'A2', [stranger]))
  expect(edition.getChildArts(parent)).toEqual({ page, articles: [child] })
  // No page has number 9, which gives an empty list instead of an error.
  expect(edition.getChildArts(makeArticle(9, 1))).toEqual({ page: undefined, articles: [] })
})
