/** Follows a finger over an article's text, where the browser doesn't scroll it: over web documents, too. */
import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react'
import { StyleSheet, View, type ViewInstance } from 'react-native'
import { type FlingWay, watchFlings, watchOneFinger } from '../../../../host/touch/oneFinger'

type FingerAreaProps = {
  /** The finger explores the screen: what it comes over is read aloud. */
  isExplored: boolean
  /** From the area's top. */
  onExplore: (y: number) => void
  onFling: (way: FlingWay) => void
  children: ReactNode
}

export function FingerArea({ isExplored, onExplore, onFling, children }: FingerAreaProps) {
  const view = useRef<ViewInstance>(null)
  const explore = useEffectEvent((y: number) => onExplore(y))
  const fling = useEffectEvent((way: FlingWay) => onFling(way))
  useEffect(() => {
    const target = view.current as ViewInstance
    return isExplored
      ? watchOneFinger(target, { onMove: ({ y }) => explore(y) })
      : watchFlings(target, way => fling(way))
  }, [isExplored])
  return (
    <View ref={view} style={styles.area}>
      {children}
    </View>
  )
}

const styles = StyleSheet.create({ area: { flex: 1 } })
