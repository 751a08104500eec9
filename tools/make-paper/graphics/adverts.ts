/** The advertisements. The drawing stands beside the words or above them, as the space allows. */

import { sheep } from '../drawing/animals.ts'
import {
  blob,
  box,
  curve,
  dot,
  glow,
  group,
  INK,
  line,
  oval,
  type Picture,
  pane,
  shape,
  times,
} from '../drawing/brush.ts'
import { house, street } from '../drawing/buildings.ts'
import { POSES, person } from '../drawing/people.ts'
import { cloud, hills, peaks, pine, sky, snowfall, stars, water } from '../drawing/scenery.ts'
import { bookPile, fiddle, horn } from '../drawing/things.ts'
import { bicycle, train } from '../drawing/vehicles.ts'
import { fitting, label } from './label.ts'

/**
 * The drawing and the words are kept apart because they are produced separately: art goes into
 * pictureOf, the texts into advertWords. The ink colours both the frame and the words, so it must
 * stand out against ground. Each entry of slogan is one printed line; nothing wraps it further.
 */
type Advert = { ground: string; ink: string; art: Picture; name: string; slogan: string[]; small: string }

/**
 * Each key serves both the picture and the words, so one new entry supplies both. Drawings get the
 * width and height of their own pane, not of the whole advertisement. Most place things by w but
 * size them by h, so that a wide pane spreads a scene without stretching its objects. Backgrounds
 * often start at -10 and run past the far side to leave no bare edge.
 */
const ADVERTS = {
  adchandler: {
    ground: INK.navy,
    ink: INK.cream,
    name: 'Pell & Daughters',
    slogan: ['Rope, lamps, oilskins', 'and good advice.'],
    small: 'Ships’ chandlers. South quay, north quay, or wave.',
    // The coil is four rings whose radii shrink by 0.055 of the height, from 0.28 to 0.115;
    // strokes of 0.045 leave a thin gap between them. The loose end starts at 0.9, the lowest
    // point of the outer ring (0.62 + 0.28). The glow goes before the lamp so that it shines from
    // behind.
    art: (w, h) =>
      sky(w, h, INK.navy, INK.sea) +
      times(4, i =>
        dot(
          w * 0.34,
          h * 0.62,
          h * (0.28 - i * 0.055),
          'none',
          `stroke="${i % 2 ? INK.cream : INK.sand}" stroke-width="${h * 0.045}"`,
        ),
      ) +
      curve(
        [
          [w * 0.34, h * 0.9],
          [w * 0.6, h * 0.93],
          [w * 0.74, h * 0.84],
        ],
        INK.sand,
        h * 0.045,
      ) +
      glow(w * 0.76, h * 0.46, h * 0.4, INK.gold) +
      box(w * 0.69, h * 0.32, w * 0.14, h * 0.3, INK.gold, 'rx="5"') +
      box(w * 0.67, h * 0.6, w * 0.18, h * 0.06, INK.black) +
      box(w * 0.67, h * 0.27, w * 0.18, h * 0.06, INK.black) +
      curve(
        [
          [w * 0.69, h * 0.27],
          [w * 0.76, h * 0.12],
          [w * 0.83, h * 0.27],
        ],
        INK.black,
        4,
      ),
  },
  adrail: {
    ground: INK.cream,
    ink: INK.night,
    name: 'Wend Valley Railway',
    slogan: ['Eleven stations. No hurry.'],
    small: 'Return to Staithby, 6 florins. Children, trumpets and eggs travel free.',
    // Painted from far to near: sky, peaks, hills, track, train, then the front hill and sheep.
    // The train takes the smaller of two limits, so a low pane doesn't make it too tall: at 400 by
    // 150 the width would allow 288, the height allows 255.
    art: (w, h) =>
      sky(w, h, '#7fa9ae', '#cfd9bf', '#f1dfae') +
      cloud(w * 0.2, h * 0.2, h * 0.14) +
      cloud(w * 0.7, h * 0.14, h * 0.12) +
      peaks(w, h, h * 0.56, h * 0.36, '#728890', '#9cb0ae', 3, 6) +
      hills(w, h, h * 0.62, h * 0.14, '#9aaa6d', 9) +
      hills(w, h, h * 0.76, h * 0.06, INK.moss, 4) +
      box(-10, h * 0.82, w + 20, 7, INK.earth) +
      train(w * 0.42, h * 0.815, Math.min(w * 0.72, h * 1.7), INK.rust) +
      hills(w, h, h * 0.95, h * 0.06, INK.leaf, 12) +
      times(4, i => sheep(w * (0.72 + i * 0.07), h * (0.95 + (i % 2) * 0.03), h * 0.1, i % 2 ? 1 : -1)),
  },
  adtheatre: {
    ground: INK.night,
    ink: INK.cream,
    name: 'The Drowned Parish',
    slogan: ['Tonight, tide allowing.', 'Bring boots.'],
    small: 'The Cellar Theatre, Quay Street',
    // Only each boot's position depends on the width; its outline is measured in heights, so both
    // boots keep their shape. The join is needed because an array added to a string would put
    // commas into the markup.
    art: (w, h) =>
      sky(w, h, INK.night, '#2d5468') +
      water(w, h, h * 0.62, ['#5f98a0', INK.night], 3) +
      [0.38, 0.6]
        .map(
          x =>
            blob(
              [
                [w * x - h * 0.09, h * 0.34],
                [w * x + h * 0.07, h * 0.34],
                [w * x + h * 0.08, h * 0.66],
                [w * x + h * 0.24, h * 0.76],
                [w * x + h * 0.22, h * 0.84],
                [w * x - h * 0.09, h * 0.84],
              ],
              INK.gold,
            ) + box(w * x - h * 0.1, h * 0.32, h * 0.19, h * 0.05, INK.orange),
        )
        .join(''),
  },
  adbikes: {
    ground: INK.gold,
    ink: INK.black,
    name: 'Tamm’s Bicycles',
    slogan: ['Uphill is included.'],
    small: 'Cooper’s Hill, half way up',
    // The slope climbs 0.48 of the height across the pane, and the bicycle is turned by the same
    // angle. The factor 57 turns radians into degrees, near enough: at 300 by 200 the angle is
    // atan(96 / 300), about 18 degrees, negative to lift the right side. The bicycle is drawn at
    // the origin at size 1, so that place, size and turn are all set by the group.
    art: (w, h) =>
      sky(w, h, '#e9c26a', '#f0d9a0') +
      shape(
        [
          [-10, h * 0.98],
          [w + 10, h * 0.5],
          [w + 10, h + 10],
          [-10, h + 10],
        ],
        INK.leaf,
      ) +
      group(
        w * 0.5,
        h * 0.755,
        Math.min(w * 0.62, h * 0.9),
        bicycle(0, 0, 1),
        -Math.atan((h * 0.48) / w) * 57,
      ),
  },
  adtea: {
    ground: INK.leaf,
    ink: INK.cream,
    name: 'Sandoe’s Tea',
    slogan: ['The second cup is the one', 'that you remember.'],
    small: 'In tins, since the flood',
    // Everything hangs on the middle of the width, with offsets in heights. The saucer comes
    // before the cup, and the tea after it so that it lies over the rim. The steam's three curves
    // stand 0.12 of the height apart and sway by a fifth of that to either side.
    art: (w, h) =>
      sky(w, h, INK.leaf, INK.moss) +
      oval(w * 0.5, h * 0.86, h * 0.4, h * 0.06, INK.cream) +
      blob(
        [
          [w * 0.5 - h * 0.27, h * 0.44],
          [w * 0.5 + h * 0.27, h * 0.44],
          [w * 0.5 + h * 0.2, h * 0.78],
          [w * 0.5, h * 0.85],
          [w * 0.5 - h * 0.2, h * 0.78],
        ],
        INK.white,
      ) +
      oval(w * 0.5, h * 0.45, h * 0.25, h * 0.045, INK.orange) +
      curve(
        [
          [w * 0.5 + h * 0.26, h * 0.5],
          [w * 0.5 + h * 0.4, h * 0.53],
          [w * 0.5 + h * 0.22, h * 0.7],
        ],
        INK.white,
        h * 0.04,
      ) +
      times(3, i =>
        curve(
          [
            [w * 0.5 + (i - 1) * h * 0.12, h * 0.36],
            [w * 0.5 + (i - 0.8) * h * 0.12, h * 0.28],
            [w * 0.5 + (i - 1.2) * h * 0.12, h * 0.2],
            [w * 0.5 + (i - 0.9) * h * 0.12, h * 0.1],
          ],
          INK.cream,
          h * 0.02,
          'opacity=".7"',
        ),
      ),
  },
  adlamps: {
    ground: INK.plum,
    ink: INK.cream,
    name: 'Hollis Lamps',
    slogan: ['Leave one on.'],
    small: 'Tallow Lane',
    // The house's windows have the same colour as its walls and so don't show. The gold box,
    // centred on the glow, is the one light in it.
    art: (w, h) =>
      sky(w, h, '#2b1d2b', INK.plum) +
      house(
        w * 0.26,
        h * 0.9,
        w * 0.42,
        h * 0.38,
        { wall: '#3b2837', roof: '#241823', window: '#3b2837' },
        3,
      ) +
      glow(w * 0.6, h * 0.62, h * 0.4, INK.gold) +
      box(w * 0.56, h * 0.57, w * 0.07, h * 0.1, INK.gold) +
      stars(w, h * 0.4, 16, 5),
  },
  adfeed: {
    ground: INK.sand,
    ink: INK.black,
    name: 'Rigg & Rigg',
    slogan: ['Feed merchants.', 'Ask for the other Rigg.'],
    small: 'Staithby market, under the clock',
    // The three sacks end at 0.58 of the width, which keeps the right side free for the two
    // figures. These are alike in pose, coat and hat; besides its place, the second differs only
    // in the final -1.
    art: (w, h) =>
      sky(w, h, INK.sand, INK.cream) +
      box(-10, h * 0.86, w + 20, h, INK.earth) +
      times(
        3,
        i =>
          blob(
            [
              [w * (0.2 + i * 0.13), h * 0.88],
              [w * (0.19 + i * 0.13), h * 0.56],
              [w * (0.25 + i * 0.13), h * 0.48],
              [w * (0.32 + i * 0.13), h * 0.56],
              [w * (0.31 + i * 0.13), h * 0.88],
            ],
            i % 2 ? INK.cream : '#cdb486',
          ) +
          line(
            [
              [w * (0.22 + i * 0.13), h * 0.53],
              [w * (0.29 + i * 0.13), h * 0.53],
            ],
            INK.rust,
            3,
          ),
      ) +
      person(w * 0.7, h * 0.9, h * 0.66, { ...POSES.point, coat: INK.rust, hat: 'cap' }) +
      person(w * 0.86, h * 0.9, h * 0.66, { ...POSES.point, coat: INK.rust, hat: 'cap' }, -1),
  },
  adstoves: {
    ground: INK.brick,
    ink: INK.cream,
    name: 'Holroyd Stoves',
    slogan: ['For schools with one room,', 'and for rooms with one chair.'],
    small: 'Brackenby. Delivered by whoever is going that way.',
    // The flames fit the door: they stand on its lower edge at 0.7 and reach 0.13 of the height to
    // each side, where the door reaches 0.14. The legs start at 0.82, the foot of the stove's
    // body.
    art: (w, h) =>
      sky(w, h, '#4d2219', INK.brick) +
      glow(w * 0.5, h * 0.62, h * 0.6, INK.orange) +
      box(w * 0.5 - h * 0.04, -10, h * 0.08, h * 0.36, INK.black) +
      box(w * 0.5 - h * 0.22, h * 0.32, h * 0.44, h * 0.5, INK.black, 'rx="8"') +
      box(w * 0.5 - h * 0.14, h * 0.46, h * 0.28, h * 0.24, INK.gold, 'rx="5"') +
      times(3, i =>
        blob(
          [
            [w * 0.5 + (i - 1) * h * 0.08 - h * 0.05, h * 0.7],
            [w * 0.5 + (i - 1) * h * 0.08, h * 0.52],
            [w * 0.5 + (i - 1) * h * 0.08 + h * 0.05, h * 0.7],
          ],
          INK.rust,
        ),
      ) +
      line(
        [
          [w * 0.5 - h * 0.18, h * 0.82],
          [w * 0.5 - h * 0.2, h * 0.92],
        ],
        INK.black,
        8,
      ) +
      line(
        [
          [w * 0.5 + h * 0.18, h * 0.82],
          [w * 0.5 + h * 0.2, h * 0.92],
        ],
        INK.black,
        8,
      ),
  },
  adwool: {
    ground: INK.sea,
    ink: INK.cream,
    name: 'Scarrow Knitwear',
    slogan: ['You will be buried in it,', 'but not soon.'],
    small: 'Overcoll, the house with the sheep',
    // Six diamonds, each 0.066 of the height wide, span 0.198 to each side of the middle, just
    // inside the body's 0.2. A seventh, or a larger step, would run over the edge.
    art: (w, h) =>
      sky(w, h, INK.sea, INK.mist) +
      blob(
        [
          [w * 0.5 - h * 0.18, h * 0.22],
          [w * 0.5 + h * 0.18, h * 0.22],
          [w * 0.5 + h * 0.46, h * 0.5],
          [w * 0.5 + h * 0.36, h * 0.62],
          [w * 0.5 + h * 0.2, h * 0.5],
          [w * 0.5 + h * 0.2, h * 0.88],
          [w * 0.5 - h * 0.2, h * 0.88],
          [w * 0.5 - h * 0.2, h * 0.5],
          [w * 0.5 - h * 0.36, h * 0.62],
          [w * 0.5 - h * 0.46, h * 0.5],
        ],
        INK.rust,
      ) +
      times(3, row =>
        times(6, i =>
          shape(
            [
              [w * 0.5 + (i - 3) * h * 0.066, h * (0.46 + row * 0.12)],
              [w * 0.5 + (i - 2.5) * h * 0.066, h * (0.42 + row * 0.12)],
              [w * 0.5 + (i - 2) * h * 0.066, h * (0.46 + row * 0.12)],
              [w * 0.5 + (i - 2.5) * h * 0.066, h * (0.5 + row * 0.12)],
            ],
            row % 2 ? INK.gold : INK.cream,
          ),
        ),
      ),
  },
  adboots: {
    ground: INK.moss,
    ink: INK.white,
    name: 'Amble & Son',
    slogan: ['Bootmakers. We have met', 'your feet’s grandfather.'],
    small: 'Staithby, opposite the other Amble',
    // The sole sticks out 0.01 of the height at heel and toe. The last lace ends at 0.58, where
    // the leg turns into the foot. The index i picks the colour: brick for the first boot, earth
    // for the second.
    art: (w, h) =>
      sky(w, h, INK.moss, '#a3ad6c') +
      [0.36, 0.58]
        .map(
          (x, i) =>
            blob(
              [
                [w * x - h * 0.12, h * 0.24],
                [w * x + h * 0.06, h * 0.24],
                [w * x + h * 0.09, h * 0.58],
                [w * x + h * 0.28, h * 0.68],
                [w * x + h * 0.3, h * 0.8],
                [w * x - h * 0.13, h * 0.8],
              ],
              i ? INK.earth : INK.brick,
            ) +
            box(w * x - h * 0.14, h * 0.8, h * 0.45, h * 0.06, INK.black) +
            times(4, k =>
              line(
                [
                  [w * x, h * (0.32 + k * 0.08)],
                  [w * x + h * 0.09, h * (0.34 + k * 0.08)],
                ],
                INK.cream,
                3,
              ),
            ),
        )
        .join(''),
  },
  adround: {
    ground: INK.rust,
    ink: INK.cream,
    name: 'Up before the gulls?',
    slogan: ['The Tidings is looking', 'for early legs.'],
    small: 'Ask at the back door, from four',
    // The rider comes after the bicycle and has size limits of his own, so changing one without
    // the other shifts him off the saddle or the handlebars. His hands replace those of the
    // sitting pose, which is why they follow the spread.
    art: (w, h) =>
      sky(w, h, '#2d3d50', '#b9785a', '#efc78b') +
      street(-10, h * 0.9, w + 20, h * 0.4, 31) +
      box(-10, h * 0.89, w + 20, h, INK.night) +
      bicycle(w * 0.5, h * 0.97, Math.min(w * 0.5, h * 0.62), INK.gold) +
      person(w * 0.49, h * 0.87, Math.min(w * 0.62, h * 0.72), {
        ...POSES.sit,
        coat: INK.sea,
        hat: 'cap',
        hands: [
          [0.17, 0.16],
          [0.2, 0.17],
        ],
      }) +
      times(3, i => box(w * 0.2 + i * 9, h * 0.3 + i * 15, 22, 14, INK.cream)),
  },
  adlost: {
    ground: INK.slate,
    ink: INK.cream,
    name: 'Lost something?',
    slogan: ['Central Station,', 'platform one.'],
    small: 'Ask for the tuba.',
    // The shelves lie at 0.5 and 0.9 of the height, and the things are placed by those same two
    // numbers. Move a shelf and whatever stands on it must move as well.
    art: (w, h) =>
      sky(w, h, '#6f7f86', INK.slate) +
      times(2, i => box(w * 0.08, h * (0.5 + i * 0.4), w * 0.84, h * 0.035, INK.earth)) +
      horn(w * 0.28, h * 0.5, h * 0.36) +
      fiddle(w * 0.62, h * 0.5, h * 0.34, 0, INK.brick) +
      line(
        [
          [w * 0.8, h * 0.5],
          [w * 0.8, h * 0.2],
        ],
        INK.black,
        4,
      ) +
      blob(
        [
          [w * 0.77, h * 0.44],
          [w * 0.8, h * 0.16],
          [w * 0.83, h * 0.44],
        ],
        INK.plum,
      ) +
      bookPile(w * 0.28, h * 0.9, h * 0.26, 3, 4) +
      dot(w * 0.6, h * 0.8, h * 0.09, INK.gold) +
      blob(
        [
          [w * 0.72, h * 0.9],
          [w * 0.73, h * 0.74],
          [w * 0.86, h * 0.74],
          [w * 0.88, h * 0.9],
        ],
        INK.rust,
      ),
  },
  adram: {
    ground: INK.pine,
    ink: INK.cream,
    name: 'The Ram, Brackenby',
    slogan: ['Stamps, soup', 'and argument.'],
    small: 'Open when the light is on',
    // The horn is a separate curve over the sheep, placed by hand to meet its head; it doesn't
    // follow when the sheep is moved or resized.
    art: (w, h) =>
      sky(w, h, INK.pine, INK.leaf) +
      line(
        [
          [w * 0.3, h * 0.08],
          [w * 0.7, h * 0.08],
        ],
        INK.black,
        6,
      ) +
      box(w * 0.5 - h * 0.3, h * 0.14, h * 0.6, h * 0.72, INK.cream, 'rx="8"') +
      sheep(w * 0.5 - h * 0.04, h * 0.74, h * 0.44, 1, INK.sand) +
      curve(
        [
          [w * 0.5 + h * 0.1, h * 0.46],
          [w * 0.5 + h * 0.02, h * 0.36],
          [w * 0.5 + h * 0.14, h * 0.32],
          [w * 0.5 + h * 0.17, h * 0.42],
        ],
        INK.earth,
        h * 0.03,
      ),
  },
  adpass: {
    ground: INK.night,
    ink: INK.cream,
    name: 'The hut on Scarrow Pass',
    slogan: ['The lamp is lit. There is soup.'],
    small: 'Eleven bunks, no charge, from tonight until the first lark',
    // The pines stop at 0.42 of the width, short of the hut. The glow comes before the hut, to
    // shine around it, and the snow comes last, to fall in front of everything.
    art: (w, h) =>
      sky(w, h, INK.night, '#3a566f') +
      stars(w, h * 0.5, 60, 5) +
      peaks(w, h, h * 0.8, h * 0.6, '#40576d', '#6a8298', 4, 5) +
      hills(w, h, h * 0.86, h * 0.06, INK.snow, 3) +
      times(7, i => pine(w * (0.06 + i * 0.06), h * 0.92, h * 0.2, '#1f3242')) +
      glow(w * 0.66, h * 0.76, h * 0.4, INK.gold) +
      house(
        w * 0.6,
        h * 0.86,
        h * 0.3,
        h * 0.13,
        { wall: INK.earth, roof: INK.snow, floors: 1, bays: 3 },
        5,
      ) +
      snowfall(w, h, 60, 3),
  },
} satisfies Record<string, Advert>

/**
 * The names stay exact because ADVERTS is checked with satisfies; a Record<string, Advert>
 * annotation would widen this to string, and a misspelt name would pass the compiler.
 */
type AdvertName = keyof typeof ADVERTS

/** Where the drawing and the words go. */
function partsOf(w: number, h: number) {
  // At 300 by 200 the ratio is 1.5, so the drawing takes the left 138 and the words the other 162.
  // At 280 by 200 it is 1.4, so the drawing takes the upper 112 and the words the 88 below. A
  // ratio of exactly 1.45 still stacks them.
  const isWide = w > h * 1.45
  // In both layouts the shares add up to 1, so the two areas meet without gap or overlap. The
  // const tuples let callers destructure four definite numbers.
  return isWide
    ? { art: [0, 0, w * 0.46, h] as const, words: [w * 0.46, 0, w * 0.54, h] as const }
    : { art: [0, 0, w, h * 0.56] as const, words: [0, h * 0.56, w, h * 0.44] as const }
}

/**
 * Takes the advertisement first and the size later, so the layout is chosen anew for each size at
 * which the picture is drawn.
 */
const pictureOf =
  ({ ground, ink, art }: Advert): Picture =>
  (w, h) => {
    const [x, y, width, height] = partsOf(w, h).art
    const [left, top, across, down] = partsOf(w, h).words
    // The ground goes first and covers the whole area, with 10 to spare on each side. The frame, 9
    // inside the words' area, has no fill. No text is drawn here, so the result of advertWords has
    // to lie on top of this picture or the ground would hide it.
    return (
      box(-10, -10, w + 20, h + 20, ground) +
      pane(x, y, width, height, art) +
      box(
        left + 9,
        top + 9,
        across - 18,
        down - 18,
        'none',
        `stroke="${ink}" stroke-width="1.6" opacity=".7"`,
      )
    )
  }

export const advertPictures: Record<string, Picture> = Object.fromEntries(
  Object.entries(ADVERTS).map(([name, advert]) => [name, pictureOf(advert)]),
)

/**
 * The returned function must get the same width and height as the picture. Both work out their
 * areas with partsOf, and different sizes could put the words outside the frame or even on the
 * drawing.
 */
export function advertWords(name: AdvertName): (w: number, h: number) => string {
  const { ink, name: title, slogan, small } = ADVERTS[name]
  return (w, h) => {
    const [left, top, width, height] = partsOf(w, h).words
    const middle = left + width / 2
    // This leaves 23 on each side, which is 14 clear of the frame.
    const room = width - 46
    // All lines of the slogan share one size, so the longest decides. Length is counted in
    // characters, not measured: of the stove slogan's lines, 29 beats 26. On a tie the earlier
    // line stays.
    const longest = slogan.reduce((long, text) => (text.length > long.length ? text : long), '')
    // These are first sizes, fitted mainly to the width; whether they fit together in height is
    // settled below. The minimum of 9 for the small print holds only until then, as the squeeze
    // may take it lower.
    const sizes = {
      title: fitting(title, room, height * 0.26, 0.5),
      slogan: fitting(longest, room, height * 0.13, 0.44),
      small: Math.max(9, fitting(small, room, 13, 0.52)),
    }
    // A function rather than a value, because it is needed before and after the sizes change. With
    // a title of 40, two slogan lines of 20 and small print of 10 it gives 44 + 50 + 20 = 114.
    const heightOf = () => sizes.title * 1.1 + slogan.length * sizes.slogan * 1.25 + sizes.small * 2
    // Keeps 17 free above and below, and never enlarges. In an area 130 high, 96 / 114 shrinks the
    // sizes to about 0.84. The block's height is proportional to the sizes, so one pass is enough.
    const squeeze = Math.min(1, (height - 34) / heightOf())
    for (const part of ['title', 'slogan', 'small'] as const) sizes[part] *= squeeze
    // Has to be taken after the squeeze, or the block would be centred by its old height.
    const total = heightOf()
    // Centres the block, then goes down by most of the title's size, since y is where the text is
    // set and not its upper edge. With the sizes above, unsqueezed in an area 200 high with top at
    // 0, that is 43 + 34 = 77.
    let y = top + (height - total) / 2 + sizes.title * 0.85
    const heading = label(middle, y, title, sizes.title, { face: 'head', anchor: 'middle', color: ink })
    // From here y belongs to the first slogan line: 77 + 14 + 20 = 111 in the same example.
    y += sizes.title * 0.35 + sizes.slogan
    const lines = slogan
      .map((text, i) =>
        label(middle, y + i * sizes.slogan * 1.25, text, sizes.slogan, {
          face: 'headItalic',
          anchor: 'middle',
          color: ink,
        }),
      )
      .join('')
    // Moves past the remaining slogan lines and on to the small print: 111 + 25 + 22 = 158. A
    // slogan of one line adds nothing for the first part. The slogan labels are already built by
    // now, so changing y doesn't affect them.
    y += (slogan.length - 1) * sizes.slogan * 1.25 + sizes.small * 2.2
    return heading + lines + label(middle, y, small, sizes.small, { anchor: 'middle', color: ink })
  }
}
