/** Draws an icon that is either a glyph of an icon font or a picture, whichever its description names. */
import { useState } from 'react'
import type { ClassStyle } from '../../../lib/style/classTable'
import { isIconFamily } from '../../../lib/style/icons/iconFamilies'
import { CssUtils } from '../../../lib/utils/CssUtils'
import { Css } from '../css/Css'
import { ImageComponent, type ImageComponentProps, imageBase64 } from '../image/ImageComponent'
import { type IconStyle, iconBase64, VelmoraIcon, type VelmoraIconProps } from './VelmoraIcon'

type OwnProps = {
  /** Goes over the other two. Its "library" and "src" win over `type`, `name` and `source`. */
  style?: IconStyle
  iconStyle?: IconStyle
  imageStyle?: IconStyle
  source?: ImageComponentProps['source']
  tintColor?: string
  /** Drawn when the picture can't be had. */
  fallback?: { source: ImageComponentProps['source']; tintColor?: string }
}
export type ImageIconChooserProps = OwnProps &
  Omit<VelmoraIconProps & ImageComponentProps, keyof OwnProps | 'ref'>

export function ImageIconChooser({ fallback, ...props }: ImageIconChooserProps) {
  const [failed, setFailed] = useState<ImageComponentProps['source']>()
  const isMissing = fallback && failed !== undefined && failed === props.source
  const { icon, image } = choose(isMissing ? { ...props, ...fallback } : props)
  if (icon) return <VelmoraIcon {...icon} />
  return <ImageComponent {...image} onError={fallback ? () => setFailed(props.source) : image.onError} />
}

/** What the chooser would draw, as a data address; nothing when there is no such icon. */
export async function getBase64(props: ImageIconChooserProps): Promise<string | undefined> {
  const { icon, image } = choose(props)
  return icon ? iconBase64(icon) : imageBase64(image)
}

/** In a style, takes the glyph from `name`. */
const INHERIT = 'inherit'

type Choice = { icon: VelmoraIconProps; image?: never } | { image: ImageComponentProps; icon?: never }

function choose(props: ImageIconChooserProps): Choice {
  const { type, name, style, iconStyle, imageStyle, source, size, tintColor, ...others } = props
  const family = CssUtils.getAttributeFromStyle('library', style, type)
  const styleSource = CssUtils.getAttributeFromStyle<unknown>('src', style)
  const glyph = styleSource === undefined || styleSource === INHERIT ? name : styleSource
  const icon = Css.arrayToObject([iconStyle, style])
  if (isIconFamily(family) && typeof glyph === 'string' && glyph) {
    const drawn = CssUtils.deleteKeysFromStyle(icon, ['tintColor', 'src'])
    return { icon: { ...others, type: family, name: glyph, size, style: drawn } }
  }

  const image = Css.arrayToObject([imageStyle, style])
  return {
    image: {
      ...others,
      source: isDataAddress(styleSource) ? styleSource : source,
      style: CssUtils.deleteKeysFromStyle([image, missingSides(image, icon)], ['color', 'src', 'fontSize']),
      tintColor,
    },
  }
}

function isDataAddress(source: unknown): source is string {
  return typeof source === 'string' && source.includes('base64')
}

/** A picture with one side is a square. Without any it is as large as a glyph would be. */
function missingSides({ width, height }: ClassStyle, { fontSize }: ClassStyle): ClassStyle {
  const side = width ?? height ?? fontSize
  return { width: width ?? side, height: height ?? side }
}
