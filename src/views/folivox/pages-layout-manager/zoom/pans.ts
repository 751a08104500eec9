/** What the two directions of a pan have in common, and how the strip of pages is divided into slots. */

/** Keeps a position within its limits: `top` is the largest one. */
export const panRest = (top: number, bottom: number, value: number): number =>
  Math.max(bottom, Math.min(top, value))

/** How far a drag went since the last evaluation. */
export function dragDiff(): (value: number, updating: boolean) => number {
  let previous = 0
  return (value, updating) => {
    const change = updating ? value - previous : 0
    previous = updating ? value : 0
    return change
  }
}

/** By how much the scale grew since the last evaluation, as a factor. */
export function scaleDiff(): (value: number) => number {
  let previous = 1
  return value => {
    const factor = value / previous
    previous = value
    return factor
  }
}

/** In slots: what many additions leave of a number's exactness. */
const HAIR = 1e-6

/** The slot at the left edge, or the next one when of that less than half a page is left. */
export function getIndex(x: number, width: number, scale: number, left: number): number {
  const place = Math.abs(left - x) / (width * scale)
  const first = Math.floor(place + HAIR)
  const isHalfLeft = (first + 1 - place) * scale > 1 / 2
  return isHalfLeft ? first : Math.round(place)
}

type Step = { index: number; nPages: number; pagesVisible: number; isRtl: boolean; isForward: boolean }

/** How many slots a page is turned by. Of two in view, the first page stands alone, as it is printed. */
export function slotsToStep({ index, nPages, pagesVisible, isRtl, isForward }: Step): number {
  if (pagesVisible === 1) return 1
  // From right to left the first page is the last slot: it stands alone when that leaves whole pairs before it.
  const isMirrored = isRtl && nPages % 2 === 1
  const single = isMirrored ? 1 : 0
  const edges = isMirrored === isForward ? [1, nPages - 1] : [0, nPages - 2]
  return index % 2 === single || edges.includes(index) ? 1 : 2
}
