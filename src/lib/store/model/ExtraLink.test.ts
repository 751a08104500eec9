/*
 * Checks how an extra's shown type is worked out from its stored type and address, and that its
 * stored text keeps the original type whatever the address asks for.
 */
import { expect, test } from 'vitest'
import { ExtraLink } from './ExtraLink'

const make = (type: string, content: string, imageURL?: string) =>
  new ExtraLink(
    type,
    content,
    imageURL,
    { left: 1, top: 2 },
    { width: 3, height: 4 },
    { width: 5, height: 6 },
  )

// The issue key wins in the first row although the article key stands before it; a key in the path
// or in a value counts for nothing.
test.each([
  ['url', 'https://paper.example/?a=1&openArticle=12&openIssue', 'openIssue'],
  ['externalurl', 'https://paper.example/?openArticle=12', 'openArticle'],
  ['url', 'https%3A%2F%2Fpaper.example%2F%3FopenArticle%3D12', 'openArticle'],
  ['url', 'https://paper.example/openArticle?a=openIssue', 'url'],
  ['url', 'https://paper.example/100%?toString=1', 'url'],
  ['url', '', 'url'],
  ['video', 'https://paper.example/?openIssue=1', 'video'],
])('what is stored as %s and opens %s counts as %s', (type, content, shown) => {
  const extra = make(type, content)
  expect(extra.getType()).toBe(shown)
  expect(`${extra}`).toBe(`${type},1,2,3,4,5,6,${content},`)
})

test('an icon of its own is stored last', () => {
  expect(`${make('page', 'A1', 'https://paper.example/go.png')}`).toMatch(/,A1,https:..paper.example.go.png$/)
})
