/** The colour filters that styles can name, and what they do to colours. */
import { concatColorMatrices } from 'concat-color-matrices'
import matrices from 'rn-color-matrices'
import type { ColorMatrix } from '../../../host/images/colorMatrix'

/** One is known by a misspelt name: papers' styles use it. */
export const FILTERS = {
  COLORMATRIX: 'colormatrix',
  NORMAL: 'normal',
  RGBA: 'rgba',
  SATURATE: 'saturate',
  HUEROTATE: 'huerotate',
  LUMINANCETOALPHA: 'luminancetoalpha',
  INVERT: 'invert',
  GRAYSCALE: 'grayscale',
  SEPIA: 'sepia',
  NIGHTVISION: 'nightvision',
  WARM: 'warm',
  COOL: 'cool',
  BRIGHTNESS: 'brightness',
  CONTRAST: 'contrast',
  TEMPERATURE: 'temperature',
  TINT: 'tint',
  THRESHOLD: 'threshold',
  TECHNICOLOR: 'technicolor',
  POLAROID: 'polaroid',
  TOBGR: 'tobgr',
  KODACHROME: 'kodachrome',
  BROWNI: 'browni',
  VINTAGE: 'vintage',
  NIGHT: 'night',
  PREDATOR: 'predator',
  LSD: 'lsd',
  COLORTONE: 'colortone',
  DUOTONE: 'duotone',
  PROTANOMALY: 'protanomaly',
  DEUTERANOMALY: 'deuteranomaly',
  TRITANOMALY: 'tritanomaly',
  PROTANOPIA: 'protanopia',
  DEUTERANOPIA: 'deuteranopia',
  TRITANOPIA: 'tritanopia',
  ACHROMATOMALY: 'achormatomaly',
  ACHROMATOPSIA: 'achromatopsia',
} as const

/** Each with positional parameters for its matrix. */
export type FilterList = readonly { filter: string; params?: unknown }[]
type MatrixMaker = (...params: unknown[]) => ReturnType<typeof matrices.normal>

const makers = new Map(
  Object.entries(matrices).map(([name, make]) => [
    name === 'achromatomaly' ? FILTERS.ACHROMATOMALY : name.toLowerCase(),
    make as MatrixMaker,
  ]),
)

/** The first filter acts first. Nothing when the list names no known filter. */
export function matrixOf(filters: unknown): ColorMatrix | undefined {
  const list: FilterList = Array.isArray(filters) ? filters : []
  const found = list.flatMap(({ filter, params }) => {
    const matrix = makers.get(filter)?.(...(Array.isArray(params) ? params : []))
    // Papers write the parameters: a colour that is none gives no numbers.
    return matrix?.every(Number.isFinite) ? [matrix] : []
  })
  return found.length > 0 ? concatColorMatrices(found) : undefined
}
