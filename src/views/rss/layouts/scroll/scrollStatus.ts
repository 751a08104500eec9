/** What a step of scrolling tells others: its way, and how fast it was. Lengths in points, times in milliseconds. */
import type { ScrollEvent } from 'react-native'

export type ScrollStatus = {
  direction: 'down' | 'up' | 'none'
  /** The offset before. */
  start: number
  step: number
  speed: number
  duration: number
}

/** The last event. */
export type ScrollPoint = { offset: number; time: number }

export type ScrollMetrics = ScrollEvent['nativeEvent']

export function scrollStatus(
  { contentOffset, contentSize, layoutMeasurement }: ScrollMetrics,
  before: ScrollPoint,
  now: number,
): ScrollStatus {
  const duration = now - before.time
  const change = contentOffset.y - before.offset
  const isAtEnd = Math.round(contentOffset.y + layoutMeasurement.height) === Math.round(contentSize.height)
  const step = isAtEnd ? 0 : change
  return {
    direction: step > 0 ? 'down' : step < 0 ? 'up' : 'none',
    start: before.offset,
    step,
    speed: duration > 0 ? change / duration : 0,
    duration,
  }
}

/** Neither the bounce at the ends nor the ends themselves count as scrolling. */
export const isBetweenEnds = ({ contentOffset, contentSize, layoutMeasurement }: ScrollMetrics): boolean =>
  contentOffset.y > 0 && contentOffset.y + layoutMeasurement.height < contentSize.height
