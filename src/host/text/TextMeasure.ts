/** How much room a text takes. */

export type TextStyle = {
  family?: string
  size: number
  weight?: string
  style?: string
  lineHeight?: number
  letterSpacing?: number
}

export interface TextMeasure {
  /** Broken at word ends to the given width, and at each line break. */
  measure(text: string, width: number, style: TextStyle): { width: number; height: number; lines: number }
}
