/** The sizes, in percent, through which readers step for texts and for pictures of articles. */

const SMALLEST = 75
const LARGEST = 250
export const NORMAL_SIZE = 100
const SIZES = [SMALLEST, 85, NORMAL_SIZE, 125, 150, 200, LARGEST]

/** At the end the steps begin anew, or stay there without `cycle`. */
export function nextSize(size: number, reverse: boolean, cycle: boolean): number {
  if (reverse) return SIZES.findLast(step => step < size) ?? (cycle ? LARGEST : SMALLEST)
  return SIZES[SIZES.indexOf(size) + 1] ?? (cycle ? SMALLEST : LARGEST)
}
