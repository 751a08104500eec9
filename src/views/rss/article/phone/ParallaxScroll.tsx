/** Scrolls its content over a picture, which moves up more slowly. */
import { type ReactNode, type Ref, useImperativeHandle, useLayoutEffect, useRef } from 'react'
import {
  type ScrollViewInstance,
  type StyleProp,
  StyleSheet,
  View,
  type ViewInstance,
  type ViewStyle,
} from 'react-native'
import { followScroll } from '../../../../host/animation/followScroll'
import { colors } from '../../../../lib/utils/colors'
import { TextStart } from '../../../shared/scroll/TextStart'
import { VelmoraScrollView, type VelmoraScrollViewProps } from '../../../shared/scroll/VelmoraScrollView'

type ParallaxScrollProps = Omit<VelmoraScrollViewProps, 'style'> & {
  /** Of the picture, for which the content leaves room at its top. */
  parallaxHeight: number
  renderParallaxBackground?: () => ReactNode
  /** So many times slower it moves. */
  parallaxBackgroundScrollSpeed?: number
  style?: StyleProp<ViewStyle>
  ref?: Ref<ScrollViewInstance>
}

/**
 * In milliseconds, about one event for each frame at 60 a second.
 */
const SCROLL_INTERVAL = 16

export function ParallaxScroll({
  parallaxHeight,
  renderParallaxBackground,
  parallaxBackgroundScrollSpeed = 2,
  style,
  ref,
  children,
  ...props
}: ParallaxScrollProps) {
  // Held here since the movement needs the scroll view too; the caller's ref gets the same one.
  const scroller = useRef<ScrollViewInstance>(null)
  const background = useRef<ViewInstance>(null)
  useImperativeHandle(ref, () => scroller.current as ScrollViewInstance, [])
  useLayoutEffect(() => {
    // Without a picture nothing has to move. What followScroll returns goes to React as the
    // cleanup, so the old movement ends before a new height or speed starts another.
    if (!background.current || !scroller.current || parallaxHeight === 0) return
    // A picture of 300 at speed 2 moves 150 while the text moves 300.
    const movement = parallaxHeight / parallaxBackgroundScrollSpeed
    return followScroll(background.current, scroller.current, { distance: parallaxHeight, movement })
  }, [parallaxHeight, parallaxBackgroundScrollSpeed])

  // The caller's props can replace the defaults above them, but not the ref and the style below.
  // The picture lies out of the flow, so an empty view of the same height holds the text down, and
  // it lets touches through to the picture behind it.
  return (
    <VelmoraScrollView
      scrollEventThrottle={SCROLL_INTERVAL}
      bounces={false}
      tabIndex={0}
      {...props}
      ref={scroller}
      style={[styles.scroller, style]}
    >
      <TextStart />
      <View ref={background} style={[styles.background, { height: parallaxHeight }]}>
        {renderParallaxBackground?.()}
      </View>
      <View style={{ height: parallaxHeight }} pointerEvents="none" />
      {children}
    </VelmoraScrollView>
  )
}

const styles = StyleSheet.create({
  scroller: { flex: 1, backgroundColor: colors.white, ...({ outlineStyle: 'none' } as object) },
  background: { position: 'absolute', top: 0, start: 0, end: 0, overflow: 'hidden' },
})
