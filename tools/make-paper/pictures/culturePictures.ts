/** Pictures of the second section: music, theatre, science, sport, the kitchen and the garden. */

import { moth } from '../drawing/animals.ts'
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
  pane,
  randomFrom,
  shaded,
  shape,
  times,
} from '../drawing/brush.ts'
import { crowd, POSES, person, portrait, SKINS } from '../drawing/people.ts'
import { birds, grass, hills, peaks, sky, stars, sun, water } from '../drawing/scenery.ts'
import { chair, cheeses, fiddle, horn, pot } from '../drawing/things.ts'
import { rowingBoat } from '../drawing/vehicles.ts'

/**
 * Each picture is a string of SVG, and what is added later covers what came before, so the order
 * of the terms is the depth of the scene. Places across are mostly parts of w, while figures are
 * measured in h and keep their build when the page asks for another proportion. Many grounds run
 * from -10 to w + 10, so no gap shows at the edge. satisfies checks each entry as a Picture and
 * still keeps the names as literal keys.
 */
export const culturePictures = {
  orchestra(w, h) {
    // The beams of light end here, the boards begin here, and the players are placed from it. The
    // three large figures in front are not: they have their own parts of h.
    const floor = h * 0.7
    // 0.5236 is a twelfth of a full turn in radians. Sine across and minus cosine down start the
    // marks at the top and go clockwise, since y grows downwards: mark 3 lies straight to the
    // right. The hands are fixed at about half past one, the long one in rust.
    const clock = (x: number, y: number, r: number) =>
      dot(x, y, r * 1.12, INK.night) +
      dot(x, y, r, INK.cream) +
      times(12, i =>
        line(
          [
            [x + Math.sin(i * 0.5236) * r * 0.82, y - Math.cos(i * 0.5236) * r * 0.82],
            [x + Math.sin(i * 0.5236) * r * 0.93, y - Math.cos(i * 0.5236) * r * 0.93],
          ],
          INK.night,
          r * 0.06,
        ),
      ) +
      line(
        [
          [x, y],
          [x + r * 0.4, y - r * 0.35],
        ],
        INK.night,
        r * 0.09,
      ) +
      line(
        [
          [x, y],
          [x - r * 0.1, y + r * 0.72],
        ],
        INK.rust,
        r * 0.06,
      )
    // One player for each 0.24 of the proportion: a drawing of 960 x 600 gets 1.6 / 0.24, rounded
    // to 7, and a narrow one still gets 5. The instruments below are counted off by the same
    // number.
    const players = Math.max(5, Math.round(w / h / 0.24))
    // The crowd comes before the instruments, so these lie in front of the players. Every third
    // one from the first is a horn: of seven, numbers 0, 3 and 6. The last line belongs to the
    // raised hand of the figure in black; it is measured in h, as the figure is, and must move
    // when the size or pose changes.
    return (
      sky(w, h, '#31475a', '#6b7f84', '#c9a878') +
      times(7, i =>
        curve(
          [
            [w * (i / 6) - w * 0.1, h * 0.62],
            [w * (i / 6), h * 0.04],
            [w * (i / 6) + w * 0.1, h * 0.62],
          ],
          '#273a49',
          h * 0.018,
        ),
      ) +
      times(6, i =>
        shape(
          [
            [w * (i / 5.4) + 8, 0],
            [w * (i / 5.4) + w * 0.06, 0],
            [w * (i / 5.4) + w * 0.16, floor],
            [w * (i / 5.4) + w * 0.05, floor],
          ],
          INK.cream,
          'opacity=".14"',
        ),
      ) +
      line(
        [
          [w * 0.5, 0],
          [w * 0.5, h * 0.1],
        ],
        INK.night,
        5,
      ) +
      clock(w * 0.5, h * 0.22, h * 0.125) +
      box(-10, floor, w + 20, h, '#8d6f52') +
      times(9, i =>
        line(
          [
            [w * (i / 8), floor],
            [w * (i / 8) * 1.4 - w * 0.2, h],
          ],
          '#7a5d44',
          2,
        ),
      ) +
      crowd(w * 0.06, floor + h * 0.04, w * 0.88, h * 0.34, players, 44, POSES.hold) +
      times(players, i =>
        i % 3 === 0
          ? horn(w * (0.11 + (i / players) * 0.9), floor - h * 0.08, h * 0.13)
          : fiddle(
              w * (0.12 + (i / players) * 0.9),
              floor - h * 0.13,
              h * 0.14,
              i % 2 ? 50 : -40,
              i % 4 ? INK.orange : INK.brick,
            ),
      ) +
      person(w * 0.2, h * 0.98, h * 0.44, {
        ...POSES.hold,
        coat: INK.plum,
        skirt: true,
        skin: SKINS[2],
        hair: INK.black,
      }) +
      fiddle(w * 0.2 + h * 0.1, h * 0.99, h * 0.46, 8, INK.brick) +
      person(
        w * 0.82,
        h * 0.98,
        h * 0.34,
        { ...POSES.hold, coat: INK.navy, hat: 'cap', hatColor: INK.rust },
        -1,
      ) +
      horn(w * 0.82 - h * 0.06, h * 0.91, h * 0.4, -1) +
      person(w * 0.5, h * 1.02, h * 0.4, { ...POSES.cheer, coat: INK.black, hair: INK.stone }) +
      line(
        [
          [w * 0.5 + h * 0.066, h * 0.61],
          [w * 0.5 + h * 0.12, h * 0.53],
        ],
        INK.cream,
        3,
      )
    )
  },

  // The three figures are placed at h * 0.76, but the water is drawn after them from 0.68 on and
  // covers what lies below. The blobs on it are their reflections: places and colors are two lists
  // in the order of the figures, so moving or recoloring a figure means a change there too. The
  // curtains come last, the right side counted back from w.
  stage: (w, h) =>
    sky(w, h, '#14202b', '#274255') +
    shape(
      [
        [w * 0.5, -10],
        [w * 0.14, h * 0.74],
        [w * 0.86, h * 0.74],
      ],
      INK.gold,
      'opacity=".25"',
    ) +
    box(w * 0.38, h * 0.3, w * 0.05, h * 0.42, INK.slate) +
    box(w * 0.33, h * 0.4, w * 0.15, h * 0.05, INK.slate) +
    person(w * 0.56, h * 0.76, h * 0.46, { ...POSES.cheer, coat: INK.black, hair: INK.snow }) +
    person(w * 0.26, h * 0.76, h * 0.42, { ...POSES.point, coat: INK.rust, skirt: true }) +
    person(w * 0.74, h * 0.76, h * 0.42, { ...POSES.stand, coat: INK.sea, skin: SKINS[2] }) +
    water(w, h, h * 0.68, ['#4d8390', '#1b3648'], 3) +
    [0.56, 0.26, 0.74]
      .map((x, i) =>
        blob(
          [
            [w * x - 9, h * 0.7],
            [w * x + 9, h * 0.7],
            [w * x + 14, h * 0.84],
            [w * x, h * 0.94],
            [w * x - 14, h * 0.84],
          ],
          [INK.black, INK.rust, INK.sea][i] as string,
          'opacity=".45"',
        ),
      )
      .join('') +
    [0, 1]
      .map(side =>
        times(4, i =>
          blob(
            [
              [side ? w + 10 : -10, -10],
              [side ? w - w * (0.05 + i * 0.045) : w * (0.05 + i * 0.045), -10],
              [side ? w - w * (0.16 - i * 0.03) : w * (0.16 - i * 0.03), h * 0.66],
              [side ? w + 10 : -10, h * 0.68],
            ],
            i % 2 ? INK.brick : INK.rust,
          ),
        ),
      )
      .join(''),

  // chair inside is the imported function, since a property's name makes no variable; moth below
  // works the same way. The chair takes the smaller of two sizes: 336 on 960 x 600, from the
  // height, but 280 on 400 x 700, from the width. The window's bars are halfway between its sides,
  // 0.23 between 0.1 and 0.36, and have to move with them.
  chair: (w, h) =>
    sky(w, h, '#cfd4bd', '#e8ddbb') +
    box(-10, h * 0.74, w + 20, h, '#a97f55') +
    shape(
      [
        [w * 0.1, h * 0.1],
        [w * 0.36, h * 0.1],
        [w * 0.36, h * 0.48],
        [w * 0.1, h * 0.48],
      ],
      INK.sky,
    ) +
    line(
      [
        [w * 0.23, h * 0.1],
        [w * 0.23, h * 0.48],
      ],
      INK.white,
      5,
    ) +
    line(
      [
        [w * 0.1, h * 0.29],
        [w * 0.36, h * 0.29],
      ],
      INK.white,
      5,
    ) +
    shape(
      [
        [w * 0.3, h * 0.78],
        [w * 0.62, h * 0.78],
        [w * 0.9, h * 1.02],
        [w * 0.46, h * 1.02],
      ],
      INK.gold,
      'opacity=".45"',
    ) +
    chair(w * 0.62, h * 0.9, Math.min(h * 0.56, w * 0.7)) +
    box(w * 0.12, h * 0.62, w * 0.24, h * 0.025, INK.earth) +
    line(
      [
        [w * 0.24, h * 0.63],
        [w * 0.24, h * 0.88],
      ],
      INK.earth,
      6,
    ) +
    box(w * 0.21, h * 0.57, w * 0.06, h * 0.05, INK.white, 'rx="4"') +
    curve(
      [
        [w * 0.24, h * 0.55],
        [w * 0.25, h * 0.5],
        [w * 0.23, h * 0.46],
        [w * 0.245, h * 0.41],
      ],
      INK.white,
      3,
      'opacity=".8"',
    ),

  // The function given to pane has a w and h of its own that hide the outer ones: its places are
  // parts of the cover, not of the picture. The glow at 0.72 thus lies at 0.26 + 0.48 * 0.72,
  // about 0.61 of the whole. The two shapes before it give the book its thickness and share
  // corners with the cover, so they move together.
  novel: (w, h) =>
    sky(w, h, '#d9cdb4', '#bfae8d') +
    box(-10, h * 0.82, w + 20, h, INK.earth) +
    shape(
      [
        [w * 0.26, h * 0.1],
        [w * 0.3, h * 0.07],
        [w * 0.78, h * 0.07],
        [w * 0.74, h * 0.1],
      ],
      INK.cream,
    ) +
    shape(
      [
        [w * 0.74, h * 0.1],
        [w * 0.78, h * 0.07],
        [w * 0.78, h * 0.87],
        [w * 0.74, h * 0.92],
      ],
      INK.sand,
    ) +
    pane(
      w * 0.26,
      h * 0.1,
      w * 0.48,
      h * 0.82,
      (w, h) =>
        sky(w, h, INK.pine, '#3f7264', '#d9c98e') +
        water(w, h, h * 0.62, ['#7fa08a', INK.pine], 3) +
        glow(w * 0.72, h * 0.5, h * 0.16, '#8fe0a0', 1) +
        dot(w * 0.72, h * 0.5, h * 0.02, INK.white) +
        box(-10, h * 0.78, w * 0.6, h * 0.03, INK.night) +
        times(4, i =>
          line(
            [
              [w * (0.06 + i * 0.15), h * 0.79],
              [w * (0.06 + i * 0.15), h],
            ],
            INK.night,
            5,
          ),
        ) +
        person(w * 0.4, h * 0.785, h * 0.26, { coat: INK.rust, hat: 'brim', skirt: true }) +
        box(w * 0.46, h * 0.74, w * 0.08, h * 0.045, INK.earth) +
        box(w * 0.14, h * 0.1, w * 0.72, h * 0.035, INK.cream) +
        box(w * 0.22, h * 0.17, w * 0.56, h * 0.035, INK.cream) +
        box(w * 0.34, h * 0.25, w * 0.32, h * 0.018, INK.gold),
    ),

  // The glow is drawn before the post, which therefore stands in front of it. The moth comes last
  // and is as large as both limits allow: 504 on 960 x 600, where 0.84 of the height is less than
  // 0.72 of the width.
  moth: (w, h) =>
    sky(w, h, '#18262b', '#2c463f', '#476653') +
    stars(w, h, 30, 8) +
    glow(w * 0.5, h * 0.4, h * 0.9, INK.gold, 0.5) +
    box(w * 0.44, -10, w * 0.12, h + 20, '#3f5a41') +
    box(w * 0.44, -10, w * 0.03, h + 20, '#5a7755') +
    box(w * 0.41, h * 0.1, w * 0.18, h * 0.05, '#4d6a4b') +
    box(w * 0.41, h * 0.145, w * 0.18, h * 0.012, INK.gold) +
    box(w * 0.41, h * 0.84, w * 0.18, h * 0.05, '#4d6a4b') +
    moth(w * 0.5, h * 0.48, Math.min(w * 0.72, h * 0.84), '#5f7d58', INK.gold),

  // The poles step down by 0.04 of h from left to right; ball, foot and rings all use the same i,
  // so they stay together. The rings have radii of 14, 27 and 40 and fade from 0.7 to 0.3. In the
  // figure, feet stand after the spread and so win over any that the pose brings.
  glacier: (w, h) =>
    sky(w, h, '#27405a', '#6f96a8', '#d6dccf') +
    stars(w, h * 0.3, 25, 6) +
    peaks(w, h, h * 0.6, h * 0.44, '#5f7585', '#8ea3ad', 8, 4) +
    shaded(['#e8f0ee', '#9cc3cf', '#4f8aa0'], fill =>
      blob(
        [
          [-20, h * 0.62],
          [w * 0.3, h * 0.54],
          [w * 0.6, h * 0.58],
          [w + 20, h * 0.52],
          [w + 20, h + 20],
          [-20, h + 20],
        ],
        fill,
      ),
    ) +
    times(8, i =>
      curve(
        [
          [w * (i * 0.14), h * 0.62],
          [w * (i * 0.13 + 0.04), h * 0.78],
          [w * (i * 0.15 - 0.02), h * 1.02],
        ],
        '#3f7d95',
        3,
        'opacity=".55"',
      ),
    ) +
    [0.2, 0.44, 0.7]
      .map(
        (x, i) =>
          line(
            [
              [w * x, h * (0.72 + i * 0.04)],
              [w * x, h * (0.56 + i * 0.04)],
            ],
            INK.black,
            4,
          ) +
          dot(w * x, h * (0.55 + i * 0.04), 7, INK.rust) +
          times(3, k =>
            dot(
              w * x,
              h * (0.74 + i * 0.04),
              14 + k * 13,
              'none',
              `stroke="${INK.white}" stroke-width="1.6" opacity="${0.7 - k * 0.2}"`,
            ),
          ),
      )
      .join('') +
    person(
      w * 0.86,
      h * 0.86,
      h * 0.28,
      {
        ...POSES.hold,
        coat: INK.orange,
        hat: 'wool',
        feet: [
          [0.1, 0.3],
          [-0.16, 0.34],
        ],
        lean: 24,
      },
      -1,
    ),

  football(w, h) {
    // The cream boards lie across this height, from 0.51 to 0.57 of h, and the stripes of grass
    // start at their lower edge.
    const pitch = h * 0.52
    // The rows of the crowd go from back to front, each partly over the one before, and the middle
    // one cheers. The stripes widen towards the viewer: times 1.3, less 0.15, leaves the middle at
    // 0.5 and moves the edges to -0.15 and 1.15. The ball lies h * 0.25 from the runner, not a
    // part of w, so it keeps its distance on any width.
    return (
      sky(w, h, '#8fb3b8', '#e6dcb6') +
      box(-10, h * 0.2, w + 20, h * 0.34, INK.slate) +
      times(3, i =>
        crowd(
          -5,
          h * (0.36 + i * 0.09),
          w + 10,
          h * 0.17,
          w / h / 0.062,
          50 + i,
          i % 2 ? POSES.cheer : POSES.stand,
        ),
      ) +
      shape(
        [
          [-10, h * 0.2],
          [-10, h * 0.08],
          [w + 10, h * 0.08],
          [w + 10, h * 0.2],
        ],
        INK.brick,
      ) +
      box(-10, pitch - h * 0.01, w + 20, h * 0.06, INK.cream) +
      times(7, i =>
        shape(
          [
            [w * (i / 7), pitch + h * 0.05],
            [w * ((i + 1) / 7), pitch + h * 0.05],
            [w * ((i + 1) / 7) * 1.3 - w * 0.15, h + 10],
            [w * (i / 7) * 1.3 - w * 0.15, h + 10],
          ],
          i % 2 ? '#6f9350' : '#5f8445',
        ),
      ) +
      person(w * 0.44, h * 0.94, h * 0.56, {
        ...POSES.run,
        coat: INK.navy,
        legs: INK.white,
        hair: INK.black,
        skin: SKINS[2],
      }) +
      dot(w * 0.44 + h * 0.25, h * 0.92, h * 0.035, INK.white, `stroke="${INK.black}" stroke-width="2"`) +
      person(
        w * 0.72,
        h * 0.92,
        h * 0.5,
        {
          ...POSES.point,
          coat: INK.gold,
          legs: INK.black,
          hair: INK.rust,
          feet: [
            [-0.12, 0.38],
            [0.14, 0.36],
          ],
          lean: -14,
        },
        -1,
      ) +
      person(w * 0.86, h * 0.86, h * 0.46, { ...POSES.point, coat: INK.gold, legs: INK.black }, -1) +
      person(w * 0.14, h * 0.8, h * 0.38, { ...POSES.run, coat: INK.navy, legs: INK.white, skin: SKINS[1] })
    )
  },

  // Dividing by 11 and by 8, one less than the number of lines, puts the first and last cords on
  // the edges. The net comes first, so the portrait stands before it.
  goalkeeper: (w, h) =>
    sky(w, h, '#7f9a78', '#b7bf94') +
    times(12, i =>
      line(
        [
          [w * (i / 11), 0],
          [w * (i / 11), h],
        ],
        INK.cream,
        1.5,
        'opacity=".6"',
      ),
    ) +
    times(9, i =>
      line(
        [
          [0, h * (i / 8)],
          [w, h * (i / 8)],
        ],
        INK.cream,
        1.5,
        'opacity=".6"',
      ),
    ) +
    portrait(w, h, { skin: SKINS[4], hair: INK.rust, coat: INK.gold, beard: true, style: 'short' }),

  // The head is a circle of h * 0.055 and the cap uses the same measure to both sides, so it fits
  // at any width. The arm goes over body and cap, and the splashes over all of them.
  swimmer: (w, h) =>
    sky(w, h, '#8fb2b9', '#e9d9ae') +
    sun(w * 0.2, h * 0.24, h * 0.07) +
    hills(w, h, h * 0.42, h * 0.06, '#7d9a9c', 5, 9) +
    water(w, h, h * 0.4, ['#8fb0a8', INK.sea, INK.navy], 4) +
    rowingBoat(w * 0.72, h * 0.6, h * 0.42, INK.rust, 1, 4) +
    blob(
      [
        [w * 0.14, h * 0.83],
        [w * 0.26, h * 0.78],
        [w * 0.38, h * 0.79],
        [w * 0.4, h * 0.86],
        [w * 0.2, h * 0.88],
      ],
      INK.night,
    ) +
    dot(w * 0.4, h * 0.79, h * 0.055, SKINS[0]) +
    shape(
      [
        [w * 0.4 - h * 0.055, h * 0.785],
        [w * 0.4, h * 0.72],
        [w * 0.4 + h * 0.055, h * 0.78],
      ],
      INK.rust,
    ) +
    curve(
      [
        [w * 0.36, h * 0.81],
        [w * 0.42, h * 0.6],
        [w * 0.52, h * 0.72],
      ],
      SKINS[0],
      h * 0.035,
    ) +
    times(5, i =>
      curve(
        [
          [w * (0.08 + i * 0.1), h * (0.9 + (i % 2) * 0.02)],
          [w * (0.13 + i * 0.1), h * 0.86],
          [w * (0.18 + i * 0.1), h * (0.9 + (i % 2) * 0.02)],
        ],
        INK.white,
        4,
      ),
    ) +
    birds(w * 0.5, h * 0.14, h * 0.045, 5, INK.white, 9),

  // What is added to a jar's top is taken from its height, so all five stand on the shelf: -0.03 +
  // 0.11 and -0.01 + 0.09 both give 0.08. The tops lie beyond the picture's edge. Each bowl is a
  // rim, then a body over its lower half, then the soup, and needs that order.
  soup: (w, h) =>
    sky(w, h, '#6f8377', '#9aa685') +
    box(w * 0.64, h * 0.08, w * 0.3, h * 0.03, INK.earth) +
    times(5, i =>
      box(
        w * (0.66 + i * 0.053),
        h * (0.08 - 0.11 + (i % 2) * 0.02),
        w * 0.04,
        h * (0.11 - (i % 2) * 0.02),
        [INK.rust, INK.cream, INK.gold, INK.sea, INK.cream][i] as string,
        'rx="4"',
      ),
    ) +
    box(-10, h * 0.7, w + 20, h, INK.brick) +
    box(-10, h * 0.7, w + 20, h * 0.03, INK.orange) +
    pot(w * 0.48, h * 0.84, Math.min(w * 0.42, h * 0.64)) +
    [
      [0.1, 0.9],
      [0.2, 0.97],
      [0.82, 0.92],
      [0.93, 0.86],
    ]
      .map(
        ([x = 0, y = 0], i) =>
          oval(w * x, h * y, h * 0.085, h * 0.03, INK.white) +
          shape(
            [
              [w * x - h * 0.085, h * y],
              [w * x + h * 0.085, h * y],
              [w * x + h * 0.05, h * (y + 0.07)],
              [w * x - h * 0.05, h * (y + 0.07)],
            ],
            i % 2 ? INK.sea : INK.cream,
          ) +
          oval(w * x, h * y, h * 0.07, h * 0.02, INK.gold),
      )
      .join('') +
    [0.24, 0.73]
      .map(
        (x, i) =>
          dot(w * x, h * 0.78, h * 0.05, i ? INK.orange : INK.gold) +
          line(
            [
              [w * x, h * 0.735],
              [w * x + 5, h * 0.69],
            ],
            INK.leaf,
            4,
          ),
      )
      .join(''),

  appleTree(w, h) {
    const random = randomFrom(4)
    // Middle and radius of the crown. Branches, leaves and apples are measured from them and move
    // as one; the ladder and the picker do not. On 960 x 600 the radius is 240, from the height.
    const [x, y, r] = [w * 0.46, h * 0.4, Math.min(w * 0.42, h * 0.4)]
    // A turn of 2.4 radians from patch to patch, with the root of i / 15 as distance, spreads the
    // leaves evenly from the middle out to about the radius; 0.74 flattens the crown. The rungs
    // move left by 0.0135 and 0.0165 of w a step, because the uprights lean and close in: the gap
    // goes from 0.07 at the lowest rung to 0.052 at the highest.
    return (
      sky(w, h, '#a7c6c6', '#eee3bf') +
      hills(w, h, h * 0.78, h * 0.1, INK.moss, 7) +
      grass(w, h * 0.82, h * 0.16, INK.leaf, 2) +
      line(
        [
          [x, h * 0.9],
          [x - 5, h * 0.56],
        ],
        INK.earth,
        r * 0.16,
      ) +
      line(
        [
          [x - 4, h * 0.62],
          [x - r * 0.6, y],
        ],
        INK.earth,
        r * 0.09,
      ) +
      line(
        [
          [x - 4, h * 0.6],
          [x + r * 0.6, y - r * 0.1],
        ],
        INK.earth,
        r * 0.09,
      ) +
      line(
        [
          [x - 4, h * 0.6],
          [x, y - r * 0.5],
        ],
        INK.earth,
        r * 0.09,
      ) +
      times(15, i =>
        dot(
          x + Math.cos(i * 2.4) * r * Math.sqrt(i / 15) * 1.05,
          y + Math.sin(i * 2.4) * r * Math.sqrt(i / 15) * 0.74,
          r * 0.26,
          i % 2 ? INK.leaf : '#5f7d45',
        ),
      ) +
      times(16, () => dot(x + random(-1, 1) * r, y + random(-0.7, 0.7) * r, r * 0.055, INK.rust)) +
      birds(x + r * 0.2, y, r * 0.24, 1, INK.white) +
      line(
        [
          [w * 0.78, h * 0.94],
          [w * 0.68, h * 0.36],
        ],
        INK.sand,
        6,
      ) +
      line(
        [
          [w * 0.85, h * 0.94],
          [w * 0.73, h * 0.36],
        ],
        INK.sand,
        6,
      ) +
      times(7, i =>
        line(
          [
            [w * (0.768 - i * 0.0135), h * (0.88 - i * 0.077)],
            [w * (0.838 - i * 0.0165), h * (0.88 - i * 0.077)],
          ],
          INK.sand,
          5,
        ),
      ) +
      person(
        w * 0.765,
        h * 0.7,
        h * 0.36,
        {
          coat: INK.rust,
          hat: 'brim',
          hatColor: INK.gold,
          hands: [
            [0.18, -0.2],
            [0.1, 0.05],
          ],
          feet: [
            [-0.02, 0.36],
            [0.07, 0.4],
          ],
        },
        -1,
      )
    )
  },

  // Two limits on the size: on 960 x 600 it is 660, from the height, just under the 672 that the
  // width would allow.
  cheese: (w, h) =>
    sky(w, h, '#8fa7a0', '#c9cdae') +
    box(-10, h * 0.72, w + 20, h, INK.sea) +
    cheeses(w * 0.5, h * 0.84, Math.min(w * 0.7, h * 1.1)),
} satisfies Record<string, Picture>
