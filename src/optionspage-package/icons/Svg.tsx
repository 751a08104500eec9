/** An icon of paths: its own, or those that its style brings. */
import { isNil, omitBy } from 'es-toolkit'
import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet } from 'react-native'
import { Drawing, Path, type PathAttributes } from '../../host/vector/Drawing'
import { colors } from '../../lib/utils/colors'

export type IconAttributes = {
  paths?: readonly PathAttributes[]
  width?: number
  height?: number
  /** Both sides. */
  size?: number
  fill?: string
  /** Fills, unless `fill` does. */
  color?: string
}

export type SvgProps = Pick<IconAttributes, 'width' | 'height' | 'fill'> & {
  style?: StyleProp<object>
  children?: ReactNode
}

export const DEFAULT_ICON_SIZE = 24

export function Svg({ style, children, ...props }: SvgProps) {
  const {
    paths = [],
    width,
    height,
    size,
    fill,
    color,
    ...others
  } = (StyleSheet.flatten(style) ?? {}) as IconAttributes
  return (
    <Drawing
      fill={fill || color || colors.black}
      width={width ?? size ?? DEFAULT_ICON_SIZE}
      height={height ?? size ?? DEFAULT_ICON_SIZE}
      style={others}
      {...omitBy(props, isNil)}
    >
      {/* biome-ignore lint/suspicious/noArrayIndexKey: two paths can be alike, and all change together */}
      {paths.length > 0 ? paths.map((path, index) => <Path key={index} {...path} />) : children}
    </Drawing>
  )
}
