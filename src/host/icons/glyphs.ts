/**
 * Loads glyphs: the names of a family and its font come with the first glyph that is drawn. A few glyphs are there from the
 * start, in small fonts that have their families' names.
 */
import commonIcons from './commonIcons.json'
import { fontFile, type Glyph, type IconFamily, loadFamily } from './iconFamilies.ts'

const families = keeper(loadFamily)
const fonts = keeper(async (name: string) => {
  const face = new FontFace(name, `url(${JSON.stringify(fontFile(name))})`)
  document.fonts.add(await face.load())
  return face
})

const SPACE = 0x20

const codesOf: Partial<Record<IconFamily, Record<string, number>>> = {}
for (const [family, { codes, font }] of Object.entries(commonIcons)) {
  // A font without the space gives its line no height of its own: the icon would stand elsewhere than in the whole font.
  const unicodeRange = [SPACE, ...Object.values(codes)].map(code => `U+${code.toString(16)}`).join()
  document.fonts.add(new FontFace(family, `url(data:font/woff2;base64,${font})`, { unicodeRange }))
  codesOf[family as IconFamily] = codes
}

function commonGlyph(family: IconFamily, name: string): Glyph | undefined {
  const codes = codesOf[family]
  return codes && Object.hasOwn(codes, name)
    ? { text: String.fromCodePoint(codes[name] as number), font: family }
    : undefined
}

/** Nothing while the glyph can't be drawn yet. */
export function loadedGlyph(family: IconFamily, name: string, solid: boolean): Glyph | undefined {
  const common = commonGlyph(family, name)
  if (common) return common
  const glyph = families.loaded(family)?.(name, solid)
  return glyph?.font && !fonts.loaded(glyph.font) ? undefined : glyph
}

export async function loadGlyph(family: IconFamily, name: string, solid: boolean): Promise<Glyph> {
  const common = commonGlyph(family, name)
  if (common) {
    await document.fonts.load(`1em ${family}`, common.text)
    return common
  }
  const glyph = (await families.load(family))(name, solid)
  if (glyph.font) await fonts.load(glyph.font)
  return glyph
}

/** Loads each thing once. What failed is tried again for the next who asks. */
function keeper<Name, Thing>(fetchThing: (name: Name) => Promise<Thing>) {
  const things = new Map<Name, Thing>()
  const requests = new Map<Name, Promise<Thing>>()
  return {
    loaded: (name: Name) => things.get(name),
    load(name: Name): Promise<Thing> {
      const request = requests.get(name) ?? fetchThing(name)
      requests.set(name, request)
      request.then(
        thing => things.set(name, thing),
        () => requests.delete(name),
      )
      return request
    },
  }
}
