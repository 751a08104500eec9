/** The pull gesture: a finger that draws down a scroll view's start brings out a spinner, and far enough it refreshes. */
import { useEffect, useRef } from 'react'
import type { RefreshControlProps } from 'react-native'
import { ActivityIndicator, StyleSheet, View } from 'react-native-web'
import { followPull } from './followPull.ts'

const DISC = 40
const SHADOW = 8
/** How far the disc comes down from its place above the scroll view: while it works, to begin, and at most. */
const AT_WORK = DISC + 24
const TRIGGER = DISC + 32
const FURTHEST = DISC + 80

export function RefreshControl({
  refreshing,
  onRefresh,
  enabled = true,
  progressViewOffset = 0,
  colors,
  tintColor = colors?.[0],
  progressBackgroundColor = '#ffffff',
}: RefreshControlProps) {
  const disc = useRef<HTMLElement>(null)
  const refresh = useRef(onRefresh)
  refresh.current = onRefresh

  useEffect(() => {
    const element = disc.current
    const scroller = element?.parentElement?.parentElement
    if (!element || !scroller) return
    const slideTo = (distance: number) => {
      element.style.transition = 'translate 200ms'
      element.style.translate = `0 ${distance && distance + progressViewOffset}px`
    }
    slideTo(refreshing ? AT_WORK : 0)
    if (refreshing || !enabled) return

    // The disc follows at half the finger's speed.
    return followPull(scroller, {
      onMove(distance) {
        element.style.transition = ''
        element.style.translate = `0 ${Math.min(distance / 2, FURTHEST) + progressViewOffset}px`
      },
      onEnd(distance) {
        slideTo(0)
        if (distance / 2 >= TRIGGER) refresh.current?.()
      },
    })
  }, [refreshing, enabled, progressViewOffset])

  return (
    <View style={styles.holder} aria-hidden={!refreshing}>
      <View ref={disc as never} style={[styles.disc, { backgroundColor: progressBackgroundColor }]}>
        <ActivityIndicator animating={refreshing} hidesWhenStopped={false} color={tintColor} />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  holder: { position: 'sticky' as 'relative', top: 0, height: 0, zIndex: 1, alignItems: 'center' },
  disc: {
    position: 'absolute',
    top: -DISC - SHADOW,
    width: DISC,
    height: DISC,
    borderRadius: DISC / 2,
    alignItems: 'center',
    justifyContent: 'center',
    boxShadow: '0 2px 6px rgba(0, 0, 0, 0.3)',
  },
})
