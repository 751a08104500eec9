/** Small pictures for short stories from the valleys. */

import {
  blob,
  box,
  curve,
  dot,
  group,
  INK,
  line,
  oval,
  type Picture,
  shape,
  times,
} from '../drawing/brush.ts'
import { church, lampPost } from '../drawing/buildings.ts'
import { crowd, POSES, person, SKINS } from '../drawing/people.ts'
import { birds, cloud, hills, peaks, pine, sky, snowfall } from '../drawing/scenery.ts'

/**
 * Builds small scenes as strings of SVG markup, mostly with one large subject in front of a simple
 * background. Backgrounds stretch with w and h, while the subject usually hangs on a single length
 * taken from the tighter of two limits, so it keeps its shape on any sheet. Many subjects are
 * drawn in small units around the point 0, 0 and handed to group, which gets the place, the size
 * and sometimes a turn; inside it negative y points up. Pieces are joined in painting order, so
 * moving one changes what covers what.
 */
export const smallNorthPictures = {
  churchBell: (w, h) => {
    // Limits the bell in both directions. Its lowest point, the clapper, is 0.915s below 0.2h, so
    // at the height limit it ends near 0.88h: a 200 by 200 sheet gives s = 148 and a lowest point
    // of about 175.
    const s = Math.min(w * 0.8, h * 0.74)
    // The walls and the beam's length follow the sheet, but the bell is measured by s from the
    // middle, so only the opening grows on a wide sheet. The clapper's top is at 0.765s, just
    // below the rim at 0.74s.
    return (
      sky(w, h, '#8fb0b6', '#e6dcb8') +
      birds(w * 0.5, h * 0.3, s * 0.09, 5) +
      box(-10, -10, w * 0.16, h + 20, INK.stone) +
      box(w * 0.87, -10, w * 0.2, h + 20, INK.slate) +
      box(-10, -10, w + 20, h * 0.12, INK.stone) +
      box(w * 0.1, h * 0.13, w * 0.8, s * 0.07, INK.earth) +
      blob(
        [
          [w * 0.5 - s * 0.12, h * 0.2],
          [w * 0.5 + s * 0.12, h * 0.2],
          [w * 0.5 + s * 0.25, h * 0.2 + s * 0.4],
          [w * 0.5 + s * 0.42, h * 0.2 + s * 0.74],
          [w * 0.5 - s * 0.42, h * 0.2 + s * 0.74],
          [w * 0.5 - s * 0.25, h * 0.2 + s * 0.4],
        ],
        INK.gold,
      ) +
      box(w * 0.5 - s * 0.39, h * 0.2 + s * 0.66, s * 0.78, s * 0.06, INK.orange) +
      dot(w * 0.5, h * 0.2 + s * 0.84, s * 0.075, INK.black)
    )
  },

  dominoes: (w, h) => {
    // The unit for the tiles: one is 0.84 of it wide and 1.8 of it long.
    const size = Math.min(w * 0.2, h * 0.34)
    // Draws a tile around its own centre, so that group can place and turn it as a whole. The two
    // counts are the spots on the upper and lower half before the turn.
    const tile = (x: number, y: number, turn: number, top: number, low: number) => {
      // Lays spots in two columns and fills them row by row, with the rows centred on dy. Six
      // spots give three rows at -0.22, 0 and 0.22, and four give two rows at -0.11 and 0.11. A
      // single spot has its column offset multiplied by 0, which puts it in the middle.
      const spots = (count: number, dy: number) =>
        times(count, i =>
          dot(
            ((i % 2) - 0.5) * 0.42 * (count === 1 ? 0 : 1),
            dy + (Math.floor(i / 2) - (Math.ceil(count / 2) - 1) / 2) * 0.22,
            0.07,
            INK.black,
          ),
        )
      // The first box is the shadow: the same shape moved slightly, and drawn first so that the
      // tile covers most of it. Its attributes are in tile units as well, so they grow with the
      // tile. The halves are 0.9 long, which puts their centres at -0.45 and 0.45.
      return group(
        x,
        y,
        size,
        box(-0.42, -0.9, 0.84, 1.8, INK.earth, 'opacity=".4" rx=".1" transform="translate(.06 .08)"') +
          box(-0.42, -0.9, 0.84, 1.8, INK.white, 'rx=".1"') +
          line(
            [
              [-0.34, 0],
              [0.34, 0],
            ],
            INK.black,
            0.03,
          ) +
          spots(top, -0.45) +
          spots(low, 0.45),
        turn,
      )
    }
    // The first three tiles are spaced by size and not by w, so the row stays closed on any sheet.
    // Two lying tiles 1.85 apart leave a gap of 0.05, as each is 1.8 long. The upright one at 3.2
    // starts at 2.78, just after the second ends at 2.75.
    return (
      sky(w, h, INK.leaf, '#3c5a33') +
      tile(w * 0.22, h * 0.44, 90, 6, 4) +
      tile(w * 0.22 + size * 1.85, h * 0.44, 90, 4, 1) +
      tile(w * 0.22 + size * 3.2, h * 0.5, 0, 1, 5) +
      tile(w * 0.3, h * 0.86, 78, 3, 3)
    )
  },

  snowplough: (w, h) => {
    const s = Math.min(w * 0.62, h * 0.9)
    // The wheels sit at -0.34, -0.07 and 0.2, and with a radius of 0.085 around -0.08 they just
    // reach the ground line at 0. The thrown snow lies outside the group, so it repeats the
    // group's middle and multiplies by s itself; it starts 0.6s out, by the blade's tip at 0.62.
    // The last hill of snow is painted over the foot of the scene.
    return (
      sky(w, h, '#2b4057', '#7d95a3', '#c9d2d2') +
      peaks(w, h, h * 0.6, h * 0.4, '#52697c', '#7c92a2', 4, 4) +
      hills(w, h, h * 0.72, h * 0.06, INK.snow, 3) +
      times(6, i => pine(w * (0.04 + i * 0.05), h * 0.78, h * 0.2, '#2c4353')) +
      group(
        w * 0.5,
        h * 0.9,
        s,
        box(-0.46, -0.46, 0.5, 0.34, INK.orange, 'rx=".03"') +
          box(0.03, -0.6, 0.26, 0.48, INK.orange, 'rx=".04"') +
          box(0.09, -0.54, 0.17, 0.18, INK.sky) +
          times(
            3,
            i =>
              dot(-0.34 + i * 0.27, -0.08, 0.085, INK.black) + dot(-0.34 + i * 0.27, -0.08, 0.035, INK.stone),
          ) +
          shape(
            [
              [0.33, -0.42],
              [0.52, -0.5],
              [0.62, 0.02],
              [0.34, 0.02],
            ],
            INK.gold,
          ) +
          line(
            [
              [0.16, -0.62],
              [0.16, -0.72],
            ],
            INK.black,
            0.02,
          ) +
          dot(0.16, -0.74, 0.045, INK.gold),
      ) +
      times(9, i =>
        dot(w * 0.5 + s * (0.6 + (i % 3) * 0.1), h * 0.88 - (i % 4) * s * 0.1, s * 0.09, INK.white),
      ) +
      hills(w, h, h * 0.95, h * 0.03, INK.white, 8) +
      snowfall(w, h, 70, 5)
    )
  },

  weathercock: (w, h) => {
    const s = Math.min(w, h) * 0.5
    // The middle of the sheet, from which the bird, the arrow and the bar are measured in parts of
    // s. On 300 by 200 that is 150, 100 with s = 100, so the bar runs from x = 100 to 200 and the
    // arrow's tip is at 216.
    const [x, y] = [w * 0.5, h * 0.5]
    // The roof follows w and h instead, with its top at 0.56h. The pole starts at 0.64h, inside
    // the roof, and is drawn after it, so the two stay joined on any sheet. The last oval has no
    // fill, only a stroke, and the stroke width is tied to s so that it thickens with the bird.
    return (
      sky(w, h, '#7fa3ae', '#e9dab2') +
      cloud(w * 0.2, h * 0.2, s * 0.3) +
      shape(
        [
          [w * 0.5, h * 0.56],
          [w * 0.24, h * 1.05],
          [w * 0.76, h * 1.05],
        ],
        INK.slate,
      ) +
      line(
        [
          [x, h * 0.64],
          [x, y - s * 0.1],
        ],
        INK.black,
        s * 0.035,
      ) +
      line(
        [
          [x - s * 0.5, y + s * 0.02],
          [x + s * 0.5, y + s * 0.02],
        ],
        INK.black,
        s * 0.03,
      ) +
      shape(
        [
          [x + s * 0.5, y - s * 0.07],
          [x + s * 0.66, y + s * 0.02],
          [x + s * 0.5, y + s * 0.11],
        ],
        INK.black,
      ) +
      blob(
        [
          [x - s * 0.4, y - s * 0.56],
          [x - s * 0.16, y - s * 0.3],
          [x + s * 0.1, y - s * 0.34],
          [x + s * 0.18, y - s * 0.62],
          [x + s * 0.34, y - s * 0.54],
          [x + s * 0.24, y - s * 0.14],
          [x - s * 0.1, y - s * 0.05],
          [x - s * 0.34, y - s * 0.2],
        ],
        INK.gold,
      ) +
      shape(
        [
          [x + s * 0.3, y - s * 0.55],
          [x + s * 0.45, y - s * 0.48],
          [x + s * 0.3, y - s * 0.44],
        ],
        INK.rust,
      ) +
      dot(x + s * 0.24, y - s * 0.68, s * 0.05, INK.rust) +
      oval(
        x + s * 0.24,
        y - s * 0.34,
        s * 0.2,
        s * 0.07,
        'none',
        `stroke="${INK.slate}" stroke-width="${s * 0.07}"`,
      )
    )
  },

  gerald: (w, h) => {
    // The drawing reaches about 0.84 above its ground point and from -0.5 to about 0.63 sideways.
    // At the height limit of 1.1h the horns therefore come up to about the top edge, and at the
    // width limit of 0.8w the body spans roughly 0.06w to 0.96w. Longer horns or a longer nose
    // would need a smaller factor here.
    const s = Math.min(w * 0.8, h * 1.1)
    // The legs come first, so the body hides their upper ends: they start at -0.3, and the belly
    // lies between -0.22 and -0.26. The dark patches follow the body, and the head follows both,
    // with nose and eye on top of it.
    return (
      sky(w, h, '#a3bec1', '#ecdfb7') +
      hills(w, h, h * 0.56, h * 0.14, '#9aab74', 5) +
      box(-10, h * 0.78, w + 20, h, INK.moss) +
      group(
        w * 0.46,
        h * 0.92,
        s,
        times(4, i =>
          line(
            [
              [-0.28 + i * 0.17, -0.3],
              [-0.28 + i * 0.17, -0.02],
            ],
            i % 2 ? INK.cream : INK.black,
            0.06,
          ),
        ) +
          blob(
            [
              [-0.42, -0.55],
              [0, -0.58],
              [0.32, -0.56],
              [0.32, -0.26],
              [-0.1, -0.22],
              [-0.4, -0.26],
            ],
            INK.cream,
          ) +
          blob(
            [
              [-0.3, -0.55],
              [-0.08, -0.56],
              [-0.1, -0.36],
              [-0.28, -0.36],
            ],
            INK.black,
          ) +
          blob(
            [
              [0.08, -0.42],
              [0.24, -0.44],
              [0.22, -0.26],
              [0.08, -0.26],
            ],
            INK.black,
          ) +
          blob(
            [
              [0.28, -0.66],
              [0.46, -0.68],
              [0.6, -0.46],
              [0.5, -0.38],
              [0.34, -0.42],
            ],
            INK.black,
          ) +
          oval(0.55, -0.45, 0.075, 0.06, '#d9a79a') +
          dot(0.43, -0.56, 0.02, INK.white) +
          curve(
            [
              [0.3, -0.66],
              [0.26, -0.78],
              [0.33, -0.82],
            ],
            INK.sand,
            0.03,
          ) +
          curve(
            [
              [0.45, -0.68],
              [0.5, -0.79],
              [0.44, -0.84],
            ],
            INK.sand,
            0.03,
          ) +
          curve(
            [
              [-0.42, -0.5],
              [-0.5, -0.34],
              [-0.47, -0.16],
            ],
            INK.cream,
            0.025,
          ) +
          oval(0, -0.2, 0.09, 0.05, '#d9a79a'),
      )
    )
  },

  // The turn of -9 tilts mast, sail and hull together, since they are one group. In the second
  // group the same white tub is painted twice, before and after the bather, and the second one
  // hides the lower part of the figure so that it seems to sit inside. Both outlines must stay
  // identical, or the back one will show. The bather's size of 0.96 is in the group's units, and
  // the coat takes a skin colour to look bare.
  boatOnHill: (w, h) =>
    sky(w, h, '#8aa8b2', '#ead9b0') +
    peaks(w, h, h * 0.66, h * 0.42, '#748a93', '#9db0af', 7, 5) +
    hills(w, h, h * 0.74, h * 0.16, '#9aa96f', 3) +
    hills(w, h, h * 0.9, h * 0.08, INK.moss, 8) +
    group(
      w * 0.42,
      h * 0.82,
      Math.min(w * 0.4, h * 0.8),
      line(
        [
          [0, -0.05],
          [0, -0.9],
        ],
        INK.earth,
        0.025,
      ) +
        shape(
          [
            [0.03, -0.86],
            [0.4, -0.16],
            [0.03, -0.16],
          ],
          INK.cream,
        ) +
        shape(
          [
            [-0.42, -0.12],
            [0.46, -0.12],
            [0.3, 0.08],
            [-0.3, 0.08],
          ],
          INK.rust,
        ),
      -9,
    ) +
    group(
      w * 0.74,
      h * 0.9,
      Math.min(w * 0.2, h * 0.4),
      blob(
        [
          [-0.5, -0.42],
          [0.5, -0.42],
          [0.42, -0.12],
          [0, -0.06],
          [-0.42, -0.12],
        ],
        INK.white,
      ) +
        line(
          [
            [-0.53, -0.43],
            [0.53, -0.43],
          ],
          INK.mist,
          0.06,
        ) +
        line(
          [
            [-0.3, -0.1],
            [-0.34, 0],
          ],
          INK.gold,
          0.07,
        ) +
        line(
          [
            [0.3, -0.1],
            [0.34, 0],
          ],
          INK.gold,
          0.07,
        ) +
        person(0.1, 0.14, 0.96, { ...POSES.cheer, coat: SKINS[0], hat: 'wool' }) +
        blob(
          [
            [-0.5, -0.42],
            [0.5, -0.42],
            [0.42, -0.12],
            [0, -0.06],
            [-0.42, -0.12],
          ],
          INK.white,
        ),
    ),

  // The stones of the wall keep a fixed length of 30 units, and a wider sheet gets more of them.
  // The wall is 0.08h high and has two rows of 0.04h; the lower joints are moved by 15, half a
  // stone, to make a proper bond. The wall is painted after the church and the lamps and covers
  // their feet, and the ground begins exactly where it ends.
  chapelWall: (w, h) =>
    sky(w, h, '#27394a', '#8b8c8a', '#d9b27e') +
    hills(w, h, h * 0.64, h * 0.2, '#4d5b57', 6) +
    church(w * 0.5, h * 0.82, h * 0.56) +
    lampPost(w * 0.14, h * 0.9, h * 0.5) +
    lampPost(w * 0.88, h * 0.9, h * 0.5) +
    box(-10, h * 0.82, w + 20, h * 0.08, INK.stone) +
    times(
      w / 30,
      i =>
        line(
          [
            [i * 30, h * 0.82],
            [i * 30, h * 0.86],
          ],
          INK.slate,
          2,
        ) +
        line(
          [
            [i * 30 + 15, h * 0.86],
            [i * 30 + 15, h * 0.9],
          ],
          INK.slate,
          2,
        ),
    ) +
    box(-10, h * 0.9, w + 20, h, INK.moss),

  // The boards are 36 units wide on any sheet, but the pots scale with h. At least three pots are
  // drawn: 300 by 200 gives 1.5 / 0.3 = 5, with the last one centred at 1.42h, or 284. Their sizes
  // repeat after three and their colours after five, so a pair returns only after fifteen. The
  // widest lid reaches about 0.14h to each side, which leaves room within the spacing of 0.31h.
  stewPots: (w, h) =>
    sky(w, h, '#a3b7b2', '#e6dab2') +
    hills(w, h, h * 0.5, h * 0.14, '#93a26d', 6) +
    box(-10, h * 0.62, w + 20, h, INK.stone) +
    times(w / 36, i =>
      line(
        [
          [i * 36 + 8, h * 0.66],
          [i * 36 + 8, h],
        ],
        INK.slate,
        2,
      ),
    ) +
    line(
      [
        [0, h * 0.8],
        [w, h * 0.8],
      ],
      INK.slate,
      2,
    ) +
    times(Math.max(3, Math.round(w / h / 0.3)), i =>
      group(
        h * 0.18 + i * h * 0.31,
        h * 0.62,
        h * (0.2 + (i % 3) * 0.03),
        blob(
          [
            [-0.5, -0.6],
            [0.5, -0.6],
            [0.44, 0],
            [-0.44, 0],
          ],
          [INK.rust, INK.sea, INK.gold, INK.leaf, INK.plum][i % 5] as string,
        ) +
          line(
            [
              [-0.54, -0.62],
              [0.54, -0.62],
            ],
            INK.black,
            0.08,
          ) +
          dot(0, -0.72, 0.08, INK.black),
      ),
    ),

  // The tufts of grass are scattered by remainders and not by chance, so they fall in the same
  // places each time: tuft 1 is at 0.37w, 0.77h and tuft 3 at 0.11w, 0.81h. The stream starts at
  // 0.66h and the pool is painted over that end, while the other end leaves the sheet at 1.04h.
  // The thick leg is drawn after the boot and overlaps its top edge slightly, so no gap opens
  // between them.
  spring: (w, h) =>
    sky(w, h, '#7d98a1', '#c5cdbd') +
    peaks(w, h, h * 0.46, h * 0.34, '#667c86', '#8fa2a4', 5, 4) +
    blob(
      [
        [-20, h * 0.46],
        [w * 0.4, h * 0.4],
        [w + 20, h * 0.5],
        [w + 20, h + 20],
        [-20, h + 20],
      ],
      '#7d8f52',
    ) +
    times(26, i =>
      line(
        [
          [w * ((i * 0.37) % 1), h * (0.54 + ((i * 0.23) % 0.42))],
          [w * ((i * 0.37) % 1) + 3, h * (0.51 + ((i * 0.23) % 0.42))],
        ],
        INK.leaf,
        3,
      ),
    ) +
    curve(
      [
        [w * 0.52, h * 0.66],
        [w * 0.46, h * 0.78],
        [w * 0.58, h * 0.88],
        [w * 0.5, h * 1.04],
      ],
      INK.mist,
      h * 0.04,
    ) +
    oval(w * 0.52, h * 0.65, h * 0.09, h * 0.035, INK.sky) +
    group(
      w * 0.34,
      h * 0.68,
      h * 0.42,
      blob(
        [
          [-0.14, -0.62],
          [0.08, -0.62],
          [0.1, -0.2],
          [0.34, -0.12],
          [0.36, 0],
          [-0.16, 0],
        ],
        INK.earth,
      ) +
        box(-0.18, 0, 0.56, 0.05, INK.black) +
        line(
          [
            [-0.04, -1.4],
            [-0.03, -0.6],
          ],
          INK.navy,
          0.26,
        ),
    ) +
    person(w * 0.8, h * 0.66, h * 0.4, { ...POSES.point, coat: INK.rust, hat: 'brim', skirt: true }, -1),

  // The replace changes only the first path in the hills' markup, and it relies on that text being
  // there: without a match the hills would be drawn at full strength. The dark box from 0.56h then
  // covers whatever reaches below the window. The crowd's base is at 1.04h, below the sheet, so
  // the people are cut off at the lower edge. There are at least two of them, and 300 by 200 gives
  // five.
  lastSeat: (w, h) =>
    sky(w, h, '#2a3a48', '#46606b') +
    box(w * 0.1, h * 0.1, w * 0.8, h * 0.46, INK.gold, 'rx="12"') +
    hills(w * 0.9, h * 0.5, h * 0.42, h * 0.14, INK.moss, 4).replace('<path', '<path opacity=".5"') +
    box(-10, h * 0.56, w + 20, h, '#2a3a48') +
    crowd(w * 0.1, h * 1.04, w * 0.8, h * 0.78, Math.max(2, w / h / 0.3), 13, POSES.stand),
} satisfies Record<string, Picture>
