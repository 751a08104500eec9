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

/** The face and the line breaking of the component library's texts: what is measured is what will be drawn. */
const SYSTEM_FACE = '-apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, Helvetica, Arial, sans-serif'
const LAYOUT = 'position: fixed; visibility: hidden; white-space: pre-wrap; overflow-wrap: break-word'

/** Each answer costs a layout of the page, and lists ask for the same texts again and again. */
const KEPT_ANSWERS = 2000
const answers = new Map<string, ReturnType<TextMeasure['measure']>>()

/** With other fonts they are other answers. */
export const forgetMeasures = (): void => answers.clear()

export const textMeasure: TextMeasure = {
  measure(text, width, style) {
    const question = JSON.stringify([width, style, text])
    const answer = answers.get(question) ?? measureAnew(text, width, style)
    answers.delete(question)
    answers.set(question, answer)
    const [oldest] = answers.keys()
    if (answers.size > KEPT_ANSWERS && oldest !== undefined) answers.delete(oldest)
    return answer
  },
}

const measureAnew: TextMeasure['measure'] = (text, width, style) => {
  const block = document.createElement('div')
  block.style.cssText = LAYOUT
  block.style.width = `${width}px`
  block.style.fontFamily = style.family ? `${style.family}, ${SYSTEM_FACE}` : SYSTEM_FACE
  block.style.fontSize = `${style.size}px`
  block.style.fontWeight = style.weight ?? 'normal'
  block.style.fontStyle = style.style ?? 'normal'
  block.style.lineHeight = style.lineHeight ? `${style.lineHeight}px` : 'normal'
  block.style.letterSpacing = `${style.letterSpacing ?? 0}px`

  const run = document.createElement('span')
  run.textContent = text
  block.append(run)
  document.body.append(block)
  try {
    const { height } = block.getBoundingClientRect()
    const lines = new Set(Array.from(run.getClientRects(), part => part.top))
    return { width: run.getBoundingClientRect().width, height, lines: height && lines.size }
  } finally {
    block.remove()
  }
}
