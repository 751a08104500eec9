/** Animals stand with their feet at y and look to the right. */
import { blob, box, curve, dot, group, INK, line, oval, type Point, shape, times } from './brush.ts'

/**
 * Coordinates are fractions of size around the point (x, y), negative ones going up, and group
 * turns them into pixels. At size 100 the fleece reaches 71 pixels above the ground, and the
 * animal runs from 45 pixels left of x to about 54 right of it. A flip of -1 mirrors it about x,
 * so that it looks left. Mind the order of the last two arguments: flip comes before the colour
 * here and in goat, but after it in dog.
 */
export function sheep(x: number, y: number, size: number, flip = 1, fleece: string = INK.cream): string {
  // Centre and radius of the overlapping discs that make up the fleece. All six rows have three
  // numbers, so the zeros given as defaults where they are read do not come into play.
  const wool = [
    [-0.28, -0.42, 0.17],
    [-0.1, -0.52, 0.19],
    [0.1, -0.52, 0.18],
    [0.26, -0.42, 0.16],
    [-0.16, -0.33, 0.18],
    [0.1, -0.32, 0.18],
  ]
  // What is drawn later covers what came before: the wool hides the tops of the legs, the face
  // lies on the wool, and the last tuft overlaps the head. The legs stand at -0.24, -0.09, 0.06
  // and 0.21.
  return group(
    x,
    y,
    size,
    times(4, i =>
      line(
        [
          [-0.24 + i * 0.15, -0.28],
          [-0.24 + i * 0.15, -0.01],
        ],
        INK.black,
        0.055,
      ),
    ) +
      wool.map(([cx = 0, cy = 0, r = 0]) => dot(cx, cy, r, fleece)).join('') +
      oval(0.43, -0.5, 0.115, 0.085, INK.black) +
      oval(0.33, -0.57, 0.06, 0.028, INK.black) +
      dot(0.46, -0.53, 0.014, INK.white) +
      dot(0.33, -0.6, 0.075, fleece),
    0,
    flip,
  )
}

/**
 * The horns rise to 1.1 times size, so a goat of size 100 needs about 110 pixels above y. The coat
 * colours body, neck, head and tail; legs, beard and horns keep their own inks.
 */
export function goat(x: number, y: number, size: number, flip = 1, coat: string = INK.white): string {
  // Tops and feet of the legs have different steps, 0.16 and 0.165, so they spread a little: the
  // hindmost foot is 0.01 behind its top, the foremost 0.005 ahead. The body follows and covers
  // the tops.
  return group(
    x,
    y,
    size,
    times(4, i =>
      line(
        [
          [-0.26 + i * 0.16, -0.3],
          [-0.27 + i * 0.165, -0.01],
        ],
        INK.stone,
        0.05,
      ),
    ) +
      blob(
        [
          [-0.38, -0.5],
          [-0.1, -0.55],
          [0.2, -0.55],
          [0.3, -0.42],
          [0.22, -0.27],
          [-0.3, -0.26],
        ],
        coat,
      ) +
      shape(
        [
          [0.12, -0.5],
          [0.36, -0.8],
          [0.46, -0.68],
          [0.28, -0.36],
        ],
        coat,
      ) +
      blob(
        [
          [0.32, -0.82],
          [0.46, -0.83],
          [0.65, -0.66],
          [0.58, -0.6],
          [0.38, -0.66],
        ],
        coat,
      ) +
      curve(
        [
          [0.38, -0.82],
          [0.3, -1],
          [0.16, -1.04],
        ],
        INK.earth,
        0.035,
      ) +
      curve(
        [
          [0.43, -0.83],
          [0.38, -1.03],
          [0.26, -1.1],
        ],
        INK.earth,
        0.035,
      ) +
      oval(0.29, -0.78, 0.09, 0.03, INK.sand) +
      dot(0.47, -0.755, 0.018, INK.black) +
      shape(
        [
          [0.5, -0.62],
          [0.56, -0.61],
          [0.52, -0.47],
        ],
        INK.stone,
      ) +
      curve(
        [
          [-0.38, -0.48],
          [-0.48, -0.58],
          [-0.44, -0.64],
        ],
        coat,
        0.05,
      ),
    0,
    flip,
  )
}

/**
 * Size is not the height: the head ends at about 0.66 of it. Colour comes before flip here, so a
 * call written for sheep or goat cannot be taken over as it is.
 */
export function dog(x: number, y: number, size: number, coat: string = INK.earth, flip = 1): string {
  // Legs, body, head and tail share the coat and run together into one outline. The black ear must
  // follow the head, which would otherwise cover it.
  return group(
    x,
    y,
    size,
    times(4, i =>
      line(
        [
          [-0.22 + i * 0.14, -0.28],
          [-0.22 + i * 0.14, -0.02],
        ],
        coat,
        0.065,
      ),
    ) +
      blob(
        [
          [-0.3, -0.42],
          [0, -0.45],
          [0.25, -0.48],
          [0.26, -0.26],
          [-0.26, -0.24],
        ],
        coat,
      ) +
      blob(
        [
          [0.2, -0.62],
          [0.36, -0.66],
          [0.54, -0.5],
          [0.5, -0.44],
          [0.28, -0.42],
        ],
        coat,
      ) +
      blob(
        [
          [0.2, -0.64],
          [0.28, -0.62],
          [0.24, -0.42],
          [0.16, -0.44],
        ],
        INK.black,
      ) +
      dot(0.53, -0.49, 0.025, INK.black) +
      dot(0.37, -0.56, 0.015, INK.white) +
      curve(
        [
          [-0.3, -0.4],
          [-0.42, -0.52],
          [-0.4, -0.64],
        ],
        coat,
        0.05,
      ),
    0,
    flip,
  )
}

/**
 * It has no flip and so looks to the right. The load is a colour, that of the band across the
 * striped cloth, and has no default.
 */
export function camel(x: number, y: number, size: number, load: string, coat: string = INK.sand): string {
  // The five stripes begin 0.058 apart and are 0.05 wide, which leaves a narrow gap, and every
  // second one hangs 0.02 lower. Their number must match the list of inks: a sixth would have the
  // fill "undefined", which the cast hides from the type checker. The band runs from -0.52 to
  // -0.46 and is drawn after them, so it covers their uneven lower ends at -0.49 and -0.47.
  return group(
    x,
    y,
    size,
    times(4, i =>
      line(
        [
          [-0.24 + i * 0.15, -0.42],
          [-0.25 + i * 0.155, -0.01],
        ],
        coat,
        0.05,
      ),
    ) +
      blob(
        [
          [-0.34, -0.5],
          [-0.2, -0.68],
          [-0.04, -0.82],
          [0.1, -0.68],
          [0.28, -0.58],
          [0.24, -0.42],
          [-0.28, -0.4],
        ],
        coat,
      ) +
      curve(
        [
          [0.22, -0.54],
          [0.42, -0.56],
          [0.46, -0.78],
          [0.48, -0.9],
        ],
        coat,
        0.1,
      ) +
      blob(
        [
          [0.42, -0.96],
          [0.52, -0.98],
          [0.68, -0.88],
          [0.64, -0.83],
          [0.46, -0.85],
        ],
        coat,
      ) +
      dot(0.53, -0.93, 0.013, INK.black) +
      times(5, i =>
        box(
          -0.2 + i * 0.058,
          -0.74 + (i % 2) * 0.02,
          0.05,
          0.25,
          [INK.rust, INK.navy, INK.gold, INK.plum, INK.sea][i] as string,
        ),
      ) +
      box(-0.22, -0.52, 0.33, 0.06, load) +
      line(
        [
          [-0.2, -0.63],
          [0.09, -0.63],
        ],
        INK.cream,
        0.012,
      ),
  )
}

/**
 * It sits, with ears up to 1.08 times size. Like the camel it cannot be mirrored by an argument.
 */
export function hare(x: number, y: number, size: number, coat: string = INK.earth): string {
  // The haunch is a half-transparent blob over the body, so it darkens the coat whatever its
  // colour. The black pupil lies on a larger gold dot and leaves a ring of it. The whiskers fan
  // out, from 0.015 apart at the nose to 0.05 at their tips; being 0.005 wide, they are half a
  // pixel at size 100.
  return group(
    x,
    y,
    size,
    blob(
      [
        [-0.3, -0.02],
        [-0.36, -0.3],
        [-0.16, -0.52],
        [0.1, -0.46],
        [0.2, -0.2],
        [0.16, 0],
      ],
      coat,
    ) +
      blob(
        [
          [-0.28, -0.02],
          [-0.26, -0.24],
          [-0.06, -0.28],
          [0.04, -0.02],
        ],
        INK.brick,
        'opacity=".35"',
      ) +
      line(
        [
          [0.12, -0.3],
          [0.15, -0.01],
          [0.24, 0],
        ],
        coat,
        0.07,
      ) +
      line(
        [
          [0.02, -0.25],
          [0.06, -0.01],
          [0.14, 0],
        ],
        coat,
        0.07,
      ) +
      blob(
        [
          [0.02, -0.5],
          [0.08, -0.68],
          [0.24, -0.7],
          [0.34, -0.56],
          [0.26, -0.47],
          [0.12, -0.42],
        ],
        coat,
      ) +
      blob(
        [
          [0.08, -0.66],
          [-0.04, -0.98],
          [0.04, -1.06],
          [0.16, -0.7],
        ],
        coat,
      ) +
      blob(
        [
          [0.14, -0.68],
          [0.08, -1.02],
          [0.17, -1.08],
          [0.22, -0.7],
        ],
        coat,
      ) +
      line(
        [
          [0.05, -0.96],
          [0.11, -0.72],
        ],
        INK.sand,
        0.025,
      ) +
      line(
        [
          [0.145, -1],
          [0.18, -0.74],
        ],
        INK.sand,
        0.025,
      ) +
      dot(0.22, -0.6, 0.028, INK.gold) +
      dot(0.222, -0.6, 0.018, INK.black) +
      dot(0.335, -0.555, 0.014, INK.black) +
      dot(-0.35, -0.08, 0.055, INK.white) +
      times(3, i =>
        line(
          [
            [0.3, -0.53 + i * 0.015],
            [0.46, -0.57 + i * 0.05],
          ],
          INK.cream,
          0.005,
        ),
      ),
  )
}

/** Seen from above, wings spread. */
export function moth(x: number, y: number, size: number, wing: string, edge: string): string {
  // Draws the right half around the middle of the body; a flip of -1 gives the left half. The
  // inner group has size 1, so its numbers stay in the units of the outer one. The lower wing
  // comes first, for the upper one to overlap it, and stays moss green whatever colours are given.
  const side = (flip: number) =>
    group(
      0,
      0,
      1,
      blob(
        [
          [0.03, 0.02],
          [0.3, 0.12],
          [0.38, 0.34],
          [0.2, 0.44],
          [0.05, 0.26],
        ],
        INK.moss,
      ) +
        blob(
          [
            [0.03, -0.16],
            [0.34, -0.38],
            [0.56, -0.3],
            [0.46, -0.02],
            [0.24, 0.12],
            [0.04, 0.06],
          ],
          wing,
        ) +
        curve(
          [
            [0.42, -0.33],
            [0.36, -0.14],
            [0.2, 0.08],
          ],
          edge,
          0.018,
        ) +
        curve(
          [
            [0.27, -0.3],
            [0.23, -0.14],
            [0.12, 0.04],
          ],
          edge,
          0.012,
        ) +
        dot(0.32, -0.2, 0.045, edge) +
        dot(0.32, -0.2, 0.024, INK.night) +
        dot(0.22, 0.26, 0.03, edge) +
        curve(
          [
            [0.02, -0.2],
            [0.09, -0.34],
            [0.16, -0.38],
          ],
          INK.earth,
          0.012,
        ) +
        times(5, i =>
          line(
            [
              [0.045 + i * 0.024, -0.25 - i * 0.028],
              [0.1 + i * 0.02, -0.24 - i * 0.03],
            ],
            INK.earth,
            0.006,
          ),
        ),
      0,
      flip,
    )
  // Here (x, y) is the middle of the moth and not the ground. The body is drawn after both halves
  // to cover the roots of the wings. The wings reach 0.56 to either side, so size 100 spans 112
  // pixels.
  return group(
    x,
    y,
    size,
    side(1) +
      side(-1) +
      oval(0, 0.03, 0.05, 0.22, INK.earth) +
      dot(0, -0.19, 0.05, INK.sand) +
      times(5, i =>
        line(
          [
            [-0.04, 0.02 + i * 0.045],
            [0.04, 0.02 + i * 0.045],
          ],
          INK.sand,
          0.008,
        ),
      ),
  )
}

/** It swims to the right; x is the tip of its tail. */
export function eel(x: number, y: number, size: number): string {
  // The points are (0, 0), (0.25, 0.36), (0.5, 0), (0.75, 0.36) and (1, 0). Since y grows
  // downwards, the bends hang below the line on which tail and head lie.
  const bends = [0, 1, 2, 3, 4].map((bend): Point => [bend * 0.25, (bend % 2) * 0.36])
  // The head is centred just past the last bend and hides the end of the stroke; its snout is at
  // 1.14 times size.
  const head = oval(1.03, 0, 0.11, 0.09, INK.pine) + dot(1.06, -0.03, 0.022, INK.white)
  return group(x, y, size, curve(bends, INK.pine, 0.13) + head)
}
