/** Fits a title and a summary into a height, the title first, so that no line is cut in half. */

/** What a whole text needs at its width. */
export type MeasuredLines = { lineCount: number; measuredHeight: number }

export type FittedText = { lines: number; height: number }

export type TextFit = {
  top: FittedText
  /** Its lines spread over all that is left. */
  bottom?: FittedText
  /** Some text lacks lines. */
  cuts: boolean
}

export function fitTexts(available: number, top: MeasuredLines, bottom?: MeasuredLines): TextFit {
  const fits = top.measuredHeight <= available
  const topLines = fits ? top.lineCount : linesIn(available, top)
  const topHeight = Math.max(0, Math.min(top.measuredHeight, available))
  const fit = {
    top: { lines: topLines, height: fits ? topHeight : topLines * lineHeight(top) },
    cuts: topLines < top.lineCount,
  }
  if (!bottom) return fit
  const height = Math.max(0, available - topHeight)
  const lines = linesIn(height, bottom)
  return { ...fit, bottom: { lines, height }, cuts: fit.cuts || lines < bottom.lineCount }
}

const lineHeight = ({ lineCount, measuredHeight }: MeasuredLines) => measuredHeight / lineCount

const linesIn = (height: number, text: MeasuredLines): number =>
  text.measuredHeight > 0 ? Math.max(0, Math.floor(height / lineHeight(text))) : 0
