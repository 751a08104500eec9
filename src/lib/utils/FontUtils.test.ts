/*
 * Runs font mapping and fetching through the host and tries the results out: a word's width tells
 * whether a device font took effect, and loading a source as a web font tells whether a document
 * could show it. Fetched fonts land in one directory that no test here empties, so the tests tell
 * their files apart by address or time. The launch settings choose the platform and are set back
 * after each test.
 */
import { afterEach, beforeAll, expect, inject, test, vi } from 'vitest'
import { bundle } from '../../host/bundle/Bundle'
import { files } from '../../host/files/Files'
import { localImages } from '../../host/images/LocalImages'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { offline } from '../../host/offline/Offline'
import { FileUtils } from './FileUtils'
import { FontUtils } from './FontUtils'
import { StringUtils } from './StringUtils'

const directory = `${files.directories.document}/fonts/`
const paperFont = (name: string) => ({
  name,
  path: `${inject('pages')}/fonts/${name}.ttf`,
  family: 'Liberation Sans',
  weight: '400',
})

beforeAll(() => offline.start())
afterEach(() => setLaunchSettings())

const widthIn = async (fontFamily: string) =>
  (await StringUtils.textSize('Wallpaper', 500, { fontFamily, fontSize: 40 }))?.width

/** Whether a web document with this source would show the font. */
async function isFont(src: string): Promise<boolean> {
  // The source of a fetched font on Android ends in a semicolon, which FontFace doesn't accept.
  const source = (await localImages.embed(src)).replace(/;$/, '')
  // Loading fails for a file that can't be read as well as for bytes that are no font.
  return new FontFace('Document', source).load().then(
    () => true,
    () => false,
  )
}

// In the third row the packaged OpenSans-Light wins although the system's serif stands before it,
// because packaged fonts are looked for first. The role counts only when no name is found: the
// empty list gives Nunito-Light. On iOS one font can have two names, DroidArabicKufi for texts and
// DroidKufi-Regular for documents.
test.each([
  ['android', '', 'regular', 'Nunito-Light', 'Nunito', 'Nunito-Light.ttf'],
  ['android', 'Foo, serif', 'bold', 'Nunito-Bold', 'Nunito', 'Nunito-Bold.ttf'],
  ['android', 'serif,OpenSans-Light', 'regular', 'OpenSans-Light', 'OpenSans-Light', 'OpenSans-Light.ttf'],
  [
    'android',
    'Merriweather-Bold',
    'regular',
    'Merriweather-Bold',
    'Merriweather-Bold',
    'Merriweather-Bold.otf',
  ],
  ['ios', 'serif', 'medium', 'Nunito-Regular', 'Nunito', 'Nunito-Regular.ttf'],
  ['ios', 'Arial,DroidKufi-Regular', 'bold', 'DroidArabicKufi', 'DroidKufi-Regular', 'DroidKufi-Regular.ttf'],
  ['ios', 'Merriweather-Bold', 'bold', 'Merriweather-Bold', 'Merriweather-Bold', 'Merriweather-Bold.otf'],
] as const)('on %s "%s" (%s) is shown in %s', async (system, names, role, font, fontWeb, fileName) => {
  setLaunchSettings({ system })
  if (system === 'ios') await bundle.fillMainBundle()
  const mapping = await FontUtils.fontMappingForApp(names, role)
  expect(mapping).toMatchObject({ font, fontWeb, fileName })
  expect(await widthIn(font)).not.toBe(await widthIn('a font that nobody has'))
  expect(await isFont(mapping.src)).toBe(true)
})

test.each([
  ['android', 'serif'],
  ['ios', 'Arial, Georgia'],
] as const)('on %s "%s" names a font of the system', async (system, names) => {
  setLaunchSettings({ system })
  const font = names.split(',')[0]
  expect(await FontUtils.fontMappingForApp(names)).toEqual({ font, fontWeb: font, fileName: '', src: '' })
})

test("a paper's own fonts are fetched once, and those that can't be had are left out", async () => {
  const [bold, regular] = [paperFont('LiberationSans-Bold'), paperFont('LiberationSans-Regular')]
  // Has the name of the last font but an address without a file: if it were kept, that name would
  // turn up twice.
  const folder = { ...regular, path: `${inject('pages')}/fonts/` }
  const fonts = [bold, { name: 'No file' }, folder, paperFont('Missing'), regular]
  const found = await FontUtils.getDynamicFonts(fonts, directory)
  expect(found.map(({ name }) => name)).toEqual([bold.name, regular.name])

  const request = vi.spyOn(FileUtils, 'fetch')
  expect(await FontUtils.getDynamicFonts([bold], directory)).toEqual(found.slice(0, 1))
  expect(request).not.toHaveBeenCalled()
  request.mockRestore()
})

test('a paper’s fonts come side by side, and of two with one name texts get the last', async () => {
  // A time of their own keeps these files apart from versions fetched with the default time. If
  // the files were there already, nothing would be requested.
  const twice = (style: string) => ({ ...paperFont(`LiberationSans-${style}`), name: 'Twice', time: 'twice' })
  const [first, last] = [twice('Bold'), twice('Regular')]
  const { fetch } = FileUtils
  // The first font's answer is held back until the second font is requested. Fetching them one
  // after the other would never get that far, and the test would time out.
  let goOn = () => {}
  const isAsked = new Promise<void>(resolve => (goOn = resolve))
  vi.spyOn(FileUtils, 'fetch').mockImplementation(async url => {
    // The first one answers last.
    if (url === first.path) await isAsked
    else goOn()
    return fetch(url)
  })
  expect(await FontUtils.getDynamicFonts([first, last], directory)).toHaveLength(2)
  // Alone is the last font's file under another name. Equal widths show that Twice was registered
  // in the order of the list, not in that of arrival.
  const width = await widthIn('Twice')
  await FontUtils.getDynamicFonts([{ ...last, name: 'Alone' }], directory)
  expect(width).toBe(await widthIn('Alone'))
})

test('two papers can name their files alike, and a replaced one arrives', async () => {
  const path = `${inject('pages')}/fonts/LiberationSans-Bold.ttf`
  // Only the query differs, and the folder is named after a hash of the whole address.
  const [bold, other] = [
    { name: 'Headline', path, time: '1' },
    { name: 'Headline', path: `${path}?of=another`, time: '1' },
  ]
  const [first, second] = await FontUtils.getDynamicFonts([bold, other], directory)
  expect(first?.localPath).not.toBe(second?.localPath)

  const newer = { ...bold, time: '2' }
  vi.spyOn(FileUtils, 'fetch').mockRejectedValueOnce(new Error('No network'))
  // Version 2 doesn't arrive, so version 1 is registered again and returned. The next call fetches
  // version 2 and, once that is registered, deletes version 1: neither time has a full stop, so
  // both count as the same list's.
  expect(await FontUtils.getDynamicFonts([newer], directory)).toEqual([first])
  const [replaced] = await FontUtils.getDynamicFonts([newer], directory)
  expect(replaced?.localPath).not.toBe(first?.localPath)
  expect(await files.exists(first?.localPath ?? '')).toBe(false)
})

test('an error page in place of a font neither costs the one before, nor the next one', async () => {
  const font = { name: 'Headline', path: `${inject('pages')}/fonts/LiberationSans-Bold.ttf?of=a-third` }
  const answerWithPage = () => {
    const { fetch } = FileUtils
    vi.spyOn(FileUtils, 'fetch').mockImplementationOnce(() => fetch(`${inject('pages')}/trackers/seen.json`))
  }
  answerWithPage()
  // The page is stored like a font and fails only when it is registered. Its version is then
  // deleted, or the next call would find the file and not ask again.
  expect(await FontUtils.getDynamicFonts([font], directory)).toEqual([])
  const [first] = await FontUtils.getDynamicFonts([font], directory)
  expect(first?.name).toBe(font.name)

  answerWithPage()
  expect(await FontUtils.getDynamicFonts([{ ...font, time: '2' }], directory)).toEqual([first])
})

test.each(['android', 'ios'] as const)(
  'on %s documents show a fetched font, or the fallback',
  async system => {
    setLaunchSettings({ system })
    if (system === 'ios') await bundle.fillMainBundle()
    const [font] = await FontUtils.getDynamicFonts([paperFont('LiberationSans-Bold')], directory)
    if (!font) throw new Error('The font was not fetched')

    const own = await FontUtils.dynamicFontMappingForApp(font)
    expect(own).toMatchObject({
      fileName: 'LiberationSans-Bold.ttf',
      fontFamily: 'Liberation Sans',
      fontWeight: '400',
    })
    expect(await isFont(own.src)).toBe(true)

    // Without a device name the role's packaged font is the source, but documents still get the
    // family that the paper declares.
    const fallback = await FontUtils.dynamicFontMappingForApp({ ...font, fontName: undefined }, 'bold')
    expect(fallback).toMatchObject({ font: 'Nunito-Bold', fontWeb: 'Nunito', fontFamily: 'Liberation Sans' })
    expect(await isFont(fallback.src)).toBe(true)
  },
)

test("another paper's fonts are laid over the main paper's", () => {
  const [x, mainY, y, z] = [
    { name: 'X' },
    { name: 'Y', weight: '400' },
    { name: 'Y', weight: '700' },
    { name: 'Z' },
  ]
  const main = {
    fonts: JSON.stringify([x, mainY, { path: 'nameless' }]),
    bold: 'X',
    medium: 'X',
    filetime: '1',
  }
  // An empty role counts as not set: bold stays X, while medium turns from X to Z.
  const active = { fonts: JSON.stringify([y, z]), bold: '', medium: 'Z' }
  const { fonts, ...roles } = FontUtils.mergeFontsJSONs(main, active)
  expect(JSON.parse(fonts)).toEqual([x, y, z])
  expect(roles).toEqual({ regular: '', medium: 'Z', bold: 'X' })
  expect(FontUtils.mergeFontsJSONs({ fonts: 'no list' }).fonts).toBe('[]')
})

// The ending is compared as it is written, capitals included, and a name without a full stop is
// its own ending.
test.each([
  ['Font.otf', 'woff'],
  ['Font.OTF', 'truetype'],
  ['otf', 'woff'],
  ['Font', 'truetype'],
])('%s is declared as %s', (fileName, format) => {
  expect(FontUtils.fontFormat(fileName).format).toBe(format)
})

test.each([
  [true, 2, 1.3],
  [true, 0.5, 0.7],
  [false, 2, 1],
])('with scaling %s a text size of %d becomes %d', (isAllowed, scale, factor) => {
  expect(FontUtils.getSystemFontScaleFactor(isAllowed, scale)).toBe(factor)
})
