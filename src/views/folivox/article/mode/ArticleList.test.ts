/*
 * Checks which articles ArticleList keeps and where it puts the reader, using an issue of one page
 * with six articles of mixed types. Expected lists are written as strings of article ids, so "16"
 * means the first and the last article. The config is opened and initialised before each test,
 * because the list reads the chosen types from it.
 */
import { beforeEach, describe, expect, inject, test } from 'vitest'
import { getFolivoxConfig } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import { DownloadType } from '../../../../lib/store/DownloadType'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import { newArticle, newIssue, newPage } from '../../pages-layout-manager/testPages'
import { ArticleList, firstOnNextPage, firstOnPreviousPage } from './ArticleList'

const TYPES = ['Editorial', 'Graphic', 'Advertisement', 'Table', 'Page Layout', 'Editorial']

const page = newPage(1)
/**
 * Ids are the index plus one, and only the first article contains the word that is searched for.
 */
const articles = TYPES.map((type, index) => {
  const article = newArticle(page, index + 1, [0, 0, 10, 10])
  article.setType(type)
  article.setHtml(index === 0 ? '<p>A swan</p>' : '<p>A gull</p>')
  return article
})
const newspaper = newIssue(page)
const [story, graphic, ad, table, layout] = articles

const listFor = (
  chosen?: EPaperArticle,
  others: { searchText?: string; accessibilityEnabled?: boolean } = {},
) => ({
  newspaper,
  getCurrentArticle: () => chosen,
  accessibilityEnabled: false,
  ...others,
})
const idsOf = (list: ArticleList) => list.items.map(article => article.getXmlId()).join('')

beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  await getFolivoxConfig().init()
})

describe('the reader pages through', () => {
  // An article outside the chosen types lifts the filter: an advertisement under "0" gives 12346,
  // which is all but the layout part. An open layout part is added to that, giving 123456.
  test.each([
    ['0', 'story', story, '16'],
    ['0', 'advertisement', ad, '12346'],
    ['1', 'table', table, '1246'],
    ['1', 'advertisement', ad, '12346'],
    ['2', 'story', story, '12346'],
    ['2', 'layout', layout, '123456'],
  ])('with the types "%s", from a %s', (types, _name, chosen, ids) => {
    getFolivoxConfig().setShowTypesArticle(types)
    const list = new ArticleList(listFor(chosen))
    expect(idsOf(list)).toBe(ids)
    expect(list.current).toBe(chosen)
  })

  test('texts only, when no sharp pictures are fetched, when they are read aloud, or when he searched for one', () => {
    getFolivoxConfig().setShowTypesArticle('2')
    // Reading aloud and searching are decided before the types, so neither "2" nor the open
    // graphic matters here.
    expect(idsOf(new ArticleList(listFor(graphic, { accessibilityEnabled: true })))).toBe('16')
    expect(idsOf(new ArticleList(listFor(story, { searchText: 'Swan' })))).toBe('1')
    getFolivoxConfig().network = DownloadType.LOW_ONLY
    expect(idsOf(new ArticleList(listFor(story)))).toBe('16')
  })
})

test('other types chosen while an article is open: the list follows, the article stays', () => {
  getFolivoxConfig().setShowTypesArticle('2')
  const list = new ArticleList(listFor(graphic))
  expect(list.followPreferences()).toBe(false)
  getFolivoxConfig().setShowTypesArticle('0')
  // The call also remembers the graphic as the article on which the types were chosen.
  expect(list.followPreferences()).toBe(true)
  // Whatever else has it built anew.
  for (let time = 0; time < 2; time++) {
    // The graphic (2) stays beside the texts 1 and 6. The second round shows that building doesn't
    // use up what was remembered.
    list.build(listFor(graphic))
    expect([idsOf(list), list.current]).toEqual(['126', graphic])
  }
  // Another article ends the exception, so 2 drops out.
  list.build(listFor(story))
  expect(idsOf(list)).toBe('16')
})

test('the reader stays where he is when his choice is forgotten, and begins with the first article', () => {
  const list = new ArticleList(listFor(articles[5]))
  list.build(listFor())
  expect(list.current).toBe(articles[5])
  expect(new ArticleList(listFor()).current).toBe(story)
})

test('who reads a story that the paper drops stays on its page', () => {
  const [first, second] = [newPage(1), newPage(2)]
  const stories = [first, first, second, second].map((page, index) =>
    newArticle(page, index + 1, [0, 0, 9, 9]),
  )
  const props = { ...listFor(stories[3]), newspaper: newIssue(first, second) }
  const list = new ArticleList(props)
  // Story 4 is gone, and story 3 is now the first one listed with the same page id.
  second.setArticles(stories.slice(2, 3))
  list.build(props)
  expect(list.current).toBe(stories[2])
})

test('from page to page, each begins with its first article', () => {
  const items = [1, 1, 2, 2, 2, 3].map((pageId, index) => newArticle(newPage(pageId), index, [0, 0, 1, 1]))
  // From the last page the result is 6, the length of the list and so not a valid index.
  expect(items.map((_, place) => firstOnNextPage(items, place))).toEqual([2, 2, 5, 5, 5, 6])
  // From place 5 the walk back crosses page 2 and stops at its start, place 2, as soon as page 1
  // comes up.
  expect(items.map((_, place) => firstOnPreviousPage(items, place))).toEqual([0, 0, 0, 0, 0, 2])
})
