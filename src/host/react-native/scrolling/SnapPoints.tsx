/** Invisible marks in the content of a scroll view, at which the browser lets scrolling end. */
import { View } from 'react-native-web'

export type Snapping = {
  /** The start and the end of the content are such places too. */
  offsets?: readonly number[]
  /** In place of offsets: at each multiple, and nowhere else. */
  interval?: number
  /** So many have room in the content. */
  intervals: number
  /** No swipe passes a mark. */
  oneByOne?: boolean | null
  horizontal?: boolean | null
}

export function SnapPoints({ offsets, interval = 0, intervals, oneByOne, horizontal }: Snapping) {
  const side = horizontal ? 'left' : 'top'
  const snap = { scrollSnapAlign: 'start', scrollSnapStop: oneByOne ? 'always' : 'normal' }
  const places = offsets ? [0, ...offsets] : [...Array(intervals).keys()].map(place => place * interval)
  return (
    <>
      {places.map((offset, place) => {
        // When all lengths change, as at a turn of the device, the browser follows the mark at which it rests.
        const key = `mark_${place}`
        return <View key={key} style={[mark, { [side]: offset, ...snap } as object]} />
      })}
      {offsets && (
        <View style={[mark, { [horizontal ? 'right' : 'bottom']: 0, scrollSnapAlign: 'end' } as object]} />
      )}
    </>
  )
}

const mark = { position: 'absolute', width: 1, height: 1, pointerEvents: 'none' } as const
