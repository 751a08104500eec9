/** Small figures that can be posed, and portraits. */
import {
  blob,
  box,
  curve,
  dot,
  group,
  INK,
  line,
  oval,
  type Point,
  randomFrom,
  shape,
  times,
} from './brush.ts'

/**
 * Each field may be left out, and person then fills in its own default, so the entries in POSES
 * need give only hands, feet and lean. In hands and feet the first point belongs to the limb at
 * negative x, drawn behind the body, and the second to the one at positive x.
 */
export type Pose = {
  coat?: string
  legs?: string
  skin?: string
  hair?: string
  hat?: 'cap' | 'wool' | 'brim' | 'none'
  hatColor?: string
  /** Where the hands and feet are, from the shoulders and the hips, in parts of the height. */
  hands?: [Point, Point]
  feet?: [Point, Point]
  /**
   * Degrees for the whole figure about the point on the ground, not a bend at the waist. The run
   * and kick poses lean opposite ways.
   */
  lean?: number
  skirt?: boolean
}

export const SKINS = ['#f0c9a4', '#d9a273', '#a96f48', '#7a4b31', '#f3d3b6'] as const
const HAIRS = [INK.black, INK.earth, INK.gold, INK.stone, INK.rust] as const
const COATS = [INK.rust, INK.navy, INK.gold, INK.sea, INK.plum, INK.moss, INK.brick, INK.slate] as const

/**
 * As const keeps the exact names and tuples, while satisfies still checks each entry against Pose.
 * That is why person can take stand.hands and stand.feet as defaults without testing whether they
 * exist.
 */
export const POSES = {
  stand: {
    hands: [
      [-0.07, 0.27],
      [0.07, 0.27],
    ],
    feet: [
      [-0.05, 0.4],
      [0.05, 0.4],
    ],
  },
  point: {
    hands: [
      [-0.07, 0.27],
      [0.3, -0.03],
    ],
    feet: [
      [-0.06, 0.4],
      [0.05, 0.4],
    ],
  },
  cheer: {
    hands: [
      [-0.16, -0.27],
      [0.16, -0.27],
    ],
    feet: [
      [-0.07, 0.4],
      [0.07, 0.4],
    ],
  },
  hold: {
    hands: [
      [0.14, 0.14],
      [0.17, 0.13],
    ],
    feet: [
      [-0.05, 0.4],
      [0.05, 0.4],
    ],
  },
  run: {
    hands: [
      [-0.17, 0.1],
      [0.2, 0.07],
    ],
    feet: [
      [-0.25, 0.27],
      [0.17, 0.38],
    ],
    lean: 12,
  },
  kick: {
    hands: [
      [-0.22, 0.02],
      [0.2, 0.12],
    ],
    feet: [
      [-0.1, 0.4],
      [0.31, 0.2],
    ],
    lean: -12,
  },
  sit: {
    hands: [
      [0.14, 0.19],
      [0.16, 0.2],
    ],
    feet: [
      [0.2, 0.24],
      [0.24, 0.24],
    ],
  },
} as const satisfies Record<string, Pose>

/** x is the middle of the figure, y the ground, size its height. */
export function person(x: number, y: number, size: number, pose: Pose, flip = 1): string {
  // The cast only tells the type checker that hands and feet are there. At run time they may be
  // missing, and the defaults then give the standing pose.
  const {
    coat = INK.rust,
    legs = INK.night,
    skin = SKINS[0],
    hair = INK.earth,
    hat = 'none',
    hatColor = INK.navy,
    hands = POSES.stand.hands,
    feet = POSES.stand.feet,
    lean = 0,
    skirt,
  } = pose as Pose & { hands: [Point, Point]; feet: [Point, Point] }
  // The figure is drawn one unit tall with the ground at 0 and up as negative y. A standing foot
  // goes 0.4 down from the hip at -0.42, ending at -0.02, just above the ground.
  const [shoulder, hip]: [number, number] = [-0.78, -0.42]
  // The middle point is shifted sideways by bend to make a knee or elbow. For the kicking leg,
  // from (0.035, -0.42) by (0.31, 0.2), the knee falls at (0.21, -0.32) and the foot at (0.345,
  // -0.22).
  const limb = (from: Point, [dx, dy]: Point, bend: number, color: string, width: number) =>
    curve([from, [from[0] + dx / 2 + bend, from[1] + dy / 2], [from[0] + dx, from[1] + dy]], color, width)
  // The shoe reaches 0.01 behind the ankle and 0.05 ahead of it, so the unflipped figure faces
  // positive x. It repeats the hip offset of 0.035 used by the limb, and the two must change
  // together.
  const leg = (i: 0 | 1) =>
    limb([i ? 0.035 : -0.035, hip], feet[i], 0.02, legs, 0.075) +
    line(
      [
        [(i ? 0.035 : -0.035) + feet[i][0] - 0.01, hip + feet[i][1]],
        [(i ? 0.035 : -0.035) + feet[i][0] + 0.05, hip + feet[i][1]],
      ],
      INK.black,
      0.05,
    )
  const arm = (i: 0 | 1) => {
    const from: Point = [i ? 0.075 : -0.075, shoulder + 0.03]
    return (
      limb(from, hands[i], i ? 0.02 : -0.02, coat, 0.065) +
      dot(from[0] + hands[i][0], from[1] + hands[i][1], 0.03, skin)
    )
  }
  // All four are built on every call and one is picked by name. The hair is part of 'none', so the
  // hair colour shows only on a bare head.
  const hats = {
    none: blob(
      [
        [-0.08, -0.9],
        [-0.07, -0.985],
        [0, -1.01],
        [0.075, -0.98],
        [0.06, -0.94],
        [-0.02, -0.95],
      ],
      hair,
    ),
    cap: shape(
      [
        [-0.08, -0.94],
        [-0.07, -1],
        [0.06, -1],
        [0.08, -0.955],
        [0.13, -0.945],
      ],
      hatColor,
    ),
    wool:
      blob(
        [
          [-0.08, -0.93],
          [-0.07, -1],
          [0, -1.03],
          [0.07, -1],
          [0.08, -0.93],
        ],
        hatColor,
      ) + dot(0, -1.04, 0.025, INK.cream),
    brim: shape(
      [
        [-0.14, -0.94],
        [-0.07, -0.95],
        [-0.06, -1.04],
        [0.06, -1.04],
        [0.07, -0.95],
        [0.14, -0.94],
      ],
      hatColor,
    ),
  }
  // Coat and skirt are one shape in the coat colour. The skirt's hem is at -0.24, lower than the
  // coat's -0.37, and covers more of the legs.
  const body = skirt
    ? shape(
        [
          [-0.08, shoulder],
          [0.08, shoulder],
          [0.15, hip + 0.18],
          [-0.15, hip + 0.18],
        ],
        coat,
      )
    : blob(
        [
          [-0.09, shoulder + 0.01],
          [0, shoulder - 0.03],
          [0.09, shoulder + 0.01],
          [0.1, hip + 0.05],
          [-0.1, hip + 0.05],
        ],
        coat,
      )
  // Later pieces cover earlier ones: the far arm and the legs go under the body, the hat over the
  // head, and the near arm over everything. Moving arm(1) forward would hide a hand held in front
  // of the coat.
  const figure =
    arm(0) +
    leg(0) +
    leg(1) +
    body +
    line(
      [
        [0, shoulder],
        [0, shoulder - 0.06],
      ],
      skin,
      0.05,
    ) +
    dot(0.005, -0.915, 0.072, skin) +
    hats[hat] +
    arm(1)
  // The lean has its own inner group, so it happens in the figure's own units before the outer
  // group places, scales and flips the result.
  return group(x, y, size, group(0, 0, 1, figure, lean), 0, flip)
}

export function crowd(
  x: number,
  y: number,
  length: number,
  size: number,
  count: number,
  seed = 1,
  pose: Pose = POSES.stand,
): string {
  // One generator serves the whole crowd, so the same seed gives the same people. Adding, removing
  // or reordering a draw changes everyone after it.
  const random = randomFrom(seed)
  return times(count, i => {
    // The cast relies on the draw staying below the length; an index equal to it would give
    // undefined.
    const pick = <T>(values: readonly T[]) => values[Math.floor(random(0, values.length))] as T
    // Each figure gets its own slot and stays out of the outer tenth on both sides. With length
    // 400 and count 4, the first stands between x + 10 and x + 90, so centres are at least 20
    // apart.
    return person(
      x + ((i + random(0.1, 0.9)) / count) * length,
      y + random(-0.05, 0.05) * size,
      size * random(0.86, 1.06),
      {
        ...pose,
        coat: pick(COATS),
        legs: pick([INK.night, INK.slate, INK.earth]),
        skin: pick(SKINS),
        hair: pick(HAIRS),
        hat: pick(['none', 'none', 'cap', 'wool', 'brim'] as const),
        hatColor: pick(COATS),
        skirt: random() < 0.3,
      },
    )
  })
}

export type Face = {
  skin: string
  hair: string
  coat: string
  scarf?: string
  glasses?: boolean
  beard?: boolean
  style: 'bun' | 'short' | 'long' | 'cap' | 'wool'
  hatColor?: string
}

/** Head and shoulders, standing on the bottom edge of the picture. */
export function portrait(width: number, height: number, face: Face): string {
  const { skin, hair, coat, scarf, glasses, beard, style, hatColor = INK.navy } = face
  // The shoulders span 0.92 units, so a narrow picture is limited by its width: 300 by 400 gives
  // 315 × 0.98 = 308.7, and shoulders about 284 wide.
  const size = Math.min(width * 1.05, height) * 0.98
  const dark = INK.black
  // Hair behind the head, drawn first so that the face leaves only its edges showing. Each style
  // needs an entry both here and in top.
  const back = {
    bun: dot(0, -0.86, 0.1, hair) + oval(0, -0.62, 0.2, 0.24, hair),
    short: oval(0, -0.65, 0.185, 0.2, hair),
    long: blob(
      [
        [-0.2, -0.28],
        [-0.23, -0.6],
        [0, -0.86],
        [0.23, -0.6],
        [0.2, -0.28],
      ],
      hair,
    ),
    cap: oval(0, -0.62, 0.18, 0.17, hair),
    wool: oval(0, -0.62, 0.18, 0.17, hair),
  }
  const fringe = blob(
    [
      [-0.165, -0.6],
      [-0.16, -0.75],
      [0, -0.83],
      [0.16, -0.75],
      [0.165, -0.6],
      [0.11, -0.7],
      [-0.03, -0.735],
      [-0.12, -0.69],
    ],
    hair,
  )
  const top = {
    bun: fringe,
    short: fringe,
    long: fringe,
    cap:
      blob(
        [
          [-0.18, -0.68],
          [-0.17, -0.82],
          [0, -0.88],
          [0.17, -0.82],
          [0.18, -0.68],
        ],
        hatColor,
      ) +
      line(
        [
          [-0.19, -0.69],
          [0.24, -0.685],
        ],
        dark,
        0.03,
      ),
    wool:
      blob(
        [
          [-0.18, -0.67],
          [-0.17, -0.82],
          [0, -0.9],
          [0.17, -0.82],
          [0.18, -0.67],
        ],
        hatColor,
      ) +
      line(
        [
          [-0.16, -0.68],
          [0.16, -0.68],
        ],
        INK.cream,
        0.06,
      ) +
      dot(0, -0.92, 0.05, INK.cream),
  }
  // Brows follow the hair colour, except that snow hair gets stone brows.
  const eye = (x: number) =>
    dot(x, -0.585, 0.014, dark) +
    curve(
      [
        [x - 0.035, -0.635],
        [x, -0.65],
        [x + 0.035, -0.637],
      ],
      hair === INK.snow ? INK.stone : hair,
      0.013,
    )
  // Painted from back to front. The coat runs to 0.05 below the bottom edge so that no gap shows
  // there, and the mouth comes after the beard, in cream, because it lies on top of it.
  const drawing =
    back[style] +
    blob(
      [
        [-0.46, 0.05],
        [-0.4, -0.2],
        [-0.12, -0.31],
        [0.12, -0.31],
        [0.4, -0.2],
        [0.46, 0.05],
      ],
      coat,
    ) +
    box(-0.07, -0.45, 0.14, 0.18, skin) +
    oval(0, -0.42, 0.075, 0.035, INK.earth, 'opacity=".25"') +
    oval(0, -0.585, 0.155, 0.19, skin) +
    (beard
      ? blob(
          [
            [-0.155, -0.55],
            [-0.13, -0.42],
            [0, -0.35],
            [0.13, -0.42],
            [0.155, -0.55],
            [0.07, -0.5],
            [-0.07, -0.5],
          ],
          hair,
        )
      : '') +
    dot(-0.09, -0.525, 0.03, INK.rust, 'opacity=".22"') +
    dot(0.09, -0.525, 0.03, INK.rust, 'opacity=".22"') +
    eye(-0.06) +
    eye(0.06) +
    curve(
      [
        [0, -0.58],
        [0.018, -0.535],
        [-0.004, -0.528],
      ],
      INK.earth,
      0.01,
      'opacity=".7"',
    ) +
    curve(
      [
        [-0.045, -0.475],
        [0, -0.462],
        [0.05, -0.48],
      ],
      beard ? INK.cream : INK.brick,
      0.013,
    ) +
    (glasses
      ? [-0.06, 0.06]
          .map(x => dot(x, -0.585, 0.047, 'none', `stroke="${dark}" stroke-width=".01"`))
          .join('') +
        line(
          [
            [-0.013, -0.59],
            [0.013, -0.59],
          ],
          dark,
          0.01,
        )
      : '') +
    top[style] +
    (scarf
      ? blob(
          [
            [-0.15, -0.35],
            [0, -0.39],
            [0.15, -0.35],
            [0.16, -0.25],
            [0, -0.22],
            [-0.16, -0.25],
          ],
          scarf,
        ) +
        shape(
          [
            [0.04, -0.27],
            [0.14, -0.27],
            [0.18, 0.02],
            [0.07, 0.02],
          ],
          scarf,
        )
      : '') +
    line(
      [
        [0, -0.2],
        [0, 0.05],
      ],
      dark,
      0.008,
      'opacity=".4"',
    )
  // The origin is the middle of the bottom edge, so the negative y values above rise into the
  // picture.
  return group(width / 2, height, size, drawing)
}
