/*
 * Runs the layout step on small stories of a sample paper and compares what a reader would meet,
 * from top to bottom, with a plain string. `merge` lets `applyMergeArtToHTML` change a parsed
 * story and parses the result again, and `outline` flattens that document, so the layout tests
 * mostly fail on a wrong order or a lost piece, not on changed markup. `jumpTexts` asks
 * `replacePageJumps` directly, because an outline can't show where a link leads. The paper is
 * opened before each test, as the code under test reads its active setup.
 */
import { beforeEach, expect, inject, test } from 'vitest'
import { MERGE_ARTICLES_TYPES } from '../../../../../lib/config/paperSetupConstants'
import { getActivePSetup } from '../../../../../lib/core/Services'
import { openPaper } from '../../../../../lib/core/testPaper'
import type { EPaperArticle } from '../../../../../lib/store/model/EPaperArticle'
import { PageJump } from '../../../../../lib/store/model/PageJump'
import { changed, NEXT_PART, newArticle, newStory, pictureUrl } from '../testStory'
import { applyMergeArtToHTML } from './mergeArticles'
import { replacePageJumps } from './pageJumps'

const server = inject('paper')
beforeEach(() => openPaper(server, 'sample'))

const { NORMAL, MERGED, ONLY_FIRST, PAGE_REFS } = MERGE_ARTICLES_TYPES

const picture = (page: number) =>
  `<img src="${pictureUrl(server, page, 'picture_1.jpg')}" width="60" height="50" onload="void 0"/>`

/** By the same author, each with a picture, its caption, and a word of its own. */
const part = (page: number) =>
  `<p id="articleAds_top" style="display:none;"></p><p class="maintitle">Title ${page}</p>` +
  `<p class="byline">Ottoline Marsh</p>${picture(page)}<p class="paragraph">Caption ${page}</p>` +
  `<p class="abody">Text ${page}</p><p class="quote">Quote ${page}</p>` +
  `<p id="articleAds_bot" style="display:none;"></p>`

/**
 * Each part is stored with its picture before its text, so a layout that moves pictures behind the
 * text gives a different order from the stored one.
 */
const STORY = [1, 2, 3].map(part).join(NEXT_PART)

/**
 * The default story is built anew on each call, so a test that changes its articles doesn't affect
 * another call.
 */
function merge(mode: number, html = STORY, { edition, first } = newStory(), middleAd = false) {
  const options = { edition, mergeArticles: mode, calculateMidAds: middleAd, isOnline: true }
  const merged = changed(html, story => applyMergeArtToHTML(story, first, options))
  return new DOMParser().parseFromString(merged, 'text/html')
}

/** What the reader meets on the way down; lines between the parts are "-". */
function outline(document: Document): string {
  const { body } = document
  // Lines between parts have no class. Those around authors have one, and those between extras are
  // a `div`, so the two marks stay distinct. `querySelectorAll` gives a fixed list, which allows
  // replacing elements during the loop.
  for (const line of body.querySelectorAll('hr:not([class])')) line.replaceWith(' - ')
  for (const line of body.querySelectorAll('hr[class], div.hr')) line.replaceWith(' | ')
  for (const image of body.querySelectorAll('img')) image.replaceWith(' picture ')
  // Without a blank at its end, the words of one block would run into those of the next; the last
  // step folds surplus blanks into one.
  for (const element of body.querySelectorAll('p, div')) element.append(' ')
  return (body.textContent ?? '').replace(/\s+/g, ' ').trim()
}

/**
 * The lines around authors come from the same step that takes out quotes and pictures, so a part
 * left as stored has neither change.
 */
const begin = (page: number) => `Title ${page} | Ottoline Marsh | Text ${page}`
const media = (page: number) => `Quote ${page} | picture Caption ${page}`
const asStored = (page: number) =>
  `Title ${page} Ottoline Marsh picture Caption ${page} Text ${page} Quote ${page}`

// With links between parts, each part shows the jumps of the article before it: the first has
// none, the second leads from A1 to A2, and the third has the second article's jump to A3.
test.each([
  ['as it is stored', NORMAL, [1, 2, 3].map(asStored).join(' - ')],
  [
    'as one text, with all that belongs to it behind it',
    MERGED,
    `${[1, 2, 3].map(begin).join(' ')} Bridge from page A1 to page A2, A3 | ` +
      'Quote 1 Quote 2 Quote 3 | picture Caption 1 picture Caption 2 picture Caption 3',
  ],
  ['with the first part in order', ONLY_FIRST, `${begin(1)} ${media(1)} - ${asStored(2)} - ${asStored(3)}`],
  [
    'with the way from each part to the next',
    PAGE_REFS,
    `${begin(1)} ${media(1)} - ${begin(2)} Bridge from page A1 to page A2 | ${media(2)} - ` +
      `${begin(3)} Bridge from page A1 to page A3 | ${media(3)}`,
  ],
])('a story over three pages is read %s', (_, mode, read) => {
  expect(outline(merge(mode))).toBe(read)
})

test('a part whose page has gone is still read', () => {
  // Two articles stand against three stored parts, so `chain[2]` is undefined and the third part
  // keeps its stored order. Its picture must still get a container, hence three of them.
  const story = newStory(
    [new PageJump('Bridge', '', 'A02', 'slug', 1)],
    [new PageJump('Bridge', 'A01', '', 'slug', 1, 1)],
  )
  const document = merge(PAGE_REFS, STORY, story)
  expect(document.querySelectorAll('.imgContainer')).toHaveLength(3)
  expect(outline(document)).toContain(`- ${asStored(3)}`)
})

test('a text that begins with its picture keeps the caption', () => {
  const html = `${picture(1)}<p class="paragraph">Caption</p><p class="abody">Text</p><p class="abody">End</p>`
  expect(outline(merge(PAGE_REFS, html, newStory([])))).toBe('Text End picture Caption')
})

test.each([MERGED, PAGE_REFS])(
  'all captions of a picture move with it, and no others, in layout %i',
  mode => {
    // Both paragraphs directly behind the picture are its captions. `Note` comes after other text,
    // where the search has already stopped.
    const html = ['Caption', 'Photo: Ann'].map(words => `<p class="paragraph">${words}</p>`).join('')
    const text = `<p class="abody">Text</p>${picture(1)}${html}<p class="abody">End</p><p class="paragraph">Note</p>`
    expect(outline(merge(mode, text, newStory([])))).toBe('Text End Note picture Caption Photo: Ann')
  },
)

test('an advertisement in the middle leaves a picture its caption', () => {
  // Of two texts, index 1 is the middle: `End`. The step back from there meets the caption and
  // goes on to the picture, so the slot lands before the picture.
  const html = `<p class="abody">Text</p>${picture(1)} <p class="paragraph">Caption</p><p class="abody">End</p>`
  expect(outline(merge(PAGE_REFS, html, newStory([]), true))).toBe('Text End picture Caption')
})

test('a picture in a quote stays in the quote', () => {
  // Quotes are taken out before pictures are looked for, so the first picture travels inside its
  // quote and only the second gets a block with the caption.
  const html = `<p class="abody">Text</p><p class="quote">${picture(1)}Words</p>${picture(1)}<p class="paragraph">Caption</p>`
  expect(outline(merge(MERGED, html, newStory([])))).toBe('Text picture Words | picture Caption')
})

test('authors without lines around them get one block', () => {
  Object.assign(getActivePSetup(), { enableArticleBylineHRs: false })
  const html = '<p class="byline">Ann</p><p class="byline">Ann</p><p class="abody">Text</p>'
  const bylines = merge(PAGE_REFS, html, newStory([])).querySelectorAll('.byline')
  expect(Array.from(bylines, byline => byline.nextElementSibling?.className)).toEqual(['byline', 'hrByline'])
})

// The slot goes before the element that precedes the middle one: of four letters the middle is
// index 2, `c`, so it stands before `b`. A single letter has nothing before it, so the slot comes
// first. Without letters the slot is taken out and not put back.
test.each([
  ['abcd', 'a*bcd'],
  ['a', '*a'],
  ['', ''],
])('an advertisement stands in the middle of %s', (letters, placed) => {
  const text = Array.from(letters, letter => `<p class="abody">${letter}</p>`).join('')
  const document = merge(
    NORMAL,
    `${text}<p id="articleAds_mid" style="display:none;"></p>`,
    newStory([]),
    true,
  )
  document.getElementById('articleAds_mid')?.replaceWith('*')
  expect(document.body.textContent).toBe(placed)
})

test('texts that belong to an article are shown with its pictures', () => {
  const story = newStory([])
  const child = newArticle(1, 7)
  child.setChildart(1)
  child.setHtml(
    '<p id="articleAds_top" style="display:none;"></p><p class="maintitle">Child</p><p class="abody">Small</p>',
  )
  const [page] = story.edition.getPages()
  // The child is found through the page, so it joins the articles already there instead of
  // replacing them.
  page?.setArticles([...page.getAllArticles(), child])
  const document = merge(PAGE_REFS, part(1), story)
  expect(document.querySelector('.dontsplit .maintitleChild')?.textContent).toBe('Child')
  expect(outline(document)).toBe(`${begin(1)} ${media(1)} | Child Small`)
})

const jumpTexts = (mode: number, jumps: PageJump[]) => {
  const { edition, parts } = newStory(jumps, [], [])
  const articles: EPaperArticle[] = mode === MERGED ? parts : parts.slice(0, 1)
  return replacePageJumps(edition, articles, mode, 0).map(html => {
    const { body } = new DOMParser().parseFromString(html, 'text/html')
    // Reading the attribute undoes its escaping, so calls compare as plain script. Only links are
    // collected, not the call on the words of an overview link.
    const calls = Array.from(body.querySelectorAll('a'), link => link.getAttribute('onclick'))
    return [body.textContent?.trim(), ...calls]
  })
}

const goTo = (page: string, id: number) => `scrollpageToContinue("${page}", "${id}")`

// The merged layout keeps the zeros of a target page in the call, `A03`, and drops them in the
// shown text, `A3`. `undefined` means that the jump yields no entry at all, not an empty one.
test.each<[string, number, PageJump, unknown[] | undefined]>([
  [
    'without its word',
    MERGED,
    new PageJump('Bridge', '', 'A03', 'hiddenSlug', 2),
    ['from page A1 to page A3', goTo('A1', 1), goTo('A03', 2)],
  ],
  [
    'to what an overview speaks of',
    PAGE_REFS,
    new PageJump('River', 'A02', 'A03', 'parent', 4, 5),
    ['Page A3', goTo('A3', 4)],
  ],
  ['back to the overview', MERGED, new PageJump('River', 'A02', '', 'parent', 4), ['Page A2', goTo('A2', 4)]],
  ['to nowhere', MERGED, new PageJump('River', '', '', 'parent', 4), undefined],
])('a link leads %s', (_, mode, jump, shown) => {
  expect(jumpTexts(mode, [jump])).toEqual(shown ? [shown] : [])
})
