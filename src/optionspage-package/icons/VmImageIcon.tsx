/** An icon that the paper's styles can replace: by paths in any case, by a picture where the icon has none of its own. */
import type { ReactNode } from 'react'
import { Image, type ImageProps, type ImageSourcePropType, type StyleProp } from 'react-native'
import type { PathAttributes } from '../../host/vector/Drawing'
import { CssStyle } from '../style/CssStyle'
import { Svg } from './Svg'

type VmImageIconProps = Omit<ImageProps, 'style' | 'source' | 'ref'> & {
  style?: StyleProp<object>
  /** Of pictures only; `style` goes over it. */
  imageStyle?: StyleProp<object>
  source?: ImageSourcePropType
  /** Of pictures only. */
  tintColor?: string
  /** Stands there without paths or a picture. */
  DefaultComponent?: ReactNode
}

export function VmImageIcon({
  style,
  imageStyle,
  source,
  tintColor,
  DefaultComponent,
  ...props
}: VmImageIconProps) {
  const paths = CssStyle.getAttributeFromStyle<readonly PathAttributes[]>('paths', style, [])
  if (Array.isArray(paths) && paths.length > 0) return <Svg {...(props as object)} style={style} />

  const picture = isValid(source) ? source : sourceOf(CssStyle.getAttributeFromStyle('src', style))
  if (!picture) return DefaultComponent
  return (
    <Image
      {...props}
      style={CssStyle.deleteKeysFromStyle([imageStyle, style], ['color']) as ImageProps['style']}
      source={picture}
      tintColor={tintColor}
    />
  )
}

function isValid(source: ImageSourcePropType | undefined): boolean {
  if (typeof source === 'number') return true
  return typeof source === 'object' && 'uri' in source && Boolean(source.uri)
}

/** Styles name a picture by its address alone. */
function sourceOf(src: unknown): ImageSourcePropType | undefined {
  if (!src) return undefined
  return typeof src === 'string' ? { uri: src } : (src as ImageSourcePropType)
}
