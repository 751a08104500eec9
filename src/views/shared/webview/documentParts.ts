/** Parts of the documents of articles, made before these are shown. */
import { DomUtils } from 'htmlparser2'
import { VelmoraFileUtils } from '../../../lib/store/VelmoraFileUtils'
import type { DynamicFontMapping } from '../../../lib/utils/FontUtils'
import { Logger } from '../../../lib/utils/Logger'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { StringUtils } from '../../../lib/utils/StringUtils'

type WebFont = Pick<DynamicFontMapping, 'fontWeb' | 'src' | 'fontFamily' | 'fontWeight'>

/** Where the fonts and styles of papers lie, which all their documents may show. */
export const lookFolders = (): string[] => [
  VelmoraFileUtils.getFontsDirectory(),
  VelmoraFileUtils.getApplicationBaseDirectory(),
]

/** In dark texts. Pages within them that are made for a white ground, and draw none, then get one from the browser. */
export const DARK_FRAMES = 'iframe, object { color-scheme: dark; }'

/** Empties the places for ads, over which the app lays its own, and removes those of the other system. */
export function removeWebAdsFromString(html: string): string {
  const system = PlatformUtils.isAndroid() ? 'android' : 'ios'
  try {
    const document = StringUtils.parseFromString(html, 'text/html')
    const isSlot = (names = '') => names.split(/\s+/).includes('native_ad')
    for (const slot of DomUtils.findAll(({ attribs }) => isSlot(attribs.class), document.children)) {
      if ((slot.attribs.os ?? system) !== system) DomUtils.removeElement(slot)
      else slot.children = []
    }
    return StringUtils.nodeToMarkup(document)
  } catch (error) {
    Logger.warn('The ads of an article stay as they are:', error)
    return html
  }
}

/** The name under which a document declares a font, as its styles have to write it. */
export function familyOf({ fontFamily, fontWeb }: Pick<WebFont, 'fontFamily' | 'fontWeb'>): string {
  return JSON.stringify(fontFamily || fontWeb)
}

/** Rules for the fonts of a document. */
export function generateAssetsFontCss(
  fontRegular?: WebFont,
  fontBold?: WebFont,
  dynamicFonts: readonly (WebFont | undefined)[] = [],
): string {
  const [regular, bold] = [fontRegular, fontBold].map(font => (font?.src ? font : undefined))
  const others = dynamicFonts.filter(
    font => font && font.fontWeb !== fontRegular?.fontWeb && font.fontWeb !== fontBold?.fontWeb,
  )
  return [
    regular && fontFace(regular, 'normal'),
    bold && bold.fontWeb !== regular?.fontWeb && fontFace(bold, 'bold'),
    ...others.map(font => font && fontFace(font)),
  ]
    .filter(Boolean)
    .join('')
}

function fontFace(font: WebFont, weight = font.fontWeight || 'normal'): string {
  return `@font-face { font-family: ${familyOf(font)}; font-weight: ${weight}; src: ${font.src}; }`
}
