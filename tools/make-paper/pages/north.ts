/** The pages of the edition for the northern valleys. */
import { advertWords } from '../graphics/adverts.ts'
import { woolPrice } from '../graphics/charts.ts'
import { northTowns, passNames, walkNames } from '../graphics/maps.ts'
import { column, row } from '../layout/blocks.ts'
import { advertisement, factBox, graphic, table } from '../layout/furniture.ts'
import { story } from '../layout/story.ts'
import type { PageDesign } from './design.ts'
import { saying, shot, told } from './kit.ts'

/**
 * Several shades are the same as in the main edition, long as world there and valleys as work, but
 * nothing ties them together: to keep them alike, a change has to be made in both.
 */
const COLORS = {
  news: '#8a5a12',
  valleys: '#2c5d3f',
  farming: '#74591d',
  long: '#34568b',
  sport: '#2c6b32',
  out: '#8a2f5b',
}

/**
 * Eight designs and no double page, so the labels run without a gap. Outermost rows add up to five
 * here too, and the page extra stays within this list: northinside leads to N04.
 */
export const north: PageDesign[] = [
  {
    label: 'N01',
    section: 'The North',
    accent: COLORS.news,
    front: {
      ears: [
        'In the valleys / Showers from noon, / snow on the pass',
        'Northern pages / With the Tidings / 2 florins',
      ],
      strap: 'North edition | For the upper Wend, from Staithby to the snow line | Comes with the post bus',
    },
    extras: [
      { type: 'gallery', article: 'sheeproad', content: '{pages}/gallery/N01_0.json' },
      { type: 'page', article: 'northinside', content: 'N04' },
    ],
    // The picture lies above the story, over all five columns, and takes no room among them as an
    // inset would. The story's second id, sheeproad+, is placed on N03.
    body: a =>
      column(
        story(a('sheeproad'), {
          head: 60,
          initial: true,
          above: [shot(a('sheeproad'), 5, { least: 0.34, most: 0.7 })],
        }),
        row(
          [2, told(a('nine'), { head: 31 })],
          [2, told(a('plough'), { head: 28 })],
          [1, factBox(a('northinside'))],
        ),
      ),
  },
  {
    label: 'N02',
    section: 'Villages',
    accent: COLORS.valleys,
    body: a =>
      column(
        told(a('pub'), { head: 52 }),
        row(
          [2, told(a('postbus'), { head: 31 })],
          [1, told(a('bell'), { head: 25 })],
          [
            2,
            column(
              factBox(a('roundvalleys')),
              advertisement(a('adram'), advertWords('adram'), { least: 8, most: 40 }),
            ),
          ],
        ),
      ),
  },
  {
    label: 'N03',
    section: 'Farming',
    accent: COLORS.farming,
    // The cap of 0.7 holds for each version of the goat's picture: over one column it leaves 0.6
    // to 0.7, over more 0.4 to 0.7. sheeproad+ gets no picture, hence story and not told.
    body: a =>
      column(
        told(a('wool'), { head: 46 }),
        row(
          [
            3,
            column(
              story(a('sheeproad+'), { head: 33 }),
              told(a('hedge'), { head: 31 }),
              told(a('goat'), { head: 28 }, { most: 0.7 }),
            ),
          ],
          [
            2,
            column(
              graphic(a('woolprice'), woolPrice, { least: 0.4, most: 0.8 }),
              table(a('marketprices'), [3, 1]),
              advertisement(a('adfeed'), advertWords('adfeed'), { least: 8, most: 30 }),
            ),
          ],
        ),
      ),
  },
  {
    label: 'N04',
    section: 'The long read',
    accent: COLORS.long,
    // One story fills the page, so everything else has to be an inset. The map covers columns 3
    // and 4 at a fixed 0.62, and the rules stand in column 4; both are at the bottom, so that
    // column has to hold the two. The quote in column 2 keeps out of their way.
    body: a =>
      story(a('hut'), {
        head: 62,
        initial: true,
        above: [shot(a('hut'), 5, { least: 0.4, most: 0.9 })],
        insets: [
          saying(a('hut'), 2),
          {
            block: graphic(a('hutmap'), passNames, { least: 0.62, most: 0.62 }),
            column: 3,
            span: 2,
            at: 'bottom',
            apart: true,
          },
          { block: factBox(a('hutrules')), column: 4, span: 1, at: 'bottom', apart: true },
        ],
      }),
  },
  {
    label: 'N05',
    section: 'Notices',
    accent: COLORS.news,
    extras: [
      { type: 'url', article: 'adstoves', content: '{site}/advertisement.html' },
      { type: 'mailto:', article: 'smalls', content: 'notices@tidings.example' },
    ],
    // The smalls are told as one article, with the picture over two or three columns, while adwool
    // and adstoves are blocks of their own with a range for each.
    body: a =>
      column(
        told(a('smalls'), { head: 46 }, { spans: [2, 3] }),
        row(
          [
            2,
            column(
              told(a('thanks'), { head: 28 }),
              advertisement(a('adwool'), advertWords('adwool'), { least: 8, most: 30 }),
            ),
          ],
          [
            3,
            column(
              advertisement(a('adstoves'), advertWords('adstoves'), { least: 8, most: 30 }),
              told(a('notices'), { head: 28 }),
            ),
          ],
        ),
      ),
  },
  {
    label: 'N06',
    section: 'Sport',
    accent: COLORS.sport,
    body: a =>
      column(
        told(a('fellrace'), { head: 50 }),
        row(
          [3, column(told(a('curling'), { head: 33 }), told(a('domino'), { head: 28 }))],
          [
            2,
            column(
              table(a('northresults'), [3, 1.4]),
              advertisement(a('adboots'), advertWords('adboots'), { least: 8, most: 30 }),
            ),
          ],
        ),
      ),
  },
  {
    label: 'N07',
    section: 'Going out',
    accent: COLORS.out,
    extras: [{ type: 'externalurl', article: 'fiddles', content: '{site}/advertisement.html' }],
    // shot can only give an article its own picture, so the walk's map is written out as an inset.
    // It covers columns 1 and 2 of three from the top and leaves column 0 to the text.
    body: a =>
      column(
        told(a('fiddles'), { head: 46 }),
        row(
          [
            3,
            story(a('walk'), {
              head: 31,
              insets: [
                {
                  block: graphic(a('walkmap'), walkNames, { least: 0.6, most: 1.4 }),
                  column: 1,
                  span: 2,
                  at: 'top',
                  apart: true,
                },
              ],
            }),
          ],
          [2, column(table(a('northlistings'), [3, 1]), told(a('lanterns'), { head: 28 }))],
        ),
      ),
  },
  {
    label: 'N08',
    section: 'Weather and hares',
    accent: COLORS.valleys,
    // This map has all five columns where the main edition's has three. 0.24 to 0.42 makes it 1.2
    // to 2.1 columns high; the other's 0.6 to 1 would come to between 3 and 5 here.
    body: a =>
      column(
        graphic(a('northweather'), northTowns, { least: 0.24, most: 0.42 }),
        row(
          [3, column(told(a('diary'), { head: 36 }), told(a('northlast'), { head: 28 }))],
          [2, told(a('northletters'), { head: 28 })],
        ),
        advertisement(a('adpass'), advertWords('adpass'), { least: 14, most: 26 }),
      ),
  },
]
