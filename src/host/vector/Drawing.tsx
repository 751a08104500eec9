/** A drawing of plain paths, on a grid of 24 by 24 unless told otherwise. */
import { pick } from 'es-toolkit'
import type { ReactNode } from 'react'
import { View, type ViewProps } from 'react-native'

type DrawingProps = ViewProps & {
  width: number | string
  height: number | string
  viewBox?: string
  /** Of the paths that have no colour of their own. */
  fill?: string
  children?: ReactNode
}

export function Drawing({
  width,
  height,
  viewBox = '0 0 24 24',
  fill,
  style,
  children,
  ...props
}: DrawingProps) {
  return (
    <View {...props} style={[{ width, height } as object, style]}>
      <svg
        xmlns="http://www.w3.org/2000/svg"
        width="100%"
        height="100%"
        viewBox={viewBox}
        fill={fill}
        aria-hidden
      >
        {children}
      </svg>
    </View>
  )
}

const PATH_ATTRIBUTES = [
  'd',
  'fill',
  'fillRule',
  'fillOpacity',
  'clipRule',
  'stroke',
  'strokeWidth',
  'strokeLinecap',
  'strokeLinejoin',
  'strokeOpacity',
  'opacity',
  'transform',
] as const

export type PathAttributes = { [Name in (typeof PATH_ATTRIBUTES)[number]]?: string | number }

/** Papers describe paths too: nothing but what draws gets into the page. */
export function Path(attributes: PathAttributes) {
  return <path {...(pick(attributes, PATH_ATTRIBUTES) as object)} />
}
