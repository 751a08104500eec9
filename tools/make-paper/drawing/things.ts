/** Things to eat, to read and to play on: x is the middle, y the table or the ground. */
import { blob, box, curve, dot, group, INK, line, oval, randomFrom, shape, times } from './brush.ts'

/**
 * Shared by bookRow and bookPile, which both use the length of this list for their draw, so a
 * colour can be added here alone.
 */
const SPINES = [
  INK.rust,
  INK.navy,
  INK.gold,
  INK.leaf,
  INK.plum,
  INK.sea,
  INK.brick,
  INK.sand,
  INK.slate,
] as const

/** Books standing on a shelf whose board is at y. */
export function bookRow(x: number, y: number, length: number, height: number, seed = 1): string {
  // The seed fixes the whole row. Each book draws its width, height and colour in that order, so
  // another draw would change the books after it.
  const random = randomFrom(seed)
  let books = ''
  // The loop has no step of its own, because books differ in width; left moves at the end of the
  // body. Height must be above zero, since every advance is a share of it. With height 100, a last
  // gap of 8 or less stays empty.
  for (let left = x; left < x + length - height * 0.08; ) {
    // The second limit trims the last book to the space that remains, so the row never passes x +
    // length.
    const width = Math.min(height * random(0.1, 0.24), x + length - left)
    const tall = height * random(0.7, 0.97)
    const color = SPINES[Math.floor(random(0, SPINES.length))] as string
    const band =
      box(left + width * 0.15, y - tall * 0.82, width * 0.7, tall * 0.05, INK.cream) +
      box(left + width * 0.15, y - tall * 0.2, width * 0.7, tall * 0.04, INK.cream)
    // The book is drawn from its own lower left corner, but the bands are already in picture
    // coordinates. The inner group moves them back by left and y, cancelling the outer move;
    // without it they would be shifted twice.
    books += group(left, y, 1, box(0, -tall, width, tall, color) + group(-left, -y, 1, band), 0)
    // The small addition leaves a gap between books, 0.8 for a height of 100.
    left += width + height * 0.008
  }
  return books
}

/** Books lying on top of each other. */
export function bookPile(x: number, y: number, size: number, count: number, seed = 1): string {
  const random = randomFrom(seed)
  // Every book is equally thick, so a pile of count books is count × 0.16 × size high.
  const thick = size * 0.16
  return times(count, i => {
    const [width, dx] = [size * random(0.75, 1.05), size * random(-0.1, 0.1)]
    // Books are stacked upwards from y. With size 100 the first has its top at y - 16 and the
    // third at y - 48, and drawing 0.96 of the thickness leaves a thin gap under each.
    const top = y - (i + 1) * thick
    const color = SPINES[Math.floor(random(0, SPINES.length))] as string
    return (
      box(x + dx - width / 2, top, width, thick * 0.96, color, `rx="${thick * 0.12}"`) +
      box(x + dx - width / 2 + width * 0.1, top + thick * 0.16, width * 0.92, thick * 0.62, INK.cream) +
      box(x + dx + width * 0.44, top + thick * 0.16, width * 0.06, thick * 0.62, INK.sand)
    )
  })
}

export function loaf(x: number, y: number, size: number): string {
  // Drawn in units of size with the table at 0, so line widths grow with the loaf. The shadow is
  // first and the cuts last. The two middle cuts start 0.04 higher, at -0.41 instead of -0.37, to
  // follow the rise of the crust.
  return group(
    x,
    y,
    size,
    oval(0, 0, 0.52, 0.05, INK.earth, 'opacity=".35"') +
      blob(
        [
          [-0.5, -0.08],
          [-0.44, -0.32],
          [-0.1, -0.46],
          [0.25, -0.43],
          [0.48, -0.26],
          [0.5, -0.06],
          [0, 0.01],
        ],
        INK.orange,
      ) +
      blob(
        [
          [-0.42, -0.22],
          [-0.1, -0.42],
          [0.26, -0.39],
          [0.42, -0.26],
          [0, -0.24],
        ],
        INK.gold,
        'opacity=".75"',
      ) +
      times(4, i =>
        curve(
          [
            [-0.3 + i * 0.18, -0.37 - (i === 1 || i === 2 ? 0.04 : 0)],
            [-0.22 + i * 0.18, -0.28],
            [-0.2 + i * 0.18, -0.17],
          ],
          INK.cream,
          0.035,
        ),
      ),
  )
}

export function pot(x: number, y: number, size: number, color: string = INK.rust): string {
  // One wisp, moved sideways by dx. It starts at -0.72, above the rim, and the three calls differ
  // only in position.
  const steam = (dx: number) =>
    curve(
      [
        [dx, -0.72],
        [dx + 0.06, -0.86],
        [dx - 0.04, -1],
        [dx + 0.04, -1.16],
      ],
      INK.white,
      0.035,
      'opacity=".6"',
    )
  // The steam is drawn first, so the tilted lid can cover part of it. The brick oval is the rim,
  // and the smaller gold one inside leaves 0.05 of it showing at the sides. The six pieces in the
  // soup alternate in colour and height. The lid has a group of its own so that its knob tilts
  // with it, and it comes last to lie over the rim.
  return group(
    x,
    y,
    size,
    steam(-0.2) +
      steam(0.06) +
      steam(0.28) +
      blob(
        [
          [-0.46, -0.5],
          [0.46, -0.5],
          [0.43, -0.1],
          [0.3, 0],
          [-0.3, 0],
          [-0.43, -0.1],
        ],
        color,
      ) +
      oval(0, -0.5, 0.46, 0.09, INK.brick) +
      oval(0, -0.49, 0.41, 0.065, INK.gold) +
      times(6, i => dot(-0.3 + i * 0.12, -0.49 + (i % 2) * 0.025, 0.028, i % 2 ? INK.leaf : INK.orange)) +
      curve(
        [
          [-0.46, -0.4],
          [-0.6, -0.38],
          [-0.58, -0.26],
          [-0.45, -0.27],
        ],
        INK.night,
        0.045,
      ) +
      curve(
        [
          [0.46, -0.4],
          [0.6, -0.38],
          [0.58, -0.26],
          [0.45, -0.27],
        ],
        INK.night,
        0.045,
      ) +
      group(0.3, -0.56, 1, oval(0, 0, 0.42, 0.06, color) + dot(0.02, -0.07, 0.04, INK.night), -24),
  )
}

export function cheeses(x: number, y: number, size: number): string {
  // The board goes first and the cheeses stand on its upper edge at -0.03. The wedge is two shapes
  // that share the edge from (0.08, -0.12) to (0.56, -0.22), so moving that edge means changing
  // both. The knife's blade and handle likewise meet at (-0.1, -0.42).
  return group(
    x,
    y,
    size,
    box(-0.62, -0.03, 1.24, 0.06, INK.earth, 'rx=".02"') +
      box(-0.5, -0.3, 0.56, 0.27, INK.gold, 'rx=".04"') +
      oval(-0.22, -0.3, 0.28, 0.075, INK.cream) +
      shape(
        [
          [0.08, -0.03],
          [0.56, -0.03],
          [0.56, -0.22],
          [0.08, -0.12],
        ],
        INK.orange,
      ) +
      shape(
        [
          [0.08, -0.12],
          [0.56, -0.22],
          [0.4, -0.3],
        ],
        INK.gold,
      ) +
      [
        [0.22, -0.07, 0.026],
        [0.36, -0.1, 0.036],
        [0.48, -0.07, 0.022],
        [0.48, -0.15, 0.02],
      ]
        .map(([cx = 0, cy = 0, r = 0]) => dot(cx, cy, r, INK.rust, 'opacity=".6"'))
        .join('') +
      line(
        [
          [-0.1, -0.42],
          [0.16, -0.3],
        ],
        INK.stone,
        0.03,
      ) +
      line(
        [
          [-0.28, -0.5],
          [-0.1, -0.42],
        ],
        INK.earth,
        0.045,
      ),
  )
}

export function fiddle(x: number, y: number, size: number, turn = 0, wood: string = INK.orange): string {
  // The neck runs down to -0.5 and goes first, so the body, whose top is at -0.6, covers its end.
  // The pegs alternate sides, each 0.02 above the last. The strings come last to pass over neck,
  // bridge and tailpiece, at x from -0.022 to 0.023. The turn applies to the whole instrument
  // about its lower end.
  return group(
    x,
    y,
    size,
    line(
      [
        [0, -0.5],
        [0, -1],
      ],
      INK.night,
      0.06,
    ) +
      dot(0, -1.03, 0.045, wood) +
      times(4, i =>
        line(
          [
            [i % 2 ? 0.03 : -0.03, -0.93 - i * 0.02],
            [i % 2 ? 0.09 : -0.09, -0.93 - i * 0.02],
          ],
          INK.night,
          0.02,
        ),
      ) +
      blob(
        [
          [0, -0.6],
          [0.16, -0.55],
          [0.17, -0.42],
          [0.1, -0.32],
          [0.2, -0.2],
          [0.17, -0.03],
          [0, 0.01],
          [-0.17, -0.03],
          [-0.2, -0.2],
          [-0.1, -0.32],
          [-0.17, -0.42],
          [-0.16, -0.55],
        ],
        wood,
      ) +
      curve(
        [
          [0.07, -0.36],
          [0.095, -0.3],
          [0.07, -0.24],
        ],
        INK.night,
        0.015,
      ) +
      curve(
        [
          [-0.07, -0.36],
          [-0.095, -0.3],
          [-0.07, -0.24],
        ],
        INK.night,
        0.015,
      ) +
      box(-0.05, -0.25, 0.1, 0.02, INK.night) +
      shape(
        [
          [-0.03, -0.2],
          [0.03, -0.2],
          [0.02, -0.03],
          [-0.02, -0.03],
        ],
        INK.night,
      ) +
      times(4, i =>
        line(
          [
            [-0.022 + i * 0.015, -0.95],
            [-0.022 + i * 0.015, -0.15],
          ],
          INK.cream,
          0.004,
        ),
      ),
    turn,
  )
}

export function horn(x: number, y: number, size: number, flip = 1): string {
  // The lowest part of the tube is about a third of size above y, so the horn floats over that
  // point, at a height where a figure could hold it. The oval closes the bell at its wide end, and
  // the tube is drawn over the narrow one. The shape is not symmetrical, so flip decides which way
  // the bell points.
  return group(
    x,
    y,
    size,
    blob(
      [
        [0.1, -0.9],
        [0.5, -0.98],
        [0.46, -0.62],
        [0.2, -0.6],
      ],
      INK.gold,
    ) +
      oval(0.48, -0.8, 0.06, 0.2, INK.orange) +
      curve(
        [
          [0.2, -0.72],
          [-0.05, -0.66],
          [-0.08, -0.4],
          [0.12, -0.34],
          [0.22, -0.5],
          [0, -0.56],
          [-0.2, -0.72],
        ],
        INK.gold,
        0.07,
      ),
    0,
    flip,
  )
}

export function chair(x: number, y: number, size: number, wood: string = INK.earth): string {
  // The back is on the right, so the chair faces left. The far right leg and its back post are a
  // single line from -0.08 to -1. The seat is drawn after the legs and posts to cover where they
  // meet. The slats are 0.15 apart, at -0.62, -0.77 and -0.92 on the near post, and end 0.04
  // higher on the far one.
  return group(
    x,
    y,
    size,
    line(
      [
        [-0.22, 0],
        [-0.2, -0.48],
      ],
      wood,
      0.045,
    ) +
      line(
        [
          [0.22, 0.03],
          [0.2, -0.46],
        ],
        wood,
        0.045,
      ) +
      line(
        [
          [-0.1, -0.1],
          [-0.09, -0.5],
        ],
        wood,
        0.035,
      ) +
      line(
        [
          [0.31, -0.08],
          [0.32, -1],
        ],
        wood,
        0.045,
      ) +
      line(
        [
          [0.2, -0.46],
          [0.22, -0.96],
        ],
        wood,
        0.045,
      ) +
      shape(
        [
          [-0.26, -0.47],
          [0.21, -0.44],
          [0.34, -0.52],
          [-0.12, -0.54],
        ],
        INK.sand,
      ) +
      times(3, i =>
        line(
          [
            [0.21, -0.62 - i * 0.15],
            [0.32, -0.66 - i * 0.15],
          ],
          wood,
          0.045,
        ),
      ),
  )
}

export function marrow(x: number, y: number, size: number): string {
  // The stripes follow the round body because they lie close together at the ends and spread in
  // the middle. Subtracting 1.5 centres the four ends on -0.18, from -0.225 to -0.135, while the
  // middles run from -0.35 to -0.05. The stalk is drawn last, over the left tip.
  return group(
    x,
    y,
    size,
    oval(0.02, 0.01, 0.56, 0.05, INK.black, 'opacity=".25"') +
      blob(
        [
          [-0.54, -0.16],
          [-0.4, -0.36],
          [0, -0.42],
          [0.42, -0.36],
          [0.56, -0.18],
          [0.42, -0.01],
          [0, 0.02],
          [-0.42, -0.02],
        ],
        INK.leaf,
      ) +
      times(4, i =>
        curve(
          [
            [-0.5, -0.18 + (i - 1.5) * 0.03],
            [0, -0.35 + i * 0.1],
            [0.52, -0.18 + (i - 1.5) * 0.03],
          ],
          i % 2 ? INK.moss : INK.gold,
          0.025,
        ),
      ) +
      curve(
        [
          [-0.53, -0.17],
          [-0.64, -0.24],
          [-0.66, -0.34],
        ],
        INK.moss,
        0.06,
      ),
  )
}
