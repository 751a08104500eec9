/** The flags of the languages into which articles are translated, small enough for a badge. */
import { type PackagedPicture, picture } from './drawn'

/**
 * The size is also written out in the path of EDGE, in the diagonals and in the coordinates of
 * single flags. Another size has to be carried through all of these.
 */
const WIDTH = 24
const HEIGHT = 16

/** White flags need it on white paper. */
const EDGE = '<path fill="none" stroke="#000" stroke-opacity=".3" d="M.5.5h23v15H.5z"/>'

/**
 * SVG paints in the order of the elements, so the edge comes last and lies over the colours.
 */
const flag = (...elements: string[]): PackagedPicture =>
  picture([0, 0, WIDTH, HEIGHT], [...elements, EDGE].join(''))
/**
 * Goes right, down and back to the left. box(RED, 10, 0, 14, 16) gives the path "M10
 * 0h14v16h-14z".
 */
const box = (color: string, x: number, y: number, width: number, height: number) =>
  `<path fill="${color}" d="M${x} ${y}h${width}v${height}h${-width}z"/>`
/**
 * Covers the whole flag, so it has to come before everything that is to be seen on it.
 */
const ground = (color: string) => box(color, 0, 0, WIDTH, HEIGHT)
const shape = (color: string, path: string) => `<path fill="${color}" d="${path}"/>`
const disc = (color: string, x: number, y: number, radius: number) =>
  `<circle fill="${color}" cx="${x}" cy="${y}" r="${radius}"/>`

/** Stripes from top to bottom, or from left to right. */
const rows = (...colors: string[]) =>
  colors
    .map((color, at) => box(color, 0, (at * HEIGHT) / colors.length, WIDTH, HEIGHT / colors.length))
    .join('')
/**
 * Three colours give columns 8 wide that begin at 0, 8 and 16.
 */
const columns = (...colors: string[]) =>
  colors
    .map((color, at) => box(color, (at * WIDTH) / colors.length, 0, WIDTH / colors.length, HEIGHT))
    .join('')

/** Its upright stands left of the middle. */
const nordicCross = (color: string, width: number) =>
  box(color, 8 - width / 2, 0, width, HEIGHT) + box(color, 0, 8 - width / 2, WIDTH, width)

/**
 * One shade of each colour serves all the flags; a change here alters every flag that uses it.
 */
const WHITE = '#fff'
const BLACK = '#1a1a1a'
const RED = '#d4213d'
const BLUE = '#1d4fa3'
const YELLOW = '#ffce2e'
const GREEN = '#0a7b47'

/** A star of five points around the middle. */
function star(color: string, x: number, y: number, radius: number): string {
  // Ten corners, 36 degrees apart, alternately on the outer radius and at 0.4 of it. The first
  // points straight up, because y grows downwards and the cosine is subtracted. star(YELLOW, 6, 6,
  // 4) starts at "6.0 2.0" and goes on to "6.9 4.7".
  const points = Array.from({ length: 10 }, (_, at) => {
    const [distance, angle] = [at % 2 ? radius * 0.4 : radius, (at * Math.PI) / 5]
    return `${(x + distance * Math.sin(angle)).toFixed(1)} ${(y - distance * Math.cos(angle)).toFixed(1)}`
  })
  return shape(color, `M${points.join('L')}z`)
}

/**
 * The second disc hides part of the first, so behind has to be the colour that lies under the
 * moon. With x = 11.5 and radius 5 it stands at 13.25 with radius 4, which leaves the opening on
 * the right.
 */
const crescent = (color: string, behind: string, x: number, y: number, radius: number) =>
  disc(color, x, y, radius) + disc(behind, x + radius * 0.35, y, radius * 0.8)

/** Down and up, as far as the corners. */
const diagonals = (color: string, width: number) =>
  `<path stroke="${color}" stroke-width="${width}" d="M0 0l24 16M0 16 24 0"/>`

/**
 * Within a flag, later elements cover earlier ones, so wide white bands come before the narrow red
 * ones on them. Corner fields end where a stripe ends: five of nine stripes are 5 * 16 / 9, about
 * 8.9 high, and four of seven about 9.1. In hrIcon the numbers count the red cells of a chequer of
 * three by three: 2 gives x = 9 + 2 * 2 = 13 in the first row, 4 the cell in the middle.
 */
export const flags = {
  arIcon: flag(ground(GREEN), crescent(WHITE, GREEN, 11.5, 8, 5)),
  cnIcon: flag(
    ground(RED),
    star(YELLOW, 6, 6, 4),
    [3, 6, 9, 12].map((y, at) => star(YELLOW, at % 3 ? 13.5 : 11.5, y, 1.4)).join(''),
  ),
  bsIcon: flag(ground(BLUE), shape(YELLOW, 'M8 0h13v16z'), star(WHITE, 6, 3, 2), star(WHITE, 11, 9, 2)),
  daIcon: flag(ground(RED), nordicCross(WHITE, 3)),
  deIcon: flag(rows(BLACK, RED, YELLOW)),
  elIcon: flag(
    rows(BLUE, WHITE, BLUE, WHITE, BLUE, WHITE, BLUE, WHITE, BLUE),
    box(BLUE, 0, 0, 9, 8.9),
    box(WHITE, 3.6, 0, 1.8, 8.9),
    box(WHITE, 0, 3.6, 9, 1.8),
  ),
  enIcon: flag(
    ground(BLUE),
    diagonals(WHITE, 4),
    diagonals(RED, 1.5),
    box(WHITE, 9, 0, 6, 16),
    box(WHITE, 0, 5, 24, 6),
    box(RED, 10.5, 0, 3, 16),
    box(RED, 0, 6.5, 24, 3),
  ),
  esIcon: flag(ground(RED), box(YELLOW, 0, 4, 24, 8), box(RED, 5, 6, 3, 4)),
  frIcon: flag(columns(BLUE, WHITE, RED)),
  hrIcon: flag(
    rows(RED, WHITE, BLUE),
    box(WHITE, 9, 4, 6, 6),
    [0, 2, 4, 6, 8].map(at => box(RED, 9 + (at % 3) * 2, 4 + Math.floor(at / 3) * 2, 2, 2)).join(''),
  ),
  itIcon: flag(columns(GREEN, WHITE, RED)),
  jaIcon: flag(ground(WHITE), disc(RED, 12, 8, 5)),
  koIcon: flag(
    ground(WHITE),
    disc(BLUE, 12, 8, 4),
    shape(RED, 'M8 8a4 4 0 0 1 8 0 2 2 0 0 1-4 0 2 2 0 0 0-4 0z'),
    `<path stroke="${BLACK}" stroke-width="1.2" d="M3 4.5 5.5 2M4.5 6 7 3.5M17 3.5 19.5 6M18.5 2 21 4.5M3 11.5 5.5 14M4.5 10 7 12.5M17 12.5 19.5 10M18.5 14 21 11.5"/>`,
  ),
  msIcon: flag(
    rows(RED, WHITE, RED, WHITE, RED, WHITE, RED, WHITE),
    box(BLUE, 0, 0, 13, 8),
    crescent(YELLOW, BLUE, 5, 4, 3),
    star(YELLOW, 9.5, 4, 2.2),
  ),
  noIcon: flag(ground(RED), nordicCross(WHITE, 5), nordicCross(BLUE, 2.5)),
  nlIcon: flag(rows(RED, WHITE, BLUE)),
  ptIcon: flag(
    box(GREEN, 0, 0, 10, 16),
    box(RED, 10, 0, 14, 16),
    disc(YELLOW, 10, 8, 3.5),
    disc(RED, 10, 8, 1.8),
  ),
  ruIcon: flag(rows(WHITE, BLUE, RED)),
  slIcon: flag(
    rows(WHITE, BLUE, RED),
    shape(WHITE, 'M4 2h6v5c0 2-1.5 3-3 4-1.5-1-3-2-3-4z'),
    shape(BLUE, 'M5 3h4v4c0 1.5-1 2-2 3-1-1-2-1.5-2-3z'),
  ),
  sqIcon: flag(
    ground(RED),
    shape(BLACK, 'M12 5 10 2 8 3l2 2-4-1 1 5 3-1-2 4 3-1 1 3 1-3 3 1-2-4 3 1 1-5-4 1 2-2-2-1z'),
  ),
  srIcon: flag(
    rows(RED, BLUE, WHITE),
    shape(WHITE, 'M6 4h5v4c0 2-1 3-2.5 4C7 11 6 10 6 8z'),
    shape(RED, 'M7 5h3v3c0 1-.5 2-1.5 2.5C7.5 10 7 9 7 8z'),
  ),
  svIcon: flag(ground(BLUE), nordicCross(YELLOW, 3)),
  usIcon: flag(
    rows(RED, WHITE, RED, WHITE, RED, WHITE, RED),
    box(BLUE, 0, 0, 12, 9.1),
    [2, 6, 10].map(x => [2.5, 6.5].map(y => star(WHITE, x, y, 1.5)).join('')).join(''),
  ),
}
