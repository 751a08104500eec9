/*
 * Checks which article a jump names as its origin, and the JSON text that it is stored as.
 */
import { expect, test } from 'vitest'
import { PageJump } from './PageJump'

// The article id stands in for a missing origin only without a target page, so "A2" leaves -1.
test.each([
  ['back, with its article under the other name', new PageJump('a', 'A1', '', '', '5'), '5'],
  ['back, with both articles', new PageJump('a', 'A1', '', '', '5', '6'), '6'],
  ['on', new PageJump('a', '', 'A2', '', '5'), -1],
  ['nowhere', new PageJump(), -1],
])('the article from which a jump comes that leads %s', (_, jump, articleFrom) => {
  expect(jump.getArticleFrom()).toBe(articleFrom)
})

test('is stored as a member of a JSON object, with what it has', () => {
  const jumps = [
    new PageJump('The "deal", continued', 'A1', 'B2', 'slug', '5', '6'),
    new PageJump('plain', 'A1'),
    new PageJump(),
  ]
  // Joining the array puts commas between the members; the braces complete the object. Ids of -1
  // and empty texts leave no key.
  expect(JSON.parse(`{${jumps}}`)).toEqual({
    'The "deal", continued': {
      from: 'A1',
      to: 'B2',
      type: 'slug',
      artid: 'art_5.xml',
      articlefrom: 'art_6.xml',
    },
    plain: { from: 'A1' },
    '': {},
  })
})
