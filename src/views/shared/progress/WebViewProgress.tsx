/** Shows that a web page is loading: a wheel beside or over it, or a bar along its edge that fills up. */
import type { StyleProp, ViewStyle } from 'react-native'
import { ProgressCircleContainer } from './ProgressCircleContainer'

export const ProgressTypes = { bar: 'bar', circle: 'circle' } as const
export type ProgressTypes = keyof typeof ProgressTypes

/** Where it is drawn, if at all. */
export const LoadingStatePosition = { top: 'top', center: 'center', bottom: 'bottom', none: 'none' } as const
export type LoadingStatePosition = keyof typeof LoadingStatePosition

/**
 * All that a caller gets to do with the indicator. `onLoadingRef` is passed on as a React ref, so
 * it receives `null` once the indicator is unmounted.
 */
export type ProgressHandle = Pick<ProgressCircleContainer, 'show' | 'hide' | 'updateProgress'>

type WebViewProgressProps = {
  loadingPosition?: LoadingStatePosition
  onLoadingRef?(indicator: ProgressHandle | null): void
  progressType?: ProgressTypes
  progressColor?: string
  /** At the start only. */
  progressHidden?: boolean
  progressStyle?: StyleProp<ViewStyle>
  progressBarStyle?: StyleProp<ViewStyle>
}

/**
 * Comes after the container's `relative` style, so its height of 6 replaces the 50 there, while
 * the full width stays.
 */
const STRIP = { position: 'absolute', height: 6, zIndex: 2 } as const

export function WebViewProgress({
  loadingPosition = 'center',
  onLoadingRef,
  progressType,
  progressColor,
  progressHidden,
  progressStyle,
  progressBarStyle,
}: WebViewProgressProps) {
  const isBar = progressType === ProgressTypes.bar
  const isCentered = loadingPosition === 'center'
  // The position is `center` unless given, so a bar needs an edge to be named; without one nothing
  // is mounted and `onLoadingRef` is not called.
  if (isBar && isCentered) return null
  const edge = loadingPosition === 'bottom' ? { bottom: 0 } : { top: 0 }
  // `advanced` goes with the bar alone: that fills from 0 to 1, while the wheel just turns,
  // whatever `updateProgress` tells it.
  return (
    <ProgressCircleContainer
      ref={onLoadingRef}
      position={isCentered ? 'absolute' : 'relative'}
      bar={isBar}
      advanced={isBar}
      spinnerColor={progressColor}
      hidden={progressHidden}
      style={[isBar && { ...STRIP, ...edge }, progressStyle]}
      spinnerStyle={[isBar && { width: '100%' }, progressBarStyle]}
    />
  )
}
