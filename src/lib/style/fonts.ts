/** The fonts of the paper that is open, for all texts of the app. */
import { createSharedValues } from '../core/SharedValues'
import type { FontMapping } from '../utils/FontUtils'

export type Fonts = {
  /** Also stands in for the other two. */
  fontRegular?: FontMapping
  fontMedium?: FontMapping
  fontBold?: FontMapping
  /** Texts follow the text size that is set on the device. */
  allowFontScaling: boolean
}

/** The roles that a text can have. */
export const Type = { bold: 'bold', medium: 'medium', regular: 'regular' } as const
export type Type = keyof typeof Type

export const SYSTEM_FONT = 'system font'

export const fontStore = createSharedValues<Fonts>({ allowFontScaling: true })

export function setFonts(changes: Partial<Fonts> = {}): void {
  fontStore.set(changes)
}

/** Nothing when the paper has no font of its own. */
export function familyOf(type: Type, { fontBold, fontMedium, fontRegular }: Fonts): string | undefined {
  const own = { bold: fontBold, medium: fontMedium, regular: fontRegular }[type]
  return (own ?? fontRegular)?.font
}

/** The weight of a text that names none. */
export function weightOf(type: Type): 'bold' | 'normal' {
  return type === Type.bold ? 'bold' : 'normal'
}
