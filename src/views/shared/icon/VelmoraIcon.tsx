/**
 * A glyph of an icon font. A style can name another family and glyph, as "library" and "src": so papers change icons
 * through their class tables.
 */
import type { StyleProp, TextStyle } from 'react-native'
import { drawIconFile, Icon, type IconFamily, type IconProps } from '../../../host/icons/Icon'
import type { ClassStyle } from '../../../lib/style/classTable'
import { isIconFamily } from '../../../lib/style/icons/iconFamilies'
import { CssUtils } from '../../../lib/utils/CssUtils'
import { FileUtils } from '../../../lib/utils/FileUtils'

export const VelmoraIconType = {
  ANT_DESIGN: 'AntDesign',
  ENTYPO: 'Entypo',
  EVIL_ICONS: 'EvilIcons',
  FEATHER: 'Feather',
  FONT_AWESOME: 'FontAwesome',
  FONT_AWESOME_5: 'FontAwesome5',
  FONTISTO: 'Fontisto',
  FOUNDATION: 'Foundation',
  IONICONS: 'Ionicons',
  MATERIAL_ICONS: 'MaterialIcons',
  MATERIAL_COMMUNITY_ICONS: 'MaterialCommunityIcons',
  OCTICONS: 'Octicons',
  ZOCIAL: 'Zocial',
} as const satisfies Record<string, IconFamily>

export type IconStyle = StyleProp<ClassStyle>

export type VelmoraIconProps = Omit<IconProps, 'family' | 'name' | 'style'> & {
  /** The family's name. Nothing is drawn for an unknown one. */
  type?: string
  name?: string | number
  style?: IconStyle
}

export function VelmoraIcon({ type, name, style, ...props }: VelmoraIconProps) {
  const icon = iconOf({ type, name, style })
  if (!icon) return null
  return (
    <Icon
      {...props}
      {...icon}
      style={CssUtils.deleteKeysFromStyle(style, ['library', 'src']) as StyleProp<TextStyle>}
    />
  )
}

/** The glyph as a data address, for web pages; nothing when it can't be drawn. Its type says JPEG, whatever it is. */
export async function iconBase64({ size, ...props }: VelmoraIconProps): Promise<string | undefined> {
  const icon = iconOf(props)
  if (!icon) return undefined
  try {
    const file = await drawIconFile(icon.family, icon.name, size)
    return `data:image/jpeg;base64,${await FileUtils.readFileBase64(file)}`
  } catch {
    return undefined
  }
}

function iconOf({ type, name, style }: VelmoraIconProps): { family: IconFamily; name: string } | undefined {
  const family = CssUtils.getAttributeFromStyle('library', style, type)
  const glyph = CssUtils.getAttributeFromStyle<string | number>('src', style, name)
  return isIconFamily(family) ? { family, name: String(glyph ?? '') } : undefined
}
