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

const TOP = { x: 0.5, y: 0 }
const BOTTOM = { x: 0.5, y: 1 }

export function LinearGradient({
  colors,
  locations,
  start = TOP,
  end = BOTTOM,
  style,
  ...props
}: GradientProps & ViewProps) {
  const stops = colors.map((color, index) => ({
    color,
    offset: locations?.[index] ?? index / Math.max(colors.length - 1, 1),
  }))
  if (stops.length > 1 && start.x === end.x && start.y === 0 && end.y === 1) {
    const backgroundImage = `linear-gradient(${stops.map(({ color, offset }) => `${color} ${100 * offset}%`)})`
    return <View {...props} style={[style, { backgroundImage } as object]} />
  }
  return (
    <View {...props} style={style}>
      <Slanted {...{ stops, start, end }} />
    </View>
  )
}

/** Also on a surface that isn't square each colour's line runs as it would on a square that is stretched. */
function Slanted({ stops, start, end }: SlantedProps) {
  const id = useId()
  return (
    <svg width="100%" height="100%" aria-hidden>
      <linearGradient id={id} x1={start.x} y1={start.y} x2={end.x} y2={end.y}>
        {stops.map(({ color, offset }) => (
          <stop key={`${offset} ${color}`} offset={offset} stopColor={color} />
        ))}
      </linearGradient>
      <rect width="100%" height="100%" fill={`url(#${id})`} />
    </svg>
  )
}

type SlantedProps = { stops: readonly { color: string; offset: number }[]; start: Point; end: Point }
