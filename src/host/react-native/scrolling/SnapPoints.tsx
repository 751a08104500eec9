/** Invisible marks in the content of a scroll view, at which the browser lets scrolling end. */
import { View } from 'react-native-web'

export type Snapping = {
  /** The start and the end of the content are such places too. */
  offsets?: readonly number[]
  /** In place of offsets: at each multiple, and nowhere else. */
  interval?: number
  /** Of the content, for the multiples. */
  length: number
  /** No swipe passes a mark. */
  oneByOne?: boolean | null
  horizontal?: boolean | null
}

export function SnapPoints({ offsets, interval, length, oneByOne, horizontal }: Snapping) {
  const side = horizontal ? 'left' : 'top'
  const snap = { scrollSnapAlign: 'start', scrollSnapStop: oneByOne ? 'always' : 'normal' }
  const places = offsets ? [0, ...offsets] : multiplesOf(interval, length)
  return (
    <>
      {places.map(offset => (
        <View key={offset} style={[mark, { [side]: offset, ...snap } as object]} />
      ))}
      {offsets && (
        <View style={[mark, { [horizontal ? 'right' : 'bottom']: 0, scrollSnapAlign: 'end' } as object]} />
      )}
    </>
  )
}

const multiplesOf = (interval = 0, length: number): number[] =>
  interval > 0 ? Array.from({ length: Math.ceil(length / interval) }, (_, index) => index * interval) : []

const mark = { position: 'absolute', width: 1, height: 1, pointerEvents: 'none' } as const
