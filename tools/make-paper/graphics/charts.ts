/** Charts. Each takes its place's size and the colour of the section. */
import { box, curve, dot, INK, line, oval, type Point, times } from '../drawing/brush.ts'
import { label } from './label.ts'

const QUIET = '#6a645a'

/**
 * The number is the fill in percent. The list's length sets the column width, and its order runs
 * from left to right.
 */
const LAKES: [string, number][] = [
  ['Dunmallow', 96],
  ['High Tarn', 91],
  ['Long Water', 88],
  ['Marl Mere', 74],
  ['Skell', 99],
]
const DRY = 40

export function reservoirs(width: number, height: number): string {
  const step = width / LAKES.length
  // The 44 is 22 at the top for the caption and 22 at the foot for the names. The 22 in level and
  // in the boxes is that same top margin, so they change together.
  const depth = height - 44
  // y grows downward, so a fuller lake gives a smaller y. At a height of 244 the depth is 200: a
  // part of 96 lands at 22 + 8 = 30, and DRY at 22 + 120 = 142.
  const level = (part: number) => 22 + depth * (1 - part / 100)
  return (
    LAKES.map(([name, part], i) => {
      // y is the water's surface. The white number stands 27 below it, so it needs that much water
      // behind it: at a depth of 200, a part of about 14 or more.
      const [x, wide, y] = [i * step + 4, step - 8, level(part)]
      return (
        box(x, 22, wide, depth, '#ece6d8') +
        box(x, y, wide, 22 + depth - y, INK.sea) +
        curve(
          [
            [x + 6, y + 5],
            [x + wide * 0.3, y + 8],
            [x + wide * 0.6, y + 4],
            [x + wide - 6, y + 8],
          ],
          INK.mist,
          1.6,
        ) +
        label(x + wide / 2, y + 27, String(part), 16, {
          face: 'sansBold',
          color: INK.white,
          anchor: 'middle',
        }) +
        label(x + wide / 2, height - 5, name, Math.min(11.5, step / 5.6), { anchor: 'middle' })
      )
    }).join('') +
    line(
      [
        [0, level(DRY)],
        [width, level(DRY)],
      ],
      INK.rust,
      1.6,
      'stroke-dasharray="2 5"',
    ) +
    label(width, 14, 'full = 100', 11, { anchor: 'end', color: QUIET })
  )
}

/**
 * from is the value at the foot of the plot and to the one at its top. They must differ, since
 * plot divides by their distance.
 */
type Series = { values: number[]; color: string; from: number; to: number }

function plot(
  { values, from, to }: Series,
  left: number,
  top: number,
  width: number,
  height: number,
): Point[] {
  // The first value falls on the left edge and the last on the right, so at least two are needed:
  // a single one would divide 0 by 0. Values outside from and to are not held back and land
  // outside the plot.
  return values.map((value, i) => [
    left + (i / (values.length - 1)) * width,
    top + height * (1 - (value - from) / (to - from)),
  ])
}

export function herring(width: number, height: number, accent: string): string {
  // The bars are measured against 130 and the catch against 80, two separate scales on one base
  // line. The labels 112, 61 and 67 are written out by hand below and must follow the first and
  // last boats and the last catch.
  const boats = [112, 108, 101, 97, 90, 84, 79, 75, 70, 66, 61]
  const landed: Series = {
    values: [41, 44, 39, 47, 45, 52, 50, 58, 55, 63, 67],
    color: accent,
    from: 0,
    to: 80,
  }
  const [top, bottom] = [26, height - 24]
  const step = width / boats.length
  // Starting half a step in puts the points over the middles of the bars, as long as both lists
  // are equally long. At a width of 550 the step is 50 and the points run from 25 to 525, 50
  // apart.
  const points = plot(landed, step / 2, top, width - step, bottom - top)
  return (
    boats
      .map((count, i) =>
        box(
          i * step + 3,
          bottom - ((bottom - top) * count) / 130,
          step - 6,
          ((bottom - top) * count) / 130,
          i === boats.length - 1 ? '#a9b9b6' : '#d3dbd5',
        ),
      )
      .join('') +
    line(
      [
        [0, bottom],
        [width, bottom],
      ],
      INK.black,
      1,
    ) +
    line(points, accent, 3.4) +
    points.map(([x, y]) => dot(x, y, 4, accent)).join('') +
    label(4, bottom + 16, 'ten years ago', 11.5, { color: QUIET }) +
    label(width - 4, bottom + 16, 'today', 11.5, { color: QUIET, anchor: 'end' }) +
    label(step / 2, bottom - 8, '112', 12, { face: 'sansBold', anchor: 'middle' }) +
    label(width - step / 2, bottom - 8, '61', 12, { face: 'sansBold', anchor: 'middle' }) +
    label(0, 14, 'boats', 12, { face: 'sansBold', color: '#7d8c89' }) +
    label(width, 14, 'herring, in thousand boxes', 12, { face: 'sansBold', color: accent, anchor: 'end' }) +
    label(points.at(-1)?.[0] ?? 0, (points.at(-1)?.[1] ?? 0) - 10, '67', 13, {
      face: 'sansBold',
      color: accent,
      anchor: 'middle',
    })
  )
}

/** Ten years of the glacier's deepest note, written as notes. */
export function glacierNote(width: number, height: number, accent: string): string {
  const hertz = [82, 84, 85, 88, 90, 92, 95, 97, 101, 104]
  const [top, bottom] = [34, height - 34]
  const gap = (bottom - top) / 5
  return (
    times(5, i =>
      line(
        [
          [0, top + (i + 0.5) * gap],
          [width, top + (i + 0.5) * gap],
        ],
        INK.stone,
        1,
      ),
    ) +
    hertz
      .map((value, i) => {
        // The stave spans 80 to 106 hertz. At a height of 198 that is 130 units, 5 to a hertz: 82
        // lies 10 above the bottom, at 154, and 104 at 44.
        const [x, y] = [
          24 + (i / (hertz.length - 1)) * (width - 48),
          bottom - ((value - 80) / 26) * (bottom - top),
        ]
        const stem = Math.min(46, (bottom - top) * 0.34)
        // The head turns about its own centre, and the stem stays outside the group so that it
        // remains upright. Every third note gets its number, which includes the last, at index 9.
        return (
          `<g transform="rotate(-18 ${x.toFixed(1)} ${y.toFixed(1)})">${oval(x, y, 8.5, 6, i === hertz.length - 1 ? accent : INK.black)}</g>` +
          line(
            [
              [x + 7.6, y - 2],
              [x + 7.6, y - stem],
            ],
            i === hertz.length - 1 ? accent : INK.black,
            1.8,
          ) +
          (i % 3
            ? ''
            : label(x, bottom + 22, String(value), 12.5, {
                face: 'sansBold',
                anchor: 'middle',
                color: i === hertz.length - 1 ? accent : INK.black,
              }))
        )
      })
      .join('') +
    label(0, 14, 'ten years ago', 11.5, { color: QUIET }) +
    label(width, 14, 'this year', 11.5, { color: QUIET, anchor: 'end' })
  )
}

export function woolPrice(width: number, height: number, accent: string): string {
  const price: Series = {
    values: [
      2.1, 2.0, 1.8, 1.9, 1.6, 1.5, 1.3, 1.35, 1.2, 1.1, 1.15, 1.0, 1.1, 0.95, 1.05, 1.1, 1.0, 1.1, 1.6, 3.4,
    ],
    color: accent,
    from: 0,
    to: 3.7,
  }
  const [top, bottom] = [16, height - 22]
  const points = plot(price, 28, top, width - 44, bottom - top)
  // Repeats the scale of plot for the guide lines, so the 3.7 must stay equal to price.to. At a
  // height of 223, 1.80 lies at 111 and the last price, 3.40, at 31.
  const y = (florins: number) => top + (bottom - top) * (1 - florins / 3.7)
  const [lastX = 0, lastY = 0] = points.at(-1) ?? []
  return (
    [1, 2, 3]
      .map(
        florins =>
          line(
            [
              [28, y(florins)],
              [width, y(florins)],
            ],
            '#ded7c8',
            1,
          ) + label(0, y(florins) + 4, `${florins}.00`, 11.5, { color: QUIET }),
      )
      .join('') +
    line(
      [
        [28, bottom],
        [width, bottom],
      ],
      INK.black,
      1,
    ) +
    line(
      [
        [28, y(1.8)],
        [width, y(1.8)],
      ],
      INK.black,
      1.6,
      'stroke-dasharray="2 5"',
    ) +
    label(width * 0.42, y(1.8) - 6, 'shearing, 1.80', 11.5, { color: QUIET }) +
    line(points, accent, 3.6) +
    dot(lastX, lastY, 6, accent) +
    label(lastX - 12, lastY + 5, '3.40', 17, { face: 'sansBold', color: accent, anchor: 'end' }) +
    label(28, bottom + 16, 'twenty years ago', 11.5, { color: QUIET }) +
    label(width, bottom + 16, 'Thursday', 11.5, { anchor: 'end', color: QUIET })
  )
}
