/** The paper's name and icons as its news show them, and the pages that explain them. */
import { box, dot, INK } from '../drawing/brush.ts'
import type { Size } from '../geometry.ts'
import { fontCss } from '../layout/type.ts'
import { drawPicture } from '../pictures/pictures.ts'

type Drawing = { svg: string; size: Size }

/**
 * Width and height are pixels, the viewBox is the field the content is drawn on. An icon's 24
 * units on 96 pixels make 4 pixels a unit, so its stroke of 1.8 comes out 7.2 wide.
 */
const svg = ({ width, height }: Size, viewBox: string, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${viewBox}">${content}</svg>`

const ICON = { width: 96, height: 96 }

/** Strokes on a field of 24 x 24. */
const icon = (strokes: string): Drawing => ({
  size: ICON,
  svg: svg(
    ICON,
    '0 0 24 24',
    `<g fill="none" stroke="${INK.night}" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round">${strokes}</g>`,
  ),
})

/**
 * 160 pixels for 50 units, 3.2 a unit: the disc of radius 14.5 is 93 pixels across, with more than
 * 33 free on each side. The shapes shrink to 16.8 units and start at 16.6, which puts their middle
 * at 25, the disc's own.
 */
const BADGE = { width: 160, height: 160 }

/** Fingers find more than eyes: the free ground around the disc belongs to the button. White shapes on a field of 24 x 24. */
const badge = (shapes: string): Drawing => ({
  size: BADGE,
  svg: svg(
    BADGE,
    '0 0 50 50',
    `<circle cx="25" cy="25" r="14.500" fill="${INK.night}" stroke="#fff"/><g transform="translate(16.600 16.600) scale(.7)" fill="#fff">${shapes}</g>`,
  ),
})

/** On printed pages: there is more to see here. */
export const badges: Record<string, Drawing> = {
  camera: badge(
    `<path d="M8.500 4h7l1.500 2.500h3.500A1.500 1.500 0 0 1 22 8v10.500a1.500 1.500 0 0 1-1.500 1.500h-17A1.500 1.500 0 0 1 2 18.500V8a1.500 1.500 0 0 1 1.500-1.500H7z"/><circle cx="12" cy="13" r="3.600" fill="none" stroke="${INK.night}" stroke-width="2"/>`,
  ),
  cinema2: badge('<path d="M8 4.500v15l12-7.500z"/>'),
  go: badge(
    '<path d="M5 12h13M12.500 6l6 6-6 6" fill="none" stroke="#fff" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/>',
  ),
}

const NAMEPLATE = { width: 1200, height: 160 }

/**
 * The field is as large as the picture, so places are pixels; x = 600 is half the width and has to
 * move with it. The name goes into the markup as it stands, so an ampersand has to arrive as an
 * entity.
 */
const nameplate = (name: string): Drawing => ({
  size: NAMEPLATE,
  svg: svg(
    NAMEPLATE,
    `0 0 ${NAMEPLATE.width} ${NAMEPLATE.height}`,
    `${box(0, 0, NAMEPLATE.width, NAMEPLATE.height, '#fff')}<text x="600" y="116" text-anchor="middle" fill="${INK.night}" style="${fontCss('title', 104)}">${name}</text>`,
  ),
})

/** Over the texts of the printed edition, by edition. */
export const nameplates = {
  logo_main: nameplate('The Ellory Tidings'),
  logo_north: nameplate('Ellory Tidings North'),
}

const LOGO = { width: 840, height: 120 }

/**
 * y is the line the letters stand on, not their top. What is in more lands among the tag's
 * attributes.
 */
const words = (text: string, x: number, y: number, size: number, more = '') =>
  `<text x="${x}" y="${y}" font-family="Liberation Serif, Georgia, serif" font-size="${size}" fill="${INK.night}" ${more}>${text}</text>`

/** A page of the tutorial: a picture, and one thing to know. */
function lesson(size: Size, picture: string, [title, ...lines]: [string, ...string[]]): Drawing {
  const { width, height } = size
  // The picture takes the upper 55 per cent: 734 of the phone's 1334 pixels, 1126 of the tablet's
  // 2048. The words are placed from its lower edge.
  const drawn = Math.round(height * 0.55)
  // The measure for all the type: 36 on the phone. There the title stands at 734 + 72 = 806, the
  // lines at 878 and about 925. SVG text does not wrap, so each line of a lesson has to fit the
  // width by itself.
  const letters = Math.round(width / 21)
  const center = 'text-anchor="middle"'
  return {
    size,
    svg: svg(
      size,
      `0 0 ${width} ${height}`,
      box(0, 0, width, height, INK.cream) +
        drawPicture(picture, width, drawn) +
        words(title, width / 2, drawn + letters * 2, letters * 1.2, `${center} font-weight="bold"`) +
        lines
          .map((line, place) =>
            words(line, width / 2, drawn + letters * (4 + place * 1.3), letters * 0.9, center),
          )
          .join(''),
    ),
  }
}

const PHONE = { width: 750, height: 1334 }
const TABLET = { width: 1536, height: 2048 }

/**
 * The compass ring ends .01 beside its start, because an arc that ends where it began is not drawn
 * at all; the z closes the gap. The jobs are lettering on a wide strip, so they do without the
 * square icon helper.
 */
export const newsDrawings: Record<string, Drawing> = {
  home: icon('<path d="M3.5 11 12 4l8.5 7"/><path d="M6 9.500V20h12V9.500"/><path d="M10 20v-6h4v6"/>'),
  own: icon('<path d="M4 5h7v8H4zM14 5h6v4h-6zM14 12h6v7h-6zM4 16h7v3H4z"/>'),
  compass: icon('<path d="M12 3.500a8.500 8.500 0 1 0 .01 0z"/><path d="m15.500 8.500-2 5-5 2 2-5z"/>'),
  jobs: {
    size: LOGO,
    svg: svg(
      LOGO,
      `0 0 ${LOGO.width} ${LOGO.height}`,
      words('Situations vacant', LOGO.width / 2, 82, 72, 'text-anchor="middle" font-style="italic"'),
    ),
  },
  saved: icon('<path d="M7 4h10v16l-5-4-5 4z"/>'),
  paper: icon(
    `<path d="M4 5h13v13a2 2 0 0 0 2 2H6a2 2 0 0 1-2-2z"/><path d="M17 9h3v9a2 2 0 0 1-2 2"/><path d="M7 9h7M7 12.500h7M7 16h4"/>${dot(14, 16, 0.4, INK.night)}`,
  ),
  'tutorial/phone/1': lesson(PHONE, 'breakfast', [
    'Good morning',
    'The news stand beside the printed paper.',
    'Pull them down, and they are new.',
  ]),
  'tutorial/phone/2': lesson(PHONE, 'books', [
    'Keep what you like',
    'Press the bookmark on a story,',
    'and find it again under “Saved”.',
  ]),
  'tutorial/tablet/1': lesson(TABLET, 'breakfast', [
    'Good morning',
    'The news stand beside the printed paper.',
    'Press the bookmark on a story to keep it.',
  ]),
}
