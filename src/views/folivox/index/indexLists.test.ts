/*
 * Builds small editions in memory and checks how they are grouped into sections, pages and texts.
 * The one edition is made so that its pages differ in what counts: a section on two separate
 * pages, a page with only an advertisement, and one with only the tail of a story.
 */
import { expect, test } from 'vitest'
import { EPaperArticleType } from '../../../lib/store/model/EPaperArticle'
import { PageJump, PageJumpType } from '../../../lib/store/model/PageJump'
import { newArticle, newIssue, newPage } from '../pages-layout-manager/testPages'
import { findSection, getAllTexts, getFirstLevel, getSecondLevel } from './indexLists'
import { getSecondLevelText } from './lists/itemTexts'

const { EDITORIAL, ADVERTISEMENT } = EPaperArticleType

/** Each page as its section and the types of its articles; "tail" is the end of a story from another page. */
function editionOf(...pages: [section: string, ...types: string[]][]) {
  const issue = newIssue(
    ...pages.map(([section, ...types], place) => {
      const page = newPage(place + 1)
      page.setSection(section)
      types.forEach((type, index) => {
        const article = newArticle(page, index + 1, [0, 0, 10, 10])
        // A tail is an editorial like others, so only its page jump can keep it out of the lists.
        article.setType(type === 'tail' ? EDITORIAL : type)
        article.setTitle(`${type} ${place + 1}.${index + 1}`)
        if (type === 'tail') article.setPageJumps([TAIL])
      })
      return page
    }),
  )
  return issue.getEditionModel()
}

const TAIL = new PageJump('BRIDGE', 'A01', '', PageJumpType.SLUG)

test('a section has all its pages, wherever they lie', () => {
  const edition = editionOf(
    ['News', EDITORIAL, 'tail'],
    ['Sport', EDITORIAL],
    ['News', ADVERTISEMENT],
    ['Shops', ADVERTISEMENT],
    ['Tails', 'tail'],
  )
  // Turns both levels into plain rows, each a section followed by the texts of its list, which
  // rests on the two arrays having the same order.
  const describe = (type?: typeof EDITORIAL) => {
    const firstLevel = getFirstLevel(edition, type)
    const lists = getSecondLevel(firstLevel, edition, type)
    return firstLevel.map((page, place) => [
      page.getSection(),
      ...(lists[place] ?? []).map(getSecondLevelText),
    ])
  }
  // Without a type, page 3 counts through its advertisement, but only editorials are listed below
  // a page, so it stands there alone. Page 5 has nothing but a tail and drops out with its
  // section.
  expect(describe()).toEqual([
    ['News', 'Page A1', 'Editorial 1.1', 'Page A3'],
    ['Sport', 'Page A2', 'Editorial 2.1'],
    ['Shops', 'Page A4'],
  ])
  // Now pages 3 and 4 have no article that counts, which also removes the section Shops.
  expect(describe(EDITORIAL)).toEqual([
    ['News', 'Page A1', 'Editorial 1.1'],
    ['Sport', 'Page A2', 'Editorial 2.1'],
  ])
  expect(getAllTexts(edition).map(getSecondLevelText)).toEqual(['Editorial 1.1', 'Editorial 2.1'])
  // The third page isn't the first of its section, yet it is found at 0, because sections are
  // compared and not pages.
  expect(findSection(getFirstLevel(edition), edition?.getPages()[2])).toBe(0)
  expect(findSection(getFirstLevel(edition), edition?.getPages()[4])).toBe(-1)
})
