/*
 * Registers real font files through the device's files and checks what the browser then makes of
 * them, by measured widths and by the entries in `document.fonts`. All tests write to the same
 * path, so each writes its content before it registers.
 */
import bold from 'pdfjs-dist/standard_fonts/LiberationSans-Bold.ttf?url'
import { expect, test } from 'vitest'
import { files } from '../files/Files.ts'
import { textMeasure } from '../text/TextMeasure.ts'
import { fonts } from './Fonts.ts'

const path = `${files.directories.document}/fonts/Headline.ttf`
const widthIn = (family: string) =>
  textMeasure.measure('Will', 500, { family: `${family}, monospace`, size: 20 }).width

test.each(['Headline-Bold', 'Evening News', '8 Point'])('texts can be set in the font "%s"', async name => {
  await files.write(path, new Uint8Array(await (await fetch(bold)).arrayBuffer()))
  const family = await fonts.register(name, path)

  // Had the font not been applied, the text would fall back to monospace and both widths would be
  // equal.
  expect(widthIn(family)).not.toBe(widthIn('monospace'))
})

test('a file that is no font is refused', async () => {
  await files.write(path, '<html>Not found</html>')

  await expect(fonts.register('Fault', path)).rejects.toThrow(path)
  await expect(fonts.register('Fault', `${path}.missing`)).rejects.toThrow()
})

test.each([
  ['700', '700'],
  ['heavy', 'normal'],
])('a font that is said to have the weight "%s" is a font of the weight "%s"', async (weight, known) => {
  await files.write(path, new Uint8Array(await (await fetch(bold)).arrayBuffer()))
  await fonts.register('Heavy', path, { weight })
  // Registering replaces only a font of equal family, weight and style, so the one from the row
  // before may still be there; the newest comes last.
  const [font] = [...document.fonts].filter(({ family }) => family === 'Heavy').slice(-1)
  expect(font?.weight).toBe(known)
})
