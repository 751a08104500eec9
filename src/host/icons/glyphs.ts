/** Loads glyphs: the names of a family and its font come with the first glyph that is drawn. */
import { fontFile, type Glyph, type IconFamily, loadFamily } from './iconFamilies.ts'

const families = keeper(loadFamily)
const fonts = keeper(async (name: string) => {
  const face = new FontFace(name, `url(${JSON.stringify(fontFile(name))})`)
  document.fonts.add(await face.load())
  return face
})

/** Nothing while the glyph can't be drawn yet. */
export function loadedGlyph(family: IconFamily, name: string, solid: boolean): Glyph | undefined {
  const glyph = families.loaded(family)?.(name, solid)
  return glyph?.font && !fonts.loaded(glyph.font) ? undefined : glyph
}

export async function loadGlyph(family: IconFamily, name: string, solid: boolean): Promise<Glyph> {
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
