/** Pictures of the northern valleys: hills, snow and sheep. */

import { dog, goat, hare, sheep } from '../drawing/animals.ts'
import {
  blob,
  box,
  curve,
  dot,
  glow,
  INK,
  line,
  oval,
  type Picture,
  randomFrom,
  shaded,
  shape,
  times,
} from '../drawing/brush.ts'
import { church, house } from '../drawing/buildings.ts'
import { crowd, POSES, person, SKINS } from '../drawing/people.ts'
import {
  bareTree,
  cloud,
  grass,
  hills,
  peaks,
  pine,
  rain,
  sky,
  snowfall,
  stars,
  sun,
} from '../drawing/scenery.ts'
import { fiddle } from '../drawing/things.ts'
import { bus, car } from '../drawing/vehicles.ts'

/**
 * Builds valley scenes as strings of SVG markup, one function per scene, each taking the width and
 * height of its sheet. A scene joins its pieces with plus, and SVG paints in document order, so
 * the sky comes first and whatever must stay in view comes late. Positions are mostly fractions of
 * w and h, while figures mostly take their size from h, so they keep their proportions when the
 * sheet gets wider. The scenes share no state, and those that need chance make their own generator
 * inside the call. The satisfies check tests each entry as a Picture but keeps the exact keys in
 * the type.
 */
export const northPictures = {
  sheepRoad(w, h) {
    // Made anew in each call from the same number, so one drawing does not carry on the sequence
    // of another. The flock takes its draws in a fixed order, and an extra draw in the middle
    // would move the sheep after it.
    const random = randomFrom(6)
    return (
      sky(w, h, '#7fa0ab', '#c9d2c3', '#eed9a9') +
      cloud(w * 0.2, h * 0.12, h * 0.12) +
      peaks(w, h, h * 0.5, h * 0.38, '#6d8287', '#93a39f', 5, 5) +
      hills(w, h, h * 0.56, h * 0.14, '#8f9c5e', 8) +
      hills(w, h, h * 0.68, h * 0.1, INK.moss, 3) +
      shaded(['#c9b58e', '#a48f6c'], fill =>
        shape(
          [
            [w * 0.46, h * 0.5],
            [w * 0.52, h * 0.5],
            [w * 0.78, h * 0.66],
            [w * 1.05, h * 1.05],
            [-w * 0.05, h * 1.05],
            [w * 0.3, h * 0.68],
          ],
          fill,
        ),
      ) +
      times(46, i => {
        // Runs from 0 for the farthest sheep to 45/46, about 0.98, for the nearest.
        const depth = i / 46
        // Goes down the sheet from 0.53h to about 0.94h. Since y grows with i, nearer sheep are
        // painted over farther ones without any sorting.
        const y = h * (0.53 + depth * 0.42)
        // The flock widens with the road: a sheep strays at most 3% of the width from the middle
        // at the far end and about 46% at the near end, while its size grows from 0.035h to about
        // 0.19h. The draws are taken in argument order: place, then facing, then coat, where a
        // value below 0.1 picks the darker one.
        return sheep(
          w * 0.5 + random(-1, 1) * w * (0.03 + depth * 0.44),
          y,
          h * (0.035 + depth * 0.16),
          random() < 0.5 ? 1 : -1,
          random() < 0.1 ? INK.earth : INK.cream,
        )
      }) +
      car(w * 0.36, h * 0.84, h * 0.34) +
      sheep(w * 0.22, h * 0.97, h * 0.22) +
      sheep(w * 0.5, h * 0.98, h * 0.21, -1) +
      sheep(w * 0.66, h * 0.99, h * 0.22) +
      person(
        w * 0.84,
        h * 0.93,
        h * 0.4,
        { ...POSES.point, coat: INK.rust, hat: 'brim', skirt: true, hatColor: INK.earth },
        -1,
      ) +
      dog(w * 0.94, h * 0.96, h * 0.16, INK.black, -1)
    )
  },

  // The nine figures stand on one line and grow from 0.2h to about 0.34h towards the right.
  // Remainders of i vary them: 1 and 5 cheer, 0, 3 and 6 wear wool hats, and 1, 4 and 7 wear
  // skirts, so hat and skirt do not meet. Coat and skin both repeat after five, but hair
  // alternates, so figure 5 has the coat of figure 0 with black hair instead of gold. The string
  // casts only satisfy the checker: the remainder must stay within the length of each list.
  school: (w, h) =>
    sky(w, h, '#9fbcc0', '#efe2bd') +
    hills(w, h, h * 0.56, h * 0.26, '#93a177', 12) +
    house(w * 0.18, h * 0.8, w * 0.46, h * 0.34, { wall: INK.stone, roof: INK.slate }, 3) +
    box(w * 0.38, h * 0.16, w * 0.06, h * 0.11, INK.brick) +
    dot(w * 0.41, h * 0.215, w * 0.016, INK.gold) +
    hills(w, h, h * 0.84, h * 0.04, INK.moss, 4) +
    times(9, i =>
      person(w * (0.1 + i * 0.082), h * 0.95, h * (0.2 + i * 0.017), {
        ...(i % 4 === 1 ? POSES.cheer : POSES.stand),
        coat: [INK.rust, INK.gold, INK.navy, INK.sea, INK.plum][i % 5] as string,
        hat: i % 3 ? 'none' : 'wool',
        skin: SKINS[i % 5] as string,
        hair: i % 2 ? INK.black : INK.gold,
        skirt: i % 3 === 1,
      }),
    ) +
    dog(w * 0.9, h * 0.96, h * 0.2),

  // The sign is built from the post outwards: the line climbs at 0.14w and turns right to 0.22w,
  // the board hangs below it from 0.155w to 0.225w, and the sheep stands at 0.19w, the middle of
  // the board. That sheep is sized from w because the board's width is too. The ground box comes
  // after the post and starts at 0.85h, so it hides the post's foot, which reaches 0.88h. It
  // begins at -10 and is wider than the sheet, so no side edge shows.
  pub: (w, h) =>
    sky(w, h, '#28384a', '#5b5c68', '#c98e5c') +
    stars(w, h * 0.3, 22, 2) +
    hills(w, h, h * 0.6, h * 0.2, '#3d4a4d', 8) +
    house(w * 0.2, h * 0.86, w * 0.52, h * 0.4, { wall: INK.cream, roof: INK.brick }, 9) +
    house(w * 0.7, h * 0.86, w * 0.2, h * 0.28, { wall: INK.sand, roof: INK.slate }, 4) +
    glow(w * 0.46, h * 0.7, w * 0.34, INK.gold, 0.35) +
    line(
      [
        [w * 0.14, h * 0.88],
        [w * 0.14, h * 0.36],
        [w * 0.22, h * 0.36],
      ],
      INK.black,
      5,
    ) +
    box(w * 0.155, h * 0.38, w * 0.07, h * 0.14, INK.leaf) +
    sheep(w * 0.19, h * 0.5, w * 0.045) +
    box(-10, h * 0.85, w + 20, h, '#a79c86') +
    crowd(w * 0.24, h * 0.96, w * 0.62, h * 0.26, 9, 61) +
    dog(w * 0.08, h * 0.97, h * 0.14, INK.orange),

  // The bus takes the smaller of two limits, so it fits both narrow and wide sheets: 300 by 200
  // gives min(198, 180) = 180, and 200 by 200 gives min(132, 180) = 132. The grass comes last to
  // cover the ground line where the figure stands.
  postBus: (w, h) =>
    sky(w, h, '#9cb6bd', '#e9dcb9') +
    peaks(w, h, h * 0.56, h * 0.42, '#7f9298', '#a8b5b0', 4, 3) +
    hills(w, h, h * 0.66, h * 0.12, INK.moss, 6) +
    hills(w, h, h * 0.84, h * 0.04, '#a89a76', 2) +
    bus(w * 0.46, h * 0.88, Math.min(w * 0.66, h * 0.9), INK.gold, 1) +
    house(w * 0.82, h * 0.82, w * 0.14, h * 0.2, { wall: INK.stone, roof: INK.slate }, 2) +
    person(w * 0.88, h * 0.93, h * 0.32, { ...POSES.cheer, coat: INK.plum, skirt: true }, -1) +
    grass(w, h * 0.93, h * 0.06, INK.leaf, 5, 40),

  // Five posts at quarters of the width put the outer two right on the edges, where half of their
  // thickness falls outside. The number of people follows the shape of the sheet: 400 by 200 gives
  // 2 / 0.2 = 10. The heaps are painted after the crowd and hide its lower part, and the seated
  // figure comes last to sit in front of them.
  wool(w, h) {
    const random = randomFrom(3)
    return (
      sky(w, h, '#5d4a3c', '#8c7050') +
      times(5, i =>
        line(
          [
            [w * (i / 4), 0],
            [w * (i / 4), h],
          ],
          '#46362b',
          12,
        ),
      ) +
      line(
        [
          [0, h * 0.16],
          [w, h * 0.16],
        ],
        '#46362b',
        12,
      ) +
      glow(w * 0.5, h * 0.2, h * 0.6, INK.gold, 0.5) +
      crowd(w * 0.04, h * 0.72, w * 0.92, h * 0.46, w / h / 0.2, 71) +
      times(22, i => {
        // Dividing by 21 puts the first of the 22 heaps on the left edge and the last on the right
        // edge. The draw for y comes before the draw for r, and swapping them would change the
        // whole row. Heaps overlap from left to right, not by their height on the sheet.
        const [x, y, r] = [w * (i / 21), h * (0.8 + random(0, 0.16)), h * random(0.09, 0.14)]
        // The angles are 0 to 5 radians, and a full turn is about 6.28, so six dots make a nearly
        // even ring. The factors 0.7 and 0.4 flatten it, and dots of 0.55r are large enough to run
        // together into one heap. The half-clear line is drawn after them to lie on top.
        return (
          times(6, k =>
            dot(
              x + Math.cos(k) * r * 0.7,
              y + Math.sin(k) * r * 0.4,
              r * 0.55,
              k % 2 ? INK.cream : '#e6dcc3',
            ),
          ) +
          line(
            [
              [x - r, y],
              [x + r, y],
            ],
            INK.rust,
            2,
            'opacity=".5"',
          )
        )
      }) +
      person(w * 0.52, h * 0.84, h * 0.36, { ...POSES.sit, coat: INK.moss, hat: 'cap', lean: -20 })
    )
  },

  // The stakes are spaced by 1/26 of the width, but there are 30 of them, so the row runs on past
  // the right edge. Each leans right by a tenth of the height and a little more, and i % 3
  // staggers the tops. The woven branches stop at 0.62w, just before the round bushes begin at
  // 0.66w. For the bushes (i * 5) % 7 gives 0, 5, 3, 1, 6, 4, 2, which uses seven heights without
  // a visible slope. The ground starts at 0.85h and so covers the stake ends at 0.86h.
  hedge: (w, h) =>
    sky(w, h, '#a7bfc0', '#ece0bd') +
    hills(w, h, h * 0.52, h * 0.16, '#9bab78', 4) +
    hills(w, h, h * 0.66, h * 0.08, INK.moss, 9) +
    times(30, i =>
      line(
        [
          [w * (i / 26) - 6, h * 0.86],
          [w * (i / 26) + h * 0.1, h * (0.5 + (i % 3) * 0.02)],
        ],
        i % 2 ? INK.earth : INK.brick,
        5,
      ),
    ) +
    times(5, i =>
      curve(
        [
          [-10, h * (0.58 + i * 0.055)],
          [w * 0.3, h * (0.56 + i * 0.055)],
          [w * 0.62, h * (0.6 + i * 0.055)],
        ],
        INK.leaf,
        6,
        'opacity=".8"',
      ),
    ) +
    times(16, i =>
      dot(
        w * (0.66 + (i / 16) * 0.4),
        h * (0.56 + ((i * 5) % 7) * 0.04),
        h * 0.07,
        i % 2 ? INK.leaf : '#5d7a42',
      ),
    ) +
    box(-10, h * 0.85, w + 20, h, INK.moss) +
    grass(w, h * 0.88, h * 0.1, INK.leaf, 3) +
    person(w * 0.55, h * 0.94, h * 0.56, {
      coat: INK.slate,
      hat: 'cap',
      hair: INK.snow,
      hands: [
        [0.24, 0.02],
        [0.26, 0.14],
      ],
      lean: 14,
    }),

  // The key does not hide the imported function of the same name, so the call inside draws the
  // animal and does not call this picture again. The five wall lines run from 0.04w to 0.40w,
  // which keeps them inside the wall between 0.02w and 0.42w. The white sheet is painted after the
  // goat, and its three lines slope upwards to the right like its top edge.
  goat: (w, h) =>
    sky(w, h, '#b9c7a6', '#ebe0b8') +
    box(w * 0.02, h * 0.06, w * 0.4, h * 0.8, INK.brick) +
    times(5, i =>
      line(
        [
          [w * (0.04 + i * 0.09), h * 0.06],
          [w * (0.04 + i * 0.09), h * 0.86],
        ],
        INK.rust,
        3,
      ),
    ) +
    box(-10, h * 0.84, w + 20, h, INK.moss) +
    goat(w * 0.52, h * 0.94, Math.min(w * 0.56, h * 0.78)) +
    shape(
      [
        [w * 0.83, h * 0.44],
        [w * 0.97, h * 0.41],
        [w * 0.98, h * 0.62],
        [w * 0.9, h * 0.6],
        [w * 0.86, h * 0.64],
      ],
      INK.white,
    ) +
    times(3, i =>
      line(
        [
          [w * 0.87, h * (0.475 + i * 0.04)],
          [w * 0.95, h * (0.46 + i * 0.04)],
        ],
        INK.stone,
        2,
      ),
    ),

  hut(w, h) {
    // The glow goes before the house so that the light lies behind it, and the nearer snow goes
    // after the house and the lamp post. The lamp is centred on 0.505w, where the arm of its post
    // ends, so the two must move together. The nine marks in the snow climb from 0.34w, 0.95h to
    // 0.58w, about 0.81h, and keep a fixed size on any sheet. The falling snow is last because it
    // has to lie over everything else.
    return (
      sky(w, h, '#1d2c40', '#44617a', '#a9b3b6') +
      stars(w, h * 0.4, 60, 12) +
      peaks(w, h, h * 0.62, h * 0.46, '#4a6075', '#7288a0', 7, 5) +
      shaded(['#e7edec', '#a8bdcb'], fill => hills(w, h, h * 0.7, h * 0.12, fill, 5)) +
      times(7, i =>
        pine(w * (0.04 + i * 0.05), h * (0.8 - (i % 3) * 0.03), h * (0.16 + (i % 2) * 0.05), '#22384a'),
      ) +
      glow(w * 0.62, h * 0.66, h * 0.42, INK.gold, 0.65) +
      house(
        w * 0.54,
        h * 0.76,
        h * 0.34,
        h * 0.15,
        { wall: INK.earth, roof: INK.snow, floors: 1, bays: 3 },
        5,
      ) +
      line(
        [
          [w * 0.48, h * 0.78],
          [w * 0.48, h * 0.56],
          [w * 0.505, h * 0.56],
        ],
        INK.black,
        4,
      ) +
      shape(
        [
          [w * 0.497, h * 0.57],
          [w * 0.513, h * 0.57],
          [w * 0.518, h * 0.61],
          [w * 0.492, h * 0.61],
        ],
        INK.gold,
      ) +
      shaded(['#f2f4f0', '#b9cad3'], fill => hills(w, h, h * 0.84, h * 0.07, fill, 11)) +
      line(
        [
          [w * 0.3, h * 0.96],
          [w * 0.3, h * 0.74],
        ],
        INK.rust,
        6,
      ) +
      times(9, i => oval(w * (0.34 + i * 0.03), h * (0.95 - i * 0.018), 5, 2.6, '#8aa3b3')) +
      person(w * 0.37, h * 0.95, h * 0.2, { ...POSES.run, coat: INK.rust, hat: 'wool' }) +
      snowfall(w, h, 90, 7)
    )
  },

  // The slopes reach 20 units past the sheet so that their side and bottom edges stay out of view.
  // Each runner stands further right, higher and smaller than the one before: from 0.1w, 0.92h and
  // 0.36h to 0.85w, about 0.52h and 0.23h. The coat list is read by i without a remainder, so it
  // needs one colour for each runner; with an eighth runner the cast would hide an undefined coat.
  fellRace: (w, h) =>
    sky(w, h, '#5f7580', '#a3b0ac') +
    peaks(w, h, h * 0.6, h * 0.4, '#5d7077', '#7f9193', 9, 4) +
    blob(
      [
        [-20, h * 0.86],
        [w * 0.3, h * 0.68],
        [w * 0.66, h * 0.5],
        [w + 20, h * 0.36],
        [w + 20, h + 20],
        [-20, h + 20],
      ],
      INK.moss,
    ) +
    blob(
      [
        [-20, h * 0.98],
        [w * 0.4, h * 0.84],
        [w + 20, h * 0.62],
        [w + 20, h + 20],
        [-20, h + 20],
      ],
      INK.leaf,
    ) +
    times(7, i =>
      person(w * (0.1 + i * 0.125), h * (0.92 - i * 0.067), h * (0.36 - i * 0.022), {
        ...POSES.run,
        coat: [INK.rust, INK.gold, INK.navy, INK.plum, INK.sea, INK.cream, INK.orange][i] as string,
        legs: i % 2 ? INK.black : INK.navy,
        skin: SKINS[i % 5] as string,
        hair: i % 2 ? INK.black : INK.earth,
        hat: i === 4 ? 'wool' : 'none',
      }),
    ) +
    sheep(w * 0.78, h * 0.94, h * 0.16, -1) +
    rain(w, h, 110, 5),

  // The ice begins at 0.48h and is painted over the foot of the crowd. The three rings share a
  // centre and the same ratio of width factor to height factor, so they stay alike on any sheet.
  // Rows that mix numbers and a colour are typed as string or number, hence the Number and String
  // calls, and the join is needed because adding an array to a string would put commas between the
  // stones. The broom is offset from its player by parts of h, as the player is sized by h.
  curling: (w, h) =>
    sky(w, h, '#91aebc', '#e3e3d3') +
    peaks(w, h, h * 0.44, h * 0.32, '#75899a', '#a3b4bd', 6, 4) +
    crowd(0, h * 0.5, w, h * 0.17, w / h / 0.075, 81) +
    shaded(['#e9f0ee', '#b5cdd6'], fill => box(-10, h * 0.48, w + 20, h, fill)) +
    oval(w * 0.72, h * 0.78, w * 0.2, h * 0.12, INK.sea, 'opacity=".6"') +
    oval(w * 0.72, h * 0.78, w * 0.13, h * 0.078, INK.white) +
    oval(w * 0.72, h * 0.78, w * 0.06, h * 0.036, INK.rust) +
    [
      [0.66, 0.75, INK.slate],
      [0.5, 0.86, INK.slate],
    ]
      .map(
        ([x, y, color]) =>
          oval(w * Number(x), h * Number(y), h * 0.062, h * 0.034, String(color)) +
          line(
            [
              [w * Number(x) - 7, h * Number(y) - h * 0.04],
              [w * Number(x) + 9, h * Number(y) - h * 0.045],
            ],
            INK.rust,
            5,
          ),
      )
      .join('') +
    person(w * 0.58, h * 0.92, h * 0.44, {
      coat: INK.rust,
      hat: 'wool',
      hands: [
        [0.12, 0.22],
        [0.2, 0.2],
      ],
      lean: 22,
    }) +
    line(
      [
        [w * 0.58 + h * 0.2, h * 0.7],
        [w * 0.58 + h * 0.06, h * 0.93],
      ],
      INK.earth,
      4,
    ) +
    person(w * 0.24, h * 0.94, h * 0.46, {
      ...POSES.sit,
      coat: INK.navy,
      hat: 'cap',
      feet: [
        [-0.28, 0.3],
        [0.14, 0.32],
      ],
      lean: 30,
    }),

  fiddles(w, h) {
    // One player for each 0.2h of width, but at least five: 400 by 200 gives 10, while 120 by 200
    // would give 3 and is raised to 5. The crowd and the fiddles both use this number, so there is
    // one fiddle for each player.
    const count = Math.max(5, Math.round(w / h / 0.2))
    // Fiddles are painted after the crowd, at the middle of equal shares of the width: with ten
    // players the first is near 0.11w and the last near 0.95w. The lamps hang at two heights by i
    // % 2, and the cord, glow and box repeat the same sums, so change them together. For the four
    // bales i % 2 picks the column and i > 1 the upper row; the rows are 0.08h apart, exactly one
    // bale high, so they touch.
    return (
      sky(w, h, '#3b2a22', '#6f4a30') +
      times(6, i =>
        line(
          [
            [w * (i / 5), 0],
            [w * (i / 5), h * 0.72],
          ],
          '#2c1f19',
          12,
        ),
      ) +
      line(
        [
          [0, h * 0.12],
          [w, h * 0.12],
        ],
        '#2c1f19',
        12,
      ) +
      times(
        7,
        i =>
          line(
            [
              [w * (0.08 + i * 0.14), h * 0.12],
              [w * (0.08 + i * 0.14), h * (0.2 + (i % 2) * 0.04)],
            ],
            INK.black,
            2,
          ) +
          glow(w * (0.08 + i * 0.14), h * (0.24 + (i % 2) * 0.04), h * 0.16, INK.gold) +
          box(w * (0.08 + i * 0.14) - 6, h * (0.2 + (i % 2) * 0.04), 12, 16, INK.gold, 'rx="3"'),
      ) +
      box(-10, h * 0.72, w + 20, h, '#a5793f') +
      crowd(w * 0.02, h * 0.76, w * 0.96, h * 0.42, count, 91, {
        hands: [
          [0.16, 0.02],
          [0.2, -0.06],
        ],
        feet: POSES.stand.feet,
      }) +
      times(count, i =>
        fiddle(
          w * (0.06 + ((i + 0.5) / count) * 0.94),
          h * 0.47,
          h * 0.13,
          70,
          i % 2 ? INK.orange : INK.brick,
        ),
      ) +
      times(4, i =>
        box(
          w * (0.24 + (i % 2) * 0.24),
          h * (0.84 + (i > 1 ? 0 : 0.08)),
          w * 0.22,
          h * 0.08,
          i % 2 ? INK.gold : INK.sand,
          'rx="4"',
        ),
      ) +
      person(w * 0.48, h * 0.9, h * 0.26, {
        ...POSES.sit,
        coat: INK.rust,
        hair: INK.gold,
        skirt: true,
        lean: -30,
      }) +
      dog(w * 0.86, h * 0.96, h * 0.16)
    )
  },

  // The lights form a spiral around the tree's crown. A step of 2.4 radians is close to the golden
  // angle, so they do not line up in spokes, and the square root keeps them evenly dense: light 0
  // is in the centre and light 6 is already halfway out, as the root of 6/24 is 0.5. Both offsets
  // are parts of h, so the cluster keeps its shape on a wide sheet. Glow and dot repeat the same
  // position and must change together.
  lanterns: (w, h) =>
    sky(w, h, '#0f1a2b', '#22384f', '#4b5f70') +
    stars(w, h * 0.5, 50, 2) +
    hills(w, h, h * 0.7, h * 0.26, '#16232f', 4) +
    church(w * 0.16, h * 0.8, h * 0.26, '#3a444c', '#222c36') +
    bareTree(w * 0.58, h * 0.88, Math.min(h * 0.92, w * 0.9), '#0d141c', 5) +
    glow(w * 0.58, h * 0.42, h * 0.55, INK.gold, 0.35) +
    times(
      24,
      i =>
        glow(
          w * 0.58 + Math.cos(i * 2.4) * h * 0.32 * Math.sqrt(i / 24),
          h * 0.4 + Math.sin(i * 2.4) * h * 0.24 * Math.sqrt(i / 24),
          h * 0.06,
          INK.gold,
          0.9,
        ) +
        dot(
          w * 0.58 + Math.cos(i * 2.4) * h * 0.32 * Math.sqrt(i / 24),
          h * 0.4 + Math.sin(i * 2.4) * h * 0.24 * Math.sqrt(i / 24),
          h * 0.013,
          INK.cream,
        ),
    ) +
    hills(w, h, h * 0.92, h * 0.05, '#0b121a', 7) +
    crowd(w * 0.1, h * 0.97, w * 0.8, h * 0.14, 8, 33),

  // As with the goat, the call inside reaches the imported animal and not this entry. The lines on
  // the snow start and end 10 units outside the sheet, so their ends do not show. The rails run to
  // 1.02w for the same reason, and the post is drawn after them to stand in front.
  hare: (w, h) =>
    sky(w, h, '#e9b98b', '#f2dcc0', '#dfe6e6') +
    sun(w * 0.2, h * 0.34, h * 0.06, INK.white) +
    hills(w, h, h * 0.52, h * 0.12, '#a9b7bd', 4) +
    shaded(['#e9efee', '#b4c6d4'], fill => hills(w, h, h * 0.62, h * 0.05, fill, 8)) +
    bareTree(w * 0.08, h * 0.66, h * 0.42, INK.slate, 8) +
    times(6, i =>
      curve(
        [
          [-10, h * (0.68 + i * 0.06)],
          [w * 0.5, h * (0.66 + i * 0.062)],
          [w + 10, h * (0.69 + i * 0.06)],
        ],
        '#91a9ba',
        2,
        'opacity=".6"',
      ),
    ) +
    times(4, i =>
      line(
        [
          [w * 0.72, h * (0.42 + i * 0.1)],
          [w * 1.02, h * (0.42 + i * 0.1)],
        ],
        INK.earth,
        6,
      ),
    ) +
    line(
      [
        [w * 0.73, h * 0.36],
        [w * 0.73, h * 0.86],
      ],
      INK.earth,
      10,
    ) +
    hare(w * 0.42, h * 0.92, Math.min(h * 0.52, w * 0.6)),
} satisfies Record<string, Picture>
