/** Invisible marks in the content of a scroll view, at which the browser lets scrolling end. */
import { View } from 'react-native-web'

type SnapPointsProps = {
  /** The start and the end of the content are such places too. */
  offsets: readonly number[]
  horizontal?: boolean | null
}

export function SnapPoints({ offsets, horizontal }: SnapPointsProps) {
  const [start, end] = horizontal ? ['left', 'right'] : ['top', 'bottom']
  return (
    <>
      {[0, ...offsets].map((offset, place) => {
        // When all lengths change, as at a turn of the device, the browser follows the mark at which it rests.
        const key = `mark_${place}`
        return <View key={key} style={[mark, { [start]: offset, scrollSnapAlign: 'start' } as object]} />
      })}
      <View style={[mark, { [end]: 0, scrollSnapAlign: 'end' } as object]} />
    </>
  )
}

const mark = { position: 'absolute', width: 1, height: 1, pointerEvents: 'none' } as const
