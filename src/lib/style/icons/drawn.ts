/**
 * The app's own icons are lines of one weight on a transparent ground; whoever shows them gives them their colour. They
 * are drawn on a grid of whole points, so that their edges are sharp.
 */
import { PlatformUtils } from '../../utils/PlatformUtils'

/** A picture that comes with the app: its size is known before it is drawn. */
export type PackagedPicture = { uri: string; width: number; height: number }

/** Left and top corner, then width and height of what is seen. */
type Frame = readonly [left: number, top: number, width: number, height: number]

/** The SVG elements of a line drawing. */
export function lineDrawing(frame: Frame, elements: string): PackagedPicture {
  const pen = 'fill="none" stroke="#000" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"'
  return picture(frame, `<g ${pen}>${elements}</g>`)
}

export function picture(frame: Frame, elements: string): PackagedPicture {
  const [, , width, height] = frame
  const size = `width="${width}" height="${height}" viewBox="${frame.join(' ')}"`
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" ${size}>${elements}</svg>`
  return { uri: `data:image/svg+xml,${encodeURIComponent(svg)}`, width, height }
}

export const dot = (x: number, y: number, radius = 1.5): string =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="#000" stroke="none"/>`
export const circle = (x: number, y: number, radius: number): string =>
  `<circle cx="${x}" cy="${y}" r="${radius}"/>`
export const line = (path: string): string => `<path d="${path}"/>`

/** An arrow back or onwards, turned round where people read from the right. `middle` is that of the drawing. */
export const arrow = (path: string, middle: number): string =>
  PlatformUtils.isRTL() ? `<path d="${path}" transform="matrix(-1 0 0 1 ${2 * middle} 0)"/>` : line(path)
