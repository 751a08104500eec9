/**
 * The icon fonts and the names of their glyphs. The package is the last one that holds all of them together: its
 * successors dropped names that papers use.
 */
export const ICON_FAMILIES = [
  'AntDesign',
  'Entypo',
  'EvilIcons',
  'Feather',
  'FontAwesome',
  'FontAwesome5',
  'Fontisto',
  'Foundation',
  'Ionicons',
  'MaterialIcons',
  'MaterialCommunityIcons',
  'Octicons',
  'Zocial',
] as const

export type IconFamily = (typeof ICON_FAMILIES)[number]

export type Glyph = {
  text: string
  /** Absent for a name that the family doesn't have: it is drawn as a question mark. */
  font?: string
}

const fontFiles = import.meta.glob<string>(
  ['/node_modules/react-native-vector-icons/Fonts/*.ttf', '!**/{FontAwesome6*,SimpleLineIcons}.ttf'],
  { query: '?url', import: 'default', eager: true },
)
/** Large, and read when the first icon of a family is drawn. */
const glyphFiles = import.meta.glob<string>(
  [
    '/node_modules/react-native-vector-icons/glyphmaps/*.json',
    '!**/{FontAwesome5Pro*,FontAwesome6*,SimpleLineIcons}.json',
  ],
  { query: '?url', import: 'default', eager: true },
)

export function fontFile(font: string): string {
  return fontFiles[`/node_modules/react-native-vector-icons/Fonts/${font}.ttf`] ?? ''
}

export type GlyphFinder = (name: string, solid: boolean) => Glyph

/** `solid` matters to the one family that has some glyphs in two faces. */
export async function loadFamily(family: IconFamily): Promise<GlyphFinder> {
  const file = family === 'FontAwesome5' ? 'FontAwesome5Free' : family
  const [codes, fontOf] = await Promise.all([
    readGlyphs<Record<string, number>>(file),
    family === 'FontAwesome5' ? loadFaces() : () => family,
  ])
  return (name, solid) => {
    const code = Object.hasOwn(codes, name) ? codes[name] : undefined
    return code === undefined
      ? { text: '?' }
      : { text: String.fromCodePoint(code), font: fontOf(name, solid) }
  }
}

async function readGlyphs<Content>(name: string): Promise<Content> {
  const answer = await fetch(
    glyphFiles[`/node_modules/react-native-vector-icons/glyphmaps/${name}.json`] ?? '',
  )
  return answer.json()
}

async function loadFaces(): Promise<(name: string, solid: boolean) => string> {
  const faces = await readGlyphs<Record<'brands' | 'regular' | 'solid', string[]>>('FontAwesome5Free_meta')
  return (name, solid) => {
    if (faces.brands.includes(name)) return 'FontAwesome5_Brands'
    const isRegular = faces.regular.includes(name) && !(solid && faces.solid.includes(name))
    return isRegular ? 'FontAwesome5_Regular' : 'FontAwesome5_Solid'
  }
}
