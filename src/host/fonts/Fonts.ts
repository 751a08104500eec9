/** Fonts from files. */
import { bundle } from '../bundle/Bundle.ts'
import { files } from '../files/Files.ts'
import { forgetMeasures } from '../text/TextMeasure.ts'

export interface Fonts {
  /**
   * Makes a font file usable under a name and gives the name to use; rejects for a file that is no font. With its weight,
   * bold texts in a bold font aren't made bolder still.
   */
  register(name: string, path: string, style?: { weight?: string; style?: string }): Promise<string>
  /** The same for a file that is packaged with the app. */
  registerPackaged(name: string, file: string): Promise<string>
}

export const fonts: Fonts = {
  async register(name, path, style) {
    const font = await loadFont(name, path, await files.readBytes(path), style)
    for (const older of document.fonts) {
      if (older.family === font.family && older.weight === font.weight && older.style === font.style) {
        document.fonts.delete(older)
      }
    }
    document.fonts.add(font)
    forgetMeasures()
    return familyFor(name)
  },

  async registerPackaged(name, file) {
    // It never changes: a second one would only have all texts drawn anew.
    const isThere = Array.from(document.fonts).some(font => font.family === name)
    if (!isThere) {
      const loading = arriving.get(name) ?? loadPackaged(name, file).finally(() => arriving.delete(name))
      arriving.set(name, loading)
      await loading
    }
    return familyFor(name)
  },
}

/** Packaged ones: bold and regular texts can want the same at once. */
const arriving = new Map<string, Promise<void>>()

async function loadPackaged(name: string, file: string): Promise<void> {
  document.fonts.add(await loadFont(name, file, await bundle.readPackaged(file)))
  forgetMeasures()
}

/** Papers write others, too: with them no font would load. */
const WEIGHT = /^(normal|bold|[1-9]\d{0,2}|1000)$/

async function loadFont(
  name: string,
  file: string,
  content: Uint8Array<ArrayBuffer>,
  { weight = '', ...style }: FontFaceDescriptors = {},
): Promise<FontFace> {
  const font = new FontFace(name, content, { ...style, ...(WEIGHT.test(weight) && { weight }) })
  return font.load().catch(cause => {
    throw new Error(`The file ${file} is no font that can be shown`, { cause })
  })
}

/** Styles take a name like "8 Point" in quotes only. */
function familyFor(name: string): string {
  return CSS.supports('font-family', name) ? name : JSON.stringify(name)
}
