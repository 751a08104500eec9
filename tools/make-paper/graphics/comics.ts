/** The cartoon and the strip. Drawings and words are apart, as everywhere, so that the words stay text. */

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
  type Point,
  pane,
  shape,
  times,
} from '../drawing/brush.ts'
import { bridgeLeaf } from '../drawing/buildings.ts'
import { POSES, person } from '../drawing/people.ts'
import { birds, cloud, hills, sky, stars, sun, water } from '../drawing/scenery.ts'
import { rowingBoat } from '../drawing/vehicles.ts'
import { labels } from './label.ts'

/** The washing of a whole street, hung between the two halves of the bridge. */
export const washingLine: Picture = (w, h) => {
  // The size of both bridge halves. The limit of 0.3 of the width keeps the rope's ends apart:
  // even then they stand at 0.394 and 0.606 of the width.
  const size = Math.min(h * 0.46, w * 0.3)
  // Draws one piece hanging down from the point (x, y) on the rope. The remainder of i by 3 picks
  // the form: a plain cloth, a shirt with sleeves, or a pair of legs.
  const wash = (i: number, x: number, y: number) => {
    const s = h * 0.05
    // One entry for each of the nine pieces, so colour and form go together by position: index 7
    // is a shirt in INK.sea. The remainder keeps a larger index inside the list.
    const color = [
      INK.white,
      INK.rust,
      INK.cream,
      INK.gold,
      INK.white,
      INK.navy,
      INK.cream,
      INK.sea,
      INK.white,
    ][i % 9] as string
    if (i % 3 === 0) return box(x - s * 0.7, y, s * 1.4, s * 2, color)
    if (i % 3 === 1)
      return shape(
        [
          [x - s, y + s * 0.4],
          [x - s * 0.4, y],
          [x + s * 0.4, y],
          [x + s, y + s * 0.4],
          [x + s * 0.5, y + s * 0.7],
          [x + s * 0.5, y + s * 1.9],
          [x - s * 0.5, y + s * 1.9],
          [x - s * 0.5, y + s * 0.7],
        ],
        color,
      )
    return shape(
      [
        [x - s * 0.5, y],
        [x + s * 0.5, y],
        [x + s * 0.65, y + s * 1.9],
        [x + s * 0.12, y + s * 1.9],
        [x, y + s * 0.6],
        [x - s * 0.12, y + s * 1.9],
        [x - s * 0.65, y + s * 1.9],
      ],
      color,
    )
  }
  // Offsets in parts of size from the point where the left half is placed, so the rope's end moves
  // and grows with the bridge. The line below mirrors it for the right half.
  const from: Point = [w * 0.22 + size * 0.58, h * 0.66 - size * 1.03]
  const to: Point = [w * 0.78 - size * 0.58, h * 0.66 - size * 1.03]
  // Later strings paint over earlier ones. The pieces follow a sine with the rope's own sag of
  // 0.05 of the height: the fifth, at 4.6 / 9.2 = 0.5, hangs at the lowest point. The sag in the
  // curve and in the sine must change together.
  return (
    sky(w, h, '#b9cdc6', '#efe2bd') +
    cloud(w * 0.5, h * 0.12, h * 0.1) +
    water(w, h, h * 0.66, [INK.sea, INK.navy], 3) +
    bridgeLeaf(w * 0.22, h * 0.66, size, 1) +
    bridgeLeaf(w * 0.78, h * 0.66, size, -1) +
    curve([from, [w * 0.5, from[1] + h * 0.05], to], INK.black, 2) +
    times(9, i =>
      wash(
        i,
        from[0] + ((i + 0.6) / 9.2) * (to[0] - from[0]),
        from[1] + Math.sin(((i + 0.6) / 9.2) * Math.PI) * h * 0.05,
      ),
    ) +
    rowingBoat(w * 0.5, h * 0.86, h * 0.3, INK.rust, 2, 5) +
    birds(w * 0.8, h * 0.14, h * 0.035, 4)
  )
}

/**
 * A cat in a captain's coat, drawn in units of its own height: y is 0 at the seat and -1 at the
 * top of the cap. Stroke widths are in these units too, which is why they are so small.
 */
function captain(
  x: number,
  y: number,
  size: number,
  mood: 'calm' | 'wide' | 'asleep' = 'calm',
  flip = 1,
): string {
  const fur = INK.orange
  // A sleeping eye is a small sagging curve. Otherwise a white dot grows from 0.04 to 0.055 for
  // the wide mood while the pupil stays the same, which makes the stare.
  const eye = (dx: number) =>
    mood === 'asleep'
      ? curve(
          [
            [dx - 0.05, -0.66],
            [dx, -0.63],
            [dx + 0.05, -0.66],
          ],
          INK.black,
          0.018,
        )
      : dot(dx, -0.66, mood === 'wide' ? 0.055 : 0.04, INK.white) + dot(dx + 0.01, -0.66, 0.024, INK.black)
  // The order hides the joins: the tail goes behind the coat, the ears behind the head, and the
  // cap comes last, over the tops of the stripes on the brow.
  return group(
    x,
    y,
    size,
    curve(
      [
        [-0.2, -0.06],
        [-0.44, -0.1],
        [-0.46, -0.34],
      ],
      fur,
      0.08,
    ) +
      blob(
        [
          [-0.24, 0],
          [-0.22, -0.36],
          [0, -0.46],
          [0.22, -0.36],
          [0.24, 0],
        ],
        INK.navy,
      ) +
      times(3, i => dot(0.02, -0.32 + i * 0.1, 0.018, INK.gold)) +
      shape(
        [
          [-0.24, -0.74],
          [-0.24, -0.98],
          [-0.06, -0.84],
        ],
        fur,
      ) +
      shape(
        [
          [0.24, -0.74],
          [0.24, -0.98],
          [0.06, -0.84],
        ],
        fur,
      ) +
      oval(0, -0.65, 0.27, 0.22, fur) +
      times(3, i =>
        line(
          [
            [-0.05 + i * 0.05, -0.86],
            [-0.05 + i * 0.05, -0.78],
          ],
          INK.brick,
          0.022,
        ),
      ) +
      eye(-0.1) +
      eye(0.1) +
      oval(0, -0.555, 0.09, 0.055, INK.cream) +
      shape(
        [
          [-0.025, -0.6],
          [0.025, -0.6],
          [0, -0.57],
        ],
        INK.brick,
      ) +
      times(
        2,
        i =>
          line(
            [
              [0.12, -0.57 + i * 0.03],
              [0.36, -0.6 + i * 0.07],
            ],
            INK.black,
            0.007,
          ) +
          line(
            [
              [-0.12, -0.57 + i * 0.03],
              [-0.36, -0.6 + i * 0.07],
            ],
            INK.black,
            0.007,
          ),
      ) +
      blob(
        [
          [-0.2, -0.82],
          [-0.22, -0.95],
          [0, -1],
          [0.22, -0.95],
          [0.2, -0.82],
        ],
        INK.white,
      ) +
      line(
        [
          [-0.22, -0.82],
          [0.26, -0.82],
        ],
        INK.black,
        0.04,
      ) +
      dot(0, -0.9, 0.03, INK.gold),
    0,
    flip,
  )
}

/**
 * Reaches past the sides and the foot so that no edge shows. It has to come after the water and
 * before the figures that stand on it.
 */
const deck = (w: number, h: number) =>
  box(-10, h * 0.78, w + 20, h, INK.earth) +
  times(5, i =>
    line(
      [
        [0, h * (0.82 + i * 0.045)],
        [w, h * (0.82 + i * 0.045)],
      ],
      INK.brick,
      1.5,
    ),
  )
/**
 * The tail's base lies on the middle line of the oval, which is painted over it in the same white,
 * so the two read as one form. The tip is the point near the speaker.
 */
const bubble = (x: number, y: number, across: number, up: number, tip: Point) =>
  shape([[x - across * 0.25, y], tip, [x + across * 0.15, y]], INK.white) + oval(x, y, across, up, INK.white)

/**
 * Matched with WORDS by position, and panels draws exactly four. The bubbles sit at about 0.16 of
 * the height, where comicWords sets its text, so moving a bubble means moving the words as well.
 */
const PANELS: Picture[] = [
  (w, h) =>
    sky(w, h, '#8fb9bd', '#e9dcb0') +
    water(w, h, h * 0.58, [INK.sea, INK.navy], 2) +
    deck(w, h) +
    captain(w * 0.36, h * 0.92, h * 0.52) +
    person(w * 0.78, h * 0.94, h * 0.44, { ...POSES.stand, coat: INK.rust, hat: 'wool' }) +
    bubble(w * 0.5, h * 0.16, w * 0.45, h * 0.135, [w * 0.4, h * 0.42]),
  (w, h) =>
    sky(w, h, '#e0a55c', '#f1d9a6') +
    water(w, h, h * 0.58, ['#b98a55', INK.navy], 5) +
    hills(w, h * 0.6, h * 0.56, h * 0.06, INK.slate, 4) +
    deck(w, h) +
    captain(w * 0.3, h * 0.92, h * 0.52, 'wide') +
    person(w * 0.74, h * 0.94, h * 0.44, { ...POSES.point, coat: INK.rust, hat: 'wool' }, -1) +
    bubble(w * 0.54, h * 0.16, w * 0.43, h * 0.135, [w * 0.72, h * 0.46]),
  (w, h) =>
    sky(w, h, '#40596b', '#93a6a0') +
    water(w, h, h * 0.5, ['#53788a', INK.night], 7) +
    deck(w, h) +
    line(
      [
        [w * 0.62, h * 0.8],
        [w * 0.62, h * 0.66],
      ],
      INK.earth,
      7,
    ) +
    times(8, i =>
      line(
        [
          [w * 0.62, h * 0.54],
          [w * 0.62 + Math.cos(i * 0.785) * h * 0.17, h * 0.54 + Math.sin(i * 0.785) * h * 0.17],
        ],
        INK.sand,
        5,
      ),
    ) +
    dot(w * 0.62, h * 0.54, h * 0.13, 'none', `stroke="${INK.sand}" stroke-width="8"`) +
    captain(w * 0.34, h * 0.94, h * 0.54, 'wide') +
    bubble(w * 0.48, h * 0.155, w * 0.44, h * 0.13, [w * 0.38, h * 0.4]),
  (w, h) =>
    sky(w, h, '#16243a', '#3b5670') +
    stars(w, h * 0.5, 26, 3) +
    sun(w * 0.8, h * 0.4, h * 0.06) +
    water(w, h, h * 0.6, ['#2b4a60', INK.night], 4) +
    deck(w, h) +
    captain(w * 0.4, h * 0.96, h * 0.56, 'asleep') +
    bubble(w * 0.5, h * 0.16, w * 0.44, h * 0.135, [w * 0.48, h * 0.42]),
]

const WORDS = [
  ['“Captain! We’ve lost', 'the horizon!”'],
  ['“It was there before', 'lunch!”'],
  ['“Nobody panic. Where', 'did you last see it?”'],
  ['“Ah. It was behind the', 'sofa. It always is.”'],
]

const GAP = 10
/**
 * The result must divide 4 evenly, since panels takes 4 / columns as the number of rows. A place
 * of 800 by 300 gets one row of four; 600 by 300, just twice as wide as high, still gets two rows
 * of two.
 */
const columnsOf = (w: number, h: number) => (w > h * 2 ? 4 : 2)
/**
 * Shared by the drawing and the words, so that both fall into the same panels. This holds only
 * when both are given the same width and height.
 */
const panels = (
  w: number,
  h: number,
  draw: (i: number, x: number, y: number, w: number, h: number) => string,
) => {
  const columns = columnsOf(w, h)
  // The gaps lie between panels, not around them. For 400 by 300 there are two columns and two
  // rows, a panel is 195 by 145, and the last one starts at (205, 155).
  const [width, height] = [(w - GAP * (columns - 1)) / columns, (h - GAP * (4 / columns - 1)) / (4 / columns)]
  return times(4, i =>
    draw(i, (i % columns) * (width + GAP), Math.floor(i / columns) * (height + GAP), width, height),
  )
}

export const comicStrip: Picture = (w, h) =>
  box(0, 0, w, h, INK.white) +
  panels(w, h, (i, x, y, width, height) => pane(x, y, width, height, PANELS[i] as Picture))
export const comicWords = (w: number, h: number) =>
  panels(w, h, (i, x, y, width, height) => {
    // Two lines have to fit the bubble in both directions. In a panel of 195 by 145 the limits are
    // 12.2 and 8.5, so the height decides.
    const size = Math.min(width / 16, height / 17)
    return labels(x + width * 0.5, y + height * 0.155, WORDS[i] as string[], size, {
      face: 'headItalic',
      anchor: 'middle',
    })
  })
