/** The pages of the main edition. */
import type { Article, Paragraph } from '../articles.ts'
import { advertWords } from '../graphics/adverts.ts'
import { glacierNote, herring, reservoirs } from '../graphics/charts.ts'
import { comicWords } from '../graphics/comics.ts'
import { countryTowns, riverNames } from '../graphics/maps.ts'
import { chess, crossword, crosswordClues, sudoku, wordWheel } from '../graphics/puzzles.ts'
import { column, row } from '../layout/blocks.ts'
import { advertisement, factBox, graphic, table } from '../layout/furniture.ts'
import { story } from '../layout/story.ts'
import type { PageDesign } from './design.ts'
import { saying, shot, told } from './kit.ts'

/**
 * By section, not by page: both pages of Culture take one color, and so do both of Sport. news
 * also serves the last page, and world the puzzles, so a change there shows in two sections.
 */
const COLORS = {
  news: '#a3271c',
  town: '#1f5f74',
  country: '#7a5212',
  river: '#1f6a6a',
  world: '#34568b',
  opinion: '#5b3a63',
  work: '#2c5d3f',
  culture: '#8a2f5b',
  science: '#1e6a6a',
  sport: '#2c6b32',
  kitchen: '#a8541b',
}

const YESTERDAYS_PAPER = '{site}/reader.html?openIssue&pSetup=sample&issue={yesterday}&edition=Main'

/**
 * For the cartoon, which gives graphic no lettering.
 */
const noWords = () => ''

/** The clues belong to the grid, so they are numbered with it. */
function withClues(article: Article): Article {
  const list = (head: string, clues: string[]): Paragraph[] => [
    { kind: 'crosshead', text: head },
    ...clues.map((text): Paragraph => ({ kind: 'text', text })),
  ]
  // A copy: the article given stays as it was. The paragraphs come after the spread, so they take
  // the place of the article's own, first the clues across (false), then those down (true).
  return {
    ...article,
    paragraphs: [...list('Across', crosswordClues(false)), ...list('Down', crosswordClues(true))],
  }
}

/**
 * The shares in an outermost row add up to five, and to ten on the double page; insets count
 * columns from 0 inside their share. An extra names an article that the same page's body places,
 * and one of type page gives the label of a page in this list. A04 takes two pages, which is why
 * no A05 follows: fifteen designs make the sixteen pages promised on the front. bridge returns as
 * bridge+ on A03 and bridge++ on A08, each an id of its own.
 */
export const main: PageDesign[] = [
  {
    label: 'A01',
    section: 'News',
    accent: COLORS.news,
    front: {
      ears: ['Today / Bright and windy, / showers by tea time', 'Two sections / Sixteen pages / 2 florins'],
      strap:
        'Morning edition | For Port Ellory and the whole of Halvany | Founded by three printers and a dentist',
    },
    extras: [
      { type: 'gallery', article: 'bridge', content: '{pages}/gallery/A01_0.json' },
      { type: 'page', article: 'inside', content: 'A04' },
    ],
    // The lead's picture covers columns 0 to 2 and the quote stands in column 4, so column 3 lies
    // between them. The keeper's picture may grow to three times its width, where shot would stop
    // a single column at 1.9.
    body: a =>
      column(
        story(a('bridge'), {
          head: 68,
          initial: true,
          insets: [shot(a('bridge'), 3), saying(a('bridge'), 4)],
        }),
        row(
          [2, story(a('keeper'), { head: 33, insets: [shot(a('keeper'), 1, { column: 1, most: 3 })] })],
          [1, told(a('overdue'), { head: 25 })],
          [1, told(a('loaf'), { head: 25 })],
          [
            1,
            column(
              factBox(a('inside')),
              advertisement(a('adround'), advertWords('adround'), { least: 8, most: 24 }),
            ),
          ],
        ),
      ),
  },
  {
    label: 'A02',
    section: 'Town',
    accent: COLORS.town,
    extras: [{ type: 'url', article: 'adchandler', content: '{site}/advertisement.html' }],
    // told makes a version for each span from one to five columns and leaves the choice to either,
    // so these stories name only the size of their heads.
    body: a =>
      column(
        row([3, told(a('nightbus'), { head: 42 })], [2, told(a('marrow'), { head: 31 })]),
        row(
          [2, told(a('roof'), { head: 31 })],
          [1, told(a('names'), { head: 25 })],
          [
            2,
            column(
              factBox(a('roundtown')),
              advertisement(a('adchandler'), advertWords('adchandler'), { least: 9, most: 24 }),
            ),
          ],
        ),
      ),
  },
  {
    label: 'A03',
    section: 'The country',
    accent: COLORS.country,
    // The lead's picture is held to two or three columns. Graphics take least and most as
    // proportions, here 0.2 to 0.5; advertisements take numbers like 8 and 24, so the two kinds of
    // range cannot be swapped.
    body: a =>
      column(
        told(a('bridge+'), { head: 44 }, { spans: [2, 3] }),
        row([3, told(a('census'), { head: 36 })], [2, told(a('slowtrain'), { head: 31 })]),
        row(
          [3, graphic(a('reservoirs'), reservoirs, { least: 0.2, most: 0.5 })],
          [2, factBox(a('roundnation'))],
        ),
      ),
  },
  {
    label: 'A04',
    section: 'The Wend',
    accent: COLORS.river,
    isDoubleTruck: true,
    extras: [
      { type: 'gallery', article: 'river', content: '{pages}/gallery/A04_0.json' },
      { type: 'videoweb', article: 'ferryman', content: 'ferry' },
    ],
    // The story has seven of the ten columns, and its two pictures share the last two, 5 and 6:
    // its own at the top, that of rivertide at the bottom. The lower one has least equal to most,
    // which fixes its shape at 0.55. The quote in column 2 stays clear of both.
    body: a =>
      column(
        graphic(a('rivermap'), riverNames, { least: 0.26, most: 0.42 }),
        row(
          [
            7,
            story(a('river'), {
              head: 64,
              initial: true,
              insets: [
                shot(a('river'), 2, { column: 5 }),
                shot(a('rivertide'), 2, { column: 5, least: 0.55, most: 0.55, at: 'bottom' }),
                saying(a('river'), 2, 0.4),
              ],
            }),
          ],
          [
            3,
            column(
              told(a('ferryman'), { head: 31 }),
              row([2, factBox(a('riverfacts'))], [1, table(a('eels'), [3, 1])]),
            ),
          ],
        ),
      ),
  },
  {
    label: 'A06',
    section: 'World',
    accent: COLORS.world,
    extras: [{ type: 'video', article: 'tunnel', content: '{pages}/film' }],
    body: a =>
      column(
        told(a('pebbles'), { head: 46 }, { spans: [2, 3] }),
        row([3, told(a('tunnel'), { head: 36 })], [2, told(a('library'), { head: 28 })]),
        row(
          [2, told(a('clocks'), { head: 28 })],
          [2, told(a('silence'), { head: 28 })],
          [1, factBox(a('roundworld'))],
        ),
      ),
  },
  {
    label: 'A07',
    section: 'Opinion',
    accent: COLORS.opinion,
    extras: [{ type: 'mailto:', article: 'letters', content: 'letters@tidings.example' }],
    // Here the row is outside and the columns inside, so two strips of two and three columns run
    // down the page by themselves. The cap of 0.95 reaches every version that told makes of the
    // obituary; without it a picture over one column could go to 1.9 and a wider one to 1.1.
    body: a =>
      row(
        [
          2,
          column(
            story(a('leader'), { head: 31 }),
            graphic(a('cartoon'), noWords, { least: 0.5, most: 1 }),
            told(a('letters'), { head: 28 }),
          ),
        ],
        [
          3,
          column(
            story(a('queue'), {
              head: 44,
              face: 'headItalic',
              insets: [shot(a('queue'), 1, { column: 2, most: 1.5 }), saying(a('queue'), 0)],
            }),
            told(a('obituary'), { head: 33 }, { most: 0.95 }),
          ),
        ],
      ),
  },
  {
    label: 'A08',
    section: 'Work and harbour',
    accent: COLORS.work,
    extras: [
      { type: 'url', article: 'adrail', content: '{site}/advertisement.html' },
      { type: 'page', article: 'ships', content: 'B08' },
      { type: 'url', article: 'bridge++', content: '{site}/reader.html?openArticle&artid=1&goTo=A01' },
    ],
    // bridge++ goes through story, because told would add a picture. The extra on it leads back to
    // the front page.
    body: a =>
      column(
        told(a('ropeworks'), { head: 44 }),
        row(
          [2, story(a('bridge++'), { head: 31 })],
          [2, told(a('jam'), { head: 28 })],
          [1, column(table(a('fishprices'), [3, 1.2]), table(a('ships'), [3, 1.4]))],
        ),
        row(
          [3, advertisement(a('adrail'), advertWords('adrail'), { least: 14, most: 22 })],
          [2, graphic(a('herring'), herring, { least: 0.4, most: 0.9 })],
        ),
      ),
  },
  {
    label: 'B01',
    section: 'Culture',
    accent: COLORS.culture,
    extras: [{ type: 'youtube', article: 'orchestra', content: 'orchestra' }],
    // The picture goes in above, over all five columns, so only the quote is left as an inset. Its
    // least of 0.34 lies under shot's usual 0.4.
    body: a =>
      column(
        story(a('orchestra'), {
          head: 66,
          initial: true,
          above: [shot(a('orchestra'), 5, { least: 0.34, most: 0.6 })],
          insets: [saying(a('orchestra'), 4)],
        }),
        row([3, told(a('floodplay'), { head: 33 })], [2, told(a('painter'), { head: 31 })]),
      ),
  },
  {
    label: 'B02',
    section: 'Culture',
    accent: COLORS.culture,
    extras: [{ type: 'externalurl', article: 'adtheatre', content: '{site}/advertisement.html' }],
    // The novel's picture takes columns 1 and 2 of three and leaves column 0 to the text. For the
    // poem told has a single version to offer, with a picture of 0.4 to 0.8 in place of the usual
    // 0.6 to 1.9 for one column.
    body: a =>
      row(
        [
          3,
          column(
            story(a('novel'), { head: 46, insets: [shot(a('novel'), 2, { column: 1, most: 1.4 })] }),
            table(a('listings'), [3, 1.2]),
            advertisement(a('adtheatre'), advertWords('adtheatre'), { least: 12, most: 26 }),
          ),
        ],
        [
          2,
          column(
            told(a('film'), { head: 31 }),
            told(a('choir'), { head: 28 }),
            told(
              a('poem'),
              { head: 28, face: 'headItalic', legs: 1, verse: true },
              { spans: [1], least: 0.4, most: 0.8 },
            ),
          ),
        ],
      ),
  },
  {
    label: 'B03',
    section: 'Science',
    accent: COLORS.science,
    body: a =>
      column(
        told(a('moths'), { head: 46 }),
        row(
          [
            3,
            column(
              told(a('ice'), { head: 33 }),
              graphic(a('glaciernote'), glacierNote, { least: 0.2, most: 0.4 }),
            ),
          ],
          [
            2,
            column(
              factBox(a('ask')),
              advertisement(a('adlost'), advertWords('adlost'), { least: 8, most: 30 }),
            ),
          ],
        ),
      ),
  },
  {
    label: 'B04',
    section: 'Sport',
    accent: COLORS.sport,
    extras: [{ type: 'videoweb', article: 'final', content: 'final' }],
    body: a =>
      column(
        story(a('final'), { head: 52, above: [shot(a('final'), 5, { least: 0.34, most: 0.66 })] }),
        row(
          [3, told(a('keeperprofile'), { head: 40, face: 'headItalic' })],
          [2, told(a('rowing'), { head: 28 })],
        ),
      ),
  },
  {
    label: 'B05',
    section: 'Sport',
    accent: COLORS.sport,
    extras: [{ type: 'phone', article: 'adbikes', content: 'tel:5550142' }],
    // The phone extra carries its tel: in the content, while for mail the scheme is the type,
    // mailto:, and the content only the address.
    body: a =>
      row(
        [3, column(told(a('swimmer'), { head: 40 }), told(a('quoits'), { head: 28 }))],
        [
          2,
          column(
            table(a('league'), [3, 1, 1]),
            table(a('results'), [3, 1.6]),
            factBox(a('littlebook')),
            advertisement(a('adbikes'), advertWords('adbikes'), { least: 12, most: 30 }),
          ),
        ],
      ),
  },
  {
    label: 'B06',
    section: 'Kitchen and garden',
    accent: COLORS.kitchen,
    // told takes the insets out of the style and puts the picture before them, so the ingredients
    // join the picture and do not replace it. They stand at the bottom of column 0, while the
    // picture is set from the right.
    body: a =>
      column(
        told(a('soup'), {
          head: 46,
          insets: [{ block: factBox(a('ingredients')), column: 0, span: 1, at: 'bottom', apart: true }],
        }),
        row(
          [3, column(told(a('prune'), { head: 33 }), told(a('sandwich'), { head: 28 }))],
          [2, column(told(a('cheese'), { head: 28 }), factBox(a('jobs')))],
        ),
      ),
  },
  {
    label: 'B07',
    section: 'Puzzles',
    accent: COLORS.world,
    extras: [{ type: 'page', article: 'solutions', content: 'B08' }],
    // least and most of 1 keep crossword and sudoku square; chess and the word wheel may stretch
    // by a tenth. The clues pass through withClues on their way to story, so what is printed comes
    // from the grid and not from the article.
    body: a =>
      column(
        row(
          [3, graphic(a('crossword'), crossword, { least: 1, most: 1 })],
          [2, column(story(withClues(a('clues')), { head: 21 }), factBox(a('solutions')))],
        ),
        row(
          [2, graphic(a('sudoku'), sudoku, { least: 1, most: 1 })],
          [2, graphic(a('chess'), chess, { least: 1, most: 1.1 })],
          [
            1,
            column(
              graphic(a('wheel'), wordWheel, { least: 1, most: 1.1 }),
              advertisement(a('adtea'), advertWords('adtea'), { least: 6, most: 20 }),
            ),
          ],
        ),
        told(a('riddles'), { head: 28 }),
      ),
  },
  {
    label: 'B08',
    section: 'The last page',
    accent: COLORS.news,
    extras: [
      { type: 'url', article: 'lastword', content: YESTERDAYS_PAPER },
      { type: 'openApp', article: 'adlamps', content: 'sms:5550178' },
    ],
    // The weather map has three columns, so 0.6 to 1 makes it 1.8 to 3 columns high. The comic has
    // all five and comes to between 1 and 1.8 at 0.2 to 0.36.
    body: a =>
      column(
        row(
          [3, graphic(a('weather'), countryTowns, { least: 0.6, most: 1 })],
          [2, column(table(a('forecast'), [2, 1.2, 1.2]), table(a('tides'), [2, 1, 1]))],
        ),
        graphic(a('comic'), comicWords, { least: 0.2, most: 0.36 }),
        row(
          [3, told(a('lastword'), { head: 36, face: 'headItalic' })],
          [2, advertisement(a('adlamps'), advertWords('adlamps'), { least: 8, most: 40 })],
        ),
      ),
  },
]
