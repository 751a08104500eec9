/** A surface that runs from colour to colour. */
import { useId } from 'react'
import { View, type ViewProps } from 'react-native'

type Point = { x: number; y: number }

export type GradientProps = {
  colors: readonly string[]
  /** Where each colour is reached, from 0 to 1; evenly spread unless given. */
  locations?: readonly number[]
  /** In shares of the width and height. From top to bottom unless given. */
  start?: Point
  end?: Point
}

export function LinearGradient({
  colors,
  locations,
  start = { x: 0.5, y: 0 },
  end = { x: 0.5, y: 1 },
  ...props
}: GradientProps & ViewProps) {
  const id = useId()
  const places = colors.map((_, index) => locations?.[index] ?? index / Math.max(colors.length - 1, 1))
  return (
    <View {...props}>
      <svg width="100%" height="100%" aria-hidden>
        <linearGradient id={id} x1={start.x} y1={start.y} x2={end.x} y2={end.y}>
          {places.map((place, index) => (
            <stop key={`${place} ${colors[index]}`} offset={place} stopColor={colors[index]} />
          ))}
        </linearGradient>
        <rect width="100%" height="100%" fill={`url(#${id})`} />
      </svg>
    </View>
  )
}
