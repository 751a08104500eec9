/**
 * The arrows beside the pages: a light arrow on a dark ground that lets the page through. A paper that tints them keeps
 * both apart.
 */
import { type PackagedPicture, picture } from '../../../../lib/style/icons/drawn'

type Arrows = Record<'backPage' | 'backSection' | 'forwardPage' | 'forwardSection', PackagedPicture>

const ground = (shape: string) => `<path d="${shape}" fill-opacity=".55"/>`
const arrow = (path: string) =>
  `<path d="${path}" fill="none" stroke="#fff" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"/>`
const mirrored = (width: number, elements: string) =>
  `<g transform="matrix(-1 0 0 1 ${width} 0)">${elements}</g>`

const WIDTH = 30
const PAGE = 'M18 -7l-7 7 7 7'
const SECTION = 'M14 -7l-7 7 7 7M21 -7l-7 7 7 7'

/** A tab at the page's edge. */
const tab = (height: number, path: string, forward = false) => {
  const elements =
    ground(`M0 0h22a8 8 0 0 1 8 8v${height - 16}a8 8 0 0 1-8 8H0z`) +
    `<g transform="translate(0 ${height / 2})">${arrow(path)}</g>`
  return picture([0, 0, WIDTH, height], forward ? mirrored(WIDTH, elements) : elements)
}

/** A disc. */
const disc = (path: string, forward = false) => {
  const elements = `${ground('M0 15a15 15 0 0 1 30 0 15 15 0 0 1-30 0z')}<g transform="translate(0 15)">${arrow(path)}</g>`
  return picture([0, 0, WIDTH, WIDTH], forward ? mirrored(WIDTH, elements) : elements)
}

/** By the version of the set. */
export const arrows: Record<1 | 2, Arrows> = {
  1: {
    backPage: tab(90, PAGE),
    backSection: tab(70, SECTION),
    forwardPage: tab(90, PAGE, true),
    forwardSection: tab(70, SECTION, true),
  },
  2: {
    backPage: disc(PAGE),
    backSection: disc(SECTION),
    forwardPage: disc(PAGE, true),
    forwardSection: disc(SECTION, true),
  },
}

/** From an extra paper to the one that it belongs to. */
export const backToPaper: PackagedPicture = picture(
  [0, 0, WIDTH, WIDTH],
  ground('M0 15a15 15 0 0 1 30 0 15 15 0 0 1-30 0z') + arrow('M8 13h9a4 4 0 0 1 0 8h-5M12 9l-4 4 4 4'),
)
