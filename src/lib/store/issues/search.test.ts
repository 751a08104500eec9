/*
 * Searches one article for each term, first as an editorial and then as an advertisement. Markup,
 * entities, accents and quotation marks must not keep a typed term from being found.
 */
import { expect, test } from 'vitest'
import { EPaperArticle, EPaperArticleType } from '../model/EPaperArticle'
import { isSearchTermInArticle } from './search'

// Three blanks are trimmed to an empty term, which any text includes; the empty string is turned
// down before that.
test.each([
  ['  Town   HALL ', true],
  ['headline', true],
  ['<b>town', false],
  ['class', false],
  ['harbour café', true],
  ['open again', true],
  ['   ', true],
  ['', false],
  ['river', false],
  ["mayor's salt & pepper", true],
  ['mayor’s salt', true],
  ['cafe\u0301', true],
  ['cafe is', true],
  ['"istanbul" - the', true],
  ['بيت', true],
])('a search for %j finds the article: %s', (term, isFound) => {
  const article = new EPaperArticle()
  article.setTitle('A Headline')
  article.setHtml(
    '<p>The <b>town  hall</b>, the mayor&#8217;s salt &amp; pepper</p>' +
      '<p class="abody">The <span>H</span>ar&shy;b<i>our</i> caf&eacute; is open\nagain</p>' +
      '<p>“İstanbul” – the بَيْت</p>',
  )
  article.setType(EPaperArticleType.EDITORIAL)
  expect(isSearchTermInArticle(article, term)).toBe(isFound)
  // Only editorials count as text, so even matching terms fail now.
  article.setType(EPaperArticleType.ADVERTISEMENT)
  expect(isSearchTermInArticle(article, term)).toBe(false)
})
