/** The app's picture: from an address, the device or the app itself, through the colour filters that its style names. */
import type { Ref } from 'react'
import { Image, type ImageInstance, type ImageProps, type ImageURISource, type StyleProp } from 'react-native'
import { filterOf } from '../../../host/images/colorMatrix'
import { localImages } from '../../../host/images/LocalImages'
import type { ClassStyle } from '../../../lib/style/classTable'
import { CssUtils } from '../../../lib/utils/CssUtils'
import { matrixOf } from './colorFilters'

export type PictureSource = ImageURISource | string

export type ImageComponentProps = Omit<ImageProps, 'source' | 'style'> & {
  source?: PictureSource | null
  style?: StyleProp<ClassStyle>
  ref?: Ref<ImageInstance>
}

export function ImageComponent({ source, style, ...props }: ImageComponentProps) {
  const matrix = matrixOf(CssUtils.getAttributeFromStyle('filters', style))
  const drawn = [CssUtils.deleteKeysFromStyle(style, ['filters']), matrix && { filter: filterOf(matrix) }]
  return <Image {...props} source={recordOf(source)} style={drawn as ImageProps['style']} />
}

/** The picture as a data address, without filters and tint. Nothing when there is no source; fails when it can't be read. */
export async function imageBase64({ source }: ImageComponentProps): Promise<string | undefined> {
  const uri = recordOf(source)?.uri
  return uri && localImages.dataAddress(uri)
}

/** Of the picture itself, in pixels. Fails when there is none. */
export async function pictureSize(address: string): Promise<{ width: number; height: number }> {
  return Image.getSize(address)
}

function recordOf(source: PictureSource | null | undefined): ImageURISource | undefined {
  return typeof source === 'string' ? { uri: source } : (source ?? undefined)
}
