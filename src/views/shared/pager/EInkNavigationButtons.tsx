/** Turns pages on displays that are too slow for a swipe: one arrow at each side. */
import { type Ref, useImperativeHandle, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '../../../lib/core/Services'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { Css } from '../css/Css'
import leftArrow from '../eink/icons/ic-left-button.svg'
import rightArrow from '../eink/icons/ic-right-button.svg'
import { EInkButton } from './EInkButton'

/**
 * Left and right are sides of the screen here, not directions of reading.
 */
export type EInkButtonsHandle = {
  toggleLeft(isVisible: boolean): void
  toggleRight(isVisible: boolean): void
}

type EInkNavigationButtonsProps = {
  ref?: Ref<EInkButtonsHandle>
  onLeftPress?: () => void
  onRightPress?: () => void
}

/** Both arrows show at first, whatever the page. */
export function EInkNavigationButtons({ ref, onLeftPress, onRightPress }: EInkNavigationButtonsProps) {
  const [leftVisible, toggleLeft] = useState(true)
  const [rightVisible, toggleRight] = useState(true)
  // State setters keep their identity, so the handle can be made once and still work after each
  // render.
  useImperativeHandle(ref, () => ({ toggleLeft, toggleRight }), [])

  const labels = [strings('btn_go_back'), strings('btn_go_next')]
  // Only the labels swap; icons and callbacks stay at their side. From right to left the left
  // arrow, at index 0, is thus announced as the one that goes on.
  if (PlatformUtils.isRTL()) labels.reverse()
  const sides = [
    { key: 'scrollLeft', icon: leftArrow, callback: onLeftPress, isVisible: leftVisible, edge: { left: 0 } },
    {
      key: 'scrollRight',
      icon: rightArrow,
      callback: onRightPress,
      isVisible: rightVisible,
      edge: { right: 0 },
    },
  ]
  // A hidden arrow leaves false in the array, which React doesn't draw. The index still counts
  // both sides, so the other arrow keeps its own label.
  return sides.map(
    ({ isVisible, edge, ...button }, index) =>
      isVisible && (
        <Css key={button.key} classes={['folivox-navigation-icons-parent']}>
          <View pointerEvents="box-none" style={[styles.strip, edge]}>
            <EInkButton button={button} aria-label={labels[index]} />
          </View>
        </Css>
      ),
  )
}

/**
 * The strip takes the full height to centre its arrow, and `box-none` lets touches beside the
 * arrow through to the page.
 */
const styles = StyleSheet.create({
  strip: { position: 'absolute', top: 0, bottom: 0, justifyContent: 'center' },
})
