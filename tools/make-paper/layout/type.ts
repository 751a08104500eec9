/** The paper's faces, and a ruler that knows how wide their letters run. */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Page } from 'playwright-core'

const FACES = {
  text: ['source-serif-4', 400, 'normal'],
  textItalic: ['source-serif-4', 400, 'italic'],
  textBold: ['source-serif-4', 700, 'normal'],
  head: ['newsreader', 600, 'normal'],
  headLight: ['newsreader', 400, 'normal'],
  headItalic: ['newsreader', 500, 'italic'],
  sans: ['libre-franklin', 500, 'normal'],
  sansBold: ['libre-franklin', 700, 'normal'],
  title: ['noto-serif-display', 800, 'normal'],
} as const

export type Face = keyof typeof FACES

/** One unit of height: every line of body text, and so every story, ends on this grid. */
export const LINE = 20
export const TEXT_SIZE = 15.5

export function fontCss(face: Face, size: number): string {
  const [family, weight, style] = FACES[face]
  return `font:${style} ${weight} ${size}px '${family}'`
}

/** Rules that carry the faces within the document itself, since it is drawn without any address. */
export function fontFaces(): string {
  const { resolve } = createRequire(import.meta.url)
  return Object.values(FACES)
    .map(([family, weight, style]) => {
      const file = resolve(`@fontsource/${family}/files/${family}-latin-${weight}-${style}.woff2`)
      const data = readFileSync(file).toString('base64')
      return `@font-face{font-family:'${family}';font-weight:${weight};font-style:${style};src:url(data:font/woff2;base64,${data})}`
    })
    .join('\n')
}

/**
 * Widths come from the browser, but the layout is worked out without waiting: an unknown text gets a guess and is
 * noted, and whoever lays out measures the notes and lays out again until there are none.
 */
export type Ruler = {
  width(face: Face, size: number, text: string): number
  measure(): Promise<boolean>
}

const SAMPLE_SIZE = 100

export async function openRuler(page: Page): Promise<Ruler> {
  await page.setContent(`<style>${fontFaces()}</style>`)
  await page.evaluate(
    fonts => Promise.all(fonts.map(font => document.fonts.load(font))),
    Object.keys(FACES).map(face => fontCss(face as Face, SAMPLE_SIZE).slice('font:'.length)),
  )
  const widths = new Map<string, number>()
  const unknown = new Set<string>()
  return {
    width(face, size, text) {
      const key = `${face}|${text}`
      const width = widths.get(key)
      if (width === undefined) unknown.add(key)
      return (width ?? text.length / 2) * size
    },
    async measure() {
      const keys = [...unknown]
      unknown.clear()
      const texts = keys.map(key => {
        const [face, ...text] = key.split('|')
        return [fontCss(face as Face, SAMPLE_SIZE).slice('font:'.length), text.join('|')] as const
      })
      const found = await page.evaluate(texts => {
        const brush = new OffscreenCanvas(1, 1).getContext('2d')
        if (!brush) throw new Error('Text cannot be measured')
        brush.textRendering = 'geometricPrecision'
        return texts.map(([font, text]) => {
          brush.font = font
          return brush.measureText(text).width
        })
      }, texts)
      keys.forEach((key, i) => {
        widths.set(key, (found[i] as number) / SAMPLE_SIZE)
      })
      return keys.length > 0
    },
  }
}
