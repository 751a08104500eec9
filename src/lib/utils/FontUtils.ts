/**
 * Fonts for two kinds of view: texts address a font by its name on the device, web documents declare it by its source.
 * A paper names its fonts in lists, one for each role.
 */
import { PACKAGED_URL } from '../../host/bundle/packagedFiles'
import { fonts as deviceFonts } from '../../host/fonts/Fonts'
import { FileUtils } from './FileUtils'
import { JSUtils } from './JSUtils'
import { isRecord, listOf, parseJson } from './json'
import { PlatformUtils } from './PlatformUtils'
import { StringUtils } from './StringUtils'
import { isFileName } from './safePaths'
import { systemFonts } from './systemFonts'

export type FontRole = 'regular' | 'medium' | 'bold'

/** A font that the paper publishes. */
export type CustomFont = {
  name?: string
  /** The file's address. */
  path?: string
  /** What web documents shall declare. */
  family?: string
  weight?: string
  /** Of the list that it came with, behind the list's name and a full stop: a replaced file has a newer one. */
  time?: string
}

export type DynamicFont = Omit<CustomFont, 'path' | 'time'> & {
  name: string
  /** The name on the device; without one the role's own font takes its place. */
  fontName?: string
  localPath: string
}

export type FontMapping = {
  /** For texts. */
  font: string
  /** For web documents: the family, and the source of its font-face rule. Both files and sources lack for system fonts. */
  fontWeb: string
  src: string
  fileName: string
}

export type DynamicFontMapping = FontMapping & { fontFamily?: string; fontWeight?: string }

/** As it is stored: `fonts` is the JSON text of a list of custom fonts. */
export type FontsJSON = Partial<Record<FontRole | 'fonts', string>>

type PackagedFont = Pick<FontMapping, 'fontWeb' | 'fileName'> & { android: string; ios: string }

const FONT_MIN_SCALE = 0.7
const FONT_MAX_SCALE = 1.3

/** On Android a packaged font is known by its file. */
const PACKAGED_FONTS: PackagedFont[] = [
  packaged('DroidKufi-Regular.ttf', 'DroidArabicKufi'),
  packaged('DroidKufi-Bold.ttf', 'DroidArabicKufi-Bold'),
  packaged('Merriweather-Regular.otf', 'Merriweather'),
  packaged('Merriweather-Light.otf', 'Merriweather'),
  packaged('Merriweather-Bold.otf', 'Merriweather-Bold'),
  packaged('OpenSans-Bold.ttf', 'OpenSans-Bold'),
  packaged('OpenSans-Light.ttf', 'OpenSans'),
  packaged('OpenSans-Regular.ttf', 'OpenSans'),
]

const FALLBACKS: Record<FontRole, PackagedFont> = {
  regular: { ...packaged('Nunito-Light.ttf', 'Nunito-Light'), fontWeb: 'Nunito' },
  medium: { ...packaged('Nunito-Regular.ttf', 'Nunito-Regular'), fontWeb: 'Nunito' },
  bold: { ...packaged('Nunito-Bold.ttf', 'Nunito-Bold'), fontWeb: 'Nunito' },
}

export const FontUtils = {
  /** The range within which texts follow the person's text size. */
  fontMinScale: FONT_MIN_SCALE,
  fontMaxScale: FONT_MAX_SCALE,
  defaultFonts: systemFonts,

  /** Papers rely on "otf" files being declared like this. */
  fontFormat: (fileName: string): { format: string; mime: string } =>
    StringUtils.getLastPathSegment(fileName, '.') === 'otf'
      ? { format: 'woff', mime: 'application/x-font-woff' }
      : { format: 'truetype', mime: 'font/truetype' },

  getDefaultFonts: (): string[] => (PlatformUtils.isIOS() ? systemFonts.ios : systemFonts.android),

  /** Takes the first packaged font of the list, else the first of the system's, else the role's own. One that nothing is set in yet needn't load. */
  async fontMappingForApp(
    names: string | undefined = '',
    role: FontRole = 'regular',
    isUsed = true,
  ): Promise<FontMapping> {
    const wanted = names.split(',')
    const font = wanted.flatMap(name => PACKAGED_FONTS.find(({ fontWeb }) => fontWeb === name) ?? [])[0]
    const systemFont = font ? undefined : wanted.find(name => FontUtils.getDefaultFonts().includes(name))
    if (systemFont) return { font: systemFont, fontWeb: systemFont, fileName: '', src: '' }
    return mapPackaged(font ?? FALLBACKS[role], isUsed)
  },

  async dynamicFontMappingForApp(
    { name, fontName, localPath, family, weight }: DynamicFont,
    role: FontRole = 'regular',
  ): Promise<DynamicFontMapping> {
    const declared = { fontFamily: family, fontWeight: weight }
    if (!fontName) return { ...(await mapPackaged(FALLBACKS[role])), ...declared }
    const fileName = FileUtils.getFilename(localPath)
    const src = PlatformUtils.isIOS() ? await embedded(localPath) : `url("file://${localPath}");`
    return { font: fontName, fontWeb: name, fileName, src, ...declared }
  },

  getSystemFontScaleFactor: (isAllowed: boolean, scale: number): number =>
    isAllowed ? Math.min(FONT_MAX_SCALE, Math.max(FONT_MIN_SCALE, scale)) : 1,

  /** Leaves out the fonts that can't be had. Those that are missing in the directory are fetched first, if they may be. */
  async getDynamicFonts(
    fonts: readonly CustomFont[] | undefined,
    directory: string,
    mayFetch = true,
  ): Promise<DynamicFont[]> {
    const arriving = (fonts ?? []).flatMap(({ name, path, family, weight, time = '0' }) => {
      const fileName = StringUtils.fileNameFromPath(path)
      if (!name || !path || !isFileName(fileName) || !isFileName(time)) return []
      // Papers give their files the same names.
      const folder = `${directory}${StringUtils.getMd5(path)}`
      const file = { folder, time, fileName }
      return { name, family, weight, file, versions: bringFont(file, mayFetch ? path : undefined) }
    })
    const found: DynamicFont[] = []
    // Of two with one name texts get the last, whichever comes first.
    for (const { name, family, weight, file, versions } of arriving) {
      const font = await provideFont({ name, weight }, file, await versions).catch(() => undefined)
      if (font) found.push({ name, ...font, family, weight })
    }
    return found
  },

  /** The main paper's fonts with those of another one laid over them. */
  mergeFontsJSONs(main: FontsJSON = {}, active: FontsJSON = {}): Required<FontsJSON> {
    const [mainFonts, activeFonts] = [parseCustomFonts(main.fonts), parseCustomFonts(active.fonts)]
    const kept = mainFonts.filter(({ name }) => name && !activeFonts.some(font => font.name === name))
    return {
      regular: active.regular || main.regular || '',
      medium: active.medium || main.medium || '',
      bold: active.bold || main.bold || '',
      fonts: JSON.stringify([...kept, ...activeFonts]),
    }
  },
}

/** None for a text that is no list. */
export function parseCustomFonts(json?: string): CustomFont[] {
  return listOf(parseJson(json)).filter(isRecord).map(toCustomFont)
}

function toCustomFont(record: Record<string, unknown>): CustomFont {
  const read = (key: string) => (JSUtils.isNull(record[key]) ? undefined : String(record[key]))
  return {
    name: read('name'),
    path: read('path'),
    family: read('family'),
    weight: read('weight'),
    time: read('time'),
  }
}

function packaged(fileName: string, ios: string): PackagedFont {
  const name = fileName.replace(/\..*/, '')
  return { fileName, fontWeb: name, android: name, ios }
}

async function mapPackaged(
  { fileName, fontWeb, android, ios }: PackagedFont,
  isUsed = true,
): Promise<FontMapping> {
  const file = `fonts/${fileName}`
  const font = PlatformUtils.isIOS() ? ios : android
  // Texts go on in the system's font when this one can't be read.
  if (isUsed) await deviceFonts.registerPackaged(font, file).catch(() => {})
  const src = PlatformUtils.isIOS()
    ? await embedded(FileUtils.assetPath(file))
    : `url('${PACKAGED_URL}${file}')`
  return { font, fontWeb, fileName, src }
}

/** The whole file as the source of a font-face rule. */
async function embedded(path: string): Promise<string> {
  const { format, mime } = FontUtils.fontFormat(path)
  const content = await FileUtils.readFileBase64(path).catch(() => '')
  return `url(data:${mime};charset=utf-8;base64,${content}) format('${format}')`
}

type FontFile = { folder: string; time: string; fileName: string }
type ProvidedFont = Pick<DynamicFont, 'fontName' | 'localPath'>

type Versions = {
  /** That of the list. */
  isThere: boolean
  /** Those that it takes the place of. */
  others: string[]
}

/** Fetches the font unless it is there, or there is no address. Never fails. */
async function bringFont({ folder, time, fileName }: FontFile, url?: string): Promise<Versions> {
  const path = `${folder}/${time}/${fileName}`
  if (await FileUtils.exists(path)) return { isThere: true, others: [] }
  const versions = await FileUtils.readDir(folder).catch(() => [])
  const others = versions.map(({ name }) => name).filter(version => version !== time)
  if (!url) return { isThere: false, others }
  return fetchFont(url, path).then(
    () => ({ isThere: true, others }),
    () => ({ isThere: false, others }),
  )
}

/** Until a newer version can be used, the one that is there serves. */
async function provideFont(
  { name, weight }: { name: string; weight?: string },
  { folder, time, fileName }: FontFile,
  { isThere, others }: Versions,
): Promise<ProvidedFont> {
  const register = async (version: string): Promise<ProvidedFont> => {
    const localPath = `${folder}/${version}/${fileName}`
    return { fontName: await deviceFonts.register(name, localPath, { weight }), localPath }
  }
  const clear = (...versions: string[]) =>
    FileUtils.clearUnusedDownloadedFiles(...versions.map(version => `${folder}/${version}`))

  if (isThere) {
    try {
      const font = await register(time)
      // Another paper's list can have the same file, with a time of its own.
      await clear(...others.filter(version => listNameIn(version) === listNameIn(time)))
      return font
    } catch {
      // An error page, or half a file: the next start asks the server again.
      await clear(time)
    }
  }
  const [kept] = others
  if (kept === undefined) throw new Error(`The font ${name} can't be had`)
  return register(kept)
}

const listNameIn = (time: string) => time.slice(0, time.lastIndexOf('.') + 1)

const fetches = new Map<string, Promise<void>>()

/** Papers that open one after the other want the same one. */
function fetchFont(url: string, path: string): Promise<void> {
  const fetched =
    fetches.get(path) ??
    FileUtils.fetch(url)
      .then(response => FileUtils.moveFile(response.path(), path))
      .finally(() => fetches.delete(path))
  fetches.set(path, fetched)
  return fetched
}
