/*
 * Checks that a story is found again on a corrected page although its number, title or length has
 * changed. Each case builds a page from pairs of title and text, looks there for the old story of
 * the fire, and compares the number of the match.
 */
import { expect, test } from 'vitest'
import { EPaperArticle } from '../../store/model/EPaperArticle'
import { Page } from '../../store/model/Page'
import { getCurrentVersionOfArticle } from './indexChanges'

const FIRE = 'A shed has burned down at the harbour.'
const MARKET = 'Fish was cheap on Monday, and eggs were dear.'
/**
 * Makes 28 different words of the 9 in title and text, so only 0.32 are shared. The same title
 * adds 0.5, and 0.82 is enough.
 */
const MORE =
  'Nobody was hurt, said its owner, who had gone out for bread just before, and came home to smoke.'

type Story = [title: string, text: string]

function article([title, text]: Story, place: number): EPaperArticle {
  const story = new EPaperArticle()
  story.setXmlId(place + 1)
  story.setTitle(title)
  story.setHtml(`<p>${text}</p>`)
  return story
}

test.each<[string, Story[], number | undefined]>([
  [
    'has moved behind a new one',
    [
      ['Fish', MARKET],
      ['Fire', FIRE],
    ],
    2,
  ],
  [
    'has another title',
    [
      ['Fish', MARKET],
      ['Harbour shed lost', FIRE],
    ],
    2,
  ],
  [
    'has become a long one, and moved',
    [
      ['Fish', MARKET],
      ['Fire', `${FIRE} ${MORE}`],
    ],
    2,
  ],
  ['has gone', [['Fish', MARKET]], undefined],
])('on its corrected page a story %s', (_, stories, number) => {
  const page = new Page()
  page.setArticles(stories.map(article))
  expect(getCurrentVersionOfArticle(page, article(['Fire', FIRE], 0))?.getXmlId()).toBe(number)
})
