/** The fonts of one paper, fetched and ready for use: those for its texts, and all others for its web documents. */
import { EventRegister } from '../core/EventRegister'
import { getRssIndex } from '../news/index/RssIndexManager'
import { VelmoraFileUtils } from '../store/VelmoraFileUtils'
import {
  type CustomFont,
  type DynamicFont,
  type DynamicFontMapping,
  type FontMapping,
  type FontRole,
  type FontsJSON,
  FontUtils,
  parseCustomFonts,
} from '../utils/FontUtils'
import { JSUtils } from '../utils/JSUtils'
import { PromiseTimeout } from '../utils/PromiseTimeout'
import { FontsHelper } from './FontsHelper'
import { getRSSActivePSetup } from './loadedSetups'

/** Milliseconds. */
export const PATIENCE_WITH_FONTS = 1000

export class FontsConfig {
  json: FontsJSON = {}
  fonts: CustomFont[] = []
  /** Those of the paper's fonts that could be had. */
  dynamicFonts: DynamicFont[] = []
  mappedDynamicFonts: DynamicFontMapping[] = []

  defaultFontRegular?: FontMapping
  defaultFontMedium?: FontMapping
  defaultFontBold?: FontMapping
  fontRegular?: FontMapping
  fontMedium?: FontMapping
  fontBold?: FontMapping

  constructor(private readonly stored = new FontsHelper()) {}

  async init(json: FontsJSON = {}): Promise<true> {
    this.json = json
    this.fonts = parseCustomFonts(await this.getValue('fonts'))
    this.dynamicFonts = await provide(this.fonts)
    this.mappedDynamicFonts = await Promise.all(
      this.dynamicFonts.map(font => FontUtils.dynamicFontMappingForApp(font)),
    )
    const [regular, medium, bold] = await Promise.all([
      FontUtils.fontMappingForApp('', 'regular', false),
      FontUtils.fontMappingForApp('', 'medium', false),
      FontUtils.fontMappingForApp('', 'bold', false),
    ])
    this.defaultFontRegular = regular
    this.defaultFontMedium = medium
    this.defaultFontBold = bold

    const index = getRssIndex(getRSSActivePSetup().pSetup)
    const map = (role: FontRole, indexFont?: string) => this.getFontMapping(json[role] || indexFont, role)
    const [ownRegular, ownMedium, ownBold] = await Promise.all([
      map('regular', index.fontRegular),
      map('medium', index.fontMedium),
      map('bold', index.fontBold),
    ])
    this.fontRegular = ownRegular
    this.fontMedium = ownMedium
    this.fontBold = ownBold
    return true
  }

  getJSON(): FontsJSON {
    return this.json
  }

  /** What the paper's list says, or else what is stored. */
  async getValue(key: keyof FontsJSON): Promise<string | undefined> {
    return this.json[key] ?? this.stored.getItem(key)
  }

  /** A packaged or system font when the paper has none of that name, the role's own when there is none at all. */
  async getFontMapping(fontName?: string, role: FontRole = 'regular'): Promise<FontMapping> {
    const font = this.dynamicFonts.find(({ name }) => name === fontName)
    return font ? FontUtils.dynamicFontMappingForApp(font, role) : FontUtils.fontMappingForApp(fontName, role)
  }
}

/** Nobody waits long for those that aren't on the device: all texts change once they are there. */
async function provide(fonts: readonly CustomFont[]): Promise<DynamicFont[]> {
  const directory = VelmoraFileUtils.getFontsDirectory()
  const stored = await FontUtils.getDynamicFonts(fonts, directory, false)
  const isCurrent = ({ name, time }: CustomFont) =>
    stored.some(font => font.name === name && font.localPath.includes(`/${time}/`))
  if (fonts.every(isCurrent)) return stored

  const all = FontUtils.getDynamicFonts(fonts, directory)
  return PromiseTimeout(all, PATIENCE_WITH_FONTS).catch(() => {
    all.then(found => {
      if (!JSUtils.equals(found, stored)) EventRegister.emit('PAPER_PART_HAS_COME', 'fonts')
    })
    return stored
  })
}
