/**
 * Sorts a copy and takes the upper of two middle values: 1, 2, 3, 4 gives 3, and an empty list
 * gives NaN.
 */
export const median = (times: readonly number[]): number =>
  times.toSorted((a, b) => a - b)[times.length >> 1] ?? Number.NaN
