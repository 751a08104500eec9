/** Houses and other things that stand still. */
import { box, dot, glow, INK, line, type Point, randomFrom, shape, times } from './brush.ts'

/**
 * Floors and bays follow from the size of the house when left out.
 */
type HouseColors = { wall: string; roof: string; window?: string; floors?: number; bays?: number }

/** A house seen from its gable end or its long side; x is its left edge, y the ground. */
export function house(
  x: number,
  y: number,
  width: number,
  height: number,
  colors: HouseColors,
  seed = 1,
): string {
  const { wall, roof, window = INK.gold } = colors
  const random = randomFrom(seed)
  // The roof is limited by both measures, so that neither a wide low house nor a narrow tall one
  // gets too steep a top. A house of 60 by 84 has a rise of 33.
  const rise = Math.min(width * 0.55, height * 0.6)
  // That house of 60 by 84 gets 2 floors and 2 bays. The limits apply to derived numbers, not to
  // given ones.
  const {
    floors = Math.min(3, Math.max(1, Math.round(height / 42))),
    bays = Math.min(5, Math.max(1, Math.round(width / 30))),
  } = colors
  const pane = { width: (width / bays) * 0.42, height: (height / floors) * 0.5 }
  // The chimney comes first, for the roof to hide its foot. The wall goes one pixel into the
  // ground and the eaves one pixel down over the wall, which leaves no seams.
  return (
    box(x + width * 0.68, y - height - rise * 0.95, width * 0.11, rise * 0.7, INK.brick) +
    box(x, y - height, width, height + 1, wall) +
    shape(
      [
        [x - width * 0.06, y - height + 1],
        [x + width * 0.5, y - height - rise],
        [x + width * 1.06, y - height + 1],
      ],
      roof,
    ) +
    times(floors * bays, i => {
      // Counts row by row from the top: with 2 bays, index 3 is the right-hand column of the
      // second floor.
      const column = i % bays
      const floor = Math.floor(i / bays)
      const left = x + ((column + 0.5) * width) / bays - pane.width / 2
      const top = y - height + ((floor + 0.28) * height) / floors
      // With an even number of bays the door stands right of the middle: in column 1 of 2, or 2 of
      // 4.
      const isDoor = floor === floors - 1 && column === Math.floor(bays / 2)
      if (isDoor) return box(left, top, pane.width, y - top + 1, roof)
      // About three windows in ten are dark. The door returns before this and takes no random
      // number, so changing the order or number of windows changes which are lit.
      return box(left, top, pane.width, pane.height, random() < 0.3 ? INK.slate : window)
    })
  )
}

const WALLS = [INK.cream, INK.sand, INK.mist, INK.orange, INK.rust, INK.stone, INK.gold]

/** A row of narrow town houses. */
export function street(
  x: number,
  y: number,
  length: number,
  height: number,
  seed = 1,
  window?: string,
): string {
  // Width, wall, roof and height are drawn from one sequence in this order; another order would
  // give another street for the same seed.
  const random = randomFrom(seed)
  let houses = ''
  // A house is begun as long as its left edge lies within the length, so the last one may stand
  // out beyond it, by less than 0.62 of the height.
  for (let left = x, i = 0; left < x + length; i++) {
    const width = height * random(0.42, 0.62)
    const wall = WALLS[Math.floor(random(0, WALLS.length))] as string
    const roof = random() < 0.5 ? INK.brick : INK.slate
    // Without a window colour the key is left out and house uses its gold. The seed moves on with
    // each house, so that neighbours are not lit alike.
    houses += house(
      left,
      y,
      width,
      height * random(0.62, 0.95),
      { wall, roof, ...(window && { window }) },
      seed + i,
    )
    left += width + 1
  }
  return houses
}

export function lighthouseTower(x: number, y: number, height: number): string {
  // Half the width of the tower at a fraction of its height: at height 100 it is 12 at the foot
  // and 8.1 at 0.78, where the six bands end.
  const half = (up: number) => height * (0.12 - up * 0.05)
  const band = (from: number, to: number, color: string) =>
    shape(
      [
        [x - half(from), y - height * from],
        [x - half(to), y - height * to],
        [x + half(to), y - height * to],
        [x + half(from), y - height * from],
      ],
      color,
    )
  // The gallery overlaps the topmost band, and the lantern stands on it from 0.81 to 0.91. The
  // glow comes last, so that it also lightens the tower around the lantern.
  return (
    times(6, i => band(i * 0.13, (i + 1) * 0.13, i % 2 ? INK.rust : INK.white)) +
    box(x - height * 0.1, y - height * 0.81, height * 0.2, height * 0.035, INK.night) +
    box(x - height * 0.055, y - height * 0.91, height * 0.11, height * 0.1, INK.gold) +
    line(
      [
        [x, y - height * 0.91],
        [x, y - height * 0.81],
      ],
      INK.night,
      height * 0.01,
    ) +
    shape(
      [
        [x - height * 0.08, y - height * 0.905],
        [x, y - height],
        [x + height * 0.08, y - height * 0.905],
      ],
      INK.night,
    ) +
    box(x - height * 0.02, y - height * 0.08, height * 0.04, height * 0.08, INK.night) +
    glow(x, y - height * 0.86, height * 0.3, INK.gold, 0.6)
  )
}

/** One leaf of a lifting bridge with its tower; `side` is 1 when the leaf opens to the right. */
export function bridgeLeaf(
  x: number,
  y: number,
  size: number,
  side: 1 | -1,
  color: string = INK.night,
): string {
  // Every point goes through here, so `side` mirrors tower and leaf together. The tower reaches
  // half of size below y, so y is near the hinge and not at the ground.
  const at = (dx: number, dy: number): Point => [x + side * dx * size, y + dy * size]
  const angle = 1.12
  // A point at distance t from the hinge along the raised leaf, and `off` at right angles to it,
  // towards the underside. The angle is in radians, about 64 degrees. along(1.12), the tip, is
  // about (0.61, -1.06) times size.
  const along = (t: number, off = 0): Point =>
    at(
      0.12 + Math.cos(angle) * t + off * Math.sin(angle),
      -0.05 - Math.sin(angle) * t + off * Math.cos(angle),
    )
  // Each brace ends where the next begins, at 0.25, 0.4 and so on, which makes one zigzag between
  // the two beams.
  return (
    shape([at(-0.22, 0.5), at(-0.18, -0.62), at(0.1, -0.62), at(0.14, 0.5)], INK.stone) +
    shape([at(-0.04, 0.5), at(-0.02, -0.62), at(0.1, -0.62), at(0.14, 0.5)], INK.slate) +
    shape([at(-0.24, -0.62), at(-0.04, -0.86), at(0.16, -0.62)], INK.brick) +
    shape([at(-0.1, -0.4), at(-0.1, -0.25), at(-0.02, -0.25), at(-0.02, -0.4)], INK.gold) +
    line([along(0), along(1.12)], color, size * 0.06) +
    line([along(0.05, 0.14), along(1.08, 0.1)], color, size * 0.025) +
    times(7, i =>
      line(
        [along(0.1 + i * 0.15), along(0.17 + i * 0.15, 0.12), along(0.25 + i * 0.15)],
        color,
        size * 0.017,
      ),
    ) +
    line([at(-0.04, -0.66), along(1.05)], color, size * 0.012)
  )
}

export function stoneBridge(
  x: number,
  y: number,
  span: number,
  arches: number,
  fill: string,
  hole: string,
): string {
  // All heights follow from the width of one arch, so more arches over the same span make a lower
  // bridge.
  const step = span / arches
  return (
    box(x, y - step * 0.5, span, step * 0.62, fill) +
    times(arches, i => {
      // The openings are painted over the stone, not cut out, so `hole` must match what lies
      // behind. With a step of 100 an arch is 76 wide and springs from y, its top 36.1 above; it
      // goes down to 20 below y, past the stone's edge at 12.
      const [left, right] = [x + i * step + step * 0.12, x + (i + 1) * step - step * 0.12]
      const half = (right - left) / 2
      return `<path d="M${left} ${y + step * 0.2}V${y}A${half} ${half * 0.95} 0 0 1 ${right} ${y}V${y + step * 0.2}Z" fill="${hole}"/>`
    }) +
    line(
      [
        [x, y - step * 0.5],
        [x + span, y - step * 0.5],
      ],
      INK.cream,
      3,
      'opacity=".5"',
    )
  )
}

export function church(
  x: number,
  y: number,
  size: number,
  wall: string = INK.stone,
  roof: string = INK.slate,
): string {
  // x is the left edge of the nave; the tower stands to the left of it and its eaves reach 0.23 of
  // size beyond x. The tower follows the nave and covers the joint. The windows' corner radius is
  // half their width, which rounds their ends.
  return (
    box(x, y - size * 0.36, size * 0.62, size * 0.37, wall) +
    shape(
      [
        [x - size * 0.03, y - size * 0.35],
        [x + size * 0.06, y - size * 0.56],
        [x + size * 0.6, y - size * 0.56],
        [x + size * 0.66, y - size * 0.35],
      ],
      roof,
    ) +
    box(x - size * 0.2, y - size * 0.62, size * 0.22, size * 0.63, wall) +
    shape(
      [
        [x - size * 0.23, y - size * 0.61],
        [x - size * 0.09, y - size],
        [x + size * 0.05, y - size * 0.61],
      ],
      roof,
    ) +
    dot(x - size * 0.09, y - size * 0.5, size * 0.045, INK.cream) +
    times(3, i =>
      box(
        x + size * (0.1 + i * 0.17),
        y - size * 0.27,
        size * 0.06,
        size * 0.16,
        INK.gold,
        `rx="${size * 0.03}"`,
      ),
    )
  )
}

export function lampPost(
  x: number,
  y: number,
  size: number,
  color: string = INK.night,
  isLit = true,
): string {
  // The glow lies beneath post and lantern and spreads to 1.37 times size above y. An unlit lamp
  // has none, and its glass is pale.
  return (
    (isLit ? glow(x, y - size * 0.92, size * 0.45, INK.gold, 0.7) : '') +
    line(
      [
        [x, y],
        [x, y - size * 0.82],
      ],
      color,
      size * 0.035,
    ) +
    line(
      [
        [x - size * 0.05, y],
        [x + size * 0.05, y],
      ],
      color,
      size * 0.05,
    ) +
    shape(
      [
        [x - size * 0.04, y - size * 0.83],
        [x - size * 0.07, y - size * 0.96],
        [x + size * 0.07, y - size * 0.96],
        [x + size * 0.04, y - size * 0.83],
      ],
      isLit ? INK.gold : INK.mist,
    ) +
    shape(
      [
        [x - size * 0.09, y - size * 0.955],
        [x, y - size * 1.03],
        [x + size * 0.09, y - size * 0.955],
      ],
      color,
    )
  )
}
