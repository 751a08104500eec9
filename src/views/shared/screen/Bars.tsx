/** Strips in the colours of the system's bars, where iOS lets the app draw under them. */
import { useEffect, useState } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import type { Insets, Size } from '../../../host/screen/Screen'
import { appNeedsSafeArea } from '../../../lib/core/AppValues'
import { EventRegister } from '../../../lib/core/EventRegister'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { type Edge, velmoraSafeAreaFrame, velmoraSafeAreaInsets } from './SafeArea'
import type { BarColors } from './StyleUtils'

type BarsProps = {
  /** Both count only at first: later colours come with an event. */
  statusBarColor: string
  navigationBarColor?: string
  edges?: readonly Edge[]
}

const ALL_EDGES: readonly Edge[] = ['top', 'left', 'right', 'bottom']

export function Bars(props: BarsProps) {
  // Decided here and not in Strips, so that the listener and the colouring of the bars exist only
  // where strips are drawn.
  return PlatformUtils.isIOS() && appNeedsSafeArea() ? <Strips {...props} /> : null
}

function Strips({ statusBarColor, navigationBarColor = '', edges = ALL_EDGES }: BarsProps) {
  const [colors, setColors] = useState<BarColors>({
    topBackgroundColor: statusBarColor,
    leftBackgroundColor: navigationBarColor,
    rightBackgroundColor: navigationBarColor,
    bottomBackgroundColor: navigationBarColor,
  })
  // Subscribes once. The updater gets the latest colours from React, so the empty dependency list
  // leaves no stale ones to compare with, and returning the current object for equal colours
  // spares a redraw.
  useEffect(() => {
    const listener = EventRegister.on('ON_SAFE_AREA_COLOR_CHANGE', next =>
      setColors(current => (JSUtils.areEqualShallow(current, next) ? current : next)),
    )
    return () => EventRegister.rm(listener)
  }, [])
  // Without a dependency list this runs after each render of the strips, and it stands before the
  // early return, so the system's bars get their colours even when there is no area to measure.
  useEffect(() => {
    PlatformUtils.colorTopBar(colors.topBackgroundColor)
    if (colors.bottomBackgroundColor) PlatformUtils.colorBottomBar(colors.bottomBackgroundColor)
  })

  const [insets, frame] = [velmoraSafeAreaInsets(), velmoraSafeAreaFrame()]
  if (!insets || !frame) return null
  return edges.map(edge => (
    <View
      key={edge}
      testID={`bar-${edge}`}
      pointerEvents="none"
      style={[
        styles.strip,
        placeOf(edge, insets, frame),
        { backgroundColor: colors[`${edge}BackgroundColor`] },
      ]}
    />
  ))
}

/**
 * The inset gives a strip its thickness: with a top of 40 and a frame 412 wide, the top strip is
 * 412 by 40. An inset of 0 leaves a strip with no thickness.
 */
function placeOf(edge: Edge, { top, bottom, left, right }: Insets, { width, height }: Size): ViewStyle {
  const places: Record<Edge, ViewStyle> = {
    top: { top: 0, width, height: top },
    left: { left: 0, top, bottom, width: left, height },
    right: { right: 0, top, bottom, width: right, height },
    bottom: { bottom: 0, width, height: bottom },
  }
  return places[edge]
}

/**
 * Out of the layout's flow, the strips take no room from the content beside them.
 */
const styles = StyleSheet.create({ strip: { position: 'absolute' } })
