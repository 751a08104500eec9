/** Words in a drawing. They stay text, in the text layer of the page. */
import { escapeHtml } from '../layout/paragraph.ts'
import { type Face, fontCss } from '../layout/type.ts'

type LabelStyle = { face?: Face; color?: string; anchor?: 'start' | 'middle' | 'end'; turn?: number }

export function label(x: number, y: number, text: string, size: number, style: LabelStyle = {}): string {
  const { face = 'sans', color = '#16130f', anchor = 'start', turn } = style
  const place = turn
    ? `transform="translate(${x} ${y}) rotate(${turn})"`
    : `x="${x.toFixed(1)}" y="${y.toFixed(1)}"`
  return `<text ${place} text-anchor="${anchor}" fill="${color}" style="${fontCss(face, Math.round(size * 10) / 10)}">${escapeHtml(text)}</text>`
}

/** Several lines, set one below the other. */
export function labels(x: number, y: number, lines: string[], size: number, style: LabelStyle = {}): string {
  return lines.map((line, i) => label(x, y + i * size * 1.25, line, size, style)).join('')
}

/** The largest size at which a text of this length surely fits the width. */
export function fitting(text: string, width: number, most: number, perLetter = 0.53): number {
  return Math.min(most, width / (text.length * perLetter))
}
