/** What moves people about: x is the middle, y the water line or the ground. */
import { blob, box, curve, dot, group, INK, line, shape, times } from './brush.ts'
import { crowd, POSES, type Pose, person } from './people.ts'

/**
 * People come first in the markup, then the hull, then the oars: later SVG shapes cover earlier
 * ones, so the hull hides the lower part of the crew and the oars lie across its side. Points are
 * fractions of size, and the hull runs from -0.52 to 0.54, so size is roughly the boat's length.
 * Negative y is above the water line.
 */
export function rowingBoat(
  x: number,
  y: number,
  size: number,
  color: string = INK.rust,
  people = 2,
  seed = 1,
): string {
  // The spread has to come before hands, or the hands of POSES.sit would win over these two, which
  // are placed for the oars.
  const rower: Pose = {
    ...POSES.sit,
    hands: [
      [0.2, 0.14],
      [0.24, 0.16],
    ],
  }
  // The cream line shares both end points with the hull's upper edge, so it follows the rim. Move
  // the two together.
  const hull =
    blob(
      [
        [-0.52, -0.13],
        [0, -0.08],
        [0.54, -0.15],
        [0.4, 0.06],
        [0, 0.09],
        [-0.38, 0.06],
      ],
      color,
    ) +
    curve(
      [
        [-0.52, -0.13],
        [0, -0.075],
        [0.54, -0.15],
      ],
      INK.cream,
      0.025,
    )
  // Both oars start above the rim at -0.2 and end at 0.1 and 0.12, just below the hull's lowest
  // point of 0.09, so that the tips reach into the water.
  const oars =
    line(
      [
        [-0.08, -0.2],
        [0.16, 0.1],
      ],
      INK.sand,
      0.022,
    ) +
    line(
      [
        [0.02, -0.2],
        [-0.3, 0.12],
      ],
      INK.sand,
      0.022,
      'opacity=".8"',
    )
  // One or two people get the rowing hands; from three on the whole crowd simply sits, while the
  // two oars stay as they are.
  return group(
    x,
    y,
    size,
    crowd(-0.36, 0.1, 0.72, 0.5, people, seed, people > 2 ? POSES.sit : rower) + hull + oars,
  )
}

export function sailingBoat(
  x: number,
  y: number,
  size: number,
  sail: string = INK.cream,
  hull: string = INK.brick,
): string {
  // The hull is drawn last because the mast goes down to -0.05, below the deck at -0.1, and its
  // foot must be covered. Both sails stop at -0.16, which leaves a strip of 0.06 above the deck.
  // The sail colour applies to the larger sail; the smaller one stays sand.
  return group(
    x,
    y,
    size,
    line(
      [
        [0, -0.05],
        [0, -0.95],
      ],
      INK.earth,
      0.025,
    ) +
      shape(
        [
          [0.03, -0.92],
          [0.4, -0.16],
          [0.03, -0.16],
        ],
        sail,
      ) +
      shape(
        [
          [-0.03, -0.8],
          [-0.26, -0.16],
          [-0.03, -0.16],
        ],
        INK.sand,
      ) +
      shape(
        [
          [-0.42, -0.1],
          [0.46, -0.1],
          [0.32, 0.07],
          [-0.32, 0.07],
        ],
        hull,
      ),
  )
}

export function barge(x: number, y: number, size: number, hull: string = INK.night): string {
  // Four heaps at steps of 0.15 fill the deck from -0.42 to 0.18 and end short of the cabin at
  // 0.22. Their feet are at -0.07, a little below the deck at -0.08, and the rust line drawn last
  // covers that seam.
  return group(
    x,
    y,
    size,
    shape(
      [
        [-0.5, -0.08],
        [0.5, -0.08],
        [0.46, 0.06],
        [-0.45, 0.06],
      ],
      hull,
    ) +
      box(0.22, -0.24, 0.2, 0.17, INK.cream) +
      box(0.25, -0.2, 0.05, 0.06, INK.gold) +
      box(0.33, -0.2, 0.05, 0.06, INK.gold) +
      box(0.3, -0.34, 0.06, 0.11, INK.rust) +
      times(4, i =>
        blob(
          [
            [-0.42 + i * 0.15, -0.07],
            [-0.35 + i * 0.15, -0.15],
            [-0.27 + i * 0.15, -0.07],
          ],
          INK.black,
        ),
      ) +
      line(
        [
          [-0.5, -0.075],
          [0.5, -0.075],
        ],
        INK.rust,
        0.02,
      ),
  )
}

export function bus(x: number, y: number, size: number, color: string = INK.rust, decks = 2): string {
  // Only 2 selects the tall body; any other count gets the low one. Call it with 1 or 2, as the
  // number of window rows follows decks itself.
  const height = decks === 2 ? 0.62 : 0.36
  // The body's foot stays at -0.06 for either height, since its top is -height - 0.06. Rows are
  // counted from the top: with two decks the windows start at -0.63 and -0.34, and the cream band
  // at about -0.38 runs between them. Odd windows hold a passenger, whose shoulders end exactly at
  // the window's foot; windows 1 and 5 get navy, window 3 plum.
  return group(
    x,
    y,
    size,
    box(-0.5, -height - 0.06, 1, height, color, 'rx=".05"') +
      times(decks, deck =>
        times(
          6,
          i =>
            box(-0.45 + i * 0.15, -height - 0.01 + deck * 0.29, 0.12, 0.16, INK.gold, 'rx=".015"') +
            (i % 2
              ? dot(-0.39 + i * 0.15, -height + 0.09 + deck * 0.29, 0.028, INK.earth) +
                box(
                  -0.43 + i * 0.15,
                  -height + 0.115 + deck * 0.29,
                  0.08,
                  0.035,
                  i % 4 === 1 ? INK.navy : INK.plum,
                )
              : ''),
        ),
      ) +
      box(-0.5, -height * 0.48 - 0.08, 1, 0.035, INK.cream) +
      times(
        2,
        i => dot(-0.3 + i * 0.6, -0.05, 0.075, INK.black) + dot(-0.3 + i * 0.6, -0.05, 0.03, INK.stone),
      ) +
      dot(0.485, -0.14, 0.025, INK.white),
  )
}

export function train(x: number, y: number, size: number, color: string = INK.leaf, coaches = 2): string {
  // The wheels are counted from a coach's left edge, the last at 0.315 of its 0.4 width, so each
  // coach can reuse this with its own left.
  const wheels = (from: number) => times(4, i => dot(from + 0.06 + i * 0.085, -0.02, 0.026, INK.black))
  // The engine follows the last coach, at -0.5 + coaches * 0.42, which is 0.34 for two coaches, so
  // more coaches make the train longer to the right. Its inner group has size 1 because the outer
  // group already scales it. The smoke puffs grow as they trail back from the chimney. The zero
  // defaults in the destructuring never apply, as each row has three numbers; they are there for
  // the types.
  return group(
    x,
    y,
    size,
    times(coaches, i => {
      // A coach is 0.4 long and the step is 0.42, which leaves a gap of 0.02 between coaches.
      const left = -0.5 + i * 0.42
      return (
        box(left, -0.21, 0.4, 0.18, color, 'rx=".015"') +
        box(left - 0.005, -0.225, 0.41, 0.025, INK.night, 'rx=".01"') +
        times(5, k => box(left + 0.03 + k * 0.073, -0.175, 0.05, 0.06, INK.gold)) +
        line(
          [
            [left, -0.085],
            [left + 0.4, -0.085],
          ],
          INK.cream,
          0.008,
        ) +
        wheels(left)
      )
    }) +
      group(
        -0.5 + coaches * 0.42,
        0,
        1,
        box(0, -0.24, 0.12, 0.21, INK.brick) +
          box(0.02, -0.2, 0.07, 0.07, INK.gold) +
          box(0.1, -0.17, 0.24, 0.13, INK.brick, 'rx=".03"') +
          box(0.26, -0.26, 0.035, 0.1, INK.night) +
          box(-0.01, -0.255, 0.14, 0.02, INK.night) +
          times(
            3,
            i =>
              dot(0.07 + i * 0.1, -0.025, 0.042, INK.night) + dot(0.07 + i * 0.1, -0.025, 0.016, INK.stone),
          ) +
          [
            [0.3, -0.34, 0.05],
            [0.22, -0.42, 0.07],
            [0.1, -0.5, 0.095],
          ]
            .map(([cx = 0, cy = 0, r = 0]) => dot(cx, cy, r, INK.white, 'opacity=".75"'))
            .join(''),
      ),
  )
}

export function car(x: number, y: number, size: number, color: string = INK.night): string {
  // The two panes leave 0.04 of body colour between them as a pillar. The wheels come after the
  // body so that they overlap its lower edge, and the lamp at 0.47 makes the right-hand end the
  // front.
  return group(
    x,
    y,
    size,
    blob(
      [
        [-0.5, -0.08],
        [-0.48, -0.24],
        [-0.28, -0.28],
        [-0.16, -0.44],
        [0.16, -0.44],
        [0.3, -0.27],
        [0.49, -0.22],
        [0.5, -0.08],
      ],
      color,
    ) +
      shape(
        [
          [-0.2, -0.28],
          [-0.12, -0.4],
          [0, -0.4],
          [0, -0.28],
        ],
        INK.mist,
      ) +
      shape(
        [
          [0.04, -0.28],
          [0.04, -0.4],
          [0.13, -0.4],
          [0.22, -0.28],
        ],
        INK.mist,
      ) +
      times(
        2,
        i => dot(-0.29 + i * 0.58, -0.07, 0.085, INK.black) + dot(-0.29 + i * 0.58, -0.07, 0.035, INK.stone),
      ) +
      dot(0.47, -0.18, 0.03, INK.gold),
  )
}

export function bicycle(x: number, y: number, size: number, color: string = INK.rust): string {
  // The tyre is a ring without fill, so the background shows between the spokes. Eight spokes at
  // steps of 45 degrees reach 0.2 from the hub, just inside the ring's radius of 0.21. With the
  // hub at -0.22 the tyre touches the ground at about y = 0.
  const wheel = (cx: number) =>
    dot(cx, -0.22, 0.21, 'none', `stroke="${INK.black}" stroke-width=".025"`) +
    times(8, i =>
      line(
        [
          [cx, -0.22],
          [cx + Math.cos((i * Math.PI) / 4) * 0.2, -0.22 + Math.sin((i * Math.PI) / 4) * 0.2],
        ],
        INK.stone,
        0.006,
      ),
    )
  // The frame repeats its first point to close the outline. Its rear corner and the fork's foot
  // are the two hubs, -0.29 and 0.29, so moving a wheel means moving those points too.
  return group(
    x,
    y,
    size,
    wheel(-0.29) +
      wheel(0.29) +
      line(
        [
          [-0.29, -0.22],
          [-0.02, -0.22],
          [0.2, -0.5],
          [-0.1, -0.5],
          [-0.29, -0.22],
        ],
        color,
        0.032,
      ) +
      line(
        [
          [-0.02, -0.22],
          [-0.13, -0.58],
        ],
        color,
        0.032,
      ) +
      line(
        [
          [0.29, -0.22],
          [0.17, -0.62],
          [0.26, -0.66],
        ],
        color,
        0.028,
      ) +
      line(
        [
          [-0.2, -0.59],
          [-0.06, -0.59],
        ],
        INK.black,
        0.04,
      ),
  )
}

export function swan(x: number, y: number, size: number): string {
  // The body is drawn after the neck and both passengers, so it covers the foot of the neck and
  // the people's lower halves, and they seem to sit inside it.
  return group(
    x,
    y,
    size,
    curve(
      [
        [0.22, -0.1],
        [0.34, -0.3],
        [0.24, -0.48],
        [0.32, -0.6],
      ],
      INK.white,
      0.09,
    ) +
      dot(0.34, -0.6, 0.065, INK.white) +
      shape(
        [
          [0.38, -0.63],
          [0.5, -0.575],
          [0.38, -0.56],
        ],
        INK.orange,
      ) +
      dot(0.355, -0.62, 0.012, INK.black) +
      person(-0.04, 0.06, 0.52, { ...POSES.sit, coat: INK.navy, hat: 'cap' }) +
      person(-0.2, 0.06, 0.48, { ...POSES.sit, coat: INK.gold }) +
      blob(
        [
          [-0.45, -0.24],
          [-0.2, -0.12],
          [0.2, -0.16],
          [0.34, -0.1],
          [0.25, 0.07],
          [-0.25, 0.07],
        ],
        INK.white,
      ) +
      curve(
        [
          [-0.34, -0.12],
          [-0.1, -0.04],
          [0.12, -0.08],
        ],
        INK.mist,
        0.025,
      ),
  )
}
