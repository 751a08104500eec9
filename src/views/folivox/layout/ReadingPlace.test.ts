/*
 * Downloads a sample issue through a NewspaperManager and checks what ReadingPlace remembers of
 * articles: the position in the text, the search that led there, and the newer version after a
 * correction. Each test makes its own place, but they share the manager, its status and the
 * stories. The last test switches the paper to its corrected state, so tests that need the first
 * version belong before it.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { issueDate } from '../../../../sample-paper/issueDates'
import type { NewspaperManager } from '../../../lib/issues/newspaper/NewspaperManager'
import { emptyDevice, endManager, startManager, switchPaper } from '../../../lib/issues/newspaper/testManager'
import type { EPaperArticle } from '../../../lib/store/model/EPaperArticle'
import { ReadingPlace } from './ReadingPlace'

let manager: NewspaperManager
let stories: EPaperArticle[]

beforeAll(async () => {
  await emptyDevice()
  manager = await startManager('sample.read-on')
  await manager.downloadNewspaper(issueDate(0), 'Main')
  stories = manager.getCurrentNewspaper()?.getPages()[1]?.getArticles() ?? []
})
afterAll(endManager)

test('who looks at the next article and comes back is where he was', () => {
  const place = new ReadingPlace(() => manager)
  const [first, next, last] = stories as [EPaperArticle, EPaperArticle, EPaperArticle]
  place.chooseArticle(first)
  // Set after chooseArticle, which resets the position when it opens a different article.
  manager.status?.setLastArticlePositionId('7')
  // Turning to `next` twice keeps the way back to `first` and its 7. Once `last` is open, the
  // remembered neighbour is `next`, so `first` begins at 0.
  for (const [article, positionId] of [
    [next, '0'],
    [next, '0'],
    [first, '7'],
    [next, '0'],
    [last, '0'],
    [first, '0'],
  ] as const) {
    place.turnToArticle(article)
    expect(place.getOpenArticle()).toMatchObject({ article, positionId })
  }
})

test('an article that was found keeps its search while the reader looks at something else', () => {
  const place = new ReadingPlace(() => manager)
  const [article] = stories as [EPaperArticle]
  place.chooseResult(article, 'bus')
  const open = place.getOpenArticle() ?? expect.fail('No article is open')
  // `open` was taken before this, so it still holds the term.
  place.forgetSearch()
  place.returnToArticle(open)
  expect([place.searchedTerm, place.foundWith]).toEqual(['bus', 'bus'])
})

test('the open article stays the same one when another one comes in before it', async () => {
  const place = new ReadingPlace(() => manager)
  const [, , article] = stories as [EPaperArticle, EPaperArticle, EPaperArticle]
  place.chooseArticle(article)
  await switchPaper('sample.read-on', 'corrected')
  expect(await manager.updateIndex()).toBe(true)
  expect(place.getCurrentArticle()?.getTitle()).toBe(`Corrected: ${article.getTitle()}`)
  // A way back leads to the older version of it.
  place.chooseArticle(article)
  expect(place.getCurrentArticle()?.getTitle()).toBe(`Corrected: ${article.getTitle()}`)
})
