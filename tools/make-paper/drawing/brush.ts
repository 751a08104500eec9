/** The few strokes from which all drawings are made. They return SVG text; sizes are in the picture's own pixels. */

export type Point = [x: number, y: number]
/** Draws a picture that fills the given size, whatever its shape. */
export type Picture = (width: number, height: number) => string

/**
 * With "as const" each ink has its own literal type. That is why parameters with an ink as default
 * are declared as string: otherwise they would accept that one colour alone.
 */
export const INK = {
  night: '#1c2a3a',
  navy: '#27455c',
  sea: '#3d7482',
  mist: '#9dbdc0',
  sky: '#cfe0dc',
  snow: '#f3f3ec',
  cream: '#f4e8cf',
  sand: '#e2c998',
  gold: '#dda63f',
  orange: '#cf7434',
  rust: '#ad4b2b',
  brick: '#7f3427',
  plum: '#57384f',
  moss: '#74863f',
  leaf: '#4c6b3c',
  pine: '#2a4638',
  stone: '#8d9089',
  slate: '#56616a',
  earth: '#6b4a34',
  black: '#1d1a18',
  white: '#fdfbf5',
} as const

/** The same seed gives the same numbers, so that every printing gives the same picture. */
export function randomFrom(seed: number): (least?: number, most?: number) => number {
  // The state belongs to the returned function, so two generators do not disturb each other. The
  // product may exceed 32 bits; the first call wraps it.
  let state = seed * 2654435761
  return (least = 0, most = 1) => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    // The shift by 0 makes the number unsigned, so the fraction runs from 0 to just below 1. With
    // whole bounds, rounding down random(0, 7) therefore gives an index from 0 to 6.
    return least + (((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296) * (most - least)
  }
}

/**
 * A fractional count is rounded and a negative one draws nothing.
 */
export function times(count: number, draw: (index: number) => string): string {
  return Array.from({ length: Math.max(0, Math.round(count)) }, (_, i) => draw(i)).join('')
}

/**
 * Three decimals keep the SVG short. They also limit drawings made in fractions of a size: 0.001
 * is the finest step, and a width below 0.0005 becomes 0.
 */
const n = (value: number) => String(Math.round(value * 1000) / 1000)
const joined = (points: Point[]) => points.map(([x, y]) => `${n(x)} ${n(y)}`).join('L')

/**
 * Negative sizes become 0, as SVG does not allow them. The last argument goes into the tag as it
 * stands, so it must be whole attributes, such as opacity=".5".
 */
export function box(x: number, y: number, width: number, height: number, fill: string, more = ''): string {
  return `<rect x="${n(x)}" y="${n(y)}" width="${n(Math.max(0, width))}" height="${n(Math.max(0, height))}" fill="${fill}" ${more}/>`
}

export function dot(x: number, y: number, radius: number, fill: string, more = ''): string {
  return `<circle cx="${n(x)}" cy="${n(y)}" r="${n(radius)}" fill="${fill}" ${more}/>`
}

/**
 * Both measures are radii, half of what is seen.
 */
export function oval(x: number, y: number, across: number, up: number, fill: string, more = ''): string {
  return `<ellipse cx="${n(x)}" cy="${n(y)}" rx="${n(across)}" ry="${n(up)}" fill="${fill}" ${more}/>`
}

export function shape(points: Point[], fill: string, more = ''): string {
  return `<path d="M${joined(points)}Z" fill="${fill}" ${more}/>`
}

/**
 * Without fill="none" SVG would fill the path black. The round ends reach half the width beyond
 * the first and last point.
 */
export function line(points: Point[], color: string, width: number, more = ''): string {
  return `<path d="M${joined(points)}" fill="none" stroke="${color}" stroke-width="${n(width)}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`
}

/** A path through the points without corners. */
function softPath(points: Point[], closed: boolean): string {
  // Finds neighbours beyond the ends: a closed path goes round, an open one repeats its end point.
  // Of five points, -1 is the last when closed and the first when open. The list must not be
  // empty.
  const at = (i: number) =>
    points[
      closed ? (i + points.length) % points.length : Math.min(points.length - 1, Math.max(0, i))
    ] as Point
  const segments = Array.from({ length: closed ? points.length : points.length - 1 }, (_, i) => {
    const [before, from, to, after] = [at(i - 1), at(i), at(i + 1), at(i + 2)]
    // The handles follow the line between the neighbours on either side, a sixth of its length, so
    // that adjoining segments meet in the same direction. For the eel's first segment, from (0, 0)
    // to (0.25, 0.36), they are about (0.042, 0.06) and (0.167, 0.36).
    const start = [from[0] + (to[0] - before[0]) / 6, from[1] + (to[1] - before[1]) / 6]
    const end = [to[0] - (after[0] - from[0]) / 6, to[1] - (after[1] - from[1]) / 6]
    return `C${[...start, ...end, ...to].map(n).join(' ')}`
  })
  return `M${at(0).map(n).join(' ')}${segments.join('')}${closed ? 'Z' : ''}`
}

export function blob(points: Point[], fill: string, more = ''): string {
  return `<path d="${softPath(points, true)}" fill="${fill}" ${more}/>`
}

export function curve(points: Point[], color: string, width: number, more = ''): string {
  return `<path d="${softPath(points, false)}" fill="none" stroke="${color}" stroke-width="${n(width)}" stroke-linecap="round" ${more}/>`
}

/** Several shapes moved, turned and sized together; the last number mirrors when negative. */
export function group(x: number, y: number, size: number, content: string, turn = 0, flip = 1): string {
  // SVG applies these from right to left: size, then turn in degrees, then move. At (200, 300)
  // with size 100 and flip -1, the point (0.43, -0.5) lands on (157, 250).
  return `<g transform="translate(${n(x)} ${n(y)}) rotate(${n(turn)}) scale(${n(size * flip)} ${n(size)})">${content}</g>`
}

/** A picture within the picture: what is seen through a window. */
export function pane(x: number, y: number, width: number, height: number, picture: Picture): string {
  // The inner picture counts from its own corner, and what goes beyond the pane is cut off.
  return `<svg x="${n(x)}" y="${n(y)}" width="${n(width)}" height="${n(height)}">${picture(width, height)}</svg>`
}

let shades = 0

/** Fills what the callback draws with a run of colours from top to bottom. */
export function shaded(colors: string[], draw: (fill: string) => string, turn = 90): string {
  // Gradients are found by id, so each needs a new one within a drawing. There must be two colours
  // or more, as the offsets divide by their number less one: three stand at 0, 0.5 and 1. The run
  // is fitted to each filled shape separately.
  const id = `shade${++shades}`
  const stops = colors
    .map((color, i) => `<stop offset="${i / (colors.length - 1)}" stop-color="${color}"/>`)
    .join('')
  return `<linearGradient id="${id}" gradientTransform="rotate(${turn})">${stops}</linearGradient>${draw(`url(#${id})`)}`
}

export function glow(x: number, y: number, radius: number, color: string, strength = 0.8): string {
  const id = `shade${++shades}`
  return `<radialGradient id="${id}"><stop offset="0" stop-color="${color}" stop-opacity="${strength}"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient>${dot(x, y, radius, `url(#${id})`)}`
}

/** The whole drawing, with edges as if cut by hand. */
export function paper(width: number, height: number, content: string): string {
  // The content is already built when this runs, so the reset serves the next drawing, whose ids
  // begin at shade1 again. Finish one drawing before beginning another, or ids could repeat within
  // it.
  shades = 0
  // The filter shifts pixels by up to 2.5 either way. Enlarging the content about its centre keeps
  // bare edges out of sight: at a width of 600 it reaches 3.6 pixels beyond each side.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"><filter id="cut" x="0" y="0" width="1" height="1"><feTurbulence baseFrequency="0.018" numOctaves="2" seed="4"/><feDisplacementMap in="SourceGraphic" scale="5" xChannelSelector="R" yChannelSelector="G"/></filter><g filter="url(#cut)"><g transform="translate(${n(width / 2)} ${n(height / 2)}) scale(1.012) translate(${n(-width / 2)} ${n(-height / 2)})">${content}</g></g></svg>`
}
