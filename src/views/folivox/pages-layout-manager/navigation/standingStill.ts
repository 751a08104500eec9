/**
 * What lies beside the pages hides after a while, unless there is room for it where it covers no page. Whoever draws it
 * says whether it may hide; from the first layout with enough room it stays.
 */
import type { LayoutRectangle } from 'react-native'
import type { Size } from '../pageTypes'

export type StandingProps = {
  /** It may hide. */
  animated?: boolean
  /** Of the pager. */
  width: number
  height: number
  /** Of the pages in it. */
  pagesAreaSize?: Size
}

export type StandingState = {
  animated: boolean
  /** As it was given last. */
  given: boolean
}

export const startStanding = ({ animated = false }: StandingProps): StandingState => ({
  animated,
  given: animated,
})

export function followStanding(
  { animated = false }: StandingProps,
  state: StandingState,
): StandingState | null {
  return animated === state.given ? null : { animated, given: animated }
}

/** On each side of the pages. */
export function hasRoomBeside({ width, pagesAreaSize }: StandingProps, layout: LayoutRectangle): boolean {
  return Math.max(width - (pagesAreaSize?.width ?? width), 0) / 2 >= layout.width
}

export function hasRoomAbove({ height, pagesAreaSize }: StandingProps, layout: LayoutRectangle): boolean {
  return Math.max(height - (pagesAreaSize?.height ?? height), 0) / 2 >= layout.height
}
