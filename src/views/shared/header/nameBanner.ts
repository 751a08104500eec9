/** The paper's name as a picture, for papers that bring no logo. */
import { app } from '../../../lib/core/AppValues'
import { getActivePSetup } from '../../../lib/core/Services'

/** Of the drawing, in its own units. */
const HEIGHT = 60
const FONT_SIZE = 40
const MARGIN = 16
/** Of an average letter. The text is fitted into what is meant for it, whatever font the device has. */
const LETTER_WIDTH = 22

const FONTS = "Georgia, 'Noto Serif', 'Liberation Serif', serif"

export function nameBanner(): string {
  const name = getActivePSetup().paperName || app.appName || ''
  const length = Math.max(1, [...name].length) * LETTER_WIDTH
  const width = length + 2 * MARGIN
  const text = name.replace(/[&<>"]/g, letter => `&#${letter.charCodeAt(0)};`)
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${HEIGHT}" width="${width}" height="${HEIGHT}" fill="#222">
    <text x="${width / 2}" y="42" text-anchor="middle" textLength="${length}" lengthAdjust="spacingAndGlyphs" font-family="${FONTS}" font-weight="bold" font-size="${FONT_SIZE}">${text}</text>
  </svg>`
  return `data:image/svg+xml,${encodeURIComponent(drawing)}`
}
