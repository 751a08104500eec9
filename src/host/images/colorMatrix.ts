/** Draws views through colour matrices. */

/** Four rows of five values, for red, green, blue and alpha. The fifth column is added, on a scale up to 255. */
export type ColorMatrix = readonly number[]

const SVG = 'http://www.w3.org/2000/svg'
const SCALE = 255

const known = new Map<string, string>()
let drawing: SVGSVGElement | undefined

/** The value of a style's `filter` attribute. */
export function filterOf(matrix: ColorMatrix): string {
  const values = matrix.map((value, index) => (index % 5 === 4 ? value / SCALE : value)).join(' ')
  let filter = known.get(values)
  if (!filter) {
    const id = `colour-matrix-${known.size}`
    addFilter(id, values)
    filter = `url(#${id})`
    known.set(values, filter)
  }
  return filter
}

function addFilter(id: string, values: string): void {
  if (!drawing) {
    drawing = document.createElementNS(SVG, 'svg')
    // Hidden in any other way, browsers would ignore its filters.
    for (const name of ['width', 'height']) drawing.setAttribute(name, '0')
    drawing.setAttribute('aria-hidden', 'true')
    drawing.style.position = 'absolute'
    document.body.append(drawing)
  }
  const filter = document.createElementNS(SVG, 'filter')
  filter.id = id
  filter.setAttribute('color-interpolation-filters', 'sRGB')
  const matrix = document.createElementNS(SVG, 'feColorMatrix')
  matrix.setAttribute('values', values)
  filter.append(matrix)
  drawing.append(filter)
}
