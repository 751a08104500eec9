/** Skies, hills, water and what grows. */
import {
  blob,
  box,
  curve,
  dot,
  glow,
  INK,
  line,
  oval,
  type Point,
  randomFrom,
  shaded,
  shape,
  times,
} from './brush.ts'

export function sky(width: number, height: number, ...colors: string[]): string {
  // The box goes 10 past the picture on all sides, which keeps its own edges out of view.
  return shaded(colors, fill => box(-10, -10, width + 20, height + 20, fill))
}

export function sun(x: number, y: number, radius: number, color: string = INK.cream): string {
  // The glow reaches four times the radius and goes first, so that the disc stays crisp on top of
  // it.
  return glow(x, y, radius * 4, color, 0.55) + dot(x, y, radius, color)
}

export function stars(width: number, height: number, count: number, seed = 1): string {
  // The same seed gives the same sky. Each star draws x, y, radius and opacity in that order, so a
  // new draw in between would move the stars that follow.
  const random = randomFrom(seed)
  return times(count, () =>
    dot(
      random(0, width),
      random(0, height),
      random(0.6, 2),
      INK.cream,
      `opacity="${random(0.4, 1).toFixed(2)}"`,
    ),
  )
}

export function cloud(x: number, y: number, size: number, color: string = INK.white, opacity = 0.85): string {
  const puffs: [number, number, number][] = [
    [-0.9, 0, 0.35],
    [-0.35, -0.22, 0.5],
    [0.3, -0.12, 0.55],
    [0.9, 0.05, 0.33],
  ]
  // The puffs are ovals flattened to 0.62 of their width, with offsets and radii in parts of size.
  const body = puffs
    .map(([dx, dy, r]) => oval(x + dx * size, y + dy * size, r * size, r * size * 0.62, color))
    .join('')
  // Opacity is set on the group, not on each puff; otherwise the overlaps would show as denser
  // patches. The bar joins the puffs along the bottom, and its corner radius is half its height,
  // so the ends are round.
  return `<g opacity="${opacity}">${body}${box(x - size * 1.1, y - size * 0.02, size * 2.2, size * 0.22, color, `rx="${size * 0.11}"`)}</g>`
}

/** A line of hills from edge to edge, filled down to the bottom of the picture. */
export function hills(
  width: number,
  height: number,
  y: number,
  rise: number,
  fill: string,
  seed = 1,
  steps = 7,
): string {
  const random = randomFrom(seed)
  // The points run from -30 to width + 30, and steps must be at least 1 because it divides. With y
  // 300 and rise 80, a point lies between 220 and 320, as the draw may dip a quarter of the rise
  // below y.
  const ridge = Array.from(
    { length: steps + 1 },
    (_, i): Point => [(i / steps) * (width + 60) - 30, y - random(-0.25, 1) * rise],
  )
  // The extra points lie well outside the picture, so the blob's rounded corners fall out of
  // sight.
  return blob(
    [[-80, height + 60], [-80, ridge[0]?.[1] ?? y], ...ridge, [width + 80, y], [width + 80, height + 60]],
    fill,
  )
}

/** Mountains with corners, lit from the left, with snow on top. */
export function peaks(
  width: number,
  height: number,
  y: number,
  rise: number,
  fill: string,
  lit: string,
  seed = 1,
  count = 5,
): string {
  // Peaks are painted in order from left to right, each over the one before.
  const random = randomFrom(seed)
  return times(count, i => {
    const x = ((i + random(0.2, 0.8)) / count) * width
    const top = y - rise * random(0.55, 1)
    // Half the base is 0.8 to 1.3 slots, so a whole base is wider than its slot and neighbours
    // overlap into one range.
    const half = (width / count) * random(0.8, 1.3)
    // How far the snow comes down. With y 300 and top 200 it is 32, where the slope is about 0.29
    // of half from the middle, so the snow's outer corners at 0.3 sit close to the edges.
    const drop = (y - top) * 0.32
    return (
      shape(
        [
          [x - half, height],
          [x - half, y + 10],
          [x, top],
          [x + half, y + 10],
          [x + half, height],
        ],
        fill,
      ) +
      shape(
        [
          [x - half, y + 10],
          [x, top],
          [x - half * 0.1, y + 10],
        ],
        lit,
      ) +
      shape(
        [
          [x - half * 0.3, top + drop],
          [x, top],
          [x + half * 0.3, top + drop],
          [x + half * 0.1, top + drop * 0.75],
          [x - half * 0.06, top + drop * 1.15],
        ],
        INK.snow,
      )
    )
  })
}

export function water(width: number, height: number, y: number, colors: string[], seed = 1): string {
  const random = randomFrom(seed)
  const depth = height - y
  return (
    shaded(colors, fill => box(-10, y, width + 20, depth + 20, fill)) +
    times(depth / 7, i => {
      // The power 1.3 packs the glints near the horizon and spreads them towards the viewer. With
      // depth 140 there are 20 steps, and step 10 lies 0.5 ** 1.3 × 140 + 6, about 63, below y
      // rather than 76.
      const at = y + 6 + (i / (depth / 7)) ** 1.3 * depth
      const x = random(0, width)
      // Nearer glints are longer as well as thicker, growing with their distance below the
      // horizon.
      const length = random(0.04, 0.12) * width * (0.5 + (at - y) / depth)
      return line(
        [
          [x, at],
          [x + length, at],
        ],
        INK.white,
        1 + (1.6 * (at - y)) / depth,
        `opacity="${random(0.15, 0.45).toFixed(2)}"`,
      )
    })
  )
}

export function birds(
  x: number,
  y: number,
  size: number,
  count: number,
  color: string = INK.white,
  seed = 1,
): string {
  const random = randomFrom(seed)
  return times(count, () => {
    // The flock spreads five sizes to either side and two up or down, so x and y are its middle.
    const [cx, cy, s] = [x + random(-5, 5) * size, y + random(-2, 2) * size, size * random(0.5, 1)]
    return curve(
      [
        [cx - s, cy - s * 0.35],
        [cx - s * 0.4, cy - s * 0.5],
        [cx, cy],
        [cx + s * 0.4, cy - s * 0.5],
        [cx + s, cy - s * 0.35],
      ],
      color,
      Math.max(1.5, s * 0.13),
    )
  })
}

export function roundTree(
  x: number,
  y: number,
  size: number,
  fill: string = INK.leaf,
  lit: string = INK.moss,
): string {
  // The trunk goes first and ends inside the crown, which hides its top. The lighter patch comes
  // last, on the upper left.
  return (
    line(
      [
        [x, y],
        [x, y - size * 0.5],
      ],
      INK.earth,
      size * 0.07,
    ) +
    blob(
      [
        [x - size * 0.36, y - size * 0.5],
        [x - size * 0.3, y - size * 0.85],
        [x, y - size],
        [x + size * 0.32, y - size * 0.82],
        [x + size * 0.36, y - size * 0.48],
        [x, y - size * 0.32],
      ],
      fill,
    ) +
    blob(
      [
        [x - size * 0.3, y - size * 0.6],
        [x - size * 0.22, y - size * 0.84],
        [x, y - size * 0.92],
        [x - size * 0.02, y - size * 0.68],
      ],
      lit,
      'opacity=".7"',
    )
  )
}

export function pine(x: number, y: number, size: number, fill: string = INK.pine): string {
  return (
    line(
      [
        [x, y],
        [x, y - size * 0.2],
      ],
      INK.earth,
      size * 0.06,
    ) +
    times(3, i => {
      // Each tier starts below the tip of the one under it, leaving no gap. For size 100 the first
      // spans heights 12 to 55 and the second 37 to 77, while the half width shrinks from 26 to
      // 20.
      const [base, half, top] = [
        y - size * (0.12 + i * 0.25),
        size * (0.26 - i * 0.06),
        y - size * (0.55 + i * 0.22),
      ]
      return shape(
        [
          [x - half, base],
          [x, top],
          [x + half, base],
        ],
        fill,
      )
    })
  )
}

/** A tree in winter: branches that halve and thin out. */
export function bareTree(x: number, y: number, size: number, color: string = INK.earth, seed = 1): string {
  const random = randomFrom(seed)
  // An angle of 0 points straight up, and positive angles turn right. The left side is finished
  // before the right one begins, and both share the generator, so changing one changes the other.
  const branch = (x: number, y: number, length: number, angle: number, width: number): string => {
    // This ends the recursion, since each level keeps 0.64 of the width. For size 100 the widths
    // are 7, 4.48, 2.87, 1.83 and 1.17, then 0.75 stops: five levels and 31 lines. Larger trees
    // get more levels, and each one doubles the branches.
    if (width < 0.8) return ''
    const end: Point = [x + Math.sin(angle) * length, y - Math.cos(angle) * length]
    return (
      line([[x, y], end], color, width) +
      branch(...end, length * random(0.66, 0.8), angle - random(0.2, 0.6), width * 0.64) +
      branch(...end, length * random(0.66, 0.8), angle + random(0.2, 0.6), width * 0.64)
    )
  }
  return branch(x, y, size * 0.28, random(-0.08, 0.08), size * 0.07)
}

export function grass(width: number, y: number, depth: number, color: string, seed = 1, count = 60): string {
  const random = randomFrom(seed)
  return times(count, () => {
    // Blades are 5 to 13 units tall whatever the picture's size; depth only spreads their roots
    // downwards from y.
    const [x, base, s] = [random(0, width), y + random(0, depth), random(5, 13)]
    return line(
      [
        [x, base],
        [x + random(-3, 3), base - s],
      ],
      color,
      1.8,
      'opacity=".6"',
    )
  })
}

export function snowfall(width: number, height: number, count: number, seed = 1): string {
  const random = randomFrom(seed)
  return times(count, () =>
    dot(
      random(0, width),
      random(0, height),
      random(1, 3.4),
      INK.white,
      `opacity="${random(0.5, 0.95).toFixed(2)}"`,
    ),
  )
}

export function rain(width: number, height: number, count: number, seed = 1): string {
  const random = randomFrom(seed)
  return times(count, () => {
    // The length s sets both the fall and the slant, so all drops are parallel: one of length 10
    // moves 3 to the left.
    const [x, y, s] = [random(0, width), random(0, height), random(8, 20)]
    return line(
      [
        [x, y],
        [x - s * 0.3, y + s],
      ],
      INK.white,
      1.2,
      'opacity=".4"',
    )
  })
}
