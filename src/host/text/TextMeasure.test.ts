/*
 * Checks the measuring of texts in the browser's own layout. The unit is the width of one
 * monospace letter, measured once at the start, so the expected columns hold whichever such font
 * the device has.
 */
import { expect, test } from 'vitest'
import { textMeasure } from './TextMeasure.ts'

const STYLE = { family: 'monospace', size: 20, lineHeight: 30 }
const letter = textMeasure.measure('M', 500, STYLE).width

// 'Newspapers' has ten letters: at four to a line they fall into 4, 4 and 2, hence three lines.
test.each([
  ['one line', 'Extra edition', 20, { columns: 13, lines: 1 }],
  ['broken at the word end', 'Extra edition', 10, { columns: 7, lines: 2 }],
  ['a word longer than the line', 'Newspapers', 4, { columns: 4, lines: 3 }],
  ['line breaks of the text', 'a\n\nbcd', 20, { columns: 3, lines: 3 }],
  ['markup is text', '<b>x</b>', 20, { columns: 8, lines: 1 }],
  ['nothing', '', 20, { columns: 0, lines: 0 }],
])('%s', (_name, text, columns, expected) => {
  // The extra pixel keeps rounding from breaking a line that just fits.
  const size = textMeasure.measure(text, columns * letter + 1, STYLE)

  expect(letter).toBeGreaterThan(8)
  expect(Math.round(size.width / letter)).toBe(expected.columns)
  expect(size).toMatchObject({ lines: expected.lines, height: expected.lines * 30 })
})

test('weight and letter spacing count', () => {
  const plain = textMeasure.measure('Morning paper', 500, { size: 16 })

  expect(textMeasure.measure('Morning paper', 500, { size: 16, weight: 'bold' }).width).toBeGreaterThan(
    plain.width,
  )
  // Thirteen characters, the space included, with 2 pixels each make 26.
  expect(textMeasure.measure('Morning paper', 500, { size: 16, letterSpacing: 2 }).width).toBeCloseTo(
    plain.width + 26,
  )
})
