/** Maps: each is a drawing, and the names that stand in it. */

import { eel, sheep } from '../drawing/animals.ts'
import {
  blob,
  box,
  curve,
  dot,
  INK,
  line,
  oval,
  type Picture,
  type Point,
  randomFrom,
  shaded,
  shape,
  times,
} from '../drawing/brush.ts'
import { bridgeLeaf, church, house, lighthouseTower, stoneBridge, street } from '../drawing/buildings.ts'
import { POSES, person } from '../drawing/people.ts'
import {
  bareTree,
  birds,
  cloud,
  grass,
  hills,
  peaks,
  pine,
  roundTree,
  sky,
  sun,
  water,
} from '../drawing/scenery.ts'
import { barge, rowingBoat, sailingBoat, train } from '../drawing/vehicles.ts'
import { label, labels } from './label.ts'

/** Where the river runs, in parts of the width and the height. */
const RIVER: Point[] = [
  [0.035, 0.3],
  [0.06, 0.36],
  [0.085, 0.44],
  [0.105, 0.62],
  [0.15, 0.66],
  [0.2, 0.6],
  [0.25, 0.66],
  [0.3, 0.74],
  [0.345, 0.68],
  [0.39, 0.74],
  [0.43, 0.83],
  [0.47, 0.76],
  [0.51, 0.72],
  [0.55, 0.8],
  [0.59, 0.86],
  [0.64, 0.78],
  [0.69, 0.74],
  [0.74, 0.8],
  [0.8, 0.78],
  [0.86, 0.74],
  [0.93, 0.75],
]

/**
 * x and y are parts of the width and height and mark where the words stand, above the river. The
 * panorama has its own numbers for the buildings and falls, so a place that moves must be changed
 * in both.
 */
const STATIONS: [x: number, y: number, name: string, miles: string, about: string][] = [
  [0.033, 0.17, 'The spring', 'mile 0', 'under a boot'],
  [0.112, 0.24, 'Skell Force', 'mile 6', 'ninety feet, all at once'],
  [0.205, 0.44, 'Hob’s Bridge', 'mile 19', 'touch the bump'],
  [0.315, 0.47, 'Staithby', 'mile 34', 'wool, paper, market'],
  [0.447, 0.47, 'Long Reach', 'mile 58', 'the Otter inn'],
  [0.552, 0.43, 'Great Marl', 'mile 79', 'glass and eels'],
  [0.69, 0.49, 'Saltfold', 'mile 118', 'the tide turns back here'],
  [0.878, 0.44, 'Port Ellory', 'mile 140', 'mind the bridge'],
]

export const riverPanorama: Picture = (w, h) => {
  // Scaled once, then cut into three stretches that widen toward the sea. The cuts share two
  // points, such as 3 and 4 for the first pair, so no gap opens where the width changes. At a
  // height of 500 the river is 9, 14 and then 21 wide, on a pale bank of 31.
  const run = RIVER.map(([x, y]): Point => [x * w, y * h])
  // Painted from back to front. The sea comes before the river, so that the river runs out over
  // it, and the rock comes before the lighthouse that stands on it. Shapes at the border reach
  // beyond the picture, to 1.05 of the width or 1.1 of the height, to keep their edges out of
  // sight.
  return (
    sky(w, h, '#86a9b2', '#cfd8c4', '#eedfb4') +
    sun(w * 0.72, h * 0.2, h * 0.07, INK.white) +
    times(7, i => cloud(w * (0.2 + i * 0.12), h * (0.1 + (i % 3) * 0.06), h * (0.09 + (i % 2) * 0.03))) +
    peaks(w * 0.3, h, h * 0.6, h * 0.5, '#6f858d', '#9cadab', 4, 5) +
    hills(w, h, h * 0.58, h * 0.1, '#9fae86', 21, 13) +
    hills(w, h, h * 0.66, h * 0.08, '#8b9f5f', 33, 11) +
    shaded([INK.sea, INK.navy], fill =>
      blob(
        [
          [w * 0.9, h * 0.58],
          [w * 1.05, h * 0.56],
          [w * 1.05, h * 1.1],
          [w * 0.8, h * 1.1],
          [w * 0.86, h * 0.84],
        ],
        fill,
      ),
    ) +
    times(24, i =>
      line(
        [
          [w * (0.91 + (i % 4) * 0.022), h * (0.64 + i * 0.015)],
          [w * (0.92 + (i % 4) * 0.022), h * (0.64 + i * 0.015)],
        ],
        INK.white,
        2,
        'opacity=".5"',
      ),
    ) +
    curve(run, '#f0e6c6', h * 0.062) +
    curve(run.slice(0, 5), INK.sea, h * 0.018) +
    curve(run.slice(3, 11), INK.sea, h * 0.028) +
    curve(run.slice(9), INK.sea, h * 0.042) +
    blob(
      [
        [w * 0.098, h * 0.44],
        [w * 0.112, h * 0.44],
        [w * 0.116, h * 0.63],
        [w * 0.096, h * 0.63],
      ],
      INK.white,
    ) +
    times(12, i => pine(w * (0.045 + i * 0.014), h * (0.78 + (i % 3) * 0.05), h * 0.12)) +
    person(w * 0.024, h * 0.4, h * 0.1, { ...POSES.point, coat: INK.rust, hat: 'brim' }) +
    sheep(w * 0.056, h * 0.56, h * 0.05) +
    sheep(w * 0.075, h * 0.6, h * 0.05, -1) +
    sheep(w * 0.04, h * 0.64, h * 0.055) +
    stoneBridge(w * 0.185, h * 0.64, h * 0.17, 1, INK.stone, '#8b9f5f') +
    roundTree(w * 0.175, h * 0.82, h * 0.16) +
    roundTree(w * 0.255, h * 0.9, h * 0.18) +
    times(6, i =>
      house(
        w * (0.288 + i * 0.0105),
        h * (0.64 + (i % 2) * 0.012),
        w * 0.01,
        h * 0.06,
        { wall: i % 2 ? INK.cream : INK.sand, roof: INK.brick },
        i,
      ),
    ) +
    church(w * 0.345, h * 0.62, h * 0.13) +
    train(w * 0.39, h * 0.635, h * 0.24) +
    house(w * 0.44, h * 0.73, w * 0.02, h * 0.06, { wall: INK.cream, roof: INK.leaf }, 3) +
    rowingBoat(w * 0.405, h * 0.82, h * 0.09, INK.rust, 2) +
    times(5, i => bareTree(w * (0.47 + i * 0.012), h * (0.92 + (i % 2) * 0.03), h * 0.13, INK.leaf, i)) +
    times(
      4,
      i =>
        box(w * (0.53 + i * 0.012), h * 0.62, w * 0.009, h * 0.1, INK.brick) +
        box(w * (0.533 + i * 0.012), h * 0.52, w * 0.003, h * 0.12, INK.rust) +
        dot(w * (0.537 + i * 0.012), h * 0.5, h * 0.014, INK.white, 'opacity=".7"'),
    ) +
    times(3, i => eel(w * (0.575 + i * 0.03), h * (0.93 - (i % 2) * 0.05), w * 0.03)) +
    church(w * 0.68, h * 0.72, h * 0.15, INK.cream, INK.brick) +
    times(3, i =>
      house(w * (0.7 + i * 0.012), h * 0.73, w * 0.011, h * 0.05, { wall: INK.cream, roof: INK.slate }, i),
    ) +
    barge(w * 0.75, h * 0.795, h * 0.16) +
    grass(w * 0.88, h * 0.93, h * 0.08, INK.leaf, 4, 260) +
    street(w * 0.805, h * 0.7, w * 0.045, h * 0.13, 4) +
    street(w * 0.9, h * 0.69, w * 0.035, h * 0.12, 8) +
    bridgeLeaf(w * 0.858, h * 0.72, h * 0.1, 1) +
    bridgeLeaf(w * 0.902, h * 0.72, h * 0.1, -1) +
    blob(
      [
        [w * 0.955, h * 0.64],
        [w * 0.97, h * 0.6],
        [w * 0.985, h * 0.64],
      ],
      INK.slate,
    ) +
    lighthouseTower(w * 0.97, h * 0.62, h * 0.2) +
    sailingBoat(w * 0.945, h * 0.84, h * 0.13) +
    sailingBoat(w * 0.975, h * 0.94, h * 0.16, INK.rust) +
    birds(w * 0.93, h * 0.4, h * 0.03, 7)
  )
}

export function riverNames(width: number, height: number): string {
  // The three lines of a station are placed and scaled by this one size. At a width of 1200 it is
  // 10: the miles stand 22 above the point, the name 9.5 above and the remark 1 below. The limit
  // of 19 is reached at a width of 2280.
  const size = Math.min(19, width / 120)
  return STATIONS.map(([x, y, name, miles, about], i) => {
    // The first station lies at 0.033 of the width, too near the edge for centred words. It starts
    // at a fixed 10 instead, and its x is not used for the text.
    const anchor = i === 0 ? 'start' : 'middle'
    const left = i === 0 ? 10 : x * width
    return (
      label(left, y * height - size * 2.2, miles, size * 0.68, {
        face: 'sansBold',
        anchor,
        color: INK.brick,
      }) +
      label(left, y * height - size * 0.95, name, size * 1.25, { face: 'head', anchor }) +
      label(left, y * height + size * 0.1, about, size * 0.72, { anchor })
    )
  }).join('')
}

/**
 * A new kind needs its own entry in the table that closes outlookSign.
 */
type Outlook = 'sun' | 'cloud' | 'rain' | 'snow' | 'wind'

/**
 * Builds the parts as strings around the centre (x, y) and returns the combination for one kind.
 * Building a part draws nothing by itself, so it does no harm that a sun also prepares a cloud.
 */
function outlookSign(kind: Outlook, x: number, y: number, size: number): string {
  // White for dry weather, a greyer tone when rain or snow falls from it.
  const puff = cloud(x, y, size * 0.5, kind === 'cloud' || kind === 'wind' ? INK.white : '#e4e8e6', 1)
  // The choice between flakes and streaks is made here, which is why rain and snow look alike in
  // the table below. Flakes alternate between two heights, 0.36 and 0.51 of the size below the
  // centre; streaks lean to the left as they fall.
  const drops = times(4, i =>
    kind === 'snow'
      ? dot(x - size * 0.36 + i * size * 0.24, y + size * (0.36 + (i % 2) * 0.15), size * 0.06, INK.white)
      : line(
          [
            [x - size * 0.34 + i * size * 0.24, y + size * 0.26],
            [x - size * 0.42 + i * size * 0.24, y + size * 0.52],
          ],
          INK.navy,
          size * 0.07,
        ),
  )
  // 0.785 is about an eighth of a full turn in radians, so eight rays close the circle. At a size
  // of 50 the disc has a radius of 17 and the rays run from 23 to 31, which leaves a ring of air
  // between them.
  const rays = times(8, i =>
    line(
      [
        [x + Math.cos(i * 0.785) * size * 0.46, y + Math.sin(i * 0.785) * size * 0.46],
        [x + Math.cos(i * 0.785) * size * 0.62, y + Math.sin(i * 0.785) * size * 0.62],
      ],
      INK.gold,
      size * 0.08,
    ),
  )
  // Each gust lies 0.14 of the size lower than the one before and reaches 0.1 further right. The
  // raised middle point gives the bend.
  const gusts = times(3, i =>
    curve(
      [
        [x - size * 0.5, y + size * (0.3 + i * 0.14)],
        [x, y + size * (0.24 + i * 0.14)],
        [x + size * (0.4 + i * 0.1), y + size * (0.3 + i * 0.14)],
      ],
      INK.navy,
      size * 0.05,
    ),
  )
  return {
    sun: rays + dot(x, y, size * 0.34, INK.gold),
    cloud: puff,
    rain: puff + drops,
    snow: puff + drops,
    wind: puff + gusts,
  }[kind]
}

/**
 * x and y are parts of the width and height. The sign is drawn above that point and the name and
 * degrees below it, by separate functions that read the same list.
 */
type Town = [x: number, y: number, name: string, kind: Outlook, degrees: number]

/**
 * Staithby stands in NORTH as well, with the same weather and degrees, so a change here belongs
 * there too.
 */
const COUNTRY: Town[] = [
  [0.34, 0.7, 'Port Ellory', 'sun', 14],
  [0.5, 0.85, 'Tolver', 'sun', 16],
  [0.62, 0.6, 'Great Marl', 'cloud', 13],
  [0.84, 0.7, 'Dunmallow', 'cloud', 11],
  [0.56, 0.36, 'Staithby', 'rain', 10],
  [0.8, 0.3, 'High Scarrows', 'snow', 3],
  [0.13, 0.42, 'Ostmer', 'wind', 12],
]

/**
 * The green land is laid slightly inside the sand, and the strip left over is the beach. A snow
 * cap takes the top third of its peak: the slope falls 0.12 over 0.03, so 0.04 down it is 0.01
 * out, just where the cap's corners lie. In a picture of 400 by 300, Staithby's sign is 30 in size
 * and centred at (224, 82.5).
 */
export const countryWeather: Picture = (w, h) =>
  water(w, h, 0, ['#7fb0b4', '#4f8894'], 3) +
  blob(
    [
      [w * 0.3, h * 1.1],
      [w * 0.27, h * 0.82],
      [w * 0.34, h * 0.62],
      [w * 0.3, h * 0.46],
      [w * 0.42, h * 0.3],
      [w * 0.46, h * 0.12],
      [w * 0.66, h * 0.04],
      [w * 1.1, -h * 0.1],
      [w * 1.1, h * 1.1],
    ],
    '#e9d8a6',
  ) +
  blob(
    [
      [w * 0.33, h * 1.1],
      [w * 0.31, h * 0.82],
      [w * 0.38, h * 0.64],
      [w * 0.36, h * 0.47],
      [w * 0.47, h * 0.32],
      [w * 0.5, h * 0.15],
      [w * 0.68, h * 0.08],
      [w * 1.1, -h * 0.04],
      [w * 1.1, h * 1.1],
    ],
    '#a9b67c',
  ) +
  blob(
    [
      [w * 0.62, h * 0.3],
      [w * 0.72, h * 0.1],
      [w * 1.1, h * 0.04],
      [w * 1.1, h * 0.48],
      [w * 0.78, h * 0.46],
    ],
    '#8d9b6b',
  ) +
  times(
    5,
    i =>
      shape(
        [
          [w * (0.7 + i * 0.06), h * (0.26 - (i % 2) * 0.04)],
          [w * (0.73 + i * 0.06), h * (0.14 - (i % 2) * 0.04)],
          [w * (0.76 + i * 0.06), h * (0.26 - (i % 2) * 0.04)],
        ],
        INK.slate,
      ) +
      shape(
        [
          [w * (0.72 + i * 0.06), h * (0.18 - (i % 2) * 0.04)],
          [w * (0.73 + i * 0.06), h * (0.14 - (i % 2) * 0.04)],
          [w * (0.74 + i * 0.06), h * (0.18 - (i % 2) * 0.04)],
        ],
        INK.white,
      ),
  ) +
  times(5, i => oval(w * (0.08 + (i % 3) * 0.05), h * (0.5 + i * 0.045), w * 0.022, h * 0.02, '#a9b67c')) +
  curve(
    [
      [w * 0.8, h * 0.28],
      [w * 0.62, h * 0.42],
      [w * 0.6, h * 0.55],
      [w * 0.46, h * 0.62],
      [w * 0.35, h * 0.74],
    ],
    INK.sea,
    5,
  ) +
  COUNTRY.map(([x, y, , kind]) =>
    outlookSign(kind, x * w, y * h - Math.min(w, h) * 0.085, Math.min(w, h) * 0.1),
  ).join('')

/**
 * The places climb from left to right as y falls from 0.62 to 0.24, along with the slopes in
 * northWeather. A change to those slopes may leave a name off its ground.
 */
const NORTH: Town[] = [
  [0.1, 0.62, 'Lowmoss', 'rain', 8],
  [0.3, 0.56, 'Staithby', 'rain', 10],
  [0.5, 0.47, 'Brackenby', 'cloud', 8],
  [0.68, 0.38, 'Overcoll', 'snow', 4],
  [0.88, 0.24, 'Scarrow Pass', 'snow', -2],
]

/**
 * The houses follow the rising ground by a square: the first stands at 0.92 of the height, the
 * ninth at 0.92 - 0.79 * 0.24, about 0.73. The hills run 20 beyond the sides and the foot. The
 * signs come last, so that no slope covers them.
 */
export const northWeather: Picture = (w, h) =>
  sky(w, h, '#5f7c8d', '#a9bcbd', '#dedfcf') +
  peaks(w, h, h * 0.74, h * 0.6, '#5e7380', '#8ba0a8', 6, 6) +
  blob(
    [
      [-20, h * 0.86],
      [w * 0.3, h * 0.78],
      [w * 0.6, h * 0.66],
      [w + 20, h * 0.42],
      [w + 20, h + 20],
      [-20, h + 20],
    ],
    '#8b9a68',
  ) +
  blob(
    [
      [-20, h * 0.96],
      [w * 0.4, h * 0.92],
      [w * 0.7, h * 0.82],
      [w + 20, h * 0.66],
      [w + 20, h + 20],
      [-20, h + 20],
    ],
    INK.leaf,
  ) +
  times(9, i =>
    house(
      w * (0.04 + i * 0.1),
      h * (0.92 - (i / 9) ** 2 * 0.24),
      w * 0.022,
      h * 0.06,
      { wall: INK.cream, roof: INK.slate },
      i,
    ),
  ) +
  NORTH.map(([x, y, , kind]) =>
    outlookSign(kind, x * w, (y - 0.02) * h - h * 0.12, Math.min(w * 0.08, h * 0.2)),
  ).join('')

/**
 * Takes the list and colour first and returns the function that sets the words for a given size,
 * so both weather maps share one layout.
 */
const townNames = (towns: Town[], color: string) => (width: number, height: number) => {
  // The smallest limit wins. At 400 by 300 it is 13.3, so a name stands about 15 below its point
  // and the degrees about 35 below. The hyphen of a negative number is replaced by a true minus
  // sign: -2 becomes −2°.
  const size = Math.min(width / 30, height / 18, 17)
  return towns
    .map(
      ([x, y, name, , degrees]) =>
        label(x * width, y * height + size * 1.1, name, size * 0.82, { anchor: 'middle', color }) +
        label(x * width, y * height + size * 2.6, `${degrees}°`.replace('-', '−'), size * 1.45, {
          face: 'sansBold',
          anchor: 'middle',
          color,
        }),
    )
    .join('')
}

export const countryTowns = townNames(COUNTRY, '#16130f')
/**
 * White, because these names lie over the hills, while the country map has pale land and takes
 * dark words.
 */
export const northTowns = townNames(NORTH, INK.white)

/** Height lines and a dotted way, for the two small walking maps. */
function contourMap(seed: number, way: Point[], more: Picture): Picture {
  return (w, h) => {
    // Made anew inside the returned function, so that each drawing starts from the seed again and
    // the ground keeps its form. The order of the calls counts too: one more call before the rings
    // would reshape them.
    const random = randomFrom(seed)
    // The summit, to the right of the middle and in the upper part. The rings below share it as
    // their centre.
    const [x, y] = [random(0.6, 0.75) * w, random(0.25, 0.4) * h]
    // Seven rings go from the largest to the smallest, since each covers the middle of the one
    // before; their reach shrinks from 0.62 to 0.11 of the width. Nine points, 0.698 radians
    // apart, make one turn. The list of colours needs an entry for each ring. The extra drawing
    // comes next and the dotted way last, so that nothing hides it.
    return (
      sky(w, h, '#e9e2c8', '#dfe0c0') +
      times(7, i =>
        blob(
          Array.from(
            { length: 9 },
            (_, k): Point => [
              x + Math.cos(k * 0.698) * w * (0.62 - i * 0.085) * random(0.86, 1.1),
              y + Math.sin(k * 0.698) * h * (0.72 - i * 0.1) * random(0.86, 1.1),
            ],
          ),
          ['#d5d9b2', '#c8cfa2', '#bac491', '#b3b98c', '#bdb592', '#cfc6ab', '#efece0'][i] as string,
          'stroke="#9a9370" stroke-width="1.2"',
        ),
      ) +
      more(w, h) +
      curve(
        way.map(([px, py]): Point => [px * w, py * h]),
        INK.brick,
        4,
        'stroke-dasharray="1 10"',
      )
    )
  }
}

/**
 * A round walk: it ends at (0.15, 0.86), close to where it began, beside the bridge that
 * walkGround draws.
 */
const WALK: Point[] = [
  [0.14, 0.84],
  [0.22, 0.62],
  [0.36, 0.5],
  [0.42, 0.3],
  [0.55, 0.2],
  [0.72, 0.34],
  [0.7, 0.56],
  [0.52, 0.7],
  [0.36, 0.82],
  [0.15, 0.86],
]
/**
 * The stream runs from above the top edge to beyond the left one, and the dotted way crosses over
 * it. The six pines stand in two rows of three.
 */
export const walkGround = contourMap(
  5,
  WALK,
  (w, h) =>
    curve(
      [
        [w * 0.56, -10],
        [w * 0.5, h * 0.16],
        [w * 0.36, h * 0.32],
        [w * 0.3, h * 0.52],
        [w * 0.12, h * 0.74],
        [-10, h * 0.82],
      ],
      INK.sea,
      8,
    ) +
    stoneBridge(w * 0.08, h * 0.83, w * 0.12, 1, INK.stone, INK.sea) +
    times(6, i => pine(w * (0.78 + (i % 3) * 0.06), h * (0.78 + Math.floor(i / 3) * 0.09), h * 0.1)),
)
/**
 * The names have fixed places, while the hill depends on the seed in walkGround, so another seed
 * calls for a look at these numbers. The rows mix text and numbers, so their types are lost and
 * String and Number restore them.
 */
export const walkNames = (w: number, h: number) =>
  [
    ['Hob’s Bridge', 0.2, 0.95],
    ['Last mill', 0.05, 0.56],
    ['Stepping stones', 0.4, 0.42],
    ['Skell Force', 0.6, 0.14],
    ['The Shoulder', 0.72, 0.5],
    ['The Fleece (steam)', 0.42, 0.8],
  ]
    .map(([name, x, y]) =>
      label(Number(x) * w, Number(y) * h, String(name), Math.min(13, w / 26), { face: 'sansBold' }),
    )
    .join('')

/**
 * Unlike WALK, this way crosses from side to side. Its ends lie just above the names Overcoll and
 * Tarnhead, and it passes near the hut in the middle.
 */
const PASS: Point[] = [
  [0.04, 0.86],
  [0.2, 0.7],
  [0.3, 0.74],
  [0.42, 0.5],
  [0.55, 0.42],
  [0.66, 0.54],
  [0.8, 0.44],
  [0.96, 0.62],
]
export const passGround = contourMap(9, PASS, (w, h) =>
  house(w * 0.5, h * 0.42, w * 0.09, h * 0.08, { wall: INK.earth, roof: INK.rust, floors: 1, bays: 2 }, 2),
)
export const passNames = (w: number, h: number) => {
  // The limit of 13 is reached at a width of 260. At 200 the size is 10, and the height of the hut
  // is set at 9, 13 below its name.
  const size = Math.min(13, w / 20)
  return (
    labels(w * 0.03, h * 0.95, ['Overcoll'], size, { face: 'sansBold' }) +
    labels(w * 0.97, h * 0.74, ['Tarnhead'], size, { face: 'sansBold', anchor: 'end' }) +
    labels(w * 0.55, h * 0.52, ['The hut'], size, { face: 'sansBold', anchor: 'middle' }) +
    labels(w * 0.55, h * 0.52 + size * 1.3, ['900 m'], size * 0.9, { anchor: 'middle' })
  )
}
